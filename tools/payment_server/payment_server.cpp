/*
 * Plays the shop's side of three ways to pay, for trying the game without real money. Answer sends
 * a request to a fixed text, to the payment page or to AnswerGame, which finds the way and the
 * question by path, checks signature and record, and calls the function that belongs to the
 * question. All of them work on the one PaymentBook, which is read anew at each request and saved
 * after a change. A refusal is thrown as a Refusal and becomes a record with an error. The mood
 * then spoils the finished answer, except for refusing, which comes first.
 */
#include "tools/payment_server/payment_server.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/base/date.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "game/loc/v_localization.h"
#include "game/services/local_server.h"
#include "game/store/pack.h"
#include "game/store/partners/payment_questions.h"
#include "tools/payment_server/payment_page.h"

namespace {

using Payment = PaymentBook::Payment;
using Mood = PaymentServer::Mood;

constexpr const char* Currency = "RUB";
// Lines tells this number to the game, and Check expects it back.
constexpr int ProviderId = 5;

// Whole roubles by the id of the pack. A pack that is missing here makes PriceOf throw a
// GameError, which is no Refusal and so is not turned into an answer: one pack without a price
// stops the whole list of the shop.
constexpr std::pair<const char*, int> prices[] = {
    {"bundle_starter_pack_2", 299},   {"bundle_old_salt", 499},         {"bundle_old_salt_2", 699},
    {"bundle_starter_pack", 149},     {"temporaryoffer1", 149},         {"temporaryoffer2", 299},
    {"temporaryoffer3", 449},         {"temporaryoffer4", 799},         {"regularoffer1", 199},
    {"regularoffer2", 449},           {"regularoffer3", 899},           {"regularoffer4", 1490},
    {"cash_bundle_100k", 99},         {"cash_bundle_300k", 249},        {"cash_bundle_500k", 379},
    {"cash_bundle_1m", 699},          {"cash_bundle_500k_sale30", 265}, {"cash_bundle_1m_sale30", 489},
    {"cash_bundle_500k_sale50", 189}, {"cash_bundle_1m_sale50", 349}};

// "149.00"
std::string Money(double roubles) {
  // Rounded once, in hundredths, so that both parts agree: 149 / 1.2 is 124.1666..., thus 12417
  // and "124.17". A rest below ten needs its zero: 12405 is "124.05", not "124.5".
  long long hundredths = std::llround(roubles * 100);
  std::string rest = ToText(hundredths % 100);
  return ToText(hundredths / 100) + "." + (rest.size() < 2 ? "0" : "") + rest;
}

// ---- the ways to pay

// Why a question is not answered.
struct Refusal {
  const char* text;
  int number;
};
constexpr Refusal NoSuchPage{"nobody knows this address", 1}, NoRecord{"the body is no such record", 2},
    WrongSignature{"the signature is wrong", 3}, WrongGame{"nobody knows this game", 4},
    NoSuchItem{"nobody sells this item", 5}, NoSuchPayment{"there is no such payment", 6},
    NotPaid{"this was not paid", 7}, TryLater{"the till is closed for a moment", 8};

// The path is what addresses of this way begin with, and the game number goes into the signature.
// The item is a pointer to a member, so that the same code can look packs up by itemId or by id.
struct Way {
  std::string_view name, path;
  int gameId;
  bool hasProvider;
  const char* Pack::*item;  // what it calls what it sells
};
constexpr Way ways[] = {{"payments", "/api/ymoney", 7, true, &Pack::itemId},
                        {"pay-form", "/api/yandex", 8, false, &Pack::itemId},
                        {"web-shop", "/api/shop", 9, false, &Pack::id}};

// One question while it is being answered. It holds references to the book and the record, so it
// must not outlive the call. The helpers count on Check having passed the record.
struct Question {
  const Way& way;
  PaymentBook& book;
  const Json& asked;
  std::string server;  // its own address

  const std::string& Text(const char* name) const { return asked[name].AsText(); }
  // Numbers come as text here, and what is no number counts as 0.
  int Number(const char* name) const { return ParseInt(Text(name)).value_or(0); }
  // In the web shop the device's word for itself is all that signing in gives.
  const std::string& User() const { return Text(asked.Find("token") ? "token" : "user_id"); }

