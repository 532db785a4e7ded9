#pragma once

#include "game/store/ads/advertiser.h"

// Delivers the handbills of this world. The captain gets one to read for every twenty minutes of play. They
// don't add up: the time until the next one runs from when he was paid for the last. They come in turn, and
// one that he has left unread waits for him.
class Handbills final : public Advertiser {
 public:
  static constexpr float Interval = 1200;  // seconds of play

  // There is one to read now, as if he had waited for it.
  static void BringOne();
  // So many that are pressed upon him, and paid to nobody. Players get none.
  static inline int uninvited = 0;

  bool IsOutside() const override { return false; }
  void Load(Kind kind, LoadAnswer answer) override;
  bool IsReady(Kind kind) const override;
  double SecondsToNext() const override;
  void Show(Kind kind, const std::string& placement, Listener listener) override;
  void Poll() override;

 private:
  void End(const Listener& told, bool isRead);

  LoadAnswer awaited;  // as soon as there is one to read
  Kind shown = Kind::Rewarded;
  Listener listener;  // while one is shown
  bool isOpen = false;
};
