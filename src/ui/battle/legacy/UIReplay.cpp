/*
 * Runs a HUD for watching a recorded match, with a deck panel for each player, the clocks and the
 * speed and close buttons. PrepareBattle accepts a replay client, notes the log's last frame and
 * hands a brain to each deck panel. The panels then poll revisions in their own onFrame, while
 * UIReplay's onFrame drives the clocks. Show hides the parts and starts appear, which reveals
 * those that fit the match type and later calls the match-start callback.
 */
#include "ui/battle/legacy/UIReplay.h"

#include "core/time/FrameTime.h"
#include "match/sim/log/MatchLog.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/text/LocalText.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

// ---- a player's name and numbers

void UIReplay_PlayerDeck_Info::Setup(const MatchLog_Player& player) {
    using namespace GameConst::MatchType;
    // The match type is asked of UIReplay2, not of UIReplay.
    const int type = UIReplay2::instance()->getMatchType();
    // In training, client 0 is the computer's side and gets its name from the string table instead
    // of from user data.
    const bool is_trainer = type == training && player.client_id == 0;
    std::string name =
        is_trainer ? StringManager::GetName(Const::ActorID_Soldier) : engine::literal(player.user_data->name);
    // Other match types show the bare name, without level or special colour.
    if (type != ranked && type != training) {
        player_name->text = name;
        return;
    }
    // The colour tags are added after engine::literal has handled the name, so they still work as
    // markup.
    if (!is_trainer && StringManager::CheckGM(player.user_data->name)) name = "<color=#ffdc51>" + name + "</color>";
    player_name->text = formatText("<size=13><i><color=#fbcb6f>{0}</color></i></size> {1}",
                                   levelText(player.user_data->castle_level), name);
}

void UIReplay_PlayerDeck_Status::Setup(LogicMatchBrain& brain) {
    // The client comes from the UIReplay singleton, so UIReplay must have taken its match before a
    // panel is set up.
    _match_client = UIReplay::instance()->getMatchClient();
    _brain = &brain;
    brain_revision = population_revision = -1;
}

void UIReplay_PlayerDeck_Status::onFrame() {
    if (!_match_client) return;
    if (takeRevision(brain_revision, _brain->getRevision())) {
        const int mana = _brain->getMana().toInt();
        NumberCount::of(txt_mana)->StartCount(std::exchange(_mana, mana), mana, "{0}", "N0");
        setShown(txt_boost, false);
        txt_tier->text = uiText("STATISTICS_TIERUP_NTIER", _brain->getTier());
    }
    const LogicMatchCardDeck& deck = _brain->getCardDeck();
    // The deck has a revision of its own, so a change of mana alone leaves the population text as
    // it is.
    if (!takeRevision(population_revision, deck.getRevision())) return;
    // Challenge matches show just the count. Elsewhere 12 of 50 reads "12/50", and the full mark
    // appears once the count reaches the current limit.
    const bool has_limit = _brain->getMatchType() != GameConst::MatchType::challenge;
    const int count = deck.getPopulation().toInt(), limit = deck.getPopulationMax().toInt();
    txt_population->text = has_limit ? formatText("<color=#D8DC5FFF>{0}</color><size=12>/{1}</size>", count, limit)
                                     : formatText("<color=#D8DC5FFF>{0}</color>", count);
    setShown(txt_population_max, has_limit && count >= limit);
}

// ---- a player's panel

void UIReplay_PlayerDeck::Setup(LogicMatchBrain& brain) {
    _match_client = UIReplay::instance()->getMatchClient();
    _brain = &brain;
    _card_deck_revision = -1;  // the hand is drawn as soon as the panel is seen
    _next_update_score = 0;
    _pre_player_hp_ratio = 1;
    // The card item is only a template for the rows, and the health text waits for sudden death.
    hideEach(item_card_source, text_burning_hp);
    // The name panel needs a match log; without one it keeps its text. The member ID is an index
    // into the log's members, and at() throws if it is out of range.
    if (const auto& log = _match_client->getCreateInfo().getMatchLog(); info && log)
        info->Setup(*log->members.at(brain.getMemberID()));
    item_hero->Setup(brain.getHeroCard());
    item_hero_skill->Setup(brain.getHeroCard());
    item_return->Setup(brain.getHeroCard());
    setShown(item_hero->icon_random, brain.getUserData()->random_hero);
    if (text_user_name) text_user_name->text = engine::literal(brain.getUserData()->name);
    const auto* const icon = RefDataManager::FindRefData<RefHonorPlayerIcon>(brain.getPlayerIcon());
    if (icon_profile && icon) setSprite(icon_profile, icon->icon);
    status->Setup(brain);
}

void UIReplay_PlayerDeck::SetRandomCard(int index) {
    // An index outside the rows made so far is ignored; the sign is tested first because size
    // comparison alone wouldn't do for negatives.
    if (index >= 0 && index < item_card_list.size()) setShown(item_card_list.at(index)->icon_random, true);
}

