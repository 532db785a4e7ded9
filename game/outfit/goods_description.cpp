/*
 * Writes one good's picture, name, words and numbers into the parts that Fields binds. The short
 * Show works out the good's own lines with LinesOf and passes them to the longer one, while Tell
 * puts translated texts in place of the goods.
 */
#include "game/outfit/goods_description.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_lines.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/small_item_image_setup.h"

static const ComponentClass<GoodsDescription, UiPart> registered("GoodsDescription");

void GoodsDescription::Fields(FieldList& f) {
  f.Content("Picture", &GoodsDescription::Picture).Optional();
  f.Content("Mark", &GoodsDescription::Mark).Optional();
  f.Content("Title", &GoodsDescription::Title);
  f.Content("Words", &GoodsDescription::Words);
  f.Content("Numbers", &GoodsDescription::Numbers).Optional();
}

void GoodsDescription::Show(const Tovar& goods) const { Show(goods, LinesOf(goods)); }

void GoodsDescription::Show(const Tovar& goods, const List<GoodsLine>& numbers) const {
  ConfigPanel::SetIconTovar(&goods, Picture, true);
  if (Mark) Mark->DetectSmallImage(&goods);
  Title->SetText(V_Localization::GetTextLang(goods._ID));
  // These are keys, not texts: GetTextLines translates the good's own description together with
  // the hint that its type may add below.
  List<std::string> words{goods._Desc};
  // Who has no room for numbers has none for how it is used.
  if (Numbers && goods._Type == KOR_global::SlotType::Canonballs) words.push_back("shot_is_chosen");
  if (Numbers && goods._Type == KOR_global::SlotType::Artefact) words.push_back("artefact_takes_energy");
  Words->SetText(V_Localization::GetTextLines(words));
  if (Numbers) Numbers->Show(numbers);
}

void GoodsDescription::Tell(std::string_view title, std::string_view words) const {
  Title->SetText(V_Localization::GetTextLang(title));
  Words->SetText(V_Localization::GetTextLang(words));
  // An empty list hides the rows, so no numbers of goods described before stay under the new
  // words.
  Numbers->Show({});
}
