#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// How one part moves in a clip, counted from its pose at rest. Tracks of the same part add up.
struct Track {
  // An object below the animation's. "Neck" also means all of the chain Neck_0, Neck_1 and so on.
  std::string part;
  float lag = 0;  // seconds by which each link of a chain is behind the one before it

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
  List<Track> tracks;

  static void Fields(FieldList& f);
  bool operator==(const Clip&) const = default;
};

// Moves the parts below its object by clips that content writes. One clip plays at a time, by game time, and
// a new one takes over from the pose that it finds.
class Animation : public Component {
 public:
  List<Clip> clips;
  std::string playAtStart;
  float blend = 0.25f;  // seconds of that taking over
  float speed = 1;
  float time = 0;  // into the clip

  // From its start. An unknown clip, or one that names an unknown part, is an error.
  void Play(const std::string& name);
  // Everything stays as it is.
  void Stop() { playing = -1; }
  bool IsPlaying() const { return playing >= 0; }
  // The name of that clip, and its length. Empty and 0 when none plays.
  std::string Playing() const { return IsPlaying() ? clips[playing].name : std::string(); }
  float Length() const { return IsPlaying() ? clips[playing].length : 0; }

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
    Offset shown, found;  // now, and when the clip began
  };
  // A track of the running clip at work on a joint.
  struct Link {
    int track, joint;
    float delay;
  };

  void LinkTracks(const Clip& clip);
  int JointOf(Object& part);
  void Show(const Clip& clip);

  int playing = -1;
  float takenOver = 1;  // from 0 to 1
  List<Joint> joints;
  List<Link> links;
};
