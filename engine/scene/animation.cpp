#include "engine/scene/animation.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"

// After whoever chooses the clips.
static const ComponentClass<Animation> registered("Animation", 900);

namespace {

Object* PartCalled(const Object& top, std::string_view name) {
  for (Object* child : top.Children())
    if (Object* part = child->Name() == name ? child : PartCalled(*child, name)) return part;
  return nullptr;
}

// At a key between two stretches: 0 where the way turns back or rests.
float SlopeBetween(float before, float after) {
  return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

// One value of a track as time goes by.
class Keys {
 public:
  Keys(const List<Vec3>& values, const Track& track, const Clip& clip)
      : values(values), times(track.times), clip(clip), last(values.Count() - 1) {}

  Vec3 At(float time) const {
    if (last < 0) return {};
    if (last == 0 || time <= TimeOf(0)) return values[0];
    if (time >= TimeOf(last)) return values[last];
    int key = 0;
    while (TimeOf(key + 1) <= time) ++key;
    float span = TimeOf(key + 1) - TimeOf(key), t = (time - TimeOf(key)) / span, rest = 1 - t;
    return Lerp(values[key], values[key + 1], t * t * (3 - 2 * t)) +
           (SlopeAt(key) * rest - SlopeAt(key + 1) * t) * (t * rest * span);
  }

 private:
  float TimeOf(int key) const {
    return times.empty() ? clip.length * static_cast<float>(key) / static_cast<float>(last) : times[key];
  }
  Vec3 PaceAfter(int key) const { return (values[key + 1] - values[key]) / (TimeOf(key + 1) - TimeOf(key)); }
  Vec3 SlopeAt(int key) const {
    if (!clip.loop && (key == 0 || key == last)) return {};
    Vec3 a = PaceAfter((key + last - 1) % last), b = PaceAfter(key % last);
    return {SlopeBetween(a.x, b.x), SlopeBetween(a.y, b.y), SlopeBetween(a.z, b.z)};
  }

  const List<Vec3>& values;
  const List<float>& times;
  const Clip& clip;
  int last;
};

bool IsSound(const Track& track) {
  auto fits = [&](const List<Vec3>& keys) { return keys.empty() || keys.size() == track.times.size(); };
  return track.times.empty() ||
         (fits(track.turn) && fits(track.move) && fits(track.grow) &&
          std::ranges::adjacent_find(track.times, std::greater_equal()) == track.times.end());
}

float Wrapped(float time, float length) { return time - std::floor(time / length) * length; }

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
  f.Content("tracks", &Clip::tracks).Optional();
}

void Animation::Fields(FieldList& f) {
  f.Content("clips", &Animation::clips);
  f.Content("playAtStart", &Animation::playAtStart).Optional();
  f.Content("blend", &Animation::blend);
  f.Content("speed", &Animation::speed);
  f.Game("time", &Animation::time);
  f.Computed("playing", &Animation::Playing);
  f.Operation("Play", &Animation::Play);
}

void Animation::OnCreated() {
  if (!IsPlaying() && !playAtStart.empty()) Play(playAtStart);
}

void Animation::Play(const std::string& name) {
  auto clip = std::ranges::find(clips, name, &Clip::name);
  if (clip == clips.end() || clip->length <= 0) throw GameError(Owner().FullName() + " has no clip " + name);
  Stop();
  // The very first clip has nothing to take over.
  takenOver = joints.empty() ? 1 : 0;
  LinkTracks(*clip);
  for (Joint& joint : joints) joint.found = joint.shown;
  playing = static_cast<int>(clip - clips.begin());
  time = 0;
}

void Animation::LinkTracks(const Clip& clip) {
  links.clear();
  for (int i = 0; i < clip.tracks.Count(); ++i) {
    const Track& track = clip.tracks[i];
    int before = links.Count();
    if (Object* part = PartCalled(Owner(), track.part)) links.push_back({i, JointOf(*part), 0});
    for (int n = 0; Object* part = PartCalled(Owner(), track.part + "_" + ToText(n)); ++n)
      links.push_back({i, JointOf(*part), track.lag * static_cast<float>(n)});

    const char* fault = links.Count() == before ? " is not there"
                        : !IsSound(track)       ? " needs rising times, one for each key"
                                                : nullptr;
    if (fault) throw GameError(Owner().FullName() + ", clip " + clip.name + ": " + track.part + fault);
  }
}

int Animation::JointOf(Object& part) {
  for (int i = 0; i < joints.Count(); ++i)
    if (joints[i].object == &part) return i;
  joints.push_back({part, part.LocalPosition(), part.LocalScale(), part.LocalRotation()});
  return joints.Count() - 1;
}

void Animation::OnFrame() {
  if (!IsPlaying()) return;
  const Clip& clip = clips[playing];
  time += speed * Time::Frame();
  time = clip.loop ? Wrapped(time, clip.length) : std::min(time, clip.length);
  takenOver = blend > 0 ? std::min(takenOver + Time::Frame() / blend, 1.0f) : 1;
  Show(clip);
  if (clip.loop || time < clip.length) return;
  clip.then.empty() ? Stop() : Play(clip.then);
}

void Animation::Show(const Clip& clip) {
  float share = takenOver * takenOver * (3 - 2 * takenOver), rest = 1 - share;
  for (Joint& joint : joints)
    joint.shown = {joint.found.turn * rest, joint.found.move * rest, joint.found.grow * rest};

  for (const Link& link : links) {
    const Track& track = clip.tracks[link.track];
    float moment = clip.loop ? Wrapped(time - link.delay, clip.length) : time - link.delay;
    float swing = std::sin(2 * Pi * (track.beats * moment / clip.length + track.phase));
    Offset& shown = joints[link.joint].shown;
    shown.turn += (Keys(track.turn, track, clip).At(moment) + track.sway * swing) * share;
    shown.move += Keys(track.move, track, clip).At(moment) * share;
    shown.grow += Keys(track.grow, track, clip).At(moment) * share;
  }

  for (const Joint& joint : joints) {
    if (!joint.object) continue;
    const auto& [turn, move, grow] = joint.shown;
    joint.object->SetLocalPosition(joint.position + move);
    joint.object->SetLocalRotation(joint.rotation * Quat::FromEuler(turn));
    joint.object->SetLocalScale(
        {joint.scale.x * (1 + grow.x), joint.scale.y * (1 + grow.y), joint.scale.z * (1 + grow.z)});
  }
}
