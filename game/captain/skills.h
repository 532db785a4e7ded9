#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/core/in_game_events.h"
#include "game/core/singleton.h"

class Button;
class GridGroup;
class HelpContentData;
class Image;
class Label;
struct SaveDataProfile;

// The screen on which the captain turns scrolls of experience into skills. They are six pairs: whoever has
// learnt one of a pair has locked the other, until he unlearns them all.
class Skills : public SingletonBehaviour<Skills> {
 public:
  static constexpr int Count = 12, Levels = 4;
  static constexpr int ResetCost = 30;  // scrolls
  static inline int skillSelected = -1;

  // ---- the rules

  // In scrolls, for the next level.
  static int GetSkillPrice(int currentLevel);
  static bool CanUpgrade(const SaveDataProfile& profile, int index);
  static bool CanUpgradeAnySkill(const SaveDataProfile& profile);
  // Of the captain whose ship is shown: a lesson has one of its own.
  static int GetCurrentSkillLevel(int index);
  // All that the present levels have cost.
  static int CalculateResetRefund();

  void SelectSkill(int index);
  // The next level of the selected skill. The first asks before that, if it costs much.
  void AskToLearn();
  void Learn();
  // Asks first.
  void ResetAct();
  void ResetSkillsConfirm();

  // ---- what is seen

  Ref<Object> Selector;
  List<Ref<Object>> ButtonsPos;  // by skill, each with its lock
  List<Ref<Object>> Learned;     // by pair, the marks of its levels
  Ref<GridGroup> Pairs;          // of the buttons; they show their names until one is selected
  Ref<Object> Earned;            // where scrolls come from
  Ref<Object> Details;           // of the selected skill:
  Ref<Label> SkillName, Desription;
  List<Ref<Label>> SkillLevelTexts, SkillLevelPrices;
  List<Ref<Image>> SkillLevelImages;
  Ref<Button> LearnBtn, ResetBtn;
  Ref<Label> LearnPrice, ResetCostText;
  Ref<Label> Remark;
  Color learnt, next, later, lacking;
  Ref<HelpContentData> HelpData;

  void RefreshSkillWindow();
  void OnSkillWindowOpened();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnItemsCountChanged(InGameEventValue goods);
  // Where keys and pad begin.
  static int FirstToRead();
  void ShowPairs() const;
  void ShowNames(bool on) const;
  void ShowSelected() const;
  void ShowLevel(int level, const std::string& text, int current, bool isLocked) const;
  void ShowReset() const;
};
