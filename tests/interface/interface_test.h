/*
 * Sets up a small interface world for tests and feeds it input by hand. The constructor fixes the
 * screen size and makes a canvas, Make hangs rectangles with images on it, and Touch, Tap and
 * Press feed input and then run the frames that deal with it, so a test can check the outcome on
 * its next line.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"

// A screen on which a pixel is an interface unit. Places are seen from its middle.
class InterfaceTest : public testing::Test {
 protected:
  InterfaceTest() {
    Screen::SetSize(1150, 600);
    canvas = Object::Create("canvas");
    canvas->Add<Canvas>();
  }
  // The world goes while the test's own screen size still holds; only then is the size put back
  // for whatever runs next.
  ~InterfaceTest() override {
    Engine::Reset();
    Screen::SetSize(1280, 720);
  }

  static Ref<Object> Make(const char* name, Vec2 position, Vec2 size, Ref<Object> parent) {
    Ref<Object> object = Object::Create(name, parent);
    object->Ensure<UiRect>()->SetPlace({.position = position, .size = size});
    object->Add<Image>();
    return object;
  }
  Ref<Object> Make(const char* name, Vec2 position = {}, Vec2 size = {100, 100}) const {
    return Make(name, position, size, canvas);
  }
  // As content would: links by the object that they lead to, all else as text.
  static void Set(Component& component, const char* name, const std::string& value) {
    // The value goes straight into the component's memory through its field table, so OnFieldsSet
    // has to follow for the component to act on it.
    const Field* field = component.Type().Fields().Find(name);
    field->type->Parse(field->In(&component), value);
    component.OnFieldsSet();
  }
  static void Link(Component& component, const char* name, Ref<Object> object) {
    const Field* field = component.Type().Fields().Find(name);
    ASSERT_TRUE(field->type->Link(field->In(&component), object.Get())) << name;
    component.OnFieldsSet();
  }

  static void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) Engine::RunFrame(1 / 60.0);
  }
  // Each phase gets a frame of its own, so Began and Ended do not fall together. A place of {0, 0}
  // becomes the pixel (575, 300).
  static void Touch(Touch::Phase phase, Vec2 place, int finger = 1) {
    InputFeed::Finger(finger, phase, place + Vec2{575, 300});
    Frames();
  }
  static void Tap(Vec2 place) {
    Touch(Touch::Phase::Began, place);
    Touch(Touch::Phase::Ended, place);
  }
  static void Press(int key) {
    InputFeed::Key(key, true);
    InputFeed::Key(key, false);
    Frames(2);
  }

  Ref<Object> canvas;
};
