#pragma once

#include <vector>

class Canvas;
class CanvasGroup;
class Graphic;
class Mask;
class Object;

// Everything that active canvases hold, in the order in which it is drawn. It is put together again when
// something was added, removed, moved in the tree, or switched on or off with its object. Which components
// run and how they look is for the reader to ask.
class DrawingOrder {
 public:
  // What the parts of one tree share. Links go by their place in the list; -1 is none.
  template <class T>
  struct Link {
    const T* holder;
    int above;
  };
  struct Frame {
    std::vector<Link<CanvasGroup>> groups;
    std::vector<Link<Mask>> masks;
  };
  struct Part {
    Graphic* graphic;
    int group, mask;
  };
  // A canvas with an order of its own.
  struct Sheet {
    const Canvas* canvas;
    std::vector<Part> parts;
  };

  // From back to front. Valid until something changes.
  static const std::vector<const Sheet*>& Sheets();
  static const Frame& FrameOf(const Sheet& sheet);
  // Something in some canvas has changed.
  static void Forget();

 private:
  friend class Canvas;

  struct Tree : Frame {
    std::vector<Sheet> sheets;
  };
  class Collector;

  static void Collect(const Canvas& root);
};
