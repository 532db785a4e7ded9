/*
 * Brings forth particles, moves them and draws them as billboards. AdvanceAll goes over the
 * systems that are switched on and decides how many particles are born; Start and StopAlone keep
 * that list. The living ones are moved by CatchUp, and only when somebody asks for them or room
 * runs short, so it has to run before the particles or their bounds are read. DrawTransparent
 * shows these stored particles, while DrawAt works out a whole burst anew from a seed and its age.
 * Both end in Draw.
 */
#include "engine/picture/particles.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

template <>
struct EnumNames<ParticleShape> {
  static constexpr std::pair<const char*, ParticleShape> values[] = {{"point", ParticleShape::Point},
                                                                     {"ball", ParticleShape::Ball},
                                                                     {"box", ParticleShape::Box},
                                                                     {"cone", ParticleShape::Cone},
                                                                     {"ring", ParticleShape::Ring}};
};
template <>
struct EnumNames<ParticlePicture> {
  static constexpr std::pair<const char*, ParticlePicture> values[] = {
      {"over-life", ParticlePicture::OverLife},
      {"chance", ParticlePicture::Chance},
      {"row-over-life", ParticlePicture::RowOverLife},
      {"seconds-left", ParticlePicture::SecondsLeft}};
};

static const ComponentClass<ParticleSystem, Renderer> registered("ParticleSystem");

void ParticleSystem::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("emits", &ParticleSystem::emits);
  f.Content("rate", &ParticleSystem::rate);
  f.Content("burst", &ParticleSystem::burst);
  f.Content("plays", &ParticleSystem::plays);
  f.Content("loops", &ParticleSystem::loops);
  f.Content("duration", &ParticleSystem::duration);
  f.Content("delay", &ParticleSystem::delay);
  f.Content("maximum", &ParticleSystem::maximum);
  f.Content("shape", &ParticleSystem::shape);
  f.Content("shapeSize", &ParticleSystem::shapeSize);
  f.Content("spread", &ParticleSystem::spread);
  f.Content("places", &ParticleSystem::places).Optional();
  f.Content("inWorld", &ParticleSystem::inWorld);
  f.Content("life", &ParticleSystem::life);
  f.Content("speed", &ParticleSystem::speed);
  f.Content("size", &ParticleSystem::size);
  f.Content("turn", &ParticleSystem::turn);
  f.Content("spin", &ParticleSystem::spin);
  f.Content("sizes", &ParticleSystem::sizes).Optional();
  f.Content("colors", &ParticleSystem::colors).Optional();
  f.Content("color", &ParticleSystem::color);
  f.Content("gravity", &ParticleSystem::gravity);
  f.Content("drag", &ParticleSystem::drag);
  f.Content("wind", &ParticleSystem::wind);
  f.Content("sprite", &ParticleSystem::sprite).Optional();
  f.Content("columns", &ParticleSystem::columns);
  f.Content("rows", &ParticleSystem::rows);
  f.Content("picture", &ParticleSystem::picture);
  f.Content("rounds", &ParticleSystem::rounds);
  f.Content("stretch", &ParticleSystem::stretch);
  f.Content("stands", &ParticleSystem::stands);
  // Kept below 1 because Draw shrinks each board by 1 - nearer: at 1 it would lie in the eye with
  // no size.
  f.Content("nearer", &ParticleSystem::nearer).Within(0, 0.9f);
  f.Content("additive", &ParticleSystem::additive);
  f.Content("lit", &ParticleSystem::lit);
  f.Content("waterBelow", &ParticleSystem::waterBelow);
  f.Operation("Play", &ParticleSystem::Play);
  f.Operation("PlayAlone", &ParticleSystem::PlayAlone);
  f.Operation("Stop", &ParticleSystem::Stop);
  f.Operation("StopAlone", &ParticleSystem::StopAlone);
  f.Operation("Clear", &ParticleSystem::Clear);
}

// Steps the seed and takes a number within the range from its upper 24 bits, which a float holds
// exactly, so the share stays below 1: bits of 0 give range.x, and 1 << 23 gives the middle. A
// seed of 0 would stay 0 for good.
static float Between(uint32_t& luck, Vec2 range) {
  luck ^= luck << 13;
  luck ^= luck >> 17;
  luck ^= luck << 5;
  return range.x + (range.y - range.x) * static_cast<float>(luck >> 8) / static_cast<float>(1 << 24);
}

// ---- playing

// In no order: no system knows of another.
static std::vector<ParticleSystem*> systemsOn;

void ParticleSystem::OnEnabled() {
  if (plays) Start();
}

void ParticleSystem::OnDisabled() {
  StopAlone();
  Clear();
}

