/*
 * Fills the slots that stand for one member of a match. Name, player icon and edge come from the
 * member of the log, the hero's skin and the counts from the recorded player, who may be missing.
 * The base does what the slots share; the derived ones add kill counts or a mana gauge, whose
 * parts are chosen by partsOf.
 */
#include "ui/league/statistics/UIUserSlots.h"

#include "engine/animation/Timeline.h"
#include "match/sim/log/MatchLog.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "net/wire/BattleRecords.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

// So many counts from a key on.
std::vector<int> countsFrom(const SummeryMap& counts, int first, int number) {
    std::vector<int> values;
    for (int key = first; key < first + number; ++key) values.push_back(counts.get(key));
    return values;
}

}  // namespace

void UIUserSlotBase::Setup(const BattleLogMember& member) {
    txt_user_name->text = member.name();
    league::showPlayer(img_player_icon, member.number("player_icon"));
    GetHeroIcon(league::row<RefActor>(member.number("hero")), 0, into(img_hero_icon));
    hero_edge->Setup(member.number("hero_edge"));
}

void UIUserSlotBase::Setup(const Shared<MatchLog_Player>& matchLog_player) {
    txt_user_name->text = league::literal(matchLog_player->user_data->name);
    showSkinOf(matchLog_player);
    // No log member is at hand here, so the edge is set to 0.
    hero_edge->Setup(0);
}

void UIUserSlotBase::Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player) {
    // Comes first, as it asks for the icon of skin 0, which the recorded skin then replaces.
    Setup(member);
    showSkinOf(matchLog_player);
}

void UIUserSlotBase::GetHeroIcon(const Row<RefActor>& ref_actor, int skin_id, SpriteCallback callback) {
    // The icon falls back in steps: skin, actor, random hero icon. Only heroes are looked up for
    // skins.
    const auto skin = ref_actor && league::isHero(*ref_actor)
                          ? SkinManager_Client::instance()->GetSkinInfo(ref_actor->id, skin_id)
                          : nullptr;
    IconData::GetSprite(skin ? skin->icon() : ref_actor ? ref_actor->icon : random_hero_icon, std::move(callback));
}

void UIUserSlotBase::showSkinOf(const Shared<MatchLog_Player>& player) {
    // The first card of the deck stands for the hero. Without one, the icon stays as it is.
    if (player && !player->deck_list.empty())
        GetHeroIcon(player->deck_list[0]->ref_data(), player->deck_list[0]->skin_id, into(img_hero_icon));
}

void UIUserSlot_KillCount::Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player) {
    UIUserSlotBase::Setup(member, matchLog_player);
    const auto line = [&](int key, const char* label) {
        // Kills and deaths are kept in unit_build_count under keys of their own; without a
        // recorded player they read 0.
        const int count = matchLog_player ? matchLog_player->summery->unit_build_count.get(key) : 0;
        return StringManager::format(numberText(count) + " " + uiText(label), {});
    };
    txt_kill_count->text = line(MatchLog_Summery::hero_kill_count, "STATISTICS_KILL_ENEMY_HERO");
    txt_death_count->text = line(MatchLog_Summery::hero_death_count, "STATISTICS_DEATH_MY_HERO");
    node()->setActive(true);
}

void ManaUserSlot::Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player,
                         int biggest_use_mana) {
    Setup(member, matchLog_player);
    const UIBattleStatistics_UsingMana::DivData spent{
        member.name(), partsOf(matchLog_player ? *matchLog_player->summery : MatchLog_Summery())};
    // The largest total must come from the same partsOf, or the share could pass 1. A total of 300
    // against 500 fills 0.6 of the length.
    const float share =
        biggest_use_mana == 0 ? 0 : static_cast<float>(spent.Total()) / static_cast<float>(biggest_use_mana);
    divgauge_my.Setup(spent, share * static_cast<float>(gaugeFullLength));
}

std::vector<int> UIUserSlot_UseMana::partsOf(const MatchLog_Summery& summary) const {
    // Keys 0 to 5, the first six minutes.
    return countsFrom(summary.mana_spent_timeline, 0, 6);
}

std::vector<int> UIUserSlot_PlaceOfUsingMana::partsOf(const MatchLog_Summery& summary) const {
    // Kinds 1 to 3, the same that the team layout asks of spendingOf.
    return countsFrom(summary.mana_spent_type, 1, 3);
}

}  // namespace tarnhold
