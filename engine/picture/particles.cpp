#include "engine/picture/particles.h"

#include <algorithm>
#include <cmath>

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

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
  f.Content("stretch", &ParticleSystem::stretch);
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

static float Between(uint32_t& luck, Vec2 range) {
  luck ^= luck << 13;
  luck ^= luck >> 17;
  luck ^= luck << 5;
  return range.x + (range.y - range.x) * static_cast<float>(luck >> 8) / static_cast<float>(1 << 24);
}

// ---- playing

void ParticleSystem::OnEnabled() {
  if (plays) Start();
}

void ParticleSystem::OnDisabled() {
  isOn = false;
  Clear();
}

void ParticleSystem::Play() {
  for (const Ref<ParticleSystem>& system : Owner().GetAllBelow<ParticleSystem>()) system->PlayAlone();
}
void ParticleSystem::Stop() {
  for (const Ref<ParticleSystem>& system : Owner().GetAllBelow<ParticleSystem>()) system->StopAlone();
}
void ParticleSystem::PlayAlone() {
  if (!isOn && IsRunning()) Start();
}
void ParticleSystem::StopAlone() { isOn = false; }
void ParticleSystem::Clear() { particles.clear(); }

void ParticleSystem::Start() {
  isOn = true;
  nextPlace = 0;
  age = -delay;
  due = 0;
  lastPlace = Owner().Position();
  if (emits && delay <= 0) Emit(burst);
  Measure();
}

// ---- particles come

