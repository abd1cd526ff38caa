/*
 * Keeps a list of AI tactics on screen, one pooled row for each AddTactic call. Show and Hide both
 * empty it, so tactics added before Show are lost.
 */
#include "ui/modes/debug/UIAIRegisterTacticDebug.h"

#include "core/time/FrameTime.h"
#include "match/ai/tactics/LogicAITactic.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

void RegisterTacticDebug_Item::Setup(const LogicAITactic& tactic) {
    constexpr std::pair<int, const char*> names[]{
        {4, "막사 건설"}, {5, "카드 등록(이전)"}, {6, "티어 업글"}, {15, "성소 건설"}, {16, "카드 등록"}};
    _tactic = &tactic;
    // Stays as the label for a type number that the table doesn't hold.
    txt_name->text = "????????";
    for (const auto& [type, name] : names)
        if (type == static_cast<int>(tactic.getType())) txt_name->text = name;
}

void UIAIRegisterTacticDebug::InitSingleton() {
    UISingletonBattle::InitSingleton();
    node()->setActive(false);
    setShown(itemSource, false);
}

void UIAIRegisterTacticDebug::Show() {
    UIBase::Show();
    removeAll();
}

void UIAIRegisterTacticDebug::Hide() {
    UIBase::Hide();
    removeAll();
}

void UIAIRegisterTacticDebug::SetupTime(int frame) {
    // Frame -1 means that no time is set.
    txt_time->text = frame == -1 ? "-" : numberText(frame / FrameTime::per_second);
}

void UIAIRegisterTacticDebug::AddTactic(const LogicAITactic& tactic) {
    Items.add(itemSource, contentRoot)->Setup(tactic);
}

void UIAIRegisterTacticDebug::RemoveTactic(const LogicAITactic& tactic) {
    // Walks a copy of the list, because remove changes Items during the loop. Rows are matched by
    // address, and the tactic itself isn't read.
    for (const auto& row : std::vector(Items.begin(), Items.end()))
        if (row->aiTactic() == &tactic) Items.remove(row);
}

}  // namespace tarnhold
