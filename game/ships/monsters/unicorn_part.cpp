#include "game/ships/monsters/unicorn_part.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/b_core.h"
#include "game/ships/monsters/monster.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

static const ComponentClass<UNICORN_part> registered("UNICORN_part");

namespace {

constexpr float RollPace = 140;  // degrees a second
constexpr float AxleHeight = -0.38f, MarkerHeight = 2.4f;
constexpr float LeapLength = 2.5f;
constexpr float Leisurely = LeapLength * RollPace / 360;  // units a second
constexpr float Patience = 5, Starving = 10;              // seconds without a bite
constexpr float Sight = 1500;                             // squared
constexpr int PlaceOfSplash = 5;                          // among the places where balls hit it

// Below these heights a coil has left the surface, makes no more foam, plunges, and is gone.
constexpr float Surface = -0.4f, Submerged = -1.3f, Deep = -2.1f, Abyss = -20.1f;

float AnyLean() { return Chance::monsters.Range(-20.0f, 20.0f); }

}  // namespace

void UNICORN_part::Fields(FieldList& f) {
  f.Content("its_Head", &UNICORN_part::its_Head);
  f.Content("its_Hwist", &UNICORN_part::its_Hwist);
  f.Content("Rot", &UNICORN_part::Rot);
  f.Game("RotX", &UNICORN_part::RotX);
  f.Game("RotOnEnemGRAD", &UNICORN_part::RotOnEnemGRAD);
  f.Game("Phase", &UNICORN_part::Phase);
  f.Game("fallen", &UNICORN_part::fallen);
  f.Content("HEAD", &UNICORN_part::HEAD).Optional();
  f.Content("HEADHALF", &UNICORN_part::HEADHALF).Optional();
  f.Content("BACK", &UNICORN_part::BACK).Optional();
  f.Content("HALFBACK", &UNICORN_part::HALFBACK).Optional();
  f.Content("Foam", &UNICORN_part::Foam);
  f.Content("FoamOfWhole", &UNICORN_part::FoamOfWhole).Optional();
  f.Content("MyShip", &UNICORN_part::MyShip).Optional();
  f.Content("HeadTech", &UNICORN_part::HeadTech);
  f.Content("Bite", &UNICORN_part::Bite);
  f.Content("Death", &UNICORN_part::Death).Optional();
}

void UNICORN_part::OnCreated() {
  RotX = AnyLean();
  Object& holder = *Owner().Parent();
  holder.SetPosition({holder.Position().x, AxleHeight, holder.Position().z});
}

void UNICORN_part::OnFirstRun() {
  if (!its_Head) return;
  for (int i = 0; i < parts.Count(); ++i) parts[i] = Owner().Parent()->Child(i)->Get<UNICORN_part>();
  MyShip->FracIndex = Monster::Faction;
  Bite->SetOwner(MyShip);
}

void UNICORN_part::OnFrame() {
  // Whoever clears the sea takes the host alone.
  if (its_Head && !MyShip) return World::Destroy(Owner().Parent());
  int phase = Roll();
  if (phase != Phase) {
    ShowPhase(phase);
    if (its_Head && phase == 2) Leap();
  }
  Place();
  if (its_Head) TendHost();
}

void UNICORN_part::TendHost() {
  isAfterPlayer = Monster::TurnsOnPlayer(*MyShip);
  if (MyShip->DEFEATED) {
    Bite->AllowShow(false);
    for (const Ref<UNICORN_part>& coil : parts) coil->FallOver();
  }
  // They have to keep step.
  const float next = Haste();
  for (const Ref<UNICORN_part>& coil : parts) coil->haste = next;
  // The host has its first run, and makes its marker, after the coils.
  if (MyShip->MyMarker) MyShip->MyMarker->Get<SeaMarker>()->height = MarkerHeight;
}

// ---- rolling

// Gives the phase that it has come to.
int UNICORN_part::Roll() {
  Rot += RollPace * haste * Time::Frame();
  if (Rot < 360) return Rot < 180 ? 1 : 2;
  Rot -= 360;
  return 0;
}

void UNICORN_part::ShowPhase(int phase) {
  Phase = phase;
  if (!its_Head && !its_Hwist) return;
  bool isWhole = phase == 1;
  Get<MeshRenderer>()->mesh = its_Head ? (isWhole ? HEADHALF : HEAD) : (isWhole ? BACK : HALFBACK);
  if (FoamOfWhole) FoamOfWhole->SetActive(isWhole);
}

void UNICORN_part::Place() const {
  constexpr float onItsSide = 90;
  Owner().SetLocalEuler({Lerp(RotX, onItsSide, fallen * fallen), RotOnEnemGRAD, -Rot});
  Vec3 axle = Owner().Position();
  Foam->SetActive(axle.y > Submerged && fallen < 1);
  Foam->SetPosition({axle.x, 0, axle.z});
  Foam->SetRotation(Quat::Yaw(RotOnEnemGRAD));
}

