#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"

class Bubble;
class PointOnMap;
class Template;
struct NewEvent;

// Tells the name of a place on the map, whose it is, and whether these are friends; of a town also what is
// worth fetching there. It speaks from beside the marker, wherever the camera goes, until the captain touches
// anything; touched itself, it sends the ship there.
class PlaceInfo : public UiPart {
 public:
  static void Tell(PointOnMap& place);
  // When his ship has come there: he has not asked, so it soon leaves the chart to him.
  static void TellOnArrival(PointOnMap& place);
  // At sea, when he has come out there. A town says it over its quay.
  static void Welcome(const PointOnMap& place);
  // The place's name, how the captain is received, what prices are like, or that there is a fight.
  static std::string InShort(const PointOnMap& place);
  // What all scripts say that want him to go there, but for that of the place itself.
  static std::string WhoWantsHimAt(Vec2 place, const NewEvent* host);
  // The harbour or fort of which these speak there.
  static Ref<PointOnMap> WhereHeIsWantedAt(Vec2 place);
  // The nearest to which a story leads that the journal has as news.
  static std::optional<Vec3> NewGoal();
  // The one whose marker lies under a finger that points there: x and z. A finger is broad.
  static constexpr float Finger = 44;  // interface units
  static Ref<PointOnMap> PlaceAt(Vec2 onMap, float reach = Finger);
  // The place where his ship lies, if he moves the target from its sign, or from her own beside that.
  static Ref<PointOnMap> HersLeftFrom(Vec2 from);
  // Which sign he means who has pushed the target there by keys or stick: not the one where his ship lies.
  // After a short push it is the next one on that side, after a long one perhaps none.
  static Ref<Object> SignReached(Vec2 onMap, Vec2 from);

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  void StandBeside() const;
  void SailThere() const;
  void AddWares() const;
  bool LiesBehind(const std::vector<Rect>& panels) const;
  // False where it covers one of them on any side.
  bool KeepBubbleOff(const std::vector<Rect>& panels) const;

  Asset<Template> Wares;
  Ref<PointOnMap> place;
  Ref<Bubble> bubble;   // that speaks of it
  double leavesAt = 0;  // in real time, if it does so by itself
};
