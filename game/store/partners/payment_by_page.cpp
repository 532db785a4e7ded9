/*
 * Carries a payment from the first question to its end, while the player pays in the browser. Pay
 * either begins a new payment or takes up one whose page is remembered; then the page is opened
 * and the status asked again and again until it is decided or the looks run out. Each step is a
 * callback of the question before, driven by Poll, and carries its own Call. Comparing that with
 * `paying` tells whether a later Pay has replaced it. The remembered pages outlive the call, and
 * each inventory helps to clear them.
 */
#include "game/store/partners/payment_by_page.h"

#include <algorithm>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/services/services.h"
#include "game/store/partners/payment_questions.h"
#include "game/store/partners/payment_record.h"

namespace {

// 30 looks with 2 seconds before each make a wait of about a minute, plus the time that the
// answers take.
constexpr int SHOP_ITEMS_MAX_ATTEMPTS = 3, MAX_STATUS_CHECK_ATTEMPTS = 30;
constexpr double StatusDelay = 2;  // seconds
constexpr const char* Pending = "PENDING";
constexpr const char* Success = "SUCCESS";

// Does not throw where the status is no text, unlike PaymentRecord::Text: the empty result counts
// as undecided in IsOver.
std::string StatusOf(const Json& answer) {
  const Json& status = answer["status"];
  return status.IsText() ? status.AsText() : "";
}
// It was paid or refused. Whoever tells no status has not said so.
bool IsOver(const std::string& status) {
  // "SUCCESS" is over; "" and whatever has "PENDING" in it are not, and then the page stays
  // remembered.
  return !status.empty() && status.find(Pending) == std::string::npos;
}

PaymentChannel::InventoryItem ReadInventoryItem(const Json& item) {
  return {.payment_id = PaymentRecord::Id(item, "payment_id"),
          .item_id = PaymentRecord::Id(item, "item_id"),
          .status = PaymentRecord::Text(item, "status"),
          .created_utc = PaymentRecord::Text(item, "created_utc")};
}

// Each member is called like the item that it tells of.
PaymentChannel::ShopItem ReadShopItem(const Json::Member& member) {
  const auto& [id, item] = member;
  // ReadEach catches this and leaves out the one item, so the rest can still be sold.
  if (!PaymentRecord::IsId(id)) throw FormatError("an item has no name");
  return {.item_id = id,
          .name = PaymentRecord::Text(item, "name"),
          .description = PaymentRecord::Text(item, "description"),
          .price = PaymentRecord::Text(item, "price"),
          .no_tax_price = PaymentRecord::Text(item, "no_tax_price")};
}

}  // namespace

// `name` is declared before `api` and so gets its copy before the settings are moved away. `pages`
// comes later still and can be built from it.
PaymentByPage::PaymentByPage(PaymentServerApi::Settings settings, List<std::string> countryLookups)
    : name(settings.name), api(std::move(settings)), country(std::move(countryLookups)), pages(name) {}

void PaymentByPage::Poll() {
  country.Poll();
  api.Poll();
}

// ---- what is sold, and what was paid

void PaymentByPage::GetShopItems(const std::string& currency,
                                 std::function<void(const List<ShopItem>&)> answer, Failure failure) {
  auto read = [=](const Json& record) {
    answer(PaymentRecord::ReadEach<ShopItem>(record["items"].Members(), &ReadShopItem));
  };
  api.Ask(PaymentQuestions::ShopItems, {{"lang", Language()}, {"currency", currency}}, read, failure, 0,
          SHOP_ITEMS_MAX_ATTEMPTS);
}

void PaymentByPage::GetInventory(std::function<void(const List<InventoryItem>&)> answer, Failure failure) {
  auto read = [=, this](const Json& record) {
    auto items = PaymentRecord::ReadEach<InventoryItem>(record["payments"].Items(), &ReadInventoryItem);
    // Comes before the answer, so that whoever hears it finds IsOpen already in step with these
    // items.
    LookAfterOpenPages(items);
    answer(items);
  };
  api.Ask(PaymentQuestions::Inventory, {}, read, failure);
}

void PaymentByPage::ConsumeItem(const std::string& paymentId, std::function<void()> answer, Failure failure) {
  api.Ask(
      PaymentQuestions::Consume, {{"payment_id", paymentId}}, [=](const Json&) { answer(); }, failure);
}

// ---- paying

void PaymentByPage::Pay(const Purchase& purchase, std::function<void()> answer, PaymentFailure failure) {
  // Replacing `paying` is what silences an earlier call: its callbacks still come, but find that
  // their Call is no longer this one.
  paying = std::make_shared<Paying>(purchase, std::move(answer), std::move(failure));
  const OpenPages::Page* page = pages.Find(purchase.itemId);
  if (!page) return NewPayment(paying);
  paying->paymentId = page->payment;
  paying->isOld = true;
  // The server is asked at once how the old payment stands. If it is paid, the call is answered
  // without a page; if refused, a new payment begins; if pending or unknown, its page is shown
  // again.
  CheckPaymentStatus(paying, 0);
}

