#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/in_game_events.h"

class Alert;
class Button;
class EquipSlot_new;
class HelpContentData;
class Image;
class InfoShipParamsMobile;
class Label;
class Ship;
class SpriteRenderer;
class TowarListLoad;
class V_delegate;
enum class ShipParameters;
struct SaveDataProfile;
struct Sound;
struct Sprite;
struct Tovar;

// The player's ship as he has fitted it out: its slots, and the numbers that follow from what is in them,
// from the crew in the hold and from the captain's skills. The numbers are never stored: whoever changes what
// feeds them calls CalculateShipParametrs, and everybody reads them here.
class ConfigPanel : public Component {
 public:
  static inline Ref<ConfigPanel> Singleton;

  // ---- the ship's numbers (config_panel_numbers.cpp). Its hit points are the ship's own.

  static inline int __SHIP_FROM_LIST = 0;  // the hull model, from 0
  static inline int WasShip = 0;           // its complement, as it was when last seen on the map or in a town
  static inline int FlagIndex = 10, FracIndex = -1, HerbIndex = 0, CaseColorIndex = 0;
  static inline int Decor_Index_Nose = -1, Decor_Index_Bort = -1, Decor_Index_Aura = -1;
  static inline int Decor_Index_Watr = -1, Decor_Index_Patch = -1;

  static inline int __Speed = 0, __Maneur = 0, __ParusOpening = 0;
  static inline int __TrumExtension = 0;   // room in the hold
  static inline int __Mass = 0;            // of the cargo, in hundredths
  static inline float GRUZOPODJOMmul = 1;  // what the cargo leaves of the speed; 0 when it is too much
  static inline int __LootSearching = 0;   // percent that are added to each chance of loot

  static inline int __Def_case = 0, __Def_pars = 0, __Def_team = 0;
  static inline int __RepairCase = 0, __RepairPars = 0;  // in an hour
  static inline int __PrecissionOnUs = 100;              // percent of an enemy's precision
  // Damage to hull and sails that has not cost a man yet.
  static inline int DamageAccumC = 0, DamageAccumP = 0;

  static inline int __CanonsShootCount = 0;  // balls in a broadside
  static inline int __ReloadSpeed = 1;       // seconds
  static inline int __distance_addon = 0;
  static inline int __ShootZone_Precis = 0;      // percent
  static inline int __ShootZone_PrecisTime = 0;  // tenths of a second
  static inline int __ShootZone_Wide = 0;        // tenths
  // How far the guns turn, in degrees, and how fast, in tenths.
  static inline int __Rotate_limit = 0, __Rotate_speed = 0;
  static inline int __AbordReload = 0, __AbordDamage_min = 0, __AbordDamage_max = 0;

  static inline int __TeamMAX = 0;  // berths
  // The experience that the men at the guns and in the sails have, and that they need.
  static inline int __TeamXP_case = 0, __TeamXP_pars = 0;
  static inline int __ReqEffect_case = 0, __ReqEffect_pars = 0;
  // How well they do their work, up to 1.2.
  static inline float Efective_Case = 1, Efective_Parus = 1;

  static inline int __ScanSpeed = 0;                  // tenths of a second
  static inline std::string __ScanPARAMS = "000000";  // which of six things the spyglass tells
  static inline int ScanParamCnt = 0;                 // and how many these are

  static inline int __ArtefMagicMax = 0;
  static inline int ActiveArtefacts = -1;  // one less than there are on board
  // By place on deck: the artefact, the seconds until it is ready, and what its perks add (to the wait, in
  // tenths of a second).
  static inline Array<const Tovar*, 4> __ArtefTovarLink{};
  static inline Array<float, 4> ArtefactACTIVATION{};
  static inline Array<int, 4> Artef_perk_EnCost{}, Artef_perk_Power{}, Artef_perk_Culldown{};

  // May put another ship in the place of the player's. At sea the crew's efficiency and the screens follow
  // only with `DeepRefresh`. `RedGreenMechanic` has the screens show what has become better or worse.
  static void CalculateShipParametrs(bool DeepRefresh, bool RedGreenMechanic);
  // Enough for whoever has only moved cargo.
  static void RecalcMass();
  static void WarnOfOverload();
  // The computer's ships think again whose side the player is on.
  static void ChangeRelationships();
  // Whose ship it is: the player's own, unless a lesson lends another one for a while.
  static SaveDataProfile& Profile();
  // Without any the ship is the player's again.
  void SetSpecialProfile(std::shared_ptr<SaveDataProfile> ofLesson);

  // ---- the slots (config_panel_slots.cpp)

