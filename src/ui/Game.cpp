#include "ui/Game.h"

#include "app/root/MainControl.h"
#include "assets/RegisterTypes.h"
#include "engine/RegisterTypes.h"
#include "engine/scene/SceneLoader.h"
#include "ui/framework/RegisterTypes.h"
#include "ui/hosts/Hosts.h"

namespace tarnhold {

void registerAllTypes() {
    engine::registerTypes();
    assets::registerTypes();
    ui_framework::registerTypes();
    registerType<MainControl>();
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
    ui::answerApp();
    ui::answerFramework();
    ui::answerUserData();
    engine::loadScene("main");
}

}  // namespace tarnhold
