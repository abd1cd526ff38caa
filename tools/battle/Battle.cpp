/*
 * Turns the options of a run into a Battle: two decks, a battlefield, a mode and whether a script
 * plays against the first side. battleOf draws or takes the decks, checks them, and then lets the
 * mode replace or extend them from the tables. modeOf adds a function that fills in the room's
 * create info later, when the room is made. addBot comes after battleOf, because it changes the
 * mode and deck that battleOf has set. Wishes that can't be met end in a UsageError.
 */
#include "battle/Battle.h"

#include "balance/BotMatch.h"
#include "balance/RandomDeck.h"
#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::battle {
namespace {

void checkDeck(const std::vector<int>& deck) {
    for (std::size_t i = 0; i < deck.size(); ++i) {
        const auto card = RefActor::GetActor(deck[i], false);
        if (!card || !card->isUnlockable()) throw UsageError("There is no card " + std::to_string(deck[i]) + ".");
        // The hero must stand at place 0 and nowhere else: a hero at place 2 gives true != false
        // and is refused, as is a plain card at place 0.
        if ((card->type == Const::ActorType_Hero) != (i == 0))
            throw UsageError("A deck is one hero and then cards; " + std::to_string(deck[i]) + " is out of place.");
    }
    if (deck.size() > 7) throw UsageError("A deck has a hero and at most six cards.");
}

int chooseMap(const Options& options) {
    std::vector<int> maps;
    for (const auto& [id, map] : allRows<RefMatchMap>()) {
        // A map that was asked for is taken whatever its kind; the filter below applies only to
        // the draw. With three maps left, seed 7 takes place 7 % 3 = 1, the second.
        if (id == options.map) return id;
        if (!map->isLargeMap() && map->castle_pos_3v3.empty()) maps.push_back(id);
    }
    if (options.map != 0) throw UsageError("There is no battlefield " + std::to_string(options.map) + ".");
    return maps.at(options.seed % maps.size());
}

Row<RefSingleMode> stageAt(int stage) {
    // Stages count from 1 in the order of the table. If none matches, at has become the number of
    // rows, which the message reports.
    int at = 0;
    for (const auto& [key, row] : allRows<RefSingleMode>())
        if (++at == stage) return row;
    throw UsageError("There is no practice stage " + std::to_string(stage) + "; there are " + std::to_string(at) + ".");
}

std::vector<int> deckOf(const Rows<RefSingleModeDeck>& rows, int hero) {
    std::vector<int> cards{hero};
    for (const auto& row : rows) cards.push_back(row->card_id);
    return cards;
}

void setUpPractice(Battle& battle, int stage) {
    const Row<RefSingleMode> row = stageAt(stage);
    const Rows<RefSingleModeDeck>*own = nullptr, *other = nullptr;
    if (!RefSingleModeDeck::GetSingleStageDeck(row->chapter_id, row->stage_id, own, other))
        throw UsageError("Practice stage " + std::to_string(stage) + " has no decks.");
    battle.map = row->map_id;
    battle.decks[0] = deckOf(*own, row->user_hero_ref_id);
    battle.decks[1] = deckOf(*other, Const::ActorID_Hero_Jaenne);
}

void setUpCoop(Battle& battle) {
    battle.map = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::ingame_map_id);
    // These are added behind the hero and cards already there, so this must come after checkDeck
    // with its limit of seven. The other side's deck is replaced.
    for (const auto& [id, ability] : allRows<RefCoopPvEAbility>())
        if (ability->actor_id != 0) battle.decks[0].push_back(ability->actor_id);
    battle.decks[1] = {Const::ActorID_Hero_Jaenne};
    for (const auto& actor : RefCoopPvECard::getAIUsePossibleActorList()) battle.decks[1].push_back(actor->id);
}

// Each season has another battlefield and another boss.
template <class R>
Row<R> ofSeason(int season) {
    Rows<R> rows;
    for (const auto& [key, row] : allRows<R>()) rows.push_back(row);
    // Seasons count from 1 and wrap by the length of each table: with 3 bosses and 4 maps, season
    // 4 has the first boss again but the fourth map.
    return rows.at((season - 1) % rows.size());
}

// The player brings the deck that was dealt.
struct RaidServices : MatchServices {
    RaidServices(Shared<MatchStartMember> player_, int season_) : player(std::move(player_)), season(season_) {}

