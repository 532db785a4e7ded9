#pragma once

#include <optional>

#include "engine/assets/asset.h"
#include "engine/input/input.h"
#include "engine/scene/component.h"
#include "game/control/commands.h"
#include "game/loc/game_language.h"

class Image;
class InFront;
class Label;
struct Sprite;

// A small cap beside a button of the HUD. It names the key that the settings give to the button's command, or
// the pad's button once the pad is in the player's hands. Fingers need none.
class KeyHint : public Component {
 public:
  Command command = Command::Fire;
  Ref<InFront> opens;  // instead: the window to which the button leads
  int key = 0,
      padButton = -1;      // or what neither does; without a key, another button of the pad for the command
  Ref<Object> rival;       // while this is shown, the key belongs to it
  bool isCursors = false;  // the key presses whatever the cursor lies on, so it is shown only there
  bool isAnswers = false;  // it leads to one of several answers; the cursor's own takes that one
  bool presses = false;    // nobody else hears the key: the button below is pressed from here
  Ref<Object> Cap;
  Ref<Label> Letters;
  Ref<Image> Symbol;
  // Pads letter their buttons in different ways, so these show the place. Each points up.
  Asset<Sprite> buttons, cross, stick;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;
  // The player has just led the pad's button here himself.
  void CountAtOnce() { newUntil = 0; }

 protected:
  struct Binding {
    InputDevice device;
    int number;  // of the key or button; -1 when there is none
    GameLanguage language;

    bool operator==(const Binding&) const = default;
  };
  static constexpr int Awaited = -2;  // the player is about to choose it

  virtual Binding Present() const;

 private:
  bool IsCovered() const;
  bool IsOthersEscape(InputDevice device) const;
  bool IsOfferedAnew(InputDevice device) const;
  int NumberOfCommand(InputDevice device) const;
  int NumberFor(InputDevice device) const;
  bool IsNewOnPad() const;
  bool IsStillAnothers() const;
  bool IsAskedFor() const;
  bool IsUnderCursor() const;
  bool IsOfQuestion() const;
  void Show(const Binding& binding);

  std::optional<Binding> shown;
  double newUntil = 0;  // in real time
};
