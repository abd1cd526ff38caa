#include "ui/Game.h"

#include "app/root/MainControl.h"
#include "assets/RegisterTypes.h"
#include "engine/RegisterTypes.h"
#include "engine/scene/SceneLoader.h"
#include "match/client/RegisterTypes.h"
#include "platform/StandInPanel.h"
#include "platform/StandIns.h"
#include "refdata/shop/RefShop.h"
#include "ui/framework/RegisterTypes.h"
#include "ui/hosts/Hosts.h"

namespace tarnhold {

void registerAllTypes() {
    engine::registerTypes();
    assets::registerTypes();
    ui_framework::registerTypes();
    match_client::registerTypes();
    registerType<MainControl, StandInPanel>();
    ui::registerSharedTypes();
    ui::registerStartupTypes();
    ui::registerLobbyTypes();
    ui::registerCollectionTypes();
    ui::registerBattleTypes();
    ui::registerModesTypes();
    ui::registerShopTypes();
    ui::registerGuildTypes();
    ui::registerLeagueTypes();
    ui::registerEventsTypes();
    ui::registerTutorialTypes();
}

void startGame() {
    registerAllTypes();
    installStandIns([](const std::string& product_id) {
        const auto product = RefPurchaseInfo::GetPurchaseInfo(product_id);
        // An unknown product gives nullopt and not a price of 0, so the two cases stay distinct
        // for whoever calls this.
        return product ? std::optional(product->price) : std::nullopt;
    });
    ui::answerApp();
    ui::answerFramework();
    ui::answerUserData();
    ui::answerMatchFlow();
    ui::answerBattleInput();
    engine::loadScene("main");
}

}  // namespace tarnhold
