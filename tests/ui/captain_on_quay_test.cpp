/*
 * Checks the figure on the quay: when he is seen, whose model he wears and on which days the flags
 * hang. Some tests land in a town and read the face from the mesh, stepping through pages with
 * AcceptBtnAct. The last ones compare the list of tellers with the real scripts, so they guard the
 * data as well as the code.
 */
#include <map>

#include "engine/picture/mesh_renderer.h"
#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/events/m_event_result_win.h"
#include "game/events/pirate_animation.h"
#include "game/town/town_detector.h"
#include "tests/events/scripts_test.h"

namespace {

class CaptainOnQuay : public ScriptsTest {
 protected:
  static void Land(const char* town) {
    // The town is entered first and the events are refreshed after it; a few frames then let the
    // pages open.
    TownDetector::SysEnterTown(Events::NewEventsList()[Events::GetEventIndex(town)], 0);
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    Frames(5);
  }
  static std::string Face() {
    return Captain().Owner().Child("Figure/Hips/Case/Head/Face")->Get<MeshRenderer>()->mesh->path;
  }
  static PirateAnimation& Captain() { return *PirateAnimation::singletone; }
};

}  // namespace

TEST_F(CaptainOnQuay, WaitsOutOfSightAndLooksAtThePlayerInATalk) {
  EXPECT_FALSE(Captain().Owner().IsActive());
  Captain().Owner().SetActive(true);
  V_camera::ChangeCamera("CameraNPC");
  Frames(5);
  ASSERT_TRUE(Captain().Owner().IsActive());
  Vec3 face = Captain().Owner().Child("Figure/Hips/Case/Head")->Position();
  Vec3 seen = V_math::WorldToScreenPos(face);
  // A positive z means before the camera. The middle of the screen is 0, so both other values must
  // stay within 0.35 of it.
  EXPECT_GT(seen.z, 0);
  EXPECT_LT(std::max(std::fabs(seen.x), std::fabs(seen.y)), 0.35f);
}

TEST_F(CaptainOnQuay, HangsOutFlagsOnHolidays) {
  // 10.29 is 29.10 with day and month exchanged and must not count. 9.8 is an ordinary day at -1
  // but a holiday in town 2105.
  const struct {
    int day, month, town;
    bool isHoliday;
  } cases[] = {
      {8, 8, -1, true}, {29, 10, -1, true}, {10, 29, -1, false}, {9, 8, -1, false}, {9, 8, 2105, true}};
  for (auto [day, month, town, isHoliday] : cases) {
    Profile().map.day = day;
    Profile().map.month = month;
    Events::InTown_SAVEINDEX = town;
    // Switched on after the date and town are set, and off again at the end, so each case begins
    // with a new appearance.
    Captain().Owner().SetActive(true);
    EXPECT_EQ(Captain().Festive->IsActive(), isHoliday) << day << "." << month;
    Captain().Owner().SetActive(false);
  }
}

TEST_F(CaptainOnQuay, IsWhoeverWritesFromTheOfferOfATaskToItsEnd) {
  // The first story tells a page, sends him on a visit and tells another; the same face has to
  // speak at both ends. The other two each wait for the visit, so several pages are due at one
  // landing.
  Read(
      "Frac_5_3 title=Rum at-once\n  tell PAGE\n  visit kingdom\n  when has gold 1\n    tell PAGE\n"
      "Frac_0_1 title=Rum at-once\n  visit kingdom\n  tell PAGE\n"
      "Rumour title=Rum at-once\n  visit kingdom\n  tell PAGE\n");
  Land("t_saltwharf");
  EXPECT_EQ(Face(), "people/lady/Face");
  M_Event_ResultWin::singletone->AcceptBtnAct();
  Land("Mothers_CAP");
  EXPECT_EQ(Face(), "people/lady/Face");
  // The next ones follow her without a gap, so she has to step aside.
  for (const char* next : {"people/pirate-queen/Face", "captain/Face"}) {
    std::string last = Face();
    M_Event_ResultWin::singletone->AcceptBtnAct();
    Frames(2);
    // Two frames after the page is closed the old face is still there. The change takes place
    // unseen and is done sixty frames later.
    EXPECT_EQ(Face(), last);
    Frames(60);
    EXPECT_EQ(Face(), next);
  }
}

TEST_F(CaptainOnQuay, LeavesAPageToWhoeverSpeaksOnIt) {
  // Both pages belong to one story, yet each has its own speaker: what is set for a page goes
  // before what is set for the story.
  EXPECT_EQ(Captain().ModelOf("DLC_Town_Quest_1", "DLC_Town_Quest_1_ask"), "people/fisherman");
  EXPECT_EQ(Captain().ModelOf("DLC_Town_Quest_1", "DLC_Town_Quest_1_timber"), "people/boatswain");
}

TEST_F(CaptainOnQuay, KnowsOnlyTellersWithAFaceAndAScript) {
  List<SourceScript> scripts = ReadScripts();
  EXPECT_FALSE(Captain().people.empty());
  for (const Teller& teller : Captain().people) {
    EXPECT_TRUE(Assets::Find<Mesh>(teller.model + "/Face")) << teller.model;
    for (const std::string& story : teller.stories)
      EXPECT_TRUE(std::ranges::any_of(scripts, [&](const SourceScript& s) { return s.event.ID == story; }))
          << story;
  }
}

TEST_F(CaptainOnQuay, MeetsNobodyWhoLooksLikeSomebodyElseOfHisSea) {
  // From the name of a script to its "sea=..." word, or to an empty text if it has none. A page is
  // found by cutting its name at the last '_' until a script fits, so DLC_Town_Quest_1_ask can
  // lead to DLC_Town_Quest_1. Each page must therefore begin with the name of a script, or the
  // cutting finds no end.
  std::map<std::string, std::string> seas;
  for (const std::string& file : SourceFiles("scripts"))
    for (const List<Piece>& script : ReadEntries(file)) {
      const size_t sea = script[0].text.find("sea=");
      seas[script[0].FirstWord().text] =
          sea == std::string::npos ? "" : Split(script[0].text.substr(sea), ' ')[0];
    }
  // Lin's inn stands in Reedmouth, where a story of the first sea leads.
  seas["Frac_2_4_inn"] = "sea=eastern-waters";
  // A page is called after its story.
  auto seaOf = [&](std::string page) {
    while (!seas.contains(page)) page.resize(page.rfind('_'));
    return seas[page];
  };
  // emplace leaves an existing entry alone and returns it, so the value is the first teller with
  // this model in this sea. One teller may have many pages there; a second one with the same model
  // has another address and fails.
  std::map<std::pair<std::string, std::string>, const Teller*> faces;
  for (const Teller& teller : Captain().people)
    for (const List<std::string>* said : {&teller.stories, &teller.pages})
      for (const std::string& page : *said)
        EXPECT_EQ(faces.emplace(std::pair(teller.model, seaOf(page)), &teller).first->second, &teller)
            << page << " is told by the twin of another " << teller.model;
}
