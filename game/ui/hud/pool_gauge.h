#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class Image;
class Label;
class UiRect;

// Makes the bar of the hull, the sails or the crew hard to overlook. What is lost stays behind for a moment
// as a bright strip, with its number beside it, and a bar that is nearly empty throbs.
class PoolGauge : public Component {
 public:
  Ref<Image> Trail;
  Ref<Label> Loss;
  Ref<Object> Icon;
  Ref<UiRect> Missing;
  List<Ref<Image>> alarms;  // they light up

  // Whether that is news.
  bool Note(int points, int most);
  // The end of the bar that no repair fills: so much of it is for men who are not there.
  void ShowMissingMen(float share) const;

  static void Fields(FieldList& f);
  // What has happened while it was hidden is no blow.
  void OnEnabled() override;
  void OnFrame() override;

 private:
  float Share() const;
  void Light(float brightness) const;

  int notedPoints = 0, notedMost = -1;
  int lost = 0;         // by blows that followed each other closely, and not made good yet
  float lossShown = 0;  // seconds for which that is still told
  float flash = 0;      // of these, from 1 down to 0
  float throb = 0;      // its phase, in beats
};
