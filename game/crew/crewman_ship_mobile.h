#pragma once

#include <string_view>

#include "engine/interface/ui_rect.h"
#include "engine/scene/signal.h"
#include "game/catalogue/slot_type.h"

class Button;
class Image;
class Label;
struct Tovar;

// A card of the crew's window: the men of one rank in one place, and what can be done for them. Its first
// child is the man, who can be touched and carried away; the button follows.
class CrewmanShipMobile : public UiPart {
 public:
  enum class States { Paru, Aboard, Canon, Wounded, InTavern, Hirable, Upgrading };

  int rank = 1;  // to 5
  States state = States::Paru;
  Ref<Image> bodyImage;
  Ref<Button> actionButton;
  Ref<Label> actionButtonText, text;

  // A card was touched: on its button, or on the man.
  static inline Signal<CrewmanShipMobile&> ActionButtonClicked, BodyButtonClicked;

  // Of the deck or the medbay that the card belongs to; all others are shown as sailors.
  KOR_global::SlotType Kind() const;
  const Tovar& Man() const;

  // How many there are. Without any the card is hidden.
  void ShowCount(int count);
  // What its button says, which is hidden while nothing is offered.
  void OfferAction(bool isOffered, std::string_view words);

  static void Fields(FieldList& f);
  void OnFirstRun() override;

 private:
  void OnActionButton() { ActionButtonClicked.Raise(*this); }
  void OnBody() { BodyButtonClicked.Raise(*this); }
};
