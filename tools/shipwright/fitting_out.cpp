#include "tools/shipwright/fitting_out.h"

#include <algorithm>

#include "engine/base/text.h"

namespace {

std::string Numbered(const char* name, size_t number) { return name + ("_" + std::to_string(number)); }

}  // namespace

void FittingOut::Write(Tag ship) const {
  Body(ship);
  Tag visual = ship["Model"]["Visual"];
  Looks(visual);
  Battle(visual);
  Places(visual);
  DeckView(visual);
  Cameras(ship["Cameras"]);
}

void FittingOut::Body(Tag ship) const {
  // Upright walls, so that ships which meet are pushed apart and not over each other.
  std::vector<Vec3> points;
  for (float u : {0.0f, 0.12f, 0.35f, 0.7f, 1.0f})
    for (float side : {1.0f, -1.0f}) {
      if (u == 0 && side < 0) continue;
      for (float y : {-m.draught, hull.Rail(u)})
        points.push_back({side * hull.HalfBreadth(u, m.freeboard), y, hull.Z(u)});
    }
  ship["HullCollider"].Set("points", points);
  ship["Ship"].Set("CaseIndex", ToText(m.number));
  ship["Buoyancy"].Set("size", Tag::Text(Vec2{m.beam, m.length}));
  ship["Wake"].Set("length", m.length).Set("width", m.beam);
  ship["BoardingArea1"].At({m.beam / 2 + 0.25f, 0, 0});
  ship["BoardingArea2"].At({-m.beam / 2 - 0.25f, 0, 0});
  ship["BoardingSizer"].At({m.beam / 2, 0, 0});
}

void FittingOut::Looks(Tag visual) const {
  visual["CaseLOD"].Set("mesh", m.name + "/HullNear")["Masts"].Set("mesh", m.name + "/Masts");
  visual["CaseDET"].Set("mesh", m.name + "/HullNear")["Spars"].Set("mesh", m.name + "/Masts");
  visual["ParusesModel"].Set("mesh", m.name + "/Sails");
}

void FittingOut::Battle(Tag visual) const {
  for (float side : {1.0f, -1.0f}) {
    std::vector<Vec3> muzzles = hull.Muzzles(side);
    for (size_t i = 0; i < muzzles.size(); ++i)
      visual["MyShootPoints"].Add(Numbered(side > 0 ? "Left" : "Right", i)).At(muzzles[i]).Turned({0, side * 90, 0});
  }
  for (size_t i = 0; i < 3; ++i) {
    float u = 0.25f + 0.25f * static_cast<float>(i);
    visual["MyShootTargets"].Add(Numbered("Target", i)).At({0, hull.Rail(u) * 0.8f, hull.Z(u)});
  }
  for (size_t i = 0; i < 10; ++i) {
    float u = 0.24f + 0.068f * static_cast<float>(i), side = i % 2 ? 1.0f : -1.0f;
    visual["CrewSpounPoints"].Add(Numbered("Man", i)).At(hull.OnDeck(u, side * 0.5f));
  }
}

void FittingOut::Places(Tag visual) const {
  const Mast& main = *std::ranges::max_element(m.masts, {}, &Mast::height);
  float size = std::sqrt(m.length / 1.2f);
  visual["Masthead"].At(rigging.At(main, 1)).Scaled(size);
  visual["Foretop"].At(rigging.At(m.masts.front(), 1)).Scaled(size);
  if (&main == &m.masts.front()) visual["Foretop"].Set("active", "false");
  visual["Ensign"].At(hull.EnsignTop()).Scaled(size);
  visual["Bow"].At(hull.Figurehead()).Scaled(m.beam / 0.33f);
  visual["Stern"].At({0, 0, hull.Z(1)}).Scaled(m.beam / 0.33f);
  visual["Waist"].At(hull.OnDeck(0.45f, 0));
  visual["Sides"].Set("scale", Vec3{m.beam, m.freeboard, m.length});
  visual["Waterline"].Scaled(m.length);
  visual["CaptainsPlace"].At(hull.OnDeck(hull.Helm() + 0.04f, 0.3f));
}

void FittingOut::DeckView(Tag visual) const {
  visual["FirstPersonCampos"].At(hull.OnDeck(hull.Helm() + 0.06f, 0) + Vec3{0, 0.07f, 0});
}

void FittingOut::Cameras(Tag cameras) const { cameras.Scaled(1); }
