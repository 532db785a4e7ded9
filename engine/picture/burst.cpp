/*
 * Works out an effect from its age, its place and a seed taken when it is enabled. ListParts
 * enters each child of the template that is still seen at this age, and DrawTransparent gets the
 * child's number back as `part`.
 */
#include "engine/picture/burst.h"

#include "engine/base/time.h"
#include "engine/picture/draw_list.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

static const ComponentClass<Burst, Renderer> registered("Burst");

void Burst::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("look", &Burst::look);
  f.Content("reach", &Burst::reach);
}

int Burst::LayerCount() const { return look->Root().ChildCount(); }
// Every child of `look` must have a Renderer.
const Renderer& Burst::Layer(int number) const { return *look->Root().Child(number)->Get<Renderer>(); }
float Burst::Age() const { return static_cast<float>(Time::Game() - born); }

void Burst::OnEnabled() {
  born = Time::Game();
  luck = LuckAt(Owner().Position());
  float life = 0;
  // The longest layer decides: with 0.5 and 2 the object goes after 2.
  for (int i = 0; i < LayerCount(); ++i) life = std::max(life, Layer(i).SeenFor());
  World::Destroy(Ref<Object>(Owner()), life);
}

// 1.2 gives about 0.69 on each axis, a vector of length 1.2.
Bounds Burst::WorldBounds() const { return {Owner().Position(), Vec3{1, 1, 1} * (reach / std::sqrt(3.0f))}; }

// At the same distance they keep the order of the template.
void Burst::ListParts(DrawList& list) const {
  for (int i = 0; i < LayerCount(); ++i) {
    const Renderer& layer = Layer(i);
    if (Age() < layer.SeenFor())
      list.AddTransparent(*this, i, Owner().Position(), layer.DrawQueue() + layer.sortingOrder);
  }
}

void Burst::DrawTransparent(Brush& brush, int part) const {
  const Renderer& layer = Layer(part);
  Pose within{layer.Owner().LocalPosition(), layer.Owner().LocalRotation()};
  // Each part gets its own seed, wrapping round in 32 bits; the last bit keeps it from being 0.
  layer.DrawAt(brush, {.pose = Pose{Owner().Position(), Owner().Rotation()} * within,
                       .age = Age(),
                       .luck = (luck + static_cast<uint32_t>(part) * 2246822519u) | 1u});
}
