#pragma once

#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/control/faded_things.h"

class Camera;
class Ship;
class V_camera;
struct Broadside;

// Leads the sea's camera. Its own object is the point around which that camera circles: it trails the
// player's ship, a little toward the side where he looks. On deck it lets the view pitch and roll with the
// ship. And it cuts to a cinematic view for a few seconds when a broadside is fired or a monster strikes.
class Auto_camera : public Component {
 public:
  static constexpr float NearestZoom = 1.3f;  // nearer than this is the deck
  static constexpr float FirstHeight =
      0.35f;  // of the camera's aim above the point, until the zoom says more

  static inline Ref<Auto_camera> singletone;
  static inline bool FirstPerson = false;  // the player looks from the deck
  static inline bool Rakurs = false;       // a cinematic view is shown
  // The view has followed an enemy, or was left aside by the player, and comes back over the bow when there
  // is no fight, or as near to it as an enemy in sight allows. The player's hand clears it.
  static inline bool isTurnedAway = false;
  static inline Ref<Ship> lookedBackAt;  // the player has chosen her while she was astern
  static inline Vec3 MidPointSmooth;     // trails the ship
  // Radians. The second follows the first, and turns the camera as it goes.
  static inline float TargRot = 0, CurRot = 0;

  Ref<V_camera> MainCamera;
  float Rot_wasZ = 0;  // CurRot of the frame before
  // So far the picture is moved to the right, of half its width: an enemy comes out from behind the panels,
  // and he keeps his bearings.
  float shift = 0;

  // The player has another ship.
  static void ComeAboard(Ship& ship);
  // The player sees his end from afar.
  static void LeaveLostShip();
  // The player looks through this camera for so many seconds. Toward their end it turns to the target, if
  // there is one.
  static void SetRakurs(Ref<Camera> setIt, float OnTime, Ref<Object> TargOn);
  static void OffRakurs();
  // Shows a broadside from a camera of the ship's side, as often as the settings want it: unless a finger is
  // at work, another enemy than its target is watched or near enough to fire, or no such camera shows both
  // ships.
  static void OfferViewOfBroadside(const Ship& ship, const Broadside& side);
  // Ends the cinematic view and leaves the deck, for whoever switches cameras next.
  static void LeaveSpecialViews();
  // Turns the view over the bow of the player's ship, at once.
  static void LookAhead();
  // The camera through which the player looks is gone: he comes back to that of the sea or of the map.
  static void LoseCamera();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFirstRun() override;
  void OnLate() override;

 private:
  bool LeadsCamera() const;
  void StandOnDeck(Ship& ship);
  void OpenZoom() const;
  void Frame(const Ship& ship);
  void FrameWhole(const Ship& ship);
  void Measure(const Ship& ship);
  void HandOverTurn();
  bool HasSailedOn(const Ship& ship);
  void LookOverBow(const Ship& ship);
  void LookUpAtSights(const Ship& ship);
  void ReturnToOpponent();
  void Trail(const Ship& ship);
  void KeepEnemyInView(const Ship& ship);
  void KeepInGlass();
  List<Ref<Object>> ThingsInTheWay(const Ship& ship) const;

  std::optional<float> wasWaterX;  // the deck's pitch in the frame before
  bool instantFirstMove = true;    // the point has not been placed in the frame before
  float handsOff = 0;              // seconds that she has sailed since the player turned the view
  float lookedAway = 0;            // and that he has left it aside in a fight
  float toAimed = 0;               // radians by which it turns from the one whom he watches
  float sideOfMasts = 1;           // on which he sees his enemy: 1 to the left, -1 to the right
  float sinceHardOver = 10;        // seconds
  float restingHand = 0;           // seconds since a hand was on the view
  List<Vec3> highSights;           // their tops
  float sinceSightsSought = 0;
  float stepBack = 0;  // so much farther off the camera stands, to see her at all
  Ref<const Ship> measured;
  float mastHeight = 0;  // of that ship
  FadedThings seenThrough;
  Ref<Ship> inGlass;     // at whom he looks through it
  float yawInGlass = 0;  // where she was in the frame before
};

// How far the point lies beside the ship, along x and z, for the camera's yaw and the ship's heading in
// radians.
Vec2 LookAside(float yaw, float heading);
// In degrees, from where his glass is held.
float YawThroughGlass(const Ship& ship);
// Near the middle of the picture.
bool StandsBeforeEye(const Ship& ship);
