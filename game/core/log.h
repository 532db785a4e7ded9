#pragma once

#include <array>
#include <string>
#include <string_view>

// The game's logger. Everybody writes on a channel, and remote settings say which channels are heard: at the
// start, none. What is heard goes to the engine's log and into a short history, which a player can send to
// our support together with a description of his device.
class Log {
 public:
  // Lines and remote settings call a channel by its name here.
  enum class Lvl {
    std,
    ExceptionHandler,
    Logo,
    V_Core,
    GamePlayEvent,
    ADs,
    MaxSdkHolder,
    NimbusADs,
    Purchases,
    Analytics,
    UTCTime,
    CheckQuestsActivation,
    NimbusRemoteSettings,
    Notification,
    ShopDialogNew,
    Sales,
    Tapjoy,
    StarterPack,
    RateMe,
    Firebase,
    FreeGoldAds = 21,
    WaitLocker,
    VDSClient,
    enum_count,
    DeepSeaEventDialogNew,  // beyond the masks: never heard
  };

  static constexpr std::string_view endl = "\r\n";

  // Ask before building a text that costs something.
  static bool needLogged(Lvl channel) { return IsOn(logEnable, channel); }
  static bool needDebugLogged(Lvl channel) { return IsOn(dbgEnable, channel); }

  // The history keeps errors with the calls that led to them.
  static void Out(Lvl channel, std::string_view text);
  static void OutError(Lvl channel, std::string_view text);
  static void OutDebug(Lvl channel, std::string_view text);
  static void OutDebugError(Lvl channel, std::string_view text);
  static void Out(std::string_view text) { Out(Lvl::std, text); }
  static void OutError(std::string_view text) { OutError(Lvl::std, text); }
  static void OutDebug(std::string_view text) { OutDebug(Lvl::std, text); }
  static void OutDebugError(std::string_view text) { OutDebugError(Lvl::std, text); }

  // "True, False"
  static std::string Flags(std::initializer_list<bool> flags, std::string_view separator = ", ");

  // Sets both masks anew from lists such as "std;Logo". "FullLogEnable" anywhere in a list means all.
  static void SetupLogger(std::string_view log, std::string_view dbg);
  // Switches nothing off.
  static void SetupLoggerFullEnable(bool log, bool dbg);

  // The calls that lead here, without the innermost `skip`.
  static std::string GetStackTraceString(int skip);
  // What the support gets: the device, and the history or its last 8000 characters.
  static std::string GetLogStrings(bool addSysInfo, bool useLast8k);

  // For a fresh start.
  static void Reset();

 private:
  using Mask = std::array<bool, static_cast<int>(Lvl::enum_count)>;
  enum class Severity { Message, Error };

  static bool IsOn(const Mask& mask, Lvl channel) {
    return static_cast<size_t>(channel) < mask.size() && mask[static_cast<size_t>(channel)];
  }
  static Mask ReadMask(std::string_view list);
  static void Write(Lvl channel, std::string_view marker, std::string_view text, Severity severity);

  static inline Mask logEnable{}, dbgEnable{};
};
