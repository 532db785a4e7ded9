#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "game/services/live_event.h"

struct Sprite;

// What goes on at sea for some days (LiveEvent). The captain is told once, over the chart; later he finds it
// behind a button there.
class SeaEvent : public Component {
 public:
  // None when nothing goes on.
  static Ref<SeaEvent> Present();

  Asset<Sprite> DescriptionImage;  // on the page that tells of it

  bool IsOn() const { return LiveEvent::IsOn(kind); }
  TimeSpan TimeLeft() const { return LiveEvent::TimeLeft(kind); }
  virtual Asset<Sprite> Icon() const = 0;
  // The button was pressed.
  virtual void OnEventIconClicked() = 0;

  static void Fields(FieldList& f);
  void OnFrame() override;

 protected:
  // `name`: in reports. `activeKey`: a preference that says whether its beginning was reported.
  SeaEvent(LiveEvent::Kind kind, const char* name, const char* activeKey)
      : kind(kind), name(name), activeKey(activeKey) {}

  // Whether it goes on for the captain where he is now.
  virtual bool CheckEvent() { return IsOn(); }
  // Once a second over the chart, and as soon as that opens.
  virtual void Follow(bool /*isOn*/) {}
  // What he is told once; another text, and he is told again.
  virtual std::string News() const;

 private:
  void ReportBeginning(bool isOn) const;

  LiveEvent::Kind kind;
  const char *name, *activeKey;
  bool wasOnChart = false;
  double nextLook = 0;  // real time
};
