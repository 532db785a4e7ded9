#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>

#include "bench/living/chart_captain.h"
#include "bench/living/way_of_life.h"
#include "engine/base/list.h"

struct CMD;
struct Tovar;

// One captain's play: of all that fits his living he does the nearest. On the first sea he begins anew; to
// the others he comes with what a captain has by then, or too early.
class Career {
 public:
  Career(const WayOfLife& living, int sea, int seed, bool isTooEarly = false);
  void DoNextThing();

  ChartCaptain captain;
  std::map<std::string, float> ships;           // when he has bought or taken each of them
  std::map<std::string, float> seas;            // and come to each sea
  std::map<std::string, float> timeFor;         // by the title of the script, in seconds
  std::map<std::string, float> spent, brought;  // by kind of work: seconds with the way there, and gold
  std::map<std::string, float> times;           // that he has done it

 private:
  using Script = std::shared_ptr<NewEvent>;
  struct Aim {
    Vec2 place;
    std::function<void()> act;
    std::string work = "harbours";
    std::string title;  // of the script that wants it
  };

  const Aim& Choose(const List<Aim>& aims) const;
  void Pursue(const Aim& aim);
  void AddErrands(List<Aim>& aims);
  void AddHarbours(List<Aim>& aims);
  void AddShipyards(List<Aim>& aims);
  void AddBestVoyage(List<Aim>& aims);
  bool HasReasonToCall(const Script& harbour) const;
  // Where he would sell a cargo.
  List<Script> Buyers() const;
  // That pays as much for it.
  Script NearestLike(const Script& buyer) const;

  // ---- what comes by the calendar (news.cpp)
  void TakeGift();
  void ReadHandbill();
  void AddNews(List<Aim>& aims);
  void AddGoldRush(List<Aim>& aims);
  void AddPassage(List<Aim>& aims, int next);

  // ---- what he does in a harbour (in_harbour.cpp)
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
  void LoadForRush();
  void Load(const Tovar& goods, int count, const std::string& purpose);

  const WayOfLife& living;
  int farSea;     // to which he carries goods from the first one
  Script market;  // for which he has this:
  const Tovar* cargo = nullptr;
  std::string voyage;  // "trade", or "gold rush"
  bool isForRush = false;
  float lastHandbill = 0, lastFight = 0;
  int evening = -1;  // of his last gift
  std::map<std::string, float> lastCalls, lastWork;
  std::set<std::string> explored;                      // islands
  std::map<std::pair<std::string, int>, float> tried;  // by script and step: it may wait for more than him
};
