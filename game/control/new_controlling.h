#pragma once

#include <initializer_list>
#include <optional>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/control/auto_focus_icons.h"
#include "game/control/commands.h"
#include "game/control/reload_dial.h"
#include "game/core/locks.h"
#include "game/ships/crew_morale.h"
#include "game/ships/helm_state.h"

class Button;
class CanvasGroup;
class Image;
class Label;
class ParticleSystem;
class Ship;
class ShipState;
class Slider;
class Template;
struct Broadside;
struct Sound;
struct Sprite;
struct Tovar;

// Stands between the player and his ship. In each frame it turns keys, pad and buttons into orders, and at
// sea it keeps watch: for enemies, for a boarding, for the waters that the ship comes into. What the table of
// commands.h does not say stands in one file for each concern.
//
// Parus are the sails. Times are in seconds.
class NewControlling : public Component, public HelmState, public CrewMorale {
 public:
  static inline Ref<NewControlling> singletone;

  // What lessons lock.
  static inline bool& isDisabledShipRotation = locks.isDisabledShipRotation;
  static inline bool& isDisabledShipSails = locks.isDisabledShipSails;
  static inline bool& isDisabledPointToSwim = locks.isDisabledPointToSwim;
  static inline bool& isDisabledSpyGlass = locks.isDisabledSpyGlass;
  static inline bool& isDisabledShooting = locks.isDisabledShooting;
  static inline bool& isDisabledCannonRotation = locks.isDisabledCannonRotation;
  static inline bool& isDisabledAmmmunitionSwitch = locks.isDisabledAmmunitionSwitch;
  static inline bool& isDisabledArtefact = locks.isDisabledArtefact;
  static inline bool& isDisabledJournalCall = locks.isDisabledJournalCall;
  static inline bool& isDisabledEnemyShipSpawning = locks.isDisabledEnemyShipSpawning;
  static inline bool& isDisabledHintHP = locks.isDisabledHintHP;
  static inline bool& isDisabledHintMorale = locks.isDisabledHintMorale;
  static inline bool& isIgnoreDisableSpeedUpInRoom = locks.isIgnoreDisableSpeedUpInRoom;

  // ---- orders (new_controlling_orders.cpp)

  // Held on the screen, and on the keyboard or pad: INC lowers the guns, DEC raises them.
  static inline bool PressedINC = false, PressedDEC = false;
  static inline bool PressedINC_keyb = false, PressedDEC_keyb = false;

  Ref<Label> CanonRotation_text;

  void ProcessControlls();
  // For a button on the screen: as if the command's key had been pressed.
  void Give(Command command) { clicked = command; }
  static void RotateTelegraph_INCREASE(bool held);
  static void RotateTelegraph_DECREASE(bool held);
  static void ExitMouseLook();

  // ---- rudder and sails (new_controlling_helm.cpp)

  static inline bool Pressed_Left = false, Pressed_Right = false;  // the rudder's buttons on the screen
  static inline float SoundScreamBlock = 0;                        // until the crew may answer an order again

  Ref<Object> Arrow1_area, Arrow2_area;  // those buttons, left and right
  Ref<Object> shturwal;                  // the wheel
  Ref<Image> shturwal_img;
  Asset<Sprite> whell_normal, whell_blured;
  float Roter = 0;  // how far it is turned, in degrees
  Ref<Image> SpeedToggle_Icon;
  Asset<Sprite> ParusIcon_0, ParusIcon_50, ParusIcon_100;
  Ref<Image> SailsRing;  // fills as the canvas comes down
  Ref<Label> Speed_Percent_text;
  Asset<Sound> ManeurLeft, ManeurRight;  // the rudder is hard over
  Asset<Template> WindDirectionTemplate;

