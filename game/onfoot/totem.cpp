/*
 * Runs a wave through the pieces of a totem, fades its hum, hides it while it stands between the
 * camera and the captain, and breaks it up. OnFirstRun notes the trunk and the place of each
 * piece, and the rest builds on that: a piece counts as whole as long as the trunk is its parent.
 * BreakOff takes pieces out of the trunk, after which Dance leaves them to their bodies.
 */
#include "game/onfoot/totem.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/onfoot/hero.h"

static const ComponentClass<Totem> registered("Totem");

void Totem::Fields(FieldList& f) {
  f.Content("Childs", &Totem::Childs);
  f.Content("Heart", &Totem::Heart);
  f.Content("Rubble", &Totem::Rubble);
  f.Content("Solid", &Totem::Solid);
  f.Content("MyGul", &Totem::MyGul).Optional();
  f.Content("ProcITasMainMenu", &Totem::ProcITasMainMenu);
  f.Game("ProcIT", &Totem::ProcIT);
  f.Game("EnabledByQwest", &Totem::EnabledByQwest);
  f.Operation("LoseOrnaments", &Totem::LoseOrnaments);
  f.Operation("FallApart", &Totem::FallApart);
}

void Totem::OnFirstRun() {
  trunk = Childs[0]->Parent();
  for (const Ref<Object>& piece : Childs) LocaPosStart.push_back(piece->LocalPosition());
  LocaPosDistr.resize(Childs.size());
}

void Totem::OnFrame() {
  if (MyGul) {
    V_math::Fade(Vol, ProcIT ? 1 : 0, 1, false);
    MyGul->volume = Vol;
  }
  if (ProcIT || ProcITasMainMenu) Dance();
}

bool Totem::IsWhole(const Ref<Object>& piece) const { return piece && piece->Parent() == trunk; }

void Totem::Dance() {
  constexpr float pace = 5, last = 47, first = -10, reach = 5;
  DistortionWave1 += Time::Frame() * pace;
  if (DistortionWave1 > last) {
    // A round from -10 to 47 at 5 a second takes 11.4 seconds. The wave starts out at 47, so the
    // first frame that takes any time comes through here and draws the ways of the pieces before
    // they are needed.
    DistortionWave1 = first;
    auto along = [](float most) { return Chance::show.Range(-most, most); };
    for (Vec3& way : LocaPosDistr) way = {along(0.0175f), along(0.00875f), along(0.0175f)};
  }
  for (int i = 0; i < Childs.Count(); ++i) {
    if (!IsWhole(Childs[i])) continue;
    // With the wave at 12, piece 10 is 2 away: crest is 3, lift about 0.81 and turn about 4. From
    // 5 pieces away on, lift is 0, which puts a piece back where it belongs.
    float crest = std::max(reach - std::fabs(DistortionWave1 - static_cast<float>(i)), 0.0f);
    float lift = std::sin(Pi / 2 * crest / reach), turn = 5 * lift;
    Childs[i]->SetLocalRotation(Quat::FromEuler({turn, -turn, turn}));
    Childs[i]->SetLocalPosition(LocaPosStart[i] + LocaPosDistr[i] * lift);
  }
}

// ---- whoever stands before it is seen from behind it, too

void Totem::OnLate() {
  // If both are equal, a change is due: it is seen though it hides him, or unseen though it does
  // not. So the renderers are touched only when that turns.
  if (HidesCaptain() != isSeen) return;
  isSeen = !isSeen;
  for (const Ref<MeshRenderer>& part : Owner().GetAllBelow<MeshRenderer>(Among::All))
    part->SetEnabled(isSeen);
}

bool Totem::HidesCaptain() const {
  constexpr float girth = 0.034f, tooNear = 0.1f;  // to the eye: it would fill the picture
  Ref<Camera> eye = Camera::Main();
  if (!Hero::figure || !eye) return false;
  auto level = [](const Vec3& place) { return Vec2{place.x, place.z}; };
  Vec2 from = level(eye->Owner().Position()), way = level(Hero::figure->Position()) - from,
       here = level(Owner().Position()) - from;
  if (here.Length() < tooNear) return true;
  // How far along the level line from the eye to the captain the totem stands; at 1 it is beside
  // or beyond him and hides nothing. With him at (1, 0) and the totem at (0.5, 0.03), share is 0.5
  // and the gap 0.03, which is less than girth. The lower bound prevents a division by zero when
  // he is right below the eye.
  float share = Clamp01((here.x * way.x + here.y * way.y) / std::max(way.LengthSquared(), 1e-6f));
  return share < 1 && (here - way * share).Length() < girth;
}

// ---- its end

void Totem::LoseOrnaments() { BreakOff(0, Ornaments - 1); }

void Totem::FallApart() {
  LoseOrnaments();
  Solid->SetActive(false);
  Heart->SetActive(false);
  BreakOff(Ornaments, Childs.Count() - 1);
}

// They fall as bodies do, and are no more than a picture as soon as they lie: nobody stumbles over them.
void Totem::BreakOff(int first, int last) {
  constexpr float seconds = 4, gone = 60;
  Rubble->SetActive(true);
  for (int i = first; i <= last; ++i) {
    if (!IsWhole(Childs[i])) continue;
    Object& piece = *Childs[i];
    piece.SetParent(Owner().Parent());
    Bounds box = piece.Get<MeshRenderer>()->mesh->Box();
    List<Vec3> corners;
    for (float x : {-0.7f, 0.7f})
      for (float y : {-0.7f, 0.7f})
        for (float z : {-0.7f, 0.7f}) corners.push_back(box.center + box.extents * Vec3{x, y, z});
    // No box: the eye gives way to those, as to walls.
    piece.Add<HullCollider>()->SetPoints(corners);
    Ref<Body> body = piece.Add<Body>();
    body->gravity = true;
    body->mass = 0.05f;
    // From the foot of the totem to the middle of the piece: the further out it hung, the faster
    // it flies off and spins. One that hung 0.05 aside leaves at 0.2.
    Vec3 away = piece.ToWorld(box.center) - Owner().Position();
    body->velocity = Vec3{away.x, 0, away.z} * 4 + Up * 0.1f;
    body->spin = Cross(Up, away) * 60;
    if (i < Ornaments) World::Destroy(piece, gone);
  }
  Later::After(seconds, {this, [this, first, last] {
                           for (int i = first; i <= last; ++i) {
                             if (!Childs[i]) continue;
                             World::Destroy(Ref<Component>(Childs[i]->Get<Body>()));
                             World::Destroy(Ref<Component>(Childs[i]->Get<HullCollider>()));
                           }
                           Rubble->SetActive(false);
                         }});
}
