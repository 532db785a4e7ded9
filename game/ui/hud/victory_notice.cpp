#include <algorithm>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/event_news.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/crew_count.h"
#include "game/ships/ship.h"
#include "game/ships/ship_report.h"
#include "game/ships/ship_search.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"

// Watches each fight, and tells how it went once nobody is left in sight: it is won, or the captain has left
// somebody who still fights.
class VictoryNotice : public Component {
 public:
  Ref<Object> Laurels, Victory;
  Ref<Label> Title, Whom, Beaten, Aim, HullLoss, CrewLoss;

  static void Fields(FieldList& f) {
    f.Content("Laurels", &VictoryNotice::Laurels);
    f.Content("Victory", &VictoryNotice::Victory);
    f.Content("Title", &VictoryNotice::Title);
    f.Content("Whom", &VictoryNotice::Whom);
    f.Content("Beaten", &VictoryNotice::Beaten);
    f.Content("Aim", &VictoryNotice::Aim);
    f.Content("HullLoss", &VictoryNotice::HullLoss);
    f.Content("CrewLoss", &VictoryNotice::CrewLoss);
  }

  void OnCreated() override {
    EventNews::TaskMet.Add(this, [this] { isMet = true; });
    EventNews::TaskMissed.Add(this, [this](const std::string& line) { missing = line; });
  }

  void OnLate() override {
    if (!MyShip()) return;
    bool isLeft = Now::Defeated() || Now::Map();
    if (isLeft) isFighting = false;
    if (!isLeft && Now::Combat()) Watch();
    bool isOver =
        isFighting && !Now::Combat() && !IsAnyoneComing() && !Now::Boarding() && !FliesAnythingAtHim();
    calmSeconds = isOver ? calmSeconds + Time::Frame() : 0;
    constexpr float aMoment = 0.5f, untilItFalls = 2.6f;
    if (calmSeconds > (HasBeatenBeast() ? untilItFalls : aMoment)) Tell();

    // The beaten ship may blow up beside his own when all seems over.
    if (isFighting || shownSeconds > 0) CountLosses();
    // Over a quay its place belongs to the harbour's name.
    bool isPast = isLeft || isFighting || Now::Result() || Now::Town();
    // Nobody reads it behind a window: it waits there until he sees the sea again.
    bool isCovered = Now::Back() || InFront::Holds(InFront::Time);
    if (!isCovered) shownSeconds = std::max(shownSeconds - Time::Frame(), 0.0f);
    if (isPast) shownSeconds = 0;
    Laurels->SetActive(shownSeconds > 0 && !isCovered);
    Laurels->Get<CanvasGroup>()->alpha = Clamp01(std::min(shownSeconds, ShownFor - shownSeconds) * 2);
  }

 private:
  static constexpr float ShownFor = 9;

  struct Tally {
    int beaten = 0, balls = 0, hits = 0;
    int hull = 0, crew = 0;  // the least of each, while a fight goes on
  };

  static Tally Count() {
    const SaveDataStatistics& all = SavesManager::Profile()->statistics;
    const ShipState& ship = *MyShip();
    return {.beaten = all.kills + all.towersDestroyed + all.monstersKilled,
            .balls = HelmState::ballsFired,
            .hits = HelmState::ballsHit,
            .hull = std::max(ship.case_HP.Get(), 0),
            .crew = CrewCount::Able()};
  }

  // Whoever only fires at others near its lair has not fought it.
  static bool IsBeastAtHim(const ShipState& tower) {
    return !tower.HasGuns() && NewControlling::EnemyInAGR && StateOf(NewControlling::EnemyInAGR) == &tower;
  }

  static bool StandsWithin(float squaredWay, const Ref<ShipState>& ship) {
    return ship && ship->IsEnemy() && !ship->DEFEATED && !ship->ESC_SURREND && ship->Owner().IsActive() &&
           (ship->Owner().Position() - MyShip()->Owner().Position()).LengthSquared() < squaredWay;
  }

  static bool StillFights(const Ref<ShipState>& ship) {
    constexpr float inFight = 32 * 32;  // a little more than that in which they may drift apart
    return StandsWithin(inFight, ship) && (!ship->IsTower || IsBeastAtHim(*ship) || IsOfAttackedFort(*ship));
  }

  // To fire at the next tower, or at a beast in its lair again, he sails out of their reach and comes about.
  static bool MayComeBackToTower() { return static_cast<bool>(AttackedTower(NewControlling::InSight)); }

