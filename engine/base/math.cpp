/*
 * Implements rotations, matrices and the conversions from float to int. Matrices are stored column
 * by column, so the element at row r and column c is m[c * 4 + r], and a translation sits in 12 to
 * 14. Euler angles are in degrees as pitch, yaw and roll in x, y and z. FromEuler and ToEuler rely
 * on the same order of axes and must change together.
 */
#include "engine/base/math.h"

#include <algorithm>
#include <limits>

namespace {

// Casting a float outside of int's range is undefined, so such values are capped, and NaN and
// infinities become 0. 2147483648 is 2^31, one more than int holds, while -2^31 itself still fits.
int ToInt(float whole) {
  if (!std::isfinite(whole)) return 0;
  if (whole >= 2147483648.0f) return std::numeric_limits<int>::max();
  if (whole < -2147483648.0f) return std::numeric_limits<int>::min();
  return static_cast<int>(whole);
}

}  // namespace

Quat Quat::Normalized() const {
  float length = std::sqrt(x * x + y * y + z * z + w * w);
  // Too short to have a direction; dividing would blow up rounding errors or yield NaN.
  if (length < 1e-12f) return {};
  return {x / length, y / length, z / length, w / length};
}

Quat Quat::AxisAngle(const Vec3& axis, float degrees) {
  // A quaternion holds half the angle: 90 degrees give sine and cosine of 45, about 0.707 each.
  float half = degrees * DegToRad / 2;
  Vec3 v = axis.Normalized() * std::sin(half);
  return {v.x, v.y, v.z, std::cos(half)};
}

Quat Quat::FromEuler(const Vec3& degrees) {
  return AxisAngle(Up, degrees.y) * AxisAngle(Right, degrees.x) * AxisAngle(Forward, degrees.z);
}

Vec3 Quat::ToEuler() const {
  // Of the matrix Ry * Rx * Rz: the third column is the forward direction, the second row ends in -sin(pitch).
  float sinPitch = 2 * (w * x - y * z);
  // The limit lies about a quarter of a degree from the pole. It also keeps rounding from handing
  // asin a value beyond 1.
  if (std::fabs(sinPitch) > 0.99999f) {
    // Straight up or down: yaw and roll turn about the same axis, so all of it counts as yaw.
    float yaw = std::atan2(-2 * (x * z - w * y), 1 - 2 * (y * y + z * z));
    // Angles come back in 0 up to 360, so a pitch of -90 reads as 270.
    return {WrapDegrees(std::copysign(90.0f, sinPitch)), WrapDegrees(yaw * RadToDeg), 0};
  }
  float pitch = std::asin(sinPitch);
  float yaw = std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y));
  float roll = std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z));
  return {WrapDegrees(pitch * RadToDeg), WrapDegrees(yaw * RadToDeg), WrapDegrees(roll * RadToDeg)};
}

Quat Quat::LookRotation(const Vec3& direction, const Vec3& up) {
  Vec3 forward = direction.Normalized();
  if (forward == Vec3{}) return {};
  Vec3 right = Cross(up, forward).Normalized();
  // With up along the direction there is no sideways axis, so the shortest turn is taken and the
  // roll is left to it.
  if (right == Vec3{}) return FromTo(Forward, forward);
  Vec3 top = Cross(forward, right);
  float trace = right.x + top.y + forward.z;
  Quat q;
  // right, top and forward are the columns of a rotation matrix. Each branch takes the root for a
  // component that is surely not small and divides by four times it, as a tiny divisor would spoil
  // the rest. A half turn about the y axis has trace -1, reaches the top.y branch with s = 4 and
  // gets y = 1.
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    q = {(top.z - forward.y) / s, (forward.x - right.z) / s, (right.y - top.x) / s, s / 4};
  } else if (right.x > top.y && right.x > forward.z) {
    float s = std::sqrt(1 + right.x - top.y - forward.z) * 2;
    q = {s / 4, (top.x + right.y) / s, (forward.x + right.z) / s, (top.z - forward.y) / s};
  } else if (top.y > forward.z) {
    float s = std::sqrt(1 + top.y - right.x - forward.z) * 2;
    q = {(top.x + right.y) / s, s / 4, (forward.y + top.z) / s, (forward.x - right.z) / s};
  } else {
    float s = std::sqrt(1 + forward.z - right.x - top.y) * 2;
    q = {(forward.x + right.z) / s, (forward.y + top.z) / s, s / 4, (right.y - top.x) / s};
  }
  return q.Normalized();
}

