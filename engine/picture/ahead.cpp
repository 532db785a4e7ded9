#include "engine/picture/ahead.h"

#include <malloc.h>

#include <algorithm>
#include <deque>
#include <set>

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/content/source.h"
#include "engine/picture/card_pictures.h"
#include "engine/picture/gl.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/model_shapes.h"
#include "engine/picture/parcel.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

namespace {

// What is to be made, and what has been asked for because something else will copy it.
class Unmade final : public AnyShelf {
 public:
  void Clear() override {
    things.clear();
    known.clear();
  }

  std::deque<Asset<Template>> things;
  std::set<const Template*> known;
};
Unmade& unmade = *new Unmade;

bool hasHoles = true;  // the program's start leaves the most

const FreshStart fresh([] {
  unmade.Clear();
  Ahead::isDark = Ahead::isWaitedFor = false;
  Ahead::restingLayers = 0;
});

}  // namespace

// ---- what a component needs

template <class T>
static const Asset<T>* As(const ValueType& type, const void* value) {
  return &type == &ValueTypeOf<Asset<T>>() ? static_cast<const Asset<T>*>(value) : nullptr;
}

static void AskFor(const ValueType& type, void* value, bool isSeen) {
  if (const ValueType* element = type.Element()) {
    for (int i = 0; i < type.Count(value); ++i) AskFor(*element, type.At(value, i), isSeen);
  } else if (auto thing = As<Template>(type, value)) {
    if (*thing && unmade.known.insert(thing->Get()).second) Ahead::Ask(*thing);
  } else if (auto sprite = As<Sprite>(type, value); isSeen && sprite && *sprite) {
    CardPictures::Ask((*sprite)->texture);
  } else if (auto mesh = As<Mesh>(type, value); isSeen && mesh && *mesh && (*mesh)->Source()) {
    (*mesh)->Source()->Ask();
  }
}

// The icons of an interface with a hundred windows would fill the card: they are asked for when they are
// seen.
static void AskFor(Component& component) {
  bool isSeen = component.Type().Is(TypeOf<Renderer>());
  for (const Field& field : component.Type().Fields().Fields())
    if (!field.IsComputed() && !field.IsShared()) AskFor(*field.type, field.In(&component), isSeen);
  if (!component.Type().Is(TypeOf<MeshRenderer>())) return;
  const auto& renderer = static_cast<const MeshRenderer&>(component);
  for (int part = 0; renderer.mesh && part < std::ssize(renderer.mesh->parts); ++part)
    for (const char* name : {"_BaseMap", "_DetailAlbedoMap", "_Noise", "_Coasts", "_Signs"})
      CardPictures::Ask(renderer.LookOf(part).GetTexture(name));
}

// ----

void Ahead::Ask(const Asset<Template>& thing) {
  if (thing && Graphics::IsOpen() && std::ranges::find(unmade.things, thing) == unmade.things.end())
    unmade.things.push_back(thing);
}

void Ahead::Ask(const Object& object) {
  if (!Graphics::IsOpen()) return;
  for (Component* component : object.Components()) AskFor(*component);
  for (int i = 0; i < object.ChildCount(); ++i) Ask(*object.Child(i));
}

void Ahead::Ask(const Asset<Sprite>& picture) {
  if (picture) CardPictures::Ask(picture->texture);
}

void Ahead::Advance() {
  if (unmade.things.empty()) return;
  Asset<Template> thing = unmade.things.front();
  unmade.things.pop_front();
  Guarded("the template " + thing->path, [&] { Ask(thing->Root()); });
}

// What has gone left holes, and the C library keeps them. To give them back takes as long as a few pictures.
static void GiveHolesBack() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
  hasHoles = false;
}

void Ahead::Deliver() {
  constexpr int minute = 3600;
  if (Parcel::Count() % minute == minute - 1) LetGo(minute);
  Parcel::DeliverAll();
}

// The picture itself leaves holes when it is dark: that is when shaders are compiled.
void Ahead::TidyUp() {
  if (isDark && hasHoles) GiveHolesBack();
}

void Ahead::LetGo(int pictures) {
  for (Renderer& renderer : World::All<Renderer>(Among::All))
    if (!(restingLayers >> renderer.Owner().Layer() & 1)) AskFor(renderer);
  int since = Parcel::Count() - pictures;
  CardPictures::LetGo(since);
  for (ModelShapes* shapes : ModelShapes::All())
    if (shapes->LastSeen() < since) shapes->LetGo();
  Source::LetGo();
  hasHoles = true;
}
