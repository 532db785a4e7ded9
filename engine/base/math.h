#pragma once

#include <cmath>

// Vectors, rotations and matrices of a left-handed world: +x right, +y up, +z forward. A yaw grows clockwise
// seen from above. Angles are in degrees unless a name says otherwise.

constexpr float Pi = 3.14159265358979f;
constexpr float DegToRad = Pi / 180;
constexpr float RadToDeg = 180 / Pi;

struct Vec2 {
  float x = 0, y = 0;

  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator/(float f) const { return {x / f, y / f}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  Vec2& operator*=(float f) { return *this = *this * f; }
  bool operator==(const Vec2&) const = default;
  float& operator[](int axis) { return axis == 0 ? x : y; }
  float operator[](int axis) const { return axis == 0 ? x : y; }
  float LengthSquared() const { return x * x + y * y; }
  float Length() const { return std::sqrt(LengthSquared()); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator*(const Vec3& o) const { return {x * o.x, y * o.y, z * o.z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3& operator+=(const Vec3& o) { return *this = *this + o; }
  Vec3& operator-=(const Vec3& o) { return *this = *this - o; }
  Vec3& operator*=(float f) { return *this = *this * f; }
  bool operator==(const Vec3&) const = default;
  float LengthSquared() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // The zero vector stays zero.
  Vec3 Normalized() const {
    float length = Length();
    return length > 1e-12f ? *this / length : Vec3{};
  }
};

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(const Vec3& a, const Vec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(const Vec3& a, const Vec3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class T>
T Lerp(const T& a, const T& b, float t) {
  return a + (b - a) * t;
}

constexpr Vec3 Right{1, 0, 0};
constexpr Vec3 Up{0, 1, 0};
constexpr Vec3 Forward{0, 0, 1};

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  bool operator==(const Quat&) const = default;
  // This rotation after the other one.
  Quat operator*(const Quat& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
  }
  Vec3 operator*(const Vec3& v) const {
    Vec3 axis{x, y, z};
    Vec3 t = Cross(axis, v) * 2;
    return v + t * w + Cross(axis, t);
  }
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalized() const;

  // Roll (z) first, then pitch (x), then yaw (y).
  static Quat FromEuler(const Vec3& degrees);
  // Each angle in 0..360.
  Vec3 ToEuler() const;
  static Quat AxisAngle(const Vec3& axis, float degrees);
  static Quat Yaw(float degrees) { return AxisAngle(Up, degrees); }
  // Turns +z into the direction, with +y as near to up as it can be.
  static Quat LookRotation(const Vec3& direction, const Vec3& up = Up);
  // The shortest turn from one direction to the other.
  static Quat FromTo(const Vec3& from, const Vec3& to);
};

// Blends the numbers and normalises: the short way round.
Quat Blend(const Quat& a, const Quat& b, float t);

// Where something stands, and how it is turned.
struct Pose {
  Vec3 position;
  Quat rotation;

  bool operator==(const Pose&) const = default;
  // Of what stands so within this one.
  Pose operator*(const Pose& o) const { return {position + rotation * o.position, rotation * o.rotation}; }
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  bool operator==(const Color&) const = default;
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
  Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// An upright rectangle; y grows upwards.
struct Rect {
  Vec2 min, size;

  bool operator==(const Rect&) const = default;
  Vec2 Max() const { return min + size; }
  Vec2 Center() const { return min + size * 0.5f; }
  bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y; }
  bool Overlaps(const Rect& o) const {
    return min.x < o.min.x + o.size.x && o.min.x < min.x + size.x && min.y < o.min.y + o.size.y && o.min.y < min.y + size.y;
  }
  // Around both; one without a size adds nothing.
  Rect With(const Rect& o) const {
    if (size == Vec2{}) return o;
    if (o.size == Vec2{}) return *this;
    Vec2 low{std::fmin(min.x, o.min.x), std::fmin(min.y, o.min.y)}, high = Max(), other = o.Max();
    return {low, Vec2{std::fmax(high.x, other.x), std::fmax(high.y, other.y)} - low};
  }
};

// A box along the axes.
struct Bounds {
  Vec3 center, extents;

  Vec3 Min() const { return center - extents; }
  Vec3 Max() const { return center + extents; }
};

struct Ray {
  Vec3 origin, direction;
};

// Column-major, as the graphics card takes it.
struct Mat4 {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  Mat4 operator*(const Mat4& o) const;
  Vec3 Point(const Vec3& p) const;
  Vec3 Direction(const Vec3& d) const;
  // To the picture's -1..1 in each axis; `depth` receives the distance along the view.
  Vec3 Project(const Vec3& p, float* depth = nullptr) const;
  // The unit matrix when there is none.
  Mat4 Inverse() const;

  static Mat4 Pose(const Vec3& position, const Quat& rotation, const Vec3& scale);
  // +z looks into the picture; depth goes from -1 to 1.
  static Mat4 Perspective(float verticalDegrees, float aspect, float near, float far);
  static Mat4 Orthographic(float halfHeight, float aspect, float near, float far);
};

// Halves go to the even neighbour. What is no finite number becomes 0, what is too large the nearest int.
int RoundEven(float value);
int Truncate(float value);
// For money and counts, which stop at the limit of an int.
int CappedInt(long long value);
inline int CappedSum(int a, int b) { return CappedInt(static_cast<long long>(a) + b); }

inline float Clamp(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
inline float Clamp01(float value) { return Clamp(value, 0, 1); }
// From 0 at `from` to 1 at `to`, without a bend at either end.
inline float SmoothStep(float from, float to, float at) {
  float share = Clamp01((at - from) / (to - from));
  return share * share * (3 - 2 * share);
}
// The same direction in 0..360.
float WrapDegrees(float degrees);
// And in -180..180: of a difference, the short way round.
inline float SignedDegrees(float degrees) { return std::remainder(degrees, 360.0f); }