void UIReplay_PlayerDeck::onFrame() {
    if (!_match_client) return;
    if (takeRevision(_card_deck_revision, _brain->getCardDeck().getRevision())) drawHand();
    // takeTurn stands last, so the one-second timer is touched only in sudden death and by panels
    // that have a health text.
    if (text_burning_hp && _brain->getMatchRoom().isSuddenDeathMode() && takeTurn(_next_update_score, 1))
        countCastleHealth();
}

void UIReplay_PlayerDeck::drawHand() {
    const bool is_team = _brain->getMatchType() == GameConst::MatchType::team_3v3;
    const int count = is_team ? 4 : RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount);
    auto cards = _brain->getCardDeck().getCards();
    // Resizing the local copy makes cards[count] exist even for a short hand. In a team match
    // count is 4, so five entries remain: the first four fill the rows, and the fifth goes unused,
    // as only other match types show a default spell.
    cards.resize(count + 1);
    for (int i = 0; i < count; ++i) item_card_list.take(i, item_card_source, item_card_root)->Setup(cards[i]);
    if (!is_team) item_default_spell->Setup(cards[count]);
}

void UIReplay_PlayerDeck::countCastleHealth() {
    setShown(text_burning_hp, true);
    const float percent = castlePercent(*_brain, 0.05f, 0.1f);
    const Ref<NumberCount> counter = NumberCount::of(text_burning_hp);
    // Half a second lets the count finish before the next update, a second later.
    counter->duration = 0.5f;
    counter->StartCount(std::exchange(_pre_player_hp_ratio, percent), percent, "{0}<size=19>%</size>", "F1");
}

// ---- the screen

void UIReplay::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
    // Only screens that pass the aspect check and have a notch get the shifted top and bottom
    // bars.
    if (!CorrectAspectRatio::checkAspectRatio() || !UIMain::have_notch()) return;
    pivot_top->setAnchoredPosition({pivot_top->anchoredPosition().x, -32});
    pivot_bottom->setAnchoredPosition({pivot_bottom->anchoredPosition().x, 10});
}

void UIReplay::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    if (match_client) {
        const MatchParams& param = match_client->getCreateParam();
        // A client of another kind leaves this HUD as it was: no decks, and no reset of clock or
        // speed. A null client skips the decks but still resets the state below.
        if (param.get(MatchClientConst::Param::sync_worker_type) != LogicMatchConst::SyncWorkerType::replay) return;
        _replay_end_frame = param.get(MatchClientConst::Param::match_log_for_replay)->elapsed_frame;
        // Must follow the base call, because each panel fetches the match client back from this
        // singleton.
        setupDecks();
    }
    _next_update_time = 0;
    _sudden_death_mode = false;
    setSpeed(1);
    setShown(timer_animator, true);
    setShown(txt_sta_burning_time, false);
}

void UIReplay::setupDecks() {
    const auto& allies = getLogicMatchRoom()->getBrains(getMatchClient()->getPlayerTeamType());
    const auto& opponents = getLogicMatchRoom()->getBrains(getMatchClient()->getOpponentTeamType());
    if (getMatchType() == GameConst::MatchType::team_3v3) {
        for (std::size_t i = 0; i < player_deck_3v3.size(); ++i) {
            // Players are paired with panels by position; at() throws if a side has fewer than
            // three brains.
            player_deck_3v3[i]->Setup(*allies.at(i));
            opponent_deck_3v3[i]->Setup(*opponents.at(i));
        }
        return;
    }
    const auto setup = [](Ref<UIReplay_PlayerDeck> deck, LogicMatchBrain& brain) {
        deck->Setup(brain);
        deck->SetupHeroEdge(brain.getMatchStartMember()->hero_edge);
    };
    setup(player_deck, getMatchClient()->getPlayerBrain());
    // Challenge matches come through here too, so they need an opponent brain although appear
    // hides that panel.
    setup(opponent_deck, *opponents.at(0));
}

void UIReplay::Show() {
    UISingletonBattle::Show();
    // Everything is hidden until appear decides what this match type needs.
    hideEach(pivot_top, pivot_bottom, tr_limpidity_btn, btn_record, image_recoding_state, btn_share);
    pivot_record_option->setActive(UIRecord_Option::instance()->use_authority);
    // OnReplyEnd and OnBtnClose switch these off, so each showing has to switch them on again.
    btn_pause->interactable = btn_timescale->interactable = btn_close->interactable = true;
    start(this, appear());
}

