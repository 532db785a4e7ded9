#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;
class Template;
struct Tovar;

enum class ShipParameters {
  Speed,
  Maneur,
  ParusOpening,
  TrumExtension,
  ReloadSpeed,
  Distance,
  CanonsShootCount,
  ShootZoneWide,
  Precision,
  ShootZonePrecisTime,
  AbordReload,
  AbordDamage,
  DefPars,
  DefTeam,
  DefCase,
  ParuHP,
  TeamHP,
  CaseHP,
  RepairPars,
  RepairCase,
  TeamMAX,
  ArtefMagicMax,
};

// One of the ship's numbers: its name, what the bare ship has of it, and what the outfit adds.
class InfoShipParameter : public Component {
 public:
  ShipParameters ShipParameter = ShipParameters::Speed;
  Ref<Label> TitleText, ValueText, DeltaText;
  Ref<Object> Mark;

  void ShowValue(std::string_view title, std::string_view value, std::string_view unit);
  void ShowDelta(std::string_view delta, std::string_view unit, Color color);

  static void Fields(FieldList& f);

 private:
  // The unit stands where the row ends; only a percent sign stands behind both.
  void Write() const;

  std::string value, valueUnit, delta, deltaUnit;
};

// The panel with a row for each of the ship's numbers. It can be pushed aside, where it has a button for
// that.
class InfoShipParamsMobile : public Component {
 public:
  static constexpr int RowCount = static_cast<int>(ShipParameters::ArtefMagicMax) + 1;
  // The old value of a row that has not been shown yet.
  static constexpr float NeverShown = -1000;
  // A ball flies so far by itself, whatever the guns add.
  static constexpr int RangeOfBall = 10;

  Ref<Object> parametersPanel;
  Asset<Template> parameterTemplate;
  Ref<Object> expandView, hideButton, hideArrowRt;
  Color neutral, better, worse;

  // What the ship is worth without her outfit. None: empty rows.
  void FillShipParameters(const Tovar* shipTovar);
  // What this one is worth, and by how much that is more or less than another one.
  void Compare(const Tovar& ship, const Tovar& other);
  // Whether the value has become better or worse. It is forgotten when the panel closes.
  void SetParameterChange(ShipParameters parameter, float oldValue, float newValue, bool newValueBetter);
  // What the outfit adds to the bare ship.
  void SetParameterDelta(ShipParameters parameter, int delta, bool positiveDeltaBetter,
                         std::string_view extraText, float deltaCoef);
  void SetParameterDelta(ShipParameters parameter, std::string_view delta, std::optional<bool> isPositive);
  // These are what the screen beside it speaks of.
  void MarkOnly(std::initializer_list<ShipParameters> marked);
  void ShowOnly(std::initializer_list<ShipParameters> wanted);
  void ChangeState(bool expand);
  void OnHideButtonClick();

  static void Fields(FieldList& f);
  void OnDisabled() override;

 private:
  // The numbers are written before the panel is first seen.
  InfoShipParameter& RowOf(ShipParameters parameter);

  List<Ref<InfoShipParameter>> parameters;
};