  static void setLeft_touch(bool held) { Pressed_Left = held; }
  static void setRight_touch(bool held) { Pressed_Right = held; }
  // One frame's way of the rudder. It goes as far over as the stick, and hard over by all else.
  static void Rot_LEFT();
  static void Rot_RIGHT();
  static void Rot_STOP() { MoveRudder(0); }
  // He holds it just now, at sea.
  bool IsRudderHeld() const;
  // From 0, furled, to 1.
  void SetParusSpeed(float speedSet01);
  // As the captain wants them, by percent.
  void OrderSails(int parus);
  // The sail button: all canvas, or none.
  void Toggle_Speed();
  void Toggle_Speed_Stop();
  // While the captain reads a page: then she sails on.
  void HeaveTo();

  // ---- sailing to where the player has tapped (new_controlling_tap.cpp)

  static inline bool PointTarget = false;   // the tapped place has the helm
  static inline Vec2 Patch;                 // the place: x and -z
  static inline float detour = 0;           // degrees off the way there, because of land
  static inline bool LockPointSea = false;  // a window lay over the latest press

  // These mark the place, and share a parent.
  Ref<ParticleSystem> TrackHlight;
  Ref<Object> TrackRings;

  void ProcessPointToSwim();
  Ref<Object> RingHeadedFor() const;  // by whoever steers by hand
  // Leaves rudder and sails as they are.
  void EndPointToSwim();
  float AroundLand(const ShipState& ship, float course, float distance);

  // ---- the watch at sea (new_controlling_watch.cpp)

  // Squared: so far one is seen, and from so far on taken off the sea.
  static constexpr float InSight = 1800, OutOfSight = 1900;
  static inline float timer05 = 0, timer01 = 0;  // since what is done twice, and ten times, a second

  // What is left of a cinematic view, and until the next one may begin.
  static constexpr float CinematicSeconds = 3, cinematic_culldown_set = 0;
  static inline float cinematic = 0, cinematic_culldown = 0;

  void UpdateMyShip();
  void ShowArtefactPower();
  // The next frame at sea does all that is done from time to time.
  static void ResetTimers() { timer05 = timer01 = 1; }

  // ---- the ship's way over the map (new_controlling_track.cpp)

  static constexpr int UnknownCell = -7777;
  int PrevOWcrdX = UnknownCell, PrevOWcrdY = UnknownCell;

  // ---- broadsides and their ammunition (new_controlling_guns.cpp)

  Ref<Image> CANON_SHOOT_BUTTON_ICON;
  Asset<Sprite> DefaultCanon;  // stands there when no guns are fitted
  Ref<Object> FireCue;         // shown while a volley is worth its shot
  Ref<CanvasGroup> FireFace;   // dim while a press would fire nothing
  Ref<Image> SelectedAmunIcon;
  Ref<Label> SelectedAmunText, SelectedAmunName;
  // The list of the other ammunition aboard, its entries, and the stack behind each.
  Ref<Object> AmunList_group;
  List<Ref<Object>> AmunList;
  List<Ref<Image>> AmunList_icon;
  List<Ref<Label>> AmunList_text, AmunList_name;
  Array<int, 10> Potencial_Amun_Index{};
  // The kind in each place of the list: a new one comes last, wherever it lies in the hold. A fight leaves
  // the place of one that is used up: no other comes under his finger.
  List<const Tovar*> kindsListed;

  // Each side that is loaded and has an enemy in its lane. A press a moment too early or too late counts as
  // soon as they are.
  void Manual_Shoot();
  bool AwaitsGuns() const { return firesUntil > 0; }
  // Aiming begins anew, with the guns and the crew as they are now.
  void SetPrecission();
  // That stack of the hold; with `Auto`, or when it is none of ammunition, the first that is.
  void SetAmunition(int Int_Slot_link, bool Auto);
  void SetAmunitionIfEmpty();
  // As the player does it: he is told what it is good for.
  void ChooseAmunition(int stack);
  // To the next kind of the list, or back to the one before.
  void ChangeAmmunition(bool isBack);
  // Or closes it.
  void OpenList();
  void SelectAmunitionSlot(int slot);
  // The pictures of guns, spyglass and ammunition. What has run out is no longer selected.
  void UpdatemainPanel();
  void ShowReloadAndAim();

