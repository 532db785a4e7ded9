/*
 * Turns the words for a body's moves into clips on its Animation. Find looks a word up in the
 * tables, and Play sets speed, blend and clip from the entry it gives. Play also notes the clip
 * and its length, against which Progress later checks what is really shown. Moves for the arms go
 * over the playing clip and leave those notes alone.
 */
#include "game/onfoot/figure.h"

#include <algorithm>
#include <cmath>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"

static const ComponentClass<Figure> registered("Figure");

void Move::Fields(FieldList& f) {
  f.Content("name", &Move::name);
  f.Content("numbers", &Move::numbers).Optional();
  f.Content("clip", &Move::clip);
  f.Content("speed", &Move::speed);
  f.Content("mirrored", &Move::isMirrored);
  f.Content("blend", &Move::blend);
}

void Figure::Fields(FieldList& f) {
  f.Content("habits", &Figure::habits).Optional();
  f.Content("moves", &Figure::moves);
  f.Game("playing", &Figure::playing);
  f.Operation("Play", &Figure::PlayFromStart);
  f.Operation("PlayArms", &Figure::PlayArms);
  f.Operation("ShowArms", &Figure::ShowArms);
}

const Move& Figure::Find(const std::string& move) const {
  // "HQ_A (12)" splits into "HQ_A" and 12. An entry without numbers must match the whole word
  // instead, so "Death3" can be a name of its own. Habits are searched first and win over moves.
  size_t digits = std::min(move.find_first_of("0123456789"), move.size());
  std::string_view name(move.data(), digits);
  if (name.ends_with(" (")) name.remove_suffix(2);
  constexpr int none = -1;
  int number = digits < move.size() ? std::atoi(move.c_str() + digits) : none;
  for (const List<Move>* table : {&habits, &moves})
    for (const Move& known : *table)
      if (known.numbers.empty() ? known.name == move
                                : known.name == name && std::ranges::count(known.numbers, number))
        return known;
  throw GameError(Owner().FullName() + " knows no move " + move);
}

// Else all who are there from the start would breathe as one.
void Figure::OnFirstRun() {
  if (playing.empty()) Get<Animation>()->Seek(Chance::show.Range(0.0f, 1.0f));
}

void Figure::Play(const std::string& move, std::optional<float> from) {
  const Move& found = Find(move);
  Ref<Animation> animation = Get<Animation>();
  // Must be read before the new clip starts, or the step of the old one is lost.
  float step =
      animation->GoesRound() && !playing.empty() ? animation->Progress() : Chance::show.Range(0.0f, 1.0f);
  animation->speed = found.speed;
  animation->blend = found.blend;
  found.isMirrored ? animation->PlayMirrored(found.clip) : animation->Play(found.clip);
  animation->Seek(from.value_or(animation->GoesRound() ? step : 0));
  playing = move;
  clip = found.clip;
  // A clip of 2 seconds at speed -0.5 takes 4; without abs, backward moves would have a negative
  // length.
  length = animation->Length() / std::abs(found.speed);
}

float Figure::Progress() const {
  Ref<Animation> animation = Get<Animation>();
  // Another clip may have followed.
  return animation->Playing() == clip ? animation->Progress() : 1;
}

void Figure::PlayArms(const std::string& move) { Get<Animation>()->PlayOver(Find(move).clip); }
void Figure::ShowArms(float weight) { Get<Animation>()->overWeight = weight; }
