/*
 * Plays the special game modes from the client's side and checks what the server grants, charges,
 * refuses and stores. Most tests send client requests and read the synced rows out of the answers,
 * while arrange lets them write player rows or call the server directly where playing up to a
 * state would take too long. Matches end in one of two ways: through the real battle server over
 * TCP, or by handing a finished PlayedMatch to endMatch. Order matters within a test, because
 * requests, results and jumps of the clock build on the state that earlier ones left with the
 * current player.
 */
#include "../Playing.h"
#include "core/constants/Const.h"
#include "net/tcp/TcpClientBare.h"
#include "net/wire/ApiRecords.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using server::PlayedMatch;
namespace MatchType = GameConst::MatchType;
using Cards = std::set<int>;
using Parameters = std::map<std::string, int>;

// Challenge, practice, co-op and arena.
struct ModesTest : Playing {
    // Writes the league row directly instead of playing up to it. The challenge, arena and co-op
    // tests need it first: a new player gets NOT_YET from those modes, as the last test shows.
    // Current and best league are set together so that the two agree.
    void reachThirdLeague() {
        arrange([](server::Dealing& dealing) {
            server::SyncRow& league = dealing.player.rows.row("/user/league");
            league.set("total_season_max_point", 250);
            for (const char* column : {"cur_league_ref_id", "total_season_max_league_ref_id"}) league.set(column, 3);
        });
    }

    // A granted answer carries match_id, server_addr and server_port, which winAlone needs. A
    // refused one is told by its error_code.
    MsgPackMessage request(int match_type, const Parameters& parameters = {}) {
        const auto map = makeShared<MsgPackMessage>();
        for (const auto& [name, value] : parameters) map->put(name, value);
        return ask(HttpClient::RequestMatch, match_type, map, GameConst::client_code_version);
    }
    // Asks the server directly for the member that a battle would receive, so decks, levels and
    // keeps can be checked without fighting. The member is filled by reference inside the
    // callback, so it has to be declared outside.
    MatchStartMember dealt(int match_type, int hero = 0) {
        MatchStartMember member;
        arrange([&](server::Dealing& dealing) {
            member = dealing.server.player(dealing.player.user_id, match_type, hero);
        });
        return member;
    }
    // Without those that everybody has.
    static Cards cardsOf(const MatchStartMember& member) {
        // A set, so order and duplicates do not count. The hero is not taken out: a challenge deck
        // of six cards gives seven entries here.
        Cards cards;
        for (const auto& card : member.array_deck) cards.insert(card->ref_id);
        for (const int card : {Const::ActorID_TownHall, Const::ActorID_Mine, Const::ActorID_Camp}) cards.erase(card);
        return cards;
    }

    // On the common scale, where rarer cards begin higher.
    int strengthOf(const BattleCardItem& card) const {
        // A card that begins at 8 and has level 3 counts as 3 + 8 - 1 = 10, so cards of different
        // rarity can be compared by one number.
        return card.level + servers.game().startLevelOf(card.ref_id) - 1;
    }

    int map_id = 0;  // of the last match that was played

