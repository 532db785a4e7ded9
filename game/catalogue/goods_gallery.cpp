/*
 * Shows the goods of TowarListLoad in a fixed set of cells, one for each Icon. The first run
 * gathers pointers to all goods but the reserve, so the catalogue must be filled by then and its
 * goods must not move afterwards. Turn picks the page, fills its cells through Show and describes
 * the first; Describe then works on the page that Turn left.
 */
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/towar_list_load.h"
#include "game/loc/v_localization.h"

namespace {

// Lays the catalogue out page by page, for whoever writes goods, their icons or their texts.
class GoodsGallery : public Component {
 public:
  List<Ref<Image>> Icon;
  List<Ref<Label>> Name;
  Ref<Label> Description;

  static void Fields(FieldList& f) {
    f.Content("Icon", &GoodsGallery::Icon);
    f.Content("Name", &GoodsGallery::Name);
    f.Content("Description", &GoodsGallery::Description);
    f.Operation("Turn", &GoodsGallery::Turn);
    f.Operation("Describe", &GoodsGallery::Describe);
  }

  void OnFirstRun() override {
    for (const Tovar& one : TowarListLoad::singletone->Tovars)
      if (one._ID != ItemsTable::Reserve) goods.push_back(&one);
    Turn(0);
  }

  void Turn(int by) {
    // Rounds up, so 10 goods in 4 cells make 3 pages. Adding the pages below keeps a step back
    // from page 0 positive: (0 - 1 + 3) % 3 is page 2.
    int pages = (goods.Count() + Icon.Count() - 1) / Icon.Count();
    page = (page + by + pages) % pages;
    for (int cell = 0; cell < Icon.Count(); ++cell) Show(cell);
    Describe(0);
  }

  void Describe(int cell) {
    V_Localization::ChangeLocaHolder(*Description, goods[page * Icon.Count() + cell]->_Desc);
  }

 private:
  void Show(int cell) {
    int index = page * Icon.Count() + cell;
    Object& icon = Icon[cell]->Owner();
    icon.Parent()->SetActive(index < goods.Count());
    if (index >= goods.Count()) return;
    Icon[cell]->SetSprite(goods[index]->spriteIcon);
    // Set in both cases, since the cell keeps the angle of the goods shown before.
    icon.SetLocalEuler({0, 0, goods[index]->NeedRotateIcon() ? -90.0f : 0.0f});
    V_Localization::ChangeLocaHolder(*Name[cell], goods[index]->_ID);
  }

  List<const Tovar*> goods;
  int page = 0;
};

const ComponentClass<GoodsGallery> registered("GoodsGallery");

}  // namespace
