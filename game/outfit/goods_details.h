#pragma once

#include "engine/scene/component.h"

class GoodsDescription;
struct Tovar;

// Describes one good, over whatever asked for it: a reward, the journal, the shop.
class GoodsDetails : public Component {
 public:
  static void Show(const Tovar& goods);

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  void Open(const Tovar& goods);

  const Tovar* shown = nullptr;
  Ref<GoodsDescription> Description;
};
