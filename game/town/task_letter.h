#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"

class Image;
class Label;
struct Sprite;
struct TownTask;

// A task of a town: a sealed letter with the face of whoever has written it. What cannot be had now says why,
// and is faded.
class TaskLetter : public UiPart {
 public:
  // The picture is his face, or the seal once more; there may be none.
  void Show(const TownTask& task, Asset<Sprite> seal, Asset<Sprite> picture);

  static void Fields(FieldList& f);

 private:
  Ref<Object> Writer;
  Ref<Label> TaskTitle, Words;
  Ref<Image> Sheet, Face, Seal, Mark;
  Color fresh, old;            // of the sheet
  Color fair, lacking, plain;  // of the words: it can be had, something is lacking, all others
  Asset<Sprite> taken, resting, locked, done;  // the mark on the seal
};
