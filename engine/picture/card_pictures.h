#pragma once

#include "engine/assets/picture.h"
#include "engine/base/math.h"

class CardTexture;

// The pictures of content on the graphics card, for as long as they are seen; CardTexture::Of gives one at
// any time. They have smaller versions for the distance.
namespace CardPictures {

// The picture will soon be seen.
void Ask(const Asset<Texture>& texture);
// For the interface, which shows many at once: one is read now, the others are asked for. None while it is on
// its way.
const CardTexture* Find(const Asset<Texture>& texture);
// What is not empty of a part of it, as Silhouette has it. CardTexture::Of has given the picture.
const Rect& SeenOf(const Asset<Texture>& texture, const Rect& part);
// Frees those that no picture since this one has shown.
void LetGo(int unseenSince);

}  // namespace CardPictures
