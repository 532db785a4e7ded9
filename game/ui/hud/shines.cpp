// What catches the eye for a moment.

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"

// A light behind a button that comes up quickly and fades slowly.
class SpeedUp_HL_autohide : public Component {
 public:
  Ref<Image> my;
  bool toEnable = true, autohide = true;

  static void Fields(FieldList& f) {
    f.Content("my", &SpeedUp_HL_autohide::my);
    f.Content("autohide", &SpeedUp_HL_autohide::autohide);
    f.Operation("SetEnable", &SpeedUp_HL_autohide::SetEnable);
  }

  // With false the light stays on once it is up. A light that is already active rises from its
  // present brightness, since OnEnabled, which darkens it, does not run again.
  void SetEnable(bool hidesItself) {
    autohide = hidesItself;
    toEnable = true;
    Owner().SetActive(true);
  }

  void OnEnabled() override {
    my->color.a = 0;
    toEnable = true;
  }
  void OnFrame() override {
    if (toEnable) {
      // Up from dark takes about 1.2 seconds, and down again 5. toEnable drops at full brightness,
      // and only then may the fading begin.
      V_math::Fade(my->color.a, 1, 0.85f, false);
      toEnable = my->color.a < 1;
    } else if (autohide) {
      V_math::Fade(my->color.a, 0, 0.2f, false);
      if (my->color.a <= 0) Owner().SetActive(false);
    }
  }
  void OnDisabled() override {
    // An order to stay lit holds only until the light is next disabled; after that it hides itself
    // again by default.
    autohide = true;
    Owner().SetActive(false);
  }
};

// Lets a shine play until everybody has seen it.
class FlareEffect : public Component {
 public:
  Ref<Animation> Shine;

  static void Fields(FieldList& f) {
    f.Content("Shine", &FlareEffect::Shine);
    f.Operation("StopPlay", &FlareEffect::StopPlay);
  }

  void OnFirstRun() override {
    constexpr float seconds = 12;
    // Counted once from the first run, so showing the object again later gives no further 12
    // seconds.
    Later::After(seconds, {this, [this] { StopPlay(); }});
  }
  void StopPlay() { Shine->Stop(); }
};

// A glint that runs over the purse now and then, in real time.
class GoldButtonEffect : public Component {
 public:
  Ref<Animation> Shine;

  static void Fields(FieldList& f) { f.Content("Shine", &GoldButtonEffect::Shine); }

  void OnEnabled() override {
    Shine->Stop();
    // The first glint comes within 12.5 seconds, sooner than the later ones.
    deltaTimePause = Chance::show.Range(0.0f, 12.5f);
  }
  void OnFrame() override {
    if (Shine->IsPlaying()) return;
    // A pause that has run out means that a glint has just ended, since nothing is counted while
    // it plays. So the next 25 to 30 seconds run from its end, not from its start.
    if (deltaTimePause <= 0) deltaTimePause = 25 + Chance::show.Range(0.0f, 5.0f);
    deltaTimePause -= Time::RealFrame();
    if (deltaTimePause <= 0) Shine->Play(Shine->clips[0].name);
  }

 private:
  float deltaTimePause = 0;
};

static const ComponentClass<SpeedUp_HL_autohide> registeredLight("SpeedUp_HL_autohide");
static const ComponentClass<FlareEffect> registeredFlare("FlareEffect");
static const ComponentClass<GoldButtonEffect> registeredGlint("GoldButtonEffect");
