// The captain on his quay, whoever writes him letters, and his crew as their portraits show them. They are
// carved like those who fight on foot, but stand still: legs, coat, face and lids move as wholes.
// One more person is one more line in the table.

#include "tools/shipwright/props.h"
#include "tools/shipwright/townsfolk.h"

namespace {

using namespace Wardrobe;

// Of skin.
const Color fair{0.97f, 0.66f, 0.47f}, pale{1, 0.74f, 0.57f}, tanned{0.82f, 0.55f, 0.36f},
    dark{0.46f, 0.29f, 0.20f};
// Of hair.
const Color brown{0.27f, 0.16f, 0.10f}, black{0.17f, 0.13f, 0.13f}, red{0.74f, 0.30f, 0.09f},
    blond{0.88f, 0.66f, 0.28f}, grey{0.62f, 0.62f, 0.62f}, white{0.92f, 0.91f, 0.88f};
// The factions' coats.
const Color royal{0.16f, 0.34f, 0.70f}, trade{0.20f, 0.48f, 0.24f}, seeker{0.80f, 0.54f, 0.16f},
    soot{0.17f, 0.16f, 0.19f}, border{0.74f, 0.14f, 0.10f}, habit{0.78f, 0.72f, 0.60f},
    rescue{0.48f, 0.22f, 0.64f};
// Some of these are shared: buff is the vest under an OpenCoat and so under Coat and Uniform, and
// slate is the breeches that go with a Shirt. A change here shows on many people at once.
const Color buff{0.86f, 0.73f, 0.48f}, ember{1.0f, 0.45f, 0.08f}, rust{0.70f, 0.32f, 0.12f},
    slate{0.33f, 0.32f, 0.34f}, navy{0.14f, 0.22f, 0.42f}, teal{0.12f, 0.46f, 0.48f},
    sand{0.80f, 0.66f, 0.40f};

// Of the drowned.
const Color seaGreen{0.60f, 0.76f, 0.72f}, shallow{0.65f, 0.78f, 0.52f}, deep{0.53f, 0.69f, 0.76f},
    dusk{0.63f, 0.65f, 0.82f}, foam{0.68f, 0.85f, 0.82f}, verdigris{0.36f, 0.56f, 0.48f};

// Whoever raises the left hand has something in the fist, or shows a sheet.
enum class Stance { Akimbo, Easy, Behind, Folded, Raised, Showing };

// The lines of the table fill this by position, so a new field belongs at the end, with a default.
struct Person {
  // It names the prop and also goes into Traits::Of, so a new name may change more than the label.
  const char* name;
  // From this follow the arms, the grasp of both hands and, for whoever raises or shows something,
  // the leg he stands on.
  Stance stance;
  // Only the eyelids are coloured from this. Head and arms get their skin through the pieces, so
  // both must be given the same colour or the lids stand out when they close.
  Color skin;
  // They are put on in this order, one after the other, on the same figure.
  std::vector<Piece> pieces;
  // A factor on width and depth around the belt: 1.3 makes the middle three tenths wider. It also
  // moves the arms outward, and anything above 1 counts as stout for the traits.
  float girth = 1;
  const char* material = "carved";
};

// ---- who they are

Piece Man(Color skin, Color hair) {
  // The brows take the colour of the hair. Whoever needs them different, or a sad face, calls Head
  // himself in the table.
  return Together({Head({.skin = skin, .brows = hair, .isKind = true}), Hair(hair)});
}
// The mark isWoman does more than change the face: Feed and Standing::Set read it from the figure
// later, for waist, hands and shoulders.
Piece Woman(Color skin, Color hair) {
  return Together({Head({.skin = skin, .brows = hair, .isWoman = true, .isKind = true}), Hair(hair)});
}
// There is no hair at all here, only the colour of the brows. A Tonsure, a Mop or a hat is added
// in the table.
Piece Bald(Color skin, Color brows) { return Head({.skin = skin, .brows = brows, .isKind = true}); }
// The same as Man or Woman but without isKind. A woman needs the third argument, otherwise she is
// built with a man's waist, hands and shoulders.
Piece Stern(Color skin, Color hair, bool isWoman = false) {
  return Together({Head({.skin = skin, .brows = hair, .isWoman = isWoman}), Hair(hair)});
}

// The arms get skin as their second colour, where the coats and dresses give cloth.
Piece Shirt(Color cloth, Color skin, Color breeches = slate) {
  return Together({Trunk(cloth), Arms(cloth, skin, skin), Breeches(breeches), Boots(leather)});
}
// For whoever has something of his own around the neck.
Piece OpenCoat(Color cloth, Color trim, Color skin) {
  // Coat and Uniform are built on this, so a piece added here is worn by those as well.
  return Together({Vest(buff), Frock(cloth, trim), Arms(cloth, cloth, skin), Cuffs(cloth, trim),
                   Breeches(linen), Boots(darkLeather)});
}
// The cravat is the only difference from OpenCoat. With a scarf or shawl, take OpenCoat.
Piece Coat(Color cloth, Color trim, Color skin) {
  return Together({OpenCoat(cloth, trim, skin), Cravat(linen)});
}
// This is Coat, and so OpenCoat, trimmed with gold. Whoever wears it already has the buttons and
// the cravat.
Piece Uniform(Color cloth, Color skin) {
  return Together({Coat(cloth, gold, skin), Epaulettes(gold), Buttons(gold)});
}
// Neither breeches nor boots are put on, since the gown hangs in their place. The cut doesn't make
// a woman of the wearer: monks and judges wear it too, and only the head decides.
Piece Dress(Color cloth, Color trim, Color skin) {
  return Together(
      {Trunk(cloth), Bodice(cloth, trim), Arms(cloth, cloth, skin), Cuffs(cloth, trim), Gown(cloth, trim)});
}

// The table is made once, at the first call, and lives until the program ends. All() keeps
// references to its lines, so it must stay static and must not be changed afterwards.
const std::vector<Person>& People() {
  using enum Stance;
  // The order is name, stance, skin, pieces and, if need be, girth; without the last one girth is
  // 1. The captain's line names its fields because it skips girth to set the material.
  static const std::vector<Person> people{
      {.name = "captain",
       .stance = Akimbo,
       .skin = fair,
       .pieces = CaptainsClothes(),
       .material = "captains-coat"},
      // The Kingdom.
      {"people/clerk",
       Showing,
       pale,
       {Coat(royal, linen, pale), Buttons(gold), Letter(), Man(pale, red), Fringe(red), Spectacles(),
        Quill()}},
      {"people/lieutenant",
       Behind,
       fair,
       {Uniform(royal, fair), Belt(leather, gold), Man(fair, blond), Plait(blond, felt),
        Tricorne(felt, gold)}},
      {"people/lady",
       Folded,
       pale,
       {Dress(royal, linen, pale), Pearls(), Woman(pale, white), HighHair(white), Earrings()}},
      {"people/architect",
       Raised,
       tanned,
       {Dress(Dimmed(royal, 0.75f), sand, tanned), Front(linen), Belt(leather, gold), Chart(),
        Woman(tanned, grey), Bun(grey), Spectacles(), Quill()}},
      // The Traders.
      {"people/widow",
       Folded,
       pale,
       {Dress(soot, slate, pale), Shawl(slate),
        Head({.skin = pale, .brows = grey, .isWoman = true, .isKind = true, .isSad = true}), Hair(grey),
        Hood(soot)}},
      {"people/merchant",
       Folded,
       tanned,
       {Coat(trade, gold, tanned), Belt(leather, gold), Chain(), Man(tanned, black), Moustache(black),
        Beret(Dimmed(trade, 0.8f))},
       1.3f},
      {"people/rich-man",
       Folded,
       fair,
       {OpenCoat(Dimmed(trade, 0.8f), gold, fair), Shawl({0.50f, 0.33f, 0.20f}), Bald(fair, white),
        Tonsure(white), Beard(white, 3), Spectacles()},
       1.2f},
      {"people/weigher",
       Akimbo,
       pale,
       {Dress(trade, linen, pale), GownApron(linen), Woman(pale, red), Bun(red), Fringe(red)}},
      // The pirates.
      {"people/pirate-queen",
       Akimbo,
       tanned,
       {Dress(soot, border, tanned), Front(linen), Lapels(border), Epaulettes(gold), Belt(leather, gold),
        Scabbard(darkLeather, gold), Stern(tanned, black, true), Locks(black), Kerchief(border), Earrings()}},
      {"people/pirate",
       Easy,
       dark,
       {Shirt(linen, dark), Stripes(navy), Belt(leather, gold), Scabbard(darkLeather, gold),
        Stern(dark, black), Beard(black, 4), Kerchief(navy), Eyepatch()},
       1.1f},
      {"people/grandmother",
       Folded,
       fair,
       {Dress({0.42f, 0.26f, 0.38f}, sand, fair), Shawl({0.66f, 0.54f, 0.46f}), Patches(), Woman(fair, white),
        Bun(white), Spectacles()}},
      // Pirates who have retired, and teach.
      {"people/boatswain",
       Behind,
       tanned,
       {Shirt(linen, tanned), Stripes(navy), Belt(leather, gold), Bald(tanned, white), Tonsure(white),
        Beard(white, 9), Earring()},
       1.15f},
      {"people/gunner",
       Easy,
       tanned,
       {Dress({0.50f, 0.20f, 0.14f}, soot, tanned), GownApron(leather), Belt(leather, gold),
        Woman(tanned, white), Kerchief(soot), EarTrumpet()},
       1.15f},
      {"people/smuggler",
       Showing,
       dark,
       {OpenCoat({0.22f, 0.30f, 0.28f}, gold, dark), Scarf({0.56f, 0.42f, 0.68f}), Coin(), Man(dark, grey),
        Moustache(grey), Beret({0.16f, 0.22f, 0.20f}), Earring()}},
      // The Seekers.
      {"people/mapmaker",
       Raised,
       dark,
       {Dress(seeker, leather, dark), Front(linen), Belt(leather, gold), Chart(), Woman(dark, black),
        Locks(black), Spectacles()}},
      {"people/insurer",
       Showing,
       pale,
       {Coat(Dimmed(seeker, 0.8f), leather, pale), Buttons(gold), Letter(), Man(pale, black), Fringe(black),
        Moustache(black)}},
      {"people/cook",
       Raised,
       fair,
       {Dress(seeker, linen, fair), GownApron(linen), Ladle(), Woman(fair, brown), CooksCap()},
       1.3f},
      {"people/teacher",
       Folded,
       fair,
       {Dress({0.36f, 0.46f, 0.38f}, seeker, fair), Scarf(seeker), Woman(fair, brown), Bun(brown),
        Fringe(brown), Earrings()}},
      // Black Flame.
      {"people/keeper",
       Raised,
       pale,
       {Dress(soot, ember, pale), Brooch(), Belt(leather, gold), Lantern(), Woman(pale, red), Hood(soot)}},
      {"people/ember-seller",
       Raised,
       fair,
       {OpenCoat(soot, ember, fair), Brooch(), Belt(leather, gold), Lantern(), Man(fair, brown),
        Fringe(brown), Beard(brown, 3)},
       1.1f},
      {"people/old-keeper",
       Folded,
       fair,
       {Dress(soot, rust, fair), Shawl(rust), Woman(fair, white), Bun(white), Earrings()},
       1.15f},
      {"people/northern-keeper",
       Behind,
       pale,
       {OpenCoat(soot, rust, pale), Shawl({0.60f, 0.40f, 0.28f}), Stern(pale, blond), Beard(blond, 9),
        Cap({0.60f, 0.40f, 0.28f}, linen)},
       1.2f},
      // The Dominion.
      {"people/surveyor",
       Raised,
       pale,
       {Coat(border, linen, pale), Buttons(gold), Ruler(), Bald(pale, grey), Tonsure(grey),
        Spectacles(steel)}},
      {"people/commander",
       Akimbo,
       fair,
       {Uniform(border, fair), Belt(leather, gold), Stern(fair, blond, true), Plait(blond, felt, 12),
        Tricorne(felt, gold)}},
      {"people/major",
       Raised,
       tanned,
       {Dress(Dimmed(border, 0.8f), gold, tanned), Epaulettes(gold), Buttons(gold, 0), Belt(leather, gold),
        Ruler(), Woman(tanned, grey), Bun(grey)},
       1.1f},
      {"people/colonel",
       Behind,
       fair,
       {Uniform(border, fair), Belt(leather, gold), Man(fair, white), Moustache(white), Whiskers(white),
        Bicorne(felt, gold, border)},
       1.1f},
      // The Order.
      {"people/monk",
       Folded,
       fair,
       {Dress(habit, linen, fair), Tabard(linen), Bald(fair, brown), Tonsure(brown)},
       1.2f},
      {"people/nun",
       Folded,
       tanned,
       {Dress(habit, linen, tanned), Tabard(linen),
        Head({.skin = tanned, .brows = brown, .isWoman = true, .isKind = true}), Veil(habit)}},
      {"people/old-brother",
       Folded,
       fair,
       {Dress(Dimmed(habit, 0.85f), linen, fair), Tabard(linen), Bald(fair, white), Tonsure(white),
        Beard(white, 11)}},
      // The Protectorate.
      {"people/rescuer",
       Akimbo,
       fair,
       {Dress(rescue, linen, fair), LifeVest(Dimmed(rescue, 0.7f)), Woman(fair, blond), Locks(blond),
        Cap(linen, rescue)}},
      {"people/aunt",
       Folded,
       pale,
       {Dress(rescue, linen, pale), Scarf({0.90f, 0.48f, 0.30f}), Woman(pale, grey), Bun(grey), Spectacles()},
       1.2f},
      {"people/lookout",
       Raised,
       dark,
       {Dress(rescue, teal, dark), Belt(leather, gold), Scarf(teal), Lantern(), Woman(dark, black),
        Locks(black), Cap(teal, linen)}},
      // Whoever belongs to nobody.
      {"people/fisherman",
       Easy,
       tanned,
       {OpenCoat({0.26f, 0.40f, 0.48f}, sand, tanned), Scarf(sand), Belt(leather, gold), Man(tanned, grey),
        Beard(grey, 3), Cap(sand, linen)}},
      {"people/fisherwoman",
       Folded,
       tanned,
       {Dress({0.28f, 0.46f, 0.50f}, rust, tanned), GownApron(linen), Woman(tanned, brown), Locks(brown),
        StrawHat(rust)}},
      {"people/rower",
       Easy,
       fair,
       {Shirt({0.36f, 0.44f, 0.30f}, fair), Neckerchief(rust), Belt(leather, gold), Man(fair, red),
        Beard(red, 5), TarredHat(slate)}},
      {"people/old-salt",
       Folded,
       tanned,
       {OpenCoat({0.42f, 0.37f, 0.30f}, sand, tanned), Scarf(rust), Bald(tanned, white), Beard(white, 10),
        Hood(slate)}},
      {"people/innkeeper",
       Akimbo,
       fair,
       {Dress({0.58f, 0.30f, 0.22f}, linen, fair), GownApron(linen), Woman(fair, red), Locks(red),
        Headband(linen)},
       1.25f},
      {"people/carver",
       Folded,
       dark,
       {Dress({0.62f, 0.44f, 0.22f}, rust, dark), Shawl(rust), Woman(dark, white), Kerchief(teal),
        Earrings()}},
      {"people/rose-wife",
       Folded,
       pale,
       {Dress({0.74f, 0.44f, 0.50f}, linen, pale), Pearls(), Woman(pale, white), Locks(white),
        StrawHat(border), Spectacles()}},
      {"people/villager",
       Folded,
       fair,
       {Dress({0.42f, 0.48f, 0.62f}, linen, fair), Shawl({0.86f, 0.82f, 0.74f}), Woman(fair, blond),
        Locks(blond), Headband(border)}},
      {"people/river-woman",
       Folded,
       tanned,
       {Dress({0.26f, 0.50f, 0.42f}, gold, tanned), Woman(tanned, black), Bun(black), Fringe(black),
        Earrings()}},

      // Whoever writes from the far seas.
      {"people/guildmistress",
       Folded,
       tanned,
       {Dress(trade, gold, tanned), Chain(), Pearls(), Woman(tanned, black), HighHair(black), Earrings()}},
      {"people/governor",
       Behind,
       fair,
       {Uniform(royal, fair), Belt(leather, gold), Chain(), Stern(fair, white), Moustache(white),
        Bicorne(felt, gold, royal)},
       1.3f},
      {"people/professor",
       Raised,
       pale,
       {Dress(seeker, slate, pale), Scarf(teal), Chart(), Stern(pale, grey, true), Mop(grey),
        Spectacles(steel)}},
      {"people/chamberlain",
       Folded,
       pale,
       {Coat({0.36f, 0.13f, 0.24f}, gold, pale), Chain(), Stern(pale, white), Wig(white)}},
      {"people/baker",
       Akimbo,
       fair,
       {Shirt(linen, fair), Apron(sand), Neckerchief(rust), Man(fair, blond), Moustache(blond), CooksCap()},
       1.3f},
      {"people/judge",
       Raised,
       dark,
       {Dress(soot, border, dark), Front(linen), Chart(), Stern(dark, white, true), Wig(white),
        Spectacles()}},
      {"people/bell-ringer",
       Behind,
       dark,
       {Dress(habit, linen, dark), Tabard(linen), Man(dark, black), Beard(black, 2), Tonsure(black)}},
      {"people/preacher",
       Raised,
       pale,
       {Dress(Dimmed(habit, 0.7f), linen, pale), Tabard(linen), Chart(), Stern(pale, red), Mop(red),
        Whiskers(red), Spectacles()}},
      {"people/neighbour",
       Easy,
       tanned,
       {OpenCoat({0.30f, 0.36f, 0.30f}, rust, tanned), Scarf(sand), Man(tanned, black), Whiskers(black),
        TarredHat(rust)},
       1.15f},
      {"people/bargeman",
       Folded,
       fair,
       {Shirt({0.52f, 0.30f, 0.22f}, fair), Baldric(leather), Bald(fair, grey), Moustache(grey),
        StrawHat(navy)},
       1.3f},
      {"people/sister-in-law",
       Akimbo,
       fair,
       {Dress(Dimmed(teal, 0.8f), rust, fair), GownApron(sand), Stern(fair, black, true), Bun(black),
        Headband(rust)},
       1.2f},
      {"people/jam-maker",
       Folded,
       tanned,
       {Dress({0.60f, 0.20f, 0.30f}, linen, tanned), GownApron(linen), Woman(tanned, white), Locks(white),
        Headband(sand)},
       1.25f},
      {"people/sailmaker",
       Raised,
       tanned,
       {Dress({0.34f, 0.40f, 0.56f}, linen, tanned), GownApron(sand), Ruler(), Woman(tanned, brown),
        Bun(brown), Headband(linen)},
       1.15f},
      {"people/weighmaster",
       Folded,
       pale,
       {Coat(Dimmed(trade, 0.7f), sand, pale), Buttons(gold), Belt(leather, gold), Bald(pale, grey),
        Tonsure(grey), Whiskers(grey), Spectacles()},
       1.15f},
      {"people/harbourmaster",
       Behind,
       dark,
       {Coat(Dimmed(seeker, 0.7f), gold, dark), Buttons(gold), Belt(leather, gold), Man(dark, grey),
        Beard(grey, 2), Tricorne(felt, gold)},
       1.1f},
      {"people/soup-eater",
       Easy,
       fair,
       {OpenCoat({0.44f, 0.34f, 0.40f}, sand, fair), Scarf(teal), Belt(leather, gold), Man(fair, grey),
        Moustache(grey), Cap(slate, sand)}},
      {"people/accountant",
       Behind,
       pale,
       {Coat(slate, linen, pale), Buttons(steel),
        Head({.skin = pale, .brows = brown, .isKind = true, .isSad = true}), Tonsure(brown), Spectacles(),
        Quill()},
       0.95f},
      {"people/stone-washer",
       Folded,
       tanned,
       {Dress({0.38f, 0.46f, 0.34f}, sand, tanned), GownApron(linen), Woman(tanned, white), Fringe(white),
        WideHat(sand, leather)}},
      {"people/wine-seller",
       Folded,
       fair,
       {Shirt(linen, fair), Apron({0.42f, 0.14f, 0.20f}), Neckerchief(border), Man(fair, black),
        Whiskers(black), Moustache(black)},
       1.3f},
      // The late, each of the colour of the water where it happened.
      {"people/drowned-wife",
       Folded,
       seaGreen,
       {Dress({0.18f, 0.34f, 0.37f}, {0.52f, 0.70f, 0.66f}, seaGreen), Shawl({0.28f, 0.46f, 0.46f}), Pearls(),
        Woman(seaGreen, {0.22f, 0.36f, 0.30f}), Locks({0.22f, 0.36f, 0.30f})}},
      {"people/drowned-father",
       Folded,
       shallow,
       {OpenCoat({0.26f, 0.30f, 0.24f}, verdigris, shallow), Scarf({0.56f, 0.46f, 0.28f}),
        Bald(shallow, {0.74f, 0.80f, 0.72f}), Tonsure({0.74f, 0.80f, 0.72f}),
        Beard({0.74f, 0.80f, 0.72f}, 9)},
       1.2f},
      {"people/drowned-sailor",
       Behind,
       foam,
       {OpenCoat({0.30f, 0.38f, 0.48f}, foam, foam), Man(foam, white), Beard({0.80f, 0.86f, 0.84f}, 3),
        Cap({0.34f, 0.38f, 0.50f}, verdigris)}},
      {"people/drowned-son",
       Easy,
       deep,
       {Shirt({0.72f, 0.78f, 0.78f}, deep), Stripes({0.24f, 0.34f, 0.46f}), Neckerchief(rust),
        Man(deep, {0.20f, 0.24f, 0.34f}), Cap({0.54f, 0.34f, 0.24f}, sand)}},
      {"people/drowned-mother",
       Akimbo,
       dusk,
       {Dress({0.36f, 0.28f, 0.44f}, {0.70f, 0.66f, 0.78f}, dusk), GownApron({0.74f, 0.76f, 0.78f}),
        Woman(dusk, {0.34f, 0.22f, 0.32f}), Bun({0.34f, 0.22f, 0.32f}), Fringe({0.34f, 0.22f, 0.32f})}},
      {"people/drowned-grandmother",
       Folded,
       foam,
       {Dress({0.40f, 0.46f, 0.60f}, foam, foam), Shawl({0.70f, 0.52f, 0.56f}), Woman(foam, white),
        Locks({0.80f, 0.86f, 0.84f}), WideHat({0.34f, 0.38f, 0.50f}, {0.44f, 0.48f, 0.60f}), Spectacles()}},
      {"people/drowned-cook",
       Raised,
       shallow,
       {Dress({0.46f, 0.42f, 0.26f}, verdigris, shallow), GownApron({0.76f, 0.78f, 0.68f}), Ladle(),
        Woman(shallow, {0.40f, 0.26f, 0.14f}), Locks({0.40f, 0.26f, 0.14f}), CooksCap()},
       1.3f},
      // The captain's officers: who leads his boarders,
      {"people/officers/finn",
       Easy,
       pale,
       {Shirt(soot, pale), Front(white), Chain(), Stern(pale, black), Grin(), Headband(white), Earrings()}},
      {"people/officers/orlo",
       Akimbo,
       dark,
       {Uniform(border, dark), Belt(leather, gold), Bald(dark, black), Moustache(black), Whiskers(black),
        Helmet(steel, gold, border)}},
      {"people/officers/tamsin",
       Easy,
       fair,
       {Shirt({0.44f, 0.56f, 0.26f}, fair), Baldric(leather, -1), Baldric(leather), Flasks(),
        Woman(fair, blond), Locks(blond), Headband(border), Earring()},
       1.25f},
      {"people/officers/idris",
       Showing,
       dark,
       {Coat(teal, gold, dark), Letter(), Man(dark, grey), Beard(grey, 3), Spectacles(),
        WideHat(leather, sand)}},
      {"people/officers/ysolde",
       Akimbo,
       pale,
       {Coat(border, gold, pale), Collar(gold), Hair(red), Locks(red),
        Head({.skin = pale, .brows = red, .isWoman = true, .isScarred = true}), Tricorne(felt, border),
        Feather(border)}},
      // who commands the sails,
      {"people/officers/tarrow",
       Behind,
       tanned,
       {OpenCoat(navy, linen, tanned), Whistle(), Man(tanned, grey), Beard(grey, 2), Cap(navy, border)}},
      {"people/officers/anouk",
       Raised,
       tanned,
       {OpenCoat({0.40f, 0.62f, 0.72f}, white, tanned), Chart(), Woman(tanned, black), Scarf(white),
        Hood({0.84f, 0.86f, 0.88f})}},
      {"people/officers/bruno",
       Easy,
       fair,
       {Shirt(linen, fair), Stripes(border), Neckerchief(border), Man(fair, brown), Moustache(brown),
        Whiskers(brown), TarredHat(navy)},
       1.2f},
      {"people/officers/sefa",
       Folded,
       dark,
       {Shirt(sand, dark), Neckerchief(teal), Man(dark, black), Locks(black), Headband(teal),
        Feathers(white, teal)}},
      {"people/officers/halyard",
       Folded,
       tanned,
       {Shirt({0.46f, 0.36f, 0.24f}, tanned), Scarf(sand), Bald(tanned, white), Beard(white, 12),
        StrawHat(navy)}},
      // and who runs the gun deck.
      {"people/officers/matteo",
       Easy,
       tanned,
       {Shirt(leather, tanned), Front(linen), Man(tanned, black), Beard(black, 0), Kerchief(gold),
        EarTrumpet()}},
      {"people/officers/nell",
       Akimbo,
       fair,
       {Shirt(trade, fair), Neckerchief(ember), Woman(fair, red), Mop(red), Grin(), Match()}},
      {"people/officers/harkow",
       Behind,
       pale,
       {Uniform(royal, pale), Collar(gold), Stern(pale, black), Whiskers(black), Bicorne(felt, gold, royal)}},
      {"people/officers/saltpetre",
       Behind,
       pale,
       {OpenCoat(soot, linen, pale), Scarf(white), Bald(pale, white), Mop(white), Spectacles(steel)}},
      {"people/officers/ingrid",
       Easy,
       fair,
       {Coat(slate, linen, fair), Stern(fair, blond, true), Locks(blond), Eyepatch(), WideHat(navy, linen),
        Feather(white)}},

      // His men. Boarders, from the lad who likes a brawl to whoever has seen a hundred decks.
      {"people/crew/brawler",
       Akimbo,
       pale,
       {Shirt(border, pale), Rope(), Stern(pale, blond), Mop(blond), Grin(), Neckerchief(linen)}},
      {"people/crew/boarder",
       Akimbo,
       fair,
       {Shirt(border, fair), Baldric(leather), Stern(fair, brown), Beard(brown, 0), Kerchief(border),
        Earring()}},
      {"people/crew/swordsman",
       Behind,
       tanned,
       {Shirt(border, tanned), Baldric(leather), Belt(leather, gold), Stern(tanned, black), Moustache(black),
        Whiskers(black), TarredHat(border)}},
      {"people/crew/cutthroat",
       Easy,
       dark,
       {Shirt(border, dark), Baldric(leather), Stern(dark, black), Moustache(black), Kerchief(border),
        Earring()}},
      {"people/crew/terror",
       Akimbo,
       tanned,
       {Shirt(border, tanned), Baldric(leather, -1), Baldric(leather), Belt(leather, gold),
        Stern(tanned, grey), Beard(grey, 4), Headband(border), Eyepatch()},
       1.15f},
      // Sailors, from the ship's boy to the oldest hand.
      {"people/crew/ships-boy",
       Akimbo,
       pale,
       {Shirt(linen, pale), Stripes(royal), Man(pale, red), Mop(red), Neckerchief(royal)}},
      {"people/crew/deckhand",
       Easy,
       dark,
       {Shirt(linen, dark), Stripes(royal), Man(dark, black), Headband(royal), Neckerchief(royal)}},
      {"people/crew/sailor",
       Akimbo,
       tanned,
       {Shirt(linen, tanned), Stripes(royal), Man(tanned, blond), Neckerchief(royal), TarredHat(royal)}},
      {"people/crew/topman",
       Easy,
       fair,
       {Shirt(linen, fair), Stripes(royal), Man(fair, brown), Moustache(brown), Whiskers(brown),
        Kerchief(royal), Earring()}},
      {"people/crew/old-hand",
       Behind,
       tanned,
       {Shirt(linen, tanned), Stripes(royal), Man(tanned, white), Beard(white, 3), Cap(royal, linen)}},
      // Gunners, from whoever carries the powder to the master of the deck.
      {"people/crew/powder-boy",
       Akimbo,
       fair,
       {Shirt(trade, fair), Man(fair, brown), Mop(brown), Neckerchief(trade)}},
      {"people/crew/loader",
       Easy,
       tanned,
       {Shirt(trade, tanned), Belt(leather, gold), Man(tanned, black), Beard(black, 1), Headband(trade)},
       1.15f},
      {"people/crew/gunner",
       Easy,
       dark,
       {Shirt(trade, dark), Baldric(leather), Flasks(), Bald(dark, black), Moustache(black),
        Headband(trade)}},
      {"people/crew/gun-layer",
       Behind,
       pale,
       {Shirt(trade, pale), Baldric(leather), Flasks(), Stern(pale, red), Whiskers(red), Moustache(red),
        Cap(trade, linen)}},
      {"people/crew/master-gunner",
       Folded,
       fair,
       {Shirt(trade, fair), Baldric(leather), Flasks(), Man(fair, white), Beard(white, 4), TarredHat(trade)},
       1.2f},
      {"people/crew/wounded", Folded, pale, {Shirt(linen, pale), Man(pale, brown), Bandage()}}};
  return people;
}

// ---- how they stand

const Vec3 hipsJoint = Milli(0, 23.5f, 0), neck = Milli(0, 42.5f, 0);

// Where upper arm, forearm and hand of the right side point, and where the palm looks if the hand is free.
struct Arm {
  // These are directions, not lengths: Set normalizes them, so {0.1, -0.95, 0.3} just means down
  // and a little ahead. x points away from the body, y up, z ahead, and Hide::OnSide turns them
  // for the other side. They are measured against the whole figure, not against the bone above.
  Vec3 upper, lower, hand, palm;
};

// Side is above 0 on the right. Akimbo puts both hands on the hips; Easy, Raised and Showing only
// the right one, which leaves the left free to hang or to hold something; Folded and Behind
// neither.
bool IsOnHip(Stance stance, float side) {
  return stance == Stance::Akimbo || (side > 0 && stance != Stance::Folded && stance != Stance::Behind);
}

// The grasp is chosen by side as well as by stance, and ArmOf, Set and Build rely on the same
// answer.
Fighter::Grasp GraspOf(Stance stance, float side) {
  using enum Fighter::Grasp;
  // This has to come first. With Raised the right hand is on the hip and must stay open; without
  // this line it would make a fist as well.
  if (IsOnHip(stance, side)) return Open;
  return stance == Stance::Raised ? Fist : stance == Stance::Showing ? Showing : Open;
}

// Who folds his hands has that one on top on whose side he stands.
Arm ArmOf(Stance stance, float side, float standing, float girth, float belly) {
  // A girth of 1.3 gives 0.42, so an upper arm on the hip points 1.17 outward instead of 0.75 and
  // clears the wider belt. Below 1 it turns negative and draws the arm in: 0.95 gives -0.07.
  const float around = (girth - 1) * 1.4f;
  // There its fingers point ahead.
  if (IsOnHip(stance, side))
    return {{0.75f + around, -0.62f, -0.2f},
            {-0.45f, -0.88f, 0.14f},
            {-0.62f, -0.5f, 0.6f},
            {-0.6f, 0.1f, -0.8f}};
  // Only the left hand of Raised or Showing gets here, as the hips are dealt with above. The
  // forearm goes up and ahead. The palm stays empty because Set reads it for open hands only.
  if (GraspOf(stance, side) != Fighter::Grasp::Open)
    return {{0.25f, -0.95f, -0.05f}, {0.5f, 0.72f, 0.48f}, {-0.14f, 0.28f, 0.95f}, {}};
  // One hand lies on the other, before the belt.
  if (stance == Stance::Folded) {
    // The further the clothes stand out, the further ahead the elbows go. Belly is turned into
    // thousandths first: 5.6 gives 0.45, and 7.2 gives 0.45 + 1.6 / 8 = 0.65.
    const float ahead = 0.45f + (belly * 1000 - 5.6f) / 8;
    // This is the lower hand. At girth 1 its forearm comes out at about (-0.56, -0.63, 0.54).
    // Greater girth makes it steeper, about (-0.37, -0.79, 0.48) at 1.3, and so leads it down over
    // the belly.
    if (side != standing)
      return {{0.2f, -0.95f, ahead},
              {-1.25f, -1.4f - 3 * around, 1.2f + around},
              {-0.95f, -0.25f, 0.1f},
              {0.1f, 0, -1}};
    // The upper hand. At girth 1 the forearm comes out at about (-0.60, -0.40, 0.70), higher and
    // further ahead than the other one, so that this hand lies over it and not in it.
    return {
        {0, -0.95f, ahead}, {-2.4f, -1.6f - 3 * around, 2.8f + around}, {-0.95f, -0.2f, 0.1f}, {0.1f, 0, -1}};
  }
  // As on the quarterdeck.
  if (stance == Stance::Behind)
    return {{0.36f, -0.88f, -0.36f}, {-0.5f, -0.5f, -0.7f}, {-0.9f, -0.3f, -0.2f}, {0, 0, 1}};
  // It hangs.
  return {{0.3f + around, -0.95f, -0.06f}, {0.1f, -0.95f, 0.3f}, {0, -0.96f, 0.26f}, {-0.65f, 0, -0.75f}};
}

// How somebody bears his weight: on one leg, with hips and shoulders turned against each other.
class Standing {
 public:
  // Poses are found by the number of the bone: nine for each side, and four for hips, chest, head
  // and plait, which makes 22 with two sides. A further bone needs more room here, or its number
  // points past the end. The figure is only referred to and must outlive this.
  explicit Standing(Fighter& f) : f(f), poses(f.limbs.size() * 9 + 4) {}

