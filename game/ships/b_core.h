#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Material;
class Mesh;
class Ship;
class Telegraph;
class Template;
class TowarLootLoad;
struct Loot;
struct NewEvent;
struct PlayerShipConfig;
struct ShipParams;
struct Sound;
struct Tovar;

// How a new ship comes onto the sea.
struct ShipLaunch {
  int UniqueID = 0;  // 0: one that no other ship has
  int Flag = 0;
  int Frac = -1;  // of a ship that has a class, this is only the one to return to: its flag gives the faction
  float SpounX = 0, SpounY = 0;  // x and z
  float Angle = 0;               // degrees
  bool isMy = false, isAI = false;
  float TargetSpped = 0;
  bool isqwest = false;
  bool isQwestChangeTeam = false;    // a quest's ship of a class sails as its faction's hostile kind
  const Loot* Loot_Index = nullptr;  // none: that of its class
};

// The heart of the sea: it knows the player's ship and heals it, makes all ships, and puts the effects of
// battle on the water.
class B_Core : public Component {
 public:
  static inline Ref<B_Core> MySelf;
  // Ask each time: a change of outfit may put another one in its place.
  static inline Ref<Ship> MyShip;
  static inline Ref<Ship> LastSpounedShip;
  static inline bool LocaLoad = false;  // a location is being built, and new pickups are a part of it
  // Seconds until the bell, a collision and the crew may be heard again.
  static inline float AlarmBellT = 0, OneColisSound = 0, TeamTimer = 0;

  // ---- ships (b_core_spawns.cpp). A model that does not exist is refused, with a line in the log.

  // Of a hull model, counted from 0. With `isMy` it becomes the player's, and its outfit may replace it
  // at once: ask MyShip or LastSpounedShip afterwards.
  void InitShipAsPlayer(int CaseView, const ShipLaunch& launch);
  Ref<Ship> InitShipAsPlayer(const ShipParams& Config, const ShipLaunch& launch);
  Ref<Ship> InitShipAsPreview(const Tovar& shipTovar, Vec3 position, Quat rotation);
  // After the ship of another player; none when no player can have such a ship.
  Ref<Ship> SpawnPlayerShipFromConfig(const PlayerShipConfig* shipConfig, std::shared_ptr<NewEvent> eve,
                                      float spawnX, float spawnY, bool isQuest, float angle);
  // What such a ship is to others.
  static ShipParams ClassOf(const PlayerShipConfig& config);
  static Asset<Template> LoadShip(int index);
  Ref<Telegraph> NewAimZone() const;
  // The player's, unless a fight is on.
  static void HEAL_SHIP(bool anywayDO);
  // The faction that a word of the ships' catalogue stands for; -1 for an unknown one.
  static int ParseFraction(std::string_view fractionName);

  // ---- what is put on the water, with its sound

  // A goods index below 0 is gold.
  void Put_PickUp(Vec3 where, int TowarIndex, int counts, bool localPickup, Ref<Object> ItParent);
  void PutMine(Vec3 where, Ref<Ship> owner, float power);
  void PutSmallWaterSplash(Vec3 where, bool WithSound);
  void PutEpicWaterSplash(Vec3 where, float volume);
  void PutFlash(Vec3 where);
  void PutSinkin(Vec3 where);
  void PutSinkinFast(Vec3 where);
  void PutEpicBoom(Vec3 where);
  void PutEpicBoomSmall(Vec3 where);
  void PutMiddleBoom(Vec3 where);
  void PutSmallHit(Vec3 where);
  void PutCollision(Vec3 where);
  void PutCatchCanonball(Vec3 where);
  void PutTeamScreem(Vec3 where);
  void PutShieldHit(Vec3 where);
  void PutFlamethrower(Vec3 where);
  void GetTreashure();

  // ---- what these are made of

  Ref<TowarLootLoad> TowarLootLoad_;
  Asset<Template> _Telegraph, Marker, TownArea, HPDamage, ChangeOrEquip_BTN_remote;
  List<Asset<Template>> AllSnarTypeList;  // balls, by kind of ammunition
  List<Asset<Template>> Pref_PickUp;      // one for gold, two for goods
  List<Asset<Template>> Pref_Artefacts;
  Asset<Template> SinkinPFX_template, SinkinFast, CollidePFX_template;
  Asset<Template> EpicBoomPFX_template, EpicBoomPFX_template_small, MiddleBoomPFX_template,
      SmallBoomPFX_template;
  Asset<Template> EpicWaterSplash, SmallWaterSplash, CatchCanonball, HitFX_Shield, MineTemplate, Flash;
  Asset<Template> FastRepair_Pref, FastRELOADER_Pref, IceRain, DelayAttak, Octopus_, Meteor;

  List<Asset<Material>> Ship_Cases_Mtrl, Ship_Deck_Mtrl, Ship_Flags_Mtrl;
  Asset<Material> MapSmall0, MapSmall1, MapSmall2, MapSmall3;  // the chart on deck, by sea

  List<Asset<Sound>> Shooting, CustomShooting, Hit, SmallHit, HitShip, MiddleExplose, BigExplose;
  List<Asset<Sound>> WaterSplashes, FlashSnd, TeamScreem, DeployingSails, AllLandingFX;
  Asset<Sound> AlarmBell, WaterSplashSound, SinkinSound, treashuresound, DLC_cageOpen;
  Asset<Sound> magicShieldFX, FlameThrower, IceRainSound, Healer;

  // The sway of the officers on deck: its phase in radians, and the angle of each in degrees.
  float Rotor1 = 0;
  Array<float, 7> angleF{};

  static void Fields(FieldList& f);
  static void EffectFields(FieldList& f);
  void OnCreated() override { MySelf = this; }
  void OnFrame() override;
};
