/*
 * Runs the check of all content over small folders with planted mistakes and compares the lines it
 * returns with the exact ones expected. A ContentFolder has to exist before the check runs, since
 * it sets the asset root. Where a file is rewritten between two runs, Assets::Release comes in
 * between.
 */
#include "engine/content/check.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "tests/content/folder.h"

using Lines = std::vector<std::string>;

TEST(ContentCheckTest, WhatATemplateNeedsMayStandInTheSceneThatUsesIt) {
  ContentFolder folder;
  // The button calls a SoundSource that its own template lacks. That is accepted as long as a
  // scene puts the template under an object which has one.
  folder.Write("ui/ringer.xml", "<object>\n<UiRect/><Button click='SoundSource.Play'/></object>");
  folder.Write("scenes/Good.xml", "<scene><object><SoundSource/><ringer/></object></scene>");
  EXPECT_EQ(ContentCheck::RunAll(), Lines());
  Assets::Release();
  folder.Write("scenes/Good.xml", "<scene/>");
  EXPECT_EQ(ContentCheck::RunAll(),
            Lines{"content/ui/ringer.xml:2: ringer: click: there is no SoundSource near"});
}

TEST(ContentCheckTest, EveryFileIsLookedAt) {
  ContentFolder folder;
  folder.Write("scenes/main.txt", "Start\nEnd\n");
  folder.Write("scenes/Start.xml", "<scene><Button/></scene>");
  // Egg and Hen hold each other, yet the circle is told once, where it closes in Hen.xml. The
  // second Egg, under ui, clashes by name although its folder differs.
  folder.Write("templates/Egg.xml", "<object><Hen/></object>");
  folder.Write("templates/Hen.xml", "<object><Egg/></object>");
  folder.Write("templates/Label.xml", "<object/>");
  folder.Write("ui/Egg.xml", "<object/>");
  folder.Write("pictures/torn.png", "no picture");
  folder.Write("fonts/worn.ttf", "no font");
  folder.Write("fonts/text.txt", "worn.ttf");
  folder.Write("materials/lead.xml", "<material shader='leaden' _Weight='nan'/>");
  folder.Write("sounds/hush.ogg", "no sound");
  Lines lines = ContentCheck::RunAll();
  // The order of the lines is not part of what is tested, so they are sorted before the
  // comparison.
  std::sort(lines.begin(), lines.end());
  EXPECT_EQ(lines, (Lines{
                       "content/fonts/text.txt: worn.ttf is no font",
                       "content/fonts/worn.ttf: worn.ttf is no font",
                       "content/materials/lead.xml:1: _Weight: a number, a colour or a picture was expected "
                       "instead of \"nan\"",
                       "content/materials/lead.xml:1: shader: the name of a shader was expected instead of "
                       "\"leaden\"",
                       "content/pictures/torn.png: the picture torn cannot be read: unknown image type",
                       "content/scenes/Start.xml:1: Button is a component and needs an object around it",
                       "content/scenes/main.txt: there is no scene End",
                       "content/sounds/hush.ogg: hush.ogg holds no sound",
                       "content/templates/Hen.xml:1: Egg/Hen: the template Egg is used inside itself",
                       "content/templates/Label.xml:1: a component class has the same name",
                       "content/ui/Egg.xml:1: there is another template of the same name",
                   }));
}

// A count of zero or less gives an empty string.
static std::string Repeat(int count, std::string_view text) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}

// Each would else take all of the stack or of the memory, or pass for a good one.
TEST(ContentCheckTest, AFileThatAsksForTooMuchIsAMistakeLikeOthers) {
  // The tags are balanced, so the depth is the one mistake in this file.
  std::string deep = Repeat(50'000, "<object>") + Repeat(50'000, "</object>");
  // In the third case each count keeps to the limit of 10000, but together they ask for 10000 *
  // 10000 objects, far above 100000.
  const struct {
    std::string file, mistake;
  } cases[] = {
      {"<scene>" + deep + "</scene>", "more than 100 elements stand inside each other"},
      {"<scene><object count='1000000000'/></scene>",
       "count: a whole number up to 10000 was expected instead of \"1000000000\""},
      {"<scene><object count='10000'><object count='10000'/></object></scene>",
       "this would be more than 100000 objects"},
      {"<scene><object position='0 inf 0'/></scene>",
       "object: position: 3 numbers was expected instead of \"0 inf 0\""},
  };
  ContentFolder folder;
  for (const auto& [file, mistake] : cases) {
    folder.Write("scenes/Greedy.xml", file);
    EXPECT_EQ(ContentCheck::RunAll(), Lines{"content/scenes/Greedy.xml:1: " + mistake});
    Assets::Release();
  }
}

TEST(ContentCheckTest, HalfAFileIsFound) {
  ContentFolder folder;
  for (const char* file : {"pictures/marks.png", "fonts/Vollkorn-SemiBold.ttf"}) {
    // Read from the root that was set before this folder replaced it, so these are real files of
    // the game.
    std::string whole = folder.ReadOwn(file);
    ASSERT_FALSE(whole.empty()) << file;
    // The first half keeps the file's header, so a check that looked no further than that would
    // accept it.
    folder.Write(file, whole.substr(0, whole.size() / 2));
  }
  Lines lines = ContentCheck::RunAll();
  std::sort(lines.begin(), lines.end());
  EXPECT_EQ(lines, (Lines{"content/fonts/Vollkorn-SemiBold.ttf: a part of the font is missing",
                          "content/pictures/marks.png: the picture marks cannot be read: outofdata"}));
}
