/*
 * Loads textures and sprites by path from a small content folder kept with the tests. The fixture
 * points the asset root there and gathers the engine's log in one string. Its destructor body
 * takes the listener away before that string is destroyed, since the listener writes to it through
 * this.
 */
#include <gtest/gtest.h>

#include "engine/assets/picture.h"
#include "engine/base/log.h"
#include "engine/scene/fields.h"

namespace {

class AssetsTest : public testing::Test {
 protected:
  AssetsTest() {
    Assets::SetRoot(Assets::Root() + "../tests/content");
    EngineLog::SetListener([this](std::string_view text, std::string_view, EngineLog::Kind) { log += text; });
  }
  ~AssetsTest() override {
    EngineLog::SetListener({});
    Assets::SetRoot({});
  }

  std::string log;
};

}  // namespace

TEST_F(AssetsTest, ATextureKnowsItsSizeAndReadsItsPixelsFromTheBottom) {
  Asset<Texture> flags = Assets::Load<Texture>("flags");
  EXPECT_EQ(flags->width, 4);
  EXPECT_EQ(flags->height, 2);
  std::vector<uint8_t> pixels = flags->ReadPixels();
  ASSERT_EQ(pixels.size(), 4u * 2 * 4);
  EXPECT_EQ(pixels[0], 0);
  // A pixel takes 4 bytes and a row has 4 pixels, so byte 4 * 4 = 16 opens the second row.
  EXPECT_EQ(pixels[4 * 4], 255) << "the top row is the last";
  EXPECT_EQ(Assets::Load<Texture>("flags"), flags) << "loaded once";
  EXPECT_TRUE(Assets::Load<Texture>("torn")->ReadPixels().empty());
}

TEST_F(AssetsTest, ASheetTellsOfSpritesAndTheirParts) {
  Asset<Sprite> whole = Assets::Load<Sprite>("flags"), red = Assets::Load<Sprite>("flags/red");
  EXPECT_EQ(whole->Size(), Vec2(4, 2));
  EXPECT_EQ(whole->left, 1);
  EXPECT_EQ(red->area, (Rect{{3, 1}, {1, 1}}));
  EXPECT_EQ(red->pivot, Vec2(0.5f, 0));
  EXPECT_EQ(red->pixelsPerUnit, 50);
  EXPECT_EQ(red->texture, whole->texture);
  EXPECT_FALSE(Assets::Find<Sprite>("flags/green"));
}

TEST_F(AssetsTest, WhatIsMissingIsNoneWithOneLineInTheLog) {
  // The log is compared whole, so a line for the second load would fail the next check.
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(Assets::Load<Texture>("nothing"));
  EXPECT_EQ(log, "there is no Texture \"nothing\"");
  // Paths that leave the root, and an empty one. In the third, a/.. cancels out and leaves the
  // first path again.
  for (const char* outside : {"../pictures/flags", "/etc/passwd", "a/../../pictures/flags", ""})
    EXPECT_FALSE(Assets::Find<Texture>(outside)) << outside;
  log.clear();
  EXPECT_FALSE(Assets::Load<Sprite>("no-picture"));
  EXPECT_NE(log.find("no-picture cannot be read"), std::string::npos) << log;
}

TEST_F(AssetsTest, FieldsNameAssetsByTheirPath) {
  const ValueType& type = ValueTypeOf<Asset<Sprite>>();
  Asset<Sprite> sprite;
  type.Parse(&sprite, "flags/red");
  EXPECT_EQ(type.Print(&sprite), "flags/red");
  EXPECT_THROW(type.Parse(&sprite, "flags/green"), FormatError);
}
