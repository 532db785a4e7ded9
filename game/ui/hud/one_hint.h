#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

// The captain on foot is told one thing at a time: none of these hints while something stands there in large
// letters or he bends over a chest, and else only the first one that is due. Whoever has one to show asks.
class OneHint : public Component {
 public:
  List<Ref<Object>> boards, hints;

  static void Fields(FieldList& f);
  void OnCreated() override { only = this; }

  static bool MayShow(const Ref<Object>& hint);
  // The same for what tells him why he cannot go on: it comes beside the large letters, for he may well stand
  // there until he has understood.
  static bool MayShowBesideBoards(const Ref<Object>& hint);

 private:
  static inline Ref<OneHint> only;
};