  // It rears up once more, as if it were to strike again.
  static bool HasBeatenBeast() {
    return std::ranges::any_of(AllShips(), [](const Ref<ShipState>& ship) {
      return ship && ship->IsTower && !ship->HasGuns() && ship->DEFEATED;
    });
  }

  // He still sees her sail off, and reads that this is all right.
  static std::string NewsOfRunaway() {
    Ref<ShipState> seen = StateOf(NewControlling::EnemyInVISION);
    bool runs = seen && seen->IsEnemy() && seen->ESC_SURREND && !seen->DEFEATED;
    return runs ? FillPlaceholder(V_Localization::GetTextLang("notf_escape"), 0, ShipReport::NameOf(*seen))
                : "";
  }

  // Whoever has just been beaten may have fired before. Nobody has won while that still costs him planks.
  static bool FliesAnythingAtHim() {
    for (const CanonBall& ball : World::All<CanonBall>())
      if (ball.targetAsShip && ball.targetAsShip == B_Core::MyShip) return true;
    return false;
  }

  static bool IsAnyoneComing() {
    Ref<ShipState> seen = StateOf(NewControlling::EnemyInVISION);
    return (seen && !seen->ESC_SURREND) || Events::Singletone->AwaitsNextWave() || MayComeBackToTower();
  }

  void Watch() {
    if (!std::exchange(isFighting, true)) {
      before = least = Count();
      sender.clear();
      missing.clear();
      isMet = false;
    }
    const List<Ref<ShipState>> ships = AllShips();
    auto standing = std::ranges::find_if(ships, StillFights);
    unbeaten = standing == ships.end() ? "" : ShipReport::NameOf(**standing);
    if (Ref<ShipState> enemy = StateOf(NewControlling::EnemyInAGR); enemy && enemy->InitedFromHere)
      sender = V_Localization::GetTextLang(enemy->InitedFromHere->NAME);
  }

  // A column that has nothing to tell is left out: whoever reads "hull 0" fears for his ship.
  static void ShowFact(Label& fact, bool isTold, const std::string& figure) {
    fact.Owner().Parent()->SetActive(isTold);
    fact.SetText(figure);
  }

  void CountLosses() {
    Tally now = Count();
    least.hull = std::min(least.hull, now.hull);
    least.crew = std::min(least.crew, now.crew);
    int hull = least.hull - before.hull, crew = least.crew - before.crew;
    ShowFact(*HullLoss, hull != 0, ToText(hull));
    ShowFact(*CrewLoss, crew != 0, ToText(crew));
  }

  void Tell() {
    Tally now = Count();
    bool hasBeaten = now.beaten > before.beaten, hasLeft = !unbeaten.empty();
    // Whoever has given up is out of reach, and he may still chase her: that is the same fight. So it is when
    // he has only been carried away from another one, and still sees her.
    isFighting = (!hasBeaten || hasLeft) && NewControlling::EnemyInVISION;
    bool hasFought = hasBeaten || !missing.empty() || (hasLeft && now.balls > before.balls);
    if (isFighting || !hasFought || (hasLeft && isMet)) return;
    V_Localization::ChangeLocaHolder(*Title, hasLeft           ? "fight_left"
                                             : missing.empty() ? "victory_title"
                                                               : "fight_not_so");
    std::string runaway = NewsOfRunaway();
    Whom->SetText(hasLeft ? FillPlaceholder(V_Localization::GetTextLang("fight_unbeaten"), 0, unbeaten)
                  : !missing.empty() ? missing
                  : !runaway.empty() ? runaway
                                     : sender);
    Beaten->SetText(ToText(now.beaten - before.beaten));
    int balls = now.balls - before.balls;
    float aim = V_math::Share(now.hits - before.hits, balls);
    ShowFact(*Aim, balls > 0, ToText(RoundEven(100 * aim)) + Culture::device.percent);
    // Without a script that has sent them they have no name.
    constexpr float height = 104, lineForName = 22;
    UiRect::Of(*Victory)->SetSize(1, height + (Whom->Text().empty() ? 0 : lineForName));
    shownSeconds = ShownFor;
  }

  Tally before, least;
  std::string sender;             // whose fight it is
  std::string unbeaten, missing;  // one who still stood when he last looked, and what the task still wants
  bool isMet = false;             // the task wants no more of this fight, and its page says so
  bool isFighting = false;
  float calmSeconds = 0, shownSeconds = 0;
};

static const ComponentClass<VictoryNotice> registered("VictoryNotice");
