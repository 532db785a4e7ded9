// Those who work and make merry on quays and in boats: carved like those who fight on foot, and as tall.

#include "tools/shipwright/props.h"
#include "tools/shipwright/townsfolk.h"

namespace {

using namespace Wardrobe;

const Color fair{0.97f, 0.66f, 0.47f}, tanned{0.82f, 0.55f, 0.36f}, brown{0.27f, 0.16f, 0.10f},
    red{0.74f, 0.30f, 0.09f}, navy{0.13f, 0.24f, 0.40f}, scarlet{0.80f, 0.14f, 0.12f},
    olive{0.34f, 0.42f, 0.20f}, cane{0.86f, 0.68f, 0.36f}, drill{0.62f, 0.52f, 0.38f};

// Dresses a Fighter in pieces, bends his arms and cuts him into parts that can move by themselves.
// The order matters: build, then Reach, then the parts that name their bones, and last the body,
// which takes whatever is left.
class Reveller {
 public:
  // The traits are set before the first piece goes on, the pieces follow in the order of the list,
  // and the head is shaped when all are on. There must be a pose for each bone number that Reach
  // turns or Stand asks for.
  Reveller(const char* name, const std::vector<Piece>& pieces) : f(pattern), poses(f.limbs.size() * 9 + 4) {
    f.traits = Traits::Of(name);
    for (const Piece& piece : pieces) piece(f);
    f.ShapeHead();
  }

  // His hands lie there, and his elbows hang.
  void Reach(const Vec3& right, const Vec3& left) {
    for (const Fighter::Limbs& l : f.limbs) {
      // The target is meant for the palm and not the wrist, so the lower arm counts as this much
      // longer.
      constexpr float palm = 0.003f;
      const Vec3 shoulder = l.arm.place, way = (l.side > 0 ? right : left) - shoulder;
      // Shoulder, elbow and hand form a triangle with known sides. With both halves 5 long and the
      // target 6 away, along is 36 / 12 = 3 and bent is 4. A target out of reach is pulled in to
      // 99 percent of the arm, and max keeps the root from a negative number when it is too near.
      // The target must not be the shoulder itself.
      const float upper = (l.forearm.place - shoulder).Length(),
                  lower = (l.hand.place - l.forearm.place).Length() + palm,
                  far = std::min(way.Length(), (upper + lower) * 0.99f),
                  along = (far * far + upper * upper - lower * lower) / (2 * far),
                  bent = std::sqrt(std::max(upper * upper - along * along, 0.0f));
      // The elbow could lie anywhere on a circle around the line to the hand. It goes where that
      // circle comes nearest to outward, down and slightly back; taking away the share along ahead
      // leaves a direction square to the line.
      const Vec3 ahead = way.Normalized(), hanging{l.side * 0.7f, -1, -0.2f},
                 out = (hanging - ahead * Dot(hanging, ahead)).Normalized(),
                 elbow = shoulder + ahead * along + out * bent;
      // Limbs are carved hanging straight down, so each rotation is the one that takes down to
      // where the limb has to point.
      const Quat arm = Quat::FromTo(-Up, (elbow - shoulder).Normalized()),
                 forearm = Quat::FromTo(-Up, (shoulder + ahead * far - elbow).Normalized());
      // The shoulder follows the arm half-way, which spreads the bend over two bones.
      Turn(l.shoulder, shoulder, Blend({}, arm, 0.5f));
      Turn(l.arm, shoulder, arm);
      Turn(l.forearm, elbow, forearm);
      // The hand has no turn of its own: it sits at the end of the forearm and keeps in line with
      // it.
      Turn(l.hand, elbow + forearm * (l.hand.place - l.forearm.place), forearm);
    }
    // Ground is no index into poses and has to be asked for first; it stays where it is. Bones
    // that nobody turned have the pose they were made with.
    f.wood.Stand(
        [this](int bone) { return bone == Fighter::Ground ? Pose{} : poses[static_cast<size_t>(bone)]; });
    f.wood.Shade(
        0.009f, [](int) { return 0; }, 0.6f);
    f.wood.Grain();
  }

  // Puts what hangs on these bones, and on no part before, into one that turns around a place.
  Part& Add(Draft& model, const std::string& name, const Vec3& place, const std::vector<int>& bones = {}) {
    Part& part = model.Add(name, "carved");
    // The shape is moved back by place and the part forward by it. At rest the two cancel, and a
    // rotation of the part turns it around that place.
    part.pose.position = place;
    part.Join(f.wood.Cut([&](int bone) {
      return bones.empty() ? std::ranges::count(taken, bone) == 0 : std::ranges::count(bones, bone) > 0;
    }),
              {-place, {}});
    // Noted after the cut, so that a later call without bones leaves these out. Were the body
    // added first, it would have the limbs too, and they would be there twice.
    taken.insert(taken.end(), bones.begin(), bones.end());
    return part;
  }

  // Legs first, or the body would keep them. The body is returned so that the caller can add what
  // the man carries.
  Part& AddMan(Draft& model) {
    int number = 0;
    for (const Fighter::Limbs& l : f.limbs)
      Add(model, Numbered("Leg", number++), l.leg.place, {l.leg.number, l.shin.number, l.foot.number});
    return Add(model, "Body", {});
  }
  // Her skirt flares when she turns.
  void AddWoman(Draft& model) {
    Add(model, "Skirt", Milli(0, 23, 0), {Fighter::Ground});
    Add(model, "Body", {});
  }
  // With this arm she waves.
  void AddLeftArm(Draft& model) {
    // The shoulder stays with the body. The arm turns around its own place, which is where Reach
    // left the joint.
    const Fighter::Limbs& l = f.Left();
    Add(model, "Arm", l.arm.place, {l.arm.number, l.forearm.number, l.hand.number});
  }

