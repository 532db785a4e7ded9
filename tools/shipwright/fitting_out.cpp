/*
 * Fills in the description of one ship: colliders, meshes, sails, gun and camera positions, all
 * derived from its measures, hull, rigging and joinery. Write walks the tree once, and each helper
 * gets the tag under which it works. Most of them only place things and keep no state. Meshes are
 * referred to by names built from the ship's name, so these must match the names under which the
 * models are saved.
 */
#include "tools/shipwright/fitting_out.h"

#include <algorithm>

#include "engine/base/text.h"
#include "tools/shipwright/wreckage.h"

namespace {

// "#Name_0 #Name_1 ..."
std::string Links(const char* name, int count) {
  std::string links;
  for (int i = 0; i < count; ++i) links += (i == 0 ? "#" : " #") + Numbered(name, i);
  return links;
}

}  // namespace

void FittingOut::Write(Tag ship) const {
  Body(ship);
  Tag visual = ship["Model"]["Visual"];
  Looks(visual);
  Tag sails = visual["ParusesModel"];
  // The curse is asked first, so a cursed ship gets loose sails and ropes even if its rigging has
  // panels. A plain rig needs just one mesh for all its sails.
  if (m.cursed)
    CursedRig(ship, sails);
  else if (!rigging.panels.empty())
    JunkRig(ship, sails);
  else
    sails.Set("mesh", m.name + "/Sails")["BasicSails"];
  Battle(visual);
  if (m.bowChasers) Chasers(ship, true);
  if (m.sternChasers) Chasers(ship, false);
  Troubles(visual);
  Places(visual);
  DeckView(visual);
  Broadsides(ship["Cameras"]);
  Portraits(ship["Cameras"]);
}

void FittingOut::Body(Tag ship) const {
  // Upright walls, so that ships which meet are pushed apart and not over each other.
  std::vector<Vec3> points;
  for (float u : {0.0f, 0.12f, 0.35f, 0.7f, 1.0f})
    for (float side : BothSides) {
      // At the tip of the bow one side is enough. The other four stations give two, which makes 18
      // points with the upper and lower ones.
      if (u == 0 && side < 0) continue;
      for (float y : {-m.draught, hull.Rail(u)})
        points.push_back({side * hull.HalfBreadth(u, m.freeboard), y, hull.Z(u)});
    }
  ship["HullCollider"].Set("points", points);
  ship["Ship"].Set("CaseIndex", ToText(m.number)).Set("ArtefactsLimit", ToText(m.artefacts));
  // The markers over these three leave room for the masts by themselves.
  if (m.number >= 11 && m.number <= 13) ship["Ship"].Set("mainRenderer", "#CaseLOD");
  ship["Buoyancy"].Set("size", Tag::Text(Vec2{m.beam, m.length}));
  ship["Wake"].Set("length", m.length).Set("width", m.beam);
  // The areas lie 0.3 beyond the sides: a beam of 0.33 puts them 0.465 from the middle.
  ship["BoardingArea1"].At(Right * (m.beam / 2 + 0.3f));
  ship["BoardingArea2"].At(Right * -(m.beam / 2 + 0.3f));
}

void FittingOut::Looks(Tag visual) const {
  // Both views of the ship share hull and masts, near and far. Only the one aboard gets the
  // trifles and poles.
  Tag seen = visual["CaseLOD"], aboard = visual["CaseDET"];
  for (Tag body : {seen, aboard}) body.Set("mesh", m.name + "/HullNear").Set("farMesh", m.name + "-far/Hull");
  for (Tag masts : {seen["Masts"], aboard["Spars"]})
    masts.Set("mesh", m.name + "/Masts").Set("farMesh", m.name + "-far/Masts");
  for (const char* part : {"Gear", "Gratings"}) seen[part].Set("mesh", m.name + "/" + part);
  aboard["Trifles"].Set("mesh", m.name + "-more/Trifles");
  aboard["CaseDET_Macht"].Set("mesh", m.name + "-more/Poles");
  std::vector<Vec3> lights = joinery.Lanterns();
  lights.push_back(rigging.MastheadLantern());
  visual["MyNightLightsPFX"].Set("rate", static_cast<float>(lights.size()) * 2).Set("places", lights);
  visual["MyNightLight"].At(hull.OnDeck(0.9f, 0) + Up * 0.2f);
}

// ---- rigs

void FittingOut::JunkRig(Tag ship, Tag sails) const {
  // Every panel has a sail and two poses, set and furled, which belong together by number. The
  // count therefore goes up only in the last of the three.
  Tag poses = ship.Add("Poses").Set("active", "false");
  int count = 0;
  for (const Rigging::Panel& panel : rigging.panels) {
    sails.Add(Numbered("ParusJunk", count), "Ships.parts.panel")
        .At(panel.sail.Frame())
        .Set("Cloth.mesh", m.name + "/" + Numbered("Panel", count));
    poses.Add(Numbered("ParusJunkStartPos", count)).At(panel.sail.Frame());
    poses.Add(Numbered("ParusJunkFinPos", count++)).At(panel.furled).Set("scale", panel.folded);
  }
  sails["JunkSails"];
}

