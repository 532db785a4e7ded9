// What those who fight on foot wear over their bodies.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

using Hide::Sides;

Piece OnTrunk(const std::function<void(Part&)>& carve) {
  return [=](Fighter& f) {
    carve(f.wood);
    f.FollowTrunk();
  };
}

Piece Stripes(Color color) {
  return OnTrunk([=](Part& part) {
    for (float y : {26.4f, 30.0f, 33.6f, 37.2f})
      Carve(part, {Around(y, 0.25f), Around(y + 0.9f, 0.4f), Around(y + 1.8f, 0.25f)}, color);
  });
}

Piece Rags(Color cloth) {
  return OnTrunk([=](Part& part) {
    Outline high, low;
    for (int i = 0; i < 18; ++i) {
      float around = static_cast<float>(i) * 20;
      high.push_back(OnCut(Around(22, 0.5f), around));
      low.push_back(OnCut(Around(i % 2 ? 20 : i % 3 ? 16.8f : 18.2f, 0.9f), around));
    }
    Wrap(part, {low, high}, cloth);
  });
}

Piece Patch(Color cloth) {
  return OnTrunk([=](Part& part) {
    part.Box(Milli(2, 30, 5.4f), Milli(3.2f, 3.4f, 0.5f), cloth);
    part.Box(Milli(-1.6f, 33, -4.8f), Milli(3.6f, 4, 0.5f), cloth);
  });
}

Piece Front(Color shirt) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Milli(0, 24, 4.5f, 2, 1.1f), Milli(0, 32, 5.2f, 3, 1.2f), Milli(0, 38, 4.6f, 3.9f, 1.3f),
           Milli(0, 41.6f, 3, 3, 1.5f)},
          shirt, 6);
  });
}

Piece Lapels(Color cloth) {
  return OnTrunk([=](Part& part) {
    for (float s : Sides)
      Carve(part,
            {Milli(s * 1.9f, 24.4f, 5.2f, 0.7f, 0.6f), Milli(s * 3.2f, 33, 5.7f, 1.5f, 0.6f),
             Milli(s * 4.6f, 38.6f, 4.7f, 1.5f, 0.7f), Milli(s * 4, 41.6f, 2.6f, 0.6f, 0.8f)},
            cloth, 5);
  });
}

Piece Collar(Color cloth) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Milli(0, 39.6f, -0.4f, 5.6f, 4.6f), Milli(0, 41.6f, -0.8f, 5.2f, 5),
           Milli(0, 43.4f, -1.2f, 5.6f, 5.2f)},
          cloth);
  });
}

Piece CoatTails(Color cloth, Color hem) {
  return [=](Fighter& f) {
    // At the back and the sides it covers the hips.
    Carve(f.wood,
          {Milli(0, 16.4f, -2.2f, 9, 4.2f), Milli(0, 19, -1.8f, 8.8f, 4.5f), Milli(0, 22, -0.8f, 7.7f, 4.8f)},
          cloth);
    f.wood.Follow(f.hips);
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float z, float wide, float deep) {
        return Milli(l.side * x, y, z, wide, deep);
      };
      Carve(f.wood,
            {at(3.4f, 22.4f, -2, 3, 2), at(4, 19.8f, -3.2f, 4, 2.8f), at(4.6f, 16.4f, -4.6f, 4.7f, 2.9f),
             at(5.1f, 13, -5.3f, 5.1f, 2.8f)},
            cloth);
      Carve(f.wood, {at(5.1f, 13.2f, -5.2f, 5.2f, 2.9f), at(5.2f, 11.5f, -5.6f, 5.4f, 2.9f)}, hem);
      for (float y : {18.4f, 15.4f})
        Knob(f.wood, Milli(l.side * 2, y, -7.1f - (17.6f - y) * 0.24f), Milli(0.7f, 0.7f, 0.5f), gold, 5);
      f.wood.Follow(l.tail);
    }
  };
}

Piece Apron(Color cloth) {
  return [=](Fighter& f) {
    Carve(f.wood,
          {Milli(0, 24, 5, 4.6f, 1), Milli(0, 31, 5.7f, 3.8f, 0.8f), Milli(0, 36.4f, 5.2f, 3.2f, 0.7f)},
          cloth, 6);
    Carve(f.wood, {Around(22.4f, 0.4f), Around(23.2f, 0.8f), Around(24, 0.4f)}, Dimmed(cloth, 0.8f));
    f.FollowTrunk();
    Carve(f.wood,
          {Milli(0, 12.6f, 6.4f, 5.6f, 0.7f), Milli(0, 18, 6, 5.6f, 0.8f), Milli(0, 23.6f, 5.2f, 4.8f, 1)},
          cloth, 6);
    f.wood.Follow(f.hips);
  };
}

