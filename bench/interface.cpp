/*
 * Builds canvases full of images and prints how many milliseconds the engine needs for them.
 * MeasureFrames takes the cost of a frame before it creates anything and subtracts that from the
 * frames it times later, while one canvas stands still, has the mouse over it, and moves.
 * MeasureList times a single run in which a list is built and measured row by row. Each resets the
 * engine at its end.
 */
#include <cstdio>

#include "bench/best.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/drawn.h"
#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"

// What an interface costs that stands still, one that moves, and a list that is measured while it grows.

namespace {

Ref<Object> MakeCanvas() {
  Ref<Object> canvas = Object::Create("canvas");
  canvas->Add<Canvas>();
  return canvas;
}

void MeasureFrames() {
  double empty = Best(500, Frame);
  Ref<Object> canvas = MakeCanvas();
  // 300 panels with one image and nine icons each: 300 * 10 = 3,000, the number in the printed
  // text.
  for (int i = 0; i < 300; ++i) {
    Ref<Object> panel = Object::Create("panel", canvas);
    panel->Add<Image>();
    for (int k = 0; k < 9; ++k) Object::Create("icon", panel)->Add<Image>();
  }
  // Outside the measurement, so that the work of the first frame after building does not count as
  // standing still.
  Frame();
  std::printf("3,000 images that stand still: %.4f ms a frame\n", Best(500, Frame) - empty);
  // The far corner, which none of them covers: all are asked.
  InputFeed::MouseMoved({1, 1}, {1, 1});
  Frame();
  std::printf("with the mouse among them: %.3f ms\n", Best(100, Frame) - empty);
  // Nothing is subtracted, because this times the collecting alone and not a frame.
  std::printf("collected for the picture: %.3f ms\n", Best(100, [] { CollectDrawn(); }));
  float x = 0;
  std::printf("all moved: %.3f ms\n", Best(100, [&] {
                                        // x goes on growing from panel to panel and from run to
                                        // run, so no panel is given the place it already has.
                                        for (Object* panel : canvas->Children())
                                          UiRect::Of(*panel)->SetAnchoredPosition({++x, 0});
                                        Frame();
                                      }) - empty);
  Engine::Reset();
}

void MeasureList() {
  double time = Best(1, [] {
    Ref<Object> list = Object::Create("list", MakeCanvas());
    list->Add<VerticalGroup>()->SetOptions({.controlWidth = true, .expandWidth = true});
    Ref<SizeFitter> fitter = list->Add<SizeFitter>();
    fitter->height = Fit::Preferred;
    fitter->OnFieldsSet();
    for (int i = 0; i < 200; ++i) {
      Ref<Object> row = Object::Create("row", list);
      for (int k = 0; k < 10; ++k) Object::Create("cell", row)->Add<Image>();
      // Asked for inside the loop, so that the layout is needed at each length of the list and not
      // once at the end.
      list->Get<UiRect>()->Height();
      row->GetBelow<Image>()->Rectangle().WorldArea();
    }
    Engine::Reset();
  });
  std::printf("a list of 200 rows, measured after each: %.1f ms\n", time);
}

}  // namespace

int main() {
  MeasureFrames();
  MeasureList();
}
