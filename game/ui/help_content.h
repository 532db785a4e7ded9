#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

class Image;
class Label;
class LayoutElement;
class Template;
struct Sprite;

// A page of help, as content writes it: rows of a picture and a text.
class HelpContentData : public Component {
 public:
  struct HelpContentDataRow {
    Asset<Sprite> defaultImageSprite, ruImageSprite;  // the second for Russian, if there is one
    std::string textLocId, padTextLocId;              // the second for whoever plays by pad, if there is one
    Vec2 imageSize{73, 73};
    bool hasPlate = true;      // the picture stands on one, as on its button
    bool isHorizontal = true;  // the text stands beside the picture, not below it
    bool showTopSeparator = false, showBottomSeparator = false;

    Asset<Sprite> ImageSprite() const;
    const std::string& Text() const;
    static void Fields(FieldList& f);
    bool operator==(const HelpContentDataRow&) const = default;
  };

  std::string title;
  List<HelpContentDataRow> dataRows;

  static void Fields(FieldList& f);
};

// One row as it is shown.
class HelpPanel : public UiPart {
 public:
  Ref<Image> image;
  Ref<LayoutElement> imageLE;  // what the picture stands on
  Ref<Label> text;

  static void Fields(FieldList& f);
  void Show(const HelpContentData::HelpContentDataRow& row);
};

// The page as it is shown.
class HelpContentMobile : public UiPart {
 public:
  Asset<Template> helpPanelTemplate, helpPanelSeparatorTemplate;

  static void Fields(FieldList& f);
  void SetData(const HelpContentData& data);
};
