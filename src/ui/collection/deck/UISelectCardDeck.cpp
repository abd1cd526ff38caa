/*
 * Runs the screen on which a player builds a challenge deck: the season's hero first, then one of
 * the offered cards per step. Show looks at the status of the run and begins it, resumes it or
 * goes straight to the match. A choice goes to the server, the chosen card flies to its slot, and
 * OnMoveCardComplete moves on to the next step. Animation cues arrive in OnAnimationProcess, where
 * _state decides whether they deal new cards, start the match or close the screen. The server's
 * rows are the record of the run, and Show rebuilds the screen from them.
 */
#include "ui/collection/deck/UISelectCardDeck.h"

#include "core/codec/MsgPackMessage.h"
#include "core/constants/NetConst.h"
#include "core/math/Random.h"
#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICard.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "ui/shared/Answers.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// The values of status_mode that Show tells apart. With another value it resets the widgets but
// doesn't open the window.
constexpr int challenge_not_begun = 0, challenge_choosing = 1, challenge_complete = 2;

// Asked for at each use and not kept, because a server answer can change the status between two
// steps.
const UserChallengeMode& challengeRun() {
    return *userData().challenge_mode_data_manager()->ChallengeMode();
}

const auto& challengeOffers() {
    return userData().challenge_mode_data_manager()->ChallengeModeSlotMap();
}

}  // namespace

void UISelectCardDeck::InitSingleton() {
    UIWindow::InitSingleton();
    LegendEffectOff();
    for (const Ref<UICard>& card : selectable_cards) {
        onPress(
            card->tr_max_count_root, [this, card] { ActiveToolTip_MaxCount(card); },
            [this] { InActiveToolTip_MaxCount(); });
    }
}

void UISelectCardDeck::Show() {
    animator->rebind();
    setShown(background, true);
    background->SnapScreen();
    setShown(tr_select_effect_slot, false);
    // A completed deck switches this button off, so a new opening has to switch it on again.
    btn_close->interactable = true;
    // Show also runs again after a refused choice and after a season change, so everything from
    // the earlier round is cleared before the rows are read.
    Setup();
    if (const auto start_button = UIChallengeModeInfo::instance()->btn_start) start_button->interactable = true;
    SoundControl::PlayUISound(Const::UISound_UI_Challenge_Select_Deck_Appear);

    const auto syncAndTell = [](const MsgPackMessage& answer) {
        // Even a refusal may carry newer data, so it is taken in before the player is told.
        userData().SyncData(answer);
        tellFailure(answer);
    };
    switch (challengeRun().status_mode) {
        case challenge_not_begun:
            // The window opens in beginChoosing, and so only once the server has accepted the
            // beginning.
            return HttpClient::ChallengeMode_Begin(
                underLockAndIndicator(this, {.refused = syncAndTell, .then = [this] { beginChoosing(); }}));
        case challenge_choosing:
            return beginChoosing();
        case challenge_complete:
            // The deck was finished earlier, so it is shown once more and the match starts at
            // once. _state stays idle here, which keeps the cues of the "disappear" animation from
            // starting it a second time.
            showSeasonsHero();
            RestoreDeckUI();
            UIWindow::Show();
            fire(animator, "disappear");
            return StartChallengeMatch();
    }
}

void UISelectCardDeck::Setup() {
    _state = State::idle;
    cur_step = challengeRun().status_deck;
    list_selected_deck.clear();
    LegendEffectOff();
    showAll(std::array{tr_arrow_root, tr_effect_square, tr_tooltip_root, tr_effect_normal_select}, false);
    setShown(tr_effect_hexagon, true);
    ui_hero_edge->Disable_Object();
    // into() gives the setter that icon loaders write to; here it is called directly with the
    // empty sprite.
    for (const Ref<Image>& slot : selected_cards) into(slot)(sprite_empty_slot);
    showAll(selected_cards_deco, false);
    showAll(selectable_cards, false);
}

void UISelectCardDeck::beginChoosing() {
    // Read again, because beginning the run may have moved status_deck since Setup.
    cur_step = challengeRun().status_deck;
    showSeasonsHero();
    RestoreDeckUI();
    doCurrentStep();
    // With this state the next ready cue deals the cards and returns to idle.
    _state = State::change;
    UIWindow::Show();
    pointAtSlot(cur_step);
    fire(animator, "appear");
    fire(animator, "cardin");
}

