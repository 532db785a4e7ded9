/*
 * Plays to some awkward moment, closes the game, opens it again and compares. Two texts stand for
 * the state: Possessions, the saved profile and events as JSON, and Words, what the chosen panels
 * show. Each case starts from an empty store and runs the same number of frames before both
 * readings, so that a difference comes from saving and loading.
 */
#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/interface/graphic.h"
#include "game/control/new_controlling.h"
#include "game/crew/wages.h"
#include "game/events/fight_counters.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/fights/squadron.h"
#include "game/save/save_data_events.h"
#include "game/save/save_json.h"
#include "game/session/save_load_utils.h"
#include "tests/town/town_test.h"
#include "tools/make_scripts/scripts.h"

// Whoever closes the game and opens it again finds the same one.

namespace {

class Reopened : public TownTest {
 protected:
  // The two tasks are read once here and kept with the harbours in scripts, after which the engine
  // is reset so that each case can start it afresh.
  Reopened() {
    std::string source = data.Path() + "scripts";
    Files::Write(source,
                 "Hunt title=Rum at-once\n  sink 2 pirates\n  follow-lesson\n"
                 "Find title=Rum\n  tell Legend_tomorrow_lamp\n  pay landing-gold landing-goods treasure\n");
    scripts = HarboursAndForts();
    for (const SourceScript& script : ReadScripts(source)) scripts.push_back(script.event.Copy());
    Engine::Reset();
  }

  // Serves for the first start and for the return alike. The gameplay pointer is tested first in
  // the wait, and the world is opened only when the map is gone and nothing covers the screen.
  void Open() {
    Start();
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
    while (!V_Core::Main_Gameplay || Now::Map() || !Now::Clear()) Frames(1);
    NewGlobalMap::singletone->OpenWorld(false, false, false);
    LookOut();
  }
  static void SailTo(const char* harbour) {
    Vec3 place = Harbour(harbour)->SCR[0].visualComponent->Position();
    // The qualifier is needed because this method hides the one of the same name in the base
    // class.
    TownTest::SailTo({place.x, place.z});
  }

  // All that he has, and how far his tasks have come. A new session counts, and his place at the quay is
  // measured anew.
  static std::string Possessions() {
    // Writing and reading back gives a copy of its own, so blanking the fields below does not
    // touch the live profile.
    SaveDataProfile captain = SaveJson::ReadProfile(SaveJson::Write(Profile()));
    captain.saveDate = {};
    captain.timeInGame = {};
    captain.analitics = {};
    captain.goldRush = {};
    // Some time passes between the two readings, so the fraction is dropped: 12.3 and 12.7 both
    // count as 12.
    captain.map.time = std::floor(captain.map.time);
    captain.respawnPosX = captain.respawnPosY = captain.respawnRotation = 0;
    std::string all = SaveJson::Write(captain) + SaveJson::Write(SaveLoadUtils::GetEventsSaveData());
    // One key to a line, so that a failed comparison shows the field that differs.
    return ReplaceAll(all, ",\"", ",\n\"");
  }
  // What he reads of his ship, his men, his gold and the harbour, and what he is asked.
  static std::string Words() {
    std::string words;
    for (const Label& label : World::All<Label>()) {
      std::string name = label.Owner().FullName();
      auto isIn = [&](const char* panel) { return name.find(panel) != std::string::npos; };
      constexpr const char* panels[] = {"/Points",   "/Spirits/",   "/Amounts/", "/Heading/",
                                        "/UI_conf/", "ui/Message/", "/Rewards/"};
      // Labels outside these panels are ignored, and the full name goes before the text so that
      // equal texts in different places stay apart.
      if (std::ranges::any_of(panels, isIn)) words += name + ": " + label.Text() + "\n";
    }
    return words;
  }
};

TEST_F(Reopened, TheGameIsTheSame) {
  const struct {
    const char* where;
    void (*come)();
  } cases[] = {
      {"in a harbour, in the best of spirits, with more men than berths",
       [] {
         NewControlling::singletone->ChangeMorale(200, 200, 200);
         Stow("TP_5", 20);
         SailTo("t_quiet_bay");
       }},
      {"at a quay that was paid for",
       [] {
         SetReputation(-600);
         Profile().piastresAmount = 5000;
         SailTo("t_saltwharf");
         Choose(0);
         Choose(0);
       }},
      {"before a crew that wants its pay",
       [] {
         Wages::Owe(700);
         SailTo("t_quiet_bay");
       }},
      {"before a crew that was refused it",
       [] {
         Wages::Owe(700);
         SailTo("t_quiet_bay");
         Choose(1);
       }},
      {"before a page that pays what chance has drawn",
       [] {
         // The task is switched on by hand and the event pass is run at once, so its page of
         // rewards is open when the game is closed.
         Script("Find").ENABLE = 1;
         Events::Singletone->NEW_DisablingEnablingEventsPoint();
       }},
      {"in a fight half lost, with a task half done",
       [] {
         // Hunt asks for two pirates and one is counted, so the half-done count has to come back
         // too.
         FightCounters::CountEverywhere(FightCounters::Deed::Destruction, Pirates);
         EventShipSpawner::SpawnEnemyShip(Squadron::LoneFight({.faction = Pirates}), 0, true);
         Hurt({250, 200});
         // The damage is made on the live ship and has to be stored before the profile can carry
         // it.
         Mine().StoreHP();
       }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.where);
    Open();
    // Set only at the first opening; the second has to take it from the save.
    Profile().tutorialFinished = true;
    one.come();
    Frames(60);
    // Both texts are taken before closing, while the session they describe still exists.
    std::string possessions = Possessions(), words = Words();
    Close();
    Open();
    Compute();  // as soon as he touches anything
    Frames(60);
    EXPECT_EQ(Possessions(), possessions);
    EXPECT_EQ(Words(), words);
    // The engine stops before its data is deleted, and the next case then finds no save.
    Engine::Reset();
    Files::Delete(data.Path());
  }
}

}  // namespace
