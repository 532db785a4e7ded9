/*
 * Keeps the payments and the salt of a payment server in memory and, if it has a path, in a JSON
 * file. Refresh replaces what is in memory by what the file holds, and Save writes everything
 * back, so a change has to be saved before the next Refresh or it is lost. Find and Begin hand out
 * places inside the list and save nothing themselves.
 */
#include "tools/payment_server/payment_book.h"

#include <algorithm>

#include "engine/base/date.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"

namespace {

constinit Random salts("salts");

using Payment = PaymentBook::Payment;
// Refresh and Save both go through this list, so a new text member needs only a line here to be
// read and written. The one flag is handled apart, as it is no text.
constexpr std::pair<const char*, std::string Payment::*> texts[] = {
    {"id", &Payment::id},           {"way", &Payment::way},       {"user", &Payment::user},
    {"item", &Payment::item},       {"status", &Payment::status}, {"question", &Payment::question},
    {"created", &Payment::created},
};

std::string NewSalt() {
  constexpr std::string_view signs = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  std::string salt(38, ' ');
  for (char& sign : salt) sign = signs[static_cast<size_t>(salts.Range(0, int{signs.size()}))];
  return salt;
}

}  // namespace

// The new salt holds only if there is no file yet, as Refresh puts the kept one in its place.
// Saving at once makes a first salt last, so that lines already copied into services.txt stay good
// at the next start.
PaymentBook::PaymentBook(std::string path) : file(std::move(path)), salt(NewSalt()) {
  Refresh();
  Save();
}

void PaymentBook::Refresh() {
  if (file.empty() || !Files::Exists(file)) return;
  const Json kept = Json::Parse(Files::Read(file));
  salt = kept["salt"].AsText();
  payments.clear();
  for (const Json& record : kept["payments"].Items()) {
    Payment& payment = payments.emplace_back();
    for (auto [name, text] : texts) payment.*text = record[name].AsText();
    payment.isConsumed = record["consumed"].AsBool();
  }
}

void PaymentBook::Save() const {
  if (file.empty()) return;
  Json kept = Json::NewRecord(), list = Json::NewList();
  for (const Payment& payment : payments) {
    Json record = Json::NewRecord();
    for (auto [name, text] : texts) record.Set(name, payment.*text);
    record.Set("consumed", payment.isConsumed);
    list.Add(record);
  }
  kept.Set("salt", salt);
  kept.Set("payments", list);
  Files::Replace(file, kept.Print());
}

// The pointer must not be used after a Refresh, which empties the list.
PaymentBook::Payment* PaymentBook::Find(std::string_view id) {
  auto found = std::ranges::find(payments, id, &Payment::id);
  return found == payments.end() ? nullptr : &*found;
}

PaymentBook::Payment& PaymentBook::Begin(const Payment& wanted) {
  auto isSame = [&](const Payment& known) {
    return known.status == "PENDING" && known.question == wanted.question && known.way == wanted.way &&
           known.user == wanted.user && known.item == wanted.item;
  };
  if (auto known = std::ranges::find_if(payments, isSame); known != payments.end()) return *known;
  // By the moment, for games remember what they have been given, even when this book is lost.
  long long moment = Clock::UtcNow().Ticks();
  while (Find("pay-" + ToText(moment))) ++moment;
  Payment& payment = payments.emplace_back(wanted);
  payment.id = "pay-" + ToText(moment);
  payment.status = "PENDING";
  payment.created = Clock::UtcNow().Print("yyyy-MM-dd HH:mm:ss");
  return payment;
}