Routine UIReplay::appear() {
    // The layout is revealed only once the current frame has ended.
    co_await EndOfFrame{};
    const bool is_challenge = getMatchType() == GameConst::MatchType::challenge,
               is_team = getMatchType() == GameConst::MatchType::team_3v3;
    // The replay UI option is inverted: when it is set, the bars stay hidden.
    showAll(std::array{pivot_top, pivot_bottom, tr_limpidity_btn},
            !UIRecord_Option::instance()->getShowOption_Index(UIRecord_Option::key_index_replay_ui));
    showAll(std::array{tr_challenge_left, tr_challenge_right}, is_challenge);
    showAll(std::array{tr_player_3v3, tr_opponent_3v3}, is_team);
    // An ordinary match shows both decks, a challenge the player's alone, and a team match
    // neither, since it has its own groups.
    setShown(player_deck, !is_team);
    setShown(opponent_deck, !is_team && !is_challenge);
    txt_remain_time->node()->parent()->setActive(!is_challenge);
    for (const auto& deck : {player_deck, opponent_deck})
        if (deck->node()->active()) deck->OnFrameAnimation();
    co_await Seconds{3};
    // The callback is fetched after the wait and called right away.
    UIMatchStart::instance()->getMatchStartCompleteCallback()();
}

void UIReplay::onFrame() {
    const Ptr<LogicMatchRoom> room = getLogicMatchRoom();
    if (!room) return;
    // A challenge shows tenths of a second, so it refreshes ten times a second until sudden death;
    // everything else once.
    const bool counts_tenths = getMatchType() == GameConst::MatchType::challenge && !room->isSuddenDeathMode();
    if (!takeTurn(_next_update_time, counts_tenths ? 0.1 : 1)) return;
    if (room->isSuddenDeathMode())
        enterSuddenDeath();
    else
        counts_tenths ? updateChallengeClock() : updateMatchClock();
    // This clock keeps running in sudden death. Frames past the end of the log would give a
    // negative time, so it stops at 0.
    txt_replay_remain_time->text =
        minutesAndSeconds(std::max(toInt32(getTimer()->frameToTime(_replay_end_frame - room->getFrame())), 0));
}

void UIReplay::enterSuddenDeath() {
    // onFrame comes here on each turn of sudden death; the flag lets the music and sound start
    // just once per match.
    if (std::exchange(_sudden_death_mode, true)) return;
    setShown(timer_animator, false);
    setShown(txt_sta_burning_time, true);
    SoundControl::PlayBGM_SuddenDeath();
    SoundControl::PlayUISound(Const::UISound_Battle_BurningTimeStart);
}

void UIReplay::updateChallengeClock() {
    const auto room = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_Challenge>();
    const int frame = room->getFrame();
    // Splits the frame into whole seconds and the rest. If per_second were 30, frame 1845 would
    // give 61 seconds, and the 15 frames left over ".5".
    txt_challenge_time->text = minutesAndSeconds(frame / FrameTime::per_second);
    txt_challenge_frame->text = numberText(FrameTime::FrameToTime(frame % FrameTime::per_second), ".0");
    txt_wave_sequence->text = std::to_string(room->getWaveSequence());
}

void UIReplay::updateMatchClock() {
    const int seconds = toInt32(getTimer()->frameToTime(getLogicMatchRoom()->getMatchRemainFrame()));
    // The last minute switches the timer's look: 61 seconds gives 0 and 60 gives 1. The same value
    // is the animator's parameter and the start position of the state, so the pose is right at
    // once.
    const float ratio = seconds <= 60 ? 1 : 0;
    timer_animator->setFloat(id_timer_ratio, ratio);
    timer_animator->play(id_timer_ratio, 0, ratio);
    txt_remain_time->text = minutesAndSeconds(seconds);
}

void UIReplay::onPause(bool paused) {
    if (!paused) hideEach(btn_record, image_recoding_state);
}

void UIReplay::OnReplyEnd() {
    // Closing stays possible after the replay has ended.
    btn_pause->interactable = btn_timescale->interactable = false;
}

void UIReplay::OnBtnTimeScale() {
    // setSpeed changes just the stored value and the label; the line below applies it to the
    // match.
    setSpeed(UIReplay2::nextSpeed(_time_scale));
    TimeScaleControl::setScale(pause_layer, _time_scale);
}

void UIReplay::setSpeed(float speed) {
    _time_scale = speed;
    text_timescale->text = formatText("x{0}", speed);
}

void UIReplay::OnBtnClose() {
    const auto overlay = UIFieldOverlay::of(getMatchClient());
    // A press is ignored while the search screen is up, while the field is still zooming, or after
    // an earlier press.
    if (UISearchOpponent::isShown() || (overlay && overlay->zoom_control->isTweening()) || !btn_close->interactable)
        return;
    btn_close->interactable = false;
    Hide();
    if (!getMatchClient()) return;
    // Drops the replay's speed before the way back to the castle is animated.
    TimeScaleControl::reset();
    SoundControl::PlayBGM_UI();
    UISearchOpponent::instance()->StartGoBackCastleAnimation(false, 0);
}

void UIReplay::OnBtnRecordOption() {
    if (!UIRecord_Option::isShown()) UIRecord_Option::instance()->Show();
}

}  // namespace tarnhold
