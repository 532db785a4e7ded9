// The content check's part for the shop: each pack has a card and its texts, and each card a pack.

#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/content/source.h"
#include "game/catalogue/table_mistakes.h"
#include "game/loc/text_tables.h"
#include "game/store/pack.h"

namespace {

void CheckPack(const Pack& pack, const Source& window, const TableMistakes::Keys& texts) {
  const char* table = TextTables::Names[0];
  std::string id = pack.id;
  TableMistakes::ExpectText(texts, table, id, id);
  if (pack.limit == Pack::Limit::Once && !pack.bought)
    Mistakes::Report("game/store/pack.cpp", "",
                     id + " is sold but once, and nothing notes that: it needs a `bought`");
  // It is shown on the card of the pack that it is cheaper than.
  if (pack.isForSales) return;
  TableMistakes::ExpectText(texts, table, id, id + "_desc");
  std::string card = pack.follows ? pack.follows : pack.id;
  if (!window.Root().select_node(("//*[@bundleID='" + card + "']").c_str()))
    Mistakes::Report(window.Place(window.Root()), "", id + " has no card: write one with bundleID=" + card);
}

const ContentCheck packs([] {
  // Content that is only a scene or two has no shop.
  Asset<Source> window = Source::OfTemplate("Shop/window");
  if (!window) return;
  for (const pugi::xpath_node& card : window->Root().select_nodes("//*[@bundleID]")) {
    std::string id = card.node().attribute("bundleID").value();
    if (!Pack::Find(id)) Mistakes::Report(window->Place(card.node()), "", "there is no pack " + id);
  }
  const TableMistakes::Keys texts = TableMistakes::TextKeys();
  for (const Pack& pack : Pack::All()) CheckPack(pack, *window, texts);
});

}  // namespace
