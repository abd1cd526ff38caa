#include "ui/collection/runes/UIRunePreview.h"

#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "userdata/growth/HeroRuneSystem.h"

namespace tarnhold {

using namespace collection;

void UIRunePreview::Setup(const Shared<RuneState>& state) {
    Clear();
    _battle_rune = state;
    if (!state) return;
    for (const auto& rune : state->arr_equips()) {
        if (rune->RuneId() == 0) continue;
        const auto row = RefDataManager::GetRefData<RefRune>(rune->RuneId());
        rune_slots.at(row->type - 1)->Setup(row, rune->SetOptId(), false);
        if (!effect_equiop_slots.empty()) setShown(effect_equiop_slots.at(row->type - 1), true);
    }
    setShown(effect_set_option, !state->activeated_set_option().empty());
}

void UIRunePreview::Clear() {
    for (const auto& slot : rune_slots) slot->MakeEmpty();
    showAll(effect_equiop_slots, false);
    setShown(effect_set_option, false);
}

void UIRunePreview::OnBtnHelp() {
    showRuneHelp();
}

void UIRuneNotice::set_is_lock(bool locked) {
    _is_lock = locked;
    RefreshCommon();
}

void UIRuneNotice::RefreshCommon() {
    showCount(rt_notice, txt_count,
              _is_lock || HeroRuneSystem::IsContentLock() ? 0 : HeroRuneSystem::NewAlivalCount(target_rune_type));
}

void UIRuneNotice::onEnabled() {
    if (UserDataManager::is_instance_created() && userData().game_data()) RefreshCommon();
}

void UIRuneNotice::showCount(Ref<Node> mark, Ref<Text> number, int count) {
    setShown(mark, count > 0);
    setText(number, count > 1 ? numberText(count) : "");
}

}  // namespace tarnhold
