#include "engine/scene/dangle.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/fields.h"

// After Reach, which moves the leg.
static const ComponentClass<Dangle> registered("Dangle", 920);

void Dangle::Fields(FieldList& f) {
  f.Content("bone", &Dangle::bone);
  f.Content("tip", &Dangle::tip);
  f.Content("leg", &Dangle::leg).Optional();
  f.Content("foot", &Dangle::foot).Optional();
}

void Dangle::OnCreated() { atRest = bone->LocalRotation(); }

void Dangle::OnFrame() {
  Quat wearer = bone->Parent()->Rotation();
  Vec3 root = bone->Position();
  Swing(root + wearer * (atRest * tip));

  // Never into the wearer, who is before it.
  Vec3 way = wearer.Inverse() * (end - root);
  way.z = std::min(way.z, (atRest * tip).z);
  if (leg) {
    Vec3 thigh = leg->LocalRotation() * Vec3{0, -1, 0};
    if (thigh.y < -0.2f) way.z = std::min(way.z, way.y * thigh.z / thigh.y);
  }
  // Whoever kneels has his boot below it, too. In a run that flies past.
  if (foot) {
    constexpr float thick = 0.003f;
    Vec3 ankle = wearer.Inverse() * (foot->Position() - root);
    float lies =
        Clamp01((-ankle.y - 0.006f) / thick) * Clamp01((tip.Length() + thick - ankle.Length()) / thick);
    if (lies > 0) way.z = std::min(way.z, Lerp(way.z, way.y * (ankle.z - thick) / ankle.y, lies));
  }
  bone->SetLocalRotation(atRest * Quat::FromTo(tip, atRest.Inverse() * way));
}

void Dangle::Swing(const Vec3& rest) {
  constexpr float pull = 15, drag = 9;
  float length = tip.Length();
  if ((rest - end).Length() > length * 4) {  // he has been put elsewhere
    end = rest;
    speed = {};
  }
  float time = std::min(Time::Frame(), 1 / 30.0f);
  speed += ((rest - end) * (pull * pull) - speed * drag) * time;
  end += speed * time;
}
