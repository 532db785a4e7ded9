// Shows the reminders that the game has left behind, each in its time. It ends with the last one, and as soon
// as the list is another one: then somebody plays again.

#include <dbus/dbus.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <iostream>
#include <iterator>
#include <thread>

#include "engine/base/error.h"
#include "game/services/reminder_list.h"

namespace {

// A machine that has slept wakes up late: what was news then is none now, and it may be night.
const TimeSpan TooLate = TimeSpan::FromMinutes(10);

std::string Read(const char* file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator(stream), {}};
}

// False when the list has changed in the meantime.
bool WaitFor(const Date& time, const char* file, const std::string& list) {
  while (Read(file) == list) {
    double seconds = (time - Clock::UtcNow()).TotalSeconds();
    if (seconds <= 0) return true;
    // No longer than a minute: a clock may be set, and a machine may sleep.
    std::this_thread::sleep_for(std::chrono::duration<double>(std::min(seconds, 60.0)));
  }
  return false;
}

// By the protocol of the desktop's notifications.
void Show(const char* program, const Reminder& reminder) {
  struct Failure : DBusError {
    Failure() { dbus_error_init(this); }
    ~Failure() { dbus_error_free(this); }
  } failure;
  DBusConnection* bus = dbus_bus_get(DBUS_BUS_SESSION, &failure);
  if (!bus) throw IoError(failure.message);

  const char *noIcon = "", *title = reminder.title.c_str(), *text = reminder.text.c_str();
  dbus_uint32_t replaced = 0;
  dbus_int32_t asLongAsUsual = -1;
  DBusMessage* call =
      dbus_message_new_method_call("org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                                   "org.freedesktop.Notifications", "Notify");
  DBusMessageIter arguments, none;
  dbus_message_iter_init_append(call, &arguments);
  dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &program);
  dbus_message_iter_append_basic(&arguments, DBUS_TYPE_UINT32, &replaced);
  for (const char* word : {noIcon, title, text})
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &word);
  for (const char* type : {"s", "{sv}"}) {  // actions, hints
    dbus_message_iter_open_container(&arguments, DBUS_TYPE_ARRAY, type, &none);
    dbus_message_iter_close_container(&arguments, &none);
  }
  dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &asLongAsUsual);

  DBusMessage* answer =
      dbus_connection_send_with_reply_and_block(bus, call, DBUS_TIMEOUT_USE_DEFAULT, &failure);
  dbus_message_unref(call);
  if (!answer) throw IoError(failure.message);
  dbus_message_unref(answer);
}

void ShowAll(const char* program, const char* file) {
  std::string list = Read(file);
  for (const Reminder& reminder : ReminderList::Parse(list)) {
    if (!WaitFor(reminder.time, file, list)) return;
    if (Clock::UtcNow() - reminder.time < TooLate) Show(program, reminder);
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "brisvel-remind NAME FILE\n";
    return 2;
  }
  try {
    ShowAll(arguments[1], arguments[2]);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
