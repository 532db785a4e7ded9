#pragma once

#include <memory>

#include "engine/base/list.h"
#include "game/events/journal_page.h"

class Image;
class JournalLine;
class ScrollView;
class ToggleGroup;
struct NewEvent;

// The legends of which the captain has heard, with their pictures, and on the right what was told of one.
class JournalLegends : public JournalPage {
 public:
  // By its line.
  void LegendClick(int line);
  void ShowLegendOnMap();

  static void Fields(FieldList& f);

 protected:
  int Write(int first) override;

 private:
  List<std::shared_ptr<NewEvent>> legends;  // on this page
  std::weak_ptr<NewEvent> chosen;

  List<Ref<JournalLine>> Legend_List;
  Ref<ToggleGroup> Lines;
  Ref<Object> Told, Nothing;
  Ref<Label> Name, Legend_Describe;
  Ref<Image> Legend_Image;
  Ref<ScrollView> Story;
  Ref<Object> ShowOnChart;  // the way to where it goes on
};
