/*
 * Shows one handbill and measures how long it lies open. Show fills the window and starts the
 * count, OnFrame carries it on up to ReadingTime, and Close only marks the end. Whoever opened it
 * asks IsOver, and then IsRead to learn whether the time was long enough.
 */
#include "game/store/ads/handbill_window.h"

#include "engine/assets/asset.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"

static const ComponentClass<HandbillWindow, BaseWindow> registered("HandbillWindow");

namespace {

// The pictures and texts of each are called like it.
constexpr const char* handbills[] = {"sailmaker", "widow",   "black_mark", "tavern",
                                     "compass",   "repairs", "prices",     "kraken"};

}  // namespace

void HandbillWindow::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("picture", &HandbillWindow::picture);
  f.Content("heading", &HandbillWindow::heading);
  f.Content("words", &HandbillWindow::words);
  f.Content("progress", &HandbillWindow::progress);
  f.Content("whileReading", &HandbillWindow::whileReading);
  f.Content("afterwards", &HandbillWindow::afterwards);
  f.Content("unpaid", &HandbillWindow::unpaid);
  f.Operation("Show", &HandbillWindow::ShowNext);
}

void HandbillWindow::Show(int number, bool pays) {
  // A growing number goes round the list: 10 % 8 = 2 is the black mark.
  std::string name = handbills[static_cast<size_t>(number) % std::size(handbills)];
  picture->SetSprite(Assets::Load<Sprite>("handbills/" + name));
  heading->SetText(V_Localization::GetTextLang("handbill_" + name));
  words->SetText(V_Localization::GetTextLang("handbill_" + name + "_words"));
  isOver = false;
  isPaid = pays;
  // Otherwise the seconds of the previous handbill would count, and this one could be read from
  // the start.
  readingTime = 0;
  ShowProgress();
  ComeUp();
}

void HandbillWindow::OnFrame() {
  if (!IsOpened() || IsRead()) return;
  readingTime += Time::RealFrame();
  ShowProgress();
}

void HandbillWindow::ShowProgress() const {
  // After 3 of the 6 seconds the bar stands at 0.5.
  progress->SetValueSilently(readingTime / ReadingTime);
  whileReading->SetActive(isPaid && !IsRead());
  afterwards->SetActive(isPaid && IsRead());
  unpaid->SetActive(!isPaid);
}

void HandbillWindow::Close() {
  // Set whether it was read or not; readingTime stays as it is, for IsRead to judge by.
  isOver = true;
  BaseWindow::Close();
}