  const Pack& Item(const char* name) const {
    auto pack = std::ranges::find(Pack::All(), std::string_view(Text(name)), way.item);
    if (pack == Pack::All().end()) throw NoSuchItem;
    return *pack;
  }
  bool IsOurs(const Payment& payment) const { return payment.way == way.name && payment.user == User(); }
  // A payment of another user or another way is refused just like one that does not exist.
  Payment& Find(const std::string& id) const {
    Payment* payment = book.Find(id);
    if (!payment || !IsOurs(*payment)) throw NoSuchPayment;
    return *payment;
  }
  // The item is looked up before anything is booked, so an unknown one leaves no payment behind.
  // The request_id is what lets a repeated question find its pending payment again.
  Payment& Begin(const char* item) const {
    return book.Begin({.way = std::string(way.name),
                       .user = User(),
                       .item = Item(item).*way.item,
                       .question = Text("request_id")});
  }
  // Pending payments are among these, so who wants only paid ones has to sift them.
  List<Payment> Owned() const {
    List<Payment> owned;
    for (const Payment& payment : book.payments)
      if (IsOurs(payment) && !payment.isConsumed && payment.status != "CANCELED") owned.push_back(payment);
    return owned;
  }
};

Json Record(std::initializer_list<Json::Member> members) {
  Json record = Json::NewRecord();
  for (const auto& [name, value] : members) record.Set(name, value);
  return record;
}

double PriceOf(const Pack& pack) {
  for (auto [id, roubles] : prices)
    if (std::string_view(id) == pack.id) return roubles;
  throw GameError(std::string("tools/payment_server has no price for ") + pack.id);
}

// The web shop books a pack's id, the other ways its itemId, so both are tried. The second search
// has to succeed, which rests on Question::Item having checked the item when the payment was
// begun.
const Pack& ItemOf(const Payment& payment) {
  const Pack* pack = Pack::Find(payment.item);
  return pack ? *pack : *Pack::FindItem(payment.item);
}

Json ListShopItems(const Question& question) {
  constexpr double tax = 1.2;
  Json items = Json::NewRecord();
  for (const Pack& pack : Pack::All()) {
    Json item = Record({{"name", V_Localization::GetTextLang(pack.id)},
                        {"description", V_Localization::GetTextLang(std::string(pack.id) + "_desc")},
                        {"price", Money(PriceOf(pack))}});
    // The price includes the tax, so it is divided out: 299 becomes "249.17".
    if (question.way.hasProvider) item.Set("no_tax_price", Money(PriceOf(pack) / tax));
    items.Set(pack.itemId, item);
  }
  return Record({{"items", items}});
}

Json BeginPayment(const Question& question) {
  const Payment& payment = question.Begin("item_id");
  // The address is the one under which Answer shows the page of this payment.
  return Record({{"payment_id", payment.id},
                 {"status", payment.status},
                 {"confirm_url", question.server + "/page/" + payment.id}});
}

Json TellStatus(const Question& question) {
  const Payment& payment = question.Find(question.Text("payment_id"));
  return Record({{"payment_id", payment.id},
                 {"status", payment.status},
                 {"item_id", payment.item},
                 {"consumed", payment.isConsumed},
                 {"created_utc", payment.created}});
}

Json ListPayments(const Question& question) {
  Json list = Json::NewList();
  for (const Payment& payment : question.Owned())
    list.Add(Record({{"payment_id", payment.id},
                     {"item_id", payment.item},
                     {"status", payment.status},
                     {"created_utc", payment.created}}));
  return Record({{"payments", list}});
}

Json Consume(const Question& question, const std::string& id) {
  Payment& payment = question.Find(id);
  // Neither a pending nor a canceled payment can be consumed. A second time is not refused and
  // changes nothing, so the game may ask again when it missed the answer.
  if (payment.status != "SUCCESS") throw NotPaid;
  payment.isConsumed = true;
  return Json::NewRecord();
}
Json ConsumePayment(const Question& question) { return Consume(question, question.Text("payment_id")); }

// ---- the web shop

Json SignIn(const Question& question) { return Record({{"token", question.User()}}); }

// What stands there, from the offset on, and no more than the limit.
template <class Items>
auto Page(const Question& question, const Items& items) {
  // Of 5 items, offset 3 and limit 10 give first 3, a limit cut to 5, and last 8 cut to 5: two
  // items. Cutting the limit before adding keeps the sum from overflowing, and negative numbers
  // become 0.
  int count = static_cast<int>(items.size()), first = std::clamp(question.Number("offset"), 0, count);
  int last = std::clamp(first + std::clamp(question.Number("limit"), 0, count), 0, count);
  return List<typename Items::value_type>(items.begin() + first, items.begin() + last);
}

Json ListCatalog(const Question& question) {
  Json list = Json::NewList();
  for (const Pack& pack : Page(question, Pack::All()))
    list.Add(Record({{"sku", pack.id}, {"amount", Money(PriceOf(pack))}, {"currency", Currency}}));
  return Record({{"items", list}});
}

// An order's number is its place in the book.
Json BeginOrder(const Question& question) {
  std::string id = question.Begin("sku").id;
  // The first payment in the book is order 1. Payments of the other ways count too, and since none
  // is ever taken out, a number keeps its meaning.
  auto payment = std::ranges::find(question.book.payments, id, &Payment::id);
  return Record(
      {{"order_id", static_cast<int>(payment - question.book.payments.begin()) + 1}, {"token", id}});
}

Json TellOrderStatus(const Question& question) {
  int number = question.Number("order_id");
  // Text that is no number has become 0 and is refused here as well. The payment is then sought
  // once more by its id, because Question::Find also checks whose it is.
  if (number < 1 || number > question.book.payments.Count()) throw NoSuchPayment;
  const Payment& payment = question.Find(question.book.payments[number - 1].id);
  // Consumed is asked first, for such a payment still has the status "SUCCESS".
  const char* status = payment.isConsumed             ? "done"
                       : payment.status == "SUCCESS"  ? "paid"
                       : payment.status == "CANCELED" ? "canceled"
                                                      : "new";
  return Record({{"status", status},
                 {"sku", payment.item},
                 {"amount", Money(PriceOf(ItemOf(payment)))},
                 {"currency", Currency}});
}

Json ListInventory(const Question& question) {
  List<Payment> paid = question.Owned();
  // Pending ones have to go before Page cuts, or offset and limit would count items that are not
  // shown.
  std::erase_if(paid, [](const Payment& payment) { return payment.status != "SUCCESS"; });
  Json list = Json::NewList();
  for (const Payment& payment : Page(question, paid))
    list.Add(Record({{"sku", payment.item},
                     {"instance_id", payment.id},
                     {"quantity", 1},
                     {"consumable", !ItemOf(payment).isForever}}));
  return Record({{"items", list}});
}

// By ours it opens after an hour of play. All else is as the game has it without a server.
std::string TellConstants() {
  RemoteAnswer constants = LocalServer::Constants(Clock::UtcNow());
  constants["xsolla_activation_time"] = "0";
  std::string answer;
  for (const auto& [key, value] : constants) {
    std::string record = key + ": " + value;
    // Each record follows its length in two bytes, the higher one first: 300 bytes are announced
    // by 1 and 44. A longer record than 65535 bytes would not fit.
    answer.append({static_cast<char>(record.size() >> 8), static_cast<char>(record.size())}).append(record);
  }
  return answer;
}

Json ConsumeItem(const Question& question) { return Consume(question, question.Text("instance_id")); }

// ---- what can be asked

struct Answered {
  const PaymentQuestion& question;
  Json (*answer)(const Question&);
};
constexpr Answered ofChannels[] = {{PaymentQuestions::ShopItems, &ListShopItems},
                                   {PaymentQuestions::NewPayment, &BeginPayment},
                                   {PaymentQuestions::Status, &TellStatus},
                                   {PaymentQuestions::Inventory, &ListPayments},
                                   {PaymentQuestions::Consume, &ConsumePayment}};
constexpr Answered ofShop[] = {
    {WebShopQuestions::SignIn, &SignIn},           {WebShopQuestions::Catalog, &ListCatalog},
    {WebShopQuestions::NewOrder, &BeginOrder},     {WebShopQuestions::OrderStatus, &TellOrderStatus},
    {WebShopQuestions::Inventory, &ListInventory}, {WebShopQuestions::Consume, &ConsumeItem}};

const Answered& FindQuestion(const Way& way, std::string_view path) {
  // The lists differ in length and so in type, and only as spans can they be the two sides of one
  // choice.
  std::span<const Answered> all = way.name == "web-shop" ? std::span<const Answered>(ofShop) : ofChannels;
  for (const Answered& known : all)
    if (known.question.path == path) return known;
  throw NoSuchPage;
}

const Way& FindWay(std::string_view path) {
  for (const Way& way : ways)
    if (path.starts_with(way.path)) return way;
  throw NoSuchPage;
}

// All members, in their order, and nothing else.
void Check(const Json& asked, const Way& way, const PaymentQuestion& question) {
  List<std::string> names = Split(question.members, ' ');
  // The members are listed for the way that has a provider. The others must not send one.
  if (!way.hasProvider) names.Remove("provider_id");
  if (asked.Count() != names.Count()) throw NoRecord;
  for (int i = 0; i < names.Count(); ++i) {
    const auto& [name, value] = asked.Members()[static_cast<size_t>(i)];
    // Only these two have to be JSON integers. All else has to be text, even an offset or an
    // order's number, which is why Question::Number parses.
    bool isNumber = name == "game_id" || name == "provider_id";
    if (name != names[i] || (isNumber ? value.GetKind() != Json::Kind::Int : !value.IsText())) throw NoRecord;
  }
  if (asked["game_id"].AsLong() != way.gameId) throw WrongGame;
  if (way.hasProvider && asked["provider_id"].AsLong() != ProviderId) throw WrongGame;
  // An empty user or token would be shared by all who send none, and an empty request_id would
  // make separate purchases look like one question.
  for (const char* name : {"user_id", "token", "request_id"})
    if (asked.Find(name) && asked[name].AsText().empty()) throw NoRecord;
}

Json Parse(const std::string& body) {
  try {
    return Json::Parse(body);
  } catch (const FormatError&) {
    // An empty value instead of an exception lets a broken body go the way of other mistakes, and
    // be refused with an answer.
    return {};
  }
}

// The text behind the first "://" up to the path, and the path itself, without what stands behind a "?".
std::pair<std::string, std::string> Divide(const std::string& address) {
  // "host/page/pay-5?x=1" gives "host" and "/page/pay-5". With a scheme the search starts behind
  // its "://", whose slashes would otherwise be taken for the path. An address without a path
  // gives an empty one.
  size_t scheme = address.find("://"), path = address.find('/', scheme == std::string::npos ? 0 : scheme + 3);
  path = std::min(path, address.size());
  return {address.substr(0, path), address.substr(path, address.find('?', path) - path)};
}

// Everything is listed twice, and in the web shop there are far too many of it.
void Multiply(Json& answer) {
  // Still within a 32-bit int, so the game can read the number and has to judge it.
  constexpr int tooMany = 2'000'000'000;
  for (const char* name : {"payments", "items"}) {
    // The channels' list of shop items is a record by itemId, not a list, and stays as it is.
    if (!answer[name].IsList()) continue;
    Json many = Json::NewList();
    for (Json item : answer[name].Items()) {
      if (item.Find("quantity")) item.Set("quantity", tooMany);
      many.Add(item);
      many.Add(item);
    }
    answer.Set(name, many);
  }
}

Json AnswerQuestion(const Question& question, const std::string& path, const NetworkRequest& request,
                    const std::string& salt) {
  const Answered& known = FindQuestion(question.way, path);
  // The signature is made from the body exactly as it came, not from the parsed record, and has to
  // match a whole header line. It is checked before the record, so a wrong one is refused as such
  // whatever the body says.
  std::string sign = "VD_SIGN: " + PaymentServerApi::GetSign(request.body, question.way.gameId, salt);
  if (std::ranges::find(request.headers, sign) == request.headers.end()) throw WrongSignature;
  Check(question.asked, question.way, known.question);
  return known.answer(question);
}

constexpr std::pair<std::string_view, Mood> moods[] = {{"honest", Mood::Honest},
                                                       {"silent", Mood::Silent},
                                                       {"refusing", Mood::Refusing},
                                                       {"half", Mood::Half},
                                                       {"others-id", Mood::OthersId},
                                                       {"repeating", Mood::Repeating},
                                                       {"wrong-quantity", Mood::WrongQuantity}};

}  // namespace

