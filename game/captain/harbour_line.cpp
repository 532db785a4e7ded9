/*
 * Fills one line of a list of harbours with the seal, the name, a detail, and what is asked and
 * paid there. Show takes everything from the dealings it is given and remembers the harbour, which
 * the button later looks up in the journal to highlight it on the map.
 */
#include "game/captain/harbour_line.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/events/journal.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"

static const ComponentClass<HarbourLine, UiPart> registered("HarbourLine");

void HarbourLine::Fields(FieldList& f) {
  f.Content("Seal", &HarbourLine::Seal);
  f.Content("Name", &HarbourLine::Name);
  f.Content("Detail", &HarbourLine::Detail);
  f.Content("Price", &HarbourLine::Price);
  f.Content("Pays", &HarbourLine::Pays);
  f.Content("plain", &HarbourLine::plain);
  f.Content("best", &HarbourLine::best);
  f.Operation("Button_GoTo", &HarbourLine::Button_GoTo);
}

// What of his lies there, and that it is far away.
static std::string DetailOf(const KnownHarbours::Dealings& dealings) {
  std::string detail;
  if (dealings.stored > 0)
    detail = FillPlaceholder(V_Localization::GetTextLang("goods_stored_there"), 0,
                             Int32Extensions::ToStringWithThousands(dealings.stored));
  // On this sea the detail may stay empty, and Show then hides its label.
  if (KnownHarbours::IsOnThisSea(*dealings.harbour)) return detail;
  return detail + (detail.empty() ? "" : " · ") +
         V_Localization::GetTextLang("mapname_" + ToText(dealings.harbour->SCR[0].param_int[0]));
}

void HarbourLine::Show(const KnownHarbours::Dealings& dealings, bool isBestToBuy, bool isBestToSell) {
  // The colour is set either way, so a line shown anew does not keep the mark of the best price.
  auto tell = [this](Label& label, std::optional<int> gold, bool isBest) {
    label.SetText(gold ? Int32Extensions::ToStringWithThousands(*gold) : "–");
    label.color = isBest ? best : plain;
  };
  // Button_GoTo dereferences this, so Show has to come before a tap.
  harbour = dealings.harbour;
  int faction = harbour->SCR[0].param_int[1];
  // A negative faction has no seal, and no picture is loaded for it.
  Seal->Owner().SetActive(faction >= 0);
  if (faction >= 0) Seal->SetSprite(Assets::Load<Sprite>("seals/" + ToText(faction)));
  Name->SetText(V_Localization::GetTextLang(harbour->NAME));
  std::string detail = DetailOf(dealings);
  Detail->Owner().SetActive(!detail.empty());
  Detail->SetText(detail);
  tell(*Price, dealings.price, isBestToBuy);
  // A payment of zero or less becomes no value, which is shown as a dash.
  tell(*Pays, dealings.pays > 0 ? std::optional(dealings.pays) : std::nullopt, isBestToSell);
}

void HarbourLine::Button_GoTo() {
  Journal::singletone->ActivateHighlightComponentOnMap(Journal::FindHarbour(*harbour));
}
