// The panels of the result: points, decks, rewards, and the gauge of a raid.

#include "core/time/FrameTime.h"
#include "match/sim/log/MatchLog_MissionInfo.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "net/api/HttpClient.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefConfig.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

// A server that doesn't say where it is: the lobby still shows the packs from before the match, so the one that it
// lacks is the new one.
Shared<UserCardPackSlot> newlyWonPack(const MatchEndSecondAckMember* ack) {
    const auto& slots = userData().card_pack_manager()->dic_cardpack_slot;
    // A missing answer and a missing value both read as -1 and skip the search. A place that no
    // slot carries ends the loop without a result, and the comparison below takes over.
    if (const int place = ack ? ack->GetMatchResult_Int("card_pack_slot", -1) : -1; place >= 0)
        for (const auto& [key, slot] : slots)
            if (slot->slot_sequence == place) return slot;

    constexpr std::size_t places = 4;
    const Ref<UIBattleRewardBox> box = UIMainBattle3::instance()->reward_cardpack;
    const std::vector<int> known = box ? box->GetObtainedCardPackSlotSequences() : std::vector<int>();
    // With all four places taken before the match, there was no room for another pack, so none is
    // reported.
    if (known.size() >= places) return {};
    // If the lobby knows the places 1, 2 and 3 and the slots now include 4, the slot at 4 is
    // returned. Slots with a cardpack_ref_id of 0 are passed over.
    for (const auto& [key, slot] : slots)
        if (slot->cardpack_ref_id != 0 && std::ranges::count(known, slot->slot_sequence) == 0) return slot;
    return {};
}

}  // namespace

// ---- one side

void UINewMatchOver_PlayerDeck::Setup(int match_type, const LogicMatchBrain& brain) {
    using namespace GameConst::MatchType;
    constexpr int bot_name_id = 9999;
    const MatchStartMember& member = *brain.getMatchStartMember();
    // Writes into the user data itself and not into a copy, so whoever reads that object later
    // sees the new name too. It has to come before the text below is filled.
    if (is_others && isAnyOf(match_type, {single_mode, training}))
        member.user_data->name = StringManager::GetName(bot_name_id);
    txt_player_name->text = engine::literal(member.user_data->name);
    // A guild id of 0 counts as no guild, just like missing guild data.
    const bool has_guild = member.guild_data && member.guild_data->guild_id != 0;
    txt_guild_name->text = has_guild ? engine::literal(member.guild_data->name) : uiText("CLAN_NOT_IN_A_CLAN");

    RefHonorNameTag::getNameTagSprite(member.user_data->name_tag, into(icon_player_board));
    // A player icon that the reference data doesn't know falls back to a default picture.
    const auto* const icon = RefDataManager::FindRefData<RefHonorPlayerIcon>(member.player_icon);
    setSprite(icon_player, icon ? icon->icon : "icon_profile_01");
    showCards(brain.getCardDeck());
}

// The slots of the panel set the count, not the deck. With five slots and three cards, the last
// two show the empty card, and cards beyond the last slot are left out. A null entry in the deck
// is treated as an empty slot.
void UINewMatchOver_PlayerDeck::showCards(const LogicMatchCardDeck& deck) {
    const auto& cards = deck.getCards();
    for (std::size_t i = 0; i < icon_crews.size(); ++i) {
        const bool has_card = i < cards.size() && cards[i];
        if (has_card)
            setSprite(icon_crews[i], cards[i]->getRefActor()->icon);
        else
            Icons::GetEmptyCard(0, into(icon_crews[i]));
        // Set in both cases, so that a slot dimmed by an earlier deck gets its full opacity back.
        icon_crews[i]->color = {1, 1, 1, has_card ? 1 : 0.5f};
    }
    // A deck may have no hero. The icon is then hidden, so that no picture from before stays in
    // view.
    const Row<RefActor> hero = deck.getHero() ? deck.getHero()->getRefActor() : nullptr;
    setShown(icon_hero, static_cast<bool>(hero));
    if (hero) setSprite(icon_hero, hero->icon);
}

// ---- what has happened

