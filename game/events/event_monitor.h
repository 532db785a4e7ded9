#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Label;
class Template;
class Toggle;
struct NewEvent;

// Lists all scripts with the steps at which they stand, and switches them on and off. It is for developers:
// in `drive`, "put Story/monitor 0 0 0" opens it.
class EventMonitor : public Component {
 public:
  Ref<Object> content;
  Asset<Template> itemTemplate;

  void UpdateItems();
  void OnDisableButton() { Owner().SetActive(false); }

  static void Fields(FieldList& f);
  void OnFirstRun() override { UpdateItems(); }
};

class EventMonitorItem : public Component {
 public:
  Ref<Label> id, step;
  Ref<Toggle> toggle;

  void Show(const NewEvent& eve) const;
  // The first script with this id, as it is loaded now.
  void OnToggleChange();

  static void Fields(FieldList& f);
};

// The panel's title, by which it is dragged about.
class EventMonitorDragCaption : public UiPart, public DragTarget {
 public:
  Ref<UiRect> rectTransform;

  static void Fields(FieldList& f);
  void OnDrag(const Pointer& pointer) override;
};
