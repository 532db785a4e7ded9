#pragma once

// What an artefact does: the number of its goods.
enum class ArtefactKind {
  None,
  Shield,
  Repair,
  FastReload,
  Octopus,
  Meteor,
  Lightning,
  Speed,
  Mortar,
  MultiBarrel,
  Flamethrower,
  Magnet,
  Mine,
  Rotor,
  Freeze,
  Poison,
  Kraken,
};
