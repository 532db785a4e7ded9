#include "tools/drive/ashore.h"

#include "engine/base/text.h"
#include "game/onfoot/explore_landing_totems.h"
#include "tools/drive/words.h"

void WantLanding(Words& words) {
  using enum ExploreLevelName;
  constexpr std::pair<std::string_view, ExploreLevelName> kinds[] = {
      {"TheSealOfDeath", TheSealOfDeath},     {"ThePirateCamp", ThePirateCamp},
      {"TheFieryPaths", TheFieryPaths},       {"TheValleyOfDeath", TheValleyOfDeath},
      {"SwordsAndPincers", SwordsAndPincers}, {"TheForsakenTown", TheForsakenTown},
      {"TheBesiegedTown", TheBesiegedTown},   {"TheSecretFort", TheSecretFort}};
  std::string wanted = words.Next("a kind of landing");
  ExploreLandingTotems::wantedKind = None;
  for (auto [name, kind] : kinds)
    if (wanted == name || wanted == ToText(static_cast<int>(kind))) ExploreLandingTotems::wantedKind = kind;
  if (ExploreLandingTotems::wantedKind == None) throw GameError("no kind of landing is called " + wanted);
  ExploreLandingTotems::wantedBackground = words.AtEnd() ? -1 : words.NextInt("what stands above the gate");
}
