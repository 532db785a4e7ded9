#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/in_game_events.h"
#include "game/core/locks.h"
#include "game/core/v_delegate.h"
#include "game/tutorial/hud_buttons.h"

class Control;
class Routine;
class V_camera;
struct CMD;
struct InformationPage;
struct NewEvent;

// A lesson: the first battle of a new captain, or one that the academy gives. Each is a class of its own, and
// a template of content/templates/Lessons with the same name; its object is made when it begins, and goes
// when it ends.
//
// A lesson says what is locked, by `Lock` and its neighbours, and has to free nothing: EndQuest does, however
// it ends. Meanwhile nothing is saved, nothing counts for tasks, and of all scripts only the lesson's own
// goes on. There is always a way out: the skip button, Escape and a loss of the focus ask for it. Whoever
// leaves is as he was before, and where he was.
class AbstractQuest : public Component, public HudButtons {
 public:
  // ---- its beginning

  // The one that is under way, or none.
  static Ref<AbstractQuest> Running() { return running; }
  // False when there is no lesson of that name, or another one is under way. The first battle has no script.
  static bool Begin(const std::string& name, std::shared_ptr<NewEvent> script = {});
  // The same with the object that is there.
  void BeginFor(std::shared_ptr<NewEvent> script);
  // Its step that has begun this lesson, and knows what it pays; none without a script.
  const CMD* GetQuestCMD() const;
  virtual void Launch() = 0;

  // ---- its end

  // Asks whether the player wants to leave, as soon as he can see that. The game waits meanwhile.
  void AskToLeave();
  // Without a reward, unless its last page is open: then he has it, as does whoever closes the game there. By
  // itself the captain is back at the quay.
  virtual void Leave();
  // Frees at once all that a lesson can lock. The object goes at the end of the frame.
  void EndQuest();

  void OnLate() final;
  void OnPause(bool paused) final;
  void OnDestroyed() final;

 protected:
  // Late in each frame, but not while the player is asked whether he wants to leave.
  virtual void QuestLogic() = 0;
  // Once, as soon as it ends: what it has put on the sea, and whom it hears.
  virtual void ClearAway() {}
  // It cannot go on without that: the log gets the line, and the captain leaves.
  void GiveUp(const std::string& whatIsMissing);

  // ---- what is locked

  // Nobody comes, nothing changes, and she goes on as she does.
  static Locks EverythingBut(const List<bool Locks::*>& free);
  static Locks Everything() { return EverythingBut({}); }
  // These, and nothing else of the struct, besides what every lesson locks.
  static void Lock(const Locks& wanted);
  void SetInteractibleButton(const Ref<Button>& button, bool on);
  // All of HudButtons, and the ways beside them at sea and in harbours.
  void SetActiveAllButtons(bool on);
  // The tasks in the window of the academy.
  void SetActiveAllQuestButtons(bool on);
  // What is shown over the sea in a fight and on the way.
  static void HideAllUI(bool on);
  // Neither the ring nor the task panel shows anything, and the boosters close.
  static void StopPointing();
  // Tells below the sea what is to be seen there, until the pointing stops.
  static void Explain(const std::string& seen);
  // One finger and two turn the camera.
  void SetCameraTurning(bool on);

  // ---- its pages and its script

  // Without a title it has the lesson's own. `then` is called when the page has been read.
  void ShowInformationWindow(InformationPage page, std::function<void()> then);
  // For the reports, and for the next start, if the game is closed in the midst: "02_ShipRotate".
  void NoteStep(int number, std::string_view name) const;
  void NoteStep(std::string_view step) const;
  // The script rests at its beginning.
  void DisableEvent();
  // The same, and no report tells of it.
  void RewindScript();

  // ---- its reward (lesson_reward.cpp)

  bool IsRewardReceived() const;
  // The last page. Without arrays it shows the reward of the script, and pays that unless there is another
  // one.
  void ShowRewardWindow(V_delegate GiveCustomReward = {}, List<int> rewardTypes = {},
                        List<int> rewardCount = {});
  void GiveReward() { ShowRewardWindow(); }
  // From the second time on it is ten gold.
  void GiveRewardAndEndQuest(const V_delegate& GiveCustomReward);

  // ---- the captain (lesson_passage.cpp)

  // Until the lesson ends he has the ship, the crew and the skills of a new captain, and what he has done
  // with them is forgotten then. These goods he gets besides.
  void BecomeNewCaptain(const List<std::pair<const char*, int>>& goods);

  // ---- at sea. Both ways lead through a black screen.

  // To open water, by day, with the scene of the lessons around the ship, which lies at the world's origin.
  // The function is called before that is seen.
  void SailOut(std::function<void()> then);
  // From there, or from the chart, to where the captain has begun the lesson. He is as he was then. The
  // function is called when he lies there.
  void ReturnToQuay(std::function<void()> then);

  static void StopShipRotation();
  // She lies still at the origin, and heads for 0.
  static void ResetShipTransform();
  // In each frame: the guns are loaded four times as fast.
  static void FasterReload();

  std::shared_ptr<NewEvent> currentEvent;

 private:
  struct Before;

  void SetEvent(std::shared_ptr<NewEvent> script);
  void OpenWayOut();
  void CloseWayOut();
  void Ask();
  // The captain who has begun it is gone.
  void OnResetProgress(InGameEventValue) { EndQuest(); }
  void OnProfileLoaded(InGameEventValue);
  void KeepCaptain();
  // Only the first call does.
  void PutCaptainBack();
  void FreeAll();
  void FreeButtons();
  // False when there is no room for it.
  bool GiveQuestReward() const;
  Routine OpenSea(std::function<void()> then);
  void ComeBack(const std::function<void()>& then);
  static Routine AwaitQuay(std::function<void()> then);
  static void CloseSea();

  static inline Ref<AbstractQuest> running;

  std::shared_ptr<const Before> before;  // the captain, and where he was
  bool isAsked = false, isLeaving = false;
  bool isLearned = false;  // nothing is left of it but the way back and the last page
  List<Ref<Control>> locked;
  Ref<V_camera> heldCamera;
};
