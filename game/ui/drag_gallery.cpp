#include "engine/scene/fields.h"
#include "game/ui/drag.h"

// In the gallery, what is dropped on a board stays there.
class DragGallery : public Component {
 public:
  static void Fields(FieldList& f) { f.Operation("Stow", &DragGallery::Stow); }

 private:
  void Stow(Ref<Drag> thing) {
    if (thing->Owner().Parent() != &Owner()) thing->Owner().SetParent(Owner(), Keep::Local);
  }
};

static const ComponentClass<DragGallery> registered("DragGallery");
