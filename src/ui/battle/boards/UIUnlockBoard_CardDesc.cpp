/*
 * Shows the details of the card chosen on the unlock board, or an empty view when none is chosen.
 * Setup switches between the two views and fills in icon, name and level, and showStats builds one
 * pooled row for each stat.
 */
#include "ui/battle/boards/UIUnlockBoard_CardDesc.h"

#include "core/constants/Const.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/LocalText.h"
#include "ui/framework/Kit.h"
#include "ui/framework/views/CardStatBuilder.h"

namespace tarnhold {
namespace {

// A price comes as "mana:seconds", which nobody could read in that form.
std::string statInWords(const CardStat& stat) {
    if (stat.stat_type != CardStat::Stat_JoinBattle && stat.stat_type != CardStat::Stat_DeployBattle) return stat.value;
    // "50:20" gives mana 50 and 20 seconds, while "50:0" takes the text without a time. If there
    // is no colon, both parts hold the whole value, because npos + 1 wraps to 0.
    const std::size_t colon = stat.value.find(':');
    const std::string mana = stat.value.substr(0, colon), seconds = stat.value.substr(colon + 1);
    return uiText(seconds == "0" ? "UNLOCK_BOARD_PRICE" : "UNLOCK_BOARD_PRICE_AND_TIME", stat.name, mana, seconds);
}

}  // namespace

void UIUnlockBoard_CardDesc::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(stat_source, false);
}

void UIUnlockBoard_CardDesc::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    Setup(nullptr);
}

void UIUnlockBoard_CardDesc::Setup(const Shared<BattleCardItem>& card) {
    setShown(empty_root, !card);
    setShown(not_empty_root, static_cast<bool>(card));
    // The old rows stay under the hidden root until the next card replaces them.
    if (!card) return;
    const bool random = card->ref_data()->type == Const::ActorType_Random;
    card->GetIconSprite(into(icon));
    // A random card stands for a whole tier, so it is named by its tier and has neither level nor
    // stats.
    txt_name->text = random ? StringManager::GetItemName(card->ref_data()->tier) : card->name();
    if (txt_level) txt_level->text = random ? "" : levelText(card->level);
    // The list is emptied as the rows go back, so no returned row is still referenced when new
    // ones are added.
    for (const auto& row : std::exchange(stat_list, {})) SceneObjectCache::Delete(row->node());
    if (!random) showStats(*card);
}

void UIUnlockBoard_CardDesc::showStats(const BattleCardItem& card) {
    std::vector<CardStat> stats;
    CardStatBuilder::Build(card, stats);
    for (const CardStat& stat : stats) {
        const auto row = stat_list.emplace_back(SceneObjectCache::Make(stat_source, stat_root));
        row->txt_value->text = statInWords(stat);
        Icons::GetCardStat(stat.stat_type, into(row->img_icon));
    }
}

}  // namespace tarnhold