void FittingOut::CursedRig(Tag ship, Tag sails) const {
  ship["Ship"].Set("isZombieCrew", "true").Set("maximumMorale", "true").Set("LockSetDecor", "true");
  ship["Ship"].Set("ParusesDamage", "sail-worn sail-torn sail-rags");
  sails["Sails_GrimReaper"].Set("shipSails", "#ParusesModel");
  Tag rig = sails["Rank13Ship"].Set("lineRendererTemplate", "Ships/parts/rope").Set("lineDetail", 14);
  std::string battle;
  int count = 0, ropes = 0;
  for (const Sail& sail : rigging.sails) {
    std::string name = Numbered("Sail", count++);
    Tag object = sails.Add(name, "Ships.parts.cursed-sail").At(sail.Frame());
    Tag canvas = object["SailFull"].Set("mesh", m.name + "/" + name);
    // Those that are lowered slide down their stays.
    if (sail.bundle.to != sail.spar.to) {
      object.Set("BottomPosition", sail.bundle.At(0.5f));
      // The furled sail is as wide as its bundle: a bundle of 0.3 on a spar of 0.4 gives a scale
      // of 0.75 across.
      object.Set("FurledScale", Vec3{sail.bundle.Way().Length() / sail.spar.Way().Length(), 0.3f, 0.1f});
    }
    if (sail.atHalf > 0.5f) battle += (battle.empty() ? "#" : " #") + name;
    // The rope number runs on over all sails, so each clew and its cleat form a pair of names that
    // occurs once.
    for (size_t end = 0; end < sail.cleats.size(); ++end) {
      std::string rope = ToText(ropes++);
      // The clew hangs below the sail's own object, so its place is turned into the sail's frame.
      // The cleat hangs below the sails as a whole and needs no such step.
      Pose corner = Inverse(sail.Frame()) * Pose{sail.far.At(static_cast<float>(end))};
      canvas.Add("Line_clew" + rope + "_cleat" + rope).At(corner.position);
      sails.Add("Line_cleat" + rope).At(sail.cleats[end]);
    }
  }
  rig.Set("allSails", Links("Sail", count)).Set("BattleSails", battle);
}

// ---- places

void FittingOut::Battle(Tag visual) const {
  for (float side : BothSides) {
    int count = 0;
    // Numbers start again at 0 on each side. The shot leaves one port size outside the hull,
    // turned 90 degrees to that side.
    for (const Vec3& port : hull.GunPorts(side))
      visual["MyShootPoints"]
          .Add(Numbered(side > 0 ? "Left" : "Right", count++))
          .At({port + Right * (side * hull.PortSize()), Quat::Yaw(side * 90)});
  }
  for (int i = 0; i < 4; ++i) {
    float u = 0.2f + 0.21f * static_cast<float>(i);
    visual["MyShootTargets"].Add(Numbered("Target", i)).At(hull.OnDeck(u, 0));
  }
  // The table has four places, so m.artefacts must not exceed 4.
  static constexpr Vec2 artefacts[] = {{0.13f, 0}, {0.94f, 0}, {0.44f, 0.55f}, {0.44f, -0.55f}};
  for (int i = 0; i < m.artefacts; ++i)
    visual["ArtefactPlacingGO"].Add(Numbered("Place", i)).At(hull.OnDeck(artefacts[i].x, artefacts[i].y));
}

void FittingOut::Chasers(Tag ship, bool atBow) const {
  // The pair is placed at the point midway between its guns, and the muzzles are then given
  // relative to that point.
  Pose between = hull.Chaser(atBow, 0);
  Tag guns = ship.Add(atBow ? "BowChasers" : "SternChasers", "Ships.parts.chasers").At(between);
  if (!atBow) guns.Set("FrontCanons", "false");
  for (int i = 0; i < 2; ++i)
    guns["Muzzles"][Numbered("Chaser", i)].At(Inverse(between) * hull.Chaser(atBow, BothSides[i]));
}

void FittingOut::Troubles(Tag visual) const {
  for (int i = 0; i < WreckageStages; ++i) {
    visual["Wreckage"][Numbered("Damages", i)].Set("mesh", m.name + "-more/" + Numbered("Side", i));
    visual["Wreckage"][Numbered("DamagesDeck", i)].Set("mesh", m.name + "-more/" + Numbered("Deck", i));
  }
  Vec3 seats[] = {hull.OnDeck(0.3f, 0.4f), hull.OnDeck(0.55f, -0.4f), hull.OnDeck(0.85f, 0.2f)};
  // The reference matters: with a copy the seats would stay on the planks. All four troubles then
  // use the same raised seats.
  for (Vec3& seat : seats) seat.y += 0.04f;
  for (const char* trouble : {"MyFirePFX", "MySmokePFX", "MyPoison", "MyBlindness"})
    visual["Troubles"][trouble].Set("places", seats);
}

