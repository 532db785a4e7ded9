/*
 * Passes orders for the whole rig on to its sails, and keeps the ropes drawn between objects that
 * may move with them. The ropes are made once, in OnFirstRun, from the names of the objects below
 * the ship. After that OnLate redraws them while a sail is changing, and for one frame more. The
 * setting that is remembered is the last order, which slow sails may still be carrying out.
 */
#include "game/ships/rank13_ship.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/picture/line_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/ships/rank13_sail.h"

static const ComponentClass<Rank13Ship> registered("Rank13Ship");

namespace {

using SailStatus = Rank13Sail::SailStatus;

// A place where ropes are made fast.
struct LinePoint {
  Ref<Object> lineItem;
  std::string name;
  List<std::string> targets;
  float slack;
};

void FindLinePoints(const Object& above, std::vector<LinePoint>& found) {
  // The number is the sag as a share of the rope's length.
  static constexpr std::pair<const char*, float> slacks[] = {
      {"LineB_", 0.1f}, {"LineS_", 0.15f}, {"LineL_", 0.01f}, {"Line_", 0.05f}};
  for (Object* object : above.Children()) {
    for (auto [kind, slack] : slacks) {
      if (object->Name().find(kind) == std::string::npos) continue;
      List<std::string> parts = Split(object->Name(), '_');
      // "Line_a_b_c" gives the name "a" and the targets "b" and "c". The parts are counted from
      // the start of the object's name, so the kind has to stand first there.
      found.push_back({object, parts[1], {parts.begin() + 2, parts.end()}, slack});
      break;
    }
    // Points may lie at any depth, also below other points.
    FindLinePoints(*object, found);
  }
}

}  // namespace

void Rank13Ship::Fields(FieldList& f) {
  f.Content("allSails", &Rank13Ship::allSails);
  f.Content("BattleSails", &Rank13Ship::BattleSails);
  f.Content("showRunningLines", &Rank13Ship::showRunningLines);
  f.Content("lineRendererTemplate", &Rank13Ship::lineRendererTemplate);
  f.Content("lineDetail", &Rank13Ship::lineDetail);
}

// ---- orders

void Rank13Ship::SetAllSails() {
  for (const Ref<Rank13Sail>& sail : allSails) sail->ChangeStatus(SailStatus::Set);
  currentSailSetting = SailSetting::Full;
}

void Rank13Ship::FurlAllSails() {
  for (const Ref<Rank13Sail>& sail : allSails) sail->ChangeStatus(SailStatus::Furled);
  currentSailSetting = SailSetting::Furled;
}

void Rank13Ship::SetBattleSails() {
  // Only members of allSails get an order; one that is listed in BattleSails alone is not reached.
  for (const Ref<Rank13Sail>& sail : allSails)
    sail->ChangeStatus(BattleSails.Contains(sail) ? SailStatus::Set : SailStatus::Furled);
  currentSailSetting = SailSetting::Battle;
}

void Rank13Ship::ImmediatelyFurlAllSails() {
  for (const Ref<Rank13Sail>& sail : allSails) sail->ImmediatelyFurlSail();
  currentSailSetting = SailSetting::Furled;
  // Sails that arrive at once are never seen changing by OnLate, so the ropes would stay where
  // they were without this.
  updateRopes = true;
}

void Rank13Ship::ImmediatelySetAllSails() {
  for (const Ref<Rank13Sail>& sail : allSails) sail->ImmediatelySetAllSails();
  currentSailSetting = SailSetting::Full;
  updateRopes = true;
}

void Rank13Ship::UpdateCloth(const Vec3& acceleration) {
  for (const Ref<Rank13Sail>& sail : allSails) sail->SetAcceleration(acceleration);
}

// ---- ropes

void Rank13Ship::OnFirstRun() {
  if (!showRunningLines) return;
  std::vector<LinePoint> points;
  // The points are gathered before "Lines" is created, so the search does not run through the
  // ropes' own parent.
  FindLinePoints(Owner(), points);
  lineParent = Object::Create("Lines", Owner());
  // Each pair of a target and a point of that name gets a rope: two points that share a name both
  // get one, and a target that matches no point gets none.
  for (const LinePoint& start : points)
    for (const std::string& target : start.targets)
      for (const LinePoint& end : points)
        if (end.name == target) AddRope(start.lineItem, end.lineItem, start.slack);
}

void Rank13Ship::AddRope(Ref<Object> start, Ref<Object> end, float slack) {
  Ref<LineRenderer> line = World::Copy(*lineRendererTemplate, lineParent)->Get<LineRenderer>();
  // This is the length of the scale vector, so a ship with a scale of 1 on each axis has ropes
  // 1.73 times as wide as the template's.
  float size = Owner().LocalScale().Length();
  line->startWidth *= size;
  line->endWidth *= size;
  float length = (end->Position() - start->Position()).Length();
  // The 2 added here give even a very short rope both its ends, and keep Draw from dividing by
  // zero. At a detail of 1, a rope 10 units long has 12 points. The number stays as it is when the
  // rope's length changes later.
  line->points.resize(static_cast<size_t>(RoundEven(length * lineDetail + 2)));
  Draw(linePoints.emplace_back(Rope{line, start, end, slack}));
}

void Rank13Ship::Draw(const Rope& rope) {
  Vec3 start = rope.start->Position(), end = rope.end->Position();
  // A rope 10 units long with a slack of 0.05 hangs 0.5 lower in its middle.
  float sag = (end - start).Length() * rope.slack;
  List<Vec3>& points = rope.line->points;
  for (int i = 0; i < points.Count(); ++i) {
    float along = static_cast<float>(i) / static_cast<float>(points.Count() - 1);
    // The sine is 0 at both ends, so the rope meets its two objects, and 1 halfway. The curve is
    // worked out in the world, so that it hangs straight down however the ship heels, and is then
    // brought into the space of the line's object.
    points[i] = rope.line->Owner().ToLocal(Lerp(start, end, along) - Up * (std::sin(along * Pi) * sag));
  }
}

void Rank13Ship::OnLate() {
  bool isMoving =
      std::ranges::any_of(allSails, [](const Ref<Rank13Sail>& sail) { return sail->IsChanging(); });
  // In the frame in which the last sail arrives, isMoving is already false; the flag left by the
  // frame before still has the ropes drawn at their final place.
  if (updateRopes || isMoving)
    for (const Rope& rope : linePoints) Draw(rope);
  // Once more after the last sail has arrived.
  updateRopes = isMoving;
}