  // ---- the spyglass (new_controlling_spyglass.cpp)

  static inline bool zoom = false;            // the spyglass is raised
  static inline int BlockUnzoomOneFrame = 0;  // frames in which a click does not lower it

  Ref<Object> BTTN_ZOOM;
  Ref<Image> ICON_ZOOM;  // has a picture when the ship has a spyglass

  static void SetZoom(bool IsZoom);
  // Raises it, if the captain has his hands free.
  void Zoom_Btn_Act();

  // ---- the artefacts' buttons (new_controlling_artefacts.cpp). The lists go by the artefact's place.

  Ref<Object> ArefactBlock;  // holds them
  List<Ref<Button>> Artefact_ICON;
  List<Ref<Object>> Atefact_BG;
  List<Ref<Label>> Artefact_txt_power, Artefact_txt_energycost, Artefact_reload_culldown;
  Ref<Slider> ArtefactPower;

  // Finds its targets, and uses it.
  void DownArtefacet(int loc);
  // At which places a press would do something: the artefact is ready, and whom it needs is within its reach.
  Array<bool, 4> ArtefactsOfUse() const;
  // A button can be pressed while its artefact is ready, and there is energy for it.
  void CheckArtefactEnabing();
  void ShowArtefactWaits();

  // ---- the crew's morale (new_controlling_morale.cpp)

  static inline bool AllowDrinkRum = false, AllowPlayViolin = false;

  Ref<Slider> Morale;
  Ref<Label> moraleTitleMobile;
  Color MoraleMax, MoraleMid, MoraleMin;
  Ref<Object> moraleDrinkMobile, moraleViolinMobile;  // the buttons that raise it
  float violinCooldownPerUse = 0;                     // hours
  Ref<Label> TeamPayment, TeamPaymentDaily;           // what the crew is owed, and what a day adds

  void UpdateMoraleUI();
  void CheckRumAvailable();
  void CheckViolinAvailable();
  // The violin's too.
  void OnRumCountChanged(std::optional<int> Type);
  // Asks first.
  void DringRum();
  void PlayViolin();
  // An hour has passed.
  void UpdateViolinUseFiller();
  static void HintMorale();
  static void HintHP();

  // ---- loot (new_controlling_loot.cpp)

  float CheckPickUp = 0;               // until the next look for loot
  bool PickUpAllWithPercent = false;   // that look takes all of it, at a loss
  int pendingAutoCollectPiastres = 0;  // the gold that has brought, which a handbill may bring once more

  // Takes what the ship sails through.
  void ProcessPickup();
  // The loot button.
  void PickUP();
  static int CalculatePendingAutoCollectPiastres();

  // ---- what becomes of a boarded ship (new_controlling_prize.cpp)

  Ref<Object> BoardingResult;                               // asks the player
  Ref<Object> BRcannotRepair, BRcannotDobor, BRcannotKeep;  // bar some of his choices
  Ref<Image> TrophyShipIcon;
  Ref<ShipState> WasUnderBoarding;

  // Tells beside that choice how much gold it brings.
  void TellOfPlunder() const;
  // The prize's timber mends the captain's ship; her men fill his crew; he keeps her; he only plunders her.
  void AfterBoardRepair();
  void AfterBoardTeam();
  void AfterBoarTrophyShip();
  void EndBoardingWithDestroy();
  void EndBoardingWithTrophy();
  void AditionalReward();
  void Scuttle();
  void CloseBoardingDialog();

  // ---- the panel of the nearest enemies (new_controlling_focus.cpp)

  static inline int LinkIt = -1;                   // the entry whose ship the camera keeps in view
  static inline bool isDisabledAutoFocus = false;  // a fight begins without turning the camera

