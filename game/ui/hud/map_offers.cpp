#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/fresh_start.h"
#include "engine/base/date.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/shop/free/tapjoy_holder.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/ui/kept_clear.h"
#include "game/ui/ui1717.h"
#include "game/ui/unasked.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"

namespace {

using Settings = NimbusRemoteSettings;

// ---- the offers: whether each is there, and for how many seconds it may be shown now; 0 when it was lately

bool wasGoldOffered = false;  // for this handbill
double nextWall = 0;          // in real time
bool wasPackOffered = false;  // in this run of the game

const FreshStart freshOffers([] {
  wasGoldOffered = wasPackOffered = false;
  nextWall = 0;
});

bool HasFreeGold() {
  Ref<FreeAdsLogic> gold = FreeAdsLogic::Of(Advertising::RewardType::FreeGoldAds);
  return gold && gold->CanWatchNow();
}

float OfferFreeGold() { return std::exchange(wasGoldOffered, true) ? 0 : 60; }

// Whoever has just come aboard looks at the sea first.
bool KnowsTheGame() {
  const SaveDataAnalitics& play = SavesManager::Profile()->analitics;
  return play.mainGameplayTime > (play.sessionNumber < 2 ? 300 : 180);
}

bool HasWall() {
  return Settings::useTapjoyOfferwall && KnowsTheGame() && TapjoyHolder::singleton->Offers() > 0;
}

float OfferWall() {
  constexpr int longest = 60, forGood = 3600;
  int seconds = Settings::tapjoyOfferDelay;
  if (seconds == 0 || Time::Real() < nextWall) return 0;
  nextWall = Time::Real() + Settings::tapjoyOfferCooldown;
  return static_cast<float>(seconds < 0 ? forGood : std::min(seconds, longest));
}

const Pack& StarterPack() { return *Pack::Find("bundle_starter_pack"); }

// Its time begins when the captain first sees it.
bool HasStarterPackBegun() { return SavesManager::Profile()->purchases.starterPackTimeStamp != 0; }

// Nobody is led to a store that only tests.
bool HasStarterPack() {
  if (!Purchaser::Charges() || Purchaser::IsPurchased(StarterPack())) return false;
  return !HasStarterPackBegun() || Purchaser::IsOffered(StarterPack());
}

float OfferStarterPack() {
  if (!HasStarterPackBegun() && !KnowsTheGame()) return 0;
  if (std::exchange(wasPackOffered, true)) return 0;
  Analytics::EventShopFrom("auto");
  ShopDialogNew::Activate(ECategory::Bundle);
  return static_cast<float>(Purchaser::SecondsLeft(StarterPack()).value_or(0));
}

}  // namespace

// What the store offers over the chart. When the captain has opened that and nothing else, one offer slides
// into the row. It leads to its card in the shop, and goes by itself: after a while, or before it hides a
// place.
class MapOffers : public Component {
 public:
  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { Remove(); }
  void OnFrame() override;

 private:
  struct Offer {
    Ref<UiRect> MapOffers::*button;
    ECategory card;
    bool (*isThere)();
    float (*take)();
    const char* source;  // as reports call this way to the shop
  };
  static const Offer offers[];

  void ShowNext();
  void Slide();
  bool HidesAnything() const;
  void TellTime();
  void Remove();
  void OnClick();
  void OnCloseOffer() { left = 0; }

  Ref<UiRect> freeGoldAdsOfferButton, StarterPackOfferButton, tapjoyOfferButton;
  Ref<Label> StarterPackTitle;

  const Offer* shown = nullptr;
  bool isWanted = false;  // the chart has just been opened
  float calm = 0;         // for how many seconds nothing else has been open since
  float left = 0;         // seconds
  float way = 0;          // into the row: 1 when it is there
  Vec2 place;             // there it stays, for a hand may be on its way
  int minutes = 0;        // as the starter pack says
};

static const ComponentClass<MapOffers> registeredMapOffers("MapOffers");

const MapOffers::Offer MapOffers::offers[] = {
    {&MapOffers::freeGoldAdsOfferButton, ECategory::FreeGold, HasFreeGold, OfferFreeGold, "TapFreeCoin"},
    {&MapOffers::tapjoyOfferButton, ECategory::FreeGold, HasWall, OfferWall, "TapFreeCoin"},
    {&MapOffers::StarterPackOfferButton, ECategory::Bundle, HasStarterPack, OfferStarterPack, "StarterPack"}};

