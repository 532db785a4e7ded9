#pragma once

#include "engine/assets/asset.h"

class Object;
class Template;
struct Sprite;

// Reading files, making objects of them and sending models and pictures to the graphics card takes longer
// than a frame has. So whoever knows what will soon be seen says so here. What is seen all the same before it
// has arrived is waited for; only the interface leaves a picture out until it is there.
//
// The game goes the same way whether somebody asks or not, and whether there is a graphics card or not. Where
// there is none, nobody waits for a frame, and nothing is made ahead.
namespace Ahead {

// The thing is about to be copied: it is made in one of the next frames, one thing in each.
void Ask(const Asset<Template>& thing);
// All that this object and those below it show, and the templates that they will copy. Scenes do this for all
// that they hold.
void Ask(const Object& object);
// One of the interface: of those, nothing else is asked for before it is seen.
void Ask(const Asset<Sprite>& picture);

// Nobody sees the picture, and a frame may take longer: more arrives at once. The card compiles a shader when
// it first draws with it, so what is likely to be needed draws a little now.
inline bool isDark = false;
// Not even the interface leaves out what is not there yet: for a picture that is kept, and for the first one
// of a main scene.
inline bool isWaitedFor = false;
// A bit for each layer that is only seen after a black screen. Whoever brings such a thing onto the screen
// asks for it when that begins to grow dark.
inline int restingLayers = 0;

// Frees what lies on the card and was not seen in so many pictures, but for what lives in the scenes and
// doesn't rest. It comes back when it is shown. This is done by itself every minute; the next time that it is
// dark, the system gets the memory.
void LetGo(int pictures = 0);

// For the engine: at the start of a frame, before each picture and after it.
void Advance();
void Deliver();
void TidyUp();

}  // namespace Ahead
