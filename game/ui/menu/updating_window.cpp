#include "engine/app/application.h"
#include "engine/scene/fields.h"
#include "game/core/now.h"
#include "game/services/vandrelok_properties.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/menu/store_page.h"
#include "game/ui/v_message.h"

// Tells over the chart that there is a newer build, which the server wants everybody to have. Whoever answers
// "Later" plays on with the one that he has, and is asked again when he starts the game the next time.
class UpdatingWindow : public Component {
 public:
  static void Fields(FieldList& f) { f.Game("hasAsked", &UpdatingWindow::hasAsked); }

  void OnLate() override {
    if (hasAsked || !VandrelokProperties::needUpdating || !MayAsk()) return;
    hasAsked = true;
    V_Message::ShowMessage("update_question", "update_get", "update_later", {this, &Update})
        .Entitle("update_title");
  }

 private:
  static bool MayAsk() {
    return Now::Map() && Now::Settled() && Now::Clear() && !Now::Unsaved() && !Now::Result() &&
           !Now::BackMobile() && !GUIWindowsController::IsAnyOpen();
  }

  static void Update() {
    if (OpenStorePage())
      Application::Close();
    else
      V_Message::ShowMessage("update_elsewhere", "ok");
  }

  bool hasAsked = false;
};

static const ComponentClass<UpdatingWindow> registered("UpdatingWindow");
