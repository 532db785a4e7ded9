/*
 * Plays a store whose orders are lines of a text file. Requests are put in a queue with the number
 * of their frame, and Poll carries them out in a later one, so nobody is answered inside his own
 * call. A purchase opens a message with two buttons; Poll watches what became of it, and then
 * either writes an order and reports it, or reports that it was cancelled. An order's number names
 * its product, which lets Confirm and TakeBack work with the number alone.
 */
#include "game/store/test_store.h"

#include <algorithm>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/files.h"
#include "game/save/saves_manager.h"
#include "game/store/pack.h"
#include "game/ui/v_message.h"

namespace {

using Order = Store::Order;

// ---- its orders: a number and a product in each line

constexpr std::string_view Mark = "test-";

// By the moment: the profile keeps it, and may go to other devices.
std::string NewNumber(const std::string& product) {
  // At moment 1000 the product "gold" gets "test-1000-gold". If the profile has that number among
  // the processed ones, 1001 is tried next, for an order with a used number would pass for one
  // already handed over.
  for (long long moment = Clock::UtcNow().Ticks();; ++moment) {
    std::string number = std::string(Mark) + ToText(moment) + "-" + product;
    if (!SavesManager::Profile()->purchases.IsTransactionProcessed(number)) return number;
  }
}

// None for an order of another store.
const Pack* PackOfNumber(const std::string& number) {
  // Cuts at the last hyphen, so "test-1000-gold" gives "gold". This needs product names without a
  // hyphen. A product that Pack doesn't know gives none too.
  return number.starts_with(Mark) ? Pack::Find(std::string_view(number).substr(number.rfind('-') + 1))
                                  : nullptr;
}

// A missing file means no orders, and a line that hasn't exactly two words is skipped. What the
// file doesn't hold keeps its default: one piece, not paid, not for ever.
List<Order> ReadOrders() {
  List<Order> orders;
  if (!Files::Exists(TestStore::OrdersPath())) return orders;
  for (const std::string& line : SplitLines(Files::Read(TestStore::OrdersPath())))
    if (List<std::string> words = Split(line, ' '); words.Count() == 2)
      orders.push_back({words[0], words[1]});
  return orders;
}

void WriteOrders(const List<Order>& orders) {
  std::string text;
  for (const Order& order : orders) text += order.number + " " + order.product + "\n";
  Files::Replace(TestStore::OrdersPath(), text);
}

// False when the disk has refused it.
template <class Work>
bool Try(Work work) {
  // Only errors of the disk are caught; others go on to the caller.
  try {
    work();
    return true;
  } catch (const IoError& error) {
    EngineLog::Warning(std::string("The test store: ") + error.what());
    return false;
  }
}

}  // namespace

bool TestStore::IsGift(const Order& order) { return order.number.starts_with(Mark); }

std::string TestStore::OrdersPath() { return Application::DataFolder() + "test-store.txt"; }

void TestStore::AnswerLater(std::function<void()> answer) {
  answers.push_back({Time::FrameCount(), std::move(answer)});
}

const Store::Product* TestStore::Find(const std::string&) const {
  // One product serves for all names. It is static, so the pointer stays valid after the call.
  static const Product any{.price = "store_test"};
  return &any;
}

void TestStore::AskForOrders(OrdersAnswer answer) {
  AnswerLater([=] {
    List<Order> orders;
    // If reading fails the list is empty, and the answer is still given, as each request must have
    // one.
    Try([&] { orders = ReadOrders(); });
    answer(orders);
  });
}

void TestStore::Confirm(const Order& order) {
  // Stores passes on the orders of other stores as well.
  if (!PackOfNumber(order.number)) return;
  // The order is copied, since the caller's own may be gone by the next frame. The file is read
  // again then, so lines added meanwhile are kept.
  AnswerLater([=] {
    Try([&] {
      List<Order> orders = ReadOrders();
      std::erase_if(orders, [&](const Order& other) { return other.number == order.number; });
      WriteOrders(orders);
    });
  });
}

// ---- its page

void TestStore::Buy(const std::string& product, BuyAnswer answer) {
  AnswerLater([=, this] { OpenPage(product, answer); });
}

void TestStore::OpenPage(const std::string& product, BuyAnswer answer) {
  page = std::make_shared<Page>(product, std::move(answer));
  auto button = [&](bool takes) {
    // Each button holds a share of the page. AnswerPage tells by these shares whether the message
    // is still there.
    return V_delegate(V_Message::singletone, [page = page, takes] { page->isTaken = takes; });
  };
  V_Message::ShowMessage("store_test_page", "store_test_take", "store_test_leave", button(true),
                         button(false))
      .Entitle(product)
      .BeginOnSecond();
}

void TestStore::Sell(const std::string& product, const BuyAnswer& answer) {
  Order order{NewNumber(product), product};
  // The line is written before anybody hears of the sale. If the disk refuses, the purchase has
  // failed and nothing is given.
  bool isSold = Try([&] {
    List<Order> orders = ReadOrders();
    orders.push_back(order);
    WriteOrders(orders);
  });
  isSold ? answer(Outcome::Bought, order) : answer(Outcome::Failed, {});
}

void TestStore::Poll() {
  // Stops at the first request of this frame. So a request that is made by an answer waits for the
  // next frame, and the loop ends.
  while (!answers.empty() && answers.front().askedIn != Time::FrameCount()) {
    auto give = std::move(answers.front().give);
    // Taken out before it is called, because the call may add to the queue.
    answers.pop_front();
    give();
  }
  AnswerPage();
}

void TestStore::AnswerPage() {
  // A single share left means that both buttons are gone: the message was closed, perhaps without
  // a choice.
  bool isClosed = page && page.use_count() == 1;
  if (!isClosed && !(page && page->isTaken)) return;
  // Emptied first, so that one page is answered only once.
  auto asked = std::exchange(page, nullptr);
  if (asked->isTaken.value_or(false)) return Sell(asked->product, asked->answer);
  asked->answer(Outcome::Cancelled, {});
}

// ---- the end of a game

void TestStore::OnResetProgress() {
  Try([] { Files::Delete(OrdersPath()); });
  // An open page counts as left, and the next Poll answers that it was cancelled.
  if (page) page->isTaken = false;
}

// Gifts that wait are dropped even if there is no list of processed numbers.
void TestStore::TakeBack(SaveDataPurchases& record) {
  std::erase_if(record.pendingGoods, [](const PendingGood& goods) { return goods.isGift; });
  if (!record.processedTransactions) return;
  // While it picks the numbers to remove, it also resets what their packs had set in the record.
  // Numbers of other stores, and of packs that are no longer known, stay.
  std::erase_if(*record.processedTransactions, [&](const std::string& number) {
    const Pack* pack = PackOfNumber(number);
    if (!pack) return false;
    if (pack->bought) record.*pack->bought = 0;
    if (pack->category == ECategory::Cash) record.wasGoldPurchased = false;
    if (pack->isWeekly) record.oldSaltWeeklyCount = 0;
    return true;
  });
}
