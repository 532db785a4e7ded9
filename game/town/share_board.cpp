#include <optional>
#include <string>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/part_in_shop_manager.h"
#include "game/ui/introductions.h"

namespace {

constexpr Color Usual{0.965f, 0.906f, 0.757f, 1}, Lacking{1, 0.541f, 0.439f, 1};

std::string Words(std::string_view key, int number) {
  return FillPlaceholder(V_Localization::GetTextLang(key), 0, Int32Extensions::ToStringWithThousands(number));
}

// "160 gold tomorrow"
std::string PaydayOf(int payment, int days) {
  if (payment == 0) return V_Localization::GetTextLang("share_rests");
  if (days > 1) return FillPlaceholder(Words("share_in_days", payment), 1, ToText(days));
  return Words(days == 0 ? "share_today" : "share_tomorrow", payment);
}

}  // namespace

// Beside the ship's state in a town: what a share in its trade costs and pays, and where the captain's own
// share is, and when that pays.
class ShareBoard : public Component {
 public:
  Ref<Object> Offer, Deed;
  Ref<Label> Price, Yield, City, Payday;

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  struct Sight {
    std::shared_ptr<NewEvent> town;
    GameLanguage language;
    bool isOffered = false, isRich = false;
    int missingRegard = 0;
    int payment = -1, days = -1;  // of the captain's own share

    bool operator==(const Sight&) const = default;
  };

  static Sight Look();
  void Tell() const;
  void TellTerms() const;

  std::optional<Sight> told;
};

static const ComponentClass<ShareBoard> registered("ShareBoard");

void ShareBoard::Fields(FieldList& f) {
  f.Content("Offer", &ShareBoard::Offer);
  f.Content("Deed", &ShareBoard::Deed);
  f.Content("Price", &ShareBoard::Price);
  f.Content("Yield", &ShareBoard::Yield);
  f.Content("City", &ShareBoard::City);
  f.Content("Payday", &ShareBoard::Payday);
}

ShareBoard::Sight ShareBoard::Look() {
  const PartInShopManager& shares = *PartInShopManager::Singleton;
  const SaveDataProfile& profile = *SavesManager::Profile();
  Sight sight{Events::Town_Event, V_Localization::Language(),
              shares.ShouldShowBuyButton() && Introductions::MayTell(Topic::Shares)};
  if (sight.isOffered) {
    sight.isRich = shares.IsEnoughMoney();
    sight.missingRegard = shares.MissingRegard();
  }
  if (!Events::InTown || profile.partInShopManager.ShopsList.empty()) return sight;
  const auto& own = profile.partInShopManager.ShopsList[0];
  sight.payment = own.ammountOfPayment;
  sight.days = static_cast<int>(profile.map.time + static_cast<float>(own.hoursTillPayment)) / 24;
  return sight;
}

void ShareBoard::OnLate() {
  Sight sight = Look();
  if (told != sight) {
    told = std::move(sight);
    Tell();
  }
  // A page may have hidden it until now.
  if (Offer->IsActiveInHierarchy()) Introductions::Meet(Topic::Shares);
}

void ShareBoard::Tell() const {
  Offer->SetActive(told->isOffered);
  Deed->SetActive(told->days >= 0);
  if (told->isOffered) TellTerms();
  if (told->days < 0) return;
  std::string town =
      V_Localization::GetTextLang(SavesManager::Profile()->partInShopManager.ShopsList[0].city);
  City->SetText(FillPlaceholder(V_Localization::GetTextLang("share_yours"), 0, town));
  Payday->SetText(PaydayOf(told->payment, told->days));
}

// A captain who has the gold, but not the regard, reads that instead of the price.
void ShareBoard::TellTerms() const {
  const PartInShopManager& shares = *PartInShopManager::Singleton;
  int stars = PartInShopManager::CurCityStars();
  bool isWelcome = told->missingRegard <= 0, lacksOnlyRegard = told->isRich && !isWelcome;
  Price->SetText(lacksOnlyRegard ? Words("share_regard", told->missingRegard)
                                 : Words("share_costs", shares.shopStarValue[stars]));
  Price->color = told->isRich && isWelcome ? Usual : Lacking;
  Yield->SetText(Words("share_pays", shares.shopStarPayment[stars]));
}
