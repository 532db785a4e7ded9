#include <utility>

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/goods_watch.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_here.h"
#include "game/ui/alert.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/introductions.h"
#include "game/ui/v_notify.h"

// On the way to the equipment screen: marks it while the hold has something better than what the ship uses,
// in a town that refits her. What has come from a story or a prize is named there once.
class BetterAboard : public GoodsWatch {
 public:
  Ref<Alert> HasBetter;

  static void Fields(FieldList& f) { f.Content("HasBetter", &BetterAboard::HasBetter); }

 private:
  void Look() override {
    List<const Tovar*> better;
    if (Events::InTown_serv_reconfig)
      for (const GoodsEntry& entry : GoodsAt(GoodsPlace::Hold))
        if (entry.goods->IsEquip() && Fitting::PlaceToBetter(*entry.goods)) better.push_back(entry.goods);
    HasBetter->Owner().SetActive(!better.empty());
    if (!Events::InTown_serv_reconfig || !Introductions::Knows(Topic::Ways)) return;
    for (const Tovar* goods : better)
      if (!told.Contains(goods)) Tell(*goods);
    told = std::move(better);
  }

  static void Tell(const Tovar& goods) {
    V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(&goods),
                         .text = FillPlaceholder(V_Localization::GetTextLang("better_named"), 0,
                                                 V_Localization::GetTextLang("conf_title_9"))});
  }

  List<const Tovar*> told;
};

static const ComponentClass<BetterAboard> registered("BetterAboard");