Piece Skirt(Color cloth, Color hem) {
  return [=](Fighter& f) {
    auto cut = [](float height) {
      return Milli(0, height, -0.4f, 9.6f - 0.14f * height, 8.6f - 0.14f * height);
    };
    Carve(f.wood, {cut(9), cut(15), cut(21), cut(24)}, cloth, 12);
    Carve(f.wood, {cut(7.6f), cut(9.4f)}, hem, 12);
    // It swings with both legs, the more the lower.
    f.wood.Follow([&](Vec3 place) {
      return Part::Hold{f.hips, place.x > 0 ? f.Right().leg : f.Left().leg,
                        Clamp01((0.02f - place.y) / 0.012f) * 0.45f};
    });
  };
}

Piece Cuffs(Color cloth) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      Carve(f.wood,
            {Milli(l.side * 10.2f, 28.4f, 0, 3.2f, 3.3f), Milli(l.side * 10.2f, 27.6f, 0, 3.7f, 3.9f),
             Milli(l.side * 10.2f, 23.8f, 0, 3.5f, 3.7f)},
            cloth);
      f.wood.Follow(l.forearm);
    }
  };
}

Piece Neckerchief(Color cloth) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Milli(0, 39, 0.3f, 7.4f, 5.2f), Milli(0, 41, 0.2f, 6.4f, 5.2f), Milli(0, 42.8f, 0.2f, 4.6f, 4.6f)},
          cloth);
    Knob(part, Milli(0, 38.6f, 5.8f), Milli(1.3f, 1.3f, 1.1f), Dimmed(cloth, 0.85f));
    for (float s : Sides)
      Carve(part, {Milli(s * 0.4f, 38.4f, 5.8f, 0.6f, 0.5f), Milli(s * 2.2f, 34.4f, 6.2f, 1.4f, 0.4f)},
            Dimmed(cloth, 0.85f), 5);
  });
}

Piece Sash(Color cloth) {
  return [=](Fighter& f) {
    Carve(f.wood, {Around(20.4f, 0.5f), Around(21.4f, 1), Around(23.8f, 1), Around(25, 0.5f)}, cloth);
    f.FollowTrunk();
    // Its ends hang from a knot on the left hip, half on the leg.
    const Fighter::Limbs& left = f.Left();
    Color dim = Dimmed(cloth, 0.85f);
    Knob(f.wood, Milli(-5.8f, 22.4f, 4.8f), Milli(1.7f, 1.6f, 1.4f), dim);
    Carve(f.wood,
          {Milli(-6, 22, 5.2f, 0.8f, 0.6f), Milli(-6.8f, 17, 6, 1.6f, 0.6f),
           Milli(-7, 12.4f, 5.6f, 1.9f, 0.4f)},
          dim, 5);
    Carve(f.wood,
          {Milli(-6.4f, 22, 4.6f, 0.8f, 0.6f), Milli(-8.4f, 18, 4, 0.7f, 1.4f),
           Milli(-8.8f, 14.6f, 3.4f, 0.4f, 1.7f)},
          dim, 5);
    f.wood.Follow([&](Vec3 place) {
      return Part::Hold{f.hips, left.leg, Clamp01((0.022f - place.y) / 0.008f) * 0.8f};
    });
  };
}

Piece Rope() {
  return OnTrunk([](Part& part) {
    const Color hemp{0.80f, 0.68f, 0.44f};
    Carve(part, {Around(21.6f, 0.4f), Around(22.4f, 1), Around(23.2f, 0.4f)}, hemp);
    Knob(part, Milli(1.6f, 22.3f, 6), Milli(1.2f, 1.1f, 0.9f), hemp);
    for (float x : {1.0f, 2.6f})
      Carve(part, {Milli(x, 18, 6.3f, 0.6f, 0.5f), Milli(1.6f, 22, 6, 0.5f, 0.5f)}, hemp, 5);
  });
}

