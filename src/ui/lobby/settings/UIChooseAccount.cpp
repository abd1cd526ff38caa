/*
 * Lets the player pick one of two accounts and hands the choice to a callback. The routine fills
 * in both names and levels, opens the window and waits frame by frame until it closes. A tap goes
 * through ask, whose yes stores the choice and closes the window, which ends that wait.
 */
#include "ui/lobby/settings/UIChooseAccount.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

Routine UIChooseAccount::Show(UserGameData other, UserGameData current, std::function<void(int choice)> callback) {
    if (isOpen()) co_return;
    background->SnapScreen();
    choose_result = 0;
    btn_old->interactable = btn_current->interactable = true;
    old_player_name->text = engine::literal(other.name);
    old_player_level->text = std::to_string(other.castle_level);
    current_player_name->text = engine::literal(current.name);
    current_player_level->text = std::to_string(current.castle_level);
    Show();

    while (isOpen()) co_await NextFrame{};
    if (choose_result != 0) callback(choose_result);
}

void UIChooseAccount::ask(Ref<Button> button, std::string_view question, int choice) {
    const auto release = [button] { button->interactable = true; };
    const auto choose = [=, this] {
        release();
        choose_result = choice;
        Hide();
    };
    // Stays off while its question is open. Both answers run release, so a no leaves the window
    // ready for another tap.
    button->interactable = false;
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("UI_OPTION_ACCOUNT_TITLE"), uiText(question), choose, release);
}

}  // namespace tarnhold
