#pragma once

#include <array>
#include <functional>
#include <vector>

#include "tools/shipwright/carving.h"

// Whoever fights on foot: carved wooden toys that look along +z, a man 60 thousandths high. All share one
// skeleton, and so all clips. At rest their arms hang, and what they hold points ahead.

// What makes a head somebody's own: there are six kinds, and no two of a kind are quite alike.
struct Traits {
  float jaw = 1, brow = 1, tall = 1;  // of the whole head, with all that is on it
  float cheeks = 1, chin = 1;         // how far they stand out
  float noseWide = 1, noseLong = 0, hook = 0;
  float raised = 0;  // by how much one brow is, and one corner of the mouth
  float rake = 0;    // degrees by which a hat sits askew

  static Traits Of(const std::string& name, bool isStout = false);
  // Where they put a point of the pattern for all heads.
  Vec3 Shaped(const Vec3& place) const;
};

struct Fighter {
  explicit Fighter(Draft& model);

  // What a hand does that is seen close: it rests, or shows a sheet between thumb and fingers.
  enum class Grasp { Fist, Open, Showing };

  struct Limbs {
    float side;  // 1 for the right ones, -1 for the left ones
    Bone shoulder, arm, forearm, hand, grip, leg, shin, foot, tail;
    Grasp grasp = Grasp::Fist;
  };

  Draft& model;
  Part& wood;
  Bone hips, chest, head, plait;
  Traits traits;
  std::vector<Limbs> limbs;  // right, left
  std::vector<Part*> held;
  bool isWoman = false;

  const Limbs& Right() const { return limbs[0]; }
  const Limbs& Left() const { return limbs[1]; }
  // What stays where it stands follows no bone.
  static constexpr int Ground = -1;
  // What has been carved since the last such call bends with hips and chest.
  void FollowTrunk();
  // Gives the head, and all that has been put on it, its own shape.
  void ShapeHead();
  // A part that will be seen as he is, to be joined to his others.
  Part Blank() const;
  // A thing of its own, that moves with a bone and can be switched off. Its origin is the bone's place.
  Part& AddHeld(const std::string& name, const Bone& bone);
};

// One thing of which a fighter is put together: a limb, a beard, a coat. It takes its colors when it is
// listed.
using Piece = std::function<void(Fighter&)>;