Shared<MatchEndSecondAckMember> UINewMatchOver::playerAck() const {
    // Before the second answer there is nothing to look up, and callers must expect an empty
    // result.
    if (!match_end_ack_second) return {};
    const auto members = match_end_ack_second->getRecords<MatchEndSecondAckMember>("array_member");
    const int member_id = player_user_data->member_id;
    // The member id serves directly as the index, so it is checked against both ends: with two
    // records, an id of 2 or -1 gives none. The shared pointer keeps the record alive after the
    // local list is gone.
    return member_id >= 0 && member_id < std::ssize(members) ? members[member_id] : nullptr;
}

// The raid panel is switched both on and off here. The other panels are only ever turned on, so
// they must be hidden before this runs.
void UINewMatchOver::SetupInform() {
    using namespace GameConst::MatchType;
    if (const auto ack = playerAck(); ack && match_type == ranked) showPoints(*ack);
    if (match_type == challenge) showChallenge();
    if (match_type != guild_raid && match_type != single_mode) showDecks();
    // Asks for the type of the room instead of the match type, since the chapter and stage come
    // from that room. Chapter 2, stage 5 reads "2-5".
    if (const auto stage = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>()) {
        txt_stage_title->text =
            uiText("TRIAL_CHAPTER_TITLE", formatText("{0}-{1}", stage->chapter_id(), stage->stage_id()));
        root_single_stage->setActive(true);
    }
    root_guildhunting_inform->setActive(match_type == guild_raid);
}

void UINewMatchOver::showPoints(const MatchEndSecondAckMember& ack) {
    constexpr Color loss{1, 0.36f, 0.33f, 1}, nothing{1, 1, 1, 1}, gain{0.55f, 0.9f, 0.35f, 1};
    const int delta = ack.point_delta();
    // Only a gain needs a sign added: 12 becomes "+12", while -8 brings its own minus and 0 stays
    // bare.
    txt_league_cp->text = formatText(delta > 0 ? "+{0}" : "{0}", delta);
    txt_league_cp->color = delta < 0 ? loss : delta == 0 ? nothing : gain;
    root_lageue_cp->setActive(true);
    // A missing value reads as 0 and leaves the number above in place. Any other value replaces it
    // with the guarded text, in the colour of a gain.
    if (ack.GetMatchResult_Int("penalty_guard_cp", 0) == 0) return;

    txt_league_cp->text = formatText("<size=17>{0}</size>", uiText("RESULT_GUARDED"));
    txt_league_cp->color = gain;
    // The guards left are counted in the local account, which says nothing about the player of a
    // replay or a watched match.
    if (is_replay || isWatched()) return;
    txt_league_cp->text += formatText("\n<size=13>{0}</size>",
                                      uiText("RESULT_GUARDS_LEFT", userData().coin_manager()->coin()->penalty_guard));
}

void UINewMatchOver::showChallenge() {
    root_challenge->setActive(true);
    txt_challenge_time->text = UIChallengeModeInfo::timeText(match_all_frame);
    // Stands until a rank arrives, and stays if the request fails or the rank is 0.
    txt_challenge_rank->text = "-";
    const bool is_own = !is_replay && !isWatched();
    // A run that goes on into the next season counts for none.
    const auto season = userData().challenge_mode_data_manager()->GetSeasonData();
    // The old best must have been stored before the new one came in, or this would compare a value
    // with itself. Equalling the old best doesn't count as a record.
    rt_challenge_record->setActive(is_own && season && season->season_best_match_time > pre_challenge_time);
    if (!is_own) return;
    const int hero = userData().challenge_mode_data_manager()->user_challenge_mode->season_hero;
    // The answer arrives after this method has returned and the callback writes to this screen, so
    // it is bound to the screen's lifetime.
    HttpClient::RankingPoint(0, 1, GameConst::Ranking::Type::User::challenge, hero,
                             whileAlive(this, [this](const MsgPackMessage& answer) {
                                 const auto rank = answer.succeeded() ? answer.getLong("rank") : 0;
                                 if (rank > 0) txt_challenge_rank->text = numberText(rank);
                             }));
}