    int client_id() const override { return player->client_id; }
    // The deck is read from the member at the time of the call, not when the services are made.
    // Its hero and the cards without an unlock league stay out of the raid.
    std::optional<GuildRaidSetup> guildRaid(int) const override {
        GuildRaidSetup raid{
            {}, ofSeason<RefGuildMatchRaidBoss>(season)->boss_id, ofSeason<RefGuildMatchRaidSequence>(season)};
        for (const auto& card : player->array_deck)
            if (!card->is_hero() && card->ref_data()->unlock_league_ref_id > 0) raid.deck.push_back(card);
        return raid;
    }

    const Shared<MatchStartMember> player;
    const int season;
};

void setUpRaid(LogicMatchRoomCreateInfo_GuildHunting& info, int season) {
    info.setRaidSlotId(ofSeason<RefGuildMatchRaidMap>(season)->raid_slot_id);
    info.setServices(makeShared<RaidServices>(info.getMatchStartMember(0), season));
}

}  // namespace

balance::MatchMode modeOf(int match_type, int stage) {
    namespace MatchType = GameConst::MatchType;
    if (match_type == MatchType::ranked || match_type == MatchType::team_3v3) return {match_type};
    // Runs after modeOf has returned, hence the capture by value. The class of the info decides
    // what stage means: a season for a raid, a place in the table for practice.
    balance::MatchMode mode{match_type, [=](LogicMatchRoomCreateInfo& info) {
                                info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
                                if (auto* raid = dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting*>(&info))
                                    setUpRaid(*raid, stage);
                                auto* practice = dynamic_cast<LogicMatchRoomCreateInfo_SingleMode*>(&info);
                                if (!practice) return;
                                const Row<RefSingleMode> row = stageAt(stage);
                                practice->setSingleModeChapterID(row->chapter_id);
                                practice->setSingleModeStageID(row->stage_id);
                            }};
    return mode;
}

Battle battleOf(const Options& options, PrivateRandom& random) {
    Battle battle;
    for (int side = 0; side < 2; ++side) {
        // Drawn even when a deck was given, so the random sequence stays the same: naming the
        // first side's deck does not change what the second side draws.
        const balance::Deck drawn = balance::randomDeck(random);
        battle.decks[side] =
            options.decks[side].empty() ? std::vector(drawn.begin(), drawn.end()) : options.decks[side];
        checkDeck(battle.decks[side]);
    }
    battle.mode = modeOf(options.match_type, options.stage);
    battle.against_script =
        options.match_type != GameConst::MatchType::ranked && options.match_type != GameConst::MatchType::team_3v3;
    switch (options.match_type) {
        case GameConst::MatchType::single_mode:
            setUpPractice(battle, options.stage);
            break;
        case GameConst::MatchType::co_op_pve:
            setUpCoop(battle);
            break;
        case GameConst::MatchType::challenge:
            battle.map = RefChallengeModeConfig::GetIntValue(GameConst::ChallengeMode::Config::map_ref_id);
            battle.decks[1] = {Const::ActorID_Hero_Jaenne};
            break;
        case GameConst::MatchType::guild_raid:
            battle.map = ofSeason<RefGuildMatchRaidMap>(options.stage)->map_id;
            battle.decks[1] = {Const::ActorID_Hero_Jaenne};
            break;
        default:
            battle.map = chooseMap(options);
    }
    return battle;
}

void addBot(Battle& battle, const Options& options, PrivateRandom& random, const std::string& data_folder) {
    // battleOf leaves this false only for ranked and 3v3 battles; a second call for the same
    // battle is refused as well, since it is set below.
    if (battle.against_script) throw UsageError("Bots play ranked battles only.");
    try {
        battle.mode = balance::withBot(battle.mode, makeShared<bots::BotFiles>(data_folder), {options.bot});
    } catch (const KeyError& unknown) {
        throw UsageError(unknown.what());
    }
    // The options are asked, because battle.decks[1] is already filled by battleOf. A deck given
    // by the user stays; a drawn one gives way to a deck for bots.
    if (options.decks[1].empty()) battle.decks[1] = balance::botsDeck(random);
    battle.against_script = true;
}

}  // namespace tarnhold::battle
