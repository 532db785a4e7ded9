/*
 * On deck the slider drifts towards our part of both crews' health and the labels follow the head
 * counts; elsewhere the panel is hidden and nothing more is updated.
 */
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/explore.h"

// Who is winning on deck: what is left of either crew, and how many men still stand.
class ForcesBar : public Component {
 public:
  Ref<Object> Forces;
  Ref<Slider> ForcesSlider;
  Ref<Label> OurMen, TheirMen;

  static void Fields(FieldList& f) {
    f.Content("Forces", &ForcesBar::Forces);
    f.Content("ForcesSlider", &ForcesBar::ForcesSlider);
    f.Content("OurMen", &ForcesBar::OurMen);
    f.Content("TheirMen", &ForcesBar::TheirMen);
  }

  void OnLate() override {
    // Has to be read before the next line switches the panel on.
    bool isNew = !Forces->IsActive();
    Forces->SetActive(Whereabouts::OnDeck());
    if (!Forces->IsActive()) return;
    const DeckForce &ours = Explore::ours, &theirs = Explore::theirs;
    if (ours.men + theirs.men == 0) return;
    // Health of 30 against 10 gives 0.75; a panel that has just appeared starts there instead of
    // drifting from an old value.
    float goal = ours.health / (ours.health + theirs.health), share = isNew ? goal : ForcesSlider->Value();
    V_math::Fade(share, goal, 0.4f, false);
    ForcesSlider->SetValue(share);
    Count(*OurMen, shownOurs, ours.men);
    Count(*TheirMen, shownTheirs, theirs.men);
  }

 private:
  static void Count(Label& label, int& shown, int men) {
    if (std::exchange(shown, men) != men) label.SetText(ToText(men));
  }

  // No count is ever -1, so the first one is written even if it is 0.
  int shownOurs = -1, shownTheirs = -1;
};

static const ComponentClass<ForcesBar> registered("ForcesBar");
