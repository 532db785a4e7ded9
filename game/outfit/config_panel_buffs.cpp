// The badges of what totems have given the captain for a while, and of his double gold, which comes first.

#include "engine/base/date.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/store/purchaser.h"
#include "game/ui/ui1717.h"
#include "game/ui/v_message.h"

namespace {

constexpr int DoubleGoldPicture = 9;
constexpr float FreshBuff = 140;         // hours of the game
constexpr float DoubleGoldSpan = 86400;  // seconds

List<int> ActiveBuffs() {
  List<int> active;
  const List<int_z>& hours = ConfigPanel::Profile().totemBuffs;
  for (int buff = 0; buff < hours.Count(); ++buff)
    if (hours[buff] > 0) active.push_back(buff);
  return active;
}

}  // namespace

void ConfigPanel::ShowBuf(int badge, int picture, float left) const {
  TotBufsBtns[badge]->Owner().SetActive(true);
  TotBufsIcons[badge]->SetSprite(Explore::Singletone->TotPowIcons[picture]);
  TotBufsTimers[badge]->fill = left;
}

void ConfigPanel::RefreshBufs() {
  bufsStay = 5;
  for (const Ref<Button>& badge : TotBufsBtns) badge->Owner().SetActive(false);
  int badge = 0;
  if (Purchaser::IsMoneyBoosterActive())
    ShowBuf(badge++, DoubleGoldPicture, Purchaser::DoublePiastresTime() / DoubleGoldSpan);
  for (int buff : ActiveBuffs())
    if (badge < TotBufsBtns.Count())
      ShowBuf(badge++, buff, static_cast<float>(Profile().totemBuffs[buff].Get()) / FreshBuff);
}

void ConfigPanel::ClickBuf(int id) {
  bool hasDoubleGold = Purchaser::IsMoneyBoosterActive();
  List<int> active = ActiveBuffs();
  int buff = hasDoubleGold ? id - 1 : id;
  if (buff >= active.Count()) return;
  const TimeSpan left = buff < 0 ? TimeSpan::FromSeconds(Purchaser::DoublePiastresTime())
                                 : TimeSpan::FromHours(Profile().totemBuffs[active[buff]]);
  V_Message::ShowMessage(
      {buff < 0 ? "pBuyPremX2" : "Buf_" + ToText(active[buff]),
       FillPlaceholder(V_Localization::GetTextLang("gr_time_left"), 0, Ui1717::FormatLeft(left))},
      "ok");
}
