// The window on the screen.

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/reward_in_message_box.h"
#include "game/loc/v_localization.h"
#include "game/ui/back_stack.h"
#include "game/ui/in_front.h"
#include "game/ui/mobile_layout_group_size_fitter.h"
#include "game/ui/v_message.h"

namespace {

constexpr Color acceptColorTextEnabled{1, 0.816f, 0.537f, 1}, acceptColorTextDisabled{0.3f, 0.3f, 0.3f, 1};

const char* CaptionOf(const PageRewards& promised) {
  if (promised.mustChoose) return "choose_reward";
  int sum = 0;
  for (const PageReward& reward : promised.drawn) sum += reward.count;
  if (sum == 0) return "you_trade";
  if (promised.isPreview) return sum > 0 ? "will_you_gain" : "will_you_lost";
  return sum > 0 ? "you_gain" : "you_lost";
}

// How large the pictures of a page are, by what it explains.
Vec2 PictureSize(std::string_view tutorType) {
  struct {
    std::string_view type;
    Vec2 size;
  } constexpr known[] = {{"qmarker", {80, 80}},       {"teampos", {265, 300}},
                         {"market", {250, 250}},      {"battleevent", {250, 250}},
                         {"upgrade", {250, 250}},     {"searobberyevent", {280, 280}},
                         {"deepseaevent", {280, 280}}};
  for (const auto& page : known)
    if (page.type == tutorType) return page.size;
  return {160, 160};
}

}  // namespace

void M_Event_ResultWin::Open(Sheet sheet, const PageRewards& promised) {
  now = std::move(sheet);
  // No button comes under a finger later.
  if (!OffersMore()) now.forReading = {};
  NewControlling::ExitMouseLook();
  ShowTexts();
  ShowRewards(promised);
  ShowButtons();

  // The captain on his quay counts as a screen: he goes with the text that he tells.
  bool isAshore = Whereabouts::InHarbour() && !Now::Map();
  BackWasVisible = BackBtn->IsActive() || isAshore;
  BackBtn->SetActive(false);
  // A ship that nobody steers would run aground. In company the others go on, and she with them.
  bool isAtSea = !Now::Map() && !isAshore;
  stopsGame = isAtSea && !Whereabouts::InCompany();
  if (stopsGame) V_Core::SetSlowMo(0);

  MySelf->SetActive(true);
  // The next page of a story opens in the place of the last one.
  V_input::singletone->Gamepad_Cursor->BeginAnew();
  FitLetters();
  scroll->SetVerticalPosition(1);
  bool mustChoose = now.isQuestion || (RequireChoose() && !now.decline.action);
  if (!mustChoose)
    BackStack::Push(*MySelf, {this, [this] { now.decline.action ? DeclineBtnAct() : AcceptBtnAct(); }}, true);
  HideCloseWinText();
  if (now.hintAfter > 0 && !HasButtons() && !OffersMore()) Start(ShowHint(now.hintAfter));
}

void M_Event_ResultWin::Close() {
  MySelf->SetActive(false);  // and with it what the back key would do
  HideCloseWinText();
  for (const Ref<Object>& row : rows) World::Destroy(row);
  rows.clear();
  BackBtn->SetActive(BackWasVisible);
  if (std::exchange(stopsGame, false)) V_Core::SetSlowMo(1);
}

// ---- what stands on it

void M_Event_ResultWin::ShowTexts() const {
  bool isTold = now.offsetX != 0;  // by a figure, who stands beside it
  UiRect& area = page->Rectangle();
  area.SetAnchoredPosition({now.offsetX, area.AnchoredPosition().y});
  page->CurrentMaxSize = isTold;
  bgImage->color = mobileBgColor;
  bgImage->color.a = isTold ? 0 : MySelf->Get<InFront>()->Shade();
  Write();
}

void M_Event_ResultWin::Write() const {
  auto inInk = [](const std::string& key) {
    return TextFormatting::InInk(V_Localization::GetTextLines({key}));
  };
  EventTitle->SetText(V_Localization::GetTextLang(now.title));
  mainText->SetText(inInk(now.text));
  mainText->Owner().SetActive(!mainText->Text().empty());
  for (int i = 0; i < rows.Count(); ++i) rows[i]->Child(1)->Get<Label>()->SetText(inInk(now.extraTexts[i]));
  Note->SetText(now.note ? now.note() : "");
  Note->Owner().SetActive(!Note->Text().empty());
}