Piece Belt(Color leather, Color buckle) {
  return OnTrunk([=](Part& part) {
    Carve(part, {Around(21, 0.6f), Around(21.5f, 1), Around(23.9f, 1), Around(24.4f, 0.6f)}, leather);
    part.Box(Milli(0, 22.7f, 6.1f), Milli(3.8f, 3.6f, 0.8f), buckle);
    part.Box(Milli(0, 22.7f, 6.4f), Milli(1.9f, 1.7f, 0.5f), Dimmed(leather, 0.7f));
  });
}

// A strap falls evenly from one shoulder to where the belt hides it. This is how high it is, seen from above.
static float StrapAt(float degrees, float shoulder) {
  constexpr float middle = 30;
  float height = middle;
  for (int step = 0; step < 16; ++step) {
    float aim = std::clamp(middle + OnCut(Around(height), degrees).x * shoulder * 1100, 22.7f, 40.2f);
    height = Lerp(height, aim, 0.4f);
  }
  return height;
}

Piece Baldric(Color leather, float shoulder, float room) {
  return OnTrunk([=](Part& part) {
    const Vec2 edges[] = {{-1.4f, 0.1f}, {-1.1f, 0.6f}, {1.1f, 0.6f}, {1.4f, 0.1f}};
    const int corners = part.isSeenClose ? 40 : 16;
    std::vector<Outline> outlines(std::size(edges));
    for (int i = 0; i < corners; ++i) {
      float around = static_cast<float>(i) * 360 / static_cast<float>(corners),
            height = StrapAt(around, shoulder);
      for (size_t edge = 0; edge < outlines.size(); ++edge) {
        const float at = height + edges[edge].x,
                    over = room * Clamp01((at - 23.8f) / 0.8f) * Clamp01((37.5f - height) / 2);
        outlines[edge].push_back(OnCut(Around(at, edges[edge].y + over), around));
      }
    }
    Wrap(part, outlines, leather);
  });
}

Piece Flasks() {
  return OnTrunk([](Part& part) {
    for (float around : {-40.0f, -14.0f, 14.0f, 40.0f}) {
      Vec3 place = OnCut(Around(StrapAt(around, 1), 1.4f), around);
      Carve(part, {{place - Milli(0, 3, 0), 0.0013f}, {place, 0.0014f}, {place + Milli(0, 0.8f, 0), 0.0007f}},
            oak, 6);
    }
  });
}

Piece Scabbard(Color leather, Color fittings) {
  return [=](Fighter& f) {
    auto at = [](float along) {
      return Lerp(Milli(-8.4f, 23.6f, 2.8f), Milli(-11.4f, 18.6f, -14.5f), along);
    };
    Carve(f.wood, {{at(0), 0.0009f, 0.0016f}, {at(1), 0.0007f, 0.0011f}}, leather, 6);
    for (float along : {0.0f, 0.93f})
      Carve(f.wood, {{at(along), 0.0012f, 0.002f}, {at(along + 0.1f), 0.0012f, 0.0019f}}, fittings, 6);
    f.wood.Follow(f.hips);
  };
}

Piece Epaulettes(Color color) {
  return [=](Fighter& f) {
    for (const Fighter::Limbs& l : f.limbs) {
      auto at = [&](float x, float y, float wide, float deep) { return Milli(l.side * x, y, 0, wide, deep); };
      Comb(f.wood, {at(10.4f, 37, 4.5f, 5.5f), at(10.1f, 39.2f, 4, 5)}, Dimmed(color, 0.8f), 14, 0.12f);
      Carve(f.wood, {at(9.9f, 38.6f, 4.7f, 5.7f), at(9.7f, 40.2f, 4.5f, 5.4f), at(9.5f, 41.8f, 2.9f, 3.7f)},
            color, 10);
      f.wood.Follow(l.shoulder);
    }
  };
}

Piece Cuirass(Color metal) {
  return OnTrunk([=](Part& part) {
    Carve(part,
          {Around(24, 0.9f), Around(25.6f, 0.7f), Milli(0, 31, 0.7f, 8.6f, 6.9f),
           Milli(0, 36.4f, 0.5f, 9.2f, 6.4f), Around(40, 0.7f)},
          metal, 10);
    Carve(part, {Around(23.2f, 1.1f), Around(24.6f, 1.2f)}, gold, 10);
  });
}

}  // namespace Wardrobe
