#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/picture.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/picture/renderer.h"

struct Particle {
  Vec3 position, velocity;
  float size = 1;
  float rotation = 0, spin = 0;  // degrees, and a second
  float left = 1, life = 1;      // seconds that remain, of how many
  int look = 0;                  // a number by chance that chooses among pictures
  Color color;
  double asOf = 0;  // the game time at which all this was so
};

enum class ParticleShape { Point, Ball, Box, Cone, Ring };
// With the last two, chance chooses the row. Its columns follow each other in the course of a life, or the
// seconds that are left choose one.
enum class ParticlePicture { OverLife, Chance, RowOverLife, SecondsLeft };

// Smoke, fire, spray, rain, sparks, a crew on deck. Particles live on the game clock, seen or not, and draw
// their chances from a source of their own. Nothing gets in their way, so where they have come to is worked
// out only when somebody looks.
class ParticleSystem : public Renderer {
 public:
  // ---- when they come
  bool emits = true;
  float rate = 10;     // a second
  int burst = 0;       // at once, whenever it starts
  bool plays = true;   // from the first moment
  bool loops = true;   // else it ends after `duration`
  float duration = 5;  // seconds
  float delay = 0;     // seconds from each start to the first particle
  int maximum = 500;

  // ---- where and how: each range is from, to
  ParticleShape shape = ParticleShape::Cone;
  Vec3 shapeSize{0.1f, 0.1f, 0.1f};  // half; a ball, a cone and a ring take x as their radius
  float spread = 25;                 // of a cone along +z, in degrees to each side
  List<Vec3> places;                 // the shape stands at each of them in turn; without any, at the object
  bool inWorld = true;               // particles stay behind when the object moves on
  Vec2 life{1, 1};
  Vec2 speed{1, 1};
  Vec2 size{0.1f, 0.1f};
  Vec2 turn{0, 360};
  Vec2 spin;

  // ---- what becomes of them: lists are spread evenly over a life
  List<float> sizes;
  List<Color> colors;
  Color color;
  float gravity = 0;  // world units a second, each second
  float drag = 0;     // share of the speed that goes in a second
  Vec3 wind;          // what drag leads to

  // ---- how they look
  Asset<Sprite> sprite;
  int columns = 1, rows = 1;  // pictures on the sprite, from its top left
  ParticlePicture picture = ParticlePicture::OverLife;
  float rounds = 1;   // through all pictures in a life
  float stretch = 0;  // along the velocity, in seconds of flight
  float nearer = 0;   // drawn this share of the way to the eye, as large as before: a glare that no wave cuts
  bool stands = false;  // on its place, like a jet of water, and not around it
  bool additive = false;
  bool lit = true;  // takes the light of the hour
  // For smoke: so far below its object lies the water. It thins out toward that, where it would be cut.
  float waterBelow = 0;

  static void Fields(FieldList& f);

  // From the start, unless it plays already; with all systems below its object.
  void Play();
  void PlayAlone();
  // Nothing new comes; what lives goes on.
  void Stop();
  void StopAlone();
  void Clear();
  void Emit(int count);
  // Until the last particle of an ended system is gone.
  bool IsPlaying() const { return IsOn() || SecondsLeft() > 0; }
  // Of the life with which the last of them came.
  float SecondsLeft() const;
  int LivingCount() const;
  // To be read and written: in the world, or in the object's own space.
  std::vector<Particle>& Living();

  Bounds WorldBounds() const override;
  void OnEnabled() override;
  void OnDisabled() override;

  // For the engine's loop: the particles that are due in this frame, of all systems.
  static void AdvanceAll();

 private:
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;

  float SeenFor() const override;
  void DrawAt(Brush& brush, const Moment& moment) const override;

  bool IsOn() const { return placeAmongOn >= 0; }
  void Start();
  void Advance(float seconds);
  void CatchUp() const;
  void EmitDue(float seconds);
  void Emit(int count, const Vec3& from);
  Particle New(uint32_t& luck, int number, const Pose& from, const Vec3& scale) const;
  void Age(Particle& particle, float seconds) const;
  void Draw(Brush& brush, std::vector<Particle>& shown, float height) const;
  float Unblinding(float radius, float depth) const;
  int PictureOf(const Particle& particle) const;

  mutable std::vector<Particle> particles;
  mutable Bounds bounds;
  mutable double measuredAt = -1;  // in game time, as is the next
  double lastDeath = 0;
  int placeAmongOn = -1;
  Vec3 lastPlace;
  float age = 0, due = 0;
  int nextPlace = 0;
  uint32_t chance = 0;
};
