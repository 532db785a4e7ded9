#include "engine/scene/dangle.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/fields.h"

// After Reach, which moves the leg.
static const ComponentClass<Dangle> registered("Dangle", 920);

void Dangle::Fields(FieldList& f) {
  f.Content("bone", &Dangle::bone);
  f.Content("tip", &Dangle::tip);
  f.Content("knee", &Dangle::knee).Optional();
  f.Content("foot", &Dangle::foot).Optional();
  f.Content("isHeavy", &Dangle::isHeavy);
  f.Content("stiff", &Dangle::stiff);
}

void Dangle::OnCreated() { atRest = bone->LocalRotation(); }

void Dangle::OnFrame() {
  Quat wearer = bone->Parent()->Rotation();
  Vec3 root = bone->Position();
  Swing(root + (isHeavy ? Up * -tip.Length() : wearer * (atRest * tip)));

  Vec3 way = wearer.Inverse() * (end - root);
  // Never into the wearer, who is before it, or to the right of what hangs from a hook.
  if (isHeavy)
    way.x = std::max(way.x, 0.3f * way.Length());
  else
    way.z = std::min(way.z, (atRest * tip).z);
  if (knee && foot) {
    for (float along : {0.0f, 0.5f, 1.0f})
      LieOn(wearer.Inverse() * (Lerp(knee->Position(), foot->Position(), along) - root), way);
  }
  bone->SetLocalRotation(atRest * Blend({}, Quat::FromTo(tip, atRest.Inverse() * way), 1 - stiff));
}

// Seen from the side, it turns around its root until the limb is before it, or below its end.
void Dangle::LieOn(const Vec3& limb, Vec3& way) const {
  constexpr float thick = 0.0052f, highest = 80 * DegToRad;
  float far = std::hypot(limb.y, limb.z), length = std::hypot(way.y, way.z);
  float lies = Clamp01((tip.Length() + thick * 2 - far) / thick);
  float raised = std::atan2(-way.z, -way.y);
  float above = std::atan2(-limb.z, -limb.y) + std::asin(std::min(thick / far, 1.0f));
  if (above <= raised) return;
  raised = std::min(Lerp(raised, above, lies), highest);
  way = {way.x, -std::cos(raised) * length, -std::sin(raised) * length};
}

void Dangle::Swing(const Vec3& rest) {
  constexpr float pull = 15, drag = 9;
  float length = tip.Length();
  if ((rest - end).Length() > length * 4) {  // he has been put elsewhere
    end = rest;
    speed = {};
    before = rest;
  }
  float time = std::min(Time::Frame(), 1 / 30.0f);
  speed += ((rest - end) * (pull * pull) - speed * drag) * time;
  end += speed * time;
  if (isHeavy) {
    // The air does not hold it back, and it never swings far.
    speed += (rest - before) * drag;
    Vec3 aside = end - rest;
    end = rest + aside * std::min(1.0f, 0.35f * length / std::max(aside.Length(), 1e-6f));
  }
  before = rest;
}
