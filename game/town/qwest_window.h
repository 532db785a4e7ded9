#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "game/events/town_task.h"

class FactionStanding;
class HelpContentData;
class Image;
class Label;
class TaskLetter;
struct Sprite;

// The page of the faction that holds a town: what it thinks of the captain, the tasks that it has for him,
// and the favour that it does him. In the academy these are its lessons, and in his own town what his people
// need.
class QWEST_window : public Component, public TownTasks {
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

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void Refresh() const;
  void ShowTasks() const;
  void ShowFavours() const;
  static void ReadOfTaken(const std::shared_ptr<NewEvent>& quest);
  void ReadFor(int func);
  void Grant(int favour);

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
  std::string praise;  // what the last favour has changed elsewhere
};
