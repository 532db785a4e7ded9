/*
 * Turns the requests of a web shop into questions to PaymentServerApi, and the JSON that comes
 * back into the shop's plain structs. SignIn has to be answered first, since the token it keeps
 * goes into the questions after it. Answers that pass through Reader and cannot be read end in the
 * caller's failure function. Poll has to be called for both the server questions and the country
 * lookup.
 */
#include "game/store/partners/web_shop_client.h"

#include <algorithm>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "game/store/partners/payment_questions.h"
#include "game/store/partners/payment_record.h"

namespace {

WebShop::StoreItem ReadStoreItem(const Json& item) {
  return {.sku = PaymentRecord::Id(item, "sku"),
          .amount = PaymentRecord::Text(item, "amount"),
          .currency = PaymentRecord::Text(item, "currency")};
}

// Whoever has paid has one at least, be there no quantity, or 0.
long long QuantityOf(const Json& item) {
  const Json& quantity = item["quantity"];
  // A missing quantity, 0 and -2 all become 1, while 3 stays 3.
  return quantity.IsNull() ? 1 : std::max(quantity.AsLong(), 1LL);
}

WebShop::InventoryItem ReadOwnedItem(const Json& item) {
  return {.sku = PaymentRecord::Id(item, "sku"),
          .instance_id = PaymentRecord::Id(item, "instance_id"),
          .quantity = QuantityOf(item),
          .isConsumable = item["consumable"].AsBool()};
}

WebShop::Order ReadOrder(const Json& answer) {
  return {.order_id = answer["order_id"].AsInt(), .token = PaymentRecord::Id(answer, "token")};
}

WebShop::OrderStatus ReadOrderStatus(const Json& answer) {
  return {.status = PaymentRecord::Text(answer, "status"),
          .sku = PaymentRecord::Text(answer, "sku"),
          .amount = PaymentRecord::Text(answer, "amount"),
          .currency = PaymentRecord::Text(answer, "currency")};
}

// Hands on what `read` makes of an answer, or why it makes nothing.
template <class Read, class Answer>
PaymentServerApi::Answer Reader(Read read, Answer answer, WebShop::Failure failure) {
  // Captures by copy, because the answer comes when the caller's frame is long gone.
  return [=](const Json& record) {
    // Declared outside the try so that only reading is guarded. An error thrown by the caller's
    // own answer function is not taken for an unreadable record, and failure is not called after
    // answer.
    decltype(read(record)) result;
    try {
      result = read(record);
    } catch (const GameError& error) {
      return failure(error.what());
    }
    answer(result);
  };
}

}  // namespace

// The members are set up in the order the class declares them, so name and address are copied out
// of the settings before api takes these over. Declaring api first would leave them reading
// moved-from settings.
WebShopClient::WebShopClient(PaymentServerApi::Settings settings, List<std::string> countryLookups)
    : name(settings.name),
      address(settings.bases[0]),
      api(std::move(settings)),
      country(std::move(countryLookups)) {}

void WebShopClient::Poll() {
  country.Poll();
  api.Poll();
}

void WebShopClient::SignIn(std::function<void()> answer, Failure failure) {
  auto keep = [=, this](const std::string& given) {
    // Kept before the caller hears of it, so that a request made from within answer already
    // carries the token.
    token = given;
    answer();
  };
  auto read = [](const Json& record) { return PaymentRecord::Id(record, "token"); };
  api.Ask(WebShopQuestions::SignIn, {}, Reader(read, keep, failure), failure);
}

void WebShopClient::GetCatalog(const std::string& of, int limit, int offset,
                               std::function<void(const List<StoreItem>&, bool)> answer, Failure failure) {
  auto read = [=](const Json& record) {
    const Json& items = record["items"];
    // A full page means there may be more. With a limit of 50, 50 items ask for another page and
    // 49 end the list; if the list ends exactly at a full page, the next one is empty and ends it.
    // What counts is the number of items sent, not how many ReadEach returns.
    answer(PaymentRecord::ReadEach<StoreItem>(items.Items(), &ReadStoreItem), items.Count() == limit);
  };
  api.Ask(WebShopQuestions::Catalog,
          {{"token", token}, {"country", of}, {"limit", ToText(limit)}, {"offset", ToText(offset)}}, read,
          failure);
}

void WebShopClient::CreateOrder(const std::string& sku, std::function<void(const Order&)> answer,
                                Failure failure) {
  api.Ask(WebShopQuestions::NewOrder, {{"token", token}, {"sku", sku}}, Reader(&ReadOrder, answer, failure),
          failure);
}

void WebShopClient::OpenPage(const Order& order) {
  // The token alone picks the page, so an order needs no number to be opened.
  Application::OpenAddress(address + "/page/" + order.token);
}

void WebShopClient::GetOrderStatus(const Order& order, std::function<void(const OrderStatus&)> answer,
                                   Failure failure) {
  api.Ask(WebShopQuestions::OrderStatus, {{"token", token}, {"order_id", ToText(order.order_id)}},
          Reader(&ReadOrderStatus, answer, failure), failure);
}

void WebShopClient::GetInventory(int limit, int offset,
                                 std::function<void(const List<InventoryItem>&)> answer, Failure failure) {
  auto read = [=](const Json& record) {
    answer(PaymentRecord::ReadEach<InventoryItem>(record["items"].Items(), &ReadOwnedItem));
  };
  api.Ask(WebShopQuestions::Inventory,
          {{"token", token}, {"limit", ToText(limit)}, {"offset", ToText(offset)}}, read, failure);
}

void WebShopClient::Consume(const InventoryItem& item, std::function<void()> answer, Failure failure) {
  // The whole quantity of the item is used up at once, and the instance id says which purchase is
  // meant. The content of the reply is not looked at.
  api.Ask(
      WebShopQuestions::Consume,
      {{"token", token},
       {"sku", item.sku},
       {"quantity", ToText(item.quantity)},
       {"instance_id", item.instance_id}},
      [=](const Json&) { answer(); }, failure);
}
