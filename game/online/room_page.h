#pragma once

#include "engine/scene/component.h"

class Label;
class Toggle;

// The page of the room in which the captain is: who else is there, whom he lets in, and how his friends find
// it.
class RoomPage : public Component {
 public:
  Ref<Label> JoinedTo, players_name;
  Ref<Toggle> ON_openpublic, ON_allies, ON_Spactator;

  Ref<Label> WayWords, RelayAddress;
  Ref<Object> AddressPlate, CopyButton, RouterButton;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;

 private:
  void Toggle_openToPublic(bool on);
  void Toggle_allay(bool on);
  void CopyAddress();
  void AskRouter();

  void ShowWay() const;
};
