#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class FactionStanding;
class HelpContentData;
class Image;
class Label;
class TaskLetter;
struct CMD;
struct NewEvent;
struct Sprite;
struct TownTask;

// The page of the faction that holds a town: what it thinks of the captain, the tasks that it has for him,
// and the favour that it does him. In the academy these are its lessons, and in his own town what his people
// need.
class QWEST_window : public Component {
 public:
  static inline Ref<QWEST_window> singletone;

  // Opens it for the present town, or closes it.
  static void CallWindow();
  // A task, counted from 0: its first page offers it. One that he has taken stands in the journal.
  void Run_QWEST(int Number);
  // What a script has for him on the quay.
  void ReadLetter();
  // The favour with this number.
  void CALL_SPEC(int func);

  // ---- the tasks (qwest_window_tasks.cpp), whether it is open or not

  // Those of the present town that exist, in their order.
  static List<TownTask> Tasks();
  // Whether that town has one which he could take now.
  static bool HasWorkIn(const NewEvent& town);
  // Of the script behind a task of this town, from 1.
  static std::string IdOf(int number);
  // Begins a quest that can still be declined, on its first page.
  static void Offer(NewEvent& quest);

  static inline bool cheatUnlockAcademyQuests = false;  // lets lessons be taken in any order
  // The step that starts a lesson, if this is one; and whether that lesson is over.
  static const CMD* GetQuestCMD(const NewEvent& ev);
  static bool IsTutorialQuestIsAvailable(const NewEvent& ev);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void Refresh() const;
  void ShowTasks() const;
  void ShowFavours() const;
  void Grant(int favour) const;

  List<Asset<Sprite>> banners, seals;  // by faction
  Asset<Sprite> ownSeal;               // of his own people
  Ref<Label> Title, Frac_describe;
  Ref<Image> FlagOnTop;
  Ref<FactionStanding> Regard;
  List<Ref<TaskLetter>> letters;  // by the number of the task
  Ref<Object> OnQuay, NoTasks;    // that a letter waits there; that there is none
  Ref<Object> Favours;            // with a button for each, called by its number
  Ref<Label> Frac_specialization, Terms;
  Ref<HelpContentData> HelpData;
};
