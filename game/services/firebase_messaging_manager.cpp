/*
 * Starts the push service, keeps it subscribed to the topic of one language, and shows what
 * arrives as local notifications. OnCreated leads to Init, which asks the service whether it can
 * run; only a good answer leads to InitializeFirebase. Until then `initialized` is false and
 * ChangeTopic does nothing.
 */
#include "game/services/firebase_messaging_manager.h"

#include "engine/app/application.h"
#include "engine/app/device.h"
#include "engine/base/text.h"
#include "game/core/common_utils.h"
#include "game/core/exceptions_handler.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/services/local_notification.h"

static const ComponentClass<FirebaseMessagingManager> registered("FirebaseMessagingManager");

namespace {

constexpr Log::Lvl Channel = Log::Lvl::Firebase;

// The names stand in the order of GameLanguage, whose value is the index. A new language needs its
// name at the same place, or players would get another one's news.
std::string TopicOf(GameLanguage language) {
  constexpr const char* names[LanguageCount] = {"English", "Russian", "German",  "French",
                                                "Chinese", "Spanish", "Japanese"};
  return std::string(FirebaseMessagingManager::topic) + names[static_cast<int>(language)];
}

// Either is enough: the remote setting for everybody, or the word "firebase" in what the blacklist
// gives for this device.
bool IsSwitchedOff() {
  std::string ofDevice = CommonUtils::IsDevicesInDevicesBlacklist(Device::Model(), CommonUtils::AndroidSDK());
  return !NimbusRemoteSettings::enabledFireBaseMessaging || ofDevice.find("firebase") != std::string::npos;
}

}  // namespace

void FirebaseMessagingManager::OnCreated() {
  Singleton::OnCreated();
  // Only the object that became the instance starts the service, so a second one does not listen
  // too.
  if (Instance().Get() == this) Init();
}

void FirebaseMessagingManager::Init() {
  if (IsSwitchedOff()) return Log::Out(Channel, "Init... ignore, disable in NimbusRemoteSettings");
  Log::Out(Channel, "Init... ");
  ExceptionsHandler::DisableCrashOnException();
  Guarded("the start of push messages", [this] {
    // The answer may come after this object is gone, so it holds a Ref and looks at it before use.
    service->CheckDependencies([holder = Ref<FirebaseMessagingManager>(this)](PushService::Status status) {
      Log::OutDebug(Channel, "dependency initialization status: " + ToText(static_cast<int>(status)));
      if (status != PushService::Status::Available)
        Log::OutError(Channel,
                      "Could not resolve all Firebase dependencies: " + ToText(static_cast<int>(status)));
      else if (holder)
        holder->InitializeFirebase();
    });
  });
  ExceptionsHandler::RestoreCrashOnException();
}

void FirebaseMessagingManager::InitializeFirebase() {
  service->Listen(OnMessageReceived);
  initialized = true;
  Log::OutDebug(Channel, "Firebase initialized");
}

void FirebaseMessagingManager::ChangeTopic(GameLanguage lang) {
  // A call before the start is dropped, not remembered, so the language has to be passed again
  // later.
  if (!initialized || subscribed == lang) return;
  Log::OutDebug(Channel, "Firebase Messaging changing topic to " + TopicOf(lang));
  // The old topic is left first, so that news comes in one language. At the first call there is
  // none to leave.
  if (subscribed) service->Unsubscribe(TopicOf(*subscribed));
  service->Subscribe(TopicOf(lang));
  subscribed = lang;
}

void FirebaseMessagingManager::OnMessageReceived(const PushMessage& message) {
  Log::OutDebug(Channel, "Received a new message: " + message.title + ": " + message.body);
  std::string title = message.title.empty() ? Application::Name() : message.title;
  LocalNotification::SendNotification(TimeSpan::FromSeconds(1), title, message.body);
  LocalNotification::HandOver();
}
