#include "game/onfoot/figure.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/error.h"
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
    if (man) World::DestroyNow(man);
    man = World::Copy(*Assets::Load<Template>(std::string("People/bodies/") + body));
    figure = man->GetBelow<Figure>();
    skin = man->GetBelow<SkinRenderer>();
    Frames(1);
  }
  static void Frames(int count) {
    for (; count > 0; --count) Engine::RunFrame(1.0 / 60);
  }
  // By all that follows its bones.
  float LowestPoint() const {
    const Mesh& rest = skin->mesh->Whole();
    std::vector<Mat4> moves;
    for (int i = 0; i < skin->bones.Count(); ++i)
      moves.push_back(skin->bones[i]->WorldMatrix() * rest.toBones[static_cast<size_t>(i)]);
    float lowest = 1;
    for (size_t i = 0; i < rest.vertices.size(); ++i) {
      float height = 0;
      for (const auto& [bone, share] : rest.grips[i])
        if (share > 0) height += moves[bone].Point(rest.vertices[i].position).y * share;
      lowest = std::min(lowest, height);
    }
    return lowest;
  }
  Vec3 Place(const char* part) const { return Part(*man, part)->Position(); }
  static Object* Part(const Object& top, std::string_view name) {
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
    animation->Play("Guard");
    Frames(20);
    animation->Play(clip.name);
    float least = 1, most = -1;
    for (int frame = RoundEven(clip.length * 60) - 1; frame > 0; --frame) {
      Frames(1);
      least = std::min(least, LowestPoint());
      most = std::max(most, LowestPoint());
    }
    EXPECT_GT(least, -0.0015f) << clip.name;
    EXPECT_LT(least, 0.0005f) << clip.name;
    EXPECT_LT(most, clip.name == "Leap" ? 0.01f : 0.006f) << clip.name;
  }
}