  // The side is that of the leg on which he stands.
  void Trunk(float side) {
    // Hips turn and tilt toward the standing leg. The chest then turns the other way, by -4
    // against 7 and 5.
    const Quat hips = Quat::FromEuler({0, side * 7, 0}) * Roll(side * 5);
    // His head stays where it was.
    const Vec3 aside = Milli(side * -1.4f, 0, 0);
    // The hips go 1.3 toward the standing leg and aside takes 1.4 back, so they end up 0.1 the
    // other way. It is the feet that visibly move beneath the body. Hips come first, as chest and
    // legs hang from them.
    Turn(f.hips, f.hips.place + Milli(side * 1.3f, -0.3f, 0) + aside, hips);
    // Rotations are those of the whole figure and don't add up along the bones. This is the
    // chest's full turn, not one on top of the hips'; only its joint is carried by them.
    const Quat chest = Quat::FromEuler({0, side * -4, 0}) * Roll(side * -4);
    Turn(f.chest, Carried(f.hips, f.chest.place), chest);
    Turn(f.head, Carried(f.chest, f.head.place), Quat::FromEuler({0, side * 5, 0}) * Roll(side * 3));
    // The plait gets the very pose of the head, so it moves stiffly with it. Copied any earlier,
    // it would still have the resting pose.
    poses[Number(f.plait)] = poses[Number(f.head)];
    for (const Fighter::Limbs& l : f.limbs) {
      // The same goes for the coat's tails, which keep to the hips and not to the legs.
      poses[Number(l.tail)] = poses[Number(f.hips)];
      // The other foot is set aside, and a little ahead.
      const bool bears = l.side == side;
      // Standing on the right, that foot is at 3.4 - 1.4 = 2.0 and the left one at -6 - 1.4 =
      // -7.4, turned out by 10 and 26 degrees. The height stays as carved, so the soles stay on
      // the ground.
      Leg(l, Milli(l.side * (bears ? 3.4f : 6), l.foot.place.y * 1000, bears ? -0.6f : 2.2f) + aside,
          l.side * (bears ? 10 : 26));
    }
  }

