#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "engine/base/list.h"
#include "game/tutorial/abstract_quest.h"

struct SaveDataProfile;
struct TownScreen;

// A lesson that is a list of tasks, one after the other. A task says what is shown, what stays open, and what
// has to come about. By which way that comes about is all the same, and whoever strays is shown the way back.
class LessonCourse : public AbstractQuest {
 public:
  void Launch() final;

 protected:
  struct Task {
    // As reports call it when it is done: "09_PrepareRecruitPunks". Several names have blanks between them.
    std::string_view states;

    // ---- what is shown
    const char* page = nullptr;              // read before it begins
    const char* picture = nullptr;           // beside that
    const char* words = nullptr;             // on the panel
    std::function<int()> count = {};         // stands in them for {0}
    const TownScreen* in = nullptr;          // where it is done: the ring leads there first
    std::function<Ref<Object>()> next = {};  // what is to be pressed just now: the ring lies there

    // ---- what stays open, besides what the ring shows
    List<bool Locks::*> free = {};
    List<Ref<Button> (*)()> buttons = {};
    bool stopsTime = false;  // until it is done

    // ---- what it takes. Whoever has wasted it gets it again.
    int gold = 0;
    List<std::pair<const char*, int>> goods = {};  // wherever they lie

    // ---- what comes about
    std::function<void()> begin = {};      // once, behind the page
    std::function<void()> meanwhile = {};  // in each frame
    std::function<bool()> until = {};      // without it, he has to find the screen, or only to read
    float rest = 0;                        // seconds of play before the next task
    const char* seen = nullptr;            // explains what he sees meanwhile
  };
  static constexpr float ToLook = 1;  // a rest, in which he sees what he has done
  // He goes back to his harbour by himself.
  static Task LeaveScreen(std::string_view states, const TownScreen& screen);

  virtual List<Task> Tasks() = 0;
  // What is locked while no task frees it, on pages too, and what is made easier.
  virtual Locks Locked() const { return Everything(); }
  // Before the first task. Whoever has more to do here calls TakeTask(0) by himself.
  virtual void SetOut() { TakeTask(0); }
  virtual void Reward() { GiveReward(); }
  // As reports call the way back, once he lies at the quay: names as a task has them.
  virtual std::string_view StatesOfReturn() const { return {}; }

  // Counted from 0. The last one leads back to the quay, and to the reward.
  void TakeTask(int number);
  // From now on the screens show another captain, with what everybody begins with and a full purse. Whatever
  // is done there costs the player nothing.
  static std::shared_ptr<SaveDataProfile> Lend();
  // Into the hold that he has just now.
  static void Stow(const char* goods, int count);
  // There, and in the warehouse of this harbour.
  static int CountOf(const char* goods);

  void QuestLogic() override;
  // He neither reads nor rests.
  bool IsAtWork() const { return isAtWork; }

 private:
  void LockAll();
  void BeginTask();
  static void Supply(const Task& task);
  void CompleteTask();
  void NoteSteps(std::string_view states) const;
  Routine Rest(float seconds);
  void Point();

  List<Task> tasks;
  int current = 0;
  bool isAtWork = false;
  Ref<Object> pointedAt;
  int counted = 0;
};
