#include "engine/content/check.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "tests/content/folder.h"

using Lines = std::vector<std::string>;

TEST(ContentCheckTest, WhatATemplateNeedsMayStandInTheSceneThatUsesIt) {
  ContentFolder folder;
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
  folder.Write("templates/Egg.xml", "<object><Hen/></object>");
  folder.Write("templates/Hen.xml", "<object><Egg/></object>");
  folder.Write("templates/Label.xml", "<object/>");
  folder.Write("ui/Egg.xml", "<object/>");
  folder.Write("pictures/torn.png", "no picture");
  Lines lines = ContentCheck::RunAll();
  std::sort(lines.begin(), lines.end());
  EXPECT_EQ(lines, (Lines{
                       "content/pictures/torn.png: the picture torn cannot be read: unknown image type",
                       "content/scenes/Start.xml:1: Button is a component and needs an object around it",
                       "content/scenes/main.txt: there is no scene End",
                       "content/templates/Hen.xml:1: Egg/Hen: the template Egg is used inside itself",
                       "content/templates/Label.xml:1: a component class has the same name",
                       "content/ui/Egg.xml:1: there is another template of the same name",
                   }));
}
