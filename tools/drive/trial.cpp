#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

// Small components for scripts that try the engine itself. Their scene stands in tests/drive/trial.

namespace {

// Waits again and again, in game time and in real time.
class Sentry : public Component {
 public:
  int gameSeconds = 0, realSeconds = 0;

  static void Fields(FieldList& f) {
    f.Game("gameSeconds", &Sentry::gameSeconds);
    f.Game("realSeconds", &Sentry::realSeconds);
    f.Operation("SetTimeScale", &Time::SetScale);
  }
  void OnFirstRun() override {
    Start(Count<GameSeconds>(gameSeconds));
    Start(Count<RealSeconds>(realSeconds));
  }

 private:
  template <class Wait>
  static Routine Count(int& seconds) {
    while (true) {
      co_await Wait(1);
      ++seconds;
    }
  }
};
const ComponentClass<Sentry> sentry("Sentry");

// Pushes its body forward in every step.
class Engineer : public Component {
 public:
  float push = 0;

  static void Fields(FieldList& f) { f.Content("push", &Engineer::push); }
  void OnStep() override { Get<Body>()->Push(Forward * push, By::Acceleration); }
};
const ComponentClass<Engineer> engineer("Engineer");

// Lives for so many frames and ends its own object.
class Mayfly : public Component {
 public:
  int frames = 1;

  static void Fields(FieldList& f) { f.Content("frames", &Mayfly::frames); }
  void OnFrame() override {
    if (--frames == 0) World::Destroy(Owner());
  }
};
const ComponentClass<Mayfly> mayfly("Mayfly");

// Looks for an object by name in every frame, and keeps a log book that outlives the game.
class Lookout : public Component {
 public:
  std::string wanted;
  bool sees = false;
  std::string log;

  static void Fields(FieldList& f) {
    f.Content("wanted", &Lookout::wanted);
    f.Game("sees", &Lookout::sees);
    f.Game("log", &Lookout::log);
    f.Operation("Write", &Lookout::Write);
    f.Operation("Fall", &Lookout::Fall);
  }
  void OnCreated() override { log = Preferences::GetText("log"); }
  void OnFrame() override { sees = static_cast<bool>(World::Find(wanted)); }
  void Write(const std::string& text) {
    Preferences::SetText("log", text);
    Preferences::Save();
  }
  void Fall() { throw GameError("man overboard"); }
};
const ComponentClass<Lookout> lookout("Lookout");

class Gunner : public Component {
 public:
  Ref<Object> Muzzle;

  static void Fields(FieldList& f) { f.Content("Muzzle", &Gunner::Muzzle); }
};
const ComponentClass<Gunner> gunner("Gunner");

class Shipyard : public Component {
 public:
  Asset<Template> plan;

  static void Fields(FieldList& f) {
    f.Content("plan", &Shipyard::plan);
    f.Operation("Build", &Shipyard::Build);
  }
  void Build(const std::string& name) { World::Copy(*plan)->SetName(name); }
};
const ComponentClass<Shipyard> shipyard("Shipyard");

}  // namespace
