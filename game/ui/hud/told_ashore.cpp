/*
 * Follows the storyteller who is heard and changes the board only while it is invisible: the old
 * words fade out, the new ones are put in, and they fade in. Silence is handled as an empty text,
 * which takes the board away after the same fade.
 */
#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/islands/storyteller.h"

// What somebody tells the captain on a walk, as long as he hears it.
class ToldAshore : public Component {
 public:
  Ref<Object> TellersBoard;
  Ref<Label> TellersName, TellersWords;

  static void Fields(FieldList& f) {
    f.Content("TellersBoard", &ToldAshore::TellersBoard);
    f.Content("TellersName", &ToldAshore::TellersName);
    f.Content("TellersWords", &ToldAshore::TellersWords);
  }

  void OnLate() override {
    constexpr float perSecond = 5;
    CanvasGroup& look = *TellersBoard->Get<CanvasGroup>();
    const std::string& words = Storyteller::heard ? Storyteller::heard->Words() : silence;
    if (words != shown) look.alpha -= perSecond * Time::Frame();
    if (look.alpha <= 0 && words != shown) Show(words);
    // Compared anew, because Show may just have made them equal. Either fade takes 0.2 seconds,
    // and if the old words return half way, they brighten from there.
    if (words == shown) look.alpha = std::min(look.alpha + perSecond * Time::Frame(), 1.0f);
    TellersBoard->SetActive(!shown.empty());
  }

 private:
  void Show(const std::string& words) {
    shown = words;
    // This must come before the titles: in silence heard is null, and the labels keep their old
    // text.
    if (shown.empty()) return;
    V_Localization::ChangeLocaHolder(*TellersName, Storyteller::heard->title);
    V_Localization::ChangeLocaHolder(*TellersWords, shown);
  }

  const std::string silence;
  std::string shown;  // the key of its text
};

static const ComponentClass<ToldAshore> registered("ToldAshore");
