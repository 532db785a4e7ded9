#pragma once

#include <string>
#include <string_view>

#include "engine/base/math.h"

// Small helpers without state that many screens and rules share.

class Object;
class Random;

namespace TextFormatting {

// A text of the tables as it is shown: "#" breaks the line, except where it begins the value of a colour tag.
std::string FormatGameText(std::string_view localizationText);
// What writers of stories put into braces stands out on parchment.
std::string InInk(const std::string& text);
// On parchment: below the text a line that warns, if there is anything to warn of.
std::string WithWarning(const std::string& text, const std::string& warning);
// "1.75" with the player's decimal mark.
std::string Decimal(const std::string& number);
// To one place behind that mark: "7.4", and "7" unless the zero is asked for.
std::string Tenths(float value, bool withZero);

}  // namespace TextFormatting

namespace Int32Extensions {

// "1 000 000", in every language.
std::string ToStringWithThousands(int i);

}  // namespace Int32Extensions

namespace RandomExtra {

// Both ends included.
float Range1To100Float(Random& subject);

}  // namespace RandomExtra

namespace PreferencesExtra {

// Kept as 1 or 0; any other number is false.
bool GetBool(const std::string& key, bool otherwise);
void SetBool(const std::string& key, bool value);

}  // namespace PreferencesExtra

namespace EventSystemExtensions {

// Whether the interface has this touch, counted in the order in which the fingers came down.
// Interface::IsAnyOver asks for all of them.
bool IsPointerOverSceneObjectCP(int pointerIndex);

}  // namespace EventSystemExtensions

namespace SceneObjectExtensions {

// What it covers along the world's x and y: its interface rectangle, else what it draws, else nothing.
Rect GetWorldRect(const Object& object);

}  // namespace SceneObjectExtensions

namespace RectTransformExtensions {

// Makes a branch of the interface a mere picture, which touches go through. Its controls look locked, unless
// `disableTransitions` keeps them as they are.
void MakeNonInteractable(Object& object, bool disableTransitions);

}  // namespace RectTransformExtensions
