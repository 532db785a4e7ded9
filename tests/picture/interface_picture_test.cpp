/*
 * Paints coloured images, draws a frame and reads back which colours shine at chosen places.
 * Places count from the middle of a window of 1150 by 600, with y upwards, and a row of them
 * becomes a string that is compared with the expected one. The strings are taken from the pixels
 * of the last Draw, so each change needs another Draw before it can be checked.
 */
#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"
#include "engine/picture/picture.h"
#include "engine/scene/world.h"
#include "tests/interface/interface_test.h"

namespace {

// Draws what lies on the canvas, over black.
class InterfacePictureTest : public InterfaceTest {
 protected:
  InterfacePictureTest() { Object::Create("camera")->Add<Camera>()->clear = ClearMode::Colour; }

  Ref<Image> Paint(const char* name, Vec2 place, Vec2 size, const Color& color, Ref<Object> parent = {}) {
    Ref<Image> image = Make(name, place, size, parent ? parent : canvas)->Ensure<Image>();
    image->color = color;
    return image;
  }

  void Draw() {
    Engine::RunFrame(1 / 60.0);
    pixels = Picture::Read();
  }
  // "r", "g", "b" or "rb", whatever shines there; "." for black.
  std::string At(float x, float y) const {
    // Rows are counted from the bottom and a pixel has four bytes: the place (0, 0) is row 300,
    // column 575.
    const uint8_t* found =
        &pixels[static_cast<size_t>(Truncate(y + 300) * Screen::WindowWidth() + Truncate(x + 575)) * 4];
    std::string shines;
    for (int i = 0; i < 3; ++i)
      if (found[i] > 100) shines += "rgb"[i];
    return shines.empty() ? "." : shines;
  }
  std::string Row(float y, std::initializer_list<float> places) const {
    std::string row;
    for (float x : places) row += At(x, y) + " ";
    return row;
  }

  std::vector<uint8_t> pixels;
};

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

}  // namespace

TEST_F(InterfacePictureTest, LaterOnesCoverEarlierOnesWhateverTheyLookLike) {
  Paint("under", {0, 0}, {100, 100}, Red);
  Ref<Image> picture = Paint("picture", {0, 0}, {60, 60}, Blue);
  picture->SetSprite(Assets::Load<Sprite>("interface/white"));
  Paint("over", {0, 0}, {20, 20}, Green);
  Draw();
  // Half widths of 50, 30 and 10 give red, blue and green from the outside in. Only the blue one
  // has a sprite, so drawing like with like instead of in order would show here.
  EXPECT_EQ(Row(0, {-60, -40, -20, 0, 40}), ". r b g r ");
}

TEST_F(InterfacePictureTest, StaysSharpOverACoarseWorldThatKeepsItsPlace) {
  Ref<Camera> half = Object::Create("half")->Add<Camera>();
  half->clear = ClearMode::Colour;
  half->background = Red;
  half->viewport = {{0.5f, 0}, {0.5f, 1}};
  half->depth = 1;
  Paint("hair", {-100, 0}, {2, 100}, Green);
  for (float scale : {1.0f, 0.8f, 0.5f}) {
    Picture::scale = scale;
    Draw();
    // The hair covers -101 to -99 and must not blur into its neighbours, and the red half begins
    // at 0 at each scale.
    EXPECT_EQ(Row(0, {-102, -100, -98, -5, 5, 570}), ". g . . r r ") << scale;
    EXPECT_EQ(half->ScreenToRay(half->PixelRect().Center()).direction, Forward) << scale;
  }
}

TEST_F(InterfacePictureTest, InStereoBothEyesSeeAllOfIt) {
  Paint("wall", {0, 0}, {1150, 2000}, Red);
  Paint("spot", {0, 0}, {100, 100}, Green);
  Screen::SetStereo(Screen::Stereo::SideBySide);
  Draw();
  // Each eye has half the width, so the spot is seen around -287 and 287, with the wall on both
  // sides of the seam.
  EXPECT_EQ(Row(0, {-570, -290, -5, 5, 285, 570}), "r g r r g r ");
  Screen::SetStereo(Screen::Stereo::Stacked);
  Draw();
  EXPECT_EQ(Row(150, {-60, 0, 60}), "r g r ");
  EXPECT_EQ(Row(-150, {-60, 0, 60}), "r g r ");
  EXPECT_EQ(Row(150 + 30, {0}), "r ") << "half as high";
}

