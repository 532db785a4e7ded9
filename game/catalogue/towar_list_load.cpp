/*
 * Reads the goods catalogue into the component's list and aims the shared pointers to named goods
 * and crew ranks at its records. On creation the list is filled first, then published, and only
 * then does `singletone` lead to it. As the pointers lead into the list's own storage, they are
 * cleared when the component that published it goes, and on a fresh start.
 */
#include "game/catalogue/towar_list_load.h"

#include "engine/app/fresh_start.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/named_content.h"
#include "game/catalogue/start_order.h"
#include "game/core/common_utils.h"
#include "game/core/v_core.h"
#include "game/loc/v_load_text.h"

namespace {

using KOR_global::SlotType;
using L = TowarListLoad;

// Statics that go to the first goods of a kind, in the order of the catalogue.
struct Ranks {
  SlotType kind;
  List<const Tovar**> statics;
};
const Ranks ranks[] = {
    {SlotType::Team_Abordage,
     {&L::TEAM_rank_A1, &L::TEAM_rank_A2, &L::TEAM_rank_A3, &L::TEAM_rank_A4, &L::TEAM_rank_A5}},
    {SlotType::Team_Parus,
     {&L::TEAM_rank_P1, &L::TEAM_rank_P2, &L::TEAM_rank_P3, &L::TEAM_rank_P4, &L::TEAM_rank_P5}},
    {SlotType::Team_Canon,
     {&L::TEAM_rank_C1, &L::TEAM_rank_C2, &L::TEAM_rank_C3, &L::TEAM_rank_C4, &L::TEAM_rank_C5}},
    {SlotType::Team_wunded,
     {&L::TEAM_rank_Wund1, &L::TEAM_rank_Wund2, &L::TEAM_rank_Wund3, &L::TEAM_rank_Wund4,
      &L::TEAM_rank_Wund5}},
    {SlotType::Guns, {&L::FirstGunInList}},
};

// The list that the statics point into.
const List<Tovar>* published = nullptr;

void Publish(const List<Tovar>& tovars) {
  published = &tovars;
  for (const auto& [id, kind, pointer] : NamedContent::Published) {
    *pointer = nullptr;
    for (const Tovar& goods : tovars)
      if (goods._ID == id && goods._Type == kind) *pointer = &goods;
  }
  for (const auto& [kind, statics] : ranks) {
    // One walk serves all the ranks of a kind: each takes the next goods of it. With only two
    // gunners in the catalogue, C1 and C2 get them, while C3 to C5 meet the end and become null.
    auto next = tovars.begin();
    for (const Tovar** rank : statics) {
      while (next != tovars.end() && next->_Type != kind) ++next;
      *rank = next == tovars.end() ? nullptr : &*next++;
    }
  }
}

void Forget() {
  Publish({});
  // `Publish` has just noted the address of a temporary list, which is gone by now.
  published = nullptr;
}

const FreshStart fresh(Forget);
const ComponentClass<TowarListLoad> registered("TowarListLoad", StartOrder::Goods);

}  // namespace

const Tovar* FindTovar(const List<Tovar>& tovars, std::string_view id) {
  for (const Tovar& goods : tovars)
    if (goods._ID == id) return &goods;
  return nullptr;
}

List<Tovar> TowarListLoad::GetTovars() {
  V_Core::GetReplaceChar();
  return ItemsTable::Read(V_LoadText::LoadTextToArray(ItemsTable::Name, false));
}

const Tovar* TowarListLoad::Find(KOR_global::SlotType kind, int number) const {
  for (const Tovar& goods : Tovars)
    if (goods._Type == kind && goods._UnvrsalSysIndex == number) return &goods;
  return nullptr;
}

const Tovar* TowarListLoad::At(int position, KOR_global::SlotType kind) const {
  // The range test has to come first: -1 from `GetTypeByID` or -2 for piastres must not index the
  // list.
  bool isThere = position >= 0 && position < Tovars.Count() && Tovars[position]._Type == kind;
  return isThere ? &Tovars[position] : nullptr;
}

int TowarListLoad::GetTypeByID(std::string_view id) const {
  const Tovar* goods = FindTovar(Tovars, id);
  return goods ? goods->_SysIndex : -1;
}

const Tovar* TowarListLoad::TeamRank(SlotType kind, int rank) {
  // The rank is not tested here: 1 takes `statics[0]`, 5 takes `statics[4]`.
  for (const Ranks& one : ranks)
    if (one.kind == kind) return *one.statics[rank - 1];
  return nullptr;
}

float TowarListLoad::parseFloat(std::string_view text) { return CommonUtils::ParseFloat(text); }

TowarListLoad::~TowarListLoad() {
  // Another catalogue may have been published since, and then the pointers are no longer this
  // one's to clear.
  if (published == &Tovars) Forget();
}

void TowarListLoad::Fields(FieldList& f) { f.Shared("singletone", &singletone); }

void TowarListLoad::OnCreated() {
  Tovars = GetTovars();
  Publish(Tovars);
  singletone = this;
}
