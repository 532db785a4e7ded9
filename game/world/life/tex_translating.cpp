// Lets a picture run over a surface, as water down a rock.

#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"

class V_TexTranslating : public Component {
 public:
  Vec2 Speed;  // shares of the picture in a second

  static void Fields(FieldList& f) { f.Content("Speed", &V_TexTranslating::Speed); }

  void OnFrame() override {
    Offsetter += Speed * Time::Frame();
    Offsetter = {std::fmod(Offsetter.x, 1.0f), std::fmod(Offsetter.y, 1.0f)};
    Get<MeshRenderer>()->OwnLook().SetOffset("_MainTex", Offsetter);
  }

 private:
  Vec2 Offsetter;
};

// The same, straight up.
class FxTexTranslating : public V_TexTranslating {
 public:
  FxTexTranslating() { Speed = {0, 0.2f}; }

  static void Fields(FieldList& f) { f.Content("speedTexTrans", &FxTexTranslating::Speed, &Vec2::y); }
};

static const ComponentClass<V_TexTranslating> registered("V_TexTranslating");
static const ComponentClass<FxTexTranslating, V_TexTranslating> registeredSecond("FxTexTranslating");
