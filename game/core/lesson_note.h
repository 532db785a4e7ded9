#pragma once

#include <string>

// In which lesson the player is, and at which step, for the reports. It outlasts the game: when that is
// closed in the midst of a lesson, the next start tells of it.
namespace LessonNote {

// Empty without one.
std::string Lesson();
std::string Step();
void Write(const std::string& lesson, const std::string& step);
void Clear();

}  // namespace LessonNote
