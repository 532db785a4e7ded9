#pragma once

#include <string_view>

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class GoodsLines;
class Image;
class Label;
class SmallItemImageSetup;
struct GoodsLine;
struct Tovar;

// What one good is: its picture and name, what it is for, and its numbers. Whatever describes goods holds one
// of these.
class GoodsDescription : public UiPart {
 public:
  void Show(const Tovar& goods) const;
  // With other numbers than its own.
  void Show(const Tovar& goods, const List<GoodsLine>& numbers) const;
  // In their place, by the keys of its title and words.
  void Tell(std::string_view title, std::string_view words) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> Picture;
  Ref<SmallItemImageSetup> Mark;
  Ref<Label> Title, Words;
  Ref<GoodsLines> Numbers;
};
