// All stories of the game, from their beginnings to all of their ends.

#include "engine/app/screen.h"
#include "tests/events/scripts_test.h"
#include "tools/play_scripts/page_room.h"
#include "tools/play_scripts/playthrough.h"

namespace {

// Each number is a test of its own, so that they can run side by side.
class EveryStory : public HelmTest, public testing::WithParamInterface<int> {};
// The same number picks a share of the stories in one test and a language in the other, so there
// are as many parts as languages.
constexpr int Parts = LanguageCount;

TEST_P(EveryStory, ComesToItsEndOnEachOfItsWays) {
  Playthrough playthrough(ReadScripts());
  List<std::string> stories = playthrough.Stories();
  // Deals the stories out in turn. With 4 parts, number 1 plays the stories 1, 5, 9 and so on, so
  // each story belongs to exactly one part.
  for (int i = GetParam(); i < stories.Count(); i += Parts)
    for (const std::string& fault : playthrough.Play(stories[i])) ADD_FAILURE() << fault;
}

TEST_P(EveryStory, HasRoomOnAWidePhoneInThisLanguage) {
  // The size has to be set before the frames, which let the interface take it over before the
  // texts are measured.
  Screen::SetSize(2340, 1080);
  Frames(2);
  List<SourceScript> sources = ReadScripts();
  Playthrough playthrough(sources);
  for (const std::string& fault : TextsWithoutRoom(sources, static_cast<GameLanguage>(GetParam())))
    ADD_FAILURE() << fault;
}

INSTANTIATE_TEST_SUITE_P(Part, EveryStory, testing::Range(0, Parts));

class OneStory : public ScriptsTest {};

TEST_F(OneStory, TellsWhereItGoesWrong) {
  const struct {
    const char *lines, *fault;
  } cases[] = {
      {"  fight pirates sunk=1\n  ask PAGE\n    answer Rum\n      tell PAGE\n    answer Wine\n  pay gold 5",
       ""},
      {"  regard kingdom at-least 500\n  regard kingdom at-most 100\n  tell PAGE", ":2:3: the story sticks"},
      {"  tell\n    PAGE when has gold 5\n    Legend_tomorrow_dark when has gold 5", ":2:3: no way leads to"},
      {"  offer PAGE gold 300\n  tell PAGE\n  pay gold 30", ":2:3: what is promised here is not paid"},
      // A lost fight takes what he will need.
      {"  note PAGE\n  pay Pearls 1\n  fight pirates at=lamp_reef sunk=1\n  tell PAGE\n  has Pearls 1\n  "
       "tell PAGE",
       ":6:3: no harbour sells this"},
      {"  find signal_beach at=hat_waters\n  landing LOCATION_LAND_camp\n    heal\n    when regard kingdom "
       "at-least 500 and regard kingdom at-most 100\n      heal",
       ":5:5: the landing sticks"},
  };
  for (const auto& [lines, fault] : cases) {
    std::string file = data.Path() + "s", text = std::string("Gin quest title=Rum at-once\n") + lines;
    // PAGE stands for the key of a text that exists, so a missing text does not add a fault of its
    // own.
    Files::Replace(file, ReplaceAll(text, "PAGE", "Legend_tomorrow_lamp"));
    List<std::string> faults = Playthrough(ReadScripts(file)).Play("Gin");
    // Exactly one fault is wanted, so one mistake in a story must not be reported again for each
    // way that runs through it.
    ASSERT_EQ(faults.Count(), *fault ? 1 : 0) << lines;
    EXPECT_TRUE(faults.empty() || faults[0].find(fault) != std::string::npos) << faults[0];
  }
}

}  // namespace
