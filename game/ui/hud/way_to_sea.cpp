#include <optional>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/events/fight_offer.h"
#include "game/events/journal_rules.h"
#include "game/events/landings.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/events/story_sight.h"
#include "game/loc/game_language.h"
#include "game/loc/v_localization.h"
#include "game/ships/readiness.h"
#include "game/ui/kept_clear.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

// The button that leads from the map to the sea. Where the ship lies at a place it leads there, and while an
// enemy is on offer, to him. It says so, and shines when she has arrived.
class WayToSea : public Component {
 public:
  Ref<Object> Glow, Caption, PlainName;
  Ref<Object> Threat;     // whoever presses it has to fight
  Ref<Label> Goal, Deed;  // where it leads, and what for
  Ref<Label> Lack;        // what the ship lacks for that
  Ref<Button> ToSea;
  Ref<Image> Icon;

  static void Fields(FieldList& f) {
    f.Content("Glow", &WayToSea::Glow);
    f.Content("Caption", &WayToSea::Caption);
    f.Content("PlainName", &WayToSea::PlainName);
    f.Content("Threat", &WayToSea::Threat);
    f.Content("Goal", &WayToSea::Goal);
    f.Content("Deed", &WayToSea::Deed);
    f.Content("Lack", &WayToSea::Lack);
    f.Content("ToSea", &WayToSea::ToSea);
    f.Content("Icon", &WayToSea::Icon);
  }

  void OnEnabled() override { isOpening = true; }
  void OnDisabled() override {
    ToSea->interactable = true;
    ToSea->Get<CanvasGroup>()->Wait(false);
  }
  void OnLate() override {
    Way next = Ahead();
    bool isOther = next.event != told.event || next.deed != told.deed || next.keepsWatch > told.keepsWatch;
    if (!std::exchange(isOpening, false) && isOther)
      newUntil = IsTooEarlyFor(next) ? Time::Real() + Interface::FirstMoments : 0;
    // Behind a page nobody has seen it.
    else if (Time::Real() < newUntil && NewGlobalMap::IsOutOfReach())
      newUntil = Time::Real() + Interface::FirstMoments;
    if (Caption->IsActive()) PlaceCaption();
    const bool awaitsHim = next.event && next.daysClosed == 0 && next.deed != See;
    Glow->SetActive(awaitsHim && !NewGlobalMap::IsSailing());
    ToSea->interactable = !locks.isDisabledMapMovement;
    ToSea->Get<CanvasGroup>()->Wait(Time::Real() < newUntil);
    if (next != told) {
      told = next;
      Tell();
    }
    // On a locked button its board would be a grey patch on the map.
    Caption->SetActive(IsNamed() && ToSea->interactable);
  }

 private:
  // Below the button, or to its left where a fight on offer or a sign is in the way: it had hidden harbours,
  // and the journal's button.
  void PlaceCaption() const {
    constexpr float farthest = 70;
    KeptClear::PlaceOnSide(*UiRect::Of(*Caption), {{12, -1}, {-92, 68}}, ChartView::SignsBeside(*Caption),
                           farthest);
  }

  // What he has read of already only shows itself there.
  static constexpr std::string_view Fight = "offer_fight", Enter = "chart_enter", See = "chart_see";

  struct Way {
    std::shared_ptr<NewEvent> event;
    std::string_view deed;  // none: to the sea
    int daysClosed = 0;     // in which nobody can land there
    std::string lack = {};  // what a fight would need; an offer says so itself
    bool isOffer = false;   // which says itself who waits
    bool keepsWatch = Now::Map() && NewGlobalMap::KeepsWatch();  // whoever comes to sea interrupts it
    bool areOnOffer = Now::FightOffers() > 0;                    // fights, each with a red button of its own
    GameLanguage language = V_Localization::Language();

    bool operator==(const Way&) const = default;
  };

  // Who was about to press it means what it offered before. But a press for a harbour, or for whatever he
  // only looks at, is never lost: she would sail on for hours.
  bool IsTooEarlyFor(const Way& next) const {
    Ref<PointOnMap> place = PointOnMap::OfShip();
    const bool isAskedFirst = place && place->IsOnlyPassed();
    const bool isGrave = next.deed == Fight || !next.lack.empty() || next.keepsWatch;
    if (isAskedFirst || !isGrave) return false;
    Interface::ForgetClicks();
    // Where he has sent her, what is new is what he means. While she lies at rest others come to her.
    const bool isMeant = place && place->IsSought() && NewGlobalMap::IsSailing();
    const bool isFightInstead = next.deed == Fight && !told.deed.empty();
    return next.isOffer || isFightInstead || next.keepsWatch || !isMeant;
  }

  // Whoever has to board somebody needs more than shot.
  static std::string LackAt(const PointOnMap& battle) {
    std::string lack = V_Localization::GetTextLang(Readiness::Warning());
    if (lack.empty() && !Readiness::HasChainShot() && JournalRules::HasToBoard(*battle.MyEvent))
      lack =
          FillPlaceholder(TextFormatting::FormatGameText(V_Localization::GetTextLang("mate_boarding_lacks")),
                          0, NearestTown::With(NearestTown::Market));
    std::string cost = FightOffer::CostOf(*battle.Step());
    return lack + (lack.empty() || cost.empty() ? "" : "\n") + cost;
  }

  static Way Ahead() {
    Ref<PointOnMap> place = PointOnMap::OfShip();
    if (place && place->IsTown()) return {place->MyEvent, Enter};
    if (place && place->IsBattle()) return {place->MyEvent, Fight, 0, LackAt(*place)};
    std::shared_ptr<FightOffer> foe = place ? FightOffer::BeforeLanding() : FightOffer::OfFoe();
    if (foe) return {foe->event, Fight, 0, {}, true};
    if (!place) {
      std::optional<StorySight> sight = StorySight::Ahead();
      return sight ? Way{sight->story, See} : Way{};
    }
    int days = place->Step() ? Landings::DaysOfRest(*place->Step()) : 0;
    if (days > 0) return {place->MyEvent, "chart_closed", days};
    return {place->MyEvent, "chart_look", 0, place->Step() ? FightOffer::CostOf(*place->Step()) : ""};
  }

  static const char* PictureOf(std::string_view deed) {
    return deed.empty()    ? "icons/wheel"
           : deed == Fight ? "icons/swords"
           : deed == Enter ? "icons/anchor"
                           : "icons/search";
  }

  bool IsNamed() const { return told.event && !told.isOffer; }

  void Tell() const {
    Icon->SetSprite(Assets::Load<Sprite>(PictureOf(told.deed)));
    PlainName->SetActive(!IsNamed());
    V_Localization::ChangeLocaHolder(*PlainName->GetBelow<Label>(Among::All),
                                     told.event ? told.deed : "chart_to_sea");
    Threat->SetActive(told.deed == Fight && !told.areOnOffer);
    if (!IsNamed()) return;
    Goal->SetText(V_Localization::GetTextLang(told.event->NAME));
    Deed->SetText(FillPlaceholder(V_Localization::GetTextLang(told.deed), 0, ToText(told.daysClosed)));
    Lack->Owner().SetActive(!told.lack.empty());
    Lack->SetText(V_Localization::GetTextLang(told.lack));
  }

  Way told;
  bool isOpening = true;
  double newUntil = 0;  // in real time
};

static const ComponentClass<WayToSea> registered("WayToSea");
