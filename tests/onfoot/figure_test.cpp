/*
 * Checks the bodies and their moves without any fight: a body is put into an empty world, told to
 * play a move, and measured as the frames go by. Feet, hands and blades are read from the places
 * of its bones, and the lowest point from the bent mesh itself. The figure is not carried along
 * while it plays, so a step is judged by how the foot slides back beneath it. Times are counted in
 * frames of a sixtieth of a second.
 */
#include "game/onfoot/figure.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/picture/mesh.h"
#include "engine/picture/skin_renderer.h"
#include "engine/scene/animation.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

namespace {

class FigureTest : public testing::Test {
 protected:
  ~FigureTest() override { Engine::Reset(); }

  void Take(const char* body) {
    // One body at a time: the old one goes first, and the pointers kept from it are replaced
    // below.
    if (man) World::DestroyNow(man);
    man = World::Copy(*Assets::Load<Template>(std::string("People/bodies/") + body));
    figure = man->GetBelow<Figure>();
    skin = man->GetBelow<SkinRenderer>();
    Frames(1);
  }
  static void Frames(int count) {
    for (; count > 0; --count) Engine::RunFrame(1.0 / 60);
  }
  // Of his limbs and trunk: a hat gives way.
  float LowestPoint() const {
    // Bends the mesh as the picture would: each corner goes along with the bones that hold it, by
    // their shares. Two bones with shares of 0.75 and 0.25 that would put a corner at heights
    // 0.004 and 0 leave it at 0.003.
    const Mesh& rest = skin->mesh->Whole();
    std::vector<Mat4> moves;
    // From the mesh at rest into the bone's own space, then out to where the bone is now.
    for (int i = 0; i < skin->bones.Count(); ++i)
      moves.push_back(skin->bones[i]->WorldMatrix() * rest.toBones[static_cast<size_t>(i)]);
    float lowest = 1;
    for (size_t i = 0; i < rest.vertices.size(); ++i) {
      // The first bone that holds a corner decides whether it belongs to the head, the plait or a
      // tail.
      const std::string& bone = skin->bones[rest.grips[i][0].bone]->Name();
      if (bone == "Head" || bone == "Plait" || bone.ends_with("Tail")) continue;
      float height = 0;
      for (const auto& [bone, share] : rest.grips[i])
        if (share > 0) height += moves[bone].Point(rest.vertices[i].position).y * share;
      lowest = std::min(lowest, height);
    }
    return lowest;
  }
  Vec3 Place(const char* part) const { return Part(*man, part)->Position(); }
  // How far ahead of him the point of his blade is.
  float BladeAhead() const {
    const Object& grip = *Part(*man, "RightGrip");
    // The point lies 0.027 along the grip's forward axis. The body stands at the origin and faces
    // +z, so z alone tells how far ahead it is.
    return (grip.Position() + grip.ForwardAxis() * 0.027f).z;
  }
  static Object* Part(const Object& top, std::string_view name) {
    // Searches depth first and takes the first part of that name, or gives null if there is none.
    for (Object* child : top.Children())
      if (Object* part = child->Name() == name ? child : Part(*child, name)) return part;
    return nullptr;
  }

  Ref<Object> man;
  Ref<Figure> figure;
  Ref<SkinRenderer> skin;
};

}  // namespace

TEST_F(FigureTest, NobodySinksIntoThePlanksOrFloatsAboveThem) {
  Take("boarder-1");
  Ref<Animation> animation = figure->Get<Animation>();
  for (const Clip& clip : animation->clipsOf->Root().Get<Animation>()->clips) {
    // Each clip starts from the same guard, so the passage into it is measured as well and does
    // not depend on the clip before.
    animation->Play("Guard");
    Frames(20);
    animation->Play(clip.name);
    float least = 1, most = -1;
    // One frame short of the clip's end: a clip of one second is watched for 59 frames, before
    // whatever follows it can mix in.
    for (int frame = RoundEven(clip.length * 60) - 1; frame > 0; --frame) {
      Frames(1);
      least = std::min(least, LowestPoint());
      most = std::max(most, LowestPoint());
    }
    // The first two bounds say that he does not sink and that he does touch the planks at some
    // moment. The third limits how high his lowest point may rise; a leap may rise higher.
    EXPECT_GT(least, -0.0015f) << clip.name;
    EXPECT_LT(least, 0.0005f) << clip.name;
    EXPECT_LT(most, clip.name == "Leap" ? 0.01f : 0.006f) << clip.name;
  }
}