// Else it would seem to swim on, alive, while the captain reads of his victory.
void UNICORN_part::FallOver() {
  constexpr float seconds = 1.6f;
  if (fallen == 1) return;
  fallen = std::min(fallen + Time::Frame() / seconds, 1.0f);
  if (fallen < 1) return;
  // It rolls on below, and fins would cut through the water.
  Get<MeshRenderer>()->SetEnabled(false);
  B_Core::MySelf->PutEpicWaterSplash(Owner().Position(), 0.3f);
}

// ---- the head's leap

// Whoever sails in circles under full canvas would hardly feel it. So it gathers way until it has bitten him;
// where he is slow himself it needs none.
float UNICORN_part::Haste() {
  constexpr float aBite = 2.5f, most = 2.2f;
  constexpr float clearlyMore = 1.35f;
  if (!prey || MyShip->DEFEATED) return 1;
  const bool isUnderHead = std::ranges::count(Bite->MyTargets, prey) > 0;
  const float change = isUnderHead ? -Starving / aBite : 1;
  hungry = Clamp(hungry + change * Time::Frame(), 0, Starving);
  const float enough = Clamp(prey->Speed * clearlyMore / Leisurely, 1, most);
  return Lerp(1.0f, enough, Clamp01((hungry - Patience) / (Starving - Patience)));
}

void UNICORN_part::Leap() {
  MyShip->FindNearesShip(false, Sight, false, false);
  if (isAfterPlayer) MyShip->NearestEnemyShip = B_Core::MyShip;
  prey = MyShip->NearestEnemyShip;
  // A beaten one goes down whether anybody is near or not.
  if (!MyShip->NearestEnemyShip && !MyShip->DEFEATED) return;
  PullBodyAlong();
  RotX = AnyLean();
  float turn = TurnToPrey();
  if (MyShip->DEFEATED) {
    Dive();
    Turn(turn);
  } else {
    Turn(turn / 2);
    Advance(LeapLength, 0);
    Turn(turn / 2);
  }
  HeadTech->SetLocalEuler({RotX, RotOnEnemGRAD, 0});
  if (!MyShip->DEFEATED)
    B_Core::MySelf->PutEpicWaterSplash(MyShip->MyShootTargets->Child(PlaceOfSplash)->Position(), 0.3f);
}

void UNICORN_part::PullBodyAlong() const {
  for (int i = 0; i + 1 < parts.Count(); ++i) {
    UNICORN_part &coil = *parts[i], &before = *parts[i + 1];
    coil.RotX = before.RotX;
    coil.RotOnEnemRAD = before.RotOnEnemRAD;
    coil.RotOnEnemGRAD = before.RotOnEnemGRAD;
    coil.Owner().SetPosition(before.Owner().Position());
    coil.Place();
    // The tail begins its turn now. The arch that it takes over must not be missing for a frame.
    if (coil.Phase == 0) coil.ShowPhase(1);
  }
}

// In radians: the more, the further its prey is to the side.
float UNICORN_part::TurnToPrey() const {
  if (!MyShip->NearestEnemyShip || MyShip->DEFEATED) return 0;
  // A quarter turn leads straight at it.
  float approach = Whereabouts::OnDeck() ? 1 : V_math::PI05 + Chance::monsters.Range(-0.4f, 0.4f);
  const Ship& target = *MyShip->NearestEnemyShip;
  Vec3 here = MyShip->Owner().Position(), prey = target.Owner().Position();
  // It cuts the circle of one who sails round it.
  constexpr float farthestAhead = 2.5f;  // seconds
  const float until = std::min((prey - here).Length() / (Leisurely * haste), farthestAhead);
  if (target.rigidBody) prey += target.rigidBody->velocity * (until * hungry / Starving);
  float wanted = V_math::GetAngle2D(here.x, here.z, prey.x, prey.z) + approach;
  float turn = 0;
  for (float step : {20.0f, 15.0f, 10.0f})
    turn += V_math::AngularInterpol_RAD_noTimeFactor(RotOnEnemRAD, wanted, step * DegToRad);
  return turn;
}

void UNICORN_part::Turn(float radians) {
  RotOnEnemRAD += radians;
  RotOnEnemGRAD = RotOnEnemRAD * RadToDeg;
}

void UNICORN_part::Advance(float way, float down) const {
  Vec3 step{way * V_math::GRADcos(RotOnEnemGRAD), -down, -way * V_math::GRADsin(RotOnEnemGRAD)};
  Owner().SetPosition(Owner().Position() + step);
  HeadTech->SetPosition(HeadTech->Position() + step);
}

void UNICORN_part::Dive() const {
  if (Owner().Position().y > Surface) Death->Play();
  Advance(LeapLength, 0.36f);
  if (Owner().Position().y < Deep) Advance(2.2f, 5.36f);
  if (Owner().Position().y < Abyss) World::Destroy(Owner().Parent());
}
