// Who fights on foot. One more is one more entry of the table.

#include "tools/shipwright/fighters.h"

#include "tools/shipwright/props.h"

namespace {

using namespace Wardrobe;

// Of skin.
const Color fair{0.97f, 0.66f, 0.47f}, pale{1, 0.74f, 0.57f}, tanned{0.82f, 0.55f, 0.36f},
    dark{0.46f, 0.29f, 0.20f};
// Of hair.
const Color brown{0.27f, 0.16f, 0.10f}, black{0.17f, 0.13f, 0.13f}, red{0.74f, 0.30f, 0.09f},
    blond{0.88f, 0.66f, 0.28f}, grey{0.62f, 0.62f, 0.62f}, white{0.92f, 0.91f, 0.88f};
// Of cloth.
const Color slate{0.33f, 0.32f, 0.34f}, sack{0.72f, 0.60f, 0.42f}, teal{0.10f, 0.44f, 0.46f},
    tan{0.66f, 0.42f, 0.22f}, moss{0.36f, 0.48f, 0.24f}, brick{0.76f, 0.30f, 0.20f};
// Of the drowned.
const Color drowned{0.42f, 0.62f, 0.54f}, bloated{0.55f, 0.66f, 0.46f}, weed{0.24f, 0.42f, 0.16f},
    rot{0.34f, 0.32f, 0.26f}, rust{0.52f, 0.30f, 0.18f}, squid{0.62f, 0.28f, 0.50f};

// One entry of the table below. Entries are filled in by position, so a new field belongs at the
// end with a default, or the `true` that marks a captain would land in the wrong one.
struct Person {
  // Serves twice: it ends the path of the prop, and it is what the traits of the head are asked
  // for. To rename somebody may therefore change his face as well as his path.
  const char* name;
  // Build calls these in the order in which they are listed, all on one Fighter, so a piece finds
  // what earlier ones have left there.
  std::vector<Piece> pieces;
  bool isCaptain = false;  // whom the player follows at arm's length
  // Goes into Traits::Of together with the name, and nowhere else in Build.
  bool isStout = false;
};

// Takes its first list by value and so adds to a copy; the caller's list stays as it was. What is
// added comes last, as weapons do in the other entries: the captain gets his seventeen pieces of
// clothing first, then sabre and pistol.
std::vector<Piece> With(std::vector<Piece> pieces, const std::vector<Piece>& more) {
  pieces.insert(pieces.end(), more.begin(), more.end());
  return pieces;
}

// Each entry has exactly one piece for the right hand, since all of those make a part called
// "Weapon". The pistol goes into the left hand; villagers and the skeleton have none. What is
// given `paint` or `darkPaint` shows the color of a crew, so an entry for a crew needs one of them
// somewhere, while villagers are listed in fixed colors. A name must be unique, as two props are
// made from it.
const Person people[] = {
    // A brawler: barefoot, in what he could find.
    {"boarder-1",
     {Trunk(paint), Patch(sack), Arms(paint, fair, fair), Breeches(sack), BareFeet(fair), Rope(),
      Head({.skin = fair, .brows = red}), Grin(), Mop(red), Club(), Pistol()}},
    {"boarder-2",
     {Trunk(linen), Stripes(paint), Arms(linen, fair, fair), Breeches(slate), Boots(leather),
      Head({.skin = fair, .brows = brown}), Hair(brown), Cap(paint, linen), Belt(leather, gold), Cutlass(),
      Pistol()}},
    {"boarder-2b",
     {Trunk(linen), Stripes(paint), Arms(paint, tanned, tanned), Breeches(slate), Shoes(darkLeather, linen),
      Head({.skin = tanned, .brows = black}), Hair(black), Kerchief(paint), Sash(darkPaint), Earring(),
      Cutlass(), Pistol()}},
    // A swordsman, with a hat against the sun.
    {"boarder-3",
     {Trunk(paint), Front(linen), Arms(linen, linen, fair), Breeches(linen), Boots(leather),
      Head({.skin = fair, .brows = blond}), Hair(blond), Moustache(blond), TarredHat(paint),
      Belt(leather, gold), Baldric(leather, 1, 0.8f), Scabbard(darkLeather, gold), Sabre(), Pistol()}},
    {"boarder-3b",
     {Trunk(paint), Front(linen), Arms(linen, linen, dark), Breeches(slate), Boots(leather),
      Head({.skin = dark, .brows = black}), Hair(black), Beard(black, 3), WideHat(leather, paint),
      Sash(linen), Scabbard(darkLeather, gold), Sabre(), Pistol()}},
    // A cutthroat: bald, bare arms, two belts across his breast.
    {"boarder-4",
     {Trunk(paint), Arms(dark, dark, dark), Breeches(slate), Boots(darkLeather),
      Head({.skin = dark, .brows = black}), Beard(black, 6), Headband(paint), Earring(), Baldric(tan, -1),
      Baldric(tan), Flasks(), Sash(paint), Axe(), Pistol()}},
    {"boarder-4b",
     {Trunk(paint), Arms(tanned, tanned, tanned), Breeches(sack), Boots(darkLeather),
      Head({.skin = tanned, .brows = grey}), Hair(grey), Beard(grey, 8), Eyepatch(), Kerchief(paint),
      Baldric(tan, -1), Baldric(tan), Flasks(), Belt(tan, gold), Axe(), Pistol()}},
    // A terror of the decks: steel, gold and scars.
    {"boarder-5",
     {Trunk(paint), CoatSkirts(paint, gold), Arms(paint, paint, fair), Cuffs(linen, gold), Breeches(linen),
      Boots(leather), Head({.skin = fair, .brows = black}), Hair(black), Beard(black, 5),
      Helmet(steel, gold, paint), Cuirass(steel), Epaulettes(steel), Baldric(paint, 1, 2),
      Scabbard(darkLeather, gold), Sabre(), Pistol()}},
    {"boarder-5b",
     {Trunk(paint), CoatSkirts(paint, gold), Arms(paint, paint, pale), Cuffs(leather, gold),
      Breeches(leather), Boots(darkLeather), Head({.skin = pale, .brows = red, .isWoman = true}), Hair(red),
      Locks(red), Plait(red, paint, 15), Helmet(steel, gold, paint), Cuirass(steel), Epaulettes(leather),
      Scabbard(darkLeather, gold), Axe(), Pistol()}},
    {"boarder-5c",
     {Trunk(paint), CoatSkirts(paint, gold), Arms(paint, paint, dark), Cuffs(linen, gold), Breeches(slate),
      Boots(leather), Head({.skin = dark, .brows = black}), Hair(black), Moustache(black), Kerchief(paint),
      Earring(), Cuirass(steel), Epaulettes(steel), Sash(linen), Scabbard(darkLeather, gold), Sabre(),
      Pistol()}},
    {"boarder-5d",
     {Trunk(paint), CoatSkirts(paint, gold), Arms(paint, paint, tanned), Cuffs(linen, gold),
      Breeches(leather), Boots(darkLeather), Head({.skin = tanned, .brows = black, .isWoman = true}),
      Hair(black), Locks(black), Plait(black, paint, 15), WideHat(leather, paint), Cuirass(steel),
      Epaulettes(gold), Belt(leather, gold), Scabbard(darkLeather, gold), Sabre(), Pistol()}},
    {"enemy-captain",
     {Vest({0.86f, 0.73f, 0.48f}), Collar(gold), Frock(paint, gold), Cravat(white), Arms(paint, paint, pale),
      Cuffs(white, gold), Breeches(white), Boots(darkLeather), Head({.skin = pale, .brows = black}),
      Wig(white), Plait(white, darkLeather), Bicorne(felt, gold), Epaulettes(gold), Sash(white),
      Scabbard(darkLeather, gold), Sabre(), Pistol()}},
    {"captain", With(CaptainsClothes(), {Sabre(), Pistol()}), true},
    {"maren",
     {Vest(slate), Frock(teal, steel), Cravat(linen), Arms(teal, teal, pale), Cuffs(linen, steel),
      Breeches(linen), Boots(darkLeather), Head({.skin = pale, .brows = black, .isWoman = true}), Hair(black),
      Locks(black), Plait(black, steel, 17), WideHat(felt, teal), Sash(linen), Pouch(leather),
      Scabbard(darkLeather, steel), Sabre(), Pistol()},
     true},

    // Drowned crews.
    {"zombie-1",
     {Trunk(drowned), Ribs(drowned), Arms(drowned, drowned, drowned), Breeches(paint), BareFeet(drowned),
      Rope(), Head({.skin = drowned, .brows = rot, .isDead = true}), Grin(), Headband(paint), Club(),
      Pistol()}},
    {"zombie-2",
     {Trunk(rot), Stripes(paint), Rags(rot), Arms(paint, bloated, bloated), Breeches(rot), BareFeet(bloated),
      Head({.skin = bloated, .brows = weed, .isDead = true}), Kelp(weed), Cutlass(), Pistol()}},
    {"zombie-3",
     {Trunk(paint), Ribs(drowned), Rags(darkPaint), Arms(rot, drowned, drowned), Breeches(rot),
      Boots(darkLeather), Head({.skin = drowned, .brows = rot, .isDead = true}), TarredHat(paint),
      Barnacles(), Baldric(rust, -1), Cutlass(), Pistol()}},
    {"zombie-4",
     {Trunk(paint), Rags(darkPaint), Arms(bloated, bloated, bloated), Breeches(rot), BareFeet(bloated),
      Head({.skin = bloated, .brows = rot, .isDead = true}), Grin(), Octopus(squid), Baldric(rust),
      Belt(darkLeather, rust), Axe(), Pistol()}},
    {"zombie-5",
     {Trunk(paint), CoatSkirts(paint, rot), Arms(paint, drowned, drowned), Breeches(rot), Boots(darkLeather),
      Head({.skin = drowned, .brows = rot, .isDead = true}), KelpBeard(weed), Helmet(rust, rot, paint),
      Cuirass(rust), Epaulettes(rust), Barnacles(), Baldric(paint, 1, 2), Axe(), Pistol()}},
    {"zombie-captain",
     {Trunk(rot), Frock(paint, rust), Arms(paint, paint, drowned), Cuffs(rot, rust), Breeches(rot),
      Boots(darkLeather), Head({.skin = drowned, .brows = weed, .isDead = true}), KelpBeard(weed),
      Tricorne(felt, rust), Epaulettes(rust), Barnacles(), Belt(darkLeather, rust),
      Scabbard(darkLeather, rust), Sabre(), Pistol()}},
    {"skeleton", {Bones(), OldClothes(), Cutlass()}},

    // Villagers, who take what they have at hand.
    {"farmer",
     {Trunk(linen), Arms(linen, fair, fair), Breeches(moss), Boots(leather),
      Head({.skin = fair, .brows = blond, .isKind = true}), Hair(blond), StrawHat(brick), Neckerchief(brick),
      Belt(leather, gold), Pitchfork()}},
    {"fishwife",
     {Trunk(teal), Bib(linen), Skirt(teal, linen, linen), Arms(linen, pale, pale),
      Shoes(darkLeather, linen, true), Head({.skin = pale, .brows = red, .isWoman = true, .isKind = true}),
      Hair(red), Plait(red, linen, 15), Kerchief(linen), Club()}},
    {"smith",
     {Trunk(brick), Apron(leather), Arms(dark, dark, dark), Breeches(slate), Boots(darkLeather),
      Head({.skin = dark, .brows = black, .isKind = true}), Beard(black, 4), Headband(linen), Hammer()}},
    {"smith-woman",
     {Trunk(moss), Apron(leather), Arms(tanned, tanned, tanned), Breeches(slate), Boots(darkLeather),
      Head({.skin = tanned, .brows = red, .isWoman = true, .isKind = true}), Hair(red), Plait(red, linen, 12),
      Headband(linen), Hammer()}},
    {"old-farmer",
     {Trunk(sack), Patch(linen), Arms(sack, tanned, tanned), Breeches(slate), Boots(leather),
      Head({.skin = tanned, .brows = white, .isKind = true}), Hair(white), Beard(white, 7), StrawHat(teal),
      Rope(), Pitchfork()}},
    {"farmers-wife",
     {Trunk(linen), Neckerchief(moss), Bib(sack), Skirt(brick, sack, sack), Arms(linen, tanned, tanned),
      Shoes(darkLeather, linen, true),
      Head({.skin = tanned, .brows = black, .isWoman = true, .isKind = true}), Hair(black), Locks(black),
      StrawHat(linen), Pitchfork()}},
    {"old-woman",
     {Trunk(brick), Neckerchief(linen), Bib(sack), Skirt(slate, brick, sack), Arms(brick, tanned, tanned),
      Shoes(darkLeather, linen, true),
      Head({.skin = tanned, .brows = white, .isWoman = true, .isKind = true}), Hair(white),
      Plait(white, brick, 12), Kerchief(teal), Earring(), Club()}},
    {"woodcutter",
     {Trunk(moss), Arms(moss, moss, fair), Breeches(sack), Boots(leather),
      Head({.skin = fair, .brows = brown, .isKind = true}), Hair(brown), Beard(brown, 5), Cap(brick, sack),
      Belt(leather, gold), Axe()}}};

// Makes one figure, near or far, from the same pieces. The order matters: settings and traits
// first, then the pieces, then the shape of the head, and last the passes over finished surfaces.
// Whatever is carved after a pass goes without it.
void Build(Draft& model, const Person& person, bool isFar) {
  Fighter fighter(model);
  fighter.wood.isSeenClose = true;
  // False in one case, a captain seen near. His far figure counts as one of many like everybody
  // else's.
  fighter.wood.isOneOfMany = isFar || !person.isCaptain;
  // The name comes without "-far", so both figures of a person ask for the same traits and the
  // head does not change with distance.
  fighter.traits = Traits::Of(person.name, person.isStout);
  // An empty Piece in the list would throw std::bad_function_call here. This loop must come before
  // the one over `held`, because it is the pieces that put things into the hands.
  for (const Piece& piece : person.pieces) piece(fighter);
  // Hair, beards and hats are pieces too and have to be on the head by now. One that was added
  // later would keep the pattern's shape and no longer fit the head beneath it.
  fighter.ShapeHead();
  // Arms leave the trunk's shade when they swing.
  constexpr float reach = 0.009f;
  // The function sorts bones into three groups: the right arm, the left arm, and all the rest
  // under 0. Upper arm, forearm and hand share the number of their upper arm, so an arm is shaded
  // as one thing. Shoulders and grips are not named here and stay with the trunk.
  fighter.wood.Shade(
      reach,
      [&](int bone) {
        for (const Fighter::Limbs& l : fighter.limbs)
          if (bone == l.arm.number || bone == l.forearm.number || bone == l.hand.number) return l.arm.number;
        // Head, trunk and legs end up here. The number 0 is taken for them, so an arm bone that
        // had it would fall in with the trunk.
        return 0;
      },
      0.6f);
  // In the units of the model, where a man is 0.06 high: 0.0003 from afar, 0.0001 near, and
  // 0.00003 for a captain near, a tenth of the far value. Distance is asked first, so a captain
  // seen from afar is pared as coarsely as his crew.
  const float unseen = isFar ? 0.0003f : person.isCaptain ? 0.00003f : 0.0001f;
  fighter.wood.Pare(unseen);
  fighter.wood.Grain();
  // Held things are parts of their own, apart from the wood of the body, so the passes above have
  // not reached them. They get the same three in the same order, with the same limit for what is
  // unseen.
  for (Part* part : fighter.held) {
    // All bones count as one group here, as a weapon has no limbs that swing away from each other.
    // The strength that the body passes is left at its default.
    part->Shade(reach, [](int) { return 0; });
    part->Pare(unseen);
    part->Grain();
  }
}

// Makes two props of each person, so the 29 entries give 58. "maren", for example, becomes
// "people/fighters/maren" and "people/fighters/maren-far". Nothing is carved yet: a prop holds a
// function that calls Build when it is asked for.
std::vector<Prop> All() {
  std::vector<Prop> all;
  // Must stay a reference. The functions keep it and run long after this loop has ended, which
  // works because the table lives as long as the program. A copy made by the loop would be gone by
  // then.
  for (const Person& person : people)
    for (bool isFar : {false, true})
      all.push_back({std::string("people/fighters/") + person.name + (isFar ? "-far" : ""),
                     [&person, isFar](Draft& model) { Build(model, person, isFar); }});
  return all;
}

// Has to stand below the table. Objects of one source file are set up in the order of their
// definitions, and All reads `people` while this one is being made.
const PropList props(All());

}  // namespace

// Without weapons, so that whoever calls it can add what the scene needs; the table above adds
// sabre and pistol with With. Each call makes a new list that belongs to the caller. A change here
// shows wherever the captain is built from it, not just in a fight.
std::vector<Piece> Wardrobe::CaptainsClothes() {
  return {Vest({0.86f, 0.73f, 0.48f}),
          Frock(paint, gold),
          Cravat(linen),
          Arms(paint, paint, fair),
          Cuffs(linen, gold),
          Breeches(linen),
          Boots(leather),
          Head({.skin = fair, .brows = brown}),
          Hair(brown),
          Beard(brown, 2),
          Plait(brown, {0.62f, 0.10f, 0.10f}),
          Tricorne(felt, gold),
          Feather(white),
          Epaulettes(gold),
          Belt(leather, gold),
          Pouch(leather),
          Scabbard(darkLeather, gold)};
}
