#pragma once

#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"

// What a body does at a word, and by which clip.
struct Move {
  std::string name;   // "Run", or what stands before a number: "HQ_A (12)", "Death3"
  List<int> numbers;  // those of that name which look like this
  std::string clip;
  float speed = 1;  // below 0 it goes backwards
  bool isMirrored = false;
  float blend = 0.12f;  // seconds until it has taken over

  static void Fields(FieldList& f);
  bool operator==(const Move&) const = default;
};

// A body that does as it is told: "Run", "HQ_A (12)", "Death3". What that looks like, a table says, so that a
// few clips make many moves.
class Figure : public Component {
 public:
  List<Move> habits;  // its very own, which go before all others
  List<Move> moves;

  // From that share of it. Else a move that goes round takes over the step of the last one, and any other
  // begins anew.
  void Play(const std::string& move, std::optional<float> from = {});
  const std::string& Playing() const { return playing; }
  // How much of that move has been seen: 1 when it has ended. A move that goes round begins anew at 1.
  float Progress() const;
  float Length() const { return length; }  // seconds, at the speed of that move

  // With chest and arms alone, while the legs go on; and how much of that is seen, from 0 to 1.
  void PlayArms(const std::string& move);
  void ShowArms(float weight);

  static void Fields(FieldList& f);
  void OnFirstRun() override;

 private:
  void PlayFromStart(const std::string& move) { Play(move); }
  const Move& Find(const std::string& move) const;

  std::string playing, clip;
  float length = 0;
};
