#pragma once

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"
#include "game/catalogue/slot_type.h"

class CanvasGroup;
class CrewmanShipMobile;
class DeckStatsMobile;
class Image;
class Label;

// The page with the men ashore: those for hire in the town's tavern, and those whom the captain has left
// here. Above them stand the decks that want them, and a light where the next one goes: to the deck that the
// captain has touched, or where he is needed most.
class TeamManageTavernMobile : public UiPart {
 public:
  List<Ref<CrewmanShipMobile>> teamHirable;   // of the ranks 1 to 4
  List<Ref<Label>> recruitName, recruitGain;  // who they are, and how much better their deck does with one
  List<Ref<CrewmanShipMobile>> teamInTavern;  // by rank
  Ref<Object> ForHire;                        // where there is a tavern
  Ref<Object> SomebodyWaits, NobodyWaits;
  Ref<DeckStatsMobile> Sails, Boarders, Guns;
  Ref<Image> SailsLight, BoardersLight, GunsLight;
  Ref<Label> berthsLeft;
  Ref<Label> hint;           // how he hires, or that the deck needs nobody
  Color someFree, noneFree;  // its ink

  void RefreshTavern();
  void HireFor(KOR_global::SlotType deck);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  void RefreshHirable() const;
  void Offer(CrewmanShipMobile& card, int price) const;
  void RefreshTeamInTavern() const;
  void RefreshShip() const;
  void Hire(const CrewmanShipMobile& card);
  bool IsStillHiring() const;

  Ref<CanvasGroup> Recruits;
  double restsUntil = 0;    // in real time
  double hiredAt = -1;      // or still pressed for it
  bool wantsSpare = false;  // he has read that these have no work, and pressed on
};
