#!/usr/bin/python3
"""Makes content/fonts from the fonts of Debian's packages fonts-vollkorn and fonts-droid-fallback.

The game draws a font plainly, one glyph for each character. What a typesetter would ask for is put in here: figures
of one height and width, so that counters stand still; small capitals in titles; kerning in the simple table that
FreeType reads. Needs python3-fonttools.
"""

import shutil
from collections import defaultdict
from pathlib import Path

from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont, newTable
from fontTools.ttLib.tables._k_e_r_n import KernTable_format_0

SOURCE = Path("/usr/share/fonts/truetype")
TARGET = Path(__file__).parent.parent / "content/fonts"

# Latin with all accents, Cyrillic, punctuation, money, arrows and the signs of plain arithmetic.
RANGES = [(0x20, 0x17F), (0x192, 0x192), (0x218, 0x21B), (0x2C6, 0x2DD), (0x400, 0x45F), (0x490, 0x4FF), (0x1E80, 0x1E9E),
          (0x2010, 0x203A), (0x20A0, 0x20BF), (0x2116, 0x2122), (0x2190, 0x2199), (0x2212, 0x2265), (0x25A0, 0x25FF)]

PAIRS_PER_TABLE = 10900  # more do not fit the length that the file format holds


def substitutions(font, tag):
    """What a feature puts in place of a glyph."""
    gsub = font["GSUB"].table
    lookups = {i for f in gsub.FeatureList.FeatureRecord if f.FeatureTag == tag for i in f.Feature.LookupListIndex}
    found = {}
    for i in sorted(lookups):
        for part in gsub.LookupList.Lookup[i].SubTable:
            found.update(getattr(part, "ExtSubTable", part).mapping)
    return found


def kerning(font, glyphs):
    """The distance of each pair of these glyphs. The first part of a lookup that knows the left glyph decides."""
    gpos = font["GPOS"].table
    lookups = {i for f in gpos.FeatureList.FeatureRecord if f.FeatureTag == "kern" for i in f.Feature.LookupListIndex}
    pairs = defaultdict(int)
    for i in sorted(lookups):
        decided = set()
        for part in gpos.LookupList.Lookup[i].SubTable:
            part = getattr(part, "ExtSubTable", part)
            if type(part).__name__ != "PairPos":
                continue
            for left in glyphs & set(part.Coverage.glyphs):
                for right, value in distances(part, left, glyphs):
                    if (left, right) in decided:
                        continue
                    decided.add((left, right))
                    pairs[left, right] += value
    return {pair: value for pair, value in pairs.items() if abs(value) >= 4}


def distances(part, left, glyphs):
    if part.Format == 1:
        pairs = part.PairSet[part.Coverage.glyphs.index(left)].PairValueRecord
        return [(p.SecondGlyph, p.Value1.XAdvance if p.Value1 else 0) for p in pairs if p.SecondGlyph in glyphs]
    row = part.Class1Record[part.ClassDef1.classDefs.get(left, 0)].Class2Record
    values = [record.Value1.XAdvance if record.Value1 and hasattr(record.Value1, "XAdvance") else 0 for record in row]
    return [(right, values[part.ClassDef2.classDefs.get(right, 0)]) for right in glyphs]


def write_kerning(font, pairs):
    table = font["kern"] = newTable("kern")
    table.version = 0
    table.kernTables = []
    order = sorted(pairs, key=lambda pair: (font.getGlyphID(pair[0]), font.getGlyphID(pair[1])))
    for start in range(0, len(order), PAIRS_PER_TABLE):
        part = KernTable_format_0()
        part.version, part.coverage, part.apple = 0, 1, False
        part.kernTable = {pair: pairs[pair] for pair in order[start:start + PAIRS_PER_TABLE]}
        table.kernTables.append(part)


def make(source, name, features):
    font = TTFont(SOURCE / source)
    for tag in features:
        replaced = substitutions(font, tag)
        for table in font["cmap"].tables:
            if table.isUnicode() and table.format != 14:
                table.cmap = {c: replaced.get(glyph, glyph) for c, glyph in table.cmap.items()}

    wanted = [c for first, last in RANGES for c in range(first, last + 1)]
    kept = {glyph for c, glyph in font.getBestCmap().items() if c in set(wanted)}
    pairs = kerning(font, kept)

    options = Options()
    options.layout_features = []
    options.hinting = False
    options.name_IDs = ["*"]
    options.drop_tables += ["GSUB", "GPOS", "GDEF", "DSIG"]
    subsetter = Subsetter(options)
    subsetter.populate(unicodes=wanted)
    subsetter.subset(font)

    write_kerning(font, pairs)
    font.save(TARGET / name)
    print(f"{name}: {len(font.getBestCmap())} characters, {len(pairs)} pairs, {(TARGET / name).stat().st_size // 1024} KB")


TARGET.mkdir(parents=True, exist_ok=True)
make("vollkorn/Vollkorn-SemiBold.ttf", "Vollkorn-SemiBold.ttf", ["lnum", "tnum"])
make("vollkorn/Vollkorn-Black.ttf", "Vollkorn-Black-SmallCaps.ttf", ["smcp", "lnum"])
shutil.copy(SOURCE / "droid/DroidSansFallbackFull.ttf", TARGET)
