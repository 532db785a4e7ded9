#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/ships/fitted_ship.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/open_screens.h"

class Alert;
class Button;
class EquipSlot_new;
class HelpContentData;
class Image;
class InfoShipParamsMobile;
class Label;
class Ship;
class ShipState;
class SpriteRenderer;
class TowarListLoad;
class V_delegate;
enum class ShipParameters;
struct SaveDataProfile;
struct Sound;
struct Sprite;
struct Tovar;

// The player's ship as he has fitted her out: her slots, the screens on which he does so, and his trade in
// the towns. Whoever only wants her numbers, the picture of some goods or the way back to the sea finds these
// in the classes of which this one is made.
class ConfigPanel : public GoodsPictures, public FittedShip, public OpenScreens {
 public:
  static inline Ref<ConfigPanel> Singleton;

  // The computer's ships think again whose side the player is on.
  static void ChangeRelationships();
  // A lesson lends the player another ship for a while. Without any it is his own again.
  void SetSpecialProfile(std::shared_ptr<SaveDataProfile> ofLesson);

  // ---- the slots (config_panel_slots.cpp)

  List<Ref<EquipSlot_new>> AllSlots_New;  // in the order of the profile's equipment
  Ref<TowarListLoad> TowarListLoad_;
  // How many sails, platings and cannons the ship takes.
  static inline int parsslt = 1, caseslt = 1, canonslt = 1;
  Asset<Sprite> OpenedPerk;  // the plate of a sub-slot

  // None while the slot of the ship is empty.
  const Tovar* GetMyShipTovar() const;
  // Flag, paint and ornaments from her slots, whatever she shows now.
  void ShowLooks(Ship& ship) const;
  // These as well, until her looks are shown again.
  static void ShowLook(Ship& ship, const Tovar& goods);
  void RefreshArtefSlotsIcons();
  // Also empties the slots whose goods are gone.
  void RefreshAllSlotsIcons();

  // ---- into a screen, and back out of whatever is open (session/config_panel_screens.cpp)

  // The buttons that lead to the screens, in the order that lessons know, and the light behind the one that
  // is open.
  List<Ref<Object>> buttonsCONFIG;
  Ref<Object> SelectorCONFIG;
  // The screens of goods, of the crew, of the captain's skills, of the ship's equipment, of the shipyard, and
  // of the faction that holds the town. Whichever is open is closed by that.
  void Call_Trum_Store_Storage();
  void Call_TeamWindow();
  void CallHeroXP();
  void CallEquipment();
  void CallDecor();
  void CallQwests();
  // Under whose flag he sails: a small window that stops the game.
  void CallFactionChange();

  Ref<Object> BackBtn;        // the dark sheet behind a screen: keeps taps off the sea, and goes back itself
  Ref<Button> BackBtnMobile;  // shown while there is something to go back from

  // For any window that a press of back shall close. Its entry goes when the window is switched off; whoever
  // takes it out earlier gets what it would have done.
  static void PushBackActionMobile(Object& window, V_delegate back);
  static V_delegate PopBackActionMobile(Object& window);

  // Before a screen opens: closes all that is open, and darkens the sea.
  void EnterSubWindow();
  void CloseScreens();
  // A screen that a tap beside it shall not close locks the sheet until it goes.
  void SetBackBtnInteractableMobile(bool interactable);
  void RestoreBackBtnInteractableMobile() { SetBackBtnInteractableMobile(true); }
  bool BackBtnInteractable() const;
  // Opens the pause menu.
  void CallSettings();
  // Says which town this is, and what there is to know there; at sea, how to sail.
  void TellPlace() const;

  // Seconds until the scripts of a town go on, which wait for the captain to close his screens. Below 0 they
  // have gone on.
  float InTownRefreshQwests = -1;
  // Those that the faction of this town would give him now. Their button shows that there are some.
  Ref<Object> AvailableQwestsCounter;
  int CountAvailableQwests() const;

  // ---- trade, in the town where the ship lies (config_panel_trade.cpp). Each looks first, then takes, then
  // gives: all of it, or nothing and a word why. The ship may be another one afterwards.

