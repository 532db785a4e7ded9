/*
 * Flattens the objects below each root canvas into sheets of graphics, with groups and masks
 * linked by index, and sorts the sheets of all running roots from back to front. Each tree is
 * stored in its root canvas and collected again only while the rectangle there is not marked
 * orderKnown. The sorted list is cached apart from that, until Forget is called.
 */
#include "engine/interface/drawing_order.h"

#include <algorithm>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"

namespace {

bool known = false;
// Points into the trees of the root canvases, so it must not be read once one of them is collected
// anew.
std::vector<const DrawingOrder::Sheet*> sheets;

template <class T>
T* As(Component* component) {
  return component->Type().Is(TypeOf<T>()) ? static_cast<T*>(component) : nullptr;
}

}  // namespace

class DrawingOrder::Collector {
 public:
  explicit Collector(Tree& tree) : tree(tree) {}

  void Add(const Object& object, size_t sheet, int group, int mask, const Control* around) {
    const UiRect* rect = UiRect::Of(object);
    if (rect) rect->orderKnown = true;
    // A pass of its own, so that a graphic gets the canvas, group and control of its object
    // wherever they stand among the components.
    for (Component* component : object.Components()) {
      if (auto* canvas = As<Canvas>(component)) {
        if (!canvas->IsEnabled()) return;
        if (tree.sheets.empty() || canvas->HasOwnOrder()) {
          sheet = tree.sheets.size();
          tree.sheets.push_back({canvas, {}});
          // Masks outside do not cut a sheet of its own, but the groups above it still count.
          mask = -1;
        }
      } else if (auto* holder = As<CanvasGroup>(component)) {
        group = Append(tree.groups, holder, group);
      } else if (auto* control = As<Control>(component)) {
        controls.push_back(control);
        around = control;
      }
    }
    // A mask cuts the children, not the graphics on its own object.
    int inner = mask;
    for (Component* component : object.Components()) {
      if (auto* graphic = As<Graphic>(component)) {
        graphic->control = around;
        graphic->isFace = false;
        tree.sheets[sheet].parts.push_back({graphic, group, mask});
      } else if (auto* holder = As<Mask>(component)) {
        inner = Append(tree.masks, holder, mask);
      }
    }
    for (const Object* child : object.Children())
      if (child->IsActive()) Add(*child, sheet, group, inner, around);
  }

  // Comes after the whole walk, since Add would otherwise reset a face to the nearest control
  // around it.
  void LinkControls() const {
    for (const Control* control : controls)
      if (Graphic* face = control->Face().Get()) {
        face->control = control;
        face->isFace = true;
      }
  }

 private:
  template <class T>
  static int Append(std::vector<Link<T>>& links, const T* holder, int above) {
    links.push_back({holder, above});
    return static_cast<int>(links.size()) - 1;
  }

  Tree& tree;
  std::vector<const Control*> controls;
};

void DrawingOrder::Collect(const Canvas& root) {
  root.tree = {};
  Collector collector(root.tree);
  collector.Add(root.Owner(), 0, -1, -1, nullptr);
  collector.LinkControls();
}

const std::vector<const DrawingOrder::Sheet*>& DrawingOrder::Sheets() {
  if (known) return sheets;
  sheets.clear();
  for (const Canvas& canvas : World::All<Canvas>()) {
    if (!canvas.IsRunning() || canvas.Root() != &canvas) continue;
    if (!canvas.Rectangle().orderKnown) Collect(canvas);
    for (const Sheet& sheet : canvas.tree.sheets) sheets.push_back(&sheet);
  }
  // Canvases in the world come first whatever their order. Screen orders 5, 0, 0 become 0, 0, 5,
  // the two equal ones as they were found.
  std::stable_sort(sheets.begin(), sheets.end(), [](const Sheet* a, const Sheet* b) {
    bool behind = a->canvas->IsInWorld(), otherBehind = b->canvas->IsInWorld();
    return behind != otherBehind ? behind : a->canvas->Order() < b->canvas->Order();
  });
  known = true;
  return sheets;
}

const DrawingOrder::Frame& DrawingOrder::FrameOf(const Sheet& sheet) { return sheet.canvas->Root()->tree; }

void DrawingOrder::Forget() { known = false; }
