/*
 * Shows the numbers of a ship as rows, each with a title, a value and a change beside it. The
 * panel makes its rows on first use through RowOf and finds them by their place in ShipParameters.
 * FillShipParameters writes the bare values from the goods table, and the two forms of
 * SetParameterDelta write the changes; a row keeps both parts and writes them anew whenever either
 * is set, because where the unit goes depends on both. Colours and marks are set apart from the
 * text and are undone when the panel is disabled.
 */
#include "game/outfit/info_ship_params_mobile.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/outfit/goods_numbers.h"

static const ComponentClass<InfoShipParameter> registeredRow("InfoShipParameter");
static const ComponentClass<InfoShipParamsMobile> registered("InfoShipParamsMobile");

namespace {

// With at most two places behind the point.
std::string Number(int number, float scale) {
  // Rounding to whole hundredths also clears the noise that a scale such as 1/10 brings in: 15
  // becomes 1.5.
  return TextFormatting::Decimal(ToText(std::round(static_cast<float>(number) * scale * 100) / 100));
}

}  // namespace

// ---- a row

void InfoShipParameter::Fields(FieldList& f) {
  f.Content("TitleText", &InfoShipParameter::TitleText);
  f.Content("ValueText", &InfoShipParameter::ValueText);
  f.Content("DeltaText", &InfoShipParameter::DeltaText);
  f.Content("Mark", &InfoShipParameter::Mark);
}

void InfoShipParameter::ShowValue(std::string_view title, std::string_view newValue, std::string_view unit) {
  TitleText->SetText(title);
  value = newValue;
  valueUnit = unit;
  Write();
}

void InfoShipParameter::ShowDelta(std::string_view newDelta, std::string_view unit, Color color) {
  delta = newDelta;
  deltaUnit = unit;
  DeltaText->color = color;
  Write();
}

void InfoShipParameter::Write() const {
  // With a change beside it, "12" and "+2 sec" share the one unit at the end, but "12%" and "+2%"
  // each have theirs. Without a change the value carries the unit itself.
  bool endsHere = delta.empty() || valueUnit == Culture::device.percent;
  // An empty value gets no unit, or a row without a ship would show a lone "sec".
  ValueText->SetText(value + (endsHere && !value.empty() ? valueUnit : ""));
  DeltaText->SetText(delta.empty() ? "" : delta + deltaUnit);
  DeltaText->Owner().SetActive(!delta.empty());
}

// ---- the panel

void InfoShipParamsMobile::Fields(FieldList& f) {
  f.Content("parametersPanel", &InfoShipParamsMobile::parametersPanel);
  f.Content("parameterTemplate", &InfoShipParamsMobile::parameterTemplate);
  f.Content("expandView", &InfoShipParamsMobile::expandView).Optional();
  f.Content("hideButton", &InfoShipParamsMobile::hideButton).Optional();
  f.Content("hideArrowRt", &InfoShipParamsMobile::hideArrowRt).Optional();
  f.Content("neutral", &InfoShipParamsMobile::neutral);
  f.Content("better", &InfoShipParamsMobile::better);
  f.Content("worse", &InfoShipParamsMobile::worse);
  f.Operation("OnHideButtonClick", &InfoShipParamsMobile::OnHideButtonClick);
}

// The number of a parameter is its index in the list, so the enum's order is also the order of the
// rows. RowCount is taken from ArtefMagicMax, which therefore has to stay last in the enum.
InfoShipParameter& InfoShipParamsMobile::RowOf(ShipParameters parameter) {
  // The loop starts at the rows that are already there: the first call makes all of them, later
  // calls make none.
  for (int row = parameters.Count(); row < RowCount; ++row) {
    parameters.push_back(World::Copy(*parameterTemplate, parametersPanel)->Get<InfoShipParameter>());
    parameters[row]->ShipParameter = static_cast<ShipParameters>(row);
  }
  return *parameters[static_cast<int>(parameter)];
}

void InfoShipParamsMobile::OnDisabled() {
  // An empty list matches no row, so every mark goes out. The texts and changes stay as they were.
  MarkOnly({});
  for (const Ref<InfoShipParameter>& row : parameters)
    if (row) row->ValueText->color = neutral;
}

