/*
 * Plays a message bus and its notification service on a private socket, through a libdbus server.
 * Everything happens inside Serve, on the caller's thread: without a connection it waits at the
 * door, and with one it reads calls and answers them. A test hands Address to the program, calls
 * Serve, and looks at `shown`.
 */
#pragma once

#include <dbus/dbus.h>
#include <poll.h>

#include <functional>
#include <string>
#include <vector>

// The desktop's bus and its notifications in one, for a single program. No machine needs a bus for the tests.
class DesktopBus {
 public:
  DesktopBus() {
    // libdbus picks a socket name of its own in this folder, which is why Address has to ask for
    // it.
    server = dbus_server_listen("unix:tmpdir=/tmp", nullptr);
    // libdbus doesn't wait on its sockets itself but hands them over as watches. Its callbacks are
    // plain functions, so they get the object through a pointer, and the object must not be copied
    // or moved.
    auto keep = [](DBusWatch* watch, void* bus) -> dbus_bool_t {
      static_cast<DesktopBus*>(bus)->watches.push_back(watch);
      return true;
    };
    auto forget = [](DBusWatch* watch, void* bus) {
      std::erase(static_cast<DesktopBus*>(bus)->watches, watch);
    };
    dbus_server_set_watch_functions(server, keep, forget, nullptr, this, nullptr);
    auto greet = [](DBusServer*, DBusConnection* caller, void* bus) {
      // Without a reference of our own libdbus would drop the new connection once this returns.
      static_cast<DesktopBus*>(bus)->caller = dbus_connection_ref(caller);
    };
    dbus_server_set_new_connection_function(server, greet, this, nullptr);
  }
  ~DesktopBus() {
    HangUp();
    // A server must be disconnected before its last reference goes. This may still call `forget`,
    // so `watches` has to be alive.
    dbus_server_disconnect(server);
    dbus_server_unref(server);
  }

  std::string Address() const {
    char* address = dbus_server_get_address(server);
    std::string text = address;
    dbus_free(address);
    return text;
  }

  // "title: text" of each that was shown, in their order.
  std::vector<std::string> shown;
  // It shows none that has this title.
  std::string refused;

  // Answers callers for so many milliseconds.
  void Serve(int milliseconds) {
    if (caller) {
      // False means that the other side has gone; after hanging up, the next Serve waits for a new
      // caller.
      if (!dbus_connection_read_write(caller, milliseconds)) return HangUp();
      // One read may bring several calls.
      while (DBusMessage* message = dbus_connection_pop_message(caller)) {
        Answer(message);
        dbus_message_unref(message);
      }
      return;
    }
    pollfd door{dbus_watch_get_unix_fd(watches.at(0)), POLLIN, 0};
    if (poll(&door, 1, milliseconds) > 0) dbus_watch_handle(watches[0], DBUS_WATCH_READABLE);
  }

 private:
  void HangUp() {
    if (!caller) return;
    dbus_connection_close(caller);
    dbus_connection_unref(caller);
    caller = nullptr;
  }

  void Answer(DBusMessage* call) {
    if (dbus_message_get_type(call) != DBUS_MESSAGE_TYPE_METHOD_CALL) return;
    DBusMessage* answer = dbus_message_new_method_return(call);
    if (dbus_message_is_method_call(call, "org.freedesktop.DBus", "Hello")) {
      const char* name = ":1.1";
      dbus_message_append_args(answer, DBUS_TYPE_STRING, &name, DBUS_TYPE_INVALID);
    } else if (dbus_message_is_method_call(call, "org.freedesktop.Notifications", "Notify") &&
               dbus_message_has_signature(call, "susssasa{sv}i")) {
      // These strings point into the message and are not freed. The actions, hints and time that
      // follow them are left unread.
      const char *program, *icon, *title, *text;
      dbus_uint32_t replaced, number = 1;
      dbus_message_get_args(call, nullptr, DBUS_TYPE_STRING, &program, DBUS_TYPE_UINT32, &replaced,
                            DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &title, DBUS_TYPE_STRING, &text,
                            DBUS_TYPE_INVALID);
      if (title == refused) {
        dbus_message_unref(answer);
        answer = dbus_message_new_error(call, DBUS_ERROR_FAILED, "not now");
      } else {
        shown.push_back(std::string(title) + ": " + text);
        dbus_message_append_args(answer, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
      }
    }
    dbus_connection_send(caller, answer, nullptr);
    // Sends the answer now, as nothing else would until the next Serve.
    dbus_connection_flush(caller);
    dbus_message_unref(answer);
  }

  DBusServer* server;
  DBusConnection* caller = nullptr;
  std::vector<DBusWatch*> watches;
};
