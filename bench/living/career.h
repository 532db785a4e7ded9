#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "bench/living/chart_captain.h"
#include "engine/base/list.h"

struct CMD;
struct Tovar;

// On what a captain wants to live.
struct WayOfLife {
  const char* name;
  bool trades, fights;
  bool serves;  // does what scripts want of him
  bool boards = false;
  float leisure = 1;   // a newcomer takes more time than he needs
  bool reads = false;  // every handbill, and always for the shop's free gold
};

// One captain's play: he does the nearest of all that fits his living, and stays on one sea. On the first one
// he begins anew; to the others he comes with what a captain has by then.
class Career {
 public:
  Career(const WayOfLife& living, int sea, int seed);
  void DoNextThing();

  ChartCaptain captain;
  std::map<std::string, float> ships;    // when he has bought each of them
  std::map<std::string, float> timeFor;  // by the title of the script, in seconds

 private:
  using Script = std::shared_ptr<NewEvent>;
  struct Aim {
    Vec2 place;
    std::function<void()> act;
    std::string title;  // of the script that wants it
  };

  void ReadHandbill();
  void AddErrands(List<Aim>& aims);
  void AddHarbours(List<Aim>& aims);
  void AddShipyards(List<Aim>& aims);
  void AddBestVoyage(List<Aim>& aims);
  bool HasReasonToCall(const Script& harbour) const;

  // What he does in a harbour.
  void Call(const Script& harbour);
  void Deal(const std::string& source, const std::function<void()>& deal);
  void SellWares(bool isMarket);
  void Mend();
  void SellPrizes();
  void BuyBetterShip(const CMD& town);
  void BuyEquipment(const CMD& town);
  void TakeTasks();
  void BuyWhatTasksNeed(const CMD& town);
  void LoadCargo(const Script& harbour);

  const WayOfLife& living;
  Script market;  // for which he has this:
  const Tovar* cargo = nullptr;
  float lastHandbill = 0;
  std::map<std::string, float> lastCalls;
  std::map<std::pair<std::string, int>, float> tried;  // by script and step: it may wait for more than him
};
