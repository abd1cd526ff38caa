/*
 * Fills the pages that introduce a match. Pages with two cards take their members from a start
 * packet or from the match client's create info, find out whether both chose the same hero, and
 * hand each member to a card. Banner pages read the raid, or the chapter and stage, from the match
 * room, and their animation events pass control on to UIMatchStart and UISearchOpponent. Each
 * Setup runs the base Setup first.
 */
#include "ui/modes/rooms/MatchStartPages.h"

#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "net/api/HttpClient.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/search/MatchStartBase.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/MatchStart_UserItem.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

// The client id, not the position in the packet, tells which member is the player; anyone else
// goes to the other card.
void MatchStart_Pair::Setup(const Shared<TcpMapPacket>& match_start) {
    MatchStartBase::Setup(match_start);
    const Members members = match_start->getRecords<MatchStartMember>("array_member");
    if (members.size() < 2) return;
    isMirrorMatch = CheckMirrorMatch(members);
    for (const auto& member : members) {
        member->user_data->user_grade = member->user_grade;
        // Only the player's card is told of a mirror match, so only its hero can speak the mirror
        // greeting.
        if (member->client_id == HttpClient::instance()->client_id())
            player->SetupUserItem(member, isMirrorMatch, true);
        else
            otherCard()->SetupUserItem(member, false, false);
    }
}

// An empty deck or a random hero counts as 0, which never matches: two random picks are no mirror
// match, while 1002 against 1002 is one.
bool MatchStart_Pair::CheckMirrorMatch(const Members& members) {
    const auto chosenHero = [](const MatchStartMember& member) {
        return member.array_deck.empty() || member.user_data->random_hero ? 0 : member.array_deck.front()->ref_id;
    };
    return members.size() >= 2 && chosenHero(*members[0]) != 0 && chosenHero(*members[0]) == chosenHero(*members[1]);
}

void MatchStart_Pair::showMembers(Ref<MatchClient> match_client, int player_member_id, int other_member_id) {
    const LogicMatchRoomCreateInfo& info = match_client->getCreateInfo();
    const auto own = info.getMatchStartMember(player_member_id), other = info.getMatchStartMember(other_member_id);
    isMirrorMatch = CheckMirrorMatch({own, other});
    player->SetupUserItem(own, isMirrorMatch, true);
    otherCard()->SetupUserItem(other, false, false);
}

// The first brain of each team stands for it, so both teams need at least one; at(0) throws
// otherwise.
void MatchStart_1v1::Setup(Ref<MatchClient> match_client) {
    MatchStartBase::Setup(match_client);
    const auto leaderOf = [&](int team) {
        return match_client->getLogicMatchRoom()->getTeam(team).getBrainList().at(0)->getMemberID();
    };
    showMembers(match_client, leaderOf(match_client->getPlayerTeamType()),
                leaderOf(match_client->getOpponentTeamType()));
}

void MatchStart_Coop::Setup(Ref<MatchClient> match_client) {
    MatchStartBase::Setup(match_client);
    const auto& side = match_client->getLogicMatchRoom()->getTeam(match_client->getPlayerTeamType()).getBrainList();
    int own = side.at(0)->getMemberID(), partner = own;
    // Sorts the side by client id: with brains of clients 7 and 9 and the own client being 9, the
    // first gives the partner and the second the player.
    for (const auto& brain : side)
        (brain->getClientID() == match_client->getCreateInfo().getClientID() ? own : partner) = brain->getMemberID();
    showMembers(match_client, own, partner);
}

void MatchStart_Banner::OnAnimEventShowField() {
    UIMatchStart::instance()->OnAnimEventShowField();
}

void MatchStart_Banner::OnAnimEventHideSearchOpponent() {
    UISearchOpponent::instance()->Hide();
}

void MatchStart_Banner::OnAnimEventThisHide() {
    UIMatchStart::instance()->OnAnimationEnd();
}

void MatchStart_GuildHunting::Setup(Ref<MatchClient> match_client) {
    MatchStartBase::Setup(match_client);
    // The cast to a reference throws std::bad_cast if the match was not created as a guild hunt.
    const int slot_id =
        dynamic_cast<const LogicMatchRoomCreateInfo_GuildHunting&>(match_client->getCreateInfo()).raid_slot_id;
    const GuildRaidSetup& raid = match_client->getLogicMatchRoom<LogicMatchRoom_GuildHunting>()->getRaid();
    setSprite(icon_boss, RefActor::GetActor(raid.boss_id)->icon);

    const auto goal = static_cast<float>(raid.CurrentSequence->raid_point_goal);
    sld_clear_ratio->setRange(0, goal);
    sld_clear_ratio->set(static_cast<float>(GuildHuntingSystem::GetRaidPoint(*raid.CurrentSequence, slot_id)));
    // 500 points of a goal of 2000 read as 25%; a goal of 0 gives 0 instead of a division by zero.
    txt_clear_ratio->text = formatText("{0:N0}%", goal > 0 ? sld_clear_ratio->get() * 100 / goal : 0);
    txt_stage_title->text =
        StringManager::GetMatchMapName(RefDataManager::GetRefData<RefGuildMatchRaidMap>(slot_id)->map_id);
    txt_round_sequence->text = uiText("GUILD_HUNT_AREA_COUNT", raid.CurrentSequence->GetKey());
}

void MatchStart_SingleMode::Setup(Ref<MatchClient> match_client) {
    MatchStartBase::Setup(match_client);
    const auto room = match_client->getLogicMatchRoom<LogicMatchRoom_SingleMode>();
    // Chapter 2 and stage 5 give "2 - 5", which is then put into the title text.
    txt_chapter_stage->text =
        uiText("TRIAL_CHAPTER_TITLE", formatText("{0} - {1}", room->chapter_id(), room->stage_id()));
}

}  // namespace tarnhold
