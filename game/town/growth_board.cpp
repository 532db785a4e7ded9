/*
 * Shows in the captain's own town what its next step of growth takes, and whether he has it.
 * OnLate hides the board elsewhere or once the town is fully grown, and otherwise compares what
 * there is to show with what was told last. Only a difference makes Tell write the labels and
 * colours anew.
 */
#include <optional>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/our_town_script.h"

// Beside the ship's state in the captain's own town: the button that lets it grow, and what that takes.
class GrowthBoard : public Component {
 public:
  Ref<Object> Growth;
  Ref<Button> townUpgradeBtn;
  Ref<Object> MayGrow;  // marks that nothing is lacking
  Ref<Label> GrowthPrice, GrowthTasks;

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  // Everything that the texts and colours depend on. Whatever Tell comes to use besides must be
  // added here, or the board will go on showing the old state.
  struct Sight {
    GameLanguage language;
    int level, tasksDone;
    bool isRich;

    bool operator==(const Sight&) const = default;
  };

  void Tell() const;

  // None at first, which equals no Sight, so the first look writes the board.
  std::optional<Sight> told;
};

static const ComponentClass<GrowthBoard> registered("GrowthBoard");

void GrowthBoard::Fields(FieldList& f) {
  f.Content("Growth", &GrowthBoard::Growth);
  f.Content("townUpgradeBtn", &GrowthBoard::townUpgradeBtn);
  f.Content("MayGrow", &GrowthBoard::MayGrow);
  f.Content("GrowthPrice", &GrowthBoard::GrowthPrice);
  f.Content("GrowthTasks", &GrowthBoard::GrowthTasks);
}

void GrowthBoard::OnLate() {
  const OurTownScript& town = *OurTownScript::Singleton;
  Growth->SetActive(OurTownScript::InOurTown() && !town.IsGrown());
  // Must come before the Sight is made: for a grown town IsEnoughGold would ask for a price beyond
  // the end of the list.
  if (!Growth->IsActive()) return;
  const SaveDataOurTown& saved = SavesManager::Profile()->town;
  Sight sight{V_Localization::Language(), saved.TownLevel, saved.GetQuestsDone(), town.IsEnoughGold()};
  if (told == sight) return;
  told = sight;
  Tell();
}

// Reads told, so OnLate has to set it first.
void GrowthBoard::Tell() const {
  constexpr Color there{0.561f, 0.859f, 0.431f, 1}, lacking{1, 0.541f, 0.439f, 1};
  const OurTownScript& town = *OurTownScript::Singleton;
  int tasks = town.questsRequirdForNextLevel[told->level];
  std::string price = Int32Extensions::ToStringWithThousands(town.piastrsForUpgrade[told->level]);
  GrowthPrice->SetText(FillPlaceholder(V_Localization::GetTextLang("share_costs"), 0, price));
  GrowthPrice->color = told->isRich ? there : lacking;
  GrowthTasks->SetText(town.TellTasks());
  GrowthTasks->color = told->tasksDone >= tasks ? there : lacking;

  bool canGrow = town.CanUpgradeTown();
  MayGrow->SetActive(canGrow);
  // When something is lacking the button is at half light, 0.5 and 0.6 under the pointer, but it
  // can still be pressed, as nothing here disables it.
  float light = canGrow ? 1 : 0.5f, lighter = light + 0.1f;
  townUpgradeBtn->colors.normal = {light, light, light, 1};
  townUpgradeBtn->colors.highlighted = {lighter, lighter, lighter, 1};
}