Particle ParticleSystem::New(uint32_t& luck, int number, const Pose& from, const Vec3& scale) const {
  Particle made;
  Vec3 out{Between(luck, {-1, 1}), Between(luck, {-1, 1}), Between(luck, {-1, 1})};
  Vec3 direction = out.Normalized();
  switch (shape) {
    case ParticleShape::Point:
      break;
    case ParticleShape::Ball:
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
  made.life = made.left = std::max(Between(luck, life), 0.001f);
  made.look = static_cast<int>(Between(luck, {0, 1 << 16}));
  made.color = color;
  return made;
}

void ParticleSystem::Emit(int count) { Emit(count, Owner().Position()); }

void ParticleSystem::Emit(int count, const Vec3& from) {
  count = std::min(count, maximum - LivingCount());
  if (count <= 0) return;
  if (chance == 0) chance = LuckAt(Owner().Position());
  Pose pose = inWorld ? Pose{from, Owner().Rotation()} : Pose{};
  Vec3 scale = inWorld ? Owner().Scale() : Vec3{1, 1, 1};
  for (int i = 0; i < count; ++i) {
    particles.push_back(New(chance, nextPlace, pose, scale));
    nextPlace = (nextPlace + 1) % std::max(places.Count(), 1);
  }
}

void ParticleSystem::EmitDue(float seconds) {
  Vec3 place = Owner().Position();
  due += rate * seconds;
  int count = Truncate(due);
  due -= static_cast<float>(count);
  // Along the way that the object has come, or a fast one would leave heaps.
  for (int i = 0; i < count; ++i)
    Emit(1, Lerp(lastPlace, place, static_cast<float>(i + 1) / static_cast<float>(count)));
  lastPlace = place;
}

// ---- particles live

void ParticleSystem::AdvanceAll() {
  float seconds = Time::Frame();
  if (seconds <= 0) return;
  for (ParticleSystem& system : World::All<ParticleSystem>(Among::All)) {
    bool isSilent = !system.emits && system.loops && system.particles.empty();
    if (!isSilent && system.IsPlaying() && system.IsRunning()) system.Advance(seconds);
  }
}

void ParticleSystem::Advance(float seconds) {
  Move(seconds);
  if (isOn && age < 0) {
    age = std::min(age + seconds, 0.0f);
    lastPlace = Owner().Position();
    if (age == 0 && emits) Emit(burst);
  } else if (isOn) {
    age += seconds;
    if (emits) EmitDue(seconds);
    if (age >= duration) {
      age = 0;
      isOn = loops;
      if (loops && emits) Emit(burst);
    }
  }
  Measure();
}

void ParticleSystem::Move(float seconds) {
  float kept = std::max(1 - drag * seconds, 0.0f);
  for (Particle& particle : particles) {
    particle.left -= seconds;
    particle.velocity = wind + (particle.velocity - wind) * kept;
    particle.velocity.y -= gravity * seconds;
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
  }
  std::erase_if(particles, [](const Particle& particle) { return particle.left <= 0; });
}

void ParticleSystem::Measure() {
  Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
  for (const Particle& particle : particles) {
    const Vec3& p = particle.position;
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  bounds = {(low + high) * 0.5f, (high - low) * 0.5f};
}

Bounds ParticleSystem::WorldBounds() const {
  if (particles.empty()) return {Owner().Position(), {}};
  float largest = size.y * (sizes.empty() ? 1 : *std::max_element(sizes.begin(), sizes.end()));
  Vec3 margin = Vec3{1, 1, 1} * (largest + shapeSize.Length());
  return {inWorld ? bounds.center : Owner().ToWorld(bounds.center), bounds.extents + margin};
}

// ---- the picture

int ParticleSystem::PictureOf(const Particle& particle) const {
  int count = columns * rows;
  switch (picture) {
    case ParticlePicture::OverLife:
      return std::clamp(Truncate((1 - particle.left / particle.life) * static_cast<float>(count)), 0,
                        count - 1);
    case ParticlePicture::Chance:
      return particle.look % count;
    case ParticlePicture::SecondsLeft:
      return particle.look % rows * columns + std::clamp(Truncate(particle.left), 0, columns - 1);
  }
  return 0;
}

void ParticleSystem::ListParts(DrawList& list) const {
  if (!particles.empty()) list.AddTransparent(*this, 0, WorldBounds().center);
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

// Of particles in the world, from an object at this height.
void ParticleSystem::Draw(Brush& brush, std::vector<Particle>& shown, float height) const {
  const View& view = brush.Looking();
  auto depthOf = [&](const Particle& particle) { return Dot(particle.position - view.eye, view.forward); };
  // What only makes brighter needs no order.
  if (!additive) std::ranges::sort(shown, std::greater(), depthOf);

  Rect area = sprite ? sprite->area : Rect{{0, 0}, {1, 1}};
  Vec2 tile{area.size.x / static_cast<float>(columns), area.size.y / static_cast<float>(rows)};
  Billboard board{sprite ? sprite->texture : Asset<Texture>(), {}, {}, {}, {}, {}, additive, lit};
  if (waterBelow > 0) board.water = Lerp(height - waterBelow, view.eye.y, nearer);
  for (const Particle& particle : shown) {
    float age = 1 - particle.left / particle.life, half = particle.size * Along(sizes, age, 1.0f) / 2;
    board.color = particle.color * Along(colors, age, Color{});
    if (waterBelow > 0) board.color.a *= Clamp01(depthOf(particle) / half * 0.25f - 0.6f);
    if (board.color.a <= 0) continue;
    int number = PictureOf(particle);
    board.area = {{area.min.x + tile.x * static_cast<float>(number % columns),
                   area.min.y + area.size.y - tile.y * static_cast<float>(number / columns + 1)},
                  tile};
    board.center = Lerp(particle.position, view.eye, nearer);
    board.Turn(view, half * (1 - nearer), particle.rotation, particle.velocity * (stretch * (1 - nearer)));
    brush.AddBillboard(board);
  }
}

// ---- as a layer of a burst

float ParticleSystem::SeenFor() const { return delay + (rate > 0 ? duration : 0) + life.y; }

// What Move does in so many seconds, at one stroke.
void ParticleSystem::Age(Particle& particle, float seconds) const {
  float slowing = std::max(drag, 0.01f), kept = std::exp(-slowing * seconds);
  Vec3 inTheEnd = wind - Up * (gravity / slowing), own = particle.velocity - inTheEnd;
  particle.position += inTheEnd * seconds + own * ((1 - kept) / slowing);
  particle.velocity = inTheEnd + own * kept;
  particle.rotation += particle.spin * seconds;
  particle.left -= seconds;
}

void ParticleSystem::DrawAt(Brush& brush, const Moment& moment) const {
  static std::vector<Particle> shown;
  shown.clear();
  float playing = moment.age - delay;
  if (playing < 0) return;
  uint32_t luck = moment.luck;
  int count = burst + Truncate(rate * std::min(playing, duration));
  for (int i = 0; i < count; ++i) {
    Particle particle = New(luck, i, moment.pose, {1, 1, 1});
    Age(particle, i < burst ? playing : playing - static_cast<float>(i - burst + 1) / rate);
    if (particle.left > 0) shown.push_back(particle);
  }
  Draw(brush, shown, moment.pose.position.y);
}