  // Trunk must have run before, since the shoulder is carried by the chest. Inside, the order is
  // from the shoulder outward: each joint is found from the pose of the bone before it.
  void Set(const Fighter::Limbs& l, const Arm& arm) {
    // Limbs are carved hanging straight down, so the turn is from -Up to the way wanted.
    auto toward = [&](const Vec3& way) { return Quat::FromTo(-Up, Hide::OnSide(l.side, way).Normalized()); };
    const Quat upper = toward(arm.upper);
    // Women have narrower shoulders.
    const Vec3 shoulder = Vec3{l.arm.place.x * (f.isWoman ? 0.9f : 1), l.arm.place.y, l.arm.place.z};
    // Turn brings the carved joint to this place, so the whole arm moves inward by a tenth of its
    // distance, not only the shoulder.
    Turn(l.arm, Carried(f.chest, shoulder), upper);
    // The shoulder makes half the turn of the upper arm, so that the cloth between chest and
    // sleeve bridges the two and doesn't break off at the joint.
    Turn(l.shoulder, Carried(f.chest, shoulder), Blend({}, upper, 0.5f));
    Turn(l.forearm, Carried(l.arm, l.forearm.place), toward(arm.lower));
    Quat hand = toward(arm.hand);
    // Pointing the hand leaves open how it is twisted. Only an open hand is turned further to show
    // its palm somewhere; a holding one keeps what FromTo gave it.
    if (l.grasp == Fighter::Grasp::Open) {
      Vec3 along = hand * Up, palm = Hide::OnSide(l.side, arm.palm);
      // Whatever part of the palm's way runs along the hand is taken out, so the twist cannot
      // change where the fingers point. The palm in an Arm must therefore be neither zero nor
      // parallel to its hand, or nothing is left to normalize.
      palm = (palm - along * Dot(palm, along)).Normalized();
      // Untwisted, the palm looks toward the body, which is -side in x. Both directions are at
      // right angles to the hand, so the turn between them goes around the hand's own axis.
      hand = Quat::FromTo(hand * Vec3{-l.side, 0, 0}, palm) * hand;
    }
    Turn(l.hand, Carried(l.forearm, l.hand.place), hand);
  }

