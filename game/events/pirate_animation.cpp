/*
 * Shows a figure beside the page and chooses whom. Tell picks the model and switches the object
 * on; OnFrame then slides the figure out, changes its meshes and slides it back. The slide
 * outwards lasts while `worn`, what the figure has on, differs from `wanted`. OnFirstRun has to
 * store the resting place before OnFrame shifts the figure from it.
 */
#include "game/events/pirate_animation.h"

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/save/saves_manager.h"

static const ComponentClass<PirateAnimation> registered("PirateAnimation");

void Teller::Fields(FieldList& f) {
  f.Content("model", &Teller::model);
  f.Content("stories", &Teller::stories).Optional();
  f.Content("pages", &Teller::pages).Optional();
}

void PirateAnimation::Fields(FieldList& f) {
  f.Content("Camera", &PirateAnimation::Camera);
  f.Content("Festive", &PirateAnimation::Festive);
  f.Content("Figure", &PirateAnimation::Figure);
  f.Content("people", &PirateAnimation::people);
}

static bool IsHoliday() {
  constexpr int townOfFeasts = 2105;
  const SaveDataMap& today = SavesManager::Profile()->map;
  auto is = [&](int day, int month) { return today.day == day && today.month == month; };
  return is(8, 8) || is(22, 2) || is(1, 3) || is(29, 10) || Events::InTown_SAVEINDEX == townOfFeasts;
}

void PirateAnimation::OnEnabled() {
  Festive->SetActive(IsHoliday());
  // Beside the page, which reaches farther on a wide screen; and still in the picture on a narrow one.
  float wide = static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height());
  // At 16:9, about 1.78, x is -0.103 + 0.028 = -0.075; below 1.5 it stays at -0.096.
  Vec3 eye = wide < 1.5f ? Vec3{-0.096f, -0.198f, 0.12f} : Vec3{-0.103f + 0.0157f * wide, -0.198f, 0.118f};
  Camera->PanAtOnce(eye + Quat::FromEuler({Camera->Rot_X, Camera->Rot_Z, 0}) * Forward * Camera->Zoom);
}

// The game does not begin with a talk.
void PirateAnimation::OnFirstRun() {
  place = Figure->LocalPosition();
  if (V_camera::CurCamera != Camera) Owner().SetActive(false);
}

// ---- who stands there

const std::string& PirateAnimation::ModelOf(const std::string& story, const std::string& page) const {
  // Static, because a reference to it is returned.
  static const std::string captain = "captain";
  auto has = [](const List<std::string>& list, const std::string& id) {
    return std::ranges::find(list, id) != list.end();
  };
  // All pages are searched before any story, so a page of the last teller beats a story of the
  // first.
  for (const Teller& teller : people)
    if (has(teller.pages, page)) return teller.model;
  for (const Teller& teller : people)
    if (has(teller.stories, story)) return teller.model;
  return captain;
}

Asset<Sprite> PirateAnimation::FaceOf(const std::string& story) {
  const std::string& model = singletone->ModelOf(story, "");
  // Both "captain" and "people/captain" lead to the same picture.
  return Assets::Load<Sprite>(model.starts_with("people/") ? model : "people/" + model);
}

void PirateAnimation::Tell(const std::string& story, const std::string& page) {
  wanted = ModelOf(story, page);
  // Nobody has seen the old figure lately, so it changes at once. Last seen in frame 100, it still
  // steps aside when Tell comes in 101, but not from 102 on.
  if (Time::FrameCount() > seenAt + 1) Dress();
  Owner().SetActive(true);
}

void PirateAnimation::Dress() {
  if (worn == wanted) return;
  worn = wanted;
  auto wear = [&](Object& part, const char* mesh) {
    part.Get<MeshRenderer>()->mesh = Assets::Load<Mesh>(worn + "/" + mesh);
  };
  wear(*Figure, "Legs");
  wear(*Figure->Child("Shade"), "Shade");
  wear(*Figure->Child("Hips/Case/Coat"), "Coat");
  wear(*Figure->Child("Hips/Case/Head/Face"), "Face");
  wear(*Figure->Child("Hips/Case/Head/Face/Lids"), "Lids");
}

// Who is not wanted any more steps aside, out of the picture, and the next one comes from there.
void PirateAnimation::OnFrame() {
  constexpr float way = 0.045f, pace = 4;
  seenAt = Time::FrameCount();
  V_math::Fade(aside, worn == wanted ? 0.0f : 1.0f, pace, true);
  // Dressing makes `worn` equal to `wanted`, and so turns the slide back from the next frame on.
  if (aside == 1) Dress();
  // Squared, so that it leaves its place gently: at 0.5 it has gone only a quarter of the way,
  // about 0.011.
  Figure->SetLocalPosition(place - Right * (way * aside * aside));
}
