/*
 * Turns rows of help content into panels on a page. SetData copies a HelpPanel for each row, in
 * order, with separators where the row asks for them, and Show fills that copy. The row itself
 * picks the picture by language and the text key by input device. Show asks for them once, so a
 * later change of either does not make this code pick again.
 */
#include "game/ui/help_content.h"

#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"

static const ComponentClass<HelpContentData> registeredData("HelpContentData");
static const ComponentClass<HelpPanel, UiPart> registeredPanel("HelpPanel");
static const ComponentClass<HelpContentMobile, UiPart> registeredPage("HelpContentMobile");

// Between a picture and its text.
static constexpr float HelpPanelSpacing = 10;

void HelpContentData::HelpContentDataRow::Fields(FieldList& f) {
  using Row = HelpContentDataRow;
  f.Content("defaultImageSprite", &Row::defaultImageSprite).Optional();
  f.Content("ruImageSprite", &Row::ruImageSprite).Optional();
  f.Content("textLocId", &Row::textLocId);
  f.Content("padTextLocId", &Row::padTextLocId);
  f.Content("imageSize", &Row::imageSize);
  f.Content("hasPlate", &Row::hasPlate);
  f.Content("isHorizontal", &Row::isHorizontal);
  f.Content("showTopSeparator", &Row::showTopSeparator);
  f.Content("showBottomSeparator", &Row::showBottomSeparator);
}

Asset<Sprite> HelpContentData::HelpContentDataRow::ImageSprite() const {
  bool isRussian = V_Localization::Language() == GameLanguage::Russian;
  // Russian without a picture of its own falls back to the default, which may be empty as well.
  return isRussian && ruImageSprite ? ruImageSprite : defaultImageSprite;
}

// Gives a localization key, not the words. The reference points into the row and must not outlive
// it.
const std::string& HelpContentData::HelpContentDataRow::Text() const {
  return Input::LastDevice() == InputDevice::Pad && !padTextLocId.empty() ? padTextLocId : textLocId;
}

void HelpContentData::Fields(FieldList& f) {
  f.Content("title", &HelpContentData::title);
  f.Content("dataRows", &HelpContentData::dataRows);
}

void HelpPanel::Fields(FieldList& f) {
  f.Content("image", &HelpPanel::image);
  f.Content("imageLE", &HelpPanel::imageLE);
  f.Content("text", &HelpPanel::text);
}

// Expects a fresh copy: the plate's image is only switched off here, never on again, and each call
// adds a layout group.
void HelpPanel::Show(const HelpContentData::HelpContentDataRow& row) {
  image->SetSprite(row.ImageSprite());
  imageLE->Owner().SetActive(static_cast<bool>(row.ImageSprite()));
  imageLE->SetMin(row.imageSize);
  imageLE->SetPreferred(row.imageSize);
  if (!row.hasPlate) {
    // Only the plate's Image is disabled. Its object stays active, for it carries the
    // LayoutElement that holds the size of the picture.
    imageLE->Get<Image>()->SetEnabled(false);
    image->Rectangle().Fill();
    image->color = {1, 1, 1, 1};
  }

  text->Owner().SetActive(!row.Text().empty());
  V_Localization::ChangeLocaHolder(*text, row.Text());
  // Changes a copy of the format, so that the rest of it is kept.
  TextFormat format = text->Format();
  format.horizontal = row.isHorizontal ? HorizontalAlign::Left : HorizontalAlign::Center;
  text->SetFormat(format);

  LineOptions options{.spacing = HelpPanelSpacing, .controlWidth = true, .controlHeight = true};
  options.align = row.isHorizontal ? Vec2{0, 0.5f} : Vec2{0.5f, 0.5f};
  if (row.isHorizontal)
    Owner().Add<HorizontalGroup>()->SetOptions(options);
  else
    Owner().Add<VerticalGroup>()->SetOptions(options);
}

void HelpContentMobile::Fields(FieldList& f) {
  f.Content("helpPanelTemplate", &HelpContentMobile::helpPanelTemplate);
  f.Content("helpPanelSeparatorTemplate", &HelpContentMobile::helpPanelSeparatorTemplate);
}

// Adds to what the page already holds and clears nothing, so a second call would show both sets of
// rows. A row with a bottom separator before one with a top separator gives two in a row.
void HelpContentMobile::SetData(const HelpContentData& data) {
  for (const HelpContentData::HelpContentDataRow& row : data.dataRows) {
    if (row.showTopSeparator) World::Copy(*helpPanelSeparatorTemplate, Owner());
    World::Copy(*helpPanelTemplate, Owner())->Get<HelpPanel>()->Show(row);
    if (row.showBottomSeparator) World::Copy(*helpPanelSeparatorTemplate, Owner());
  }
}
