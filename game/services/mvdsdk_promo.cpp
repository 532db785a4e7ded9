/*
 * Asks the promo server for news and turns its XML into items. Get only starts the request; the
 * caller waits for the answer and gives its text to Parse. Each element right below the root
 * becomes one item, whatever its tag.
 */
#include "game/services/mvdsdk_promo.h"

#include <pugixml.hpp>

#include "engine/base/log.h"
#include "game/services/mvdsdk_server_properties.h"
#include "game/services/services.h"

namespace {

// However deep it lies.
std::string InnerText(pugi::xml_node node) {
  // Visits all nodes below the given one, in document order. Elements have an empty value, so only
  // the texts add something; returning true keeps the walk going.
  struct : pugi::xml_tree_walker {
    std::string text;
    bool for_each(pugi::xml_node& below) override { return text += below.value(), true; }
  } reader;
  node.traverse(reader);
  return reader.text;
}

MVDSDK::Promo::Item ReadItem(const pugi::xml_node& node) {
  // pugixml gives an empty text for a missing attribute and an empty node for a missing child, so
  // an item without `id` or `resources` is still read. The text includes whatever stands inside
  // `resources`.
  MVDSDK::Promo::Item item{node.attribute("id").value(), InnerText(node), {}};
  for (const pugi::xml_node& resource : node.child("resources").children())
    item.resources.push_back({resource.attribute("url").value(), resource.attribute("res-id").value(),
                              resource.attribute("cache").value()});
  return item;
}

}  // namespace

Network::Answer MVDSDK::Promo::Get(const Data& data) {
  std::string address = Services::Address("promo");
  // Callers have to check for this null before they wait for an answer.
  if (address.empty()) return nullptr;
  std::string query = BuildPostBody({{"port", data.port},
                                     {"game_version", data.gameVer},
                                     {"prod", data.product},
                                     {"prov", data.provider},
                                     {"game_id", data.gameID},
                                     {"lang", data.lang},
                                     {"api_version", "1"},
                                     {"device_id", data.deviceID},
                                     {"user_id", data.userID}});
  // The fields travel in the address, behind the "?", though the request is a POST.
  return Network::Post(Services::Request(address + "?" + query));
}

List<MVDSDK::Promo::Item> MVDSDK::Promo::Parse(std::string_view xml) {
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  if (!result) EngineLog::Warning(std::string("The news cannot be read: ") + result.description());
  List<Item> items;
  if (!result) return items;
  // Comments and loose text between the items are nodes as well, and are passed over.
  for (const pugi::xml_node& node : document.document_element().children())
    if (node.type() == pugi::node_element) items.push_back(ReadItem(node));
  return items;
}
