#!/usr/bin/env bash
# Finds each include that runs up from one floor of the house to another. Which room stands on which floor is said by
# the table in ARCHITECTURE.md, and nowhere else. The files in tools/floors_up.txt still may.
set -euo pipefail
cd "$(dirname "$0")/.."

grep -rn '^#include "\(engine\|game\)/' engine game | awk -F '[|]' '
  function floorOf(path) {
    while (sub("/[^/]*$", "", path)) if (path in floors) return floors[path]
    print path " has no floor in ARCHITECTURE.md"
    exit found = 1
  }

  # | 0 | `engine/data`, `assets` | what happens there |
  FILENAME == "ARCHITECTURE.md" {
    if ($2 !~ /^ *[0-9]+ *$/) next
    count = split($3, words, "`")
    split(words[2], first, "/")
    for (i = 2; i <= count; i += 2) floors[words[i] ~ "^" first[1] "/" ? words[i] : first[1] "/" words[i]] = $2 + 0
    next
  }

  FILENAME == "tools/floors_up.txt" { may[$0] = 1; next }

  # game/core/log.cpp:9:#include "game/core/log.h"
  {
    split($0, parts, ":")
    split(parts[3], quoted, "\"")
    # What stands in no room is the program itself.
    if (parts[1] ~ "^game/[^/]*$" || parts[1] in may || floorOf(parts[1]) >= floorOf(quoted[2])) next
    print parts[1] ":" parts[2] ": " quoted[2] " is on floor " floorOf(quoted[2]) ", above this one"
    found = 1
  }

  END { exit found }
' ARCHITECTURE.md tools/floors_up.txt -
