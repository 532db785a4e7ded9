/*
 * Keeps the paid orders in memory and in a text file, and shares them through the saved games.
 * Known reads the file at first use, and tries again later if that failed. Add writes the file
 * before it changes the list in memory, so a refused write leaves the old list in force. Join
 * sends each order as a note of its own, and TakeFromOthers puts what comes back through Add.
 */
#include "game/store/paid_orders.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/digest.h"
#include "engine/data/files.h"
#include "game/services/games_service.h"
#include "game/services/saved_games.h"
#include "game/store/purchaser.h"

namespace {

using Order = Store::Order;

std::optional<List<Order>> known;  // once the disk has told them
bool isJoined = false;             // the other devices have them all

const FreshStart fresh([] {
  known.reset();
  isJoined = false;
});

std::string Path() { return Application::DataFolder() + PaidOrders::File; }

// ---- a line for each: its number, what was bought, and how often

std::string LineOf(const Order& order) {
  return order.number + " " + order.product + " " + ToText(order.count) + "\n";
}

// A last line without an end was cut off.
List<Order> ReadLines(const std::string& text) {
  constexpr int most = 50;  // more of one thing is a mistake
  List<Order> orders;
  // Without any line end, rfind gives npos, which plus 1 is 0, so nothing is read. Of two lines
  // with the second cut short, the first remains.
  for (const std::string& line : SplitLines(text.substr(0, text.rfind('\n') + 1))) {
    List<std::string> words = Split(line, ' ');
    std::optional<int> count = words.Count() == 3 ? ParseInt(words[2]) : std::nullopt;
    if (count && *count >= 1 && *count <= most)
      orders.push_back(
          {.number = words[0], .product = words[1], .count = *count, .isPaid = true, .isForever = true});
  }
  return orders;
}

List<Order> ReadFile() { return Files::Exists(Path()) ? ReadLines(Files::Read(Path())) : List<Order>(); }

void WriteFile(const List<Order>& orders) {
  std::string text;
  for (const Order& order : orders) text += LineOf(order);
  Files::Replace(Path(), text);
  Files::FlushFolder(Application::DataFolder());
}

// None when the disk refuses.
const List<Order>* Known() {
  try {
    if (!known) known = ReadFile();
    return &*known;
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
    return nullptr;
  }
}

bool Contains(const List<Order>& orders, const Order& order) {
  return std::ranges::find(orders, order.number, &Order::number) != orders.end();
}

void TakeFromOthers(SavedGames::Status status, const SavedGames::Notes& notes) {
  List<Order> orders;
  for (const auto& [name, text] : notes)
    for (const Order& order : ReadLines(text)) orders.push_back(order);
  // Add clears isJoined when it saves something new, and this assignment then sets it again. After
  // a failure it stays false, so Join may try once more.
  isJoined = status == SavedGames::Status::Success && PaidOrders::Add(orders);
  if (isJoined && Purchaser::Instance) Purchaser::Instance->CheckPurchases();
}

}  // namespace

List<Store::Order> PaidOrders::All() {
  const List<Order>* all = Known();
  return all ? *all : List<Order>();
}

bool PaidOrders::Has(const Store::Order& order) {
  const List<Order>* all = Known();
  return all && Contains(*all, order);
}

bool PaidOrders::Add(const List<Store::Order>& orders) {
  if (!Known()) return false;
  List<Order> all = *known;
  for (Order order : orders) {
    // Looks in the growing copy, so an order that comes twice in one call is added once.
    if (!order.isPaid || Contains(all, order)) continue;
    order.isForever = true;
    all.push_back(order);
  }
  // Nothing new came, so the file is left alone and a finished join still stands.
  if (all.size() == known->size()) return true;
  try {
    WriteFile(all);
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
    return false;
  }
  known = all;
  isJoined = false;
  return true;
}

void PaidOrders::Join() {
  if (isJoined || !GamesService::isSignedIn || !Known()) return;
  // Set before the answer is there, to keep further calls from starting a second join meanwhile.
  isJoined = true;
  SavedGames::Notes notes;
  // Stores choose the numbers, and no file may be called like some.
  for (const Order& order : *known) notes[Sha256(order.number)] = LineOf(order);
  GamesService::singletone->savedGames->JoinNotes("paid", notes, TakeFromOthers);
}
