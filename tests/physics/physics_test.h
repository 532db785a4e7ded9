#pragma once

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

class PhysicsTest : public testing::Test {
 protected:
  ~PhysicsTest() override { Engine::Reset(); }

  // 60 frames a second, as the game has.
  static void Run(float seconds) {
    for (int i = 0; i < RoundEven(seconds * 60); ++i) Engine::RunFrame(1 / 60.0);
  }
  // Frames of one step each. At their end the picture is a step behind the truth.
  static void RunSteps(int count) {
    for (int i = 0; i < count; ++i) Engine::RunFrame(Time::Step);
  }
  static Ref<Object> Make(const char* name, const Vec3& position, Ref<Object> parent = {}) {
    Ref<Object> object = Object::Create(name, parent);
    object->SetPosition(position);
    return object;
  }
  static Ref<Body> MakeBox(const char* name, const Vec3& position, const Vec3& size = {1, 1, 1}) {
    Ref<Object> object = Make(name, position);
    object->Add<BoxCollider>()->SetSize(size);
    return object->Add<Body>();
  }
};
