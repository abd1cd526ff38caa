#pragma once

// The lower floors ask the screens through interfaces of their own. Each of these puts the screens behind some.
namespace tarnhold::ui {

void answerApp();          // AppHost
void answerFramework();    // UIHost
void answerUserData();     // UserDataHost, RuntimeDataHost
void answerMatchFlow();    // MatchScreens
void answerBattleInput();  // BattleHud

}  // namespace tarnhold::ui
