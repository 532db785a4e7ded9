/*
 * Writes a deal on its button and picks the plate and colours by whether the captain can afford
 * it. The last deal is kept, because a change in his gold can turn the answer: the news then shows
 * the same deal again.
 */
#include "game/outfit/deal_button.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"

static const ComponentClass<DealButton> registered("DealButton");

// A negative number brings its own minus: 50 becomes "+50", -50 stays "-50".
static std::string Signed(bool isMore, const std::string& number) { return (isMore ? "+" : "") + number; }

void DealButton::Fields(FieldList& f) {
  f.Content("Name", &DealButton::Name);
  f.Content("Gold", &DealButton::Gold);
  f.Content("Weight", &DealButton::Weight);
  f.Content("gain", &DealButton::gain);
  f.Content("cost", &DealButton::cost);
  f.Content("lacking", &DealButton::lacking);
  f.Content("Plate", &DealButton::Plate);
  f.Content("fair", &DealButton::fair);
  f.Content("closed", &DealButton::closed);
  f.Content("waste", &DealButton::waste);
}

void DealButton::OnCreated() {
  ProfileNews::GoldCounted.Add(this, [this](int) {
    if (IsRunning()) Show(deal);
  });
}

void DealButton::Show(const Deal& next) {
  deal = next;
  // Paying 200 is a gold of -200, so the question asked is whether he has 200.
  bool isPaid = ConfigPanel::Profile().IsEnoughPiastres(-deal.gold, false);
  // Waste goes before payment. Lack of room does not close the plate; it just colours the weight.
  Plate->SetSprite(deal.isWaste ? waste : isPaid && deal.hasBarter ? fair : closed);
  std::string name = V_Localization::GetTextLang(deal.name);
  Name->SetText(deal.count > 1 ? name + " " + ToText(deal.count) : name);
  ShowNumber(*Gold, deal.gold, Signed(deal.gold > 0, Int32Extensions::ToStringWithThousands(deal.gold)),
             isPaid ? deal.gold > 0 ? gain : cost : lacking);
  // Divided as a fraction, so that 250 hundredths give 2.5 and not 2.
  std::string weight = TextFormatting::Decimal(ToText(deal.weight / 100.0));
  ShowNumber(*Weight, deal.weight, Signed(deal.weight > 0, weight), deal.isStowed ? cost : lacking);
}

// With its sign, unless there is nothing to tell.
void DealButton::ShowNumber(Label& label, int number, const std::string& text, Color color) {
  // The parent is switched, so that the sign beside the number goes with it.
  label.Owner().Parent()->SetActive(number != 0);
  label.SetText(text);
  label.color = color;
}
