#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"
#include "game/crew/crewman_ship_mobile.h"

class ChangingNumber;
class CrewmanInfoWindowMobile;
class DeckStatsMobile;
class Drag;
class Template;
class UpgradeCrewmanWindowMobile;

// The page with the decks of the ship and her medbay: where men are missing, and what changes when one of
// them goes elsewhere. Men are carried from deck to deck, and ashore. Whoever has changed his place flies
// there.
class TeamManageShipMobile : public UiPart {
 public:
  List<Ref<CrewmanShipMobile>> teamParu, teamAboard, teamCanon, teamWounded;  // by rank
  List<Ref<DeckStatsMobile>> decksStats;                                      // sails, boarders, guns
  Ref<Label> woundedText, medicineCountText, medbayHint, tavernText;
  Ref<Button> healAllButton;
  Ref<Label> healAllText, healPrice;  // of medicine that it buys
  Ref<Button> tavernButton;           // the way to the men ashore, with or without a tavern
  List<Ref<Object>> ofTavern;         // seen on it where there is one
  Ref<ChangingNumber> freeBerths;
  Ref<Object> whereToHire;  // said where there is no tavern
  Ref<UpgradeCrewmanWindowMobile> upgradeWindow;
  Ref<CrewmanInfoWindowMobile> cremanInfoWindow;
  Asset<Template> FlyTemplate;
  Ref<Object> Hand;  // above all cards, for what flies

  void RefreshTeam();

  void MoveToDeck(Drag& man, CrewmanShipMobile::States deck);
  // For a man who is carried, or for nobody: 0.
  void SayWhatTavernDoes(int rankOfCarried);
  void OnTavernDropped(Ref<Drag> man);
  void TavernButtonClick();

  void HealAllButtonClick();
  // Without medicine, when a handbill has been read.
  void RewardHealCrewman(int rank);
  void HealForVideo(int rank);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  using Cards = List<Ref<CrewmanShipMobile>>;

  void CrewmanOnActionButtonClicked(CrewmanShipMobile& card);
  void CrewmanOnBodyButtonClicked(CrewmanShipMobile& card);
  void AskToPromote(const CrewmanShipMobile& card) const;
  const Cards& CardsOf(CrewmanShipMobile::States state) const;
  void ShowMen();
  void ShowDecks() const;
  void ShowMedbay() const;
  void ShowBerths();
  void BeginWhereMenLack() const;
  void Fly(const CrewmanShipMobile& from, const CrewmanShipMobile& to) const;

  bool isStill = false;  // nobody flies the next time, whatever has changed
};
