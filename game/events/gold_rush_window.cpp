/*
 * Shows one of two blocks, the running shortage or the wait for the next, and fills it from
 * GoldRushEvent. ShowRush draws everything when the page opens and again when OnLate finds that
 * the rush has begun or ended; between those, OnLate renews just the countdown. The remembered
 * isActive ties them together: it tells which block is drawn and which label gets the time. Clicks
 * on a chest or on the find button read the rush afresh.
 */
#include <algorithm>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/events/goals.h"
#include "game/events/gold_rush_event.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/over_window.h"
#include "game/ui/ui1717.h"
#include "game/ui/ui_tooltip.h"

// Tells of the gold rush: what is wanted, where and for how long, and what the captain has of it.
class GoldRushWindow : public Component {
 public:
  // Binds the members to the names under which the page's layout supplies them, so a name changed
  // here has to change there too.
  static void Fields(FieldList& f);
  void OnEnabled() override { ShowRush(); }
  void OnDisabled() override { UITooltip::Hide(); }
  void OnLate() override;

 private:
  void ShowRush();
  void ShowDeficit() const;
  void ShowChests() const;
  void OnChestClicked(int stage);
  void OnFindClick();

  Ref<Object> DeficitBlock, WaitingBlock;  // one of them is seen
  Ref<Label> EndsIn, BeginsIn;
  Ref<Image> GoodIcon, TownIcon;
  Ref<Label> GoodTown, Seller;
  Ref<Slider> Bar;
  List<Ref<Object>> Chest;

  bool isActive = false;  // as it is shown
};

static const ComponentClass<GoldRushWindow> registered("GoldRushWindow");

namespace {

// Puts first into placeholder 0 and second into placeholder 1 of the translated text.
std::string Words(std::string_view key, std::string_view first, std::string_view second = {}) {
  return FillPlaceholder(FillPlaceholder(V_Localization::GetTextLang(key), 0, first), 1, second);
}

// Good is null when no goods are set, so this belongs to a running rush.
std::string NameOfGood() { return V_Localization::GetTextLang(GoldRushEvent::Good()->_ID); }

// Each chest has an equal part of the bar.
float CalcFill(int sold, const GoldRushEvent::Stages& thresholds) {
  // For thresholds 25, 60, 100, 150 and 70 sold, the parts are 1, 1, 10/40 and 0: 2.25 of 4, so
  // the bar stands at 0.5625. The clamp keeps parts not yet reached from counting below zero.
  // Thresholds must rise strictly, or a part would have no width to divide by.
  float share = 0;
  int before = 0;
  for (int threshold : thresholds) {
    share +=
        std::clamp(static_cast<float>(sold - before) / static_cast<float>(threshold - before), 0.0f, 1.0f);
    before = threshold;
  }
  return share / static_cast<float>(thresholds.size());
}

}  // namespace

void GoldRushWindow::Fields(FieldList& f) {
  f.Content("DeficitBlock", &GoldRushWindow::DeficitBlock);
  f.Content("WaitingBlock", &GoldRushWindow::WaitingBlock);
  f.Content("EndsIn", &GoldRushWindow::EndsIn);
  f.Content("BeginsIn", &GoldRushWindow::BeginsIn);
  f.Content("GoodIcon", &GoldRushWindow::GoodIcon);
  f.Content("TownIcon", &GoldRushWindow::TownIcon);
  f.Content("GoodTown", &GoldRushWindow::GoodTown);
  f.Content("Seller", &GoldRushWindow::Seller);
  f.Content("Bar", &GoldRushWindow::Bar);
  f.Content("Chest", &GoldRushWindow::Chest);
  f.Operation("OnChestClicked", &GoldRushWindow::OnChestClicked);
  f.Operation("OnFindClick", &GoldRushWindow::OnFindClick);
}

