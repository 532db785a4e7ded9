#pragma once

#include <string>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Template;

// How one part moves in a clip, counted from its pose at rest. Tracks of the same part add up.
struct Track {
  // An object below the animation's. "Neck" also means all of the chain Neck_0, Neck_1 and so on.
  std::string part;
  float lag = 0;  // seconds by which it is behind, or each link of a chain behind the one before it

  // Keys, through which it goes without a jerk and never beyond. Without `times` they lie evenly over the
  // clip.
  List<float> times;
  List<Vec3> turn, move, grow;  // degrees, units, and what is added to a scale of 1

  // A swing by so many degrees to either side, so many times in the clip, begun at that share of a swing.
  Vec3 sway;
  float beats = 1, phase = 0;

  static void Fields(FieldList& f);
  bool operator==(const Track&) const = default;
};

struct Clip {
  std::string name;
  float length = 1;  // seconds
  bool loop = false;
  std::string then;  // the clip that follows; without one, it ends in its last pose
  std::string like;  // an earlier one of the same length, whose tracks this one has, too
  List<Track> tracks;

  static void Fields(FieldList& f);
  bool operator==(const Clip&) const = default;
};

// Moves the parts below its object by clips that content writes. One clip plays at a time, by game time, and
// a new one takes over from the pose that it finds.
//
// Another one may play over it, on some parts and what is below them: arms that aim while the legs run.
class Animation : public Component {
 public:
  List<Clip> clips;
  Asset<Template> clipsOf;  // whose root has them instead, so that a crowd needs them only once
  std::string playAtStart;
  float blend = 0.25f;  // seconds of that taking over
  float speed = 1;      // below 0 a loop goes backwards
  List<std::string> overParts;
  float overWeight = 0;  // how much is seen of what plays over it

  // From its start. An unknown clip, or one that names an unknown part, is an error.
  void Play(const std::string& name) { Begin(below, name, false); }
  // With left and right exchanged, in the names of parts, too.
  void PlayMirrored(const std::string& name) { Begin(below, name, true); }
  void PlayOver(const std::string& name) { Begin(over, name, false); }
  // To that share of the clip.
  void Seek(float share) { below.time = share * Length(); }
  // Everything stays as it is.
  void Stop() { below.clip = -1; }
  bool IsPlaying() const { return below.clip >= 0; }
  // The name of that clip, its length, and how much of it is over. Empty and 0 when none plays.
  std::string Playing() const { return IsPlaying() ? Clips()[below.clip].name : std::string(); }
  float Length() const { return IsPlaying() ? Clips()[below.clip].length : 0; }
  float Progress() const { return IsPlaying() ? below.time / Length() : 0; }
  bool GoesRound() const { return IsPlaying() && Clips()[below.clip].loop; }

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  struct Offset {
    Vec3 turn, move, grow;
  };
  struct Joint {
    Ref<Object> object;
    Vec3 position, scale;  // at rest
    Quat rotation;
    bool isOver = false;   // one of `overParts`, or below one
    bool isMoved = false;  // by some clip so far
  };
  // A track of the running clip at work on a joint.
  struct Link {
    int clip, track, joint;
    float delay;
  };
  struct Layer {
    int clip = -1;
    float time = 0;
    float takenOver = 1;  // from 0 to 1
    bool isMirrored = false;
    List<Link> links;
    List<Offset> shown, found;  // of each joint: now, and when the clip began
  };

  const List<Clip>& Clips() const { return shared ? *shared : clips; }
  void TakeClips();
  void Begin(Layer& layer, const std::string& name, bool isMirrored);
  int IndexOf(const std::string& name) const;
  void LinkTracks(Layer& layer, int clip);
  int JointOf(Object& part);
  void Advance(Layer& layer, float pace);
  void Bend(Layer& layer);
  void Show();

  const List<Clip>* shared = nullptr;
  Layer below, over;
  float shownWeight = 0;
  List<Joint> joints;
};
