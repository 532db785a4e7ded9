#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/catalogue/slot_type.h"
#include "game/core/locks.h"
#include "game/ships/broadside.h"
#include "game/ships/ship_state.h"

class Camera;
class FxTexTrans;
class Image;
class Label;
class Light;
class Material;
class Mesh;
class MeshRenderer;
class Octopus;
class ParticleSystem;
class PFX_Officers;
class SailsController;
class SoundSource;
class Template;
class V_AnimRotation;
class V_Flag;
class WindDirection;
struct Texture;

// Whatever floats or stands in the sea and can be shot at: the player's ship, his enemies and friends,
// towers, the ships of other players, and the models that the shipyard shows. Its flags say which of these it
// is. Each of its concerns has a file beside this one.
//
// What others ask of it is in ship_state.h, and needs no more than that.
class Ship : public ShipState {
 public:
  // What lessons switch.
  static inline bool& isLockedMyShipHP = locks.isLockedMyShipHP;
  static inline bool& isLockedEnemyShipCaseHP = locks.isLockedEnemyShipCaseHP;
  static inline bool& isLockedEnemyShipParusHP = locks.isLockedEnemyShipParusHP;
  static inline bool& isLockedEnemyShipTeamHP = locks.isLockedEnemyShipTeamHP;
  static inline bool& isDisabledShipRam = locks.isDisabledShipRam;
  static inline bool& isDisabledAbordage = locks.isDisabledAbordage;
  static inline bool& isDisabledEnemyFiring = locks.isDisabledEnemyFiring;
  static inline bool& isDisabledAutoShoot = locks.isDisabledAutoShoot;
  static inline bool& isDisabledWindChanging = locks.isDisabledWindChanging;
  static inline bool& isSearchAreaIncreased = locks.isSearchAreaIncreased;
  static inline bool isEnableFixedUpdate = false;  // ships do their frame's work in the physics steps

  // ---- sailing

  float WindFreq = 0;
  // What its canvas was last told: it hears only of changes. Below 0 where it has to be told anew.
  struct {
    float sails = -1, order = -1, force = -1;
  } canvasShows;

  // ---- guns

  Broadside left{true}, right{false};  // a tower has only the left one
  Ref<Object> MyShootTargets;          // its children are where balls hit
  // One of these children by chance; of a model that has none, its middle.
  Ref<Object> AnyPlaceOf(const Ref<Object>& places) const;
  Asset<Template> Shoot, CanonBall_pref;
  Asset<Template> Rubble;  // what a ball breaks out of its walls, if they are of stone
  int ZalpCnt = 0;  // balls in a broadside
  bool canBeTargeted = true;
  Ref<Ship> NearestEnemyShip;
  float NearestEnemyShip_dst = 0;  // squared

  // ---- damage

  float BlockRam = 0;         // until it can ram again
  bool IsFireOnShip = false;  // that it burns is shown
  float FireFreq = 1;         // since fire and poison have last bitten
  float UnfireAuto = 0;       // until it goes out
  int UnfireInt = 0;          // the same, as the player was last told

  // ---- boarding and defeat

  bool wasCountedInQuests = false;
  float waitsAsPrize = 0;  // so long has her ring been open
  bool WasDestroyed = false, isLostBattleWithGhost = false;  // the player's, in its last fight

  // ---- the computer at the helm

  // The ship flees with fewer points of hull or of crew; never, when the first is not above 0.
  float AI_surrender_value = 0.35f, AI_surrender_value_team = 0.35f;
  float outOfReach = 0;     // for so long a beaten or chased one has been beyond the player's guns
  float AutoScanTimer = 0;  // since the lookout has last looked for obstacles
  float detour = 0;         // degrees by which she steers off her course, past land
  // For so long it turns away from one on its left or its right.
  float AlarmSygnal_L_2sec = 0, AlarmSygnal_R_2sec = 0;
  float RadialTarget = 0;  // radians, on the circle around its enemy
  // Each new ship gets another side from which to come, in radians.
  static inline float positionAround = 0;
  float mypositionAround = 0;
  int AI_Amunition = -1, AI_AmunitionDst = 0;
  const Tovar* AI_AmunitionDmg = nullptr;
  int ArtefUseCount = 0, ArtefUse = 0, Artef_Wait = 0;
  float ArtefUseTimer = 0;

  // ---- artefacts

  Array<int, ArtefactSlots> WasArtefactOnBoard{};  // by slot: the kind that stands on deck
  Array<bool, ArtefactSlots> Artefact_ON_pfx{};
  List<Ref<Object>> ArtefactGO;
  Ref<Object> ArtefactPlacingGO;  // its children are their places