namespace Wardrobe {

// Shows the color of his crew.
constexpr Color paint{0, 0, 0, 0}, darkPaint{0, 0, 0, 0.28f};
const Color gold{0.95f, 0.73f, 0.28f}, steel{0.74f, 0.78f, 0.83f}, iron{0.33f, 0.35f, 0.40f};
const Color linen{0.94f, 0.90f, 0.80f}, leather{0.33f, 0.20f, 0.12f}, darkLeather{0.20f, 0.12f, 0.09f},
    felt{0.15f, 0.14f, 0.17f}, oak{0.55f, 0.36f, 0.20f};

// What is carved so moves with the head, or bends with the trunk.
Piece OnHead(const std::function<void(Part&)>& carve);
// It sits on the back of the head and leaves the brows free.
Piece Worn(const std::function<void(Part&)>& carve);
Piece OnTrunk(const std::function<void(Part&)>& carve);

// A cut through the trunk at so many thousandths above the ground, with that much room around it.
Joint Around(float height, float room = 0);

// ---- bodies
Piece Trunk(Color cloth);
Piece Arms(Color upper, Color lower, Color hand);
void Hand(Part& part, const Fighter::Limbs& limbs, Color skin);
Piece Breeches(Color cloth);
Piece Boots(Color leather);
Piece Shoes(Color leather, Color stocking, bool isSkirted = false);
Piece BareFeet(Color skin);

// ---- heads
struct Features {
  Color skin, brows;
  bool isWoman = false, isDead = false, isKind = false, isSad = false, isScarred = false;
};
Piece Head(const Features& features);
// Eyes that are seen close are balls.
constexpr float EyeRadius = 0.0022f;
Vec3 EyeAt(float side);
void ClosedLids(Part& part, const Fighter& f, Color skin);
Piece Grin();
Piece Hair(Color color);
Piece Wig(Color color);
Piece Mop(Color color);    // that nobody has ever combed
Piece Locks(Color color);  // that fall on the shoulders
Piece Plait(Color color, Color ribbon, float length = 9);
Piece Moustache(Color color);
Piece Beard(Color color, float length = 2);
Piece Eyepatch();
Piece Earring();

Piece Cap(Color wool, Color edge);
Piece Headband(Color cloth);
Piece Kerchief(Color cloth);
// Who looks down on a fight sees little more of a man than his hat: its crown shows best whose he is.
Piece TarredHat(Color crown);
Piece WideHat(Color brim, Color crown);
Piece StrawHat(Color ribbon);
Piece Tricorne(Color felt, Color lace);
Piece Bicorne(Color felt, Color lace, Color crown = paint);
Piece Helmet(Color metal, Color edge, Color crown);
Piece Feather(Color color);
// Along a bow from its quill to its tip, by the four points that bend it.
void Plume(Part& part, const std::array<Vec3, 4>& bow, float width, Color color);

// ---- clothes
// An open tube of old cloth so many thousandths thick, from its hem up. It has an inside, too.
void Torn(Part& part, const std::vector<Outline>& outside, float thick, Color cloth);
// How much of such a hem is missing there, from 0 to 1.
float TornAt(float around);
Piece Stripes(Color color);
Piece Rags(Color cloth);  // the torn hem of a shirt
Piece Patch(Color cloth);
Piece Front(Color shirt);  // seen where a coat or a vest is open
Piece Lapels(Color cloth);
Piece Collar(Color cloth);
// Open in front, from the neck to the knees.
Piece Frock(Color cloth, Color trim);
Piece CoatSkirts(Color cloth, Color trim);  // under a cuirass
Piece Cravat(Color linen);
Piece Vest(Color cloth);
// Cloth that is gathered into a band falls in folds, which are deepest at the second height.
Chisel Folds(float from, float to);
// Under what is laid over a dress its piping lies flat, and so do its buttons up to that height.
void Flatten(Fighter& f, float top);
Piece Bib(Color cloth);  // of an apron
Piece Apron(Color cloth);
Piece Skirt(Color cloth, Color hem, Color apron);
Piece Cuffs(Color cloth, Color lace);
Piece Neckerchief(Color cloth);
Piece Sash(Color cloth);
Piece Rope();  // in place of a belt
Piece Belt(Color leather, Color buckle);
Piece Pouch(Color leather);  // on the right hip, where by night a lantern hangs
// Over the right shoulder, or the left one (-1), and over what is as thick as that.
Piece Baldric(Color leather, float shoulder = 1, float room = 0);
Piece Flasks();  // of powder, along a baldric
// With the hilt of what is in it, which content hides while he has that in his hand.
Piece Scabbard(Color leather, Color fittings);
Piece Epaulettes(Color color);
Piece Cuirass(Color metal);

// ---- what the sea has left of them
Piece Ribs(Color flesh);  // bare on the right
Piece Kelp(Color color);  // from head and shoulders
Piece KelpBeard(Color color);
Piece Barnacles();
Piece Octopus(Color skin);  // sits on the head
Piece Bones();              // a skeleton, and each of its bones alone for when it falls apart
Piece OldClothes();         // over bones; each of them may be missing

// ---- what they hold
void SabreHilt(Part& part);
Piece Cutlass();
Piece Sabre();
Piece Axe();
Piece Club();
Piece Pitchfork();
Piece Hammer();
// In the left hand, with a point `Muzzle` behind it. Content shows it when he aims.
Piece Pistol();

// The captain is the same on deck, on the quay and in a fight.
std::vector<Piece> CaptainsClothes();

}  // namespace Wardrobe