void MapOffers::Fields(FieldList& f) {
  f.Content("freeGoldAdsOfferButton", &MapOffers::freeGoldAdsOfferButton);
  f.Content("StarterPackOfferButton", &MapOffers::StarterPackOfferButton);
  f.Content("tapjoyOfferButton", &MapOffers::tapjoyOfferButton);
  f.Content("StarterPackTitle", &MapOffers::StarterPackTitle);
  f.Operation("OnClick", &MapOffers::OnClick);
  f.Operation("OnCloseOffer", &MapOffers::OnCloseOffer);
}

void MapOffers::OnCreated() {
  Advertising::ReadyChanged.Add(this, [] {
    if (Advertising::SecondsToNext() > 0) wasGoldOffered = false;
  });
}

void MapOffers::OnEnabled() {
  isWanted = Now::Map();
  calm = 0;
  if (isWanted) TapjoyHolder::singleton->GetCurrencyBalance();
}

void MapOffers::OnFrame() {
  // Whatever else opens by itself has come by then.
  constexpr float untilOffer = 2;
  if (shown) return Slide();
  if (!isWanted || NewGlobalMap::IsTutorialInProgress()) return;
  calm = Unasked::IsCalm() ? calm + Time::RealFrame() : 0;
  if (calm >= untilOffer) ShowNext();
}

// What is told of a place is read first, wherever it finds room.
static std::vector<Rect> SignsAndWords(const Object& offer) {
  std::vector<Rect> signs = ChartView::SignsBeside(offer);
  const NewGlobalMap& map = *NewGlobalMap::singletone;
  if (!map.QwestList->IsActive()) return signs;
  if (std::optional<Rect> told = map.QwestListText->Owner().GetAbove<KeptClear>()->Area())
    signs.push_back(*told);
  return signs;
}

void MapOffers::ShowNext() {
  isWanted = false;
  for (const Offer& offer : offers) {
    if (!offer.isThere() || !Introductions::Tell(Topic::FreeWork) || (left = offer.take()) <= 0) continue;
    shown = &offer;
    way = 0;
    minutes = -1;
    UiRect& button = *(this->*offer.button);
    button.Owner().SetActive(true);
    KeptClear::PlaceBeside(button, {}, SignsAndWords(button.Owner()));
    place = button.AnchoredPosition();
    return Slide();
  }
}

void MapOffers::Slide() {
  constexpr float inSeconds = 0.5f;
  left -= Time::Frame();
  if (way == 1 && HidesAnything()) left = 0;
  bool stays = left > 0 && shown->isThere();
  V_math::Fade(way, stays ? 1 : 0, 1 / inSeconds, true);
  if (!stays && way <= 0) return Remove();
  UiRect& button = *(this->*shown->button);
  button.SetAnchoredPosition(place + Vec2{0, (1 - SmoothStep(0, 1, way)) * button.Height()});
  button.Owner().Get<CanvasGroup>()->alpha = way;
  if (shown->button == &MapOffers::StarterPackOfferButton) TellTime();
}

// The chart has moved on below it, or the chest has opened beside it.
bool MapOffers::HidesAnything() const {
  if (BoosterMenu::IsExpanded()) return true;
  const Object& button = (this->*shown->button)->Owner();
  const std::optional<Rect> area = button.Get<KeptClear>()->Area();
  return area && std::ranges::any_of(SignsAndWords(button),
                                     [&area](const Rect& sign) { return sign.Overlaps(*area); });
}

void MapOffers::TellTime() {
  constexpr double hour = 3600, day = 24 * hour;
  double seconds = Purchaser::SecondsLeft(StarterPack()).value_or(0);
  if (int now = static_cast<int>(seconds / 60); std::exchange(minutes, now) == now) return;
  // Days are those that its card tells.
  if (seconds > day) seconds = std::ceil(seconds / hour) * hour;
  std::string time = Ui1717::FormatLeft(TimeSpan::FromSeconds(seconds));
  if (seconds < hour) time = "<color=#ff6400ff>" + time + "</color>";
  StarterPackTitle->SetText(
      FillPlaceholder(V_Localization::GetTextLang("starter_pack_offer_title"), 0, time));
}

void MapOffers::Remove() {
  if (!shown) return;
  (this->*std::exchange(shown, nullptr)->button)->Owner().SetActive(false);
}

void MapOffers::OnClick() {
  Analytics::EventShopOpen(shown->source);
  left = 0;
  ShopDialogNew::Activate(shown->card, true);
}
