#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "game/events/harbour_terms.h"

struct NewEvent;

// The watch of a harbour. It calms the water before the quay, lets in the ship that comes near, or says why
// it does not, and clears up behind her when she sails out.
class TownDetector : public Component, public HarbourTerms {
 public:
  std::shared_ptr<NewEvent> eventLink;  // the town's script,
  int eventLinkEXE = 0;                 // and its step that describes the town
  float timer = 100;                    // since the last look out: the first one comes at once
  bool AskOnce = false;                 // this ship has had her answer

  // From now on the ship lies there, and everybody hears of it.
  void Enter_TOWN();
  // Fills what is known of the present town. Sails come down, and enemies hold a truce.
  static void SysEnterTown(const std::shared_ptr<NewEvent>& link, int exer);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  float DistanceToShip() const;  // squared
  bool IsShipInside() const;
  bool IsInTown() const;
  // It has let her in, and she has not left since, though her captain may have looked at the chart or closed
  // the game.
  bool IsHost() const;
  void Answer();
  void Refuse();
  void OfferForFee();
  void TakeFee();
  void Leave();
};