Quat Quat::FromTo(const Vec3& from, const Vec3& to) {
  Vec3 a = from.Normalized(), b = to.Normalized();
  float cosine = Dot(a, b);
  // For opposite directions the cross product vanishes and gives no axis. Any axis at a right
  // angle will do; Up steps in when the direction runs along Right.
  if (cosine < -0.99999f) {
    Vec3 axis = Cross(Right, a);
    if (axis.LengthSquared() < 1e-6f) axis = Cross(Up, a);
    return AxisAngle(axis, 180);
  }
  Vec3 axis = Cross(a, b);
  // The parts are sin and 1 + cos of the angle, which after scaling are sin and cos of its half.
  // At 90 degrees both are 1 and become 0.707.
  return Quat{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quat Blend(const Quat& a, const Quat& b, float t) {
  // q and -q are the same rotation; flipping b when the dot product is negative makes the blend
  // take the shorter way.
  float side = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -1.0f : 1.0f;
  float s = 1 - t, u = t * side;
  return Quat{a.x * s + b.x * u, a.y * s + b.y * u, a.z * s + b.z * u, a.w * s + b.w * u}.Normalized();
}

Mat4 Mat4::operator*(const Mat4& o) const {
  Mat4 result;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      // In the product, o is applied to a point first and this matrix after it.
      for (int k = 0; k < 4; ++k) sum += m[k * 4 + row] * o.m[column * 4 + k];
      result.m[column * 4 + row] = sum;
    }
  return result;
}

Vec3 Mat4::Point(const Vec3& p) const { return Direction(p) + Vec3{m[12], m[13], m[14]}; }

Vec3 Mat4::Direction(const Vec3& d) const {
  return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
          m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vec3 Mat4::Project(const Vec3& p, float* depth) const {
  float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
  // The caller gets w as it is, before the guard against dividing by 0. With Perspective it is the
  // distance along z, negative behind the camera.
  if (depth) *depth = w;
  return Point(p) / (std::fabs(w) < 1e-12f ? 1e-12f : w);
}

Mat4 Mat4::Inverse() const {
  // Gauss-Jordan with the largest pivot: short, and exact enough for cameras.
  double a[4][8];
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) {
      a[row][column] = m[column * 4 + row];
      a[row][column + 4] = row == column;
    }
  for (int i = 0; i < 4; ++i) {
    int pivot = i;
    for (int row = i + 1; row < 4; ++row)
      if (std::fabs(a[row][i]) > std::fabs(a[pivot][i])) pivot = row;
    // No usable pivot means that the matrix has no inverse; a default Mat4 comes back.
    if (std::fabs(a[pivot][i]) < 1e-15) return {};
    for (int column = 0; column < 8; ++column) std::swap(a[i][column], a[pivot][column]);
    double scale = 1 / a[i][i];
    for (double& value : a[i]) value *= scale;
    for (int row = 0; row < 4; ++row) {
      if (row == i) continue;
      // Copied first, because the loop sets a[row][i] itself to 0 at column i.
      double factor = a[row][i];
      for (int column = 0; column < 8; ++column) a[row][column] -= factor * a[i][column];
    }
  }
  Mat4 result;
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) result.m[column * 4 + row] = static_cast<float>(a[row][column + 4]);
  return result;
}

Mat4 Mat4::Pose(const Vec3& position, const Quat& rotation, const Vec3& scale) {
  // Scaling comes before the rotation, so it acts along the object's own axes, which become the
  // first three columns.
  Vec3 x = rotation * Vec3{scale.x, 0, 0}, y = rotation * Vec3{0, scale.y, 0}, z = rotation * Vec3{0, 0, scale.z};
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Mat4 Mat4::Perspective(float verticalDegrees, float aspect, float near, float far) {
  float cot = 1 / std::tan(verticalDegrees * DegToRad / 2), depth = far - near;
  // The 1 in element 11 makes w equal to z. Depth maps near to -1 and far to 1: with 1 and 3, z =
  // 3 gives (2 * 3 - 3) / 3 = 1.
  return {{cot / aspect, 0, 0, 0, 0, cot, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0, -2 * far * near / depth, 0}};
}

Mat4 Mat4::Orthographic(float halfHeight, float aspect, float near, float far) {
  float depth = far - near;
  return {{1 / (halfHeight * aspect), 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / depth, 0, 0, 0,
           -(far + near) / depth, 1}};
}

// In the default rounding mode halves go to the even neighbour: 2.5 gives 2, and 3.5 gives 4.
int RoundEven(float value) { return ToInt(std::nearbyintf(value)); }

int Truncate(float value) { return ToInt(std::trunc(value)); }

float WrapDegrees(float degrees) {
  float wrapped = std::fmod(degrees, 360.0f);
  if (wrapped < 0) wrapped += 360;
  // fmod keeps the sign, so -30 was raised to 330. A tiny negative angle plus 360 rounds to 360
  // itself, which must become 0 to stay below 360.
  return wrapped >= 360 ? 0 : wrapped;
}

int CappedInt(long long value) {
  using Int = std::numeric_limits<int>;
  // Clamped while still a long long: 3000000000 becomes 2147483647 instead of wrapping to a
  // negative number.
  return static_cast<int>(std::clamp<long long>(value, Int::min(), Int::max()));
}
