/*
 * Keeps the books on toasts as marks among the processed transactions of the save: one when the
 * captain has drunk to an author, another when he has been paid for it. No balance is stored; it
 * is counted afresh from the authors who have the first mark and not the second. Show(),
 * AskForBalance() and Spend() only queue their work, and Poll() does it later, so nobody is
 * answered inside his own call.
 */
#include "game/shop/free/free_work_wall.h"

#include <algorithm>
#include <utility>

#include "engine/interface/by_press.h"
#include "engine/scene/world.h"
#include "game/core/save_game.h"
#include "game/save/saves_manager.h"
#include "game/shop/free/free_work_window.h"

namespace {

// In the record, in front of an author's name.
const std::string Drunk = "toast-", PaidFor = "toast-paid-";

SaveDataPurchases& Record() { return SavesManager::Profile()->purchases; }

Ref<FreeWorkWindow> Pages() { return World::First<FreeWorkWindow>(Among::All); }

// Of those to whom he has drunk.
List<std::string> NotPaidYet() {
  List<std::string> authors = Pages()->Authors();
  std::erase_if(authors, [](const std::string& author) {
    return !FreeWorkWall::HasDrunkTo(author) || FreeWorkWall::IsPaidFor(author);
  });
  return authors;
}

int Balance() { return FreeWorkWall::GoldForToast * NotPaidYet().Count(); }

}  // namespace

bool FreeWorkWall::HasDrunkTo(const std::string& author) {
  return Record().IsTransactionProcessed(Drunk + author);
}

void FreeWorkWall::DrinkTo(const std::string& author) {
  Record().SetTransactionProcessed(Drunk + author);
  SaveGame();
}

bool FreeWorkWall::IsPaidFor(const std::string& author) {
  return Record().IsTransactionProcessed(PaidFor + author);
}

void FreeWorkWall::Forget(SaveDataPurchases& record) {
  if (!record.processedTransactions) return;
  // The mark for a payment begins with the same letters as the one for a toast, so this one test
  // removes both.
  std::erase_if(*record.processedTransactions,
                [](const std::string& number) { return number.starts_with(Drunk); });
}

int FreeWorkWall::Offers() const {
  return GoldForToast * static_cast<int>(std::ranges::count_if(Pages()->Authors(), std::not_fn(HasDrunkTo)));
}

void FreeWorkWall::Show(std::function<void()> onClosed) {
  answers.push_back([=] {
    ByPress byPress;  // a moment ago
    Pages()->Open(onClosed);
  });
}

void FreeWorkWall::AskForBalance(BalanceAnswer answer) {
  answers.push_back([=] { answer(Balance()); });
}

void FreeWorkWall::Spend(int amount, SpendAnswer answer) {
  answers.push_back([=] {
    // The amount has to match the whole balance. Whoever asks for 200 after a second toast has
    // made it 400 gets false, and nothing is marked.
    bool isThere = amount > 0 && amount == Balance();
    if (isThere)
      for (const std::string& author : NotPaidYet()) Record().SetTransactionProcessed(PaidFor + author);
    answer(isThere);
  });
}

void FreeWorkWall::Poll() {
  // The list is emptied before the answers run, since an answer may queue another request. That
  // one goes into the new list and waits for the next Poll(), and the loop's own list does not
  // change under it.
  for (const auto& give : std::exchange(answers, {})) give();
}
