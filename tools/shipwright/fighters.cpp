// Who fights on foot. One more is one more entry of the table.

#include "tools/shipwright/fighters.h"

#include "tools/shipwright/props.h"

namespace {

using namespace Wardrobe;

const Color linen{0.93f, 0.89f, 0.78f}, leather{0.30f, 0.18f, 0.11f}, brass{0.93f, 0.72f, 0.30f};
const Color denim{0.25f, 0.30f, 0.42f};
const Color tanned{0.82f, 0.55f, 0.36f};
const Color brown{0.22f, 0.13f, 0.09f};

struct Person {
  const char* name;
  std::vector<Piece> pieces;
};

const std::vector<Piece> sailor{
    Trunk(linen),   Arms(paint, tanned, tanned), Legs(denim),       Boots(leather), Head(tanned, brown),
    Stripes(paint), Belt(leather, brass),        Cap(paint, linen), Cutlass(),      Pistol()};

const Person people[] = {
    {"boarder-1", sailor},     {"boarder-2", sailor}, {"boarder-2b", sailor},     {"boarder-3", sailor},
    {"boarder-3b", sailor},    {"boarder-4", sailor}, {"boarder-4b", sailor},     {"boarder-5", sailor},
    {"boarder-5b", sailor},    {"zombie-1", sailor},  {"zombie-2", sailor},       {"zombie-3", sailor},
    {"zombie-4", sailor},      {"zombie-5", sailor},  {"zombie-captain", sailor}, {"skeleton", sailor},
    {"enemy-captain", sailor}, {"captain", sailor},   {"maren", sailor}};

void Build(Draft& model, const Person& person) {
  Fighter fighter(model);
  for (const Piece& piece : person.pieces) piece(fighter);
  // Arms leave the trunk's shade when they swing.
  fighter.wood.Shade(0.009f, [&](int bone) {
    for (const Fighter::Limbs& l : fighter.limbs)
      if (bone == l.arm.number || bone == l.forearm.number || bone == l.hand.number) return l.arm.number;
    return 0;
  });
}

std::vector<Prop> All() {
  std::vector<Prop> all;
  for (const Person& person : people)
    all.push_back(
        {std::string("people/fighters/") + person.name, [&person](Draft& model) { Build(model, person); }});
  return all;
}

const PropList props(All());

}  // namespace
