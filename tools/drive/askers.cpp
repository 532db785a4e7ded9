/*
 * Lets a captain play for a given time while a Watch looks, after each frame, how often five
 * places ask him something, and whether a handbill opens without a question before it. PlayInPeace
 * hangs the Watch into Play::afterFrame, where the clock runs down too, so time passes only as
 * frames do. Between his own doings Meet puts him before one of three occasions in turn. Judge
 * comes last: it prints the counts, then throws if they are not as they should be.
 */
#include "tools/drive/askers.h"

#include <iostream>
#include <string>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "game/control/double_reward_dialog.h"
#include "game/loc/v_localization.h"
#include "game/store/ads/handbill_window.h"
#include "game/ui/v_message.h"
#include "tools/drive/commands.h"
#include "tools/drive/persistent_captain.h"
#include "tools/drive/play.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

bool IsSeen(const char* path) {
  Ref<Object> object = LookFor(path);
  return object && object->IsActiveInHierarchy();
}

bool IsAskedBy(const char* text) {
  const V_Message& box = *V_Message::singletone;
  return box.IsOpened() && box.MessageText->Text() == V_Localization::GetTextLang(text);
}

// Each place that asks of its own accord.
struct Asker {
  const char* name;
  bool (*asks)();
  bool isAsking = false;
  int times = 0;
};

class Watch {
 public:
  void Look() {
    bool wasAsked = false;
    for (Asker& asker : askers) {
      // Picks up the answer of the last frame before it is overwritten. A question counts once,
      // when it appears, however long it then stays.
      wasAsked |= asker.isAsking;
      bool isAsking = asker.asks();
      asker.times += isAsking && !asker.isAsking;
      asker.isAsking = isAsking;
    }
    bool isOpen = HandbillWindow::singleton->IsOpened();
    // The question may be gone by the time the window opens, so the two frames before count. Asked
    // up to frame 12, a handbill that opens in frame 13 or 14 is read; in frame 15 it is uncalled.
    if (isOpen && !wasOpen) ++(wasAsked || wasAskedBefore ? read : uncalled);
    wasOpen = isOpen;
    wasAskedBefore = wasAsked;
  }

  void Judge(int most) const {
    std::cout << "handbills: " << read;
    for (const Asker& asker : askers) std::cout << ", " << asker.name << ": " << asker.times;
    std::cout << '\n';
    if (uncalled > 0) throw GameError("a handbill has opened by itself");
    for (const Asker& asker : askers)
      if (asker.times > most)
        throw GameError(std::string(asker.name) + " has asked " + std::to_string(asker.times) + " times");
  }

 private:
  Asker askers[5] = {{"loot", [] { return DoubleRewardDialog::singleton->IsOpened(); }},
                     {"pages", [] { return IsSeen("ForMore/Read"); }},
                     {"the sinking ship", [] { return IsAskedBy("repair_kit_offer_reading"); }},
                     {"the chart", [] { return IsSeen("freeGoldAdsOfferButton"); }},
                     {"strangers", [] { return IsAskedBy("ui.before_inter.msg1"); }}};
  bool wasOpen = false, wasAskedBefore = false;
  int read = 0, uncalled = 0;
};

// In each minute he has one of these in front of him.
constexpr std::initializer_list<const char*> Occasions[] = {
    {"town", "put gold 3 0 -1", "set chest(Clone) PickUp.Count 300", "until UI_fight_pickup active 90",
     "tap TakeLoot", "seconds 1"},
    {"town", "tap OpenMap", "until NewGlobalMap.MapShowed = true 120",
     "until Blackscreen Object.active = false 120", "seconds 8"},
    {"script Watch begin", "seconds 1"}};

void Meet(std::initializer_list<const char*> occasion) {
  try {
    for (const char* command : occasion) RunCommand(command);
  } catch (const GameError&) {
    // Something has come between.
  }
}

}  // namespace

void PlayInPeace(Words& words) {
  double left = words.NextNumber("the seconds");
  const int most = words.NextInt("how many times");
  Watch watch;
  auto before = std::exchange(Play::afterFrame, [&] {
    left -= Time::RealFrame();
    watch.Look();
  });
  PersistentCaptain captain(static_cast<unsigned>(Random("askers").Range(0, 1 << 20)));
  for (int minute = 0; left > 0; ++minute) {
    Meet(Occasions[minute % std::size(Occasions)]);
    // He has fifty seconds to himself after each occasion, whose own frames come off `left` too.
    // This stretch is played to its end even when `left` falls below zero.
    for (double end = left - 50; left > end;) captain.DoNextThing();
  }
  Play::afterFrame = before;
  watch.Judge(most);
}
