/*
 * Sails three ships for ten seconds over a sea in given weather and then takes their picture, once
 * for each entry of a table or only for the one that is named. main fixes the picture's size and
 * picks the entries; Take builds the whole scene of one entry and drives the engine frame by
 * frame. After each frame it moves every ship on, and Float lays it on the waves again. The camera
 * comes last, because it aims at where the first ship has got to. Take ends by resetting the
 * engine, before the next entry creates its own sea and sky.
 */
#include <cstdio>
#include <cstring>
#include <string>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"
#include "engine/sea/sea.h"
#include "engine/sea/sky.h"
#include "engine/sea/wake.h"

// Pictures of the sea at several hours and in several weathers, to be looked at beside each other:
//
//   build/seascape FOLDER [NAME]

namespace {

struct Shot {
  const char* name;
  float hour, clouds, rain, storm, fog;
  float course;            // of the ships, as a yaw
  float yaw, pitch, away;  // of the camera, from the first ship
};

constexpr Shot shots[] = {
    {"dawn", 6.1f, 0.40f, 0, 0.12f, 0.020f, 90, 55, 6, 4.5f},
    {"noon", 12.5f, 0.35f, 0, 0.20f, 0.012f, 120, 90, 11, 4.2f},
    {"sunset", 20.9f, 0.45f, 0, 0.20f, 0.014f, -20, -50, 5, 4.5f},
    {"night", 0.5f, 0.30f, 0, 0.15f, 0.014f, 130, 172, 6, 4.5f},
    {"clear", 9.0f, 0.10f, 0, 0.10f, 0.010f, 60, 20, 12, 3.6f},
    {"overcast", 14.0f, 0.95f, 0, 0.35f, 0.020f, -20, 20, 9, 4.2f},
    {"rain", 16.0f, 1.0f, 0.6f, 0.5f, 0.026f, 60, 20, 9, 4.2f},
    {"storm", 18.0f, 1.0f, 1, 1, 0.030f, 45, 20, 7, 4.5f},
    {"bow", 9.5f, 0.35f, 0, 0.45f, 0.012f, 175, 20, 3, 3.0f},
};

struct Ship {
  const char* model;
  Vec3 place;  // to the right and ahead of the first, seen from the camera
  float turn, speed;
  float length, width;
};
constexpr Ship ships[] = {{"rank9", {0, 0, 0}, 0, 0.5f, 1.5f, 0.37f},
                          {"rank2", {-2.6f, 0, 4.5f}, 25, 0.4f, 1.0f, 0.29f},
                          {"rank11", {5.5f, 0, 11}, -40, 0.3f, 1.8f, 0.5f}};

void Float(Object& ship, const Sea& sea) {
  Vec3 place = ship.Position(), ahead = ship.ForwardAxis(), side = ship.RightAxis();
  auto heightAt = [&](const Vec3& off) { return sea.Height(place.x + off.x, place.z + off.z); };
  Vec3 along = ahead * 1.2f, across = side * 0.4f;
  along.y = heightAt(ahead * 0.6f) - heightAt(ahead * -0.6f);
  across.y = heightAt(side * 0.2f) - heightAt(side * -0.2f);
  place.y = (heightAt(ahead * 0.5f) + heightAt(ahead * -0.5f) + heightAt({})) / 3;
  ship.SetPosition(place);
  // Cross(along, across) points up, as +z by +x gives +y; swapped, it would turn the hull over.
  ship.SetRotation(Quat::LookRotation(along, Cross(along, across)));
}

void Take(const Shot& shot, const std::string& folder) {
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  Ref<Sky> sky = Object::Create("sky")->Add<Sky>();
  sky->hour = shot.hour;
  sky->clouds = shot.clouds;
  sky->rain = shot.rain;
  Scenery::fogDensity = shot.fog;
  sea->weatherIntensity = shot.storm;

  List<Ref<Object>> fleet;
  for (const Ship& ship : ships) {
    Ref<Object> hull = Object::Create(ship.model);
    Ref<MeshRenderer> shape = hull->Add<MeshRenderer>();
    shape->mesh = Assets::Load<Mesh>(ship.model);
    Ref<Wake> wake = hull->Add<Wake>();
    wake->length = ship.length;
    wake->width = ship.width;
    hull->SetPosition(Quat::Yaw(shot.yaw) * ship.place);
    // The bow lies against the forward axis, hence the half turn here and the minus sign below.
    hull->SetRotation(Quat::Yaw(shot.course + 180 + ship.turn));
    fleet.push_back(hull);
  }
  for (int i = 0; i < 600; ++i) {
    Engine::RunFrame(1 / 60.0);
    for (int j = 0; j < fleet.Count(); ++j) {
      Vec3 bow = -fleet[j]->ForwardAxis();
      // Speeds are per second, so a frame gets a sixtieth. Only the level part of the direction
      // counts, as Float sets the height.
      fleet[j]->SetPosition(fleet[j]->Position() + Vec3{bow.x, 0, bow.z} * (ships[j].speed / 60));
      Float(*fleet[j], *sea);
    }
  }
  Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
  camera->fieldOfView = 35;
  Quat look = Quat::FromEuler({shot.pitch, shot.yaw, 0});
  camera->Owner().SetPosition(fleet[0]->Position() + Vec3{0, 0.5f, 0} - look * Forward * shot.away);
  camera->Owner().SetRotation(look);
  // True for the storm alone; the rain shot has 0.6.
  if (shot.rain == 1) sky->flash = 0.6f;
  Engine::RunFrame(1 / 60.0);
  Picture::Shot(folder + "/" + shot.name + ".png");
  Engine::Reset();
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) {
    std::puts("seascape FOLDER [NAME]");
    return 1;
  }
  Screen::SetSize(1280, 720);
  for (const Shot& shot : shots)
    if (count == 2 || std::strcmp(words[2], shot.name) == 0) Take(shot, words[1]);
}