void ParticleSystem::Play() {
  for (const Ref<ParticleSystem>& system : Owner().GetAllBelow<ParticleSystem>()) system->PlayAlone();
}
void ParticleSystem::Stop() {
  for (const Ref<ParticleSystem>& system : Owner().GetAllBelow<ParticleSystem>()) system->StopAlone();
}
void ParticleSystem::PlayAlone() {
  if (!IsOn() && IsRunning()) Start();
}
void ParticleSystem::StopAlone() {
  if (!IsOn()) return;
  // The last system takes over the freed place, so nothing else moves. If this one is itself the
  // last, it is put back on its own place, which is why placeAmongOn becomes -1 only at the end.
  ParticleSystem* last = systemsOn[static_cast<size_t>(placeAmongOn)] = systemsOn.back();
  last->placeAmongOn = placeAmongOn;
  systemsOn.pop_back();
  placeAmongOn = -1;
}
void ParticleSystem::Clear() {
  particles.clear();
  lastDeath = 0;
}

void ParticleSystem::Start() {
  placeAmongOn = static_cast<int>(systemsOn.size());
  systemsOn.push_back(this);
  nextPlace = 0;
  age = -delay;
  due = 0;
  lastPlace = Owner().Position();
  if (emits && delay <= 0) Emit(burst);
}

// ---- particles come

Particle ParticleSystem::New(uint32_t& luck, int number, const Pose& from, const Vec3& scale) const {
  Particle made;
  // The order in which chances are taken is part of the result: DrawAt relies on the same seed
  // giving the same particles each time.
  Vec3 out{Between(luck, {-1, 1}), Between(luck, {-1, 1}), Between(luck, {-1, 1})};
  Vec3 direction = out.Normalized();
  switch (shape) {
    case ParticleShape::Point:
      break;
    case ParticleShape::Ball:
      // The cube root spreads them evenly through the ball, since volume grows with the cube of
      // the radius: a chance of 0.125 lands at half the radius.
      made.position = direction * (shapeSize.x * std::cbrt(Between(luck, {0, 1})));
      break;
    case ParticleShape::Box:
      made.position = out * shapeSize;
      direction = Forward;
      break;
    case ParticleShape::Ring: {
      float angle = Between(luck, {0, 2 * Pi});
      direction = {std::cos(angle), 0, std::sin(angle)};
      made.position = direction * shapeSize.x;
      break;
    }
    case ParticleShape::Cone: {
      // The square root spreads them evenly over the disc, and the lean grows with the distance
      // from the axis: a chance of 0.25 gives half the radius and, at a spread of 25, a lean of
      // 12.5 degrees.
      float angle = Between(luck, {0, 2 * Pi}), away = std::sqrt(Between(luck, {0, 1})),
            lean = away * spread * DegToRad;
      Vec3 aside{std::cos(angle), std::sin(angle), 0};
      made.position = aside * (away * shapeSize.x);
      direction = aside * std::sin(lean) + Forward * std::cos(lean);
    }
  }
  if (!places.empty()) made.position += places[number % places.Count()];
  made.position = from.position + from.rotation * (made.position * scale);
  made.velocity = from.rotation * direction * Between(luck, speed);
  made.size = Between(luck, size);
  made.rotation = Between(luck, turn);
  made.spin = Between(luck, spin);
  // Never 0, because PictureOf and Draw divide by the life.
  made.life = made.left = std::max(Between(luck, life), 0.001f);
  made.look = static_cast<int>(Between(luck, {0, 1 << 16}));
  made.color = color;
  made.asOf = Time::Game();
  return made;
}

void ParticleSystem::Emit(int count) { Emit(count, Owner().Position()); }

void ParticleSystem::Emit(int count, const Vec3& from) {
  // The dead make room.
  if (std::ssize(particles) + count > std::min(static_cast<int>(particles.capacity()), maximum)) CatchUp();
  count = std::min(count, maximum - static_cast<int>(particles.size()));
  if (count <= 0) return;
  // Makes the next CatchUp measure again even within the same moment, so that the bounds take in
  // the newcomers.
  measuredAt = -1;
  if (chance == 0) chance = LuckAt(Owner().Position());
  // In the object's own space particles start from an empty pose, and the place passed in is
  // ignored; DrawTransparent puts them into the world later.
  Pose pose = inWorld ? Pose{from, Owner().Rotation()} : Pose{};
  Vec3 scale = inWorld ? Owner().Scale() : Vec3{1, 1, 1};
  for (int i = 0; i < count; ++i) {
    particles.push_back(New(chance, nextPlace, pose, scale));
    lastDeath = std::max(lastDeath, Time::Game() + particles.back().life);
    nextPlace = (nextPlace + 1) % std::max(places.Count(), 1);
  }
}

