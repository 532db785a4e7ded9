#pragma once

#include <string>

#include "engine/base/list.h"

struct CMD;
struct Tovar;

// On what terms a harbour deals with the captain. Its script describes it by one step.
struct HarbourTerms {
  // What its prices are like, in percent.
  static int PricesOf(const CMD& town);
  // The same as a factor.
  static float OfferOf(const CMD& town) { return static_cast<float>(PricesOf(town)) * 0.01f; }
  // Whether it lets the captain in without a fee.
  static bool IsOpenTo(int faction);
  // What others ask for it, in words.
  static std::string Fee();
  // Today, to whoever comes there: first what only this town has, then what every town sells.
  static List<const Tovar*> SalesOf(const CMD& town);
  static bool Sells(const CMD& town, const Tovar& goods);
  // Some goods are sold everywhere, but only on these days of the year.
  static bool IsInSale(int currentMonth, int currentDay, const Tovar& t);
};
