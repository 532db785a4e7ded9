#pragma once

#include <string>
#include <string_view>

#include "engine/base/date.h"
#include "engine/base/list.h"

struct Reminder {
  Date time;  // UTC
  std::string title, text;
};

// How the game hands its reminders to the program that shows them: a line each.
namespace ReminderList {

std::string Print(const List<Reminder>& reminders);
// In the order of their times. Lines that are no reminders are passed over.
List<Reminder> Parse(std::string_view list);

}  // namespace ReminderList