    // Wins the match that was granted, all the way through the battle server.
    void winAlone(const MsgPackMessage& match, int frames) {
        // Connects, enters the room, reports ready and reports the end. Each step waits for the
        // server's answer before the next one is sent.
        TcpClientBare link;
        std::set<int> heard;
        for (const int id : {TcpMessageID::MatchStart, TcpMessageID::MatchReadyAck, TcpMessageID::MatchEndSecondAck})
            link.setHandler(id, [&, id](const Shared<TcpMessage>& message) {
                // The id is captured by copy, because the loop variable is gone by the time a
                // message arrives. The rest is captured by reference and lives as long as winAlone
                // runs.
                heard.insert(id);
                // The cast is not checked, so it relies on MatchStart arriving as a TcpMapPacket.
                if (id == TcpMessageID::MatchStart) map_id = static_cast<TcpMapPacket&>(*message).get<int>("map_id");
            });
        // Fills the fields that do not matter to the tests with an integer 0. Those that do matter
        // are put in afterwards by the caller.
        const auto packet = [](int id, std::initializer_list<const char*> zeros) {
            auto made = TcpMessageFactory::Pop<TcpMapPacket>(id);
            for (const char* field : zeros) made->put(field, 0);
            return made;
        };
        // Messages are handled inside link.update, so the wait has to call it again and again or
        // the answer is never heard. Ids stay in heard once they are in, so an answer can be
        // awaited just once per match. The lambda must return void, since ASSERT_TRUE leaves it
        // with a plain return.
        const auto exchange = [&](const Shared<TcpMapPacket>& message, int answer) {
            link.sendMsg(message);
            ASSERT_TRUE(world.waitFor([&] {
                link.update();
                return heard.contains(answer);
            }));
        };
        link.connectToServer(match.get("server_addr").get<std::string>(), match.get("server_port").get<int>());
        // Connecting takes a while, so nothing is sent before the link reports that it is up.
        ASSERT_TRUE(world.waitFor([&] { return link.isConnected(); }));

        const auto enter = packet(TcpMessageID::EnterRoomReq,
                                  {"map_id", "hero_ref_id", "bot_hero_ref_id", "bot_id", "bot_difficulty"});
        enter->put("client_id", session().user_id);
        enter->put("match_id", match.getLong("match_id"));
        exchange(enter, TcpMessageID::MatchStart);
        exchange(packet(TcpMessageID::MatchReadyReq, {"member_id"}), TcpMessageID::MatchReadyAck);
        const auto end =
            packet(TcpMessageID::MatchEndReq, {"member_id", "end_reason", "tier2_upgrade_time", "tier3_upgrade_time",
                                               "kill_hero", "kill_mine", "fps_min", "fps_avg", "fps_max"});
        end->put("frame", frames);
        // One score for each of the two members. The opponent appears in the results below with
        // user id 0 and takes the defeat.
        end->put("member_scores", Value::of(std::vector<std::int32_t>{0, 0}));
        end->put("result_members", Value::of(std::vector<MatchResultMember>{{session().user_id, PlayedMatch::won},
                                                                            {0, PlayedMatch::lost}}));
        // Callers look at gold and records as soon as this returns, so the last answer has to be
        // awaited too.
        exchange(end, TcpMessageID::MatchEndSecondAck);
    }

    // Takes the second card of each step.
    Cards chooseChallengeDeck() {
        // Begin sends the offers of all steps at once, several to a step and told apart by
        // deck_slot_sub_id. Selection names just that sub id and not the step, so what counts is
        // one call per step.
        Cards chosen;
        const Rows offers = synced(ask(HttpClient::ChallengeMode_Begin), "/user/challengemode/slot");
        for (const JsonObject& offer : offers) {
            if (offer.getInteger("deck_slot_sub_id") != 2) continue;
            EXPECT_TRUE(ask(HttpClient::ChallengeMode_Selection, 2).succeeded());
            chosen.insert(offer.getInteger("card_ref_id"));
        }
        return chosen;
    }
    // Works on any answer that syncs the arena deck. An emptied place has card 0, so a cleared
    // deck comes out as the set {0}.
    Cards arenaDeck(const MsgPackMessage& answer) {
        Cards cards;
        for (const JsonObject& place : synced(answer, "/user/arena/deck"))
            cards.insert(place.getInteger("card_ref_id"));
        return cards;
    }
};

TEST_F(ModesTest, FriendsMeetWithKeepsAndCardsOfOneLevel) {
    // Both values lie well above 9, so the nines below must come from the levelling of friendly
    // matches. The ranked match at the end still shows the keep of 14.
    arrange([](server::Dealing& dealing) {
        dealing.player.game().set("castle_level", 14);
        for (auto& [id, card] : dealing.player.rows.table("/user/card")) card.set("level", 12);
    });
    for (const int type : {MatchType::private_normal, MatchType::guildship_casual}) {
        const MatchStartMember member = dealt(type, 1000);
        EXPECT_EQ(member.user_data->castle_level, 9);
        // Equal strength means unequal levels: a card that begins at 8 has to come with level 2,
        // since 2 + 8 - 1 = 9.
        for (const auto& card : member.array_deck) EXPECT_EQ(strengthOf(*card), 9) << card->ref_id;
    }
    EXPECT_EQ(dealt(MatchType::ranked, 1000).user_data->castle_level, 14);
}

