/*
 * Fills a speech bubble in Setup, completes its visible text on a later frame, and shifts it
 * sideways while the lobby is shown.
 */
#include "ui/tutorial/director/UITooltipText.h"

#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"

namespace tarnhold {

void UITooltipText::Setup(const std::string& title, const std::string& tooltip_text) {
    txt_title->text = title;
    txt_inside_text->text = tooltip_text;
    if (img_base) img_base->node()->setAnchoredPosition({});
    _init = false;
}

void UITooltipText::onFrame() {
    // Runs once after each Setup, which clears the flag.
    if (!std::exchange(_init, true)) txt_view_text->text = txt_inside_text->text;
    if (UIMain::isShown() && img_base) alignBoard();
}

void UITooltipText::alignBoard() {
    const Ref<Node> bubble = img_base->node();
    const auto screen = UIMain::instance()->node()->worldCorners(), board = bubble->worldCorners();
    const float past_left = screen[0].x - board[0].x, past_right = board[2].x - screen[2].x;
    Float3 place = bubble->worldPosition();
    // The left edge goes first: a board 15 past it moves right by 15. Otherwise one 10 past the
    // right edge moves left by 10, and one inside stays.
    place.x += past_left > 0 ? past_left : -std::max(past_right, 0.0f);
    bubble->setWorldPosition(place);
    bubble->setAnchoredPosition({bubble->anchoredPosition().x, 0});
}

}  // namespace tarnhold
