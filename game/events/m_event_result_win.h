#pragma once

#include <functional>
#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/core/v_delegate.h"
#include "game/store/ads/advertising.h"
#include "game/ui/introductions.h"

class Button;
class Image;
class Label;
class MobileLayoutGroupSizeFitter;
class RewardInMessageBox;
class ScrollView;
class Template;
struct NewEvent;
struct PageRewards;
struct Sprite;

// More than a page pays, for whoever reads a handbill before he closes it.
struct ForReading {
  Advertising::RewardType place = Advertising::RewardType::None;
  std::string offer;  // as it is read on the button
  V_delegate pay;
};

// Title and texts are keys.
struct InformationPage {
  std::string title = "t_title", text;
  List<std::string> extraTexts;
  List<Asset<Sprite>> extraImages;   // beside these; one may be none
  std::string tutorType;             // says how large they are
  List<int> tovarTypes, tovarCount;  // goods that it shows; -2 is gold
  V_delegate callback;               // when it is closed
  ForReading forReading;
  float offsetX = 0;  // -164 leaves room for the figure who tells it
};

// The window in which scripts tell their stories, ask for a choice and hand out rewards, and in which all
// others explain what is new. There is one, so they wait for each other.
class M_Event_ResultWin : public Component {
 public:
  static inline Ref<M_Event_ResultWin> singletone;

  Ref<Object> MySelf;   // active while it is open
  Ref<Object> BackBtn;  // the dark sheet behind a screen, which gives way to it

  // ---- what it shows

  // The page at which the script of Events::ShowText_Event waits. Texts shorter than three characters are
  // the step's own.
  struct TextPage {
    float offsetX = 0;  // -164 leaves room for the figure who tells it
    bool AllowDecline = false;
    std::string OverrideTextAccept, OverrideTextTitle;
    bool moveForward = true;  // what Accept answers
    float delaySeconds = 0;   // until the hint how to close it appears; 0 shows none
  };
  void SHOW_TEXT_WIN(const TextPage& page);
  // The same with two buttons. One without an action can't be pressed.
  void SHOW_TEXT_WIN_CHOICE(const std::string& OverrideTextBtnAccept,
                            const std::string& OverrideTextBtnDecline, const TextPage& page,
                            V_delegate firstBtnAct, V_delegate secondBtnAct);
  // A text that answers no step.
  void SYS_RUN_WIN_as_townVisit(const std::string& title, const std::string& text, float offsetX = 0);
  // Opens when nothing else is open.
  void ShowTutorialTextWindowMobile(const InformationPage& page);

  // ---- its answers. It closes before any of them is heard, for that may lead to the next text.

  void AcceptBtnAct();
  // The other button, if there is one.
  void DeclineBtnAct();
  // Reads a handbill first, for more.
  void ReadForMore();
  // A tap beside the page.
  void BgOnPointerClick();
  // One on the page that meets nothing with an answer of its own.
  void PageOnPointerClick();
  // It asks for an answer: a tap beside the page does not close it, nor does the pad's second button.
  bool HasButtons() const { return !now.decline.caption.empty() || RequireChoose(); }
  static void HideCloseWinText();
  // Whether a quest is on offer that the captain may still decline: nothing of it is to be kept yet.
  static inline Signal<bool> Offering;
  // What follows the answer in a town, once, when nothing else has opened since.
  V_delegate OnAcceptAction;

  // ---- its rewards

  const RewardInMessageBox& Reward(int index) const { return *rewards[index]; }
  // Only one of them will be paid.
  bool RequireChoose() const;
  // That one; -1 while the player has not picked any.
  int SelectedTrophy() const;
  void SelectTrophy(int index);
  // The page that is open pays more now than it has shown.
  void ShowBonusRewards(const PageRewards& raised);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;
  void OnDestroyed() override;

 private:
  struct Answer {
    std::string caption;  // a key
    V_delegate action;    // without one it can't be chosen
  };
  struct Sheet {
    std::string title, text;  // keys
    List<std::string> extraTexts;
    std::function<std::string()> note;  // none for a page without a script
    float offsetX = 0;
    float hintAfter = 0;
    bool tellsScript = false;
    bool isQuestion = false;  // has two ways on, and none back
    Answer accept, decline;   // without the second caption there is only one way on
    ForReading forReading;
  };

  static Sheet SheetOfScript(const TextPage& page);
  ForReading GoldForReading();
  void ShowNextPage();
  void ShowPage(const InformationPage& page);
  void AddRow(const InformationPage& page, int index);
  void Take(V_delegate action);
  void AnswerStep(bool forward);
  void Report(const NewEvent& event);
  void AbandonScript();
  void OnProfileLoaded(InGameEventValue);
  PageRewards* Promised() const;

  // m_event_result_win_sheet.cpp
  void Open(Sheet sheet, const PageRewards& promised);
  void ShowTexts() const;
  void Write() const;
  // A long text has smaller letters, so that it need not scroll.
  void FitLetters() const;
  void ShowRewards(const PageRewards& promised) const;
  void ShowButtons() const;
  bool OffersMore() const {
    return now.forReading.pay && Advertising::CanAskFor(now.forReading.place) &&
           Introductions::MayTell(Topic::Handbills);
  }
  Routine ShowHint(float afterSeconds);
  void Close();

  Ref<Image> bgImage;   // all around the page
  Color mobileBgColor;  // of that
  Ref<MobileLayoutGroupSizeFitter> page;
  Ref<Label> EventTitle, mainText, Note;
  Ref<ScrollView> scroll;
  Ref<Object> more;  // there is more to read below
  Ref<Button> Accept, Decline, Read;
  Ref<Object> Cross;  // for what has no buttons
  Ref<Label> TrophyToChoose;
  List<Ref<RewardInMessageBox>> rewards;
  Ref<Object> closeWinText;
  Asset<Template> imageAndTextTemplate;
  Asset<Sprite> declinePlate, choicePlate;  // of the second button

  Sheet now;
  List<InformationPage> waiting;
  List<Ref<Object>> rows;   // of pictures and texts, below the text
  bool isOnlyRead = false;  // there is nothing to choose on it, nor to scroll
  bool BackWasVisible = false, stopsGame = false;
  bool hasPaidGun = false;  // since the last page was closed, the one that the store sells too
};
