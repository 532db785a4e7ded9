#include "game/onfoot/skeleton.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"
#include "game/ships/v_light.h"

static const ComponentClass<Skeleton> registered("Skeleton");

namespace {

// Blue is ours and red is theirs, in coats, on the ground and in the bar above.
struct Colours {
  Color coat, ring, disc, bar;
};
constexpr Colours Ours{
    {0.141f, 0.341f, 0.659f, 1}, {0.3f, 0.62f, 1, 1}, {0.2f, 0.45f, 1, 0.427f}, {0.35f, 0.7f, 1, 0.565f}};
constexpr Colours Theirs{{0.722f, 0.145f, 0.11f, 1}, {1, 0, 0, 1}, {1, 0, 0, 0.427f}, {1, 0.063f, 0, 0.565f}};

}  // namespace

void Skeleton::Fields(FieldList& f) {
  f.Content("HumanMode", &Skeleton::HumanMode);
  f.Content("IsCrabe", &Skeleton::IsCrabe);
  f.Content("DontMove", &Skeleton::DontMove);
  f.Content("CanUseBlock", &Skeleton::CanUseBlock);
  f.Content("BlockChance", &Skeleton::BlockChance);
  f.Content("FastReload", &Skeleton::FastReload);
  f.Content("Shoots", &Skeleton::Shoots);
  f.Content("Rank", &Skeleton::Rank);
  f.Content("Allay", &Skeleton::Allay);
  f.Content("MyAnim", &Skeleton::MyAnim).Optional();
  f.Content("Pistol", &Skeleton::Pistol).Optional();
  f.Content("Muzzle", &Skeleton::Muzzle).Optional();
  f.Content("NimbusHighlight", &Skeleton::NimbusHighlight).Optional();
  f.Content("OldCloth", &Skeleton::OldCloth).Optional();
  f.Content("Bones", &Skeleton::Bones).Optional();
  f.Content("CrabeDeathSound", &Skeleton::CrabeDeathSound).Optional();
  f.Game("MyRigid", &Skeleton::MyRigid);
  f.Game("AutoSpouned", &Skeleton::AutoSpouned);
  f.Game("HP", &Skeleton::HP);
  f.Game("NearestTargArg", &Skeleton::NearestTargArg);
  f.Game("Attack", &Skeleton::Attack);
  f.Game("DamageAction", &Skeleton::DamageAction);
  f.Game("BlockAction", &Skeleton::BlockAction);
  f.Game("Victory", &Skeleton::Victory);
  f.Game("Shoot", &Skeleton::Shoot);
  f.Game("ShootAIM", &Skeleton::ShootAIM);
  f.Game("ImStandWalkRun", &Skeleton::ImStandWalkRun);
}

void Skeleton::OnCreated() {
  ImOnlyWalk = IsCrabe || Chance::crew.Range(0.0f, 1.0f) > 0.5f;
  MyRigid = Get<Body>();
  prevCrd = post = Owner().Position();
  Join(Allay);
  ArgTimer = Chance::crew.Range(0.1f, 1.0f);
  AttackPrepear = Chance::crew.Range(0.1f, 0.8f);
  for (Ref<Object> piece : OldCloth)
    if (piece) piece->SetActive(Chance::crew.Range(0, 100) > 50);
  if (HumanMode) Shoot = FastReload ? Chance::crew.Range(0.2f, 1.2f) : Chance::crew.Range(1.0f, 15.0f);
  if (Explore::AbordageMode) return;
  HP = IsCrabe ? 200 : 50;
  if (Explore::SpounFX) Emerge();
}

void Skeleton::Emerge() const {
  Vec3 here = Owner().Position();
  FightEffects::Put(&FightEffects::SkelSpounPref, here, Forward);
  if (std::exchange(Explore::SpounSFX, false))
    FightEffects::Play(&FightEffects::SkelSpoun, here, 1.1f, 0.5f, 1.7f);
}

void Skeleton::OnFirstRun() {
  hale = HP;
  ShowHealth();
  Begin(Stand, IsCrabe ? "CRAB" : "Idle");
}

void Skeleton::OnFrame() {
  // In a pause whatever begins would begin anew in each frame.
  if (Time::Frame() == 0) return;
  constexpr float left = 2.5f;
  if (AutoSpouned && Hero::figure && (Hero::figure->Position() - Owner().Position()).LengthSquared() > left)
    return World::Destroy(Owner());
  pace = {};
  LookForFoe();
  ForgetLostFoe();
  distance = NearestTargArg ? (NearestTargArg->Position() - Owner().Position()).Length() : 1000;
  Act();
  if (IsAlive() && !DontMove) KeepApart();
  if (Allay && !DontMove) LetCaptainBy();
  DamageItFromPlayer = std::max(0.0f, DamageItFromPlayer - Time::Frame());
  Explore::SetZcoord(Owner(), IsCrabe ? 0.019f : 0, !IsCrabe);
}