void InfoShipParamsMobile::FillShipParameters(const Tovar* shipTovar) {
  for (const GoodsNumber& number : GoodsNumber::All()) {
    if (!number.row) continue;
    int bare = shipTovar ? number.value(*shipTovar) : 0;
    // The range of the ball is no part of the goods' own number, so a ship with _distance 0 shows
    // 10.
    if (*number.row == ShipParameters::Distance) bare += RangeOfBall;
    // Without a ship the value is empty, but title and unit are still handed over.
    RowOf(*number.row)
        .ShowValue(V_Localization::GetTextLang(number.name),
                   shipTovar ? Number(bare, 1 / static_cast<float>(number.parts)) : "", number.Unit());
  }
  // Boarding damage is a range made of two table entries, neither of which names a row, so it is
  // put together here.
  std::string blows =
      shipTovar ? ToText(shipTovar->_AbordDamage_min) + "-" + ToText(shipTovar->_AbordDamage_max) : "";
  RowOf(ShipParameters::AbordDamage).ShowValue(V_Localization::GetTextLang("_AbordDamage"), blows, "");
}

void InfoShipParamsMobile::Compare(const Tovar& ship, const Tovar& other) {
  FillShipParameters(&ship);
  // The differences come from the plain table values; the range of the ball would cancel out
  // anyway. Boarding damage has no row in the table and gets no change here.
  for (const GoodsNumber& number : GoodsNumber::All())
    if (number.row)
      SetParameterDelta(*number.row, number.value(ship) - number.value(other), number.moreIsBetter,
                        number.Unit(), 1 / static_cast<float>(number.parts));
}

void InfoShipParamsMobile::SetParameterChange(ShipParameters parameter, float oldValue, float newValue,
                                              bool newValueBetter) {
  // A row seen for the first time has nothing to be compared with and stays neutral, as does one
  // whose value is the same.
  bool isSame = oldValue == NeverShown || oldValue == newValue;
  bool isBetter = GoodsNumber::IsBetter(newValue, oldValue, newValueBetter);
  RowOf(parameter).ValueText->color = isSame ? neutral : isBetter ? better : worse;
}

void InfoShipParamsMobile::SetParameterDelta(ShipParameters parameter, int delta, bool positiveDeltaBetter,
                                             std::string_view extraText, float deltaCoef) {
  // No difference gives an empty text, which hides the label, so the colour chosen below doesn't
  // matter then. A negative number brings its own minus.
  std::string text = delta == 0 ? "" : (delta > 0 ? "+" : "") + Number(delta, deltaCoef);
  // For a reload time, where less is better, a change of -2 is compared with 0 and comes out as
  // better.
  bool isBetter = GoodsNumber::IsBetter(static_cast<float>(delta), 0, positiveDeltaBetter);
  RowOf(parameter).ShowDelta(text, extraText, isBetter ? better : worse);
}

void InfoShipParamsMobile::SetParameterDelta(ShipParameters parameter, std::string_view delta,
                                             std::optional<bool> isPositive) {
  // This text is taken as it is, without a unit. An empty isPositive means neither good nor bad.
  RowOf(parameter).ShowDelta(delta, "", !isPositive ? neutral : *isPositive ? better : worse);
}

void InfoShipParamsMobile::MarkOnly(std::initializer_list<ShipParameters> marked) {
  for (const Ref<InfoShipParameter>& row : parameters)
    if (row) row->Mark->SetActive(std::ranges::count(marked, row->ShipParameter) > 0);
}

void InfoShipParamsMobile::ShowOnly(std::initializer_list<ShipParameters> wanted) {
  // Only rows that exist are switched, so this has an effect only after something has called
  // RowOf, such as FillShipParameters.
  for (const Ref<InfoShipParameter>& row : parameters)
    row->Owner().SetActive(std::ranges::count(wanted, row->ShipParameter) > 0);
}

// The button goes along to the edge of the screen.
void InfoShipParamsMobile::ChangeState(bool expand) {
  // The view, the button and the arrow are optional fields, but all three are used here without a
  // check. Only a panel that has them may call this.
  expandView->SetActive(expand);
  float side = expand ? 0 : 1;
  UiRect& button = *UiRect::Of(*hideButton);
  button.SetAnchors({side, 0.5f}, {side, 0.5f});
  button.SetPivot({expand ? 0.5f : 1, 0.5f});
  // A negative width scale mirrors the arrow, so one picture serves both directions.
  hideArrowRt->SetLocalScale({expand ? -1.0f : 1.0f, 1, 1});
}

// The view's own active state is the only record of whether the panel is open.
void InfoShipParamsMobile::OnHideButtonClick() { ChangeState(!expandView->IsActive()); }