void ParticleSystem::EmitDue(float seconds) {
  Vec3 place = Owner().Position();
  // The fraction is carried over: at a rate of 10 and 60 frames a second each frame adds a sixth,
  // and about every sixth brings a particle.
  due += rate * seconds;
  int count = Truncate(due);
  due -= static_cast<float>(count);
  // Along the way that the object has come, or a fast one would leave heaps.
  for (int i = 0; i < count; ++i)
    Emit(1, Lerp(lastPlace, place, static_cast<float>(i + 1) / static_cast<float>(count)));
  lastPlace = place;
}

void ParticleSystem::AdvanceAll() {
  float seconds = Time::Frame();
  if (seconds <= 0) return;
  // From the end: one that ends gives its place to the last.
  for (size_t i = systemsOn.size(); i-- > 0;) {
    ParticleSystem& system = *systemsOn[i];
    // A looping system that emits nothing has nothing to count; one that does not loop must still
    // reach its end and leave the list.
    bool isSilent = !system.emits && system.loops;
    if (!isSilent && system.IsRunning()) system.Advance(seconds);
  }
}

void ParticleSystem::Advance(float seconds) {
  // While the delay runs, lastPlace follows the object, or the first particles would be strewn
  // along the way it came meanwhile. The age stops at exactly 0, so that this burst comes once.
  if (age < 0) {
    age = std::min(age + seconds, 0.0f);
    lastPlace = Owner().Position();
    if (age == 0 && emits) Emit(burst);
    return;
  }
  age += seconds;
  if (emits && rate > 0) EmitDue(seconds);
  if (age < duration) return;
  age = 0;
  if (!loops) return StopAlone();
  if (emits) Emit(burst);
}

// ---- particles live

float ParticleSystem::SecondsLeft() const {
  return static_cast<float>(std::max(lastDeath - Time::Game(), 0.0));
}

int ParticleSystem::LivingCount() const {
  CatchUp();
  return static_cast<int>(particles.size());
}

std::vector<Particle>& ParticleSystem::Living() {
  CatchUp();
  return particles;
}

// At one stroke, however long the while: drag leads to the velocity at which it balances wind and weight.
void ParticleSystem::Age(Particle& particle, float seconds) const {
  particle.left -= seconds;
  particle.rotation += particle.spin * seconds;
  Vec3 fall = -Up * gravity;
  // Without drag the division below would fail, and wind has no hold: from rest, a gravity of 10
  // gives 5 units of fall and a velocity of 10 after one second.
  if (drag <= 0) {
    particle.position += (particle.velocity + fall * (seconds / 2)) * seconds;
    particle.velocity += fall * seconds;
    return;
  }
  // With a gravity of 10, a drag of 2 and no wind, the end velocity is 5 downwards. The rest, own,
  // dies away exponentially; its integral gives the position, so one long step ends where many
  // short ones would.
  Vec3 inTheEnd = wind + fall / drag, own = particle.velocity - inTheEnd;
  float kept = std::exp(-drag * seconds);
  particle.position += inTheEnd * seconds + own * ((1 - kept) / drag);
  particle.velocity = inTheEnd + own * kept;
}