  float Artef_01_period = 0;  // since they have last acted
  // For how long each will still act.
  float Artef_Shld = 0, Artef_Heal = 0, Artef_Reload = 0, Artef_speedUP = 0, Artef_Rotor = 0;
  float Artef_Octo = 0, Artef_OctoKraken = 0, Artef_Meteor = 0, Artef_Flash = 0;
  float Artef_Flamethrow = 0, Artef_magnetto = 0, Artef_Freez = 0, Artef_Poison = 0;
  Ref<Object> MagnCache, FlameCache;
  Ref<V_AnimRotation> PropellerCache;
  Ref<FxTexTrans> MyHealer, MyReload;
  Ref<Ship> FlameThisShip;
  Ref<Octopus> OctoOnMe;

  // ---- as the mirror of another player's ship: it glides from where it was to the newest pose that he sent

  static constexpr float moveDuration = 1;
  float SyncTime = 0;  // counts down from each pose
  Vec3 PrevMustBeHere, MustBeHere;
  float PrevMustBeRotation = 0, MustBeRotation = 0;  // degrees
  float moveTimeElapsed = 0;
  // Where the next physics step puts it, whatever it has run into, and how fast it goes there.
  bool needUpdatePosition = false;
  Vec3 newPosition, glideVelocity;

  // ---- looks. A model may lack any of these parts.

  int HerbIndex = 0, CaseColor = 0;
  int DecoInx_Nose = -2, DecoInx_Bort = -2, DecoInx_Aura = -2, DecoInx_Watr = -2,
      DecoInx_Path = -2;  // -2: none
  List<Ref<Object>> Decor_NOSE, Decor_BORT, Decor_AURA, Decor_WATR, Decor_PTCH;
  std::array<const List<Ref<Object>>*, 5> AllDecor() const {
    return {&Decor_NOSE, &Decor_BORT, &Decor_AURA, &Decor_WATR, &Decor_PTCH};
  }

  Ref<Object> MyVisualTransform, MyNewVisualTransform;  // the second has its +z at the bow
  Ref<Object> CaseLOD, CaseDET, CaseDET_Macht;          // the hull from afar and from near, and the masts
  Vec3 DetailCaseCoord;                                 // where the near hull belongs
  Quat DetailCaseRot;
  Ref<MeshRenderer> mainRenderer, Deck;
  List<Ref<MeshRenderer>> PaintParts;
  List<Ref<Object>> WithCollisionsOrRigid, LootChests;

  Ref<SailsController> sailsController;
  Ref<MeshRenderer> ParusesModel;
  List<Ref<Object>> ParusJunk;  // the panels of a junk's sails
  bool AlwaysShowFullSails = false;

  List<Ref<Object>> Canons, ShootPoint;  // first the right ones
  List<float> Otbros;                    // the recoil of each

  // The stages of damage, and which of them is shown and wanted.
  List<Ref<Object>> Damages, DamagesDeck;
  List<Asset<Material>> ParusesDamage;
  int CurTexCase = -1, NewTexCase = 0, CurTexPrs1 = -1, NewTexPrs1 = 0, CurTexTeam = -1, NewTexTeam = 3;
  Ref<ParticleSystem> MyFirePFX, MySmokePFX, MyPoison, MyBlindness;
  Ref<SoundSource> MyFireSound;

  Ref<Object> BoardingArea1, BoardingArea2, boardingCollider;
  Ref<PFX_Officers> Officers1;
  bool AllowOffixerSprite = true;
  Ref<Light> MyNightLight;
  Ref<ParticleSystem> MyNightLightsPFX;
  Array<float, 3> markerShows{};  // the shares of sails, crew and hull
  Ref<Label> MyMarkerLabel;

  // Only the player's.
  Ref<Object> CameraOffsetGO, FirstPersonCampos, PirateOnShip_, Wheel;
  Ref<Object> MapFP, MapPointFP;  // the chart on deck, and the ship on it
  float ShowHide = 0;             // how far that chart is lowered
  List<Ref<Object>> Compass_;     // its letters: north, south, west, east
  List<Ref<Camera>> LeftRightDamageCamera;
  bool isCamerasStacked = false;
  Ref<WindDirection> windDirection;

  // Only a tower's.
  Ref<Object> DestructibleHolder;
  Asset<Mesh> Damaged_Tower;
  Ref<ParticleSystem> DecorativeMagicTowerFX1, DecorativeMagicTowerFX2, DecorativeMagicTowerFX3;

