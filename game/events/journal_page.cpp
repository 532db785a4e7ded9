/*
 * Splits the list of one subject into pages of a fixed number of lines. Each change of page ends
 * in Refresh, where the derived class writes the lines through Write and returns the count of all
 * items; the last page, the buttons and the page number follow from that count.
 */
#include "game/events/journal_page.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/events/journal_spread.h"
#include "game/loc/v_localization.h"

static const ComponentClass<JournalPage, UiPart> registered("JournalPage");

void JournalPage::Fields(FieldList& f) {
  f.Content("lines", &JournalPage::lines);
  f.Content("Number", &JournalPage::Number);
  f.Content("Next", &JournalPage::Next);
  f.Content("Previous", &JournalPage::Previous);
  f.Operation("TurnOn", &JournalPage::TurnOn);
  f.Operation("TurnBack", &JournalPage::TurnBack);
}

void JournalPage::Refresh() {
  all = Write(page * lines);
  // The list has become shorter.
  if (page > LastPage()) {
    // With 10 lines, 21 items reach page 2. When one goes, LastPage() is 1, and the items from 10
    // on are written instead.
    page = LastPage();
    all = Write(page * lines);
  }
  Next->Owner().SetActive(CanTurn(1));
  Previous->Owner().SetActive(CanTurn(-1));
  Number->Owner().SetActive(LastPage() > 0);
  Number->SetText(V_Localization::GetTextLang("page") + " " + ToText(page + 1) + "/" +
                  ToText(LastPage() + 1));
}

void JournalPage::OpenWith(int item) {
  page = item / lines;
  Refresh();
}

bool JournalPage::CanTurn(int by) const { return page + by >= 0 && page + by <= LastPage(); }

void JournalPage::Turn(int by) {
  if (!CanTurn(by)) return;
  page += by;
  Refresh();
  Owner().GetAbove<JournalSpread>()->TurnLeaf(by);
}