void UINewMatchOver::showDecks() {
    const bool is_coop = match_type == GameConst::MatchType::co_op_pve;
    const int member_id = player_user_data->member_id;
    const auto& brains = getLogicMatchRoom()->getBrains();
    // Takes the first brain that isn't the player's own, so at most one other deck is shown.
    const auto other =
        std::ranges::find_if(brains, [&](const auto& brain) { return brain->getMemberID() != member_id; });
    // Both pairs go first, so that a pair from another kind of match can't stay beside the new
    // one.
    hideEach(pvp_opponent_deck, pvp_player_deck, coop_other_deck, coop_player_deck);
    const auto show = [&](Ref<UINewMatchOver_PlayerDeck> panel, const LogicMatchBrain& brain) {
        setShown(panel, true);
        panel->Setup(match_type, brain);
    };
    show(is_coop ? coop_player_deck : pvp_player_deck, getLogicMatchRoom()->getBrain(member_id));
    // A challenge shows the player's deck alone, even if the room has another brain. The check
    // against end() also guards the dereference in the next step.
    const bool has_other = other != brains.end() && match_type != GameConst::MatchType::challenge;
    if (has_other) show(is_coop ? coop_other_deck : pvp_opponent_deck, **other);
    root_play_decks->setActive(true);
}

// ---- rewards

void UINewMatchOver::ResultItem::show(std::string value) const {
    txt_result_value->text = std::move(value);
    setShown(txt_result_value, true);
    root_result->setActive(true);
}

void UINewMatchOver::BattlePassResultItem::set_is_active(bool active) const {
    root_result->setActive(active);
    setShown(txt_empty, !active);
}

// The default title is set first because the branches may replace it, and the heading is decided
// last because it depends on which nodes the branches have turned on.
void UINewMatchOver::SetupReward() {
    using namespace GameConst::MatchType;
    const auto ack = playerAck();
    // Each link of this chain may be missing, which leaves the rewards null. The methods below
    // accept that and show what can be shown without them.
    const auto exchange = ack ? ack->exchange_result<ExchangeResult>() : nullptr;
    const Rewards rewards = exchange ? exchange->reward_data_set : nullptr;
    txt_reward_title->text =
        uiText(isAnyOf(match_type, {single_mode, arena}) ? "COLOSSEUM_END_REWARD_TITLE" : "MATCH_OVER_REWARD_TITLE");

    // A friendship match takes none of these branches and keeps the whole result area off at the
    // end.
    if (match_type == co_op_pve)
        showCoopResult(rewards);
    else if (match_type == guild_raid)
        part_guildhunting_reward->setActive(showPayment(reward_guildhunting_join, rewards));
    else if (match_type != friendship)
        showCommonReward(rewards);

    if (rewards) {
        showEventReward(reward_event, rewards->array_reward_event_token);
        showEventReward(reward_event_coin, rewards->array_reward_event_coin);
        // All coins share one picture, while the number beside it is the sum over all of them.
        for (const RewardItemInfo& coin : rewards->array_reward_event_coin)
            Icons::GetPaymentIcon(GameConst::RewardType::event_coin, coin.ref_id, into(reward_event_coin.img_result));
    }

    // A heading over nothing would only puzzle.
    const auto shown = [](std::initializer_list<Ref<Node>> parts) {
        return std::ranges::any_of(parts, [](const auto& part) { return part->active(); });
    };
    // The common part is turned on before its rows are filled, so it proves nothing alone, and one
    // of its rows must be on as well. The battle pass block counts even at 0 points, since it then
    // shows its own text.
    const bool has_common =
        part_reward_common->active() && shown({reward_cardpack_slot.root_result, reward_gold.root_result,
                                               reward_battlepsss_point.root, aleady_rewarded});
    root_result->setActive(match_type != friendship &&
                           (has_common || shown({part_result_coop, part_guildhunting_reward, part_reward_event})));
}

// Tokens of the board, or coins of a fair; a victory may bring both.
void UINewMatchOver::showEventReward(const ResultItem& item, const std::vector<RewardItemInfo>& gained) {
    // Counts of 3 and 2 are shown as one 5. The sum has 64 bits, so many large entries can't
    // overflow it.
    std::int64_t sum = 0;
    for (const RewardItemInfo& one : gained) sum += one.count;
    // With nothing gained the row is left as it was, not hidden, and the event part isn't turned
    // on.
    if (sum < 1) return;
    item.show(std::to_string(sum));
    part_reward_event->setActive(true);
}

