// Tells of another game of ours, in the main menu. It is only there when the player's services.txt names that
// game's page, and he has not been on it yet.

#include "engine/app/application.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/services/services.h"

namespace {

constexpr const char* HasClicked = "CorvessaWishlistClick";

class CorvessaBanner : public Component {
 public:
  Ref<Object> banner;

  static void Fields(FieldList& f);
  void OnEnabled() override {
    banner->SetActive(!Services::Address("other-game").empty() && Preferences::GetInt(HasClicked) == 0);
  }

 private:
  void OnWishlistClick() {
    banner->SetActive(false);
    Preferences::SetInt(HasClicked, 1);
    Preferences::Save();
    Application::OpenAddress(Services::Address("other-game"));
  }
};

const ComponentClass<CorvessaBanner> registered("CorvessaBanner");

void CorvessaBanner::Fields(FieldList& f) {
  f.Content("banner", &CorvessaBanner::banner);
  f.Operation("OnWishlistClick", &CorvessaBanner::OnWishlistClick);
}

}  // namespace
