#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

class ChangingNumber;
class CrewmanShipMobile;
class DeckStatsMobile;
class Image;
class Label;
struct Sprite;

// The page with the men of the town's tavern: those for hire, and those whom the captain has left there.
// Above them stand the decks that want them, and a light where the next one goes.
class TeamManageTavernMobile : public UiPart {
 public:
  List<Ref<CrewmanShipMobile>> teamHirable;   // of the ranks 1 to 4
  List<Ref<Label>> recruitName, recruitGain;  // who they are, and how much better their deck does with one
  List<Ref<CrewmanShipMobile>> teamInTavern;  // of the ranks 2 to 5
  Ref<Object> SomebodyWaits, NobodyWaits;
  Ref<DeckStatsMobile> Sails, Guns;
  Ref<Image> SailsLight, GunsLight;
  Ref<ChangingNumber> berthsLeft;
  Color fair, lacking;         // of a price that he can pay, and of one that he cannot
  Asset<Sprite> open, closed;  // of a button that brings a man, and of one that only says why not

  void RefreshTavern();

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void RefreshHirable() const;
  void Offer(CrewmanShipMobile& card, int price) const;
  void RefreshTeamInTavern() const;
  void RefreshShip() const;
};