void UINewMatchOver::showCommonReward(const Rewards& rewards) {
    using namespace GameConst::MatchType;
    part_reward_common->setActive(true);
    const bool is_own_victory = !is_replay && !isWatched() && is_win();
    // Card packs come only from a victory of the local player, so defeats, replays and watched
    // matches skip the whole slot.
    if (is_own_victory && isAnyOf(match_type, {ranked, tutorial})) showCardPack();
    // Needs an answer that really says there was no gold. While the rewards are missing, the
    // default title stays, because the reason isn't known.
    if (is_own_victory && match_type == ranked && rewards && rewards->reward_gold < 1)  // the day has a limit
        txt_reward_title->text = uiText("RESULT_NO_MORE_GOLD");
    // showPayment runs for each match type that gets here. Only when it shows nothing in
    // single_mode is the note set: on after a victory, off after a defeat.
    if (!showPayment(reward_gold, rewards) && match_type == single_mode) aleady_rewarded->setActive(is_win());
    showBattlePassPoints(rewards);
}

// Matches pay gold. The first victory in a practice stage may bring rubies or cards instead.
bool UINewMatchOver::showPayment(const ResultItem& item, const Rewards& rewards) {
    if (!rewards) return false;
    // The first kind that is present wins and the rest are not shown: with both 50 gold and 5
    // cash, the row reads 50 with the coin picture.
    if (rewards->reward_gold > 0) {
        setSprite(item.img_result, "coin");
        item.show(grouped(rewards->reward_gold));
    } else if (rewards->reward_cash > 0) {
        setSprite(item.img_result, "ruby");
        item.show(grouped(rewards->reward_cash));
    } else if (!rewards->array_reward_card_item.empty()) {
        // Only the first card is shown. The branch has already made sure that there is one.
        const RewardCardItemInfo& card = rewards->array_reward_card_item.front();
        setSprite(item.img_result, RefActor::GetActor(card.ref_id)->icon);
        item.show(times(card.original_count));
    } else {
        return false;
    }
    return true;
}

void UINewMatchOver::showCardPack() {
    const auto show = [this](const std::string& picture, std::string name, int rarity) {
        setSprite(reward_cardpack_slot.img_result, picture);
        reward_cardpack_slot.show(std::move(name));
        // Rarity 1 turns on effect 0. With four effects, a rarity of 6 is held at index 3 and a
        // rarity of 0 at index 0, so the lookup stays in range.
        cardpack_rarity_effects.at(std::clamp<int>(rarity - 1, 0, std::ssize(cardpack_rarity_effects) - 1))
            ->setActive(true);
    };
    // Turned on before the pack is known, so that the row is also visible when the stack is full.
    reward_cardpack_slot.set_is_active(true);
    const auto slot = newlyWonPack(playerAck().get());
    // No new pack after a victory is taken to mean a full stack. A general picture stands in, and
    // the value text is hidden as there is no name to show.
    if (!slot) {
        root_cardpack_stack_is_full->setActive(true);
        setSprite(reward_cardpack_slot.img_result, "LootBox_Main");
        setShown(reward_cardpack_slot.txt_result_value, false);
    } else if (slot->reward_type == GameConst::RewardType::unpack_card_pack) {
        // The same id field points into two tables: card packs for this reward type, rune boxes
        // for the others. An id that isn't found leaves the picture and the text as they were.
        if (const auto* const pack = RefDataManager::FindRefData<RefCardPack>(slot->cardpack_ref_id))
            show(pack->icon, StringManager::GetCardPackName(pack->id), pack->GetRandomCardRarityKey());
    } else if (const auto* const box = RefDataManager::FindRefData<RefRuneBox>(slot->cardpack_ref_id)) {
        show(box->custom_thumbnail, StringManager::GetRunPackName(box->rune_box_id), box->rarity);
    }
}

