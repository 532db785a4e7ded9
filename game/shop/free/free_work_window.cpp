/*
 * Shows the page of the tab that is on and lets the captain drink to its author. The window keeps
 * no record of toasts itself: ShowToast() reads everything from FreeWorkWall, and Open() and
 * Drink() call it when there is something new to show. Whoever opens the window leaves a callback,
 * which runs when it is disabled.
 */
#include "game/shop/free/free_work_window.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/shop/free/free_work_wall.h"

static const ComponentClass<FreeWorkWindow> registered("FreeWorkWindow");

void FreeWorkWindow::Fields(FieldList& f) {
  f.Content("tabs", &FreeWorkWindow::tabs);
  f.Content("Drunk", &FreeWorkWindow::Drunk);
  f.Content("Toast", &FreeWorkWindow::Toast);
  f.Content("Gold", &FreeWorkWindow::Gold);
  f.Content("Thanks", &FreeWorkWindow::Thanks);
  f.Operation("ShowToast", &FreeWorkWindow::ShowToast);
  f.Operation("Drink", &FreeWorkWindow::Drink);
}

// FreeWorkWall builds its marks in the save from these names, so an author whose tab is renamed
// counts as one nobody has drunk to.
List<std::string> FreeWorkWindow::Authors() const {
  List<std::string> names;
  for (const Ref<Toggle>& tab : tabs) names.push_back(tab->Owner().Name());
  return names;
}

void FreeWorkWindow::Open(std::function<void()> next) {
  onClosed = std::move(next);
  Gold->SetText("+" + Int32Extensions::ToStringWithThousands(FreeWorkWall::GoldForToast));
  Owner().SetActive(true);
  ShowToast();
}

void FreeWorkWindow::OnDisabled() {
  // The callback is taken out before it is called, so it runs once for each Open(), and one that
  // opens the window again does not lose its new callback.
  if (onClosed) std::exchange(onClosed, {})();
}

const std::string& FreeWorkWindow::Shown() const {
  auto isOn = [](const Ref<Toggle>& tab) { return tab->IsOn(); };
  // One of the tabs has to be on, as there is no answer here for none.
  return (*std::ranges::find_if(tabs, isOn))->Owner().Name();
}

// Or the thanks for it, for whoever stands on the open page.
void FreeWorkWindow::ShowToast() {
  bool hasDrunk = FreeWorkWall::HasDrunkTo(Shown()), isNextFound = false;
  for (int i = 0; i < tabs.Count(); ++i) {
    bool isDone = FreeWorkWall::HasDrunkTo(tabs[i]->Owner().Name());
    // The sign and the tab share an index, so both lists need the same length and order.
    Drunk[i]->SetActive(isDone);
    // By keys and pad he goes on with the next one that he has not drunk to.
    tabs[i]->cursorBegins = hasDrunk && !isDone && !isNextFound;
    // Only one tab gets the cursor: with the first and the third done and the first one open, it
    // is the second.
    isNextFound |= tabs[i]->cursorBegins;
  }
  Toast->SetActive(!hasDrunk);
  Thanks->Owner().SetActive(hasDrunk);
  const char* thanks = FreeWorkWall::IsPaidFor(Shown()) ? "free_work_drunk" : "free_work_thanks";
  Thanks->SetText(V_Localization::GetTextLang(thanks));
}

void FreeWorkWindow::Drink() {
  FreeWorkWall::DrinkTo(Shown());
  ShowToast();
}
