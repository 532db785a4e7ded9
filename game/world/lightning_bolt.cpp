// A bolt that comes down its object's z axis to the object's place. The lines on its object's children all
// take its zigzag, so that a thin bright one can lie in a broad faint one. It flickers, and is gone.

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/line_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"

class LightningBolt : public Component {
 public:
  float length = 8;
  float jag = 0.2f;  // how far a kink leaves the way
  int kinks = 20;
  float life = 0.6f;
  List<float> flicker;  // the bolt's brightness over its life

  static void Fields(FieldList& f) {
    f.Content("length", &LightningBolt::length);
    f.Content("jag", &LightningBolt::jag);
    f.Content("kinks", &LightningBolt::kinks).AtLeast(1);
    f.Content("life", &LightningBolt::life).AtLeast(0.001f);
    f.Content("flicker", &LightningBolt::flicker);
  }

  void OnCreated() override {
    List<Vec3> zigzag = Zigzag();
    for (const Ref<LineRenderer>& line : Owner().GetAllBelow<LineRenderer>()) {
      line->points = zigzag;
      strands.push_back({line, line->startColor.a, line->endColor.a});
    }
  }

  void OnFrame() override {
    age += Time::Frame();
    float brightness = Along(flicker, age / life, 0.0f);
    for (const Strand& strand : strands) {
      strand.line->startColor.a = strand.startAlpha * brightness;
      strand.line->endColor.a = strand.endAlpha * brightness;
    }
    if (age >= life) Owner().SetActive(false);
  }

 private:
  struct Strand {
    Ref<LineRenderer> line;
    float startAlpha, endAlpha;
  };

  List<Vec3> Zigzag() const {
    List<Vec3> points{Vec3{}};
    float step = length / static_cast<float>(kinks);
    for (int i = 0; i < kinks; ++i)
      points.push_back(points.back() + Vec3{Chance::show.Range(-jag, jag), Chance::show.Range(-jag, jag),
                                            step * Chance::show.Range(0.5f, 1.5f)});
    return points;
  }

  std::vector<Strand> strands;
  float age = 0;
};

static const ComponentClass<LightningBolt> registered("LightningBolt");