TEST_F(FigureTest, FromAfarEachOfAThrongHasFewerCornersThatFollowTheSameBones) {
  for (const char* body : {"boarder-2", "boarder-5", "enemy-captain", "zombie-3", "captain"}) {
    Take(body);
    ASSERT_TRUE(skin->farMesh) << body;
    EXPECT_LT(skin->farMesh->Whole().vertices.size(), 0.7 * skin->mesh->Whole().vertices.size()) << body;
    ASSERT_EQ(skin->farMesh->toBones.size(), skin->mesh->toBones.size()) << body;
    // Both meshes are moved by the same list of bones, so their matrices must agree in number,
    // order and value, or a limb would jump when one takes the place of the other.
    for (size_t bone = 0; bone < skin->mesh->toBones.size(); ++bone)
      EXPECT_TRUE(std::ranges::equal(skin->farMesh->toBones[bone].m, skin->mesh->toBones[bone].m)) << body;
  }
}

TEST_F(FigureTest, EveryMoveThatAnybodyAsksForIsKnown) {
  struct Row {
    const char* body;
    std::vector<std::string> moves;
  };
  // The lines below add to rows[0] and rows[2] by number, so the order matters.
  Row rows[] = {
      {"boarder-1", {"Idle", "Sword_stand", "Stand", "Walk", "Run", "UnarmWalk", "AIM", "BlockHit"}},
      {"skeleton",
       {"Idle", "Stand", "Walk", "Run", "Agr", "Attack1", "GetDamage", "Block", "BlockHit", "death"}},
      {"captain",
       {"Idle", "EQidle", "Walk", "Run", "RotCW", "RotCCW", "EQRotCW", "EQRotCCW", "AIMwalk", "AIMidle",
        "AIM", "Block", "Equip", "Unequip", "Chest"}},
  };
  for (const char* way : {"W", "S", "A", "D", "WA", "WD", "SA", "SD"})
    for (const char* pace : {"EQwalk", "EQrun"}) rows[2].moves.push_back(std::string(pace) + way);
  // Both ends are included: 0 to 35 gives the 36 names from "HQ_A (0)" to "HQ_A (35)".
  auto add = [&](const char* name, int first, int last, const char* end) {
    for (int n = first; n <= last; ++n) rows[0].moves.push_back(name + ToText(n) + end);
  };
  add("HQ_A (", 0, 35, ")");
  add("Hited (", 0, 11, ")");
  add("Block (", 0, 15, ")");
  add("Death", 0, 4, "");
  add("HQ_Win", 1, 3, "");
  add("GetDamage", 0, 2, "");

  for (const Row& row : rows) {
    Take(row.body);
    for (const std::string& move : row.moves) {
      EXPECT_NO_THROW(figure->Play(move)) << row.body << " " << move;
      EXPECT_EQ(figure->Playing(), move);
    }
    // A name that is not known is an error and is not passed over in silence.
    EXPECT_THROW(figure->Play("Dance"), GameError);
  }
}

// Whoever fights counts on these moments.
TEST_F(FigureTest, ABladeIsDrawnBackFirstAndThenStrikesWhenTheBlowFalls) {
  auto strikes = [this](const std::string& move, int hit) {
    figure->Play("Stand");
    Frames(30);
    figure->Play(move);
    // Eight frames before the blow the blade must still be held back, and at the blow it must be
    // ahead. With hit = 30 it is looked at after 22 and after 30 frames, which is half a second.
    Frames(hit - 8);
    EXPECT_LT(BladeAhead(), 0.03f) << move;
    Frames(8);
    EXPECT_GT(BladeAhead(), 0.04f) << move;
  };
  Take("boarder-1");
  for (int n = 0; n < 36; ++n) {
    strikes("HQ_A (" + ToText(n) + ")", 30);
    // The blow falls after half a second, and 95 percent of the clip must last beyond 0.8, so a
    // clip is between about 0.84 and 1.1 seconds long.
    EXPECT_GT(figure->Length() * 0.95f, 0.8f) << n;
    EXPECT_LT(figure->Length(), 1.1f) << n;
  }
  Take("skeleton");
  // 78 frames are 1.3 seconds: a skeleton swings far more slowly, and its clip has to last beyond
  // that.
  strikes("Attack1", 78);
  EXPECT_GT(figure->Length(), 1.4f);
}