void M_Event_ResultWin::FitLetters() const {
  constexpr float usual = 25, smallest = 20;
  for (float size = usual; size >= smallest; --size) {
    mainText->SetFontSize(size);
    page->Fit();
    if (!scroll->HidesAnything()) return;
  }
}

void M_Event_ResultWin::AddRow(const InformationPage& page, int index) {
  Ref<Object> row = World::Copy(*imageAndTextTemplate, scroll->Content()->Owner());
  rows.push_back(row);
  Asset<Sprite> picture = index < page.extraImages.Count() ? page.extraImages[index] : Asset<Sprite>();
  Object& frame = *row->Child(0);
  frame.SetActive(static_cast<bool>(picture));
  frame.Get<Image>()->SetSprite(picture);
  frame.Get<Button>()->clicked.Add(this, [this] { BgOnPointerClick(); });
  Ref<LayoutElement> size = frame.Get<LayoutElement>();
  size->SetMin(PictureSize(page.tutorType));
  size->SetPreferred(size->min);
}

void M_Event_ResultWin::ShowRewards(const PageRewards& promised) const {
  for (int i = 0; i < rewards.Count(); ++i)
    i < promised.drawn.Count() ? rewards[i]->SetupButton(promised.drawn[i]) : rewards[i]->DisableReward();
  V_Localization::ChangeLocaHolder(*TrophyToChoose, CaptionOf(promised));
  TrophyToChoose->Owner().Parent()->SetActive(!promised.drawn.empty());
}

static void ShowButton(Button& button, const std::string& caption, bool mayBeChosen) {
  button.interactable = mayBeChosen;
  Label& label = *button.Owner().GetBelow<Label>(Among::All);
  V_Localization::ChangeLocaHolder(label, caption);
  label.color = mayBeChosen ? acceptColorTextEnabled : acceptColorTextDisabled;
}

void M_Event_ResultWin::ShowButtons() const {
  for (int i = 0; i < rewards.Count(); ++i)
    rewards[i]->rim->SetActive(RequireChoose() && i == SelectedTrophy());
  bool isPicked = !RequireChoose() || SelectedTrophy() >= 0;
  ShowButton(*Accept, now.accept.caption, now.accept.action && isPicked);
  ShowButton(*Decline, now.decline.caption, static_cast<bool>(now.decline.action));
  Decline->Owner().SetActive(!now.decline.caption.empty());
  Read->Owner().Parent()->SetActive(OffersMore());
  if (OffersMore()) Introductions::Meet(Topic::Handbills);
  Read->Owner().GetBelow<Label>(Among::All)->SetText(now.forReading.offer);
  // Two ways on are equals: nobody takes the first unseen, or by leafing on.
  Accept->isAnswer = Decline->isAnswer = !now.isQuestion;
  Accept->isFinal = Decline->isFinal = now.isQuestion && now.accept.action && now.decline.action;
  Decline->Owner().GetBelow<Image>(Among::All)->SetSprite(now.isQuestion ? choicePlate : declinePlate);
  Accept->Owner().Parent()->SetActive(HasButtons());
  Cross->SetActive(!HasButtons());
}

// ---- how it is read

void M_Event_ResultWin::OnLate() {
  // One that was to open while the screen got dark.
  if (!MySelf->IsActive() && !Whereabouts::OnFoot()) ShowNextPage();
  if (!MySelf->IsActive()) return;
  constexpr float halfLine = 14;
  float hidden = scroll->Content()->Height() - scroll->Rectangle().Height();
  more->SetActive(hidden * scroll->VerticalPosition() > halfLine);
  // A tap on it means the same as one beside it, unless there is something to choose, or to scroll.
  isOnlyRead = !HasButtons() && !OffersMore() && hidden <= halfLine;
  page->Get<Image>()->takesHits = scroll->Get<Image>()->takesHits = !isOnlyRead;
  // Two sheets of unlike size on top of each other look like a mistake.
  page->Get<CanvasGroup>()->alpha = V_Message::singletone->IsOpened() ? 0 : 1;
}

Routine M_Event_ResultWin::ShowHint(float afterSeconds) {
  co_await RealSeconds(afterSeconds);
  bool isTouched = Input::LastDevice() == InputDevice::Touch;
  V_Localization::ChangeLocaHolder(*closeWinText->GetBelow<Label>(Among::All),
                                   isTouched ? "closeWin" : "closeWin_keys");
  closeWinText->SetActive(true);
}

void M_Event_ResultWin::HideCloseWinText() {
  singletone->StopRoutines();
  singletone->closeWinText->SetActive(false);
}
