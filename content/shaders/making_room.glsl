// Plants make room before his eyes, and before what the camera looks at.

#ifdef VERTEX
// Whether a tree stands in the lane that the camera keeps open. It is narrower before him, where a crown hides more.
bool StandsInLane(vec3 foot) {
  vec2 lane = laneEnd.xz - eye.xz, way = foot.xz - eye.xz;
  float along = dot(way, lane) / max(dot(lane, lane), 0.0001);
  return along > 0.0 && along < 1.0 && distance(way, lane * along) < laneWidth * mix(0.35, 1.0, along);
}

// How much of one is in the way, from 0 to 1. The crown of a tree mostly stands too high to hide anything, unless he looks up a slope:
// then the whole tree goes, or its trunk would stand there without one.
float InTheWay(vec3 foot, float high, float reach, bool isTree, bool isCrown) {
  // A low one goes quickly: half-grown, a tree fern would look like a toy.
  float soft = isTree ? 0.05 : 0.015;
  vec2 sight = vec2(viewProjection[0][3], viewProjection[2][3]) * clearing, way = foot.xz - eye.xz;
  float along = clamp(dot(way, sight) / max(dot(sight, sight), 0.0001), 0.0, 1.0), beside = distance(way, sight * along);
  float near = 1.0 - smoothstep(reach, reach + soft, beside);
  // Whoever is shown has trodden down what he stands on, or it would stand between his legs.
  if (!isTree) return max(near, clearing > 0.0 ? 1.0 - smoothstep(0.012, 0.03, distance(foot, shownPlace - vec3(0.0, 0.04, 0.0))) : 0.0);
  near *= 1.0 - smoothstep(0.07, 0.14, foot.y + 0.8 * high - eye.y);
  // The higher a tree is, the farther its roots reach: right beside the eye they would fill half the picture.
  float trunk = mix(max(0.3 * high, 0.075), 0.075, along * along);
  return isCrown ? near : max(near, 1.0 - smoothstep(trunk, trunk + soft, beside));
}
#endif