  // ---- sailing (ship_sailing.cpp)

  // Pushes and turns it for one frame.
  void Swim();
  // Lets the canvas follow what is wanted.
  void MoveSails();
  void SailsRefresh();
  // Lights its lanterns by night.
  void UpdateSails();

  // ---- whom it sees (ship_search.cpp). Distances are squared.

  // The nearest enemy below `minDst` becomes the NearestEnemyShip, else none.
  void FindNearesShip(bool AlsoSearchTowersAndForts, float minDst, bool IgnoreOctopused, bool SearchEscaped);
  // Any ship that is at least so far away.
  Ref<Object> FindFarShip(float minDst) const;

  // ---- views (ship_views.cpp)

  static constexpr int ModelLayer = 14;
  // Sails and flags, while men fight on deck: who looks down on it sees through them.
  static constexpr int AloftLayer = 13;

  enum class ViewType { Zoom = -1, Default, FirstPerson, Boarding, CaptainSkills };
  void SetShipView(ViewType view);
  // Hulls, masts and sails.
  void PutModelOnItsLayer();
  // All else from this object down goes to the player's layer.
  void changeLayer(Object& go);
  // The cameras that show ornaments show the interface too.
  void InitCameraStacking();
  void OnLanguageChanged();
  // In the world; none for a ship that has no looks.
  std::optional<Bounds> ModelBounds() const;

  // ---- the sign over it (ship_marker.cpp). The player's ship and previews have none.

  // In the place of the one that it may have.
  void MakeMarker();
  void RefreshMarkerBars();
  // The ship has given up.
  void PaleMarkerBars();
  Ref<Image> PrecisionImage() const;
  Ref<Image> RelationsRenderer() const;

  // ---- paint and canvas (ship_paint.cpp)

  void SetCaseColor(int index);
  void SetHerb(int index);
  // Of a number that has no picture: the blank one.
  Asset<Texture> GetHerbTexture() const;
  // Without a material the sails keep theirs.
  void SetSailsTextureAndMaterial(Asset<Texture> texture, Asset<Material> material);
  bool IsJunk() const { return !ParusJunk.empty(); }

  // ---- ornaments (ship_finery.cpp)

  // One ornament of each kind, by its place in that kind's list; any other number takes it off.
  void SetDecor_Nose(int index) { SetDecor(Decor_NOSE, DecoInx_Nose, index); }
  void SetDecor_Bort(int index) { SetDecor(Decor_BORT, DecoInx_Bort, index); }
  void SetDecor_Aura(int index) { SetDecor(Decor_AURA, DecoInx_Aura, index); }
  void SetDecor_Water(int index) { SetDecor(Decor_WATR, DecoInx_Watr, index); }
  void SetDecor_Patch(int index) { SetDecor(Decor_PTCH, DecoInx_Path, index); }
  void SetAllDecor(int nose, int bort, int aura, int water, int patch);
  void SetDecor(const List<Ref<Object>>& ornaments, int& worn, int index);
  // Whether this model has a place for goods of that type and number.
  bool IsDecorAvailableForShip(KOR_global::SlotType type, int index) const;
  // After it has been put somewhere else: no trail shall lie across the jump.
  void ClearPFX_caller();
  void ClearPatchPFX();

  // ---- loading and aiming (ship_gunnery.cpp)

  // One frame of it; guns that fire by themselves do so here.
  void UpdateGuns();
  // The rings on the player's targets. Late in the frame: each scan of a lane takes its ring away.
  void ShowAims();
  // Of all cones the player is shown only those of his nearest enemy, once that is so near.
  static constexpr float WarningRange = 180;  // squared
  void WarnPlayer(const Broadside& side, bool isLoaded) const;
  // The player's shot, by command or by itself. False unless the side is loaded and has an enemy in its lane.
  bool FireSelectedAmunition(Broadside& side, float Prec_mul);
  // The aim that this frame adds, and what it takes while the lane is empty.
  static float GetPrecissionDelta(int targetZone);
  static void FadePrecissionTime(float& precissionTime, int targetZone);
  // The ring on its marker that fills while the player aims at it.
  void ChangeMyAimState(bool isActivate);
  // That of a ship which has left the lane runs empty, and then the ship is forgotten.
  static void SetPrecisionOnLastTarget(Ref<Ship>& lastTarget, float precision);
  // Steers to keep abeam what it has last fired at.
  void LockOnTarget();

  // ---- volleys (ship_volley.cpp)

