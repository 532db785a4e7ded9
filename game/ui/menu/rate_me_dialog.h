#pragma once

#include <string>

#include "engine/base/list.h"
#include "game/ui/base_window.h"

class Button;
class Label;
class Toggle;

// Asks after a won fight or a reward how many stars the game deserves, and thanks in gold. Whoever gives many
// is shown the place where others can read it. Nobody is asked soon again.
class RateMeDialog : public BaseWindow {
 public:
  enum class RateState { Closed, StarClicked, Rated };

  Ref<Label> textGoldCnt;
  Ref<Button> buttonRateMe;  // seen once there are stars to send
  List<Ref<Toggle>> starToggles;

  RateState rateState = RateState::Closed;
  int lastResult = 0;  // stars

  static bool isReadyToShow();
  // Asks him when he next opens his chart before a harbour, if it is time to. The reports say what went
  // before.
  static void Offer(const std::string& moment);
  void Show(const std::string& moment);

  // In seconds of play, from when on he may be asked; -1 once he has answered.
  static float TimeToShow();

  static void Fields(FieldList& f);
  // The back key sends no stars.
  void Close() override;

 private:
  // By its cross, or a tap beside it: stars that were chosen count.
  void Leave();
  void OnStarToggleValueChanged(int stars);
  void OnRateMeClick();
  void ShowStars();
  static bool IsBetweenVoyages();
  void AwaitChart();
  static void AskLater();
  void GiveReward() const;

  std::string placement = "unknow";
  std::string awaited;  // what has gone well since he was last asked, until he is
};