 private:
  // The pose takes the bone's own place exactly to joint: that point is first rotated and then
  // moved by joint less the rotated place.
  void Turn(const Bone& bone, const Vec3& joint, const Quat& rotation) {
    poses[static_cast<size_t>(bone.number)] = {joint - rotation * bone.place, rotation};
  }

  // Members are built in this order: the fighter needs the draft, and the number of poses comes
  // from his limbs. This draft is apart from the model that Add writes to.
  Draft pattern;
  Fighter f;
  std::vector<Pose> poses;
  std::vector<int> taken;
};

std::vector<Piece> Man(Color cloth, Color skin, Color hair) {
  return {Vest(cloth),
          Arms(linen, skin, skin),
          Neckerchief(scarlet),
          Breeches(drill),
          Boots(leather),
          Sash(scarlet),
          Head({.skin = skin, .brows = hair, .isKind = true}),
          Hair(hair)};
}

std::vector<Piece> Woman(Color dress, Color hem, Color skin, Color hair) {
  return {Trunk(linen),
          Lapels(dress),
          Gown(dress, hem),
          GownApron(linen),
          Arms(linen, skin, skin),
          Head({.skin = skin, .brows = hair, .isWoman = true, .isKind = true}),
          Hair(hair),
          Bun(hair)};
}

// Takes the list by value, so it can be nested, and puts the new piece last, after the hair.
std::vector<Piece> With(std::vector<Piece> pieces, const Piece& more) {
  pieces.push_back(more);
  return pieces;
}

// Holds out his hands to whoever dances before him, along +z.
void Dancer(Draft& model) {
  Reveller man("dancer", With(Man(navy, fair, brown), Cap(scarlet, linen)));
  // Mirrors the lady's hands: his left is at (-9, 41) and her right at (9, 41). When she faces
  // him, turned half round, they meet, with both dancers 12.6 away from that point.
  man.Reach(Milli(7, 33, 12.6f), Milli(-9, 41, 12.6f));
  man.AddMan(model);
}

void Lady(Draft& model) {
  Reveller lady("lady", Woman(scarlet, gold, fair, red));
  lady.Reach(Milli(9, 41, 12.6f), Milli(-7, 33, 12.6f));
  lady.AddWoman(model);
}

// Carries a crate before him.
void Porter(Draft& model) {
  Reveller man("porter", With(Man(olive, tanned, brown), Kerchief(scarlet)));
  // The hands lie just outside the crate, whose slats reach 7.9 to each side. Whoever makes it
  // wider must move them too.
  man.Reach(Milli(8.4f, 29, 12), Milli(-8.4f, 29, 12));
  Part& body = man.AddMan(model);
  body.Box(Milli(0, 31, 14), Milli(15, 11, 11), cane);
  // The slats are 0.8 wider than the crate both ways and so stand out by 0.4 on each side.
  for (float height : {27.5f, 34.5f})
    body.Box(Milli(0, height, 14), Milli(15.8f, 1.6f, 11.8f), Darker(cane, 0.7f));
}

// Waves with one arm.
void Greeter(Draft& model) {
  Reveller woman("greeter", Woman(paint, linen, fair, brown));
  woman.Reach(Milli(7.5f, 27, 7), Milli(-19, 49, 1));
  // Has to come before AddWoman, whose body takes all that is left, or she would have this arm
  // twice.
  woman.AddLeftArm(model);
  woman.AddWoman(model);
}

// Hauls in a net over the side before him.
void Fisher(Draft& model) {
  Reveller man("fisher", With(Man(navy, tanned, brown), Cap(scarlet, linen)));
  man.Reach(Milli(9, 30, 14), Milli(-7, 25, 12));
  // In one piece, legs and all, since none of his limbs is to move by itself.
  man.Add(model, "Body", {});
}

// Has the tiller at her right hand, and looks ahead.
void Steerswoman(Draft& model) {
  Reveller woman("steerswoman", With(Woman(olive, drill, fair, red), StrawHat(scarlet)));
  woman.Reach(Milli(13, 27, -4), Milli(-8, 27, 9));
  woman.Add(model, "Body", {});
}

// Plays to +z.
void Piper(Draft& model) {
  Reveller man("piper", With(With(Man(olive, tanned, red), WideHat(leather, leather)), Feather(scarlet)));
  man.Reach(Milli(1, 38.6f, 11.5f), Milli(-1, 34, 13.4f));
  man.Add(model, "Body", {});
}

// From the mouth, along -z.
void Flute(Draft& model) {
  Part& part = model.Add("Flute");
  // The origin is at the lips, and the pipe begins a little before it, so whoever places the part
  // puts it at a mouth and turns it.
  part.Pole(Forward * 0.001f, Forward * -0.021f, 0.0011f, 0.0014f, 6, cane);
  for (float along : {0.003f, 0.0185f})
    part.Pole(Forward * -along, Forward * -(along + 0.0012f), 0.0018f, 0.0018f, 6, gold);
}

const PropList props{
    {"dancer", Dancer}, {"lady", Lady},       {"piper", Piper},   {"flute", Flute},
    {"porter", Porter}, {"greeter", Greeter}, {"fisher", Fisher}, {"steerswoman", Steerswoman}};

}  // namespace
