#pragma once

#include <string>

#include "engine/scene/component.h"

class Button;
class Dropdown;
class InputField;
class Label;
class Toggle;

// The window in which a captain meets others. It shows what V_Network does just now, and what helps when
// nobody answers. Of the room itself its RoomPage tells.
class RoomPanel : public Component {
 public:
  Ref<Object> FIRST_PANEL, LOADING, NOBODY, ANYGAME;  // of these pages, one is seen

  // ---- what he may do

  Ref<InputField> RoomName;
  Ref<Button> joinOrCreate;
  Ref<Label> Trouble;
  Ref<Toggle> AutoFindON;
  Ref<Dropdown> RegionList;
  Ref<Label> TournamentText;

  // ---- while others are sought, and when there is nobody

  Ref<Object> Wheel;
  Ref<Label> Sought, Hindrance;
  Ref<InputField> Address;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;

 private:
  void Toggle_LIST_ref();
  void OnChangeRoomName();
  void JoinOrCreate();
  void Toggle_AutoFind(bool on);
  void ChangeRegion(int region);
  void AskForTournament();
  void OpenRelay();
  void UseAddress();

  Ref<Object> PageNow() const;
  void ShowTrouble() const;
  void ShowRegions() const;
};
