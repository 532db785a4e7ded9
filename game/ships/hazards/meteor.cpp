// A burning stone that falls down the diagonal of the three axes, from where it is put to the water. It only
// shows: the zone below it deals the damage.

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/ships/shaking.h"

namespace {

// Meteors come in a row, each so much higher than the one before, and land with the strikes of their zone.
constexpr float FirstHeight = 11, HigherBy = 2;
constexpr float FirstStrike = 3.7f, BetweenStrikes = 0.75f;  // seconds

constexpr float FeltWithin = 14, Jolt = 7;

float SecondsToFall(float height) {
  float before = std::max(std::round((height - FirstHeight) / HigherBy), 0.0f);
  return FirstStrike + before * BetweenStrikes;
}

void ShakeNear(const Vec3& place) {
  Ref<Camera> eye = Camera::Main();
  if (!eye) return;
  float away = (eye->Owner().Position() - place).Length();
  if (away < FeltWithin) Shaking::ShakeOnce(Jolt * (1 - away / FeltWithin));
}

}  // namespace

class Meteor : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Content("Stone", &Meteor::Stone);
    f.Content("Smoke", &Meteor::Smoke);
    f.Content("impact", &Meteor::impact);
    f.Content("blast", &Meteor::blast);
  }

  void OnFirstRun() override {
    float height = Owner().Position().y;
    speed = height / SecondsToFall(height);
  }

  void OnFrame() override {
    Vec3 place = Owner().Position();
    place -= Vec3{1, 1, 1} * std::min(speed * Time::Frame(), place.y);
    Owner().SetPosition(place);
    if (place.y <= 0) Land(place);
  }

 private:
  // The meteor's smoke hangs in the air a while longer.
  void Land(const Vec3& place) {
    World::Copy(*impact, Pose{place, {}});
    V_Sound_Music::PlayClipAt(blast, place, 1, 4, 28);
    ShakeNear(place);
    Stone->SetActive(false);
    Smoke->Stop();
    World::Destroy(Ref<Object>(Owner()), Smoke->SecondsLeft());
    SetEnabled(false);
  }

  Ref<Object> Stone;
  Ref<ParticleSystem> Smoke;
  Asset<Template> impact;
  Asset<Sound> blast;
  float speed = 0;  // along each axis
};

static const ComponentClass<Meteor> registered("Meteor");
