#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class CanvasGroup;
class Image;
class JournalPage;
class ToggleGroup;
struct Sprite;

// The two sheets of the open journal. A finger that goes to the left, the wheel, or a key turns the page, and
// a leaf is seen going over.
class JournalSpread : public UiPart, public DragTarget, public WheelTarget {
 public:
  // The subject that is open, by its number.
  int Subject() const;
  void OpenSubject(int number) const;
  // To the left (1) or back to the right (-1).
  void TurnLeaf(int by);
  int TimesClosed() const { return timesClosed; }

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override { ++timesClosed; }
  bool StartsDrag(const Pointer& pointer) override;
  void OnDragBegin(const Pointer& pointer) override;
  void OnWheel(float notches) override;

 private:
  Ref<JournalPage> Page() const;
  void TurnPage(int by) const;
  // At the end of a subject, on to the next one, and behind the last one to the first.
  void LeafThrough(int by) const;
  // A key that turns a page is shown there.
  void ShowKeys() const;
  void Show(float nextTurned);
  void Rewrite() const;

  Asset<Sprite> leftSheet, rightSheet;
  Ref<Image> Leaf;
  Ref<CanvasGroup> Pages;  // its children are the subjects
  Ref<ToggleGroup> Bookmarks;
  Ref<Object> KeyBack, KeyOn;  // beside them
  bool hasJustOpened = false;  // by a key that may still be down
  int timesClosed = 0;
  int way = 1;
  float turned = 1;  // 1 when it lies flat again
};
