#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/data/network.h"

namespace MVDSDK {

// Events on their way to a server, in the form that it reads. They wait in a file until it has taken them,
// the newest 1,000: whatever becomes of the game or the line, the next start has them again.
class Analytics {
 public:
  enum class GameType { not_set, full, lite, free };
  // What is told of the game with each batch.
  struct Settings {
    std::string gameID;
    GameType gameType = GameType::not_set;
    std::string providerID, portID, deviceID, channel, phoneSysID, lang, version, referrer;
  };

  // clang-format off
  enum class EventType {
    not_set = -1, custom, login_new, login, login_failed, more_games, ext_net, discussion, banner_show, banner_press,
    news_show, news_details, news_jump, send_scores, send_progress, send_ach, iap, iap_ok, share, email, app_start,
    app_stop, rate_rate, rate_later, rate_never, pcode_activate, cache_dld_begin, cache_dld_end, cache_dld_error,
    offerwall_get_offers, offerwall_get_bonuses, offerwall_show_ui, offerwall_hide_ui, offerwall_click_ui, debug
  };
  // clang-format on
  struct Slot {
    std::string name, value;  // those without a name are called "slot1" and so on
  };
  struct Event {
    EventType type = EventType::not_set;
    std::string customEventName;
    List<Slot> slots;
  };

  Analytics(std::string address, std::string file, const Settings& settings);

  void Track(const Event& eventData);
  // Sends all that waits, unless a batch is still on its way.
  void Commit();
  // Every frame: what the server has taken waits no more.
  void HearAnswer();
  // No frame follows. What the server has taken would be told again at the next start, so its answer is
  // awaited, but not for long.
  void Finish();

  int DataCount() const { return waiting.Count(); }

 private:
  void Drop(int count);
  void Write(const std::string& lines);
  void WriteAnew();

  std::string address, file, jsonHeader;
  List<std::string> waiting;  // the oldest first
  int inFile = 0;             // lines: the file may still have older ones
  Network::Answer answer;
  int onTheWay = 0;  // so many of the oldest
};

}  // namespace MVDSDK
