// What the sea has left of a fighter, and what has settled on him.

#include "tools/shipwright/fighters.h"

namespace Wardrobe {

using Hide::Sides;

// Builds what is left of a dead fighter and what he wears: bared ribs, kelp, barnacles, an
// octopus, a skeleton and torn clothes. The functions that return a Piece carve nothing
// themselves; they hand back a closure that works on the Fighter it is given. Inside it shapes are
// carved first and then bound to a bone with Follow or to the trunk with FollowTrunk, so a shape
// must stand before the binding meant for it. Bones and OldClothes also make held parts, which are
// numbered by their order in a table.
static const Color ivory{0.90f, 0.86f, 0.72f}, hollow{0.10f, 0.08f, 0.10f}, glow{0.35f, 1, 0.70f};

// A dark patch is laid first and four ribs are carved over it, on the +x side alone. Their middles
// sag: the rib for y = 28.6 begins and ends at 29.2 and dips to 28.6 between.
Piece Ribs(Color flesh) {
  return [=](Fighter& f) {
    Knob(f.wood, Milli(4, 32, 3), Milli(4, 5.6f, 3), Dimmed(flesh, 0.35f), 8);
    for (float y : {28.6f, 31.2f, 33.8f, 36.2f})
      Carve(f.wood,
            {Milli(0.8f, y + 0.6f, 5.6f, 0.8f, 0.6f), Milli(4.6f, y, 5.9f, 0.8f, 0.6f),
             Milli(7.9f, y + 0.6f, 2.4f, 0.7f, 0.6f)},
            ivory, 5);
    f.FollowTrunk();
  };
}

// The way is the whole offset from root to tip, not a direction. The middle is pushed 1 thousandth
// towards +x on both sides of the body, so that a strand bends. With root (3, 40, -4.4) and way
// (-2, -14, -2) the middle lies at (3, 33, -5.4) and the tip at (1, 26, -6.4).
static void Strand(Part& part, Vec3 root, Vec3 way, Color color) {
  Vec3 middle = root + way * 0.5f + Milli(1, 0, 0), tip = root + way;
  Carve(part, {{root, 0.0011f, 0.0006f}, {middle, 0.0019f, 0.0005f}, {tip, 0.0004f, 0.0003f}}, color, 5);
}

Piece Kelp(Color color) {
  return [=](Fighter& f) {
    // Pairs of root and way in thousandths. The loop below scales both, so new rows must be
    // written in the same measure.
    const Vec3 onHead[][2] = {{{-5.6f, 58, 2}, {-4, -12, 0}},
                              {{5.8f, 57, 0}, {3.4f, -13, -1}},
                              {{3.4f, 58, -4}, {0, -15, -5}},
                              {{-3, 58, -5}, {-1, -17, -4}},
                              {{0, 60, 2}, {2.4f, -7, 6.2f}}};
    Carve(f.wood,
          {Milli(0, 55.6f, -0.5f, 7.2f, 7.2f), Milli(0, 58.6f, -0.6f, 6, 6.2f), Milli(0, 60.6f, -0.6f, 3, 3)},
          color, 9);
    for (const auto& [root, way] : onHead)
      Strand(f.wood, root * 0.001f, way * 0.001f, Dimmed(color, way.x > 0 ? 0.8f : 1));
    // What was carved so far goes with the head. The strands after it hang from the shoulders and
    // go with the trunk, so they must not move above this line.
    f.wood.Follow(f.head);
    for (float s : Sides)
      Strand(f.wood, Milli(s * 6.6f, 40.6f, 2.6f), Milli(s * 0.6f, -13, 3.4f), Dimmed(color, 0.85f));
    Strand(f.wood, Milli(3, 40, -4.4f), Milli(-2, -14, -2), color);
    f.FollowTrunk();
  };
}

Piece KelpBeard(Color color) {
  return [=](Fighter& f) {
    // The five strands form a point: the middle one ends at 34.6, while the outer ones end at 34.6
    // + 2 * 2.4 = 39.4. Their roots also step back from z = 6.8 to 5 there, as the jaw curves
    // away.
    for (int i = -2; i <= 2; ++i) {
      auto aside = static_cast<float>(i);
      // For i = -1 the remainder is -1, which still counts as true, so both neighbors of the
      // middle strand are dimmed alike.
      Carve(f.wood,
            {Milli(aside * 2.6f, 46.6f, 6.8f - std::fabs(aside) * 0.9f, 1.7f, 1.1f),
             Milli(aside * 2.4f, 42, 7.2f - std::fabs(aside) * 0.6f, 1.5f, 0.9f),
             Milli(aside * 2.8f, 34.6f + std::fabs(aside) * 2.4f, 7.4f, 0.4f, 0.3f)},
            Dimmed(color, i % 2 ? 0.8f : 1), 5);
    }
    f.wood.Follow(f.head);
  };
}

// The cone sinks one size into the skin and stands one size out of it, so it leaves no gap on a
// curved surface. The way out is not normalized here, so callers must pass roughly unit length or
// the shell grows longer.
static void Barnacle(Part& part, Vec3 place, Vec3 out, float size) {
  part.Pole(place - out * size, place + out * size, size * 1.3f, size * 0.7f, 5, ivory);
  // The dark mouth starts at the rim and rises a tenth of the size above it. Were it level with
  // the rim, both faces would lie in one plane.
  part.Pole(place + out * size, place + out * (size * 1.1f), size * 0.45f, size * 0.45f, 4, hollow);
}

Piece Barnacles() {
  return [](Fighter& f) {
    Barnacle(f.wood, Milli(-5.6f, 55.4f, 4), Vec3{-0.7f, 0.5f, 0.5f}, 0.0016f);
    Barnacle(f.wood, Milli(-6.8f, 52, 2.4f), Vec3{-0.95f, 0, 0.3f}, 0.0013f);
    Barnacle(f.wood, Milli(-4, 57.6f, 1.4f), Vec3{-0.5f, 0.85f, 0.1f}, 0.0012f);
    Barnacle(f.wood, Milli(4, 56, -5.4f), Vec3{0.4f, 0.4f, -0.8f}, 0.0016f);
    // These four sit on the head, and the three below on the left arm. A new barnacle must be
    // added before the Follow of the bone it sits on.
    f.wood.Follow(f.head);
    Barnacle(f.wood, Milli(-11, 40.6f, 2), Vec3{-0.3f, 0.8f, 0.5f}, 0.0018f);
    Barnacle(f.wood, Milli(-9.4f, 41.2f, -1), Vec3{0, 0.95f, -0.3f}, 0.0014f);
    Barnacle(f.wood, Milli(-13, 38.4f, -0.6f), Vec3{-0.95f, 0.2f, 0}, 0.0013f);
    f.wood.Follow(f.Left().arm);
  };
}

Piece Octopus(Color skin) {
  return [=](Fighter& f) {
    Carve(f.wood,
          {Milli(0, 54.4f, -0.3f, 7.6f, 7.6f), Milli(0, 57.4f, -0.6f, 7.8f, 7.8f),
           Milli(0, 62, -2.6f, 7.2f, 7.4f), Milli(0, 66.4f, -4.8f, 5.2f, 5.4f),
           Milli(0, 68.6f, -6, 2.6f, 2.8f)},
          skin, 10);
    for (float s : Sides) {
      Knob(f.wood, Milli(s * 3.4f, 59.6f, 6.6f), Milli(1.8f, 1.8f, 1.4f), Color{0.98f, 0.86f, 0.40f});
      f.wood.Box(Milli(s * 3.4f, 59.6f, 8), Milli(2.2f, 0.7f, 0.4f), hollow);
    }
    // Its arms hang about his ears, and one is curled before his face.
    for (float around : {60.0f, 105.0f, 150.0f, 210.0f, 255.0f, 300.0f}) {
      // One point of an arm: a distance from the head's axis, a height and a thickness, turned to
      // the angle of this arm. The angles leave a gap of 120 degrees between 300 and 60.
      auto at = [&](float out, float y, float thick) {
        return Joint{OnCut(Milli(0, y, 0, out, out), around), thick * 0.001f};
      };
      // The arms leave the head at 6.4, fall from 55.4 to 43, and turn up again to 43.6 at their
      // tips, 11.6 out.
      Carve(f.wood,
            {at(6.4f, 55.4f, 2.2f), at(8.4f, 51, 1.8f), at(8.2f, 46.4f, 1.4f), at(10, 43, 0.9f),
             at(11.6f, 43.6f, 0.3f)},
            Dimmed(skin, 0.9f), 6);
    }
    f.wood.Follow(f.head);
  };
}

// ---- skeletons

namespace {

// A long bone between two knuckles.
void Shaft(Part& part, Vec3 from, Vec3 to, float thick) {
  // A step of one thousandth along the bone. Knuckles reach one step past both ends, and the thin
  // shaft begins three steps inside them, so a bone must be longer than 6 thousandths to keep its
  // cuts in order. The ulna, 30.6 to 24, has 6.6. Equal ends would give no direction at all.
  Vec3 way = (to - from).Normalized() * 0.001f;
  Carve(part,
        {{from - way, thick * 1.2f},
         {from + way, thick * 1.9f},
         {from + way * 3, thick},
         {to - way * 3, thick},
         {to - way, thick * 1.8f},
         {to + way, thick * 1.1f}},
        ivory, 6);
}

// The unnamed float is not used. It is there so that this function fits Relic::carve, as do those
// of the other middle bones.
void Skull(Part& part, float) {
  Carve(part,
        {Milli(0, 45.4f, 2.6f, 3.6f, 3.6f), Milli(0, 47.2f, 1.8f, 4.2f, 4.6f),
         Milli(0, 49.2f, 0.6f, 6.2f, 5.8f), Milli(0, 51.4f, 0, 6.5f, 6.3f),
         Milli(0, 53.2f, -0.5f, 7.1f, 7.1f), Milli(0, 54.9f, -0.9f, 6.6f, 6.9f),
         Milli(0, 56.3f, -1.2f, 5.1f, 5.6f), Milli(0, 57.1f, -1.3f, 2.9f, 3.4f)},
        ivory, 10);
  // A jaw hangs from both cheeks.
  Carve(part,
        {Milli(0, 42.2f, 3.4f, 2.6f, 2.2f), Milli(0, 43.2f, 2.8f, 3.9f, 3.3f),
         Milli(0, 44.6f, 2.6f, 4.1f, 3.6f)},
        ivory);
  for (float s : Sides) {
    Carve(part, {Milli(s * 3.7f, 43.6f, 2.8f, 0.8f, 1.2f), Milli(s * 5.4f, 48, 0.4f, 0.8f, 1.3f)}, ivory, 5);
    Knob(part, Milli(s * 4.7f, 48.5f, 4), Milli(1.5f, 0.9f, 1.7f), ivory);
    // The socket is dark and the ember lies further ahead at 6.7, so that it shows in front of it.
    Knob(part, Milli(s * 2.9f, 51.1f, 4.7f), Milli(2.3f, 2.1f, 1.9f), hollow, 8);
    Ember(part, Milli(s * 2.7f, 51, 6.7f), 0.0009f, 0.001f, glow);
    // Brows that frown.
    Carve(part,
          {Milli(s * 0.8f, 52.6f, 6.4f, 0.5f, 0.8f), Milli(s * 3, 53.5f, 6.1f, 0.9f, 1),
           Milli(s * 5.6f, 53, 3.6f, 0.5f, 0.8f)},
          ivory, 5);
  }
  Knob(part, Milli(0, 48.6f, 5.6f), Milli(0.9f, 1.3f, 0.9f), hollow, 5);
  part.Box(Milli(0, 45.1f, 4), Milli(6.6f, 1.4f, 4.4f), hollow);
  // Upper and lower teeth stand before the dark box. The lower row is drawn in to nine tenths,
  // from 2.1 to 1.89 at its ends, because the jaw is narrower.
  for (float x : {-2.1f, -0.7f, 0.7f, 2.1f}) {
    part.Box(Milli(x, 45.8f, 6.1f), Milli(1.1f, 1.3f, 0.7f), ivory);
    part.Box(Milli(x * 0.9f, 44.4f, 5.9f), Milli(1, 1, 0.7f), ivory);
  }
}

void RibCage(Part& part, float) {
  Carve(part, {Milli(0, 27, -2.8f, 1.4f, 1.4f), Milli(0, 41.6f, -1.6f, 1.4f, 1.4f)}, ivory, 6);
  Carve(part, {Milli(0, 29.4f, 5, 1, 0.7f), Milli(0, 38.6f, 4.6f, 1.5f, 0.8f)}, ivory, 5);
  for (float y : {28.6f, 31.4f, 34.2f, 37.0f}) {
    // Three outlines of 20 corners make one rib: lower edge, middle and upper edge. They are
    // joined corner by corner, so all of them must have the same count.
    std::vector<Outline> outlines(3);
    for (int i = 0; i < 20; ++i) {
      // The ring is tilted: at 0 degrees it drops by 1.2 and at 180 degrees it rises by as much.
      // The rib for 28.6 thus runs from 27.4 to 29.8 along its lower edge.
      float around = static_cast<float>(i) * 18, drop = std::cos(around * DegToRad) * -1.2f;
      outlines[0].push_back(OnCut(Around(y + drop, -0.6f), around));
      // The middle stands 0.5 further out than the edges, which makes the rib round instead of
      // flat.
      outlines[1].push_back(OnCut(Around(y + 0.8f + drop, -0.1f), around));
      outlines[2].push_back(OnCut(Around(y + 1.6f + drop, -0.6f), around));
    }
    Wrap(part, outlines, ivory);
  }
  for (float s : Sides) Shaft(part, Milli(s * 1.4f, 39.6f, 3.4f), Milli(s * 9, 40, 0.6f), 0.0009f);
}

void Pelvis(Part& part, float) {
  Carve(part,
        {Milli(0, 16.8f, 0, 3, 2.4f), Milli(0, 19, 0, 5.8f, 3.6f), Milli(0, 22, -0.4f, 6.6f, 3.8f),
         Milli(0, 23.2f, -0.6f, 4, 2.6f)},
        ivory);
  // All that is left of his crew's color.
  Carve(part,
        {Milli(0, 20.2f, -0.2f, 6.6f, 4.2f), Milli(0, 21, -0.2f, 7.3f, 4.8f),
         Milli(0, 22.8f, -0.3f, 7.3f, 4.8f)},
        paint);
  Carve(part, {Milli(-4.4f, 21.6f, 4.8f, 1, 0.6f), Milli(-5.2f, 15, 5.6f, 1.9f, 0.4f)}, darkPaint, 5);
}

// Two vertebrae fill the gap between the pelvis, which ends at 23.2, and the column in RibCage,
// which begins at 27.
void Spine(Part& part, float) {
  for (float y : {24.0f, 26.0f}) Knob(part, Milli(0, y, -1.4f), Milli(1.9f, 1.1f, 1.9f), ivory);
}

// The side s is 1 or -1 and mirrors x, so one description serves both hands.
void Hand(Part& part, float s) {
  Carve(part,
        {Milli(s * 10.2f, 24, 0, 1.4f, 1.5f), Milli(s * 10.4f, 22.4f, 0, 1.5f, 2.4f),
         Milli(s * 10.8f, 20.4f, 0, 1.3f, 2.7f)},
        ivory);
  // Fingers go out to 12.2, then down and back in to 9, which leaves the hand half closed.
  for (float z : {-2.3f, -0.8f, 0.8f, 2.3f})
    Carve(part,
          {Milli(s * 11, 20.6f, z, 0.5f, 0.6f), Milli(s * 12.2f, 18.8f, z, 0.8f, 0.65f),
           Milli(s * 11, 17.2f, z, 0.7f, 0.55f), Milli(s * 9, 17.4f, z, 0.5f, 0.5f)},
          ivory, 5);
  Carve(part,
        {Milli(s * 9.4f, 22, 1.6f, 0.6f, 0.7f), Milli(s * 8.2f, 19.6f, 2.4f, 0.7f, 0.7f),
         Milli(s * 9.2f, 18, 2.4f, 0.4f, 0.4f)},
        ivory, 5);
}

// Neighboring bones overlap by their knuckles: this one ends at 31 and reaches 30, while the ulna
// starts at 30.6 and reaches 31.6. Moving one end means moving its neighbor too.
void UpperArm(Part& part, float s) { Shaft(part, Milli(s * 10.2f, 39, 0), Milli(s * 10.2f, 31, 0), 0.0013f); }
void Ulna(Part& part, float s) { Shaft(part, Milli(s * 10.2f, 30.6f, 0), Milli(s * 10.2f, 24, 0), 0.0012f); }
void Thigh(Part& part, float s) { Shaft(part, Milli(s * 4.3f, 19.4f, 0), Milli(s * 4.3f, 12, 0), 0.0015f); }
void Shin(Part& part, float s) { Shaft(part, Milli(s * 4.3f, 11.4f, 0), Milli(s * 4.3f, 3, -0.4f), 0.0012f); }

void Foot(Part& part, float s) {
  Carve(part,
        {Milli(s * 4.3f, 1.4f, -3.2f, 1.5f, 1.4f), Milli(s * 4.4f, 1.9f, -0.6f, 1.9f, 2),
         Milli(s * 4.9f, 1.4f, 4, 2.4f, 1.4f), Milli(s * 5.3f, 1, 8.4f, 2.8f, 1)},
        ivory);
}

// What is left of a sleeve or a leg. It clings to its bone.
Piece Tatters(float x, float low, float high, float thick, Color cloth) {
  return [=](Fighter& f) {
    std::vector<Outline> outlines(3);
    for (int i = 0; i < 14; ++i) {
      // Four folds run around the cloth and change its thickness by 12 percent: 3.1 varies between
      // about 2.73 and 3.47.
      const float around = static_cast<float>(i) * 360 / 14, torn = TornAt(around * DegToRad),
                  fold = thick * (1 + 0.12f * std::sin(around * DegToRad * 4));
      // The tear raises the lower edge twice as far as it lowers the upper one, so hems look more
      // ragged than the tops.
      outlines[0].push_back(OnCut(Milli(x, low + 2.4f * torn, 0, fold * 1.1f, fold * 1.15f), around));
      outlines[1].push_back(OnCut(Milli(x, (low + high) / 2, 0, fold, fold), around));
      outlines[2].push_back(OnCut(Milli(x, high - 1.2f * torn, 0, thick * 0.9f, thick * 0.95f), around));
    }
    Torn(f.wood, outlines, thick - 1.6f, cloth);
  };
}

// Like Tatters, it binds itself to no bone; OldClothes names the bone in its table.
Piece TornVest(Color cloth) {
  return [=](Fighter& f) {
    std::vector<Outline> outlines(4);
    for (int i = 0; i < 24; ++i) {
      const float around = static_cast<float>(i) * 15;
      outlines[0].push_back(OnCut(Around(25.5f + 3.5f * TornAt(around * DegToRad), 1), around));
      outlines[1].push_back(OnCut(Around(32, 0.9f), around));
      outlines[2].push_back(OnCut(Around(37, 0.7f), around));
      outlines[3].push_back(OnCut(Around(40, 0.5f), around));
    }
    Torn(f.wood, outlines, 0.7f, cloth);
  };
}

}  // namespace

Piece Bones() {
  return [](Fighter& f) {
    struct Relic {
      Bone bone;
      void (*carve)(Part&, float side);
      // Stays 0 for bones in the middle of the body, whose functions ignore it.
      float side = 0;
    };
    f.traits = {};  // all skulls are alike, and whatever is worn fits them
    const Fighter::Limbs &r = f.Right(), &l = f.Left();
    // In the order in which the game counts them. Together they are one body, and each lies there alone when
    // he breaks.
    const Relic relics[] = {{f.chest, RibCage},   {f.head, Skull},       {r.hand, Hand, 1},
                            {r.arm, UpperArm, 1}, {l.arm, UpperArm, -1}, {l.hand, Hand, -1},
                            {r.forearm, Ulna, 1}, {l.forearm, Ulna, -1}, {r.leg, Thigh, 1},
                            {l.leg, Thigh, -1},   {r.shin, Shin, 1},     {l.shin, Shin, -1},
                            {f.hips, Pelvis},     {f.chest, Spine}};
    // Addresses are kept while more held parts are added, because the feet are joined to two of
    // them later. AddHeld must therefore leave earlier parts where they are.
    std::vector<Part*> alone;
    for (const Relic& relic : relics) {
      Part piece = f.Blank();
      relic.carve(piece, relic.side);
      // The same piece is used twice: here at its place in the whole body, and below on its own.
      f.wood.Join(piece);
      f.wood.Follow(relic.bone);
      alone.push_back(&f.AddHeld(Numbered("Bones", static_cast<int>(alone.size())), relic.bone));
      // Moving it by minus the bone's place puts the bone at the origin, as a held part is
      // measured from its bone.
      alone.back()->Join(piece, {-relic.bone.place, {}});
    }
    // Feet stay with their shins.
    for (size_t i = 0; i < 2; ++i) {
      Part foot = f.Blank();
      Foot(foot, f.limbs[i].side);
      f.wood.Join(foot);
      f.wood.Follow(f.limbs[i].foot);
      // Entries 10 and 11 of the table are the right and the left shin, so limbs[0] must be the
      // right side and limbs[1] the left. Whoever inserts a relic before them must change the 10.
      // The foot is moved by the shin's place, not its own, because it lies in the shin's part.
      alone[10 + i]->Join(foot, {-f.limbs[i].shin.place, {}});
    }
  };
}

Piece OldClothes() {
  return [](Fighter& f) {
    const Color rags{0.58f, 0.52f, 0.42f};
    const Fighter::Limbs &r = f.Right(), &l = f.Left();
    // The fourth one is the hat, which a blow takes off.
    const std::pair<Bone, Piece> pieces[] = {{f.chest, TornVest(paint)},
                                             {l.arm, Tatters(-10.2f, 31, 40.4f, 3.1f, paint)},
                                             {r.arm, Tatters(10.2f, 32, 40.4f, 3.1f, paint)},
                                             {f.head, Kerchief(paint)},
                                             {l.leg, Tatters(-4.3f, 9, 19.4f, 3.4f, rags)},
                                             {r.leg, Tatters(4.3f, 11, 19.4f, 3.4f, rags)},
                                             {f.hips, Belt(leather, gold)},
                                             {f.hips, Rags(rags)},
                                             {l.forearm, Tatters(-10.2f, 24, 28, 2.2f, rags)},
                                             {r.forearm, Tatters(10.2f, 24, 28, 2.2f, rags)},
                                             {f.chest, Neckerchief(linen)}};
    // Names follow the order of the table, OldCloth0 to OldCloth10, so a new piece belongs at its
    // end.
    int number = 0;
    for (const auto& [bone, piece] : pieces) {
      Draft draft;
      // Every piece is tried on a fresh fighter, so that its shapes can be taken off alone and do
      // not mix with f.wood. The two flags are copied because they choose how finely pieces are
      // carved; traits are not handed over.
      Fighter mannequin(draft);
      mannequin.wood.isSeenClose = f.wood.isSeenClose;
      mannequin.wood.isOneOfMany = f.wood.isOneOfMany;
      piece(mannequin);
      f.AddHeld(Numbered("OldCloth", number++), bone).Join(mannequin.wood, {-bone.place, {}});
    }
  };
}

}  // namespace Wardrobe
