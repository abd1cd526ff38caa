// The bots that take a place in a match.
#include "bots/Cards.h"
#include "bots/Levels.h"
#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/lobby/RefLeague.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {
namespace {

constexpr int earns_like_a_player = 2;

bool isCoopPlace(const AIPlace& place) {
    return place.match_type == GameConst::MatchType::co_op_pve ||
           place.match_type == GameConst::MatchType::guild_coop_pve;
}

// Such an opponent follows the script of its mode.
bool isScripted(const AIPlace& place) {
    using namespace GameConst::MatchType;
    const int type = place.match_type;
    return isCoopPlace(place) ? place.team == 1
                              : type == tutorial || type == challenge || type == single_mode || type == guild_raid;
}

// A partner's hand moves on only when it is played, so a bot gets nothing that has to wait for its moment.
bool canPlay(const GameServer& server, const AIPlace& place, const RefActor& card) {
    return bots::canPlay(card, server.find<RefAiCardPick>(card.id)) &&
           (!isCoopPlace(place) || card.type != Const::ActorType_Spell);
}

template <class T>
T drawOne(GameServer& server, const std::vector<T>& choices) {
    return choices.at(server.luck.Next(static_cast<int>(choices.size())));
}

}  // namespace

MatchStartMember GameServer::ai(const AIPlace& place) {
    MatchStartMember member;
    member.bot_id = place.bot_id;
    member.bot_difficulty = place.bot_difficulty;
    member.user_data = makeShared<BattleUserData>();
    member.user_data->castle_level = 1;
    Player* host = player(place.host_id);
    if (host && !isScripted(place)) {
        makeBot(member, place, *host);
        return member;
    }
    // It plays with what a new player has.
    std::map<int, int> levels;
    for (const int card : cardsOfLeague(1)) levels[card] = 1;
    _mode_decks.forOpponent(place.match_type, levels);
    deal(member, place.hero_ref_id != 0 ? place.hero_ref_id : SyncRows(_new_player).row("/user/game").integer("hero"),
         levels);
    return member;
}

// The like of the player: of the same league, with cards that have come as far.
void GameServer::makeBot(MatchStartMember& member, const AIPlace& place, Player& host) {
    member.user_data->name = drawOne(*this, _bots.playerNames());
    member.user_data->league_id = host.league();
    member.user_data->point = host.points();
    member.user_data->castle_level = host.game().integer("castle_level");
    member.player_icon = SyncRows(_new_player).row("/user/game").integer("player_icon");

    // In a training match the player has chosen what the opponent earns.
    const bool trains = place.match_type == GameConst::MatchType::training;
    if (!trains) member.bot_difficulty = earns_like_a_player;
    const bool arena = place.match_type == GameConst::MatchType::arena;
    int league = arena ? rows<RefLeague>().rbegin()->first : host.league();
    int levels_ahead = 0;
    // A bot's graphs expect its castle at the top, a partner's at the bottom.
    if (isCoopPlace(place)) {
        member.ai_config = _bots.configOf(_bots.profile("partner"));
    } else if (place.team == 1) {
        const bots::Profile& profile = trains ? _bots.profile("training") : _bots.profileOfLeague(host.league());
        member.ai_config = _bots.configOf(profile);
        levels_ahead = profile.levels_ahead;
        if (!arena) league = profile.cardsIn(league);
    }

    std::vector<int> heroes, players_levels;
    for (const auto& [id, owned] : host.rows.table("/user/card"))
        if (!isHero(static_cast<int>(id))) players_levels.push_back(owned.integer("level"));
    const bots::Levels reached(players_levels, levels_ahead);
    const int highest = toInt32(row<RefActorLevelConfig>(hash31("card_max_level")).value1);
    std::map<int, int> levels;
    for (const int id : cardsOfLeague(league)) {
        const RefActor& card = row<RefActor>(id);
        if (card.type == Const::ActorType_Hero) heroes.push_back(id);
        if (canPlay(*this, place, card)) levels[id] = reached.of(id, startLevelOf(id), highest);
    }
    if (arena) _mode_decks.forArenaBot(*this, member.user_data->castle_level, levels);
    if (isCoopPlace(place)) _mode_decks.forPartner(*this, member.user_data->castle_level, levels);
    deal(member, place.hero_ref_id != 0 ? place.hero_ref_id : drawOne(*this, heroes), levels);
}

}  // namespace tarnhold::server
