#include "game/store/ads/handbill_window.h"

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"

static const ComponentClass<HandbillWindow, BaseWindow> registered("HandbillWindow");

namespace {

// Its picture is called like it, and so are its texts.
constexpr const char* handbills[] = {"handbill_sailmaker"};

}  // namespace

void HandbillWindow::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("picture", &HandbillWindow::picture);
  f.Content("heading", &HandbillWindow::heading);
  f.Content("words", &HandbillWindow::words);
  f.Content("progress", &HandbillWindow::progress);
  f.Content("whileReading", &HandbillWindow::whileReading);
  f.Content("afterwards", &HandbillWindow::afterwards);
  f.Operation("Show", &HandbillWindow::Show);
}

void HandbillWindow::Show(int number) {
  std::string name = handbills[static_cast<size_t>(number) % std::size(handbills)];
  heading->SetText(V_Localization::GetTextLang(name));
  words->SetText(V_Localization::GetTextLang(name + "_words"));
  isOver = false;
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
  progress->SetValueSilently(readingTime / ReadingTime);
  whileReading->SetActive(!IsRead());
  afterwards->SetActive(IsRead());
}

void HandbillWindow::Close() {
  isOver = true;
  BaseWindow::Close();
}
