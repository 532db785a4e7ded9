/*
 * Lists the legends that the captain has heard and tells one of them beside the list. JournalPage
 * calls Write with the first item of the page; Write gathers the legends, fills the lines, picks
 * one and hands it to LegendClick, which writes the right side and marks that legend as read. The
 * chosen one is remembered weakly, so a later Write can find it again without keeping it alive.
 */
#include "game/events/journal_legends.h"

#include <algorithm>

#include "engine/assets/picture.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/events/journal_line.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"

static const ComponentClass<JournalLegends, JournalPage> registered("JournalLegends");

void JournalLegends::Fields(FieldList& f) {
  JournalPage::Fields(f);
  f.Content("Legend_List", &JournalLegends::Legend_List);
  f.Content("Lines", &JournalLegends::Lines);
  f.Content("Told", &JournalLegends::Told);
  f.Content("Nothing", &JournalLegends::Nothing);
  f.Content("Name", &JournalLegends::Name);
  f.Content("Legend_Describe", &JournalLegends::Legend_Describe);
  f.Content("Legend_Image", &JournalLegends::Legend_Image);
  f.Content("Story", &JournalLegends::Story);
  f.Content("ShowOnChart", &JournalLegends::ShowOnChart);
  f.Operation("LegendClick", &JournalLegends::LegendClick);
  f.Operation("ShowLegendOnMap", &JournalLegends::ShowLegendOnMap);
}

int JournalLegends::Write(int first) {
  int all = 0;
  legends.clear();
  for (const std::shared_ptr<NewEvent>& event : Events::NewEventsList()) {
    if (!JournalRules::IsHeard(*event)) continue;
    // Those on other pages are counted too, since JournalPage works out its last page from the
    // result. With first 10 and 10 lines, items 10 to 19 are kept.
    if (all >= first && all < first + lines) legends.push_back(event);
    ++all;
  }
  for (int line = 0; line < Legend_List.Count(); ++line) {
    Legend_List[line]->Owner().SetActive(line < legends.Count());
    if (line >= legends.Count()) continue;
    Legend_List[line]->Title->SetText(V_Localization::GetTextLang(legends[line]->NAME));
    Legend_List[line]->New->SetActive(legends[line]->NewQwestInJournal);
  }
  Told->SetActive(!legends.empty());
  Nothing->SetActive(all == 0);
  Legend_Image->Owner().Parent()->SetActive(!legends.empty());
  // The count goes back even from an empty page: when the list has shrunk, Refresh needs it to
  // find the last page and write that.
  if (legends.empty()) return all;
  // What is new, else the one of before.
  auto line =
      std::ranges::find_if(legends, &NewEvent::NewQwestInJournal, &std::shared_ptr<NewEvent>::operator*);
  if (line == legends.end()) line = std::ranges::find(legends, chosen.lock());
  // When nothing here is new and the chosen legend isn't on this page, the first line is taken.
  int number = line == legends.end() ? 0 : static_cast<int>(line - legends.begin());
  Lines->ChooseSilently(static_cast<float>(number));
  LegendClick(number);
  return all;
}

void JournalLegends::LegendClick(int line) {
  // A page may hold fewer legends than it has lines.
  if (line < 0 || line >= legends.Count()) return;
  NewEvent& legend = *legends[line];
  chosen = legends[line];
  Events::Singletone->MarkAsRead(legend);
  Legend_List[line]->New->SetActive(false);
  auto picture = Assets::Find<Sprite>("legends/" + legend.NAME);
  Legend_Image->SetSprite(picture);
  // Without a picture the image's parent is hidden too, not just the image.
  Legend_Image->Owner().Parent()->SetActive(static_cast<bool>(picture));
  Name->SetText(V_Localization::GetTextLang(legend.NAME));
  Legend_Describe->SetText(JournalRules::TextOf(legend));
  Story->SetVerticalPosition(1);
  ShowOnChart->SetActive(static_cast<bool>(Journal::FindHighLightComponent(legend)));
}

void JournalLegends::ShowLegendOnMap() {
  if (std::shared_ptr<NewEvent> legend = chosen.lock())
    Journal::singletone->ActivateHighlightComponentOnMap(Journal::FindHighLightComponent(*legend));
}
