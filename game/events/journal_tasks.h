#pragma once

#include <optional>

#include "game/events/journal_page.h"
#include "game/events/journal_rules.h"
#include "game/town/prospects.h"

class Image;
class JournalLine;
class ScrollView;
class Skulls;
class Toggle;
class ToggleGroup;

// The captain's tasks on the left, and on the right what he has noted about one of them. First comes what can
// be done on this sea, then one sea after the other, and on each what he has got last stands first: they keep
// that order, and what is new or near only has a mark there. Behind those of its sea his own town has a line,
// which also tells of his other ships.
class JournalTasks : public JournalPage {
 public:
  // By its line.
  void Choose(int line);
  // On whichever page it stands.
  void OpenAt(const std::shared_ptr<NewEvent>& quest);
  void ShowQuestOnMap();
  // Whether the marks of the chosen one, or of that line, are on the chart.
  void OnTaskShowOnMapValueChanged(bool isOn);
  void OnTaskShowOnMapLine(int line);

  static void Fields(FieldList& f);
  void OnEnabled() override;

 protected:
  int Write(int first) override;

 private:
  struct Listed {
    JournalRules::Task task;
    std::optional<int> sea;  // none for the one on which he sails

    const JournalRules::Script& Quest() const { return task.parts.front(); }
  };

  void PutInOrder();
  JournalRules::Script Newest() const;
  void ShowSeas(int first) const;
  void ShowLine(int line) const;
  void Tell(const JournalRules::Task& task) const;
  void TellOfHome() const;
  bool IsNearest(const JournalRules::Task& task) const;
  std::string WayTo(const JournalRules::Task& task, const List<Goal>& goals) const;
  void SetShownOnMap(int line, bool isOn) const;

  List<Listed> listed;             // what he reads keeps its place there while the book is open
  int timesClosed = -1;            // the book, when he last looked here
  List<JournalRules::Task> tasks;  // on this page
  int chosen = -1;
  std::weak_ptr<NewEvent> chosenQuest;  // also when the page is written anew
  std::optional<Prospects::Errand> nearest;

  List<Ref<JournalLine>> Task_List;
  List<Ref<Label>> Seas;  // each above the first line of its tasks
  Ref<ToggleGroup> Lines;
  Ref<Object> Task_describe, Nothing;  // what is told of a task, or that there is none
  Ref<Object> Drawing;                 // on the sheet that few lines leave empty
  Ref<Label> Name, Way, OldNotes, NewestNote, Pay, DaysLeft;
  Ref<Skulls> Danger;  // of the fight that comes next
  Ref<Object> Fold;    // between old notes and the newest
  Ref<Image> Face;     // of whoever has asked for it
  Ref<Image> Seal;
  Ref<ScrollView> Notes;
  Ref<Object> ShowOnChart, NoPlace;  // the way there, or a word that no place is known
  Ref<Toggle> Task_show_on_map;
};
