/*
 * Splits a text asset into lines. Each "#" is replaced only after the split, so the breaks it
 * makes add no entries to the list.
 */
#include "game/loc/v_load_text.h"

#include "engine/assets/asset.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

List<std::string> V_LoadText::LoadTextToArray(std::string_view Filename, bool replaceNewLines) {
  Asset<TextFile> file = Assets::Find<TextFile>(Filename);
  if (!file) {
    EngineLog::Error("no such file: " + std::string(Filename));
    return {};
  }
  List<std::string> lines = SplitLines(file->text);
  if (replaceNewLines)
    for (std::string& line : lines) std::ranges::replace(line, '#', '\n');
  return lines;
}
