/*
 * Times three kinds of engine work on crowds of small objects and prints the results. One
 * component counts frames in the crowds and links the objects of the copied tree; a second marks
 * the one object that searches must find. Each measurement builds its own objects and ends with a
 * reset, so that the next does not pay for them.
 */
#include <cstdio>

#include "bench/best.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

// What many objects cost: a frame hook each, copies of templates, searches.

namespace {

class Worker : public Component {
 public:
  int frames = 0;
  Ref<Object> friendly;

  static void Fields(FieldList& f) {
    f.Game("frames", &Worker::frames);
    f.Content("friendly", &Worker::friendly);
  }
  void OnFrame() override { ++frames; }
};
const ComponentClass<Worker> registered("Worker");

class Rare : public Component {};
const ComponentClass<Rare> registeredRare("Rare");

void Crowd(int count) {
  for (int i = 0; i < count; ++i) Object::Create("worker")->Add<Worker>();
  // One frame passes before the caller times anything, so what only the first costs stays out.
  Frame();
}

void MeasureFrames() {
  Frame();
  double empty = Best(500, Frame);
  Crowd(5000);
  std::printf("frame hooks of 5,000 objects: %.3f ms a frame\n", Best(500, Frame) - empty);
  Engine::Reset();
}

// A tree of 20 objects, each with a component that knows the next one.
Template Fleet() {
  Object* root = Template::NewPrototype("fleet");
  Object* last = root;
  for (int i = 0; i < 20; ++i) {
    // Objects 5, 10 and 15 hang from the root and the others from the one before: four branches,
    // up to five deep.
    Object* object = i == 0 ? root : Template::NewPrototype("ship", i % 5 == 0 ? root : last);
    // The root links to itself.
    static_cast<Worker*>(object->Add(TypeOf<Worker>()))->friendly = last;
    last = object;
  }
  return {"fleet", root};
}

void MeasureCopies() {
  Template fleet = Fleet();
  double time = Best(5, [&] {
    std::vector<Ref<Object>> copies;
    for (int i = 0; i < 1000; ++i) copies.push_back(World::Copy(fleet));
    for (auto& copy : copies) World::Destroy(copy);
    Frame();
  });
  std::printf("1,000 copies of 20 objects, made and destroyed: %.1f ms\n", time);
  Engine::Reset();
}

void MeasureSearches(int others) {
  Crowd(others);
  Ref<Object> rare = Object::Create("rare");
  rare->Add<Rare>();
  rare->SetTag("rare");
  int found = 0;
  double type = Best(10000, [&] { found += World::First<Rare>() == rare->Get<Rare>(); });
  double name = Best(10000, [&] { found += World::Find("rare") == rare; });
  double tag = Best(10000, [&] {
    for (Object& object : World::Tagged("rare")) found += &object == rare.Get();
  });
  // Each search must hit once a call, so 150000 stands for 50,000 calls of each and depends on how
  // often Best repeats.
  std::printf("searches among %d others: by type %.0f ns, by name %.0f ns, by tag %.0f ns%s\n", others,
              type * 1e6, name * 1e6, tag * 1e6, found == 150000 ? "" : " - and wrong ones");
  Engine::Reset();
}

}  // namespace

int main() {
  MeasureFrames();
  MeasureCopies();
  for (int others : {10, 10000}) MeasureSearches(others);
}
