#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/component.h"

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

// The panel with a row for each of the ship's numbers will live here.
class InfoShipParamsMobile : public Component {
 public:
  static constexpr int RowCount = static_cast<int>(ShipParameters::ArtefMagicMax) + 1;
  // The old value of a row that has not been shown yet.
  static constexpr float NeverShown = -1000;

  // Whether the value has become better or worse.
  void SetParameterChange(ShipParameters, float /*oldValue*/, float /*newValue*/, bool /*newValueBetter*/) {}
  // What the outfit adds to the bare ship.
  void SetParameterDelta(ShipParameters, int /*delta*/, bool /*positiveDeltaBetter*/,
                         std::string_view /*extraText*/, float /*deltaCoef*/) {}
  void SetParameterDelta(ShipParameters, std::string_view /*delta*/, std::optional<bool> /*isPositive*/) {}
};
