/*
 * Supplies the field system's EnumNames template with a table for Command, so that content can
 * name a command by a word instead of by its number. It holds data only and runs nothing. A source
 * that handles a Command as a field has to include this header first: a full specialisation must
 * be declared before the first use that would instantiate the general template, or the program is
 * ill-formed.
 */
#pragma once

#include "engine/scene/fields.h"
#include "game/control/commands.h"

// How content calls the commands.
template <>
struct EnumNames<Command> {
  using enum Command;
  // Each pair carries its own enumerator, so the order here does not decide which word belongs to
  // which command, unlike the table of rules in commands.cpp, which is indexed by the enumerator's
  // value. The words are data: changing one leaves the code compiling while content that still
  // uses the old word no longer matches. A new enumerator needs its pair added by hand, since
  // nothing here checks that the list is complete.
  static constexpr std::pair<const char*, Command> values[] = {{"MoreSail", MoreSail},
                                                               {"LessSail", LessSail},
                                                               {"NextSail", NextSail},
                                                               {"RudderLeft", RudderLeft},
                                                               {"RudderRight", RudderRight},
                                                               {"Fire", Fire},
                                                               {"NextAmmunition", NextAmmunition},
                                                               {"GunsUp", GunsUp},
                                                               {"GunsDown", GunsDown},
                                                               {"Journal", Journal},
                                                               {"Map", Map},
                                                               {"Spyglass", Spyglass},
                                                               {"LookUp", LookUp},
                                                               {"LookDown", LookDown},
                                                               {"LookLeft", LookLeft},
                                                               {"LookRight", LookRight},
                                                               {"Artefact1", Artefact1},
                                                               {"Artefact2", Artefact2},
                                                               {"Artefact3", Artefact3},
                                                               {"Artefact4", Artefact4},
                                                               {"HideHud", HideHud},
                                                               {"Pause", Pause},
                                                               {"FreeCamera", FreeCamera},
                                                               {"Drink", Drink},
                                                               {"StepAhead", StepAhead},
                                                               {"StepBack", StepBack},
                                                               {"StepLeft", StepLeft},
                                                               {"StepRight", StepRight},
                                                               {"Strike", Strike},
                                                               {"StrikeOnDeck", StrikeOnDeck},
                                                               {"CallGuns", CallGuns},
                                                               {"Block", Block},
                                                               {"BlockToo", BlockToo},
                                                               {"Aim", Aim},
                                                               {"LandMap", LandMap}};
};
