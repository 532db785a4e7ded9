/*
 * Draws one card of the crew's window. Its rank and state choose the goods whose picture it bears,
 * while count, price and offer are handed to it from outside. It changes nothing about the crew
 * itself: a touch on the man or the button only raises a signal that carries the card.
 */
#include "game/crew/crewman_ship_mobile.h"

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/outfit/config_panel.h"

using KOR_global::SlotType;
using States = CrewmanShipMobile::States;

template <>
struct EnumNames<States> {
  static constexpr std::array values = {
      std::pair{"sails", States::Paru},        std::pair{"boarding", States::Aboard},
      std::pair{"guns", States::Canon},        std::pair{"wounded", States::Wounded},
      std::pair{"ashore", States::InTavern},   std::pair{"for-hire", States::Hirable},
      std::pair{"promoted", States::Upgrading}};
};

static const ComponentClass<CrewmanShipMobile, UiPart> registered("CrewmanShipMobile");

void CrewmanShipMobile::Fields(FieldList& f) {
  f.Content("rank", &CrewmanShipMobile::rank);
  f.Content("state", &CrewmanShipMobile::state);
  f.Content("bodyImage", &CrewmanShipMobile::bodyImage);
  f.Content("Nobody", &CrewmanShipMobile::Nobody);
  f.Content("actionButton", &CrewmanShipMobile::actionButton);
  f.Content("actionButtonText", &CrewmanShipMobile::actionButtonText);
  f.Content("priceText", &CrewmanShipMobile::priceText);
  f.Content("Price", &CrewmanShipMobile::Price);
  f.Content("text", &CrewmanShipMobile::text);
  f.Content("fair", &CrewmanShipMobile::fair);
  f.Content("faint", &CrewmanShipMobile::faint);
  f.Content("lacking", &CrewmanShipMobile::lacking);
  f.Content("open", &CrewmanShipMobile::open);
  f.Content("closed", &CrewmanShipMobile::closed);
  f.Operation("OnActionButton", &CrewmanShipMobile::OnActionButton);
  f.Operation("OnBody", &CrewmanShipMobile::OnBody);
}

// A state without a case of its own silently counts as sailors, so a new one for another kind of
// men needs its case here.
SlotType CrewmanShipMobile::KindOf(States state) {
  switch (state) {
    case States::Aboard:
      return SlotType::Team_Abordage;
    case States::Canon:
      return SlotType::Team_Canon;
    case States::Wounded:
      return SlotType::Team_wunded;
    default:
      return SlotType::Team_Parus;
  }
}

const Tovar& CrewmanShipMobile::Man() const { return *TowarListLoad::TeamRank(Kind(), rank); }

// Both pictures are chosen here from rank and state, so these must be set before.
void CrewmanShipMobile::OnCreated() {
  ConfigPanel::SetIconTovar(&Man(), bodyImage, false);
  // It stays hidden until somebody is awaited.
  Nobody->SetSprite(ConfigPanel::GetIconTovar(&Man()));
}

// Three looks: with men, the man and a number such as "×3"; an empty deck place, the faint figure;
// any other empty card, neither figure nor background.
void CrewmanShipMobile::ShowCount(int men) {
  count = men;
  Owner().Child(0)->SetActive(men > 0);
  // Whom one waits for is seen faintly. Nobody waits for the wounded, and a town has whom it has.
  bool isAwaited = state == States::Paru || state == States::Aboard || state == States::Canon;
  Nobody->Owner().SetActive(men <= 0 && isAwaited);
  Get<Image>()->SetEnabled(men > 0 || isAwaited);
  text->SetText(men > 0 ? "×" + ToText(men) : "");
}

void CrewmanShipMobile::OfferAction(bool isOffered, std::string_view words) {
  actionButton->Owner().SetActive(isOffered);
  actionButtonText->SetText(words);
  // A button 40 high lifts the lower edge of the man and of his number to 40; without it they
  // reach down to 0. The other edges stay.
  float lowest = isOffered ? actionButton->Rectangle().Height() : 0;
  for (UiRect* part : {UiRect::Of(*Owner().Child(0)), &text->Rectangle()})
    part->SetOffsets({part->OffsetMin().x, lowest}, part->OffsetMax());
}

void CrewmanShipMobile::ShowPrice(int price, bool canPay, bool isPossible) {
  priceText->SetText(Int32Extensions::ToStringWithThousands(price));
  ShowWay(canPay && isPossible);
  // Must follow ShowWay, which sets both colours. Too little money thus gives the closed button in
  // the lacking colour, while a mere lack of use leaves it faint.
  if (!canPay) priceText->color = actionButtonText->color = lacking;
}

// Only the look changes: a closed button can still be pressed and raises its signal.
void CrewmanShipMobile::ShowWay(bool isOpen) {
  priceText->color = actionButtonText->color = isOpen ? fair : faint;
  actionButton->Face()->Get<Image>()->SetSprite(isOpen ? open : closed);
}