  List<Ref<EquipSlot_new>> AllSlots_New;  // in the order of the profile's equipment
  Ref<TowarListLoad> TowarListLoad_;
  // How many sails, platings and cannons the ship takes.
  static inline int parsslt = 1, caseslt = 1, canonslt = 1;
  Asset<Sprite> OpenedPerk;  // the plate of a sub-slot
  Asset<Sprite> NullSprite;  // what an empty slot shows, unless its kind has a picture

  // None while the slot of the ship is empty.
  const Tovar* GetMyShipTovar() const;
  // Flag, paint and ornaments from her slots, whatever she shows now.
  void ShowLooks(Ship& ship) const;
  // These as well, until her looks are shown again.
  static void ShowLook(Ship& ship, const Tovar& goods);
  void RefreshArtefSlotsIcons();
  // Also empties the slots whose goods are gone.
  void RefreshAllSlotsIcons();

  // ---- the pictures of goods (config_panel_icons.cpp)

  List<Asset<Sprite>> TowarsListSprite;  // for goods that name their picture by a number

  static Asset<Sprite> GetIconTovar(const Tovar* t);
  // With `SetRot` flags are turned so that they hang. Without goods the image is hidden.
  static void SetIconTovar(const Tovar* t, Ref<Image> where, bool SetRot);
  static void SetIconTovar(const Tovar* t, Ref<SpriteRenderer> where, bool SetRot);
  // In a toast, what has come or gone.
  static void TellOfGoods(const Tovar& goods, int change, float seconds = 5);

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
  // Closes the newest window, else the screens. A window's own close button calls this too.
  void Call_BACK();
  // For the back key: whether anything was open.
  void Call_BACK(bool& result);
  void Call_BACK_All();
  bool AnyBackButtonsActive() const;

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
  // One man of this rank, in a town that has such men. He goes where he is needed most; a lesson wants him
  // among the boarders.
  bool Click_HIRE_BTN(int Hire_chelowek);
  static inline bool needHireToAbordDeck = false;
  static void Chime();  // that of every deal

  // ---- what totems have given the captain, and his double gold (config_panel_buffs.cpp)

  List<Ref<Button>> TotBufsBtns;
  List<Ref<Image>> TotBufsIcons, TotBufsTimers;
  void RefreshBufs();     // by itself every few seconds
  void ClickBuf(int id);  // explains this badge

  // ---- what the screens tell

  static inline Ref<HelpContentData> CurrentHelpDataMobile;  // what the help button tells; none hides it
  Ref<HelpContentData> TownButtonsHelpData, ShipControllingHelpData;  // in a town, and at sea
  Ref<Button> helpButtonMobile;
  void HelpButtonMobileOnClick();

  Ref<Label> PiastrOutputMobile, XpPointsCount, OffersOutput;
  Ref<InfoShipParamsMobile> Info_ship_mobile;
  Ref<Label> ___info_SHIP_HP;  // how whole the ship is
  Ref<Image> ConfigShipBtn_icon;
  List<Ref<Object>> AvailableTeamProblems;  // on the ways to the crew: men are wounded or missing
  Ref<Alert> AvailableShipAsSlot;           // the ship is damaged
  Ref<Alert> AvailableSkillPoint;           // a skill can be learnt

  static void NotEnoughtPiastrsMessage();
  // The panel of the ship's numbers, beside a screen. It goes when all screens close.
  void ShowShipParameters();
  // Marks the way to the shipyard while the town can mend the ship.
  void ShowRepairOrNot() const;
  // His scrolls, and whether they are enough for a skill.
  void RefreshXpPointsView();
  void RefreshAvailableSkillPoint() const;
  // Closes them all and opens the map.
  void Call_Exit();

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
  void SumUpEquipment() const;
  void AddCaptainsShare() const;
  Maxima SumUpMaxima() const;
  void RateCrew() const;

  // config_panel_buffs.cpp
  void ShowBuf(int badge, int picture, float left) const;

  // config_panel_ship.cpp
  void TakeEquippedShip();
  void ReplaceShip();
  int CrewAboard() const;
  void DismissCrewBeyond(int berths);
  void SettleHP(Ship& ship, Maxima most);

  // config_panel_artefacts.cpp
  void PlaceArtefacts(Ship& ship);

  // config_panel_readout.cpp
  void ShowNumbers(const Ship& ship, bool withChanges);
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

  std::shared_ptr<SaveDataProfile> lent;
  Ref<Ship> fittedShip;           // the one that has been given the hit points of this profile
  float bufsStay = 0;             // real seconds until they are looked at again
  bool isDismissingCrew = false;  // the hold is changing, and the numbers follow when that is done
  List<float> shownBefore;        // by row of the panel
};