  Asset<Sound> BuySound;
  // What so many cost here, without the goods that some of them cost too; and what is paid for one.
  static int PriceToBuy(const Tovar& tovar, int value);
  static int PriceToSell(const Tovar& tovar);
  bool BUY_TOVAR_MOBILE(const Tovar& tovar, int value = 1);
  // It is left to the caller to say what is missing.
  bool BUY_TOVAR_MOBILE(const Tovar& tovar, int value, V_delegate onNotEnoughResources);
  // `where` is the hold or the town's warehouse.
  bool SELL_Selected_Mobile(const Tovar& tovar, int amount, int where);
  bool Click_To_STORAGE(const Tovar& tovar, int value);
  bool Click_To_TRUM(const Tovar& tovar, int value);
  bool Click_Throw_Away(const Tovar& tovar, int value);
  // All that may go ashore, and all that lies there.
  void DropAllToStorage();
  void DropAllToTrum();
  // One man of this rank, in a town that has such men (crew/crew.cpp). He goes where he is needed most; a
  // lesson wants him among the boarders.
  bool Click_HIRE_BTN(int Hire_chelowek);
  static inline bool needHireToAbordDeck = false;
  static void Chime();  // that of every deal

  // ---- what totems have given the captain, and his double gold (config_panel_buffs.cpp)

  List<Ref<Button>> TotBufsBtns;
  List<Ref<Image>> TotBufsIcons, TotBufsTimers;
  void RefreshBufs();     // by itself every few seconds
  void ClickBuf(int id);  // explains this badge

  // ---- what the screens tell

  Ref<HelpContentData> TownButtonsHelpData, ShipControllingHelpData;  // in a town, and at sea
  Ref<Button> helpButtonMobile;
  void HelpButtonMobileOnClick();

  Ref<Label> PiastrOutputMobile, XpPointsCount, OffersOutput;
  Ref<InfoShipParamsMobile> Info_ship_mobile;
  Ref<Label> ___info_SHIP_HP;  // how whole the ship is
  Ref<Image> ConfigShipBtn_icon;
  List<Ref<Object>> AvailableTeamProblems;  // on the ways to the crew: men are wounded or missing
  Ref<Alert> AvailableShipAsSlot;           // the ship is damaged

  // Where a store charges, it also asks whether he wants to look there.
  static void NotEnoughtPiastrsMessage();
  static inline Signal<> GoldWanted;  // he does
  // The panel of the ship's numbers, beside a screen. It goes when all screens close.
  void ShowShipParameters();
  // Marks the way to the shipyard while the town can mend the ship.
  void ShowRepairOrNot() const;
  // The captain's scrolls.
  void RefreshXpPointsView();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnLate() override;
  void OnDestroyed() override;

 private:
  struct Maxima {
    int hull = 0, sails = 0, crew = 0;
  };

  void OnProfileLoaded(InGameEventValue);
  void TakeProfile();

  // config_panel_numbers.cpp
  friend FittedShip;
  void FitOut(bool DeepRefresh, bool RedGreenMechanic);
  void SumUpEquipment() const;
  void AddCaptainsShare() const;
  Maxima SumUpMaxima() const;
  void RateCrew() const;

  // config_panel_buffs.cpp
  void ShowBuf(int badge, int picture, float left) const;

  // config_panel_ship.cpp
  void TakeEquippedShip();
  void ReplaceShip();
  void DismissCrewBeyond(int berths);
  void SettleHP(ShipState& ship, Maxima most);

  // config_panel_artefacts.cpp
  void PlaceArtefacts(ShipState& ship);

  // config_panel_readout.cpp
  void ShowNumbers(const ShipState& ship, bool withChanges);
  void ShowChange(ShipParameters row, float value, bool moreIsBetter);

  // session/config_panel_screens.cpp
  Button& BackBtnSelf() const;
  void ShowSheet(bool on) const;
  void MarkTab(int tab) const;
  bool OpenScreen(Object& screen, int tab);
  void HideScreens();

  // config_panel_slots.cpp
  void CollectSlots();
  void ShowGroups(std::span<const int> mainSlots, int count);
  void OpenSlotsOfShip();
  void EmptyMissingSlots();
  void ShowSlot(const EquipSlot_new& slot) const;
  Asset<Sprite> EmptyPicture(const EquipSlot_new& slot) const;

  Ref<ShipState> fittedShip;      // the one that has been given the hit points of this profile
  float bufsStay = 0;             // real seconds until they are looked at again
  bool isDismissingCrew = false;  // the hold is changing, and the numbers follow when that is done
  List<float> shownBefore;        // by row of the panel
};