void UINewMatchOver::showBattlePassPoints(const Rewards& rewards) {
    using namespace GameConst::MatchType;
    const int points = rewards ? rewards->reward_battle_pass_point : 0;
    // Ranked and tutorial matches keep the block at 0 points and show the empty text. Other types
    // hide it, and so does a missing answer.
    reward_battlepsss_point.set_is_show(rewards && (points > 0 || isAnyOf(match_type, {ranked, tutorial})));
    reward_battlepsss_point.set_is_active(points > 0);
    // The value and the tooltip texts below are filled only when there are points to explain.
    if (points <= 0) return;

    // The settings are keyed by a hash of their name, so a name must be spelled exactly as in the
    // data.
    const auto setting = [](std::string_view name) { return RefBattlePassConfig::GetIntValue(hash31(name)); };
    const auto& pass = userData().battle_pass_data_manager()->battle_pass;
    reward_battlepsss_point.show(std::to_string(points));
    txt_victory_amount->text = uiText("MATCH_OVER_TOKEN_TOOLTIP_WIN", setting("battle_pass_point_match_reward_win"));
    txt_defeat_amount->text = uiText("MATCH_OVER_TOKEN_TOOLTIP_LOSE", setting("battle_pass_point_match_reward_lose"));
    txt_daily_defeat_obatainmable__amount->text =
        uiText("MATCH_OVER_TOKEN_TOOLTIP_LOSE_DESC", pass ? pass->daily_lose_point_limit : 0,
               setting("battle_pass_point_match_reward_lose_daily_limit"));
}

void UINewMatchOver::showCoopResult(const Rewards& rewards) {
    part_result_coop->setActive(true);
    const std::int64_t gold = rewards ? rewards->reward_gold : 0;
    // The text about tickets comes first, but only for the player's own match without gold.
    // Otherwise the daily limit is named, and if the league has no entry for it, the title from
    // SetupReward stays.
    if (gold < 1 && !is_replay && !isWatched() && !MainBattleCoopTicket::paysForWaves())
        txt_reward_title->text = uiText("CO_OP_TICKET_CHARGE_ERROR_TOAST");
    else if (const auto day = RefMatchRewardByDaily::get(match_type, userData().league()->cur_league_id()))
        txt_reward_title->text = uiText("CO_OP_MATCH_OVER_BATTLE_REWARD_TITLE", grouped(day->daily_reward_gold_limit));
    reward_coop_gold.show(grouped(gold));
    // Whole division drops the part of a second that is left over.
    result_coop_time.show(minutesAndSeconds(match_all_frame / FrameTime::per_second));
    result_coop_wave.show(uiText("CO_OP_UNLOCK_WAVE", getLogicMatchRoom()->getCoopWave()));
}

void UINewMatchOver::CheckMissions() {
    // A replay must not count towards the quests a second time.
    if (is_replay) return;
    userData().updateNewQuestInGame(MatchLog_MissionInfo::createInfo(*getLogicMatchRoom()));
    if (isWatched()) {
        // Streak and points are those of somebody else.
    } else if (!match_end_ack_second) {
        // With no second answer at all, the streak is reported as 0. An answer that lacks this
        // player is another case: it goes to the next branch and changes nothing.
        userData().updateNewQuestWinningStreak(0);
    } else if (const auto ack = playerAck()) {
        // A streak of -1 means that there is no value to report, while a 0 is passed on.
        if (ack->streak() != -1) userData().updateNewQuestWinningStreak(ack->streak());
        // Only gains count, so a loss of points takes nothing away from a quest. Without a hero
        // the id is -1.
        if (ack->point_delta() > 0)
            userData().updateNewQuestCrownPoint(ack->point_delta(), ref_player_hero ? ref_player_hero->id : -1);
    }
    // Comes last, so that the check sees the updates made above.
    userData().checkNUpdateNewQuest();
}

// ---- a raid

