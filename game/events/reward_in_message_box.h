#pragma once

#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"
#include "game/events/new_event.h"

class Image;
class Label;

// One reward on a page of a story: its picture, and how much of it is won or lost. A touch picks it, or tells
// what it is.
class RewardInMessageBox : public UiPart {
 public:
  Ref<Image> icon;
  Ref<Label> countText;
  Ref<Object> rim;      // while it is picked
  Color usual, raised;  // of the amount, when a handbill has been read for more

  void SetupButton(const PageReward& reward);
  // The same reward, of which there may be more now.
  void Raise(const PageReward& reward);
  void DisableReward() const;
  const PageReward& Reward() const { return shown; }
  // None for gold.
  const Tovar* Goods() const;
  void ShowAdditionalTovarInformation() const;

  // "+12 ", "-5 "
  static std::string GetAmmountChangeString(int ammount);

  static void Fields(FieldList& f);

 private:
  PageReward shown;
};
