#pragma once

#include <initializer_list>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The small arithmetic of the whole game: values and angles that follow a target at the same pace whatever
// the frame rate, distances, and a table of sines. The component only fills that table.
//
// What follows a target takes one step in each call. It goes by game time; with `isUnscaledTime` by real
// time, and in the forms called TF by V_Core::TF.
class V_math : public Component {
 public:
  static constexpr float PI2 = 6.2831855f, PI = 3.1415927f, PI05 = 1.5707964f;
  static constexpr Quat ZeroAngle{};

  // Real time since the last frame; after a stall of more than a second, game time.
  static float UnscaledDeltaTime();

  // ---- at an even pace, so much in a second, and never beyond the target

  static void Fade(float& v, float to, float StepAutoTF, bool isUnscaledTime);
  static void FadeTF(float& v, float to, float StepIndependTF);

  // ---- slower the nearer it is. In a tenth of a second `v` becomes about (v * mul + to) / div.

  static void Flow(float& v, float to, int mul, int div, bool isUnscaledTime);
  static void Flow(Vec2& v, Vec2 to, int mul, int div, bool isUnscaledTime);
  static void Flow(Vec3& v, Vec3 to, int mul, int div, bool isUnscaledTime);
  static void FlowTF(float& v, float to, int mul, int div);
  static void FlowNoTimeFactor(float& v, float to, int mul, int div);
  // Covers `speed` halves of the distance in a second.
  static void Flow(float& v, float to, float speed, bool isUnscaledTime);

  // ---- the same for angles, the short way round. `a` comes back with whole turns added.

  static void AngularFlow_GRAD(float& a, float to, float speed, bool isUnscaledTime);
  static void AngularFlow_GRAD(float& a, float to, int mul, int div, bool isUnscaledTime);
  static void AngularFlow_GRAD_TF(float& a, float to, int mul, int div);
  static void AngularFlow_RAD(float& a, float to, int mul, int div);
  // At an even pace; the last step, and a turn by exactly half a circle, snap to the target.
  static void AngularInterpol_RAD(float& a, float to, float stepAutoTF, bool isUnscaledTime);
  // That step with its sign, or 0 where it would snap.
  static float AngularInterpol_RAD_noTimeFactor(float from, float to, float noTimeFactor);

  // ---- by whole degrees, from the table: all 0 until a scene has had this component

  static float GRADsin(float deg);
  static float GRADcos(float deg) { return GRADsin(deg + 90); }
  static float RADsin(float rad) { return GRADsin(rad / PI * 180); }
  static float RADcos(float rad) { return GRADcos(rad / PI * 180); }

  // ---- places

  // Clockwise, like a yaw.
  static void RotPointInLocalSpace(float& x, float& y, float rad);
  static void RotPointInLocalSpace_optSinCos(float& x, float& y, float rad);

  // The forms called _opt give the square.
  static float FindDistance2D(float x1, float y1, float x2, float y2) {
    return Vec2{x1 - x2, y1 - y2}.Length();
  }
  static float FindDistance2D_opt(float x1, float y1, float x2, float y2) {
    return Vec2{x1 - x2, y1 - y2}.LengthSquared();
  }
  static float FindDistance3D(const Vec3& a, const Vec3& b) { return (a - b).Length(); }
  static float FindDistance3D_opt(const Vec3& a, const Vec3& b) { return (a - b).LengthSquared(); }
  // The bearing of the first point as seen from the second: radians from the y axis towards the x axis.
  static float GetAngle2D(float fromx, float fromy, float tox, float toy) {
    return std::atan2(fromx - tox, fromy - toy);
  }
  // As the rig's camera sees it: -0.5 to 0.5 across the screen, and the depth.
  static Vec3 WorldToScreenPos(const Vec3& world);

  // For a bar: from 0 to 1, and 0 of nothing.
  static float Share(int part, int whole) {
    return whole > 0 ? Clamp01(static_cast<float>(part) / static_cast<float>(whole)) : 0;
  }
  static void Limit(float& v, float min, float max) { v = Clamp(v, min, max); }
  static bool In(int item, std::initializer_list<int> items) {
    return std::find(items.begin(), items.end(), item) != items.end();
  }

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  static inline Array<float, 360> sincostable{};
};
