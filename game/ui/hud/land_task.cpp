#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/storyteller.h"
#include "game/onfoot/land_shoot.h"
#include "game/ui/v_message.h"

// What the captain has to do ashore, and how far he is with it. What is new of that is told in large letters
// first.
class LandTask : public Component {
 public:
  Ref<Object> LandQwestNews, LandQwestWin, LandQwestCounter;
  Ref<Label> LandQwestTitle, LandQwestTold, LandQwestDescribe, LandQwestWave, LandQwestCounterTitle;
  Ref<Object> TotemWish;  // stands in the same place
  Ref<Slider> CntBar;
  Asset<Sound> goesOn;  // he has done what he was told

  static void Fields(FieldList& f) {
    f.Content("LandQwestNews", &LandTask::LandQwestNews);
    f.Content("LandQwestWin", &LandTask::LandQwestWin);
    f.Content("LandQwestCounter", &LandTask::LandQwestCounter);
    f.Content("LandQwestTitle", &LandTask::LandQwestTitle);
    f.Content("LandQwestTold", &LandTask::LandQwestTold);
    f.Content("LandQwestDescribe", &LandTask::LandQwestDescribe);
    f.Content("LandQwestWave", &LandTask::LandQwestWave);
    f.Content("LandQwestCounterTitle", &LandTask::LandQwestCounterTitle);
    f.Content("TotemWish", &LandTask::TotemWish);
    f.Content("CntBar", &LandTask::CntBar);
    f.Content("goesOn", &LandTask::goesOn);
  }

  void OnLate() override {
    Ref<AbstractExploreLogic> landing = Explore::Singletone->exploreLogic;
    AbstractExploreLogic::Task task = landing ? landing->CurrentTask() : AbstractExploreLogic::Task();
    // The next landing may be of the same kind.
    if (std::exchange(toldOf, landing) != landing) told.clear();
    if (task.text != told) Tell(task);
    // Time stands still while he is asked who goes ashore. News also wait for a page, for whoever is talking
    // to him, and for the totem that he has come to.
    bool isFree =
        !Storyteller::heard && !TotemWish->IsActiveInHierarchy() && !V_Message::singletone->IsOpened();
    if (isFree) untold = std::max(untold - Time::Frame(), 0.0f);
    // He has begun, and wants to see where his shells go, or what a chest holds.
    Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
    const bool opensChest = captain && captain->LockForChest;
    if (World::First<LandShoot>() || opensChest) untold = std::min(untold, Fades);
    LandQwestNews->SetActive(untold > 0 && isFree);
    LandQwestNews->Get<CanvasGroup>()->alpha = Clamp01(std::min(untold, ToldFor - untold) / Fades);
    LandQwestWin->SetActive(!told.empty() && !LandQwestNews->IsActive());
    LandQwestWave->Owner().SetActive(task.wave > 0);
    if (task.wave > 0)
      LandQwestWave->SetText(FillPlaceholder(V_Localization::GetTextLang("arena_wave"), 0,
                                             ToText(task.wave) + "/" + ToText(task.waves)));
    LandQwestCounter->SetActive(task.share >= 0);
    CntBar->SetValue(task.share);
    if (task.all > 0)
      LandQwestCounterTitle->SetText(V_Localization::GetTextLang(task.counter) + " " + ToText(task.done) +
                                     "/" + ToText(task.all));
  }

 private:
  static constexpr float ToldFor = 6.5f, Fades = 0.33f;

  void Tell(const AbstractExploreLogic::Task& task) {
    bool isFirst = told.empty();
    told = task.text;
    untold = told.empty() ? 0 : ToldFor;
    if (told.empty()) return;
    V_Localization::ChangeLocaHolder(*LandQwestTitle, task.title);
    V_Localization::ChangeLocaHolder(*LandQwestTold, task.text);
    V_Localization::ChangeLocaHolder(*LandQwestDescribe, task.text);
    V_Localization::ChangeLocaHolder(*LandQwestCounterTitle, task.counter);
    if (!isFirst) V_Sound_Music::PlayClipAt(goesOn, Hero::figure->Position(), 0.6f, 1, 2);
  }

  Ref<AbstractExploreLogic> toldOf;
  std::string told;  // the key of its text
  float untold = 0;  // seconds until the large letters are gone
};

static const ComponentClass<LandTask> registered("LandTask");
