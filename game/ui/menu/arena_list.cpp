/*
 * Shows the visits to the arena as a ranking. The window opens itself: OnCreated listens for the
 * leaderboard's wish, and a routine holds the opening back until the screen is clear. Open then
 * lays the visits, in the order in which they are handed over, onto a fixed set of lines that
 * belong to the window. Each line tells the player's own visit from those of the other captains,
 * and words them differently.
 */
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/save/v_leaderboards.h"
#include "game/ui/base_window.h"

namespace {

// A visit to the arena.
class ArenaLine : public UiPart {
 public:
  // The place is the one to be read, counted from 1.
  void Show(int place, const V_Leaderboards::Visit& visit) const;

  static void Fields(FieldList& f);

 private:
  Ref<Label> Place, Captain, Sea, Waves, Score;
  Ref<Object> Own;  // marks the player's
};

// Shows whom the captain has beaten in the arena, and whom not yet.
class ArenaList : public BaseWindow {
 public:
  static void Fields(FieldList& f);
  void OnCreated() override;
  void Open() override;

 private:
  // Behind a black screen nobody would see it.
  Routine ComeUpWhenClear();

  Ref<ScrollView> page;
  List<Ref<ArenaLine>> Line;
};

const ComponentClass<ArenaLine, UiPart> lineRegistered("ArenaLine");
const ComponentClass<ArenaList, BaseWindow> registered("ArenaList");

void ArenaLine::Fields(FieldList& f) {
  f.Content("Place", &ArenaLine::Place);
  f.Content("Captain", &ArenaLine::Captain);
  f.Content("Sea", &ArenaLine::Sea);
  f.Content("Waves", &ArenaLine::Waves);
  f.Content("Score", &ArenaLine::Score);
  f.Content("Own", &ArenaLine::Own);
}

void ArenaLine::Show(int place, const V_Leaderboards::Visit& visit) const {
  constexpr int seas = 4;
  // For the player this value is a mark and not a number to build text keys from, so the keys
  // below are made for the others alone.
  bool isOwn = visit.captain == V_Leaderboards::Own;
  const std::string& name = SavesManager::Profile()->playerName;
  auto textOf = [](const std::string& key) { return V_Localization::GetTextLang(key); };
  Place->SetText(ToText(place));
  if (!isOwn) {
    Captain->SetText(textOf("arena_captain_" + ToText(visit.captain)));
    // The sea follows from the captain's number: captain 6 is named by "arena_captain_6" and sails
    // in "mapname_2", since 6 % 4 = 2.
    Sea->SetText(textOf("mapname_" + ToText(visit.captain % seas)));
  } else {
    // A player with a name has it in the first column and the words for "own" in the second.
    // Without a name those words move to the first, and the second stays empty so that they do not
    // stand there twice.
    bool isNamed = name != SaveDataProfile::Nameless;
    Captain->SetText(isNamed ? name : textOf("arena_own"));
    Sea->SetText(isNamed ? textOf("arena_own") : "");
  }
  Waves->SetText(FillPlaceholder(textOf("arena_waves"), 0, ToText(visit.Waves())));
  Score->SetText(Int32Extensions::ToStringWithThousands(visit.score));
  Own->SetActive(isOwn);
}

void ArenaList::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("page", &ArenaList::page);
  f.Content("Line", &ArenaList::Line);
}

void ArenaList::OnCreated() {
  // The wish can come at any moment, so it starts the wait and does not open the window at once.
  V_Leaderboards::Wanted.Add(this, [this] { Start(ComeUpWhenClear()); });
}

Routine ArenaList::ComeUpWhenClear() {
  while (!Now::Clear()) co_await NextFrame();
  // Asked after the wait, because the window may have been opened in the meantime, for instance by
  // an earlier wish that waited too.
  if (!IsOpened()) ComeUp();
}

void ArenaList::Open() {
  BaseWindow::Open();
  const List<V_Leaderboards::Visit> visits = V_Leaderboards::Visits();
  for (int place = 0; place < Line.Count(); ++place) {
    bool isTaken = place < visits.Count();
    Line[place]->Owner().SetActive(isTaken);
    if (isTaken) Line[place]->Show(place + 1, visits[place]);
  }
  page->SetVerticalPosition(1);
}

}  // namespace