void UINewMatchOver::PrepareGuildHuntingUI(const MatchClient& match_client) {
    // Dereferenced at once, so this may be called only for a match whose room is a raid.
    const LogicMatchRoom_GuildHunting& room = *match_client.getLogicMatchRoom<LogicMatchRoom_GuildHunting>();
    const RefGuildMatchRaidSequence& raid = *room.getRaid().CurrentSequence;
    raid_slot_id = room.getCreateInfo<LogicMatchRoomCreateInfo_GuildHunting>()->raid_slot_id;
    txt_guildhunting_stage_title->text = StringManager::GetMatchMapName(room.getRefMap()->GetKey()) + " – " +
                                         uiText("GUILD_HUNT_AREA_COUNT", raid.sequence);

    guild_hunting_total_point = toInt32(room.GetMatchLog_Summery(match_client.getPlayerMemberID())->total_damage);
    txt_guildhunting_result_ponit->text = grouped(guild_hunting_total_point);
    // Asked before the refresh below, since afterwards the known high score may already hold this
    // battle.
    rt_guildhunting_new_high_score_achive->setActive(GuildHuntingSystem::IsOverHighScore(guild_hunting_total_point));

    // The range must be set before any value, because showRaidPoints takes the goal for its texts
    // from the slider's maximum.
    for (const Ref<Slider>& gauge : {sld_before_gauge, sld_result_gauge})
        gauge->setRange(0, static_cast<float>(raid.raid_point_goal));
    // A first value, used until the refresh answers.
    showRaidPointsBefore(GuildHuntingSystem::GetRaidPoint(raid, raid_slot_id));
    rt_guildhunting_sld_eff->setActive(false);
    // What is known may hold this battle already, after a restart. The answer always does.
    GuildHuntingSystem::RefreshGuildHunting(
        true, whileAlive(this, [this, raid = room.getRaid().CurrentSequence] {
            // Takes this battle's damage out of the refreshed total: 1000 points with 250 dealt
            // just now gives 750 before. The sequence is captured as a pointer because the local
            // reference is gone by then.
            showRaidPointsBefore(GuildHuntingSystem::GetRaidPoint(*raid, raid_slot_id) - guild_hunting_total_point);
            if (root_guildhunting_inform->active()) StartGaugeEffect();  // it comes late
        }));
}

void UINewMatchOver::showRaidPointsBefore(int points) {
    // The subtraction in the refresh can fall below zero when the total lacks this battle: 100
    // less 250 would be -150, which becomes 0.
    guild_hunting_before_point = std::max(points, 0);
    sld_before_gauge->set(static_cast<float>(guild_hunting_before_point));
    // Brings the moving gauge to the same start, so that the later animation shows just what this
    // battle added.
    showRaidPoints(static_cast<float>(guild_hunting_before_point));
}

void UINewMatchOver::showRaidPoints(float points) {
    sld_result_gauge->set(points);
    // Read back from the slider instead of taken from the argument, so that the texts can't
    // disagree with the gauge.
    const int reached = toInt32(sld_result_gauge->get()), goal = toInt32(sld_result_gauge->maximum());
    // The product needs 64 bits: 30 million times 100 is already too large for 32. Division rounds
    // down, so 999 of 1000 reads 99% and 100% appears only at the goal. A goal of 0 gives 0%.
    const auto percent = goal > 0 ? std::int64_t{reached} * 100 / goal : 0;
    txt_guildhunting_stage_acc_point->text = formatText("{0:N0}/{1:N0}", reached, goal);
    txt_guildhunting_stage_clear_ratio->text =
        formatText("{0} : {1}%", uiText("GUILD_HUNT_AREA_DAMAGE_TITLE"), percent);
    const float width = sld_before_gauge->node()->size().x;
    // The position is measured from the middle of the gauge. At a width of 400, a share of 0.25
    // gives -100 and a share of 0.5 gives 0.
    rt_guildhunting_sld_eff->setAnchoredPosition({width * (sld_result_gauge->share() - 0.5f), 0});
}

void UINewMatchOver::OnAnimationProcess(int index) {
    // The other steps of the animation need nothing from this screen.
    if (index == 11) StartGaugeEffect();
}

void UINewMatchOver::StartGaugeEffect() {
    // The cue isn't bound to a raid, so other match types are turned away here.
    if (match_type != GameConst::MatchType::guild_raid) return;
    const auto before = static_cast<float>(guild_hunting_before_point);
    // May be started by the cue and again by a late refresh, each time from the points known at
    // that moment.
    start(this, GuildHuntingGaugeuUpProgress(before, before + static_cast<float>(guild_hunting_total_point), 1));
}

Routine UINewMatchOver::GuildHuntingGaugeuUpProgress(float from, float to, double seconds) {
    rt_guildhunting_sld_eff->setActive(true);
    // Goes by the clock and not by frames, so the frame rate doesn't change how long it takes.
    // From 300 to 420 in one second, a quarter of a second shows 330.
    for (const double began = engine::now(); engine::now() - began < seconds; co_await NextFrame{})
        showRaidPoints(std::lerp(from, to, static_cast<float>((engine::now() - began) / seconds)));
    // The last step of the loop falls short of the end, so the exact total is set here. It also
    // covers a duration of 0, for which the loop never runs.
    showRaidPoints(to);
    rt_guildhunting_sld_eff->setActive(false);
}

}  // namespace tarnhold
