#pragma once

#include "engine/base/list.h"
#include "game/ui/base_window.h"

class Image;
class Label;
class Slider;

// A handbill on parchment: who has had it printed, a picture, and a few sentences. It is paid for once there
// was time to read it, and may be left before.
class HandbillWindow : public BaseWindow {
 public:
  static constexpr float ReadingTime = 6;

  static inline Ref<HandbillWindow> singleton;

  // They come in turn.
  void Show(int number, bool pays);
  bool IsOver() const { return isOver; }
  bool IsRead() const { return readingTime >= ReadingTime; }

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
  void OnFrame() override;
  void Close() override;

 private:
  void ShowNext(int number) { Show(number, true); }
  void ShowProgress() const;

  Ref<Image> picture;
  Ref<Label> heading, words;
  Ref<Slider> progress;
  Ref<Object> whileReading, afterwards, unpaid;  // what stands below it

  bool isOver = true, isPaid = true;
  float readingTime = 0;  // real, while it lay open
};
