/*
 * Whenever OnLate runs it asks Grapples for an enemy, hides the sheet if there is none, and
 * otherwise has Tell fill in title, advice and crews. Whose grapples they are decides the title,
 * and together with a story's mark and the trophy also the advice.
 */
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/control/grapples.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/boarding_crews.h"
#include "game/ships/b_core.h"
#include "game/ships/prize.h"
#include "game/ships/ship.h"
#include "game/ships/ship_report.h"
#include "game/ships/spoils.h"

// Tells in large letters who is about to board whom, how many would fight, and what he can do.
class GrapplesSign : public Component {
 public:
  Ref<Object> Sheet, Task;
  Ref<Label> Title, Crews, Advice;

  static void Fields(FieldList& f) {
    f.Content("Sheet", &GrapplesSign::Sheet);
    f.Content("Task", &GrapplesSign::Task);
    f.Content("Title", &GrapplesSign::Title);
    f.Content("Crews", &GrapplesSign::Crews);
    f.Content("Advice", &GrapplesSign::Advice);
  }

  void OnLate() override {
    // Outside a fight Grapples is not asked; the null enemy then hides the sheet and also skips
    // Tell, which needs a ship.
    Ref<Ship> enemy = Now::Fight() ? Grapples::Enemy() : nullptr;
    Sheet->SetActive(!!enemy);
    if (enemy) Tell(*enemy);
  }

 private:
  void Tell(const Ship& enemy) const {
    bool areOurs = Grapples::AreOurs();
    Task->SetActive(Prize::IsMarked(enemy));
    V_Localization::ChangeLocaHolder(*Title, areOurs ? "grapples_ours" : "grapples_theirs");
    // Whom a story wants boarded he boards for that.
    const bool isLost = !Prize::IsMarked(enemy) && !Spoils::TrophyOf(*enemy.ParamsLink);
    // Whose grapples they are is tested first, so under the enemy's the text is grapples_stand
    // even where isLost is true.
    V_Localization::ChangeLocaHolder(*Advice, !areOurs ? "grapples_stand"
                                              : isLost ? "grapples_lost"
                                                       : "grapples_turn");
    // Numbered placeholders let a translation put name and crews in its own order.
    std::string words =
        FillPlaceholder(V_Localization::GetTextLang("grapples_crews"), 0, ShipReport::NameOf(enemy));
    words = FillPlaceholder(words, 1, ToText(BoardingCrews::PlayersMen(*B_Core::MyShip)));
    Crews->SetText(FillPlaceholder(words, 2, ToText(BoardingCrews::Enemies(enemy))));
  }
};

static const ComponentClass<GrapplesSign> registered("GrapplesSign");