  // 0 when nothing fired, 1 for the left side alone, else -1. With a `MultiplayerPrecission` and a
  // `ShootCount` other than -1 it repeats a volley of another player's game, whomever that was fired at.
  int CTRL_Shoot(const Tovar& CanonTovar, bool LeftBort, bool RightBort, float Prec_mul, bool SendMultiplayer,
                 float MultiplayerPrecission = -1, int ShootCount = -1);
  // In the place of those that still wait. `damageDeal` is what they will take from the target's hull.
  void FillCanonBalls(List<Ref<CanonBall>>& canonBallsCollection, int zalpCount, float zalpPrecission,
                      const Tovar& canonTovar, Ship& target, int& damageDeal);
  // The next ball leaves, if it is time.
  void ReleaseVolley(Broadside& side);

  // ---- hits (ship_damage.cpp, ship_damage_view.cpp, ship_ram.cpp)

  // What its defences let through.
  int GetDmgCaseWithDefence(int baseDmgCase) const;
  int GetDmgParusWithDefence(int baseDmgParus) const;
  int GetDmgTeamWithDefence(int baseDmgTeam) const;
  void HideBoardingAreas();
  // A red number that rises from a marker.
  static void ShowDamageDeal(int damageDeal, Ref<Object> parent);
  // What is beaten flies no flag.
  void ShowColours(bool show) const;
  void OnContact(const Contact& contact) override;

  // ---- poison, blindness and fire (ship_ailments.cpp)

  // Whether it is time for the fire to bite.
  bool FireFreqUpdate();
  void UpdateFire(bool bites);
  // Only for one that has a MyFirePFX.
  void CatchFire(float seconds);

  // ---- defeat (ship_defeat.cpp, ship_respawn.cpp)

  // She is beaten, as her own frame finds out, or the game that drives her says.
  void Fall();
  // One frame of being beaten, of going down, or else of sailing.
  void CheckForDestroing_And_SWIM();
  void CheckForDestroing_TOWER();
  void SinkShip(bool EpicBoom);
  // Credits it to the player, if he hit it last, and to the scripts. Only the first call counts.
  void CountItQuest(bool AddXp, bool AddFracRate, bool asBoarding);
  // The player is beaten, at sea or on foot.
  static void PlayerRespawn();
  static void ChargeDeathPenalty(bool removeOnlyItemPrem);

  // ---- the computer at the helm (ship_captain.cpp), and in a tower (ship_tower.cpp)

  void UpdateAI();
  // Sets the rudder for a turn by so many degrees.
  void RotateAngles(float angleDifferense);
  void AimTower();
  // Lets the balls of a volley leave one by one. While the map is shown, that is all that any ship does.
  void UpdateTowerLogic();

  // ---- driven by another game (ship_mirror.cpp)

  // She is that captain's from now on, and here only her mirror.
  void GiveHelm(int captain, int handovers);
  // This game drives her from now on. A captain's ship loses his name, and the computer sails her.
  void TakeHelm();
  // What her driver has sent: a place in this game's world, and degrees.
  void ReceivePose(const Vec3& place, float heading);
  // Moves the mirror for one physics step.
  void FollowOwner();
  // The mirror's aim zones, and what becomes of her when her driver falls silent.
  void UpdateMultiplayer();
  bool IsMirror() const { return !IsDrivenHere() && !IsTower; }

  // ---- artefacts (ship_artefacts.cpp, and what they do from frame to frame in ship_artefacts_frame.cpp)

  // Whom they would strike: the octopuses, all that reach far, and the flamethrower.
  struct ArtefactTargets {
    Ref<Ship> OctoTrg, MeteorFlashMortarMnogostwTrg, FlameThrowTrg;
  };
  // `power` is in percent; the player's comes from his goods. `AnyEnemyFar` says why there is no target.
  void RunArtefact(int SlotActivation, float power, const ArtefactTargets& targets, bool AnyEnemyFar,
                   bool SendNetwork);
  // The one in this slot finds whom it strikes, and its weather.
  bool IsOfUse(int slot, const ArtefactTargets& targets) const;
  // Also shows where it can be boarded.
  void UpdateArtefacts();
  // The glow and the sparks of one on deck, and of all of a kind.
  void SetArtefactPFX_ON(int slot);
  void SetArtefactPFX_OFF(int code);

  // ---- each frame (ship_frame.cpp)

  void MyUpdate();
  // At sea: guns, sinking and sailing.
  void UpdateShipLogic();
  void OnStep() override;
  void OnFrame() override;
  void OnLate() override;

  // ---- its life (ship_life.cpp, ship_fields.cpp)

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstRun() override;
  void OnDisabled() override;
  void OnDestroyed() override;
};