void UISelectCardDeck::showSeasonsHero() {
    hero_id = challengeRun().season_hero;
    const Row<RefActor> hero = RefActor::GetActor(hero_id);
    // The hero owns entry 0 of the list and slot 0. The list is made long enough for front(), and
    // a second call replaces the hero and doesn't add another.
    if (list_selected_deck.empty()) list_selected_deck.resize(1);
    list_selected_deck.front() = hero;
    putIntoSlot(0, hero->icon);
}

void UISelectCardDeck::RestoreDeckUI() {
    // Slot 0 is the hero's, so showSeasonsHero must have run first to keep list positions and
    // slots in step. With cur_step 3, the first two taken offers in map order fill slots 1 and 2.
    // Status 1 marks a taken offer.
    int slot = 1;
    for (const auto& [id, offer] : challengeOffers()) {
        if (slot >= cur_step) break;
        if (offer->deck_slot_status != 1) continue;
        putIntoSlot(slot++, list_selected_deck.emplace_back(RefActor::GetActor(offer->card_ref_id))->icon);
    }
}

int UISelectCardDeck::RefreshSlot() {
    int slot = 0;
    for (const auto& [id, offer] : challengeOffers()) {
        const Row<RefActor> actor = offer ? RefActor::GetActor(offer->card_ref_id) : nullptr;
        // Stops at the first offer without a card, so the result is the number of entries before
        // that gap. They are appended to list_selected_deck, which isn't cleared here.
        if (!actor) break;
        if (slot == 0) {
            ui_hero_edge->Setup(heroEdgeOf(actor->id));
            ui_hero_edge->OnEdgeAnimation();
        }
        list_selected_deck.push_back(actor);
        putIntoSlot(slot++, wornIcon(*actor));
    }
    return slot;
}

void UISelectCardDeck::putIntoSlot(int slot, const std::string& icon) {
    // Slots past the end are ignored. Below it, selected_cards_deco must have an entry for each
    // slot in selected_cards.
    if (slot >= std::ssize(selected_cards)) return;
    setSprite(selected_cards.at(slot), icon);
    setShown(selected_cards_deco.at(slot), true);
}

void UISelectCardDeck::pointAtSlot(int slot) {
    // After the last choice the step lies one past the final slot; the arrow is then hidden, and
    // no slot is looked up.
    setShown(tr_arrow_root, slot < std::ssize(selected_cards));
    if (tr_arrow_root->active()) moveOnto(tr_arrow_root, selected_cards.at(slot)->node());
}

void UISelectCardDeck::doCurrentStep() {
    showAll(tr_effect_slot, false);
    showAll(selectable_cards, false);
    // The cards_in cue shows every card that has an item, so one left from the last step would
    // come back.
    for (const Ref<UICard>& card : selectable_cards) card->ClearCardItem();
    for (const auto& [id, offer] : challengeOffers()) {
        // Sub ids count from 1: sub id 2 goes to place 1. Offers of other steps, places outside
        // the row and unknown actors are skipped.
        const int place = offer->deck_slot_sub_id - 1;
        const Row<RefActor> actor = RefActor::GetActor(offer->card_ref_id);
        if (offer->deck_slot_id != challengeRun().status_deck || place < 0 || place >= std::ssize(selectable_cards) ||
            !actor)
            continue;
        selectable_cards[place]->SetupChallengeSelect(actor, false);
        setShown(selectable_cards[place], true);
    }
    enableOffers(true);
}

void UISelectCardDeck::enableOffers(bool enabled) {
    for (const Ref<Button>& button : btns_select) button->interactable = enabled;
}

// ---- a choice

void UISelectCardDeck::OnBtnSelecetdCard(int index) {
    // The buttons count from 1, so button 1 means card 0. The server gets the index as the button
    // gave it.
    const Ref<UICard> card = selectable_cards.at(index - 1);
    if (cur_step > last_step || !collection::isShown(card)) return;
    // Blocks a second choice while the first is under way. doCurrentStep and the ready cue allow
    // taps again.
    enableOffers(false);
    SoundControl::PlayUISound(Const::UISound_UI_Challenge_Select_Deck_Select);
    HttpClient::ChallengeMode_Selection(
        index, inBackground(this, {.refused = [this](const MsgPackMessage& answer) { onRefused(answer); },
                                   .then =
                                       [this, card] {
                                           // The screen may have been closed before the answer
                                           // came. The choice still counts on the server, and the
                                           // next opening restores it.
                                           if (isOpen()) onChosen(card);
                                       }}));
}