  // The ground has no place among the poses. What belongs to it gets an empty pose and stays as
  // carved.
  Pose Of(int bone) const { return bone == Fighter::Ground ? Pose{} : poses[static_cast<size_t>(bone)]; }

 private:
  static size_t Number(const Bone& bone) { return static_cast<size_t>(bone.number); }
  static Quat Roll(float degrees) { return Quat::AxisAngle(Forward, degrees); }

  // A pose turns a place about the origin and then shifts it. The shift is chosen so that the
  // bone's carved joint lands on the one asked for: with no rotation it is simply joint minus
  // place.
  void Turn(const Bone& bone, const Vec3& joint, const Quat& rotation) {
    poses[Number(bone)] = {joint - rotation * bone.place, rotation};
  }
  // Where a carved joint ends up once the bone that bears it has been turned. Asked before that
  // bone's Turn, it gives the carved place back.
  Vec3 Carried(const Bone& by, const Vec3& joint) const {
    const Pose& pose = poses[Number(by)];
    return pose.position + pose.rotation * joint;
  }

  // The knee gives way ahead until the foot is where it should be.
  void Leg(const Fighter::Limbs& l, const Vec3& ankle, float outward) {
    // Hip and ankle are given and the knee is sought, from the lengths of the two bones.
    const Vec3 hip = Carried(f.hips, l.leg.place), way = ankle - hip;
    // If the ankle is out of reach, the distance is cut to that of a straight leg, so the root
    // below doesn't fail. The foot is still put at the ankle asked for.
    const float thigh = (l.shin.place - l.leg.place).Length(), shin = (l.foot.place - l.shin.place).Length(),
                far = std::min(way.Length(), thigh + shin);
    // By the law of cosines, along is how far down the line from hip to ankle the knee lies, and
    // bent how far it stands off. With thigh and shin of 10 and a distance of 16, along is 8 and
    // bent is 6. The max catches rounding below zero when the leg is straight.
    const float along = (far * far + thigh * thigh - shin * shin) / (2 * far),
                bent = std::sqrt(std::max(thigh * thigh - along * along, 0.0f));
    // The knee bends the way the toes point, less whatever part runs along the leg. Otherwise
    // thigh and shin wouldn't keep their lengths.
    const Vec3 down = way.Normalized(), ahead = Quat::Yaw(outward) * Forward,
               out = (ahead - down * Dot(ahead, down)).Normalized(), knee = hip + down * along + out * bent;
    Turn(l.leg, hip, Quat::FromTo(-Up, (knee - hip).Normalized()));
    // The shin takes half of the foot's outward turn, 13 degrees of 26, so that the twist is
    // shared between knee and ankle.
    Turn(l.shin, knee, Quat::FromTo(-Up, (ankle - knee).Normalized()) * Quat::Yaw(outward / 2));
    // The foot only turns about the upright, so its sole stays flat however the shin leans.
    Turn(l.foot, ankle, Quat::Yaw(outward));
  }

