#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

// What a player does in a harbour and on his ship, from the first tap to the last. He sells shot and guns,
// and never a treasure that he was paid.
struct Deal {
  bool isInHarbour;
  std::initializer_list<std::string_view> taps;

  // As far as it can be made just now.
  void Make() const;
};

std::span<const Deal> Deals();
