#include "game/events/faction_standing.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/events/new_event.h"
#include "game/events/relation.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/known_harbours.h"
#include "game/town/town_detector.h"

static const ComponentClass<FactionStanding, UiPart> registered("FactionStanding");

void FactionStanding::Fields(FieldList& f) {
  f.Content("Seal", &FactionStanding::Seal);
  f.Content("Name", &FactionStanding::Name);
  f.Content("Word", &FactionStanding::Word);
  f.Content("Points", &FactionStanding::Points);
  f.Content("Bar", &FactionStanding::Bar);
  f.Content("Filling", &FactionStanding::Filling);
  f.Content("Harbours", &FactionStanding::Harbours).Optional();
}

static std::string WelcomeIn(int faction) {
  std::string names;
  for (const auto& harbour : KnownHarbours::Of(faction))
    names += (names.empty() ? "" : ", ") + V_Localization::GetTextLang(harbour->NAME);
  if (names.empty()) return V_Localization::GetTextLang("harbours_unknown");
  const char* verdict = TownDetector::IsOpenTo(faction) ? "harbours_open" : "harbours_closed";
  return FillPlaceholder(V_Localization::GetTextLang(verdict), 0, names);
}

void FactionStanding::Show(int faction) const {
  int points = SavesManager::Fractions().fractionToPlayer[faction];
  const Relation& relation = Relation::Of(points);
  Seal->SetSprite(Assets::Load<Sprite>("seals/" + ToText(faction)));
  Name->SetText(V_Localization::GetTextLang("fracName" + ToText(faction)));
  Word->SetText(V_Localization::GetTextLang(relation.name));
  Points->SetText((points > 0 ? "+" : "") + ToText(points));
  Word->color = Points->color = relation.Ink();
  Bar->SetValueSilently(static_cast<float>(points));
  Filling->color = relation.color;
  if (Harbours) Harbours->SetText(WelcomeIn(faction));
}
