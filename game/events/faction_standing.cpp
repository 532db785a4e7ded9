/*
 * Fills the panel for one faction from the player's points with it. Show reads the points once and
 * finds the Relation they fall in; the word, the ink, the bar's colour and the line about the next
 * word follow from that Relation, so they can't disagree. The bar's length and the signed number
 * come from the points themselves. Parts bound as optional are tested before use, while the others
 * must be there.
 */
#include "game/events/faction_standing.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/events/harbour_terms.h"
#include "game/events/known_harbours.h"
#include "game/events/new_event.h"
#include "game/events/relation.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"

static const ComponentClass<FactionStanding, UiPart> registered("FactionStanding");

void FactionStanding::Fields(FieldList& f) {
  f.Content("Seal", &FactionStanding::Seal).Optional();
  f.Content("Name", &FactionStanding::Name).Optional();
  f.Content("Word", &FactionStanding::Word);
  f.Content("Points", &FactionStanding::Points);
  f.Content("Filling", &FactionStanding::Filling);
  f.Content("NextWord", &FactionStanding::NextWord);
  f.Content("Harbours", &FactionStanding::Harbours).Optional();
}

namespace {

// There is room for two. Those on other seas are named only while he knows none on this one.
std::string WelcomeIn(int faction) {
  // Other seas are dropped before the list is cut to this length, or distant harbours could push
  // out near ones.
  constexpr int most = 2;
  auto harbours = KnownHarbours::Of(faction);
  auto isHere = [](const auto& harbour) { return KnownHarbours::IsOnThisSea(*harbour); };
  if (std::ranges::any_of(harbours, isHere)) std::erase_if(harbours, std::not_fn(isHere));
  if (harbours.Count() > most) harbours.resize(most);
  std::string names;
  for (const auto& harbour : harbours)
    Culture::device.AddToList(names, V_Localization::GetTextLang(harbour->NAME));
  if (names.empty()) return V_Localization::GetTextLang("harbours_unknown");
  const char* verdict = HarbourTerms::IsOpenTo(faction) ? "harbours_open" : "harbours_closed";
  return FillPlaceholder(V_Localization::GetTextLang(verdict), 0, names);
}

std::string Signed(int points) { return (points > 0 ? "+" : "") + ToText(points); }

// `below` is the bound at which the next relation starts, so looking it up gives the next word.
// Past 1000 there is none, and the line stays empty.
std::string WordAfter(const Relation& relation) {
  constexpr int best = 1000;
  if (relation.below > best) return {};
  std::string next = V_Localization::GetTextLang(Relation::Of(relation.below).name);
  return FillPlaceholder(FillPlaceholder(V_Localization::GetTextLang("regard_next"), 0, next), 1,
                         ToText(relation.below));
}

// The first favours count little, but are to be seen.
float ReachOf(int points) {
  // The root stretches small values: 10 points give 0.1 of the half bar, not 0.01, and -250 give
  // -0.5.
  constexpr float most = 1000;
  return std::copysign(std::sqrt(std::abs(static_cast<float>(points)) / most), static_cast<float>(points));
}

}  // namespace

void FactionStanding::Show(int faction) const {
  int points = SavesManager::Fractions().fractionToPlayer[faction];
  const Relation& relation = Relation::Of(points);
  if (Seal) Seal->SetSprite(Assets::Load<Sprite>("seals/" + ToText(faction)));
  if (Name) Name->SetText(V_Localization::GetTextLang("fracName" + ToText(faction)));
  Word->SetText(V_Localization::GetTextLang(relation.name));
  Points->SetText(Signed(points));
  Word->color = Points->color = relation.Ink();
  float end = 0.5f + ReachOf(points) / 2;
  // Anchors must run from left to right, so the middle is the right end for an enemy: -250 points
  // fill from 0.25 to 0.5, and 10 points from 0.5 to 0.55.
  Filling->Rectangle().SetAnchors({std::min(end, 0.5f), 0}, {std::max(end, 0.5f), 1});
  Filling->color = relation.color;
  NextWord->SetText(WordAfter(relation));
  if (Harbours) Harbours->SetText(WelcomeIn(faction));
}