void FittingOut::Places(Tag visual) const {
  // Flags grow with the square root of the length, so that they neither vanish on small ships nor
  // swamp large ones. A length of 1.2 gives 1, and 2.7 gives 1.5.
  float size = std::sqrt(m.length / 1.2f);
  visual["Masthead"].At(rigging.At(rigging.Highest(), 1)).Scaled(size);
  visual["Ensign"].At(hull.Ensign()).Scaled(size * 0.87f);
  // Figureheads are modelled for a hull 0.33 wide, so the ratio of the beams makes them fit this
  // one.
  visual["Bow"].At(hull.Figurehead()).Scaled(m.beam / 0.33f);
  visual["Stern"].At(Forward * hull.Z(1)).Scaled(m.beam / 0.33f);
  visual["Waterline"].Scaled(m.length);
  visual["CaptainsPlace"].At(hull.CaptainsPlace());
}

void FittingOut::DeckView(Tag visual) const {
  // Since z grows towards the stern, the eye stands behind the helm, above it and a little to one
  // side.
  visual["FirstPersonCampos"].At(joinery.Helm().position + Vec3{0.018f, 0.073f, 0.095f});
  visual["CaseDET"]["Helm"].At(joinery.Helm().position);
  // The right ones come first.
  int count = 0;
  for (float side : {-1.0f, 1.0f})
    for (const Pose& gun : joinery.DeckGuns(side)) visual["CaseDET"][Numbered("Gun", count++)].At(gun);
}

// In lengths of the ship, so that every hull fills the picture alike.
void FittingOut::Broadsides(Tag cameras) const {
  struct Shot {
    Vec3 eye, aim;
  };
  // Of a left broadside: low over the water from the other side, so that the ship lies beside the enemy and
  // both stay clear of the helm and the fire button, in the lower corners.
  static constexpr Shot broadsides[] = {{{-2.9f, 0.5f, 2.2f}, {4, 0.2f, 0}},
                                        {{-2.9f, 0.5f, -2.2f}, {4, 0.2f, 0}},
                                        {{-3.2f, 0.8f, 2.7f}, {4, 0.2f, 0}},
                                        {{-2.5f, 0.4f, -2}, {1, 0.3f, 0}}};
  int count = 0;
  // Mirroring x turns a left broadside into a right one. The eye is scaled by the ship's length
  // but the direction is not, as scaling would not change it. The count takes cameras 0 to 7, and
  // Portraits goes on from 8.
  auto place = [&](const Shot& shot, float side) {
    Vec3 mirror{side, 1, 1};
    cameras[Numbered("LeftRightDamageCamera", count++)].At(
        {shot.eye * mirror * m.length, Quat::LookRotation((shot.aim - shot.eye) * mirror)});
  };
  for (float side : BothSides)
    for (const Shot& shot : broadsides) place(shot, side);
}

// What the captain adorns: bow, coat of arms, and the hull with all else. It fills half of the picture's
// height, for panels stand around it. The camera of the flags stands in ship.xml, and turns with them.
void FittingOut::Portraits(Tag cameras) const {
  auto take = [&](int number, Vec3 middle, float height, Vec3 from) {
    // At distance 1 a view of 40 degrees is 2 * tan(20) = 0.728 high. To fill 0.55 of the picture,
    // something 0.2 high needs a distance of 0.2 / 0.55 / 0.728, or 0.5.
    constexpr float share = 0.55f, seenFromOne = 0.728f;  // by 40 degrees
    Vec3 way = from.Normalized();
    cameras[Numbered("LeftRightDamageCamera", number)].At(
        {middle + way * (height / share / seenFromOne), Quat::LookRotation(-way)});
  };
  // The result of the search is used at once, so at least one sail, or one panel if there are any,
  // has to bear the arms.
  const Sail& painted =
      rigging.panels.empty()
          ? *std::ranges::find_if(rigging.sails, &Sail::HasArms)
          : std::ranges::find_if(rigging.panels, &Sail::HasArms, &Rigging::Panel::sail)->sail;
  // Before square sails the jibs swing out to lee.
  Vec3 aside = painted.cut == Sail::Cut::Square ? Right * 0.42f : Vec3{};
  take(8, hull.Figurehead(), m.beam * 0.66f, {0.85f, 0.25f, -0.55f});
  // The camera stands on the side to which the sail bellies, slightly raised, so that it sees the
  // swollen face.
  take(9, painted.arms->middle, painted.arms->size * 1.25f, painted.belly.Normalized() + aside + Up * 0.1f);
  take(11, {0, m.length * 0.15f, m.length * 0.02f}, m.length * 0.62f, {0.85f, 0.28f, 0.45f});
}
