#pragma once

#include <functional>
#include <string>

// Somebody who has advertisements to show in the game. What he is asked for he answers in a later frame.
class Advertiser {
 public:
  enum class Kind {
    Rewarded,     // the player has asked for it, and gets something
    Interstitial  // comes uninvited
  };
  // What becomes of one that is shown. Its end is told once: by Closed, after which a reward may still come,
  // or by Failed, after which none will.
  enum class News { Displayed, Rewarded, Closed, Failed };

  using LoadAnswer = std::function<void(bool isReady)>;
  using Listener = std::function<void(News)>;

  virtual ~Advertiser() = default;

  // He is a program of his own, beyond a network, and covers the whole screen.
  virtual bool IsOutside() const = 0;

  // Is answered once: when there is one to show, or when none could be had.
  virtual void Load(Kind kind, LoadAnswer answer) = 0;
  virtual bool IsReady(Kind kind) const = 0;
  // Seconds of play until there is one with a reward; 0 when there is.
  virtual double SecondsToNext() const = 0;
  // One that is ready. The placement says in reports what it was shown for.
  virtual void Show(Kind kind, const std::string& placement, Listener listener) = 0;

  // Once a frame: gives the answers that have come.
  virtual void Poll() = 0;
};