TEST_F(ModesTest, AChallengeIsFoughtWithTheChosenCardsAndItsTimeCounts) {
    reachThirdLeague();
    const Cards chosen = chooseChallengeDeck();
    EXPECT_EQ(chosen.size(), 6);
    EXPECT_EQ(ask(HttpClient::ChallengeMode_Selection, 1).error_code(), INVALID_CONDITION);
    request(MatchType::challenge);  // the player never gets there
    // The first grant was never played, and asking again still works. The try is used up by the
    // match that is really fought below.
    const auto match = request(MatchType::challenge);
    Cards with_hero = chosen;
    with_hero.insert(1000);
    // Hero 1003 is asked for but 1000 is dealt, since the challenge sets the hero itself.
    EXPECT_EQ(cardsOf(dealt(MatchType::challenge, 1003)), with_hero);
    winAlone(match, 900);
    EXPECT_EQ(map_id, 13);
    EXPECT_EQ(request(MatchType::challenge).error_code(), INVALID_CONDITION);  // one try
    // The reward asks for 1200 in total. After the first match there are 900, so it is refused;
    // the 300 of the second make 900 + 300 = 1200, which is just enough.
    const auto reward = [&] { return ask(HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward, 1200); };
    EXPECT_EQ(reward().error_code(), NOT_YET);

    chooseChallengeDeck();
    request(MatchType::challenge);
    const PlayedMatch second{.match_type = MatchType::challenge, .match_id = 7, .frames = 300};
    // Only here does the client learn that the run is over.
    EXPECT_EQ(synced(endMatch(second).sync_data, "/user/challengemode").at(0).getInteger("status_mode"), 0);
    arrange([](server::Dealing& dealing) {
        EXPECT_FALSE(dealing.server.beginsAlone(dealing.player.user_id, MatchType::challenge, {}));  // again
    });
    EXPECT_EQ(cell("/user/challengemode/record/season", "season_play_time_acc"), 1200);
    // The longer match is the better one, so the later 300 do not replace the 900.
    EXPECT_EQ(cell("/user/challengemode/record/hero", "all_season_best_match_time"), 900);
    EXPECT_EQ(granted(reward()).getInteger("reward_gold"), 100);
    EXPECT_EQ(reward().error_code(), ALREADY_COMPLETED);

    // The id has to be kept before becomeNewPlayer, which changes the session. The best match is
    // then read by somebody else.
    const int ranked = session().user_id;
    becomeNewPlayer();
    const auto best =
        ask(HttpClient::ChallengeMode_BestMatch, ranked, 1000).get("best_match").record<ChallengeModeBestMatch>();
    EXPECT_EQ(best->best_match_id, match.getLong("match_id"));
    // Compared with the first deck, as the first match is the best one. The hero is not among
    // these cards.
    EXPECT_EQ(Cards(best->array_unlock_card_ref_id.begin(), best->array_unlock_card_ref_id.end()), chosen);
}

TEST_F(ModesTest, AChallengeThatWasLeftAndEndsInTheNextOneTakesNoneOfItsTime) {
    reachThirdLeague();
    for (int run = 0; run < 2; ++run) {
        chooseChallengeDeck();
        arrange([](server::Dealing& dealing) {
            EXPECT_TRUE(dealing.server.beginsAlone(dealing.player.user_id, MatchType::challenge, {}));
        });
    }
    // Two runs were begun and two ends arrive. The 100 belong to the run that was left; if they
    // closed the second run, its 900 would be lost and the best time would be 100.
    for (const int frames : {100, 900})
        arrange([frames](server::Dealing& dealing) {
            dealing.server.matchEnded(dealing.player.user_id, {.match_type = MatchType::challenge, .frames = frames});
        });
    EXPECT_EQ(cell("/user/challengemode/record/season", "season_best_match_time"), 900);
}

