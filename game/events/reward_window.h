#pragma once

#include "engine/assets/asset.h"
#include "game/events/reward_in_message_box.h"

class Button;
class ScrollView;
class Template;
struct NamedReward;
struct OneDayRewards;

// One of a day's gifts: a touch tells what it is.
class RewardItem : public RewardInMessageBox {
 public:
  void SetReward(const NamedReward& reward, float size);
  void ShowRewardInformation() { ShowAdditionalTovarInformation(); }

  static void Fields(FieldList& f);
};

// A day on the strip: its number on the line that leads through all days, its gifts, and on the day that
// comes next the button that takes them.
class DailyReward : public UiPart {
 public:
  float epicIconSize = 0, normalIconSize = 0;

  void SetUpDailyReward(int day, const OneDayRewards& rewards);
  // Whether it is over, or next, or to be taken now.
  void ColorTheElements(int day);
  // How long it is until then.
  void UpdateButtonText();
  void ClaimReward();

  static void Fields(FieldList& f);

 private:
  Asset<Template> rewardItemTemplate;
  Ref<Object> rewardContainer, highlight;
  Ref<Label> dayNumberText, buttonText;
  Ref<Button> claimButton;
  Ref<Object> leftBackground, leftProgressLine, rightBackground, rightProgressLine;
  Ref<Object> completedCircle, currentCircle, notCompletedCircle;
};

// The captain's gifts, day by day. It opens on the one that comes next.
class RewardWindow : public Component {
 public:
  void FillTheListOfRewards();
  // The next gift has come while he looked on.
  void UpdateTheListOfRewards();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void SnapTo(const DailyReward& day) const;

  Asset<Template> dailyRewardTemplate;
  Ref<Object> dailyRewardContainer;
  Ref<ScrollView> scrollRect;
  List<Ref<DailyReward>> dailyRewards;
};
