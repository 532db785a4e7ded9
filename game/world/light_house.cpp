// The lights of a coast: what is seen of them from afar, and when they burn.

#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/picture/renderer.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"
#include "game/ships/lamps.h"

namespace {

// Hides a lighthouse and its first part when it is far away.
class LightHouse : public Component {
 public:
  void OnFrame() override;

 private:
  bool isSeen = true;
};

void LightHouse::OnFrame() {
  constexpr float far = 105;
  Ref<Camera> eye = Camera::Main();
  if (!eye) return;
  Vec3 way = Owner().Position() - eye->Owner().Position();
  bool isNear = std::fabs(way.x) + std::fabs(way.z) < far;
  if (isSeen == isNear) return;
  isSeen = isNear;
  for (Object* part : {&Owner(), Owner().Children().empty() ? nullptr : Owner().Children().front()})
    if (Ref<Renderer> shown = part ? part->Get<Renderer>() : nullptr) shown->SetEnabled(isSeen);
}

// Lets the Light beside it burn by night alone. Not all are lit at the same moment.
class LightOnlyNight : public Component {
 public:
  void OnFrame() override;

 private:
  static constexpr float Pause = 10, PerSecond = 5;
  float timer = Pause;
};

void LightOnlyNight::OnFrame() {
  timer += Time::Frame() * PerSecond;
  if (timer <= Pause) return;
  timer = static_cast<float>(Chance::show.Range(0, 3));
  Get<Light>()->SetEnabled(AreLampsLit());
}

const ComponentClass<LightHouse> registeredHouse("LightHouse");
const ComponentClass<LightOnlyNight> registeredNight("LightOnlyNight");

}  // namespace