PaymentServer::Mood PaymentServer::MoodCalled(std::string_view name) {
  std::string all;
  for (auto [known, mood] : moods) {
    if (known == name) return mood;
    all.append(" ").append(known);
  }
  throw GameError("a server's mood is one of" + all);
}

std::string PaymentServer::Lines(const std::string& address, const std::string& way) const {
  auto chosen = std::ranges::find(ways, std::string_view(way), &Way::name);
  if (chosen == std::end(ways)) throw GameError("nobody can pay by " + way);
  // For "web-shop" this begins with its address and "web-shop-game 9". The query behind "/line/"
  // is cut off by Divide when the game asks, so Answer compares the bare path.
  std::string lines =
      way + " " + address + std::string(chosen->path) + "\n" + way + "-game " + ToText(chosen->gameId) + "\n";
  if (way == "web-shop") lines += "constants " + address + "/constants\n";
  if (chosen->hasProvider) lines += way + "-provider " + ToText(ProviderId) + "\n";
  return lines + "payments-salt " + book.Salt() + "\npayments-country " + address +
         "/line/?fields=countryCode\n";
}

NetworkReply PaymentServer::Answer(const NetworkRequest& request) {
  // Before anything is looked up, for it replaces the payments to which pointers would lead.
  book.Refresh();
  auto [server, path] = Divide(request.address);
  if (path == "/line/") return {.status = 200, .body = country};
  if (path == "/constants") return {.status = 200, .body = TellConstants()};
  constexpr std::string_view pages = "/page/";
  size_t page = path.find(pages);
  if (page == std::string::npos) return AnswerGame(server, path, request);
  Payment* payment = book.Find(std::string_view(path).substr(page + pages.size()));
  if (!payment) return {.status = 404, .body = PaymentPage::Unknown()};
  // The press is taken before the page is drawn, so the reply already shows the outcome. The mood
  // has no say over pages.
  PaymentPage::Take(*payment, request.body);
  book.Save();
  const Pack& pack = ItemOf(*payment);
  std::string name = V_Localization::GetTextLang(pack.id);
  return {.status = 200, .body = PaymentPage::Draw(*payment, name, Money(PriceOf(pack)))};
}