void ParticleSystem::CatchUp() const {
  double now = Time::Game();
  if (std::exchange(measuredAt, now) == now) return;
  for (Particle& particle : particles)
    Age(particle, static_cast<float>(now - std::exchange(particle.asOf, now)));
  std::erase_if(particles, [](const Particle& particle) { return particle.left <= 0; });

  // With nobody alive the extents turn out negative, so WorldBounds asks for the count first.
  Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
  for (const Particle& particle : particles) {
    const Vec3& p = particle.position;
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  bounds = {(low + high) * 0.5f, (high - low) * 0.5f};
}

Bounds ParticleSystem::WorldBounds() const {
  // The count also brings the bounds up to date, so it has to come before they are read.
  if (LivingCount() == 0) return {Owner().Position(), {}};
  float largest = size.y * (sizes.empty() ? 1 : *std::max_element(sizes.begin(), sizes.end()));
  Vec3 margin = Vec3{1, 1, 1} * (largest + shapeSize.Length());
  return {inWorld ? bounds.center : Owner().ToWorld(bounds.center), bounds.extents + margin};
}

// ---- the picture

int ParticleSystem::PictureOf(const Particle& particle) const {
  int count = columns * rows;
  float age = std::max(1 - particle.left / particle.life, 0.0f);
  switch (picture) {
    case ParticlePicture::OverLife:
      return Truncate(age * rounds * static_cast<float>(count)) % count;
    case ParticlePicture::Chance:
      return particle.look % count;
    case ParticlePicture::RowOverLife:
      // Chance picks the row for good, the age its column: look 5 with 2 rows and 4 columns starts
      // at picture 4, and half a life in one round makes it 6.
      return particle.look % rows * columns + Truncate(age * rounds * static_cast<float>(columns)) % columns;
    case ParticlePicture::SecondsLeft:
      return particle.look % rows * columns + std::clamp(Truncate(particle.left), 0, columns - 1);
  }
  return 0;
}

void ParticleSystem::ListParts(DrawList& list) const {
  // Counting moves the particles up to now; DrawTransparent copies them without doing so.
  if (LivingCount() > 0) list.AddTransparent(*this, 0, WorldBounds().center);
}

void ParticleSystem::DrawTransparent(Brush& brush, int) const {
  static std::vector<Particle> shown;
  shown = particles;
  if (!inWorld)
    for (Particle& particle : shown) {
      particle.position = Owner().ToWorld(particle.position);
      particle.velocity = Owner().Rotation() * particle.velocity;
    }
  Draw(brush, shown, Owner().Position().y);
}

// How much is shown of a particle at this depth: all while it is small in the picture, nothing when it would
// fill it. Thin smoke begins early, and a jet of water only when it would hide what is behind it.
float ParticleSystem::Unblinding(float radius, float depth) const {
  auto [fills, small] = waterBelow > 0 ? std::pair{2.0f, 12.0f} : std::pair{1.0f, 3.0f};  // radii away
  // Without water, a depth of 2 radii gives a share of 0.5 and thus 0.25 of the alpha; with water
  // the same comes at 7 radii.
  float share = Clamp01((depth / radius - fills) / (small - fills));
  return share * share;
}

constexpr float Crests = 0.04f;  // how high the waves of a fresh breeze rise

// Of particles in the world, from an object at this height.
void ParticleSystem::Draw(Brush& brush, std::vector<Particle>& shown, float height) const {
  const View& view = brush.Looking();
  auto depthOf = [&](const Particle& particle) { return Dot(particle.position - view.eye, view.forward); };
  // What only makes brighter needs no order.
  if (!additive) std::ranges::sort(shown, std::greater(), depthOf);

  Rect area = sprite ? sprite->area : Rect{{0, 0}, {1, 1}};
  Vec2 tile{area.size.x / static_cast<float>(columns), area.size.y / static_cast<float>(rows)};
  Billboard board{sprite ? sprite->texture : Asset<Texture>(), {}, {}, {}, {}, {}, additive, lit};
  // The water counts as no lower than Crests, and its height moves toward the eye by the same
  // share as the boards do below, so that the two still fit.
  if (waterBelow > 0) board.water = Lerp(std::max(height - waterBelow, Crests), view.eye.y, nearer);
  for (const Particle& particle : shown) {
    float age = 1 - particle.left / particle.life, half = particle.size * Along(sizes, age, 1.0f) / 2;
    board.color = particle.color * Along(colors, age, Color{});
    board.color.a *= opacity;
    if (waterBelow > 0 || !additive) board.color.a *= Unblinding(half, depthOf(particle));
    if (board.color.a <= 0) continue;
    int number = PictureOf(particle);
    board.area = {{area.min.x + tile.x * static_cast<float>(number % columns),
                   area.min.y + area.size.y - tile.y * static_cast<float>(number / columns + 1)},
                  tile};
    // Moved toward the eye and shrunk by the same share, it covers the same place in the picture:
    // with nearer at 0.5, a half size of 1 at distance 10 becomes 0.5 at 5.
    board.center = Lerp(particle.position, view.eye, nearer);
    board.Turn(view, half * (1 - nearer), particle.rotation, particle.velocity * (stretch * (1 - nearer)));
    if (stands) board.center += board.upwards;
    brush.AddBillboard(board);
  }
}

// ---- as a layer of a burst

float ParticleSystem::SeenFor() const { return delay + (rate > 0 ? duration : 0) + life.y; }

// Keeps nothing between calls: the whole burst is born again from moment.luck, and even those long
// dead take their chances, or the later ones would change from one picture to the next.
void ParticleSystem::DrawAt(Brush& brush, const Moment& moment) const {
  static std::vector<Particle> shown;
  shown.clear();
  float playing = moment.age - delay;
  if (playing < 0) return;
  uint32_t luck = moment.luck;
  // With a burst of 2, a rate of 10 and 0.35 seconds played there are 5, and the last three are
  // 0.25, 0.15 and 0.05 seconds old. At a rate of 0 only the burst is left, so the division below
  // is not reached.
  int count = burst + Truncate(rate * std::min(playing, duration));
  for (int i = 0; i < count; ++i) {
    Particle particle = New(luck, i, moment.pose, {1, 1, 1});
    Age(particle, i < burst ? playing : playing - static_cast<float>(i - burst + 1) / rate);
    if (particle.left > 0) shown.push_back(particle);
  }
  Draw(brush, shown, moment.pose.position.y);
}