void UISelectCardDeck::onChosen(Ref<UICard> card) {
    const Row<RefActor> actor = card->refActor();
    const Ref<Node> legend_effect =
        UIMain::instance()->ui_kelmora ? tr_effect_legend_select_kelmora : tr_effect_legend_select;
    const Ref<Node> effect = actor->rarity >= Rarity::legend ? legend_effect : tr_effect_normal_select;
    moveOnto(effect, card->node());
    setShown(effect, true);

    cur_selected_card = card;
    // Icon and rarity are copied because doCurrentStep can clear the card before the flight ends.
    str_selectedicon = actor->icon;
    selected_card_rarity = actor->rarity;
    moveOnto(move_card->node(), card->node());
    setSprite(move_card, actor->portrait_main);
    // cur_step is still the slot to be filled; it goes up only when the card lands.
    start(this, MoveSelectCard_(selected_cards.at(cur_step)->node()));
    fire(animator, "cardout");
    list_selected_deck.push_back(actor);
    // The landing and the cards_out cue both look for this state before they move on to the next
    // step.
    _state = State::change;
}

Routine UISelectCardDeck::MoveSelectCard_(Ref<Node> target) {
    target->setScale({1, 1, 1});
    // The end of the flight is reported by method name, so renaming OnMoveCardComplete means
    // changing this string too. The random sideways pull varies the path.
    const UIMoveToObj::MovetoParam move_param{.obj_base = move_card->node(),
                                              .dest_tr = target,
                                              .callback_obj = node(),
                                              .callback_name = "OnMoveCardComplete",
                                              .gravity_x = Random::Range(-0.3f, 0.3f),
                                              .gravity_y = 0.3f,
                                              .block_scaleing = true};
    move_param.CreateMoveFader()->StartMove();
    // The chosen card vanishes a frame later, when move_card is already on its way in its place.
    co_await NextFrame{};
    setShown(cur_selected_card, false);
}

void UISelectCardDeck::OnMoveCardComplete() {
    // It lands on a closed screen as well, and the next opening starts from the server's rows.
    if (_state != State::change) return;
    if (!cur_selected_card) Hide();
    // A legend lands with effect 1 and lower rarities with effect 0. Rarities above legend get
    // none.
    if (selected_card_rarity <= Rarity::legend) {
        const Ref<Node> effect = tr_effect_slot[selected_card_rarity == Rarity::legend ? 1 : 0];
        moveOnto(effect, selected_cards.at(cur_step)->node());
        setShown(effect, true);
    }
    putIntoSlot(cur_step, str_selectedicon);
    selected_card_rarity = 0;

    // The status of the run decides that the deck is full, not a count of slots.
    const bool complete = challengeRun().status_mode == challenge_complete;
    if (cur_step > 0) setShown(tr_effect_hexagon, false);
    setShown(tr_effect_square, cur_step > 0 && !complete);
    // Until here cur_step meant the slot just filled: a card that lands in slot 3 moves the arrow
    // to slot 4.
    pointAtSlot(++cur_step);
    if (!complete) return;
    setShown(tr_arrow_root, false);
    setShown(tr_select_effect_slot, true);
    btn_close->interactable = false;
    // Set before the triggers, so their cues find it: cards_out then starts the match, and leaving
    // tidies up for it. OnBtnClose is refused from now on.
    _state = State::match_start;
    fire(animator, "cardout");
    fire(animator, "disappear");
}

