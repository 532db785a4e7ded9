/*
 * Wakes totems face by face and checks what the captain gains or loses by it. Wake stands him at a
 * totem that is almost charged, lets frames light the next face, destroys the guards who came and
 * sends him back. The guards share one static list with the rest of Explore, and they must be gone
 * before another face can light, so Wake leaves none behind for the next call.
 */
#include "engine/assets/asset.h"
#include "engine/scene/template.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/dlc_totem.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_totem.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totem.h"
#include "tests/control/helm_test.h"

namespace {

class Totems : public HelmTest {
 protected:
  Totems() {
    Explore::ExploreMode = true;
    CaptainOnFoot::Come({40, 1, 40}, 0);
    Frames(2);
    ground = Hero::figure->Position().y;
  }
  ~Totems() override { CaptainOnFoot::Leave(); }

  LandingTotem& Put(float x) const {
    return *World::Copy(*Assets::Load<Template>("Ashore/landing-totem"), Pose{{x, ground, 40}, {}})
                ->Get<LandingTotem>();
  }
  // He stands there until one more face has opened its eyes, and the guards are dealt with.
  void Wake(TotemPlace& totem) const {
    Hero::figure->SetPosition(totem.Owner().Position());
    // The charge is left 1.1 short of what the next face needs, so the face must light by his
    // standing there and not by this line.
    totem.totemFill = TotemPlace::Charges[totem.lit] - 1.1f;
    Frames(10);
    EXPECT_EQ(Explore::AllEnemOrAllay.Count(), 3);
    for (const Ref<Skeleton>& guard : Explore::AllEnemOrAllay) World::DestroyNow(Ref<Object>(guard->Owner()));
    Explore::Muster();
    Hero::figure->SetPosition({40, ground, 40});
  }

  float ground = 0;
};

}  // namespace

TEST_F(Totems, GiveTheirPowerToWhoeverWakesThemInTurn) {
  // The losses match how often a wake puts the left totem two or more faces ahead of the right:
  // never in LRRLLR, once in LLRRLR, and twice in LLLRRR, which also forfeits the power.
  const struct {
    const char* order;
    int losses;  // of the left one
    bool isGiven;
  } cases[] = {{"LRLRLR", 0, true}, {"LRRLLR", 0, true}, {"LLRRLR", 1, true}, {"LLLRRR", 2, false}};
  for (const auto& c : cases) {
    LandingTotem &left = Put(42), &right = Put(44);
    left.other = &right;
    right.other = &left;
    Frames(2);
    Explore::AwaitTotEnergy = 4;
    // The profile outlasts a case, so a buff left from the one before would pass for a new one.
    Profile().totemBuffs[4] = 0;
    for (const char* next = c.order; *next; ++next) Wake(*next == 'L' ? left : right);
    EXPECT_EQ(left.tot_destr_step, c.losses) << c.order;
    EXPECT_EQ(Profile().totemBuffs[4] > 0, c.isGiven) << c.order;
    // The next pair is put at the same two places, so these must be gone by then.
    World::DestroyNow(Ref<Object>(left.Owner()));
    World::DestroyNow(Ref<Object>(right.Owner()));
  }
}

TEST_F(Totems, DoNotBreakBecauseTheirGuardsAreFoughtThere) {
  LandingTotem &left = Put(42), &right = Put(44);
  left.other = &right;
  right.other = &left;
  Frames(2);
  Hero::figure->SetPosition(left.Owner().Position());
  // The totem is charged anew at each call, so a count that stays the same means that something
  // else held the face back.
  auto facesAfterAWhile = [&] {
    left.totemFill = TotemPlace::Charges[left.lit] - 1.1f;
    Frames(10);
    return left.lit;
  };
  EXPECT_EQ(facesAfterAWhile(), 1);
  // The guards of the first face still stand, so a second charge lights nothing.
  EXPECT_EQ(facesAfterAWhile(), 1);
  for (const Ref<Skeleton>& guard : Explore::AllEnemOrAllay) World::DestroyNow(Ref<Object>(guard->Owner()));
  Explore::Muster();
  EXPECT_EQ(facesAfterAWhile(), 2);
}

TEST_F(Totems, OfAnIslandWantNoOtherOne) {
  DLC_totem& totem = *World::Copy(*Assets::Load<Template>("Ashore/island-totem"), Pose{{42, ground, 40}, {}})
                          ->Get<DLC_totem>();
  Frames(2);
  for (int face = 0; face < TotemPlace::Faces; ++face) {
    // Asked before each face, so the figure may not be enabled until the last one is awake.
    EXPECT_FALSE(totem.Figure().EnabledByQwest);
    Wake(totem);
  }
  EXPECT_TRUE(totem.Figure().EnabledByQwest);
  EXPECT_EQ(Profile().totemBuffs[DLC_totem::Power], 140);
}
