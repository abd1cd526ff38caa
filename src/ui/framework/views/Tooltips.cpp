/*
 * Shows a text board with a pointer beside a target node. SetText builds the board on first use
 * and sizes it; ShowText then sets the target and places it, so the text must come first. While
 * shown, the board follows its target each late frame and closes once that is gone or inactive.
 * Each tooltip class has one shared instance, and CommomTooltipData borrows that of
 * UIActorTooltip.
 */
#include "ui/framework/views/Tooltips.h"

#include "engine/widgets/Text.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/base/UIOverlay.h"
#include "ui/framework/widgets/UITouchManager.h"

namespace tarnhold {
namespace {

constexpr float tooltip_gap = 12, pointer_inset = 22, title_room = 26;

template <class T>
Ref<T> theOnly() {
    static Ref<T> made;
    // One instance per type, made on first use and again if the earlier one is gone.
    if (!made) made = Node::make(std::string(engine::className<T>()))->template add<T>();
    return made;
}

}  // namespace

void UITooltip::onCreated() {
    // A tooltip that already has its target stays up.
    if (!tr_target) node()->setActive(false);
}

void UITooltip::makeBoard() {
    putOnTop(*node(), TopOrder::tooltips);
    _board = copyTemplate("tooltip", node());
    _pointer = _board->find("pointer");
    _title = _board->find("title")->get<Text>();
    _description = _board->find("description")->get<Text>();
}

void UITooltip::SetText(const std::string& title, const std::string& description) {
    if (!_board) makeBoard();
    _title->text = title;
    _description->text = description;
    const Ref<Node> words = _description->node();
    // The bottom inset of the words serves as the margin above and below. With a margin of 10, a
    // title and 40 of description, the board is 20 + 26 + 40 = 86 high.
    const float margin = words->offsetMin().y, head = title.empty() ? 0 : title_room;
    words->setOffsetMax({words->offsetMax().x, -margin - head});
    _board->setHeight(2 * margin + head + (description.empty() ? 0 : _description->preferredHeight()));
}

void UITooltip::ShowText(Ref<Node> target) {
    if (!target || !_board) return;
    tr_target = target;
    // ShowText clears this flag, which is why the Setup functions set theirs afterwards.
    pick_check = false;
    node()->setActive(true);
    place();
}

void UITooltip::OnClose() {
    tr_target = nullptr;
    node()->setActive(false);
}

void UITooltip::OnTouchEvent(int type) {
    // With the flag unset, the first down touch merely sets it and the second closes; with it set,
    // the first one closes.
    if (type == UITouchManager::down && std::exchange(pick_check, true)) OnClose();
}

void UITooltip::onLateFrame() {
    if (!tr_target || !tr_target->activeInScene()) return OnClose();
    place();
}

// Above the target where there is room, else below it.
void UITooltip::place() {
    const engine::Rect target = tr_target->worldRect();
    const Float2 size = _board->size();
    // Needs one gap to the target and one to the top edge: a board 100 high needs 124 free.
    const bool above = target.high.y + 2 * tooltip_gap + size.y <= engine::sceneTop().rect().high.y;
    const float y = above ? target.high.y + tooltip_gap + size.y / 2 : target.low.y - tooltip_gap - size.y / 2;
    _board->setWorldPosition({target.center().x, y, 0});
    keepOnScreen(*_board);
    // Worked out after keepOnScreen, which may have shifted the board, so the pointer still aims
    // at the target. It stays 22 from either side, so a board 200 wide lets it move 78 each way.
    // The board must be at least 44 wide, or the clamp's bounds would cross.
    const float reach = size.x / 2 - pointer_inset;
    _pointer->setPosition({std::clamp(target.center().x - _board->worldPosition().x, -reach, reach),
                           above ? -size.y / 2 : size.y / 2, 0});
    _pointer->setScale({1, above ? 1.0f : -1.0f, 1});
}

Ref<UIActorTooltip> UIActorTooltip::instance() {
    return theOnly<UIActorTooltip>();
}

void UIActorTooltip::Setup(int actor_id, Ref<Node> target, bool set_pick_check) {
    SetText(StringManager::GetName(actor_id), StringManager::GetDesc(actor_id));
    ShowText(target);
    pick_check = set_pick_check;
}

void UIActorTooltip::SetupSkill(int actor_id, Ref<Node> target, bool set_pick_check) {
    SetText(StringManager::GetSkillName(actor_id), StringManager::GetSkillDesc(actor_id));
    ShowText(target);
    pick_check = set_pick_check;
}

Ref<UISkillInfo> UISkillInfo::instance() {
    return theOnly<UISkillInfo>();
}

void UISkillInfo::showCard(int actor_id, Ref<Node> target) {
    SetText(StringManager::GetName(actor_id), StringManager::GetDesc(actor_id));
    ShowText(target);
    UITouchManager::AddObject(UITouchManager::down, node());
}

Shared<CommomTooltipData> CommomTooltipData::Make(std::string title, std::string desc) {
    const auto data = makeShared<CommomTooltipData>();
    data->title = std::move(title);
    data->desc = std::move(desc);
    return data;
}

void CommomTooltipData::OnOpenTooltip(Ref<Node> from_rect) {
    // The text changes even when the node is empty; in that case ShowText leaves the target and
    // visibility as they were.
    UIActorTooltip::instance()->SetText(title, desc);
    UIActorTooltip::instance()->ShowText(from_rect);
}

}  // namespace tarnhold
