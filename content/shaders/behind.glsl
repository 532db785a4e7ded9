// For what stands behind everything else: a shader that includes this colours each direction of the view.
VARYING vec3 towards;

#ifdef VERTEX

uniform vec2 reach;  // half of what the eye sees at a distance of 1
uniform vec2 aside;  // as Camera has it

void main() {
  towards = vec3((position.xy - aside) * reach, 1.0) * mat3(view);
  gl_Position = vec4(position.xy, 1.0, 1.0);
}

#endif
