#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A fire at which the captain rests: his wounds close while he stands there with his sword sheathed.
class HealHero : public Component {
 public:
  static constexpr float Reach = 0.26f;  // he may stand on the other side of the logs

  Ref<Object> Comfort;  // seen around him meanwhile
  Ref<Object> Ring;     // shows whoever is hurt how near he has to come

  // To the captain; none where no fire heals.
  static Ref<Object> Nearest();
  // Whether it lies in the camp around one.
  static bool Shelters(const Vec3& place);
  // His wounds close just now.
  static bool IsCaptainResting();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  bool Heals() const;

  float sinceTold = 0;  // seconds
};
