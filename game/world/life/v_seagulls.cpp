#include <algorithm>
#include <cmath>

#include "engine/base/list.h"
#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/world/map_text.h"
#include "game/world/name_on_map.h"

// Gulls that wheel over a place: the particles of this object, over its x and y. Of three, one goes round
// the other way.
class V_Seagulls : public Component {
 public:
  void OnCreated() override { Get<ParticleSystem>()->maximum = Rot.Count(); }

  void OnFrame() override {
    std::vector<Particle>& birds = Get<ParticleSystem>()->Living();
    for (int i = 0; i < std::min(static_cast<int>(birds.size()), Rot.Count()); ++i) {
      Particle& bird = birds[static_cast<size_t>(i)];
      float way = WayOf(i);
      // Around the middle, to begin with.
      if (!areUnderWay)
        Rot[i] =
            std::atan2(bird.position.x, bird.position.y) * RadToDeg + way * Chance::show.Range(80.0f, 100.0f);
      Rot[i] = WrapDegrees(Rot[i] + way * 45 * Time::Frame());
      Fly(bird, Rot[i]);
    }
    areUnderWay = !birds.empty();
  }

 protected:
  // 1, or -1 for the other way round.
  virtual float WayOf(int bird) const { return bird % 3 ? 1.0f : -1.0f; }
  virtual void Fly(Particle& bird, float heading) const {
    Head(bird, heading, 0.1f * std::sin(heading * DegToRad));
  }

  static void Head(Particle& bird, float heading, float climb) {
    bird.velocity = {std::sin(heading * DegToRad) * 0.3f, std::cos(heading * DegToRad) * 0.3f, climb};
  }

 private:
  Array<float, 10> Rot{};  // the gulls' headings, in degrees
  bool areUnderWay = false;
};

// The same for birds over the chart, which are seen from above: all go one way round, or they would fly
// through each other. They fade where something is written.
class V_Seagulls2 : public V_Seagulls {
 public:
  void OnFrame() override {
    names.clear();
    if (Now::Map()) {
      names = NameOnMap::Written();
      for (const MapText& words : World::All<MapText>())
        for (const Rect& letter : words.Written()) names.push_back(letter);
    }
    V_Seagulls::OnFrame();
  }

 private:
  float WayOf(int) const override { return 1; }
  void Fly(Particle& bird, float heading) const override {
    constexpr float wings = 0.04f, haste = 4;
    Head(bird, heading, 0.07f * std::cos(heading * DegToRad));
    bird.rotation = -90 - heading;
    const Vec3 place = Owner().ToWorld(bird.position);
    const Rect around{{place.x - wings, place.z - wings}, {2 * wings, 2 * wings}};
    auto isHere = [&around](const Rect& name) { return name.Overlaps(around); };
    const bool isOverName = std::ranges::any_of(names, isHere);
    bird.color.a = Clamp01(bird.color.a + (isOverName ? -haste : haste) * Time::Frame());
  }

  List<Rect> names;
};

static const ComponentClass<V_Seagulls> registered("V_Seagulls");
static const ComponentClass<V_Seagulls2, V_Seagulls> registeredSecond("V_Seagulls2");
