#pragma once

#include <optional>
#include <string>

#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/core/v_delegate.h"

// When advertisements are shown, and what the player gets for one. MaxSdkHolder has them delivered.
class Advertising : public Component {
 public:
  // What it is read for.
  enum class RewardType {
    None,
    Perk,
    SpeedUp,
    Heal,
    Quest,
    BonusGold,
    DecorInShop,
    FreeGoldAds,
    FreeScrollAds,
    DoubleAutoCollect,
    BlackMark,
    GoldenCompass,
    RepairKit,
    GoldRushDouble
  };

  static inline Ref<Advertising> singleton;
  static inline bool isADPlaying = false;  // one is on the screen

  // ---- for every place that offers something for one

  // Whether it may offer that just now: there is an advertisement, and the player has not declined this very
  // one there. Whoever shows a button for it asks this, and again at `ReadyChanged`.
  static bool CanAskFor(RewardType place);
  static inline Signal<> ReadyChanged;
  // Seconds of play until there is one again; 0 when there is. Time stands still in windows that stop the
  // game.
  static double SecondsToNext();
  // Whoever has asked the player by himself calls this when he says no, or leaves it unread: he is not asked
  // there again before the next one.
  static void Decline(RewardType place);
  // One of the two is called, and once: when the advertisement has been watched to its end, or when it has
  // not. When another game is loaded meanwhile, neither is.
  void ShowRewardedAdWithCallback(RewardType place, V_delegate onSuccess, V_delegate onFail);

  bool isAdShown = false;  // one with a reward has begun, and has not ended yet

  // ---- what MaxSdkHolder has heard of it

  void OnRewardedAdReceivedRewardEvent();
  // It may have been closed just before it pays.
  void RewardedAdOver(bool mayStillPay);

  // ---- those that come uninvited (advertising_uninvited.cpp). They are few, and whoever has bought
  // something gets none.

  // A good moment for one, such as "on_map_show". The player is asked first, as soon as nothing else is open.
  void ShowInterstitialVideo(const std::string& placement) { occasion = placement; }
  // The next one is as far away again as the first.
  void ResetInterstitialTimer();
  void InterstitialAdOver();
  // He would rather buy something than get more of them.
  static inline Signal<> RemovalWanted;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  struct Request {
    RewardType place;
    V_delegate onSuccess, onFail;
  };

  void OnProfileLoaded(InGameEventValue);
  void Begin();
  void Answer(bool isPaid);
  Routine AnswerUnlessPaid();
  void TellWhyNone();

  bool MayInterrupt() const;
  void AskForPatience();
  void OfferRemoval();

  std::optional<Request> request;
  RoutineHandle wait;  // for a reward that comes after the closing
  bool wasReady = false;

  float interstitialTimer = 0;  // real seconds before the next uninvited one
  std::string occasion;         // for which one is wanted
  int interCountMsg = 0;        // in how many words he has been asked
};