// The drag of his body, which lets him slide to a halt, would all but stop him in the steps of a long frame.
void Skeleton::OnStep() {
  if (pace != Vec3{}) MyRigid->velocity = pace;
}

void Skeleton::Go(const Vec3& velocity) { MyRigid->velocity = pace = velocity; }

void Skeleton::Act() {
  if (Victory > 0) return GoOnCheering();
  if (DamageAction > 0 && !IsCrabe) return GoOnReeling();
  if (BlockAction > 0) return GoOnParrying();
  if (Attack > 0) return GoOnStriking();
  if (IsAlive()) Move();
}

void Skeleton::GoOnCheering() {
  bool canCheer = HumanMode && !IsCrabe;
  if (canCheer && Victory == 1) Begin(Cheer, "HQ_Win" + ToText(Chance::show.Range(1, 4)));
  Victory += Time::Frame();
  if (canCheer && Victory > 1.2f && IsShown(0.9f)) Victory = 0;
}

void Skeleton::GoOnReeling() {
  BlockAction = 0;
  if (DamageAction == 1)
    Begin(Reel, HumanMode ? "Hited (" + ToText(Chance::show.Range(0, 12)) + ")" : "GetDamage");
  DamageAction += Time::Frame();
  if (!IsShown(0.5f)) Go(Owner().ForwardAxis() * (-1.3f * Fighting::SpeedOfPush));
  if (DamageAction > 1.6f && IsShown(0.9f)) DamageAction = 0;
}

void Skeleton::GoOnParrying() {
  if (BlockAction == 1) {
    Begin(Parry, HumanMode ? "Block (" + ToText(Chance::show.Range(0, 16)) + ")" : "Block");
    Vec3 blades = Owner().ToWorld({0, 0.035f, 0.02f});
    FightEffects::Play(&FightEffects::BlockHit, blades, 0.88f, 0.1f, 0.6f);
    FightEffects::Put(&FightEffects::BlockSparks, blades, Owner().ForwardAxis());
    V_light::PutLight(blades, 0.476f, 3, V_light::colorSparks);
  }
  BlockAction += Time::Frame();
  Go(Owner().ForwardAxis() * (-1.2f * Fighting::SpeedOfPush));
  if (BlockAction > 1.6f && IsShown(0.6f)) BlockAction = 0;
}

// ---- how he is seen

void Skeleton::Begin(Command command, const std::string& move) {
  ImStandWalkRun = command;
  if (Pistol) Pistol->SetActive(command == Aim);
  if (MyAnim) MyAnim->Play(move);
}

void Skeleton::Keep(Command command, const std::string& move) {
  if (ImStandWalkRun != command) Begin(command, move);
}

bool Skeleton::IsShown(float share) const { return !MyAnim || MyAnim->Progress() > share; }

void Skeleton::Join(bool isOurs) {
  Allay = isOurs;
  const Colours& colours = isOurs ? Ours : Theirs;
  if (!IsCrabe)
    for (const Ref<MeshRenderer>& part : Owner().GetAllBelow<MeshRenderer>(Among::All))
      part->OwnLook().Set("_PaintColor", colours.coat);
  if (!NimbusHighlight) return;
  Object& ring = NimbusHighlight->Owner();
  // Ashore the enemy's men have none.
  ring.SetActive(isOurs || Explore::AbordageMode);
  NimbusHighlight->color = colours.ring;
  if (ring.ChildCount() == 0) return;
  const Object& disc = *ring.Child(0);
  if (Ref<SpriteRenderer> sprite = disc.Get<SpriteRenderer>()) sprite->color = colours.disc;
  for (const Object* bar : disc.Children())
    if (Ref<SpriteRenderer> sprite = bar->Get<SpriteRenderer>()) sprite->color = colours.bar;
}

void Skeleton::ShowHealth() {
  if (!NimbusHighlight || NimbusHighlight->Owner().ChildCount() == 0) return;
  Object& ring = *NimbusHighlight->Owner().Child(0);
  for (int part = 1; part < ring.ChildCount(); ++part)
    ring.Child(part)->SetActive(Fighting::FillsPart(part, HP));
}
