#pragma once

#include <functional>

// Somebody's wall of offers: pages on which the player earns something. It waits there, in his own books,
// until it is spent for gold. Each request is answered once, in a later frame.
class Offerwall {
 public:
  using BalanceAnswer = std::function<void(int balance)>;
  using SpendAnswer = std::function<void(bool isSpent)>;

  virtual ~Offerwall() = default;

  // How much gold can still be earned there.
  virtual int Offers() const = 0;
  // Covers the game until the player leaves it.
  virtual void Show(std::function<void()> onClosed) = 0;
  virtual void AskForBalance(BalanceAnswer answer) = 0;
  // All of it or nothing.
  virtual void Spend(int amount, SpendAnswer answer) = 0;

  // Once a frame: gives the answers that have come.
  virtual void Poll() = 0;
};
