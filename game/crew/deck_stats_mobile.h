#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class ChangingNumber;
class EquipSlot_new;
class Label;
class OfficersWindowMobile;
class Slider;

// What the crew's page tells of a deck: how well its men do, what that makes of the ship, and who leads them.
class DeckStatsMobile : public UiPart {
 public:
  Ref<ChangingNumber> efficiency;
  Ref<Slider> efficiencyBar;
  Ref<Label> efficiencyNeeds;  // on that bar: what the deck has, and what it needs
  List<Ref<ChangingNumber>> extraStats;
  List<Ref<EquipSlot_new>> officerSlots;
  Ref<OfficersWindowMobile> officersWindow;

  // How the ship does with just this crew.
  void TellOfSails();
  void TellOfBoarders();
  void TellOfGuns();
  // `share` is 1 when nobody is missing.
  void SetEfficiency(float share, std::string_view text, std::string_view needs);
  void SetExtraStat(int row, float value, std::string_view text);
  void SetOfficers();
  // Shows who could serve there, or says why nobody can.
  void OfficerSlotOnClick(int slotIndex);

  static void Fields(FieldList& f);

 private:
  void ShowWork(float share, int experience, int needed);
  void ShowTenths(int row, float value, const std::string& unit = "");
  // Men bring those even where more of them work no faster.
  void ShowPoints(int row, int points);
  int IdleOfficers() const;
};