TEST_F(ModesTest, ChallengesCostRubiesOnceTheFreeOnesAreUsed) {
    reachThirdLeague();
    const int rubies = cell("/user/game", "cash_system");
    // Five runs are free, so the sixth alone is charged and the total is 30. Each run is finished,
    // because a new one cannot begin over an open one.
    for (int run = 0; run < 5 + 1; ++run) {
        chooseChallengeDeck();
        EXPECT_TRUE(request(MatchType::challenge).succeeded());
        endMatch({.match_type = MatchType::challenge});
    }
    EXPECT_EQ(cell("/user/game", "cash_system"), rubies - 30);
}

TEST_F(ModesTest, ASeasonOfTheChallengeMailsItsPrizesAndLeadsToAnotherHero) {
    // The league is set each time because this also serves a player who has just been created. The
    // frames double as match id, which keeps the matches of the two players apart.
    const auto stand = [&](int frames) {
        reachThirdLeague();
        chooseChallengeDeck();
        request(MatchType::challenge);
        endMatch({.match_type = MatchType::challenge, .match_id = frames, .frames = frames});
    };
    const auto refresh = [&] {
        return ask(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::challenge_season_seq);
    };
    stand(1300);
    EXPECT_TRUE(ask(HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward, 1200).succeeded());
    // The order of the two matters: the first session is copied before becomeNewPlayer replaces
    // it.
    const Session first = session(), second = becomeNewPlayer();
    stand(600);
    EXPECT_FALSE(refresh().contains("prev_season_seq"));
    // With 1300 frames against 600 the first player gets the higher prize. The month passes once,
    // in the first round, so both players return to the same change of season.
    for (const auto& [player, prize] : {std::pair(first, 500), {second, 300}}) {
        if (player.user_id == first.user_id) pass(Clock::month);
        become(player);
        // After the change, Begin is refused until the client has refreshed. The refresh names the
        // season that ended, and the one after it no longer does.
        EXPECT_EQ(ask(HttpClient::ChallengeMode_Begin).error_code(), CHALLENGE_SEASON_CHANGED);
        const auto news = refresh();
        EXPECT_EQ(news.get("prev_season_seq").record<SeasonSequence>()->seq, 1);
        const JsonObject run = synced(news, "/user/challengemode").at(0);
        EXPECT_EQ(run.getInteger("season_hero"), 1001);
        EXPECT_EQ(run.getInteger("season_play_free_count"), 5);
        arrange([&](server::Dealing& dealing) {
            // The last row of the table is taken as the newest mail, which is the prize that the
            // refresh has just sent.
            const server::SyncRow& mail = dealing.player.rows.table("/user/mail").rbegin()->second;
            EXPECT_EQ(mail.integer("type"), Const::MailType_Challenge_SeasonPrize);
            EXPECT_EQ(mail.integer("reward_amount"), prize);
        });
        EXPECT_FALSE(refresh().contains("prev_season_seq"));
    }
    become(first);
    // The same time reward was taken in the old season. Taking it again shows that both the time
    // and the claims start afresh.
    stand(1300);
    EXPECT_TRUE(ask(HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward, 1200).succeeded());
}