void UISelectCardDeck::onRefused(const MsgPackMessage& answer) {
    // A changed season isn't told as a failure, because onNewSeason has a popup of its own. After
    // the refresh, other refusals go straight back to Show, while a new season waits for that
    // popup.
    const bool is_new_season = answer.error_code() == NetConst::ErrorCode::CHALLENGE_SEASON_CHANGED;
    if (!is_new_season) tellFailure(answer);
    if (!isOpen()) return;
    // The card may have been taken all the same, and the next ones may lie there now.
    HttpClient::RefreshTimeBasedContent(GameConst::TimeBasedContentType::challenge_season_seq,
                                        underLock(this, {.refused = tellFailureAnd([this] { OnBtnClose(); }),
                                                         .then = [this, is_new_season](const MsgPackMessage& refresh) {
                                                             is_new_season ? onNewSeason(refresh) : Show();
                                                         }}));
}

void UISelectCardDeck::onNewSeason(const MsgPackMessage& answer) {
    // The remaining time is stored first, since the renewal that follows takes no argument.
    userData().RamainTickToChangeChellengeSeason = answer.get("remain_time").get<std::int64_t>();
    userData().NextSeasonTimeRenew_Chellenge();
    UISeasonEndChallenge::instance()->showIfOver(answer);
    // The popup can outlast this screen, so its handler is tied to the screen's lifetime.
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("MODE_CHALLENGE_TITLE"), uiText("ERROR_SEASON_CHANGED"),
                            whileAlive(this, [this] { Show(); }));
}

void UISelectCardDeck::OnAnimationProcess(int index) {
    // The numbers are those sent by the animations. One without a case, such as 4, is ignored.
    enum Event { ready = 1, cards_in = 2, cards_out = 3, settled = 5, leaving = 6 };
    switch (index) {
        case ready:
            if (_state == State::change) {
                // Back to idle, so that a further ready cue doesn't deal the same cards again.
                _state = State::idle;
                fire(animator, "cardin");
                SoundControl::PlayUISound(Const::UISound_UI_Challenge_Select_Deck_Appear);
            }
            return enableOffers(true);
        case cards_in:
            for (const Ref<UICard>& card : selectable_cards) {
                // Only places that doCurrentStep filled are shown; a step may offer fewer cards
                // than there are places.
                setShown(card, card->cardItem != nullptr);
                card->OnHeroEdge();
            }
            return;
        case cards_out:
            if (_state == State::match_start) return StartChallengeMatch();
            if (_state == State::close) return Hide();
            if (_state != State::change) return;
            doCurrentStep();
            // doCurrentStep has just shown the new cards, but they must stay out of sight until
            // cards_in.
            showAll(selectable_cards, false);
            return fire(animator, "cardready");
        case settled:
            setShown(tr_effect_normal_select, false);
            LegendEffectOff();
            return ui_hero_edge->OnEdgeAnimation();
        case leaving:
            if (_state != State::match_start) return;
            showAll(selectable_cards, false);
            UIChellengeModeRank::instance()->AllRefreshTime();
            return UIChallengeModeInfo::instance()->SetDontDisable();
    }
}

void UISelectCardDeck::StartChallengeMatch() {
    // Needs hero_id, so showSeasonsHero has to have run since the screen was opened.
    MatchClientFactory::getSingleton()->createChallengeMode(hero_id);
}

void UISelectCardDeck::LegendEffectOff() {
    showAll(std::array{tr_effect_legend_select, tr_effect_legend_select_kelmora}, false);
}

void UISelectCardDeck::OnBtnClose() {
    // The match is already on its way, so leaving for the info screen is no longer possible.
    if (_state == State::match_start) return;
    Hide();
    UIChallengeModeInfo::instance()->Show();
}

void UISelectCardDeck::Hide() {
    _state = State::close;
    showAll(selectable_cards, false);
    setShown(background, false);
    setShown(tr_effect_normal_select, false);
    LegendEffectOff();
    UIWindow::Hide();
}

void UISelectCardDeck::ActiveToolTip_MaxCount(Ref<UICard> card) {
    // A null card closes the tooltip.
    setShown(tr_tooltip_root, card != nullptr);
    if (!card) return;
    moveOnto(tr_tooltip_root, card->tr_max_count_root);
    // keepInside may have pushed the tooltip sideways for another card, so it is centred again
    // before onFrame fits it to the bounds. Its height is kept.
    rt_tooltip_base->setAnchoredPosition({0, rt_tooltip_base->anchoredPosition().y});
}

void UISelectCardDeck::onFrame() {
    if (tr_tooltip_root->active()) keepInside(rt_tooltip_base, rt_bound);
}

}  // namespace tarnhold