TEST_F(FigureTest, AFootOnThePlanksStaysBehindAsFastAsHeGoesAhead) {
  // Paces are given in units of the body, and this brings them to the size of the world.
  constexpr float scale = 0.238f;
  struct Row {
    const char *body, *move;
    Vec3 pace;
  };
  for (const Row& row :
       {Row{"boarder-1", "Run", {0, 0, 0.7f}}, Row{"boarder-1", "Walk", {0, 0, 0.3f}},
        Row{"boarder-1", "UnarmWalk", {0, 0, 0.3f}}, Row{"zombie-1", "Run", {0, 0, 0.7f}},
        Row{"skeleton", "Run", {0, 0, 0.6f}}, Row{"skeleton", "Walk", {0, 0, 0.2f}},
        Row{"captain", "Walk", {0, 0, 0.567f}}, Row{"captain", "Run", {0, 0, 1.071f}},
        Row{"captain", "EQrunS", {0, 0, -1.071f}}, Row{"captain", "EQwalkA", {-0.567f, 0, 0}},
        Row{"captain", "EQrunSD", {0.757f, 0, -0.757f}}}) {
    Take(row.body);
    figure->Play(row.move);
    Frames(30);
    Vec3 slid;
    int steps = 0;
    for (int frame = 0; frame < 120; ++frame) {
      Vec3 before = Place("RightFoot");
      Frames(1);
      Vec3 way = Place("RightFoot") - before;
      // Counts just the frames in which the foot rests: low above the planks and hardly moving up
      // or down.
      if (before.y > 0.0031f || std::abs(way.y) > 0.00005f) continue;
      // The foot's speed per second plus the walker's own is what it slides. Running at 0.7 makes
      // 0.7 * 0.238 = 0.167 a second, so a foot that goes back by 0.00278 in a frame adds nothing.
      slid += way * 60 + row.pace * scale;
      ++steps;
    }
    // Too few resting frames would make the average meaningless, and none would divide by zero.
    ASSERT_GT(steps, 5) << row.move;
    // The average slide may be 12 percent of the pace, which is 0.02 for that run.
    EXPECT_LT((slid / static_cast<float>(steps)).Length(), row.pace.Length() * scale * 0.12f)
        << row.body << " " << row.move;
  }
}

TEST_F(FigureTest, AMoveIsOverWhenItHasBeenSeenAndTheGuardFollows) {
  Take("boarder-1");
  figure->Play("Hited (3)");
  Frames(21);
  // Progress is a share of the clip, not a time: 21 frames are 0.35 seconds, divided by the
  // length.
  EXPECT_NEAR(figure->Progress(), 0.35f / figure->Length(), 0.01f);
  Frames(60);
  EXPECT_EQ(figure->Progress(), 1);
  // The second argument is the share at which the move begins; three frames add 0.05 seconds to
  // it.
  figure->Play("Run", 0.5f);
  Frames(3);
  EXPECT_NEAR(figure->Progress(), 0.5f + 0.05f / figure->Length(), 0.01f);
}

TEST_F(FigureTest, EveryoneHasAStepOfHisOwnAndKeepsIt) {
  Take("captain");
  figure->Play("EQrunW");
  // Not 0: a run begins at a place that differs from one body to the next. A change of direction
  // keeps that place, so the legs do not jump.
  float begun = figure->Progress();
  Frames(7);
  float before = figure->Progress();
  figure->Play("EQrunWA");
  EXPECT_FLOAT_EQ(figure->Progress(), before);
  Take("captain");
  figure->Play("EQrunW");
  EXPECT_NE(figure->Progress(), begun);
}

TEST_F(FigureTest, NobodyFreezesWhileHeWaits) {
  Take("captain");
  for (const char* move : {"Idle", "Stand", "Sword_stand", "EQidle", "AIM", "Block", "Run", "EQRotCCW"}) {
    figure->Play(move);
    // More than three seconds, so a move that does not repeat would have come to rest. The hand
    // must still be moving, and progress must not have reached 1.
    Frames(200);
    Vec3 before = Place("RightHand");
    Frames(10);
    EXPECT_NE(Place("RightHand"), before) << move;
    EXPECT_LT(figure->Progress(), 1) << move << " is over";
  }
}

TEST_F(FigureTest, ArmsAimWhileLegsRun) {
  Take("captain");
  figure->Play("EQrunW");
  figure->PlayArms("AIM");
  // Gives the arms wholly to their own move, while the legs keep the run.
  figure->ShowArms(1);
  float low = 1, high = 0;
  for (int frame = 0; frame < 60; ++frame) {
    Frames(1);
    // The passage into the aim is left out. After it the weapon has to stay ahead of the chest,
    // while the foot's rise and fall shows that the legs still run.
    if (frame < 20) continue;
    EXPECT_GT(Place("LeftGrip").z - Place("Chest").z, 0.011f);
    low = std::min(low, Place("LeftFoot").y);
    high = std::max(high, Place("LeftFoot").y);
  }
  EXPECT_GT(high - low, 0.005f);

  // Legs that go backwards draw no sword backwards.
  figure->Play("EQrunS");
  figure->PlayArms("Equip");
  Frames(32);
  // Halfway through drawing, the hand is above the chest, which would not be so if the arms' clip
  // ran backwards along with the legs.
  EXPECT_GT(Place("RightHand").y - Place("Chest").y, 0.012f);
}
