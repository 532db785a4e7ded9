#include "game/town/town_panel.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/type.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/events/harbour_terms.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/ship_repair.h"
#include "game/ships/ship_state.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/hud_panels.h"

static const ComponentClass<TownPanel> registered("TownPanel");

// For a trader most of it is good news: here he buys, and there he sells.
std::string TownPanel::PriceWords(const CMD& town) {
  constexpr int paysElsewhere = 77;  // percent, what others give for goods
  if (!town.param_str.Contains("5")) return V_Localization::GetTextLang("no_market");
  int percent = HarbourTerms::PricesOf(town);
  if (percent == 100) return {};
  auto words = [percent](const char* key) {
    return FillPlaceholder(V_Localization::GetTextLang(key), 0, ToText(std::abs(percent - 100)));
  };
  if (percent > 100) return "<color=#FFB648>" + words("prices_higher") + "</color>";
  return percent < paysElsewhere ? "<color=#8FDB6E>" + words("prices_lower") + "</color>"
                                 : words("prices_little_lower");
}

// What a gold rush asks for, and how far the captain is from the next chest.
static std::string NewsOfRush() {
  std::string progress = Int32Extensions::ToStringWithThousands(GoldRushEvent::Sold()) + " / " +
                         Int32Extensions::ToStringWithThousands(GoldRushEvent::NextThreshold());
  std::string news = FillPlaceholder(V_Localization::GetTextLang("gr_news"), 0,
                                     V_Localization::GetTextLang(GoldRushEvent::Good()->_ID));
  return "<color=#F3C86A>" + FillPlaceholder(news, 1, progress) + "</color>";
}

// It stands at the wait behind the new prices until they end.
std::shared_ptr<NewEvent> TownPanel::TownInNews(const NewEvent& script) {
  int step = script.EXE;
  if (script.ENABLE != 1 || step < 1 || step >= script.SCR.Count()) return {};
  const CMD& done = script.SCR[step - 1];
  bool isNews = script.SCR[step].type == CommandTypes::WaitHours && done.type == CommandTypes::SetPriceInTown;
  return isNews ? done.param_event[0].lock() : nullptr;
}

std::string TownPanel::News(const NewEvent& town) {
  if (GoldRushEvent::IsActive() && GoldRushEvent::TownEvent().get() == &town) return NewsOfRush();
  for (const auto& script : Events::NewEventsList())
    if (TownInNews(*script).get() == &town) return V_Localization::GetTextLang(script->NAME);
  return {};
}

static bool LacksRepair() {
  return Events::InTown && !Events::InTown_serv_repair && MyShip() && ShipRepair::DamageOf(*MyShip()) > 0;
}

static std::string WhereToRepair() {
  std::string harbour = LacksRepair() ? NearestTown::With(NearestTown::Repairs) : "";
  return harbour.empty() ? "" : FillPlaceholder(V_Localization::GetTextLang("repairs_elsewhere"), 0, harbour);
}

void TownPanel::Fields(FieldList& f) {
  f.Content("TownNews", &TownPanel::TownNews);
  f.Content("RepairsElsewhere", &TownPanel::RepairsElsewhere);
}

// Also over the screen of trade, which tells by itself where there is no market, and over no other.
static void ShowPrices() {
  const Label& prices = *ConfigPanel::Singleton->OffersOutput;
  bool isAsked =
      !Now::Back() || (HudPanels::Instance->UI_trum_storage_market->IsActive() && Events::InTown_serv_market);
  prices.Owner().Parent()->SetActive(isAsked && !prices.Text().empty());
}

void TownPanel::OnLate() {
  ShowPrices();
  GameLanguage language = V_Localization::Language();
  if (std::exchange(pricesIn, language) != language) TellPrices();
  for (const Ref<Label>& line : {TownNews, RepairsElsewhere})
    line->Owner().Parent()->SetActive(!Now::Back() && !line->Text().empty());
  // A screen has its own name there.
  if (Now::Back()) return;
  Sight sight{Events::Town_Event, Events::InTown_serv_market, language,
              GoldRushEvent::InDeficitTown() ? GoldRushEvent::Sold() : -1, LacksRepair()};
  if (told == sight) return;
  told = std::move(sight);
  Tell();
}

// To the market, or only to the hold.
static void NameWayToTrade(const Object& way) {
  const Object& plate = *way.Child("Plate");
  const char* icon = Events::InTown_serv_market ? "icons/trade" : "icons/crate";
  plate.Child("Icon")->Get<Image>()->SetSprite(Assets::Load<Sprite>(icon));
  V_Localization::ChangeLocaHolder(*plate.Child("Text")->Get<Label>(), Trum_managment_new::Name());
}

void TownPanel::TellPrices() {
  const TownState& town = Events::townState;
  ConfigPanel::Singleton->OffersOutput->SetText(town.step >= 0 ? PriceWords(town.event->SCR[town.step]) : "");
}

void TownPanel::Tell() const {
  const TownState& town = Events::townState;
  ConfigPanel& outfit = *ConfigPanel::Singleton;
  outfit.TellPlace();
  std::string owner = OurTown::InOurTown() ? V_Localization::GetTextLang("our_town")
                      : town.faction >= 0  ? V_Localization::GetTextLang("fracName" + ToText(town.faction))
                                           : "";
  HudPanels::Instance->UI_fraction->SetText(owner);
  TellPrices();
  TownNews->SetText(town.event ? News(*town.event) : "");
  RepairsElsewhere->SetText(WhereToRepair());
  NameWayToTrade(*outfit.buttonsCONFIG[6]);
  outfit.CountAvailableQwests();
}