  Fighter& f;
  // By number of bone, and meant for the whole figure, not relative to the bone above.
  std::vector<Pose> poses;
};

// Stout people are so around the belt, and women have smaller hands.
void Feed(Fighter& f, float girth) {
  // The heights below are those of the figure as carved, so this has to happen before Stand.
  f.wood.Reshape([&](int bone, Vec3 place) {
    // The hand shrinks toward the wrist to 88 percent, and so stays joined to the forearm.
    for (const Fighter::Limbs& l : f.limbs)
      if (f.isWoman && bone == l.hand.number) return Lerp(l.hand.place, place, 0.88f);
    // Arms, legs and head keep their size. What belongs to the ground is widened along with hips
    // and chest, so that no step shows between them.
    if (bone != f.hips.number && bone != f.chest.number && bone != Fighter::Ground) return place;
    // Girth counts in full from 20 to 30 thousandths of height and fades to nothing at 12 below
    // and 42 above, just under the neck. At girth 1.3 a place at height 36 has a share of a half
    // and becomes 1.15 times as wide.
    float share = Clamp01((place.y - 0.012f) / 0.008f) * Clamp01((0.042f - place.y) / 0.012f);
    float wider = Lerp(1.0f, girth, share);
    if (!f.isWoman) return Vec3{place.x * wider, place.y, place.z * wider};
    // A bell curve: 1 at the height itself, about 0.37 one room away from it, and soon next to
    // nothing, so no edge shows.
    auto near = [&](float height, float room) {
      return std::exp(-std::pow((place.y * 1000 - height) / room, 2.0f));
    };
    // The waist at 25.5 and the top of the chest at 38 lose a tenth. The bust adds at most 1.1
    // thousandths and only in front; it grows from nothing at the middle plane to its full size at
    // a depth of 4, so no seam runs down the sides.
    const float slim = 1 - 0.1f * near(25.5f, 3.5f) - 0.1f * near(38, 4),
                bust = place.z > 0 ? 0.0011f * near(34, 2.6f) * Clamp01(place.z * 250) : 0;
    // Depth takes only half of the slimming: where the width falls to 0.9, the depth falls to
    // 0.95.
    return Vec3{place.x * wider * slim, place.y, place.z * wider * Lerp(slim, 1.0f, 0.5f) + bust};
  });
}

// How far his clothes stand out where folded hands lie.
float BellyOf(Fighter& f) {
  float out = 0;
  // Reshape serves only to visit the places here; they are handed back unchanged. It must run
  // after Feed, so that girth is counted, and before Stand, while the height of 29 still means the
  // belly.
  f.wood.Reshape([&](int bone, Vec3 place) {
    if (bone == f.hips.number && std::fabs(place.x) < 0.004f && std::fabs(place.y - 0.029f) < 0.002f)
      out = std::max(out, place.z);
    return place;
  });
  // If nothing lies in that small window this is 0, and ArmOf would then lead folded arms
  // backward: 0.45 - 0.7 = -0.25.
  return out;
}

// Whatever a hand rests on gives way to it: coat, belt or scarf, it lies behind the palm.
void Rest(Fighter& f, const Fighter::Limbs& l, const Pose& hand) {
  // The palm is covered by a grid of 80 by 80 cells, 40 thousandths across in all. A place of the
  // hand reaches 3 cells around itself.
  constexpr int cells = 80, near = 3;
  // The value free marks cells the hand doesn't touch. It lies far outside the size of a figure,
  // so a measured depth cannot be mistaken for it.
  constexpr float cell = 0.0005f, slope = 1, soft = 0.0008f, free = -1;
  // The hand's own axes as it now stands: where the palm looks, the length of the hand, and across
  // it. The middle lies 5 thousandths below the wrist. All this needs a figure that has already
  // been through Stand.
  const Vec3 inward = hand.rotation * Vec3{-l.side, 0, 0}, along = hand.rotation * Up,
             aside = Cross(inward, along),
             middle = hand.position + hand.rotation * (l.hand.place - Milli(0, 5, 0));
  // How deep the hand reaches at each place of its palm.
  std::vector<float> depths(cells * cells, free);
  // Cell 40 begins at the middle: 0.0012 along the way falls into cell 42, and -0.0002 into cell
  // 39. Without floor, the cast would round toward zero and put both sides of the middle into cell
  // 40.
  auto spot = [&](const Vec3& place, const Vec3& way) {
    return cells / 2 + static_cast<int>(std::floor(Dot(place - middle, way) / cell));
  };
  f.wood.Reshape([&](int bone, Vec3 place) {
    const int x = spot(place, aside), y = spot(place, along);
    // Places within 3 cells of the edge are left out, so that the loops below, which go 3 cells
    // either way, stay inside the grid.
    if (bone != l.hand.number || std::min(x, y) < near || std::max(x, y) >= cells - near) return place;
    for (int up = -near; up <= near; ++up)
      for (int over = -near; over <= near; ++over) {
        float& depth = depths[static_cast<size_t>((y + up) * cells + x + over)];
        const float far = std::hypot(static_cast<float>(up), static_cast<float>(over)) * cell;
        // The greatest depth wins, which is the surface of the palm and not the back of the hand.
        // It falls off around each place as fast as one goes sideways: a depth of 0.002 still
        // gives 0.0015 one cell on. This closes gaps between places and lets the dent run out
        // gently.
        depth = std::max(depth, Dot(place - middle, inward) - far * slope);
      }
    return place;
  });
  // Only now is anything moved, once the grid knows the whole hand.
  f.wood.Reshape([&](int bone, Vec3 place) {
    if (bone == f.head.number || bone == f.plait.number) return place;
    // Arms and hands of both sides are left alone, so that a folded hand doesn't dent the one
    // beneath it or the sleeves.
    for (const Fighter::Limbs& arm : f.limbs)
      if (bone == arm.shoulder.number || bone == arm.arm.number || bone == arm.forearm.number ||
          bone == arm.hand.number)
        return place;
    const int x = spot(place, aside), y = spot(place, along);
    if (std::min(x, y) < 0 || std::max(x, y) >= cells) return place;
    const float depth = depths[static_cast<size_t>(y * cells + x)];
    // What lay over something else still does.
    constexpr float kept = 0.1f;
    // Above zero as soon as the place comes within 0.8 thousandths of the palm, and larger the
    // deeper it is in the hand.
    const float out = depth - Dot(place - middle, inward) + soft;
    // The push starts from nothing and then grows to nine tenths of the depth. Something 0.002
    // deep in the hand has an out of 0.0028 and moves by about 0.0018. As the push always grows
    // more slowly than the depth, a belt over a coat stays over it.
    return depth == free || out < 0
               ? place
               : place + inward * ((1 - kept) * (out - soft + soft * std::exp(-out / soft)));
  });
}

// The figure is carved upright as one piece, fed, put into its stance, pressed under its hands and
// shaded, and only then cut into Legs, Coat, Face and Lids. Most of these steps rely on the one
// before.
void Build(Draft& model, const Person& person) {
  // The figure is made in a draft of its own, and only the finished cuts go into the model.
  Draft pattern;
  Fighter f(pattern);
  f.wood.isSeenClose = true;
  // A girth below 1, as the accountant has, counts like the ordinary one here.
  f.traits = Traits::Of(person.name, person.girth > 1);
  // The grasps are set before the pieces are put on, so that whatever carves a hand or something
  // in it finds them there.
  for (Fighter::Limbs& l : f.limbs) l.grasp = GraspOf(person.stance, l.side);
  for (const Piece& piece : person.pieces) piece(f);
  // Here nobody puts away what he has.
  for (const Part* part : f.held) {
    // Things held become part of the figure and follow the bone that holds them, so that Stand
    // moves them along with the hand.
    f.wood.Join(*part, part->pose);
    f.wood.Follow(part->holder);
  }
  f.ShapeHead();
  Feed(f, person.girth);
  const float belly = BellyOf(f);
  Standing pose(f);
  // Whoever holds something up on the left also stands on the left leg; for the others the traits
  // decide. With folded hands this also settles which one is on top.
  const bool isLeft =
      person.stance == Stance::Raised || person.stance == Stance::Showing || f.traits.raised < 0;
  const float standing = isLeft ? -1 : 1;
  pose.Trunk(standing);
  for (const Fighter::Limbs& l : f.limbs)
    pose.Set(l, ArmOf(person.stance, l.side, standing, person.girth, belly));
  // From here on places are where they stand, no longer where they were carved, so nothing that
  // goes by carved heights, like Feed, may follow.
  f.wood.Stand([&](int bone) { return pose.Of(bone); });
  // Fists and showing hands touch nothing. The hands are pressed in one after the other, the
  // second into what the first has left.
  for (const Fighter::Limbs& l : f.limbs)
    if (l.grasp == Fighter::Grasp::Open) Rest(f, l, pose.Of(l.hand.number));
  // Shading waits until the arms and the cloth under the hands are in their final place, and comes
  // before the cutting, while the figure is still whole.
  f.wood.Shade(
      0.009f, [](int) { return 0; }, 0.6f);
  auto isHead = [&](int bone) { return bone == f.head.number || bone == f.plait.number; };
  const Pose head = pose.Of(f.head.number);
  f.wood.ShadeUnder(head.position + head.rotation * Milli(0, 52, 0), 0.008f,
                    [&](int bone) { return !isHead(bone); });
  f.wood.Grain();

  // What belongs to the ground goes with the legs, and so stays put when coat and face move.
  auto isLeg = [&](int bone) {
    if (bone == Fighter::Ground) return true;
    for (const Fighter::Limbs& l : f.limbs)
      if (bone == l.leg.number || bone == l.shin.number || bone == l.foot.number) return true;
    return false;
  };
  auto add = [&](const char* name, const Vec3& joint, const Part& shape) {
    // The part sits at its joint and its shape is shifted back by as much, so nothing moves to the
    // eye but the part turns about that joint. With the hips at 23.5, a place at height 30 is kept
    // at 6.5.
    Part& part = model.Add(name, person.material);
    part.pose.position = joint;
    part.Join(shape, {-joint, {}});
  };
  add("Legs", {}, f.wood.Cut(isLeg));
  // It is called while the legs are the only part in the model.
  model.ShadeGround();
  // Neither leg nor head: the three cuts share out the bones with nothing left over and nothing
  // taken twice.
  add("Coat", hipsJoint, f.wood.Cut([&](int bone) { return !isLeg(bone) && !isHead(bone); }));
  add("Face", neck, f.wood.Cut(isHead));
  Part& lids = model.Add("Lids", person.material);
  const Vec3 hinge = Milli(0, 53, 0);
  // The lids are shaped as if shut and set 4 thousandths back into the head. Moving the part to
  // the hinge itself closes the eyes.
  lids.pose.position = hinge - Forward * 0.004f;  // open, and out of sight
  Part closed;
  ClosedLids(closed, f, Dimmed(person.skin, 0.96f));
  closed.Follow(f.head);
  // The lids aren't part of the figure's wood, so they have to go through the traits and the pose
  // of the head on their own. If either were left out, they wouldn't fit the eyes.
  closed.Reshape([&](int, Vec3 place) { return f.traits.Shaped(place); });
  closed.Stand([&](int bone) { return pose.Of(bone); });
  lids.Join(closed, {-hinge, {}});
}

// Nothing is carved here. Each prop keeps a reference to its line in the table and builds the
// person only when it is called.
std::vector<Prop> All() {
  std::vector<Prop> all;
  for (const Person& person : People())
    all.push_back({person.name, [&person](Draft& model) { Build(model, person); }});
  return all;
}

// Nothing else in here uses this; it is there for what its constructor does. It is set up with the
// other statics, and that is also when the table is first filled.
const PropList props(All());

}  // namespace
