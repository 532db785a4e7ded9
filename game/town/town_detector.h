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

  // The harbour that has let the ship in. That counts until she has left it, though her captain may look at
  // the chart meanwhile.
  static inline std::shared_ptr<NewEvent> host;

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
  void Answer();
  void Refuse();
  void OfferForFee();
  void TakeFee();
  void Leave();
};
