/*
 * Lets a person or a board tell its lines one after the other. While the shared `heard` names this
 * one, OnFrame counts `left` down and then begins the next line or ends the talk; otherwise it
 * waits for the captain and calls Begin(0). As that needs an empty `heard`, nobody breaks in on
 * another. `hasTold` keeps a finished talk from starting again at once.
 */
#include "game/onfoot/islands/storyteller.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"

static const ComponentClass<Storyteller> registered("Storyteller");

void Storyteller::Fields(FieldList& f) {
  f.Content("title", &Storyteller::title);
  f.Content("words", &Storyteller::words);
  f.Content("near", &Storyteller::near);
  f.Content("rest", &Storyteller::rest);
}

void Storyteller::OnFirstRun() {
  body = Owner().GetBelow<Figure>();
  if (body) body->Play(rest);
}

bool Storyteller::IsNear(float away) const {
  return Hero::IsFighting() && (Hero::figure->Position() - Owner().Position()).Length() < away;
}

// Nobody talks to a drawn sword, but a board can be read all the same, unless there is a fight.
bool Storyteller::MayTell() const {
  const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  return !captain.LockForChest && !(body ? captain.Weapon : captain.EnemyNear);
}

void Storyteller::OnFrame() {
  if (heard == Ref<Storyteller>(*this)) {
    constexpr float outOfHearing = 1.2f;
    TurnToCaptain();
    // With `near` at 0.3 a talk begins within 0.3, a further line within 0.45, and a line once
    // begun lasts up to 1.2. A finished talk can start again after he has been more than 0.6 away.
    if ((left -= Time::Frame()) > 0 && IsNear(outOfHearing) && MayTell()) return;
    bool goesOn = left <= 0 && next + 1 < words.Count() && IsNear(near * 1.5f);
    if (goesOn) return Begin(next + 1);
    // If only MayTell has ended it, this becomes false, and the talk starts again from its first
    // line.
    hasTold = left <= 0 || !IsNear(outOfHearing);
    heard = {};
    return;
  }
  // `shownArms` only grows where there is a body, so `body` needs no test. The arms sink within a
  // third of a second.
  if (shownArms > 0) body->ShowArms(shownArms = std::max(shownArms - Time::Frame() * 3, 0.0f));
  if (words.empty()) return;
  // He has to go away first.
  if (hasTold && !IsNear(near * 2)) hasTold = false;
  if (!heard && !hasTold && IsNear(near) && MayTell()) Begin(0);
}

void Storyteller::Begin(int number) {
  constexpr float glance = 2.2f, perLetter = 0.052f;
  heard = *this;
  hasTold = true;
  next = number;
  // Words() reads `next`, which has to be set before. A line of 40 letters stays for 2.2 + 2.08 =
  // 4.28 seconds.
  left = glance + perLetter * static_cast<float>(TextLength(V_Localization::GetTextLines({Words()})));
  if (body) body->PlayArms("Talk");
}

void Storyteller::TurnToCaptain() {
  if (!body || !Hero::figure) return;
  shownArms = std::min(shownArms + Time::Frame() * 3, 1.0f);
  body->ShowArms(shownArms);
  if (rest != "Idle") return;
  float step = 200 * Time::Frame();
  Vec3 way = Hero::figure->Position() - Owner().Position();
  // The remainder picks the shorter way round: from 170 to -170 degrees he turns by 20, not by
  // -340.
  float yaw = Owner().Euler().y, turn = std::remainder(std::atan2(way.x, way.z) * RadToDeg - yaw, 360.0f);
  Owner().SetRotation(Quat::Yaw(yaw + std::clamp(turn, -step, step)));
}
