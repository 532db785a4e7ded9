#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/signal.h"
#include "game/catalogue/slot_type.h"

class Button;
class Image;
class Label;
struct Sprite;
struct Tovar;

// A card of the crew's window: the men of one rank in one place, and what can be done for them. Its first
// child is the man, who can be touched and carried away; the button follows.
class CrewmanShipMobile : public UiPart {
 public:
  enum class States { Paru, Aboard, Canon, Wounded, InTavern, Hirable, Upgrading };

  int rank = 1;  // to 5
  States state = States::Paru;
  Ref<Image> bodyImage, Nobody;
  Ref<Button> actionButton;
  Ref<Label> actionButtonText, priceText, text;
  Ref<Object> Price;
  Color fair, faint, lacking;  // of what he can pay, of what has no use now, and of what he cannot pay
  Asset<Sprite> open, closed;  // of a button that does what it says, and of one that only says why not

  // A card was touched: on its button, or on the man.
  static inline Signal<CrewmanShipMobile&> ActionButtonClicked, BodyButtonClicked;

  // The goods of a state: a deck's men or the wounded. All others are shown as sailors.
  static KOR_global::SlotType KindOf(States state);
  KOR_global::SlotType Kind() const { return KindOf(state); }
  const Tovar& Man() const;

  // How many there are. Without any, it is an empty berth.
  int Count() const { return count; }
  void ShowCount(int men);
  // What its button says, which is hidden while nothing is offered: the man has all the room then.
  void OfferAction(bool isOffered, std::string_view words = {});
  void ShowPrice(int price, bool canPay, bool isPossible = true);
  // Whether it does what it says.
  void ShowWay(bool isOpen);
  // Whether a handbill pays for it.
  void ShowHandbill(bool pays) const { Price->SetActive(pays); }

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  void OnActionButton() { ActionButtonClicked.Raise(*this); }
  void OnBody() { BodyButtonClicked.Raise(*this); }

  int count = 0;
};
