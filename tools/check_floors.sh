#!/usr/bin/env bash
# Finds each include that runs up from one floor of the house to another. Which room stands on which floor, and which
# files still may look up, is said by ARCHITECTURE.md, and nowhere else.
set -euo pipefail
cd "$(dirname "$0")/.."

grep -rn '^#include "\(engine\|game\|relay\)/' engine game relay | awk -F '`' '
  function report(text) { print text; found = 1 }

  function roomOf(path) {
    while (sub("/[^/]*$", "", path)) if (path in floors) return path
    return ""
  }

  # | 0 | `engine/data`, `assets` | what happens there |
  /^\| [0-9]+ \|/ {
    split($1, cells, "|")
    split($2, first, "/")
    floors[$2] = cells[2] + 0
    for (i = 4; i < NF && $(i - 1) == ", "; i += 2) floors[first[1] "/" $i] = cells[2] + 0
    next
  }

  # - `game/ships`: `ship_life`, `v_flag`
  /^- `game\/[^`]*`: `/ {
    for (i = 4; i <= NF; i += 2) mayLookUp[$2 "/" $i] = 1
    next
  }

  FILENAME == "ARCHITECTURE.md" { next }

  # game/core/log.cpp:9:#include "game/core/log.h"
  {
    split($0, parts, /[:"]/)
    from = parts[1]; to = parts[4]
    # What stands in no room is the program itself.
    if (from ~ "^game/[^/]*$" || from == "relay/main.cpp") next
    if (!roomOf(from)) report(from " stands on no floor of ARCHITECTURE.md")
    if (floors[roomOf(from)] >= floors[roomOf(to)]) next
    sub(/\.[a-z]*$/, "", from)
    if (from in mayLookUp)
      looksUp[from] = 1
    else
      report(parts[1] ":" parts[2] ": " to " is on a higher floor than this file")
  }

  END {
    for (file in mayLookUp)
      if (!(file in looksUp)) report(file " looks up no more: take its name out of ARCHITECTURE.md")
    exit found
  }
' ARCHITECTURE.md -
