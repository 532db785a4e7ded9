#pragma once

#include "engine/scene/object.h"
#include "game/ui/hud/key_hint.h"

// A line of the settings for one command.
class CommandLine : public Component {
 public:
  Command command = Command::Fire;

  static void Fields(FieldList& f);
};

// On a line of the settings too: a key that the player cannot choose. He may take it away, for a command.
class FixedKey : public KeyHint {
 protected:
  Binding Present() const override;
};

// A button on such a line. It shows what gives the command, and takes another key or pad button for it: the
// next one that is pressed.
class KeyChoice : public KeyHint {
 public:
  bool isPad = false;
  bool isOther = false;  // the second of the command's keys

  void Listen();

  static void Fields(FieldList& f);
  void OnCreated() override { command = Owner().GetAbove<CommandLine>()->command; }

 protected:
  Binding Present() const override;

 private:
  // Among the settings' keys, or in their gamepadMap.
  int Place() const;
};