  List<Ref<Object>> CamAlign, CamAlignEye;  // the panel's entries, and the mark of the linked one
  List<Ref<Image>> CamAlignHP, CamAlignIcon;
  Array<Ref<Ship>, 3> CamShipLink;
  ::AutoFocusIcons AutoFocusIcons;
  int enemiesCount = 0;  // when it was last filled

  void RefreshCamPanel() { SetCamAligns(); }
  void HideCamPanel();
  // As the player wants it; -1 for none.
  void LinkToIt(int id);
  // Back to whom he fights, if she is listed.
  void WatchOpponent();
  // Whoever has turned his view until another enemy stands before him means her. False when there is none.
  bool WatchWhomHeSees();
  // Whom the camera keeps in view: the linked ship, and for a while one that was beaten under its eye.
  Ref<Ship> InView() const;
  // The ship has shown her stern to whom she fights for some time, and sails on: he has to see his way.
  bool IsRunning() const;

  // ---- its life (new_controlling.cpp)

  // The player has another ship.
  void ComeAboard(Ship& ship);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;
  void OnStep() override { RemindOfStereo(); }
  void OnLate() override;
  void OnDestroyed() override;

 private:
  static bool IsAtSea();
  static bool IsScreenBlack();
  // By key, pad or a button on the screen.
  bool IsGiven(Command command) const;
  // Carries it out when it is given and counts; tells whether it did.
  bool Obey(Command command);
  void Obey(std::initializer_list<Command> commands);
  void TakeOrdersAnywhere();
  void TakeOrdersAtSea();
  void TurnGuns(float& degrees);
  void TurnCameraWithShip();

  static void MoveRudder(float goal);
  void Steer();
  void TurnWheel();
  void ShowSails();
  void ShowSpeed();
  void ShowRudder();
  bool CanSetSails() const;
  void SetSailAgain();

  void WatchPress();
  static bool IsEnemyAbout();
  bool IsTapOnWater() const;
  bool IsHelmTaken() const;

  void LowerSpyglassOnClick();
  void LookForLoot();
  void Update2PerSec();
  void ProcessSeaMovement();
  void RemindOfStereo();

  // A kind that has come aboard gets its place.
  void ListKinds();
  void ShowList();
  void FireAsOrdered();
  bool FireLoadedGuns(Ship& ship);

  void SetCamAligns();
  void ChooseOpponent();
  void MeanWhomHeHits(const Ref<Ship>& hit);
  void LookAheadWhenRunning();
  void Watch(int id);
  void ShowCamHP(int entry);
  void ShowEye(int id);

  float runningFor = 0;            // seconds since she has turned away, or he has looked back
  Ref<Ship> chosen;                // the player has tapped her entry, or looked at her
  double chosenUntil = 0;          // in game time
  Ref<Ship> fallen;                // the linked ship, when she was beaten
  double fallenSince = 0;          // in game time
  std::optional<Command> clicked;  // on the screen, in this frame
  double changedAt = -60;          // in real time: from one kind of shot to the next
  double firesUntil = 0;     // in game time: he has pressed a moment too early or late; 0 when he has not
  double aimedAt = 0;        // when guns last had an enemy before them,
  bool isLeftAimed = false;  // on this side
  bool liesAtAnchor = true;  // the captain himself has furled the sails
  bool sailsOn = false;      // once he has read a page, unless it leads him elsewhere
  float courseToPatch = 0;   // when he tapped there
  float WasShip_Rot = 0;     // the heading of the frame before
  double lastSetSpeedTime = 0;
  int soundedRudder = 0;  // the side to which it was last heard going hard over: -1 or 1
  // The camera's zoom when the press began, and whether that has changed since: a pinch is no tap.
  float wasZoom_targ = 0;
  bool wasCameraZoom = false;
  float timer3D = 0;  // in the stereo view
  ReloadDial leftDial, rightDial;
  std::optional<float> shownGunTurn;
};

// How far to put the rudder over, to either side, when the heading is off by so many radians. A nimble ship
// eases it sooner, or it would swing past.
float RudderToward(float offCourse, int manoeuvre);
