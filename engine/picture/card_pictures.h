#pragma once

#include "engine/assets/picture.h"
#include "engine/picture/outline.h"

class CardTexture;

// The pictures of content on the graphics card, for as long as they are seen; CardTexture::Of gives one at
// any time. They have smaller versions for the distance.
namespace CardPictures {

// The picture will soon be seen.
void Ask(const Asset<Texture>& texture);
// For the interface, which shows many at once: one is read now, the others are asked for. None while it is on
// its way.
const CardTexture* Find(const Asset<Texture>& texture);
// Of a part of a picture that CardTexture::Of has given.
const Outline& OutlineOf(const Asset<Texture>& texture, const Rect& part);
// Frees those that no picture since this one has shown.
void LetGo(int unseenSince);

}  // namespace CardPictures