TEST_F(ModesTest, TimeRewardsOfAChallengeThatWereNotTakenComeByMail) {
    reachThirdLeague();
    chooseChallengeDeck();
    request(MatchType::challenge);
    endMatch({.match_type = MatchType::challenge, .match_id = 7, .frames = 12'000});
    EXPECT_TRUE(ask(HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward, 1200).succeeded());
    pass(Clock::month);
    // A multiset, so that two mails of the same amount would not pass as one. The 100 gold taken
    // by hand before the month passed must not come again, and mails with other kinds of rewards
    // are left out.
    std::multiset<int> gold;
    for (const JsonObject& mail : synced(login(), "/user/mail"))
        if (mail.getInteger("reward_type") == GameConst::RewardType::gold)
            gold.insert(mail.getInteger("reward_amount"));
    EXPECT_EQ(gold, std::multiset{300});
}

TEST_F(ModesTest, LeavingBeforeAChallengeMeansChoosingTheLastCardAgain) {
    reachThirdLeague();
    chooseChallengeDeck();
    EXPECT_EQ(cell("/user/challengemode", "status_deck"), 6);
    // The refused Begin stands for coming back to the mode and opens the last step again. Right
    // after the sixth choice, without it, a selection gets INVALID_CONDITION, as the first
    // challenge test shows.
    EXPECT_EQ(ask(HttpClient::ChallengeMode_Begin).error_code(), INVALID_CONDITION);
    EXPECT_EQ(ask(HttpClient::ChallengeMode_Selection, 4).error_code(), INVALID_PARAM);
    EXPECT_TRUE(ask(HttpClient::ChallengeMode_Selection, 3).succeeded());
    // The hero and six cards: the new choice replaces the last card instead of adding a seventh.
    EXPECT_EQ(cardsOf(dealt(MatchType::challenge)).size(), 1 + 6);
}

TEST_F(ModesTest, StagesAndChaptersRewardOnce) {
    const int gold = cell("/user/game", "gold");
    winAlone(request(MatchType::single_mode, {{"chapter_id", 1}, {"stage_id", 2}}), 500);
    EXPECT_EQ(map_id, 10);
    EXPECT_EQ(cell("/user/game", "gold"), gold + 150);
    EXPECT_EQ(cell("/user/singlemode/reward/stage", "stage_id"), 2);

    // Tells whether the end of a match granted anything at all. Stage 2 is already won through the
    // battle server, so winning it again must bring nothing.
    const auto brings = [&](int stage, int result) {
        PlayedMatch match{MatchType::single_mode, result};
        match.parameters.put("chapter_id", 1);
        match.parameters.put("stage_id", stage);
        return !granted(endMatch(match)).getMap()->empty();
    };
    EXPECT_FALSE(brings(2, PlayedMatch::won));
    EXPECT_FALSE(brings(5, PlayedMatch::lost));
    for (const int stage : {1, 3, 4}) EXPECT_TRUE(brings(stage, PlayedMatch::won));
    // The chapter needs stages 1 to 5. After the wins in 2, 1, 3 and 4 it is NOT_YET, the defeat
    // in 5 does not help, and the later win opens it.
    const auto chapter = [&] { return ask(HttpClient::SingleModeAccReward, 1, 6); };
    EXPECT_EQ(chapter().error_code(), NOT_YET);
    brings(5, PlayedMatch::won);
    EXPECT_EQ(granted(chapter()).getInteger("reward_cash"), 50);
    EXPECT_EQ(chapter().error_code(), ALREADY_COMPLETED);
}

TEST_F(ModesTest, TicketsTurnCoopWavesIntoGold) {
    const auto goldFor = [&](int wave) {
        const int before = cell("/user/game", "gold");
        endMatch({.match_type = MatchType::co_op_pve, .wave = wave, .own = dealt(MatchType::co_op_pve)});
        return cell("/user/game", "gold") - before;
    };
    // Waves 1 to 5 bring 2 gold each, 6 to 10 bring 3 and the next ones 4, so twelve waves make 10
    // + 15 + 8 = 33.
    EXPECT_EQ(goldFor(12), 5 * 2 + 5 * 3 + 2 * 4);
    EXPECT_EQ(goldFor(0), 0);  // and the ticket stays
    EXPECT_EQ(goldFor(1) + goldFor(1), 4);
    // The three tickets went to the matches with waves 12, 1 and 1, so this one is played without
    // a ticket and pays nothing.
    EXPECT_EQ(goldFor(5), 0);
    EXPECT_EQ(cell("/user/coop/pve/record", "best_wave"), 12);
    EXPECT_EQ(synced(login(), "/user/coop/pve/record/best/deck").size(), 8);

    const int rubies = cell("/user/game", "cash_system");
    for (int charge = 0; charge < 2; ++charge) EXPECT_TRUE(ask(HttpClient::CoopPvE_TicketBuy).succeeded());
    EXPECT_EQ(ask(HttpClient::CoopPvE_TicketBuy).error_code(), REACH_TO_LIMIT);
    EXPECT_EQ(cell("/user/game", "cash_system"), rubies - 20);
    // A day pays at most 1200 gold, and 33 + 4 = 37 were paid before. The largest int as wave also
    // shows that the sum does not overflow on its way to that limit.
    EXPECT_EQ(goldFor(INT32_MAX), 1200 - 37);  // what the day has left
    pass(Clock::day);
    EXPECT_EQ(cell("/user/coin", "coop_ticket_system"), 3);
    // Two purchases brought three tickets each and one was spent, which leaves 5. Bought tickets
    // outlast the day, while the free ones are filled up to 3 again.
    EXPECT_EQ(cell("/user/coin", "coop_ticket_bought"), 5);
    EXPECT_EQ(goldFor(1), 2);

    // Both players had left for good. Who comes back tells how far they were.
    const int before = cell("/user/game", "gold");
    const server::PlayedMatch left{.match_type = MatchType::co_op_pve, .wave = 12, .own = dealt(MatchType::co_op_pve)};
    // Pays the same 33 as a match that ended in the usual way, and the new day has room for it.
    arrange([&](server::Dealing& dealing) { dealing.server.reportedLate(dealing.player.user_id, left, {}); });
    EXPECT_EQ(cell("/user/game", "gold") - before, 33);
}

TEST_F(ModesTest, TheCardOfTheDayIsLentUntilAnotherIsDrawn) {
    reachThirdLeague();
    arrange([](server::Dealing& dealing) {
        // With all cards but the heroes gone, the card of the day can reach the deck solely
        // because it is lent.
        std::erase_if(dealing.player.rows.table("/user/card"),
                      [&](const auto& card) { return !dealing.server.isHero(static_cast<int>(card.first)); });
    });
    const int lent = cell("/user/coop/pve", "daily_free_play_card"), of_season = 304;
    ASSERT_TRUE(ask(HttpClient::CoopPvEDeckSave, 2, std::vector{lent, of_season}).succeeded());
    // The deck named in the request is the one that is dealt afterwards. The lent card is in deck
    // 2, so deck 1 must come without it.
    ASSERT_TRUE(request(MatchType::co_op_pve, {{"deck_id", 1}}).succeeded());
    EXPECT_FALSE(cardsOf(dealt(MatchType::co_op_pve)).contains(lent));
    request(MatchType::co_op_pve, {{"deck_id", 2}});
    EXPECT_TRUE(cardsOf(dealt(MatchType::co_op_pve)).contains(lent));

    const int rubies = cell("/user/game", "cash_system");
    const auto changed = ask(HttpClient::CoopPvE_DailyCardReset);
    EXPECT_EQ(synced(changed, "/user/game").at(0).getInteger("cash_system"), rubies - 10);
    EXPECT_NE(synced(changed, "/user/coop/pve").at(0).getInteger("daily_free_play_card"), lent);
    // The card that is no longer lent leaves its place empty, shown as 0, while the other card of
    // the deck stays.
    EXPECT_EQ(synced(changed, "/user/coop/pve/deck/slot").at(0).getInteger("card_ref_id"), 0);
    EXPECT_TRUE(cardsOf(dealt(MatchType::co_op_pve)).contains(of_season));

    // It is two levels better than the own one, or than a new one, as far as there are levels.
    constexpr int legend = 310;
    // This card begins at 8. Not owned, it counts as level 1 and is lent at 3: 3 + 8 - 1 = 10.
    // Owned at 4 it is lent at 6, which gives 13. From 7 it would reach 9, but its levels end at
    // 8, hence 15. The pair with 0 has to come first, as the later rounds leave the card with the
    // player.
    for (const auto& [own_level, strength] : {std::pair(0, 10), std::pair(4, 13), std::pair(7, 15)}) {
        arrange([&](server::Dealing& dealing) {
            dealing.player.rows.row("/user/coop/pve").set("daily_free_play_card", legend);
            if (own_level == 0) return;
            dealing.server.addCard(dealing.player, legend, 0);
            dealing.player.rows.row("/user/card", legend).set("level", own_level);
        });
        ASSERT_TRUE(ask(HttpClient::CoopPvEDeckSave, 2, std::vector{legend}).succeeded());
        const MatchStartMember member = dealt(MatchType::co_op_pve);
        const auto card = std::ranges::find(member.array_deck, legend, &BattleCardItem::ref_id);
        // Has to be an ASSERT, because the iterator is dereferenced right after it.
        ASSERT_NE(card, member.array_deck.end());
        EXPECT_EQ(strengthOf(**card), strength);
    }
}

TEST_F(ModesTest, AnArenaRunEndsWithTheThirdDefeat) {
    reachThirdLeague();
    // A character of tier 1. Every deal must hold at least one, and so must the deck of the bot.
    const auto isFirstSoldier = [&](int id) {
        const auto& card = *design<RefActor>().at(id);
        return card.tier == 1 && card.type == Const::ActorType_Character;
    };
    const Cards first = arenaDeck(ask(HttpClient::Arena_Enter, 0));
    EXPECT_EQ(first.size(), 8);
    EXPECT_EQ(ask(HttpClient::Arena_Enter, 10).error_code(), INVALID_CONDITION);
    EXPECT_EQ(request(MatchType::arena).error_code(), INVALID_CONDITION);
    const int rubies = cell("/user/game", "cash_system");
    Cards deck;
    // The first new deal is free, then the price doubles from 5 up to 40 and stays there: 0 + 5 +
    // 10 + 20 + 40 + 40 = 115 rubies.
    for (int deal = 0; deal < 6; ++deal) {
        deck = arenaDeck(ask(HttpClient::Arena_Deck_Reroll));
        EXPECT_TRUE(std::ranges::any_of(deck, isFirstSoldier));
    }
    EXPECT_EQ(cell("/user/game", "cash_system"), rubies - (0 + 5 + 10 + 20 + 40 + 40));
    EXPECT_NE(deck, first);

    // Ends the choice of the deck. Matches are refused before this step and new deals after it, so
    // the last deal is the one that is fought with.
    ask(HttpClient::Arena_Change_Status, GameConst::ArenaMatch::Status::main);
    EXPECT_EQ(ask(HttpClient::Arena_Deck_Reroll).error_code(), INVALID_CONDITION);
    EXPECT_EQ(cardsOf(dealt(MatchType::arena)), deck);
    arrange([&](server::Dealing& dealing) {
        constexpr int keep = 9;
        dealing.player.game().set("castle_level", keep);
        // The bot is dealt for the same host, so its cards must match the keep of that player as
        // well.
        const server::AIPlace place{.match_type = MatchType::arena, .team = 1, .host_id = dealing.player.user_id};
        const MatchStartMember bot = dealing.server.ai(place);
        EXPECT_TRUE(std::ranges::any_of(cardsOf(bot), isFirstSoldier));
        const MatchStartMember player = dealing.server.player(dealing.player.user_id, MatchType::arena, 0);
        for (const MatchStartMember* member : {&bot, &player})
            for (const auto& card : member->array_deck) EXPECT_EQ(strengthOf(*card), keep) << card->ref_id;
    });
    // Two wins, three defeats and a draw that counts as neither. The run is still open before the
    // sixth match, which brings the third defeat.
    for (const int result : {PlayedMatch::won, PlayedMatch::lost, PlayedMatch::draw, PlayedMatch::lost,
                             PlayedMatch::won, PlayedMatch::lost}) {
        EXPECT_TRUE(request(MatchType::arena).succeeded());
        endMatch({MatchType::arena, result});
    }
    EXPECT_EQ(request(MatchType::arena).error_code(), INVALID_CONDITION);
    // Reported after the run is over, so the record stays at 2 wins.
    endMatch({MatchType::arena, PlayedMatch::won});
    EXPECT_EQ(cell("/user/arena/record", "best_win"), 2);

    const auto ended = ask(HttpClient::Arena_Reward_Get);
    EXPECT_EQ(granted(ended).getInteger("reward_gold"), 80);
    EXPECT_EQ(rowsOf(granted(ended).getJsonObject("array_card_pack_unpack_result")).size(), 1);
    EXPECT_EQ(arenaDeck(ended), Cards{0});
    EXPECT_EQ(ask(HttpClient::Arena_Reward_Get).error_code(), INVALID_CONDITION);
    // The free entry was used today. The next day brings a new one.
    EXPECT_EQ(ask(HttpClient::Arena_Enter, 0).error_code(), REACH_TO_LIMIT);
    pass(Clock::day);
    EXPECT_TRUE(ask(HttpClient::Arena_Enter, 0).succeeded());
}

TEST_F(ModesTest, APaidArenaRunEndsWithTheTenthVictory) {
    reachThirdLeague();
    const int gold = cell("/user/game", "gold");
    EXPECT_EQ(synced(ask(HttpClient::Arena_Enter, 10), "/user/game").at(0).getInteger("gold"), gold - 500);
    ask(HttpClient::Arena_Change_Status, GameConst::ArenaMatch::Status::main);
    // One win more than a run holds. No match is requested in between, as endMatch hands in the
    // result by itself.
    for (int match = 0; match < 11; ++match) endMatch({MatchType::arena, PlayedMatch::won});
    EXPECT_EQ(granted(ask(HttpClient::Arena_Reward_Get)).getInteger("reward_cash"), 48);
}

TEST_F(ModesTest, EveryMatchHasABattlefield) {
    reachThirdLeague();
    MsgPackMessage parameters;
    for (const auto& [name, value] : Parameters{{"chapter_id", 1}, {"stage_id", 3}, {"raid_slot_id", 1}})
        parameters.put(name, value);
    // A wanted map of 0 leaves the choice to the server. Training takes the wanted map 500 as it
    // is, but for 1 it draws from the usual two.
    const struct {
        int match_type, wanted;
        std::set<int> maps;
    } cases[] = {
        {MatchType::single_mode, 0, {13}}, {MatchType::guild_raid, 0, {13}},   {MatchType::guild_coop_pve, 0, {12}},
        {MatchType::arena, 0, {10, 11}},   {MatchType::training, 1, {10, 11}}, {MatchType::training, 500, {500}},
        {MatchType::team_3v3, 0, {1000}},
    };
    for (const auto& match : cases) {
        std::set<int> drawn;
        arrange([&](server::Dealing& dealing) {
            // One draw could not show that both maps turn up. If the two are equally likely,
            // twenty draws miss one of them about twice in a million.
            for (int draw = 0; draw < 20; ++draw)
                drawn.insert(
                    dealing.server.battlefield(dealing.player.user_id, match.match_type, match.wanted, parameters));
        });
        EXPECT_EQ(drawn, match.maps) << match.match_type;
    }
}

TEST_F(ModesTest, ANewcomerIsRefusedWhatTheyHaveNotReached) {
    // The requests run from top to bottom while the array is being filled, and the loop below
    // merely compares. Bad parameters are told before missing progress: arena entry with 11 is
    // INVALID_PARAM, while a valid 0 is NOT_YET for the same player.
    const std::pair<MsgPackMessage, int> cases[] = {
        {ask(HttpClient::ChallengeMode_Begin), NOT_YET},
        {ask(HttpClient::ChallengeMode_Selection, 1), INVALID_CONDITION},
        {ask(HttpClient::ChallengeMode_BestMatch, session().user_id, 1000), INVALID_PARAM},
        {ask(HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward, 0), INVALID_PARAM},
        {request(MatchType::single_mode, {{"chapter_id", 2}, {"stage_id", 1}}), NOT_YET},
        {request(MatchType::single_mode, {{"chapter_id", 101}, {"stage_id", 0}}), INVALID_PARAM},
        {ask(HttpClient::SingleModeAccReward, 1, 0), INVALID_PARAM},
        {request(MatchType::co_op_pve, {{"deck_id", 1}}), NOT_YET},
        {request(MatchType::co_op_pve, {{"deck_id", 4}}), INVALID_PARAM},
        {ask(HttpClient::Arena_Enter, 0), NOT_YET},
        {ask(HttpClient::Arena_Enter, 11), INVALID_PARAM},
        {ask(HttpClient::Arena_Change_Status, 2), INVALID_CONDITION},
        {ask(HttpClient::Arena_Change_Status, 0), INVALID_PARAM},
    };
    // Prints the index of the case, since the error codes alone would not tell which request
    // failed.
    for (const auto& refused : cases) EXPECT_EQ(refused.first.error_code(), refused.second) << &refused - cases;
}

}  // namespace
}  // namespace tarnhold
