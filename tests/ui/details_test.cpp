/*
 * Times two animations in a gallery scene by counted frames: a task list that fades out and
 * switches itself off, and an icon that flies to its target and vanishes.
 */
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/scene/scenes.h"
#include "game/ui/fly_anim.h"
#include "tests/game_test.h"

namespace {

class Details : public GameTest {
 protected:
  Details() {
    Scenes::Open("gallery/Details");
    Frames(1);
  }
};

}  // namespace

TEST_F(Details, AListOfTasksFadesAwayAndBeginsAnew) {
  Ref<Object> tasks = World::Find("Tasks");
  float& alpha = tasks->Get<CanvasGroup>()->alpha;
  Frames(104);
  EXPECT_EQ(alpha, 1);
  Frames(15);
  EXPECT_NEAR(alpha, 0.5f, 0.05f);

  // Switching the list off and on starts its count again from full alpha.
  tasks->SetActive(false);
  tasks->SetActive(true);
  EXPECT_EQ(alpha, 1);
  Frames(136);
  EXPECT_FALSE(tasks->IsActive());
}

TEST_F(Details, AnIconArrivesEvenWhileTheGameStands) {
  Time::SetScale(0);
  Ref<flyAnim> icon = World::First<flyAnim>();
  Vec3 target = icon->To;
  Frames(28);
  EXPECT_LT((icon->Owner().Position() - target).Length(), 60);
  Frames(3);
  EXPECT_FALSE(icon);
}