// Whatever is wrong is told with status 200, by a record of its own.
NetworkReply PaymentServer::AnswerGame(const std::string& server, const std::string& path,
                                       const NetworkRequest& request) {
  // Asked once, so that one answer keeps one mood from beginning to end.
  Mood now = mood();
  const Json asked = Parse(request.body);
  Json answer;
  try {
    if (now == Mood::Refusing) throw TryLater;
    const Way& way = FindWay(path);
    // The path goes on without the way's own part, as the questions know only the rest. A refusal
    // jumps over the save.
    answer = AnswerQuestion({way, book, asked, server}, path.substr(way.path.size()), request, book.Salt());
    book.Save();
  } catch (const Refusal& refusal) {
    answer = Record({{"error", refusal.text}, {"error_id", refusal.number}});
  }
  // The new question has been carried out all the same, and only its answer is replaced. As the
  // old answer is stored again, a repeating server stays with the first one it has for a path.
  if (auto last = told.find(path); last != told.end() && now == Mood::Repeating) answer = last->second;
  told[path] = answer;
  if (now == Mood::WrongQuantity) Multiply(answer);
  // Set after the answer was stored, so that a repeated one still carries the id of the question
  // at hand. Refusals get it too.
  answer.Set("request_id", now == Mood::OthersId ? Json("other") : asked["request_id"]);
  std::string body = answer.Print();
  // By now a payment may have been begun or consumed and saved: the game hears nothing of
  // something that did happen.
  if (now == Mood::Silent) return {.error = "no answer in time"};
  // Half of the bytes, so the JSON breaks off in the middle.
  if (now == Mood::Half) body.resize(body.size() / 2);
  return {.status = 200, .body = body};
}
