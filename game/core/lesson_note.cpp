/*
 * Keeps lesson and step as two texts in the preferences; Clear leaves both keys there with empty
 * texts.
 */
#include "game/core/lesson_note.h"

#include "engine/data/preferences.h"

static const std::string LessonKey = "_current_academy_quest", StepKey = "_current_academy_quest_step";

std::string LessonNote::Lesson() { return Preferences::GetText(LessonKey); }
std::string LessonNote::Step() { return Preferences::GetText(StepKey); }

void LessonNote::Write(const std::string& lesson, const std::string& step) {
  Preferences::SetText(LessonKey, lesson);
  Preferences::SetText(StepKey, step);
  // Saved at once, so the note does not depend on an orderly end of the game.
  Preferences::Save();
}

void LessonNote::Clear() { Write({}, {}); }
