/*
 * Plays a numbered battle under a referee, then plays its record and compares the two. The number
 * seeds both random generators and picks mode, stage and bot, so a fault can be had again from its
 * number alone. drawBattle sets up the match, play steps it and collects state hashes, and
 * playBattle runs the match and then the replay. Findings from the referee, the error log and the
 * comparison end up in one list. The order of the random draws matters throughout: one draw more
 * or less changes every later one.
 */
#include "battle/Trial.h"

#include "balance/BotMatch.h"
#include "balance/RandomDeck.h"
#include "balance/Referee.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Battle.h"
#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "refdata/battle/RefRune.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::battle {
namespace {

using Runes = std::vector<Shared<BattleRuneData>>;

// One of each type, with an additional option, and mostly of one set.
Runes randomRunes(int hero, PrivateRandom& random) {
    std::vector<int> sets, options;
    for (const auto& [key, step] : allRows<RefRuneSetOption>()) sets.push_back(step->set_option_id);
    for (const auto& [id, option] : allRows<RefRuneOption>())
        if (option->type == 2) options.push_back(id);
    // An empty table makes at() throw rather than yield a rune without data.
    const auto draw = [&](const auto& from) { return from.at(random.Next(0, static_cast<int>(from.size()))); };
    const int set = draw(sets);

    Runes worn;
    // A target_actor of 0 fits any hero. A type with no fitting rune is left out, so a hero may
    // wear fewer than four.
    for (int type = 1; type <= 4; ++type) {
        Rows<RefRune> fitting;
        for (const auto& [id, rune] : allRows<RefRune>())
            if (rune->type == type && (rune->target_actor == 0 || rune->target_actor == hero)) fitting.push_back(rune);
        if (fitting.empty()) continue;
        const Row<RefRune> drawn = draw(fitting);
        auto& rune = worn.emplace_back(makeShared<BattleRuneData>());
        rune->rune_id = drawn->rune_id;
        rune->main_option_id = drawn->main_option_id;
        rune->additional_option_id = std::to_string(draw(options));
        // A draw of 0 picks the set anew, which may hit the common one again.
        rune->set_option_id = random.Next(0, 4) == 0 ? draw(sets) : set;
    }
    return worn;
}

Battle drawBattle(int number, PrivateRandom& random, const std::string& data_folder) {
    using namespace GameConst::MatchType;
    constexpr struct {
        int match_type, map = 0;  // 0: any for two players
        bool with_bot = false;
    } modes[] = {{ranked},    {ranked, 500}, {ranked, 1000},   {single_mode},    {challenge},
                 {co_op_pve}, {guild_raid},  {team_3v3, 1000}, {ranked, 0, true}};
    constexpr const char* bots[] = {"novice", "regular", "veteran"};
    // The remainder picks the mode and the quotient counts the rounds through the nine of them.
    // Number 31 gives turn 3 and entry 4, the challenge.
    const int turn = number / std::ssize(modes);
    const auto& mode = modes[number % std::ssize(modes)];
    Options options;
    options.seed = turn;
    options.match_type = mode.match_type;
    options.map = mode.map;
    // Stages count from 1: turn 0 plays stage 1, and after the last row it begins again.
    options.stage = 1 + turn % static_cast<int>(allRows<RefSingleMode>().size());
    Battle battle = battleOf(options, random);
    if (mode.with_bot) {
        // Bots come up in every ninth number: 8 is the novice, 17 the regular, 26 the veteran, 35
        // the novice again.
        options.bot = bots[turn % std::ssize(bots)];
        addBot(battle, options, random, data_folder);
    }

    // Filled in member order, because prepare uses the index as the member's number: in 3v3 a blue
    // player and two partners, then the same for red. It comes after addBot, since the runes
    // depend on the hero at the head of each deck.
    std::vector<Runes> runes;
    for (const int side : {0, 1}) {
        runes.push_back(randomRunes(battle.decks[side].at(0), random));
        for (int partner = 0; mode.match_type == team_3v3 && partner < 2; ++partner) {
            const balance::Deck deck = balance::randomDeck(random);
            battle.mode.partners[side].emplace_back(deck.begin(), deck.end());
            runes.push_back(randomRunes(deck.at(0), random));
        }
    }
    // The mode may already have its own preparation, so that one is captured before being replaced
    // and runs first. The runes are copied into the function, which is called after this one has
    // returned.
    battle.mode.prepare = [=, prepare = battle.mode.prepare](LogicMatchRoomCreateInfo& info) {
        if (prepare) prepare(info);
        for (int member = 0; member < std::ssize(runes); ++member)
            info.getMatchStartMember(member)->array_rune = runes[member];
    };
    return battle;
}

// The state at every tenth second.
std::vector<std::uint64_t> play(LogicMatchRoom& room, std::vector<balance::ScriptedPlayer> players,
                                std::vector<std::string>* faults) {
    // At ten frames a second these are 50 minutes.
    constexpr int too_long = 30000;
    std::vector<std::uint64_t> states;
    balance::Referee referee(room);
    for (room.startGame(); room.getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        for (auto& player : players) player.act();
        balance::stepWithBots(room);
        // The frame that ends the match is neither examined nor hashed, so the states compared all
        // come from a match still running.
        if (room.getMatchStatus() != LogicMatchConst::RoomStatus::start) break;
        if (faults) referee.look();
        if (room.getFrame() == too_long) break;
        if (room.getFrame() % 100 != 0) continue;
        StateHash hash;
        room.hashState(hash);
        states.push_back(hash.value());
    }
    // The replay passes no list: only its states count, and the referee has already watched the
    // first run.
    if (!faults) return states;
    faults->insert(faults->end(), referee.faults().begin(), referee.faults().end());
    if (room.getFrame() == too_long) faults->push_back("it never ends");
    return states;
}

// With its replay.
void playBattle(int number, const std::string& data_folder, std::vector<std::string>& faults) {
    PrivateRandom random(number);
    Random::seed(number);
    const Battle battle = drawBattle(number, random, data_folder);
    const balance::HeadlessMatch match(number, battle.map, battle.decks[0], battle.decks[1], 9, battle.mode);
    LogicMatchRoom& room = *match.room;
    std::vector<balance::ScriptedPlayer> players;
    // Where the mode or a bot plays red, only member 0 gets a scripted player. Otherwise every
    // brain in the room gets one, six in 3v3.
    const int playing = battle.against_script ? 1 : static_cast<int>(std::ssize(room.getBrains()));
    for (int member = 0; member < playing; ++member) players.emplace_back(room, member, random.Next());
    const auto states = play(room, std::move(players), &faults);

    // The end of the match has to be put into the record before its log is taken for the replay.
    const auto result = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
    room.buildMatchEndReq(*result, 0);
    room.getSyncWorker().setMatchEndFirstAck(result);
    // Built with the same mode, so that prepare hands out the same runes. No scripted players are
    // passed, as the commands come from the log.
    const balance::HeadlessMatch replay(room.getSyncWorker().getMatchLog(), battle.mode);
    // The lists differ when any state does, and also when one match runs on past more hundreds of
    // frames than the other.
    if (play(*replay.room, {}, nullptr) != states) faults.push_back("its replay is another battle");
}

}  // namespace

std::vector<std::string> tryBattle(int number, const std::string& data_folder) {
    std::vector<std::string> faults;
    setLogSink([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) faults.emplace_back(text);
    });
    guarded("it breaks off", [&] { playBattle(number, data_folder, faults); });
    // The sink refers to the local list of faults, so it must be gone before this function
    // returns.
    setLogSink({});
    return faults;
}

}  // namespace tarnhold::battle