TEST_F(InterfacePictureTest, LeavesNotchesFreeButForWhatFillsIt) {
  Ref<Image> sheet = Paint("sheet", {0, 0}, {0, 0}, Red);
  sheet->Rectangle().Fill();
  Ref<Image> corner = Paint("corner", {0, 0}, {100, 100}, Green);
  corner->Rectangle().SetPlace({{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {}, {100, 100}});
  Screen::SetSafeArea({{115, 0}, {1035, 600}});
  Draw();
  // The safe area begins 115 from the left, at -460, and has 0.9 of the width. The corner keeps to
  // it and shrinks with it, so it reaches from -460 to -370, while the sheet covers the notch as
  // well.
  EXPECT_EQ(Row(0, {-570, -470, -450, -380, -365, 570}), "r r g g r r ");
  EXPECT_EQ(Interface::ObjectAt({5, 300}), &sheet->Owner());
  sheet->Rectangle().SetSize({800, 600});
  EXPECT_FALSE(Interface::ObjectAt({5, 300}));
}

TEST_F(InterfacePictureTest, AnImageIsFilledFromItsSide) {
  struct Case {
    FillFrom from;
    FillWay way;
    const char* row;     // at -40, -20, 20, 40
    const char* column;  // the same, from below
  };
  for (const Case& one : {Case{FillFrom::Left, FillWay::Straight, "r . . . ", ". . . . "},
                          Case{FillFrom::Top, FillWay::Straight, ". . . . ", ". . . r "},
                          Case{FillFrom::Top, FillWay::Clockwise, ". . r r ", ". . r r "}}) {
    Ref<Image> image = Paint("image", {0, 0}, {100, 100}, Red);
    // Straight, this is 28 of 100 units: from -50 to -22, so -40 is red and -20 is not. Clockwise
    // it is about 101 degrees, the upper right quarter and a little more.
    image->fill = 0.28f;
    image->fillFrom = one.from;
    image->fillWay = one.way;
    Draw();
    std::string column;
    for (float y : {-40.0f, -20.0f, 20.0f, 40.0f}) column += At(1, y) + " ";
    EXPECT_EQ(Row(1, {-40, -20, 20, 40}), one.row);
    EXPECT_EQ(column, one.column);
    World::DestroyNow(Ref<Object>(image->Owner()));
  }
}

TEST_F(InterfacePictureTest, MasksCutOffWhatStandsOut) {
  Ref<Object> frame = Make("frame", {-100, 0}, {40, 40});
  frame->Ensure<Mask>();
  Paint("wide", {0, 0}, {200, 20}, Red, frame);
  // A disc: its corners are clear.
  Ref<Image> disc = Paint("disc", {100, 0}, {100, 100}, {0, 0, 0, 1});
  disc->SetSprite(Assets::Load<Sprite>("interface/round"));
  // The disc itself is black, so what shines is the part of the green square that it lets through.
  // The places 46 above and 46 beside its middle are 65 away from it, beyond the radius of 50.
  disc->Owner().Ensure<Mask>()->byShape = true;
  Paint("square", {0, 0}, {100, 100}, Green, disc->Owner());
  Draw();
  EXPECT_EQ(Row(0, {-140, -110, -90, -60}), ". r r . ");
  EXPECT_EQ(Row(0, {60, 100, 140}), "g g g ");
  EXPECT_EQ(Row(46, {54, 100, 146}), ". g . ");
}

TEST_F(InterfacePictureTest, ASignInTheWorldStandsWhereItsObjectIs) {
  Ref<Object> sign = Object::Create("sign");
  sign->SetPosition({1, 0, 5});
  // Brings the 100 units of the sheet down to one unit of the world.
  sign->SetLocalScale({0.01f, 0.01f, 0.01f});
  Ref<Object> sheet = Make("sheet", {}, {100, 100}, sign);
  sheet->Get<Image>()->color = Red;
  Set(*sheet->Add<Canvas>(), "inWorld", "true");
  Draw();
  Vec3 place = Camera::Main()->WorldToScreen({1, 0, 5});
  float x = place.x - 575;
  EXPECT_EQ(Row(0, {0, x, x * 2}), ". r . ");
  // This lies on the camera's axis, so a sign that was wrongly mirrored to the front would land in
  // the middle.
  sign->SetPosition({0, 0, -5});
  Draw();
  EXPECT_EQ(At(0, 0), ".") << "behind the camera";
}
