/*
 * Shows developers the state of one bot as text, on two pages that OnBtnChangeShow swaps. One page
 * is rebuilt from the bot's deck, field status and commands, and ends with the lines of WriteLog.
 * The other shows the AI state and the lines of WriteNewLog, together and by tab. Writing just
 * stores lines; onFrame turns them into text when the match frame has moved on and a bot is being
 * watched.
 */
#include "ui/battle/debug/UIAIDebug.h"

#include "core/time/FrameTime.h"
#include "match/ai/commands/LogicAICommand.h"
#include "match/ai/graph/AIConst.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/status/LogicAIFieldStatus.h"
#include "refdata/battle/RefAiCardPick.h"
#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UIAIDebug::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
    RefreshShow();
    // One store for each tab. UpdateNewLog walks both lists by the same index, so arr_txt_log must
    // keep its size from here on.
    _arr_new_log.resize(arr_txt_log.size());
}

void UIAIDebug::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    // Drops the bot of the previous match, so watch has to be called again after this.
    _ai_brain = nullptr;
}

void UIAIDebug::RefreshShow() {
    tr_root_pre->setActive(_show_pre);
    tr_root_ai_data->setActive(!_show_pre);
}

void UIAIDebug::OnBtnChangeShow() {
    _show_pre = !_show_pre;
    RefreshShow();
}

void UIAIDebug::OnBtnChangeLog(int index) {
    showAll(arr_txt_log, false);
    // Throws if the index has no tab; by then all tabs are hidden.
    setShown(arr_txt_log.at(index), true);
}

void UIAIDebug::onFrame() {
    // The order matters: the room is asked for its frame only once there is a client, and the
    // frame is noted even while no bot is watched.
    if (!getMatchClient() || !takeRevision(_last_frame, getLogicMatchRoom()->getFrame()) || !_ai_brain) return;
    if (!_show_pre) return UpdateNewLog();
    UpdateBasic();
    UpdateField();
    UpdateTactic();
    txt_log->text = joined(_log);
}

void UIAIDebug::UpdateBasic() {
    const LogicMatchCardDeck& deck = _ai_brain->getCardDeck();
    std::string text = formatText("frame:{0}\nmana:{1} pop:{2}\n", _last_frame, _ai_brain->getMana().toInt(),
                                  deck.getPopulation().toFloat());
    if (const auto order = _ai_brain->getAIModule()->getCurrentBuildOrder())
        text +=
            formatText("build_order: time:{0} frame:{1} command:{2}\n", order->time, order->frame_time, order->command);
    if (const auto& hero = deck.getHero())
        text += formatText("{0}:{1}:{2}\n", StringManager::GetName(hero->getRefId()), hero->state(), hero->hp_ratio());
    for (const auto& card : deck.getCards()) {
        if (!card) continue;
        const std::string name = StringManager::GetName(card->getRefId());
        // A time lock is named before a mode lock; a card with neither shows its amount.
        text += card->isLock_Time()   ? formatText("{0}:unlocking:{1}\n", name, card->getUnlockRemainFrame())
                : card->isLock_Mode() ? formatText("{0}:mode unlocking:{1}\n", name, card->getModeLockCondition())
                                      : formatText("{0}:{1}\n", name, card->getAmountInDeck());
    }
    txt_basic->text = text;
}

void UIAIDebug::UpdateField() {
    const LogicAIFieldStatus& field = _ai_brain->getAIModule()->getAIFieldStatus();
    std::string text = formatText(
        "revision : {0}\nenemy_unit_in_field : {1}\nenemy_unit_total_score : {2}\nenemy_unit_cell_count: {3}\n",
        field.getRevision(), field.isEnemyUnitInField() ? "true" : "false", field.getEnemyUnitTotalScore(),
        static_cast<int>(field.getEnemyUnitCellList().size()));
    for (const auto* cell : field.getEnemyUnitCellList())
        text += formatText("cell:{0},{1} score:{2}\n", cell->getIndex().x, cell->getIndex().y, cell->getDangerScore());
    txt_field->text = text;
}

void UIAIDebug::UpdateTactic() {
    txt_tactic->text.clear();
    // Slots may be empty. For the others the class name comes from the object itself, not from the
    // declared type.
    for (const auto& slot : _ai_brain->getAIModule()->getCurArrAICommand())
        if (const LogicAICommand* const command = slot.get())
            txt_tactic->text += formatText("cur command {0}\n", classNameOf(typeid(*command)));
}

void UIAIDebug::UpdateNewLog() {
    std::string state;
    // The names are one string parted by ", ". A stage of 2 skips two names and takes the third; a
    // stage past the end leaves the state empty.
    for (const auto name : AIConst::AIState::names | std::views::split(std::string_view(", ")) |
                               std::views::drop(_ai_stage_value) | std::views::take(1))
        state.assign(name.begin(), name.end());
    txt_ai_state->text = formatText("AI State: {0}", state);
    txt_new_log->text = joined(_new_log);
    for (std::size_t i = 0; i < arr_txt_log.size(); ++i) arr_txt_log[i]->text = joined(_arr_new_log[i]);
}

void UIAIDebug::writeUnder(const std::string& key, const std::string& line) {
    constexpr std::size_t kept = 200;
    append(_new_log, kept, line);
    // Keys get tabs in the order they first appear, as the size is read before the insertion: the
    // first key gets 0, the next 1. Keys with the same hash share a tab.
    const std::size_t tab = _dic_log_index.try_emplace(hash31(key), _dic_log_index.size()).first->second;
    // Once the tabs run out, lines of further keys appear in the common log alone.
    if (tab < _arr_new_log.size()) append(_arr_new_log[tab], kept, line);
}

void UIAIDebug::append(Lines& lines, std::size_t kept, const std::string& line) {
    // Drops the oldest line first, which keeps a log from growing without end.
    if (lines.size() > kept) lines.pop_front();
    lines.push_back(line);
}

std::string UIAIDebug::joined(const Lines& lines) {
    std::string text;
    for (const std::string& line : lines) text += (text.empty() ? "" : "\n") + line;
    return text;
}

std::string UIAIDebug::stamped(const std::string& text) const {
    // Without a room the line is still written, under frame 0.
    const int frame = getLogicMatchRoom() ? getLogicMatchRoom()->getFrame() : 0;
    return formatText("{0}-0:{1:D2}:{2}", frame, frame / FrameTime::per_second % 60, text);
}

}  // namespace tarnhold
