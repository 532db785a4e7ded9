/*
 * Poses the parts below an object by laying offsets from keys and swings over their pose at rest.
 * Starting a clip links its tracks to entries of `joints`. Each frame then moves a layer's time
 * on, bends its offsets towards the clip and writes the result to the objects. Two layers, `below`
 * and `over`, work on the same `joints`, and their links and offsets refer to a joint by its
 * index. That list may therefore grow at its end but must not be reordered or shortened.
 */
#include "engine/scene/animation.h"

#include <algorithm>
#include <set>

#include "engine/base/error.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"

// After whoever chooses the clips.
static const ComponentClass<Animation> registered("Animation", 900);

namespace {

// Searches depth first, so the first match in the order of children wins. `top` itself is not
// tested.
Object* PartCalled(const Object& top, std::string_view name) {
  for (Object* child : top.Children())
    if (Object* part = child->Name() == name ? child : PartCalled(*child, name)) return part;
  return nullptr;
}

// At a key between two stretches: 0 where the way turns back or rests.
float SlopeBetween(float before, float after) {
  // The harmonic mean stays below twice the smaller pace, which keeps the curve from shooting past
  // a key: 1 and 3 give 1.5, not 2. The test also keeps the divisor from being 0.
  return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

// One value of a track as time goes by.
class Keys {
 public:
  // Holds references, so it must not outlive the track and the clip. `last` is -1 for an empty
  // list.
  Keys(const List<Vec3>& values, const Track& track, const Clip& clip)
      : values(values), times(track.times), clip(clip), last(values.Count() - 1) {}

  Vec3 At(float time) const {
    if (last < 0) return {};
    if (last == 0 || time <= TimeOf(0)) return values[0];
    if (time >= TimeOf(last)) return values[last];
    // The search ends before `last`, because later times have returned above.
    int key = 0;
    while (TimeOf(key + 1) <= time) ++key;
    float span = TimeOf(key + 1) - TimeOf(key), t = (time - TimeOf(key)) / span, rest = 1 - t;
    // A cubic Hermite curve: an eased way between both keys, plus what the slopes at its ends add.
    // Slopes are per second, hence the factor `span`.
    return Lerp(values[key], values[key + 1], t * t * (3 - 2 * t)) +
           (SlopeAt(key) * rest - SlopeAt(key + 1) * t) * (t * rest * span);
  }

 private:
  float TimeOf(int key) const {
    // In a clip of 2 seconds with five keys, key 1 lies at 0.5.
    return times.empty() ? clip.length * static_cast<float>(key) / static_cast<float>(last) : times[key];
  }
  Vec3 PaceAfter(int key) const { return (values[key + 1] - values[key]) / (TimeOf(key + 1) - TimeOf(key)); }
  Vec3 SlopeAt(int key) const {
    // A clip that does not loop starts and ends without speed.
    if (!clip.loop && (key == 0 || key == last)) return {};
    // In a loop the first and the last key share a slope, made of the last stretch and the first,
    // so the seam is smooth. With `last` 4, keys 0 and 4 both take stretches 3 and 0.
    Vec3 a = PaceAfter((key + last - 1) % last), b = PaceAfter(key % last);
    return {SlopeBetween(a.x, b.x), SlopeBetween(a.y, b.y), SlopeBetween(a.z, b.z)};
  }

  const List<Vec3>& values;
  const List<float>& times;
  const Clip& clip;
  int last;
};

bool IsSound(const Track& track) {
  // A list may be empty, since a track need not turn, move and grow at once. Times must rise
  // strictly, because two equal ones would make a stretch of length 0, by which `Keys` divides.
  auto fits = [&](const List<Vec3>& keys) { return keys.empty() || keys.size() == track.times.size(); };
  return track.times.empty() ||
         (fits(track.turn) && fits(track.move) && fits(track.grow) &&
          std::ranges::adjacent_find(track.times, std::greater_equal()) == track.times.end());
}

// Rounding down makes it work for negative times as well: -0.5 in a length of 2 becomes 1.5.
float Wrapped(float time, float length) { return time - std::floor(time / length) * length; }

// So that whoever has whirled around need not whirl back.
Vec3 WithoutWholeTurns(const Vec3& degrees) {
  // 350 becomes -10, and 720 becomes 0.
  auto rest = [](float angle) { return std::remainder(angle, 360.0f); };
  return {rest(degrees.x), rest(degrees.y), rest(degrees.z)};
}

// "LeftHand" for "RightHand", and the other way round.
std::string OtherSide(const std::string& part) {
  if (part.starts_with("Right")) return "Left" + part.substr(5);
  return part.starts_with("Left") ? "Right" + part.substr(4) : part;
}

// What both `Track` and its chains mean by a name, with the delay of each.
template <class Use>
void ForEachPart(const Object& top, const Track& track, const std::string& name, const Use& use) {
  // A single part is late by the whole lag, but link n of a chain by n times the lag: with 0.1,
  // Neck_0 is not late and Neck_2 is by 0.2. The first missing number ends the chain.
  if (Object* part = PartCalled(top, name)) use(*part, track.lag);
  for (int n = 0; Object* part = PartCalled(top, name + "_" + ToText(n)); ++n)
    use(*part, track.lag * static_cast<float>(n));
}

}  // namespace

void Track::Fields(FieldList& f) {
  f.Content("part", &Track::part);
  f.Content("lag", &Track::lag);
  f.Content("times", &Track::times).Optional();
  f.Content("turn", &Track::turn).Optional();
  f.Content("move", &Track::move).Optional();
  f.Content("grow", &Track::grow).Optional();
  f.Content("sway", &Track::sway);
  f.Content("beats", &Track::beats);
  f.Content("phase", &Track::phase);
}

void Clip::Fields(FieldList& f) {
  f.Content("name", &Clip::name);
  f.Content("length", &Clip::length);
  f.Content("loop", &Clip::loop);
  f.Content("then", &Clip::then).Optional();
  f.Content("like", &Clip::like).Optional();
  f.Content("tracks", &Clip::tracks).Optional();
}

void Animation::Fields(FieldList& f) {
  f.Content("clips", &Animation::clips).Optional();
  f.Content("clipsOf", &Animation::clipsOf).Optional();
  f.Content("playAtStart", &Animation::playAtStart).Optional();
  f.Content("blend", &Animation::blend);
  f.Content("speed", &Animation::speed);
  f.Content("overParts", &Animation::overParts).Optional();
  f.Game("overWeight", &Animation::overWeight);
  f.Computed("playing", &Animation::Playing);
  f.Computed("progress", &Animation::Progress);
  f.Operation("Play", &Animation::Play);
}

void Animation::TakeClips() {
  // Points at the other component's own `clips`, not at any that it borrows itself.
  if (clipsOf) shared = &clipsOf->Root().Get<Animation>()->clips;
}

void Animation::OnCreated() {
  TakeClips();
  // At rest is how they lie before anybody has moved them.
  std::set<std::string_view> known;
  // Goes through the parts of all clips, not just the first to play, because `JointOf` takes the
  // pose of the moment for the pose at rest. A name that is not found is no error until its clip
  // begins.
  for (const Clip& clip : Clips())
    for (const Track& track : clip.tracks)
      if (known.insert(track.part).second)
        ForEachPart(Owner(), track, track.part, [&](Object& part, float) { JointOf(part); });
  if (!IsPlaying() && !playAtStart.empty()) Play(playAtStart);
}

int Animation::IndexOf(const std::string& name) const {
  auto clip = std::ranges::find(Clips(), name, &Clip::name);
  // A length of 0 or less counts as no clip, since `Bend` and `Wrapped` divide by it.
  if (clip == Clips().end() || clip->length <= 0)
    throw GameError(Owner().FullName() + " has no clip " + name);
  return static_cast<int>(clip - Clips().begin());
}

void Animation::Begin(Layer& layer, const std::string& name, bool isMirrored) {
  TakeClips();  // whoever is created earlier may have asked already
  // Looked up before anything changes, so an unknown name leaves the layer playing as it was.
  int clip = IndexOf(name);
  // Where nothing is seen, there is nothing to take over.
  bool isFirst = layer.shown.empty() || (&layer == &over && overWeight == 0);
  // If linking throws, the layer stands still instead of playing with half of its links.
  layer.clip = -1;
  layer.isMirrored = isMirrored;
  layer.links.clear();
  LinkTracks(layer, clip);
  // Linking may have added joints, which start without an offset.
  layer.shown.resize(joints.size());
  layer.found = layer.shown;
  for (Offset& found : layer.found) found.turn = WithoutWholeTurns(found.turn);
  layer.takenOver = isFirst ? 1 : 0;
  layer.time = 0;
  layer.clip = clip;
}

void Animation::LinkTracks(Layer& layer, int clip) {
  if (!Clips()[clip].like.empty()) {
    int model = IndexOf(Clips()[clip].like);
    // A model must stand earlier in the list, which also keeps the recursion from going in
    // circles.
    if (model >= clip)
      throw GameError(Owner().FullName() + ", clip " + Clips()[clip].name + " stands before its model");
    LinkTracks(layer, model);
  }
  for (int i = 0; i < Clips()[clip].tracks.Count(); ++i) {
    const Track& track = Clips()[clip].tracks[i];
    int before = layer.links.Count();
    ForEachPart(Owner(), track, layer.isMirrored ? OtherSide(track.part) : track.part,
                [&](Object& part, float delay) {
                  int joint = JointOf(part);
                  joints[joint].isMoved = true;
                  // Keeps the clip that owns the track, which may be a model and not the one that
                  // plays.
                  layer.links.push_back({clip, i, joint, delay});
                });

    const char* fault = layer.links.Count() == before ? " is not there"
                        : !IsSound(track)             ? " needs rising times, one for each key"
                                                      : nullptr;
    if (fault)
      throw GameError(Owner().FullName() + ", clip " + Clips()[clip].name + ": " + track.part + fault);
  }
}

int Animation::JointOf(Object& part) {
  for (int i = 0; i < joints.Count(); ++i)
    if (joints[i].object == &part) return i;
  bool isOver = false;
  // Climbs from the part to the owner, so the part must lie below it. `overParts` is read just
  // once for a joint, when it is first met.
  for (const Object* above = &part; above != &Owner() && !isOver; above = above->Parent().Get())
    isOver = std::ranges::count(overParts, above->Name()) > 0;
  joints.push_back({part, part.LocalPosition(), part.LocalScale(), part.LocalRotation(), isOver});
  return joints.Count() - 1;
}

void Animation::OnFrame() {
  // `shownWeight` is that of the last frame. When `overWeight` falls to 0, one more frame still
  // runs and takes the upper layer off the parts.
  if (!IsPlaying() && overWeight == 0 && shownWeight == 0) return;
  Advance(below, speed);
  if (overWeight > 0) Advance(over, 1);
  Show();
  // Ends come after `Show`, so that the last pose is seen. A clip that follows begins unmirrored,
  // even after a mirrored one.
  for (Layer* layer : {&below, &over}) {
    if (layer->clip < 0) continue;
    const Clip& clip = Clips()[layer->clip];
    if (clip.loop || layer->time < clip.length) continue;
    layer->clip = -1;
    if (!clip.then.empty()) Begin(*layer, clip.then, false);
  }
}

void Animation::Advance(Layer& layer, float pace) {
  if (layer.clip < 0) return;
  const Clip& clip = Clips()[layer.clip];
  layer.time += pace * Time::Frame();
  layer.time = clip.loop ? Wrapped(layer.time, clip.length) : std::min(layer.time, clip.length);
  // With a `blend` of 0.25 and frames of 0.05 seconds, the takeover lasts five frames, whatever
  // the pace.
  layer.takenOver = blend > 0 ? std::min(layer.takenOver + Time::Frame() / blend, 1.0f) : 1;
  Bend(layer);
}

void Animation::Bend(Layer& layer) {
  float share = layer.takenOver * layer.takenOver * (3 - 2 * layer.takenOver), rest = 1 - share;
  // The other layer may have added joints since this one began.
  layer.shown.resize(joints.size());
  layer.found.resize(joints.size());
  for (int i = 0; i < joints.Count(); ++i) {
    const Offset& found = layer.found[i];
    // The pose that was found fades out on every joint, so parts that the new clip leaves alone go
    // back to rest.
    layer.shown[i] = {found.turn * rest, found.move * rest, found.grow * rest};
  }

  const Clip& playing = Clips()[layer.clip];
  // Seen in a mirror, what turns around x or moves along another axis stays as it is.
  Vec3 turns = layer.isMirrored ? Vec3{share, -share, -share} : Vec3{share, share, share};
  Vec3 moves = layer.isMirrored ? Vec3{-share, share, share} : Vec3{share, share, share};
  for (const Link& link : layer.links) {
    const Track& track = Clips()[link.clip].tracks[link.track];
    // In a loop a late part is still at the end of the round before. Otherwise its time is below 0
    // and `Keys` holds the first key.
    float moment = playing.loop ? Wrapped(layer.time - link.delay, playing.length) : layer.time - link.delay;
    float swing = std::sin(2 * Pi * (track.beats * moment / playing.length + track.phase));
    Offset& shown = layer.shown[link.joint];
    // Keys are spread over the playing clip, also for tracks of its model. Adding lets several
    // tracks share a joint.
    shown.turn += turns * (Keys(track.turn, track, playing).At(moment) + track.sway * swing);
    shown.move += moves * Keys(track.move, track, playing).At(moment);
    shown.grow += Keys(track.grow, track, playing).At(moment) * share;
  }
}

void Animation::Show() {
  shownWeight = over.shown.empty() ? 0 : overWeight;
  for (int i = 0; i < joints.Count(); ++i) {
    const Joint& joint = joints[i];
    // Parts that no clip has moved yet are not written, and an object may be gone by now.
    if (!joint.isMoved || !joint.object) continue;
    Offset shown = i < below.shown.Count() ? below.shown[i] : Offset();
    if (shownWeight > 0 && joint.isOver && i < over.shown.Count()) {
      const Offset& other = over.shown[i];
      shown = {Lerp(shown.turn, other.turn, shownWeight), Lerp(shown.move, other.move, shownWeight),
               Lerp(shown.grow, other.grow, shownWeight)};
    }
    const auto& [turn, move, grow] = shown;
    // Counted from the pose at rest each time, so nothing adds up over the frames.
    joint.object->SetLocalPosition(joint.position + move);
    joint.object->SetLocalRotation(joint.rotation * Quat::FromEuler(turn));
    joint.object->SetLocalScale(joint.scale * (Vec3{1, 1, 1} + grow));
  }
}
