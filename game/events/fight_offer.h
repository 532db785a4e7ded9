#pragma once

#include <memory>
#include <optional>

#include "engine/base/list.h"
#include "engine/base/time.h"

struct CMD;
struct NewEvent;
struct PlayerShipConfig;
struct ShipParams;

// A fight that a script offers on the chart. It stands until the captain takes it, leaves it to his crew, or
// has sailed on for too long.
struct FightOffer {
  std::shared_ptr<NewEvent> event;
  int step = 0;                       // of the script
  int hours = 0, hoursLeft = 0;       // for which it stands; 0 is for ever
  List<const ShipParams*> enemies{};  // whom he or his crew would meet
  double since = Time::Real();

  int Faction() const;
  // That fights the first one too.
  std::optional<int> SecondFaction() const;
  bool IsOfTraders() const;
  // Neither of them sails under the captain's flag, so both fire at him.
  bool IsAgainstBoth() const;
  // These ships sail under the captain's own flag, and mean him no harm: it is he who would begin.
  bool IsWithFriends() const;
  // Nobody lands before he has fought these. Whoever thinks well of him lets him, and so do traders.
  bool BarsLanding() const;
  static std::shared_ptr<FightOffer> BeforeLanding();
  // Whose people he would beat there, or harm otherwise: they will not forget it. Nobody speaks for the dead.
  static List<int> WhomItAngers(const CMD& step);
  // Their names in a line, and by how much if that is known; none if it angers nobody.
  static std::string CostOf(const CMD& step);
  // The same of all that a task asks for behind its offer.
  static std::string CostBehind(const NewEvent& script, int offer);
  // A line for each answer that angers somebody.
  static std::string CostOfAnswers(const CMD& question);
  static void WarnOfCost(const NewEvent& script, const CMD& fight);
  // What the script pays is for the captain alone.
  bool MayBeLeftToCrew() const;
  // Gold, once he has won; 0 when there is only what the enemy carries.
  int Pay() const;
  // The first one on the chart that means him harm: whoever leaves the chart for the sea meets it.
  static std::shared_ptr<FightOffer> OfFoe();
  // The captain has chosen, and whoever else is on offer lets him go.
  static void LeaveAll();
  // Whoever has had to do with somebody on his way sails on in peace for some days, whoever else is about.
  static void BeginPeace();
  static bool IsAtPeace();
  // Whoever is about to press something has not seen it yet, and means what was there before.
  bool IsUnseen() const;
  // Whoever goes there meets enemies, be it a beast or a tower.
  static bool HasFoes(const CMD& step);
  // From 1 to 3: how hard this fight or battle will be for his ship as she is now.
  int Danger() const;
  static int DangerOf(const CMD& fight);
  static int DangerOf(const PlayerShipConfig& captain);
};