void PaymentByPage::NewPayment(const Call& call) {
  const Purchase& purchase = call->purchase;
  call->isOld = false;
  PaymentServerApi::Values values = {{"lang", Language()},
                                     {"currency", purchase.currency},
                                     {"user_email", purchase.email},
                                     {"item_id", purchase.itemId}};
  // The lambdas hold a copy of the shared pointer, so the Call lives until they have run, even
  // when `paying` has moved on.
  api.Ask(
      PaymentQuestions::NewPayment, values, [=, this](const Json& answer) { TakePayment(call, answer); },
      [=, this](const std::string& why) { Fail(call, why); });
}

void PaymentByPage::TakePayment(const Call& call, const Json& answer) {
  // The player has gone on to buy something else, and never sees this page.
  if (call != paying) return;
  std::string page, status;
  // Records that cannot be read end the call here; a FormatError must not get out into Poll.
  try {
    call->paymentId = PaymentRecord::Id(answer, "payment_id");
    page = PaymentRecord::Text(answer, "confirm_url");
    status = PaymentRecord::Text(answer, "status");
  } catch (const FormatError& error) {
    return Fail(call, error.what());
  }
  bool isPaid = status == Success, isPending = status == Pending && !page.empty();
  if (!isPaid && !isPending) return Fail(call, StatusText(status));
  // Has to come before ShowPage, which looks the address up in `pages`. A payment that is paid at
  // once is added too, and is forgotten when the status check confirms it.
  pages.Add(call->purchase.itemId, call->paymentId, page);
  isPending ? ShowPage(call) : CheckPaymentStatus(call, StatusDelay);
}

void PaymentByPage::ShowPage(const Call& call) {
  // From here on it counts as a call whose page is open: IsPageComing turns false, and the looks
  // are counted.
  bool wasSeen = std::exchange(call->isOld, false);
  const OpenPages::Page* page = pages.Find(call->purchase.itemId);
  // The desktop would open files and programs too.
  bool isSafe = page && Services::IsSafe(page->address);
  if (isSafe && Application::OpenAddress(page->address)) return CheckPaymentStatus(call, StatusDelay);
  // Nobody pays on a page that he has never seen.
  if (!isSafe || !wasSeen) pages.Forget(call->paymentId);
  Fail(call, isSafe ? "The page cannot be opened" : "The page's address is not safe");
}

void PaymentByPage::CheckPaymentStatus(const Call& call, double delay) {
  auto read = [=, this](const Json& answer) { TakeStatus(call, StatusOf(answer)); };
  auto fail = [=, this](const std::string& why) {
    // The page itself tells how it stands.
    call == paying && call->isOld ? ShowPage(call) : Fail(call, why);
  };
  api.Ask(PaymentQuestions::Status, {{"payment_id", call->paymentId}}, read, fail, delay);
}

void PaymentByPage::TakeStatus(const Call& call, const std::string& status) {
  // Stands before the check for a replaced call, because a decided payment has to leave `pages`
  // even when nobody waits for it any more.
  if (IsOver(status)) pages.Forget(call->paymentId);
  if (call != paying) return;
  // `paying` is emptied before the answer is called, so the answer may start another Pay. The
  // exchanged pointer keeps the Call alive meanwhile.
  if (status == Success) return std::exchange(paying, nullptr)->answer();
  // It was refused before the player wanted it once more.
  if (IsOver(status) && call->isOld) return NewPayment(call);
  // Stricter than IsOver: an empty status, or a longer one with "PENDING" in it, fails the call
  // but leaves the page open.
  if (status != Pending) return Fail(call, StatusText(status));
  EngineLog::Message(StatusText(status));
  if (call->isOld) return ShowPage(call);
  // The check of an old payment has returned above and is not counted, so the 30 looks begin when
  // its page is shown.
  if (++call->looks == MAX_STATUS_CHECK_ATTEMPTS) return Fail(call, StatusText(status));
  CheckPaymentStatus(call, StatusDelay);
}

std::string PaymentByPage::StatusText(const std::string& status) const {
  return name + " payment status:" + status;
}

void PaymentByPage::Fail(const Call& call, const std::string& why) {
  if (call != paying) return;
  // `call` must not be a reference to `paying` itself, or it would be empty on the next line. This
  // holds because Fail is reached only from callbacks, which have their own copy.
  paying = nullptr;
  call->failure(why, call->paymentId);
}

// ---- what is still open

// Somebody may have refused or paid long after the game has stopped to wait for it.
void PaymentByPage::LookAfterOpenPages(const List<InventoryItem>& told) {
  // All() gives a copy, so Forget may take pages away during the loop. A page listed as "SUCCESS"
  // is forgotten, one listed as "PENDING" stays, and one that is not listed is asked about, unless
  // the present call does so already.
  for (const auto& [itemId, page] : pages.All()) {
    auto item = std::ranges::find(told, page.payment, &InventoryItem::payment_id);
    if (item != told.end() && IsOver(item->status)) pages.Forget(page.payment);
    if (item != told.end() || (paying && paying->paymentId == page.payment)) continue;
    auto read = [this, id = page.payment](const Json& answer) {
      if (IsOver(StatusOf(answer))) pages.Forget(id);
    };
    // A failure is ignored: the page stays, and the next inventory asks again.
    api.Ask(PaymentQuestions::Status, {{"payment_id", page.payment}}, read, [](const std::string&) {});
  }
}
