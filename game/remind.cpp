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

// What the desktop's bus complains of.
struct Failure : DBusError {
  Failure() { dbus_error_init(this); }
  ~Failure() { dbus_error_free(this); }
};

// A new one for each reminder: hours lie between them, and the desktop may have been left and entered again.
struct Bus {
  Bus() : connection(dbus_bus_get_private(DBUS_BUS_SESSION, &failure)) {
    if (!connection) throw IoError(failure.message);
    dbus_connection_set_exit_on_disconnect(connection, false);
  }
  ~Bus() {
    dbus_connection_close(connection);
    dbus_connection_unref(connection);
  }

  Failure failure;
  DBusConnection* connection;
};

// By the protocol of the desktop's notifications.
void Show(const char* program, const Reminder& reminder) {
  Bus bus;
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
      dbus_connection_send_with_reply_and_block(bus.connection, call, DBUS_TIMEOUT_USE_DEFAULT, &bus.failure);
  dbus_message_unref(call);
  if (!answer) throw IoError(bus.failure.message);
  dbus_message_unref(answer);
}

// False when the desktop would not show it. The next one may still come through.
bool TryToShow(const char* program, const Reminder& reminder) {
  try {
    Show(program, reminder);
    return true;
  } catch (const GameError& error) {
    std::cerr << error.what() << std::endl;
    return false;
  }
}

// Whether the desktop has shown all for which it was time.
bool ShowAll(const char* program, const char* file) {
  std::string list = Read(file);
  bool isShown = true;
  for (const Reminder& reminder : ReminderList::Parse(list)) {
    if (!WaitFor(reminder.time, file, list)) break;
    if (Clock::UtcNow() - reminder.time < TooLate) isShown = TryToShow(program, reminder) && isShown;
  }
  return isShown;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "brisvel-remind NAME FILE\n";
    return 2;
  }
  try {
    return ShowAll(arguments[1], arguments[2]) ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
