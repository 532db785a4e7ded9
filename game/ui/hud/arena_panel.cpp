/*
 * Shows the arena's part of the HUD only while an arena mission runs and there is a mainland, and
 * writes its wave and points. OnLate checks this and refreshes the points every frame, while
 * NameWave writes the wave from shownWave. Explore::Singletone must exist before OnLate first
 * runs.
 */
#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/extensions.h"
#include "game/core/v_math.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_arena.h"

// Which wave of the arena it is, and the gold that he has won so far. A new wave comes up large.
class ArenaPanel : public Component {
 public:
  Ref<Object> arenaUI;
  Ref<Label> arenaTimeLeftText, arenaPointsText;

  static void Fields(FieldList& f) {
    f.Content("arenaUI", &ArenaPanel::arenaUI);
    f.Content("arenaTimeLeftText", &ArenaPanel::arenaTimeLeftText);
    f.Content("arenaPointsText", &ArenaPanel::arenaPointsText);
  }

  void OnEnabled() override {
    // The wave's text is not rewritten each frame, so a change of language has to ask for it.
    V_Localization::LanguageChanged.Add(this, [this] { NameWave(); });
  }
  void OnDisabled() override { V_Localization::LanguageChanged.Remove(this); }

  void OnLate() override {
    bool isThere = IsInArena();
    arenaUI->SetActive(isThere);
    if (!isThere) {
      shownWave = 0;
      return;
    }
    constexpr float large = 4, largest = 2, perSecond = 1.6f;
    if (std::exchange(shownWave, ExploreLandingArena::waveNumber) != shownWave) {
      size = large;
      NameWave();
    }
    V_math::Fade(size, 1, perSecond, false);
    // The scale is held at 2 while size is above that: 4 and 2 look alike, 1.5 is shown as it is.
    arenaTimeLeftText->Owner().SetLocalScale(Vec3{1, 1, 1} * std::min(size, largest));
    arenaPointsText->SetText(Int32Extensions::ToStringWithThousands(ExploreLandingArena::pointsTotal));
  }

 private:
  static bool IsInArena() {
    Ref<AbstractExploreLogic> mission = Explore::Singletone->exploreLogic;
    // Another kind of mission has no ExploreLandingArena beside its logic, and so keeps the panel
    // hidden.
    return mission && mission->Get<ExploreLandingArena>() && Explore::Singletone->mainland;
  }

  void NameWave() {
    arenaTimeLeftText->SetText(
        FillPlaceholder(V_Localization::GetTextLang("arena_wave"), 0, ToText(shownWave)));
  }

  int shownWave = 0;
  float size = 1;
};

static const ComponentClass<ArenaPanel> registered("ArenaPanel");
