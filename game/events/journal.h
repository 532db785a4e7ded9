#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "game/ships/fighting_style.h"

class HelpContentData;
struct NewEvent;

// The captain's book: his tasks, the legends that he has heard, where goods are, what the factions think of
// him, and what he has done. Each is a page of its own, and one of them is open.
class Journal : public Component {
 public:
  static inline Ref<Journal> singletone;
  // The captain's style of fighting is read by these names too.
  static inline int &hawk = captainsStyle.hawk, &ram = captainsStyle.ram, &spider = captainsStyle.spider;
  static inline int &snake = captainsStyle.snake, &rabbit = captainsStyle.rabbit;

  Ref<Object> Task, Legend, Goods, Status, Statistic;
  Ref<HelpContentData> HelpData;

  // After each fight, and whenever the book opens.
  void Recalc_Reputation();
  void OpenPage(int page);  // from 0 on, in the order above
  // Before it opens: at his tasks or legends, when only these have something new.
  void TurnToNews() const;
  // The closed journal, at this one of his tasks.
  void OpenTask(const std::shared_ptr<NewEvent>& quest);
  void Close_Journal();
  // The player touches a reward on the page of a story: where he may choose, the first touch picks it.
  void Choose_Btn_Act(int loca);

  // ---- the way to a place (journal_places.cpp). Each gives the sign that shines there on the chart, or at
  // the passage to its sea; none when nobody knows the place.

  // Where this script wants the captain to go next.
  static Ref<Object> FindHighLightComponent(const NewEvent& eve);
  static Ref<Object> FindHarbour(const NewEvent& harbour);
  // From the present sea to another one.
  static Ref<Object> FindMapExitLocation(int mapNumber);
  // Closes the journal, opens the chart there and lets it shine; it waits while no chart can be opened.
  void ActivateHighlightComponentOnMap(Ref<Object> highlight);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }

 private:
  Routine AwaitChart(Ref<Object> highlight);
  Routine Shine(Ref<Object> highlight);

  RoutineHandle wayToChart;
};