void GoldRushWindow::OnLate() {
  // Comes before the label is chosen, since ShowRush sets isActive anew and switches the blocks.
  if (isActive != GoldRushEvent::IsActive()) ShowRush();
  std::string left = Ui1717::FormatHms(GoldRushEvent::TimeLeft());
  (isActive ? EndsIn : BeginsIn)->SetText(Words(isActive ? "gr_time_left" : "gr_time_to_start", left));
}

void GoldRushWindow::ShowRush() {
  isActive = GoldRushEvent::IsActive();
  DeficitBlock->SetActive(isActive);
  WaitingBlock->SetActive(!isActive);
  // Without a rush there may be neither town nor goods, and both methods below dereference them.
  if (!isActive) return;
  ShowDeficit();
  ShowChests();
}

void GoldRushWindow::ShowDeficit() const {
  const NewEvent& town = *GoldRushEvent::TownEvent();
  GoodsPictures::SetIconTovar(GoldRushEvent::Good(), GoodIcon, true);
  // If no place is found, the icon keeps the picture it had.
  if (List<Goal> places = PlaceOfHost(GoldRushEvent::TownEvent()); !places.empty())
    TownIcon->SetSprite(places[0].sign->Get<SpriteRenderer>()->sprite);
  GoodTown->SetText(Words("gr_deficit_in", NameOfGood(), V_Localization::GetTextLang(town.NAME)));
  // The harbour in need can't turn up here itself, because Sells refuses the goods there while the
  // rush is on.
  std::string seller =
      NearestTown::That([](const CMD& town) { return HarbourTerms::Sells(town, *GoldRushEvent::Good()); });
  Seller->SetText(seller.empty() ? "" : Words("gr_for_sale", seller));
}

void GoldRushWindow::ShowChests() const {
  const GoldRushEvent::Stages& thresholds = GoldRushEvent::Thresholds();
  int sold = GoldRushEvent::Sold(), target = thresholds.back();
  Bar->SetValue(CalcFill(sold, thresholds));
  Bar->Owner().GetBelow<Label>()->SetText(Int32Extensions::ToStringWithThousands(std::min(sold, target)) +
                                          " / " + Int32Extensions::ToStringWithThousands(target));
  // The layout may hold at most as many chests as there are thresholds, as the same index serves
  // both.
  for (int stage = 0; stage < Chest.Count(); ++stage) {
    int threshold = thresholds[static_cast<size_t>(stage)];
    // The lid follows the number sold, not whether the reward has been paid: it opens exactly at
    // the threshold.
    Chest[stage]->Child("Lid/Shut")->SetActive(sold < threshold);
    Chest[stage]->Child("Lid/Open")->SetActive(sold >= threshold);
    Chest[stage]->Child("Reward")->Get<Image>()->SetSprite(GoldRushEvent::GetReward(stage).Icon());
    Chest[stage]->Child("Needs")->Get<Label>()->SetText(Int32Extensions::ToStringWithThousands(threshold));
  }
}

// The stage is the chest's index in Chest, counted from 0, and the tooltip is placed at that
// chest.
void GoldRushWindow::OnChestClicked(int stage) {
  const NamedReward& reward = GoldRushEvent::GetReward(stage);
  std::string needed = ToText(GoldRushEvent::Thresholds()[static_cast<size_t>(stage)]);
  std::string text =
      V_Localization::GetTextLang("gr_stage_reward") + "\n" + Words("gr_stage_need", needed, NameOfGood());
  std::string content = "x" + ToText(reward.count);
  // Rewards that are not goods give null here, and show just their icon and count.
  if (const Tovar* goods = reward.Goods()) content += " " + V_Localization::GetTextLang(goods->_ID);
  UITooltip::Show(UiRect::Of(*Chest[stage]), text, reward.Icon(), content);
}

void GoldRushWindow::OnFindClick() {
  Get<OverWindow>()->Close();
  Journal::singletone->ActivateHighlightComponentOnMap(Journal::FindHarbour(*GoldRushEvent::TownEvent()));
}
