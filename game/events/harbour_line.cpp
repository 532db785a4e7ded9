/*
 * Fills one row of a list of harbours with its seal, name, stored goods and two prices, taken from
 * the dealings it is handed. The caller decides which price is the best; the row merely colours
 * it.
 */
#include "game/events/harbour_line.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"

static const ComponentClass<HarbourLine, UiPart> registered("HarbourLine");

void HarbourLine::Fields(FieldList& f) {
  f.Content("Seal", &HarbourLine::Seal);
  f.Content("Name", &HarbourLine::Name);
  f.Content("Stored", &HarbourLine::Stored);
  f.Content("Price", &HarbourLine::Price);
  f.Content("Pays", &HarbourLine::Pays);
  f.Content("plain", &HarbourLine::plain);
  f.Content("best", &HarbourLine::best);
}

void HarbourLine::Show(const KnownHarbours::Dealings& dealings, bool isBestToBuy, bool isBestToSell) const {
  // A missing price becomes a dash, so that it can't be taken for a price of 0.
  auto tell = [this](Label& label, std::optional<int> gold, bool isBest) {
    label.SetText(gold ? Int32Extensions::ToStringWithThousands(*gold) : "–");
    label.color = isBest ? best : plain;
  };
  const NewEvent& harbour = *dealings.harbour;
  int faction = harbour.SCR[0].param_int[1];
  // A negative faction has no seal; the picture is hidden and none is loaded.
  Seal->Owner().SetActive(faction >= 0);
  if (faction >= 0) Seal->SetSprite(Assets::Load<Sprite>("seals/" + ToText(faction)));
  Name->SetText(V_Localization::GetTextLang(harbour.NAME));
  Stored->Owner().SetActive(dealings.stored > 0);
  Stored->SetText(FillPlaceholder(V_Localization::GetTextLang("goods_stored_there"), 0,
                                  Int32Extensions::ToStringWithThousands(dealings.stored)));
  tell(*Price, dealings.price, isBestToBuy);
  // Here 0 means that nothing is paid, so it is turned into a missing price.
  tell(*Pays, dealings.pays > 0 ? std::optional(dealings.pays) : std::nullopt, isBestToSell);
}
