/*
 * Runs one tile of the token board, from the tap to the flight of its reward. A tap sends a
 * request; its answer leads to onOpened, which redraws the board, hides the result again and
 * starts the flip. OnAnimationProcess then shows the face, lets the reward fly and ends the turn.
 * A screen lock covers the whole turn, and _holds_lock records that this tile must give it back,
 * at the end or when it is disabled midway. The tile of the prize also waits for the window that
 * announces it.
 */
#include "ui/events/tokens/UIEventPlate_Item.h"

#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/EventKit.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"
#include "userdata/events/EventManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

// A tile without a cell has not been turned, so it counts as no prize.
bool UIEventPlate_Item::is_top_reward() const {
    return _event_matrix && _event_matrix->reward_type == UIEventPlate::picked_top_reward_type;
}

// Tells whether a press can show contents. Packs always qualify, while the two kinds of random
// card do so only as the prize of the board.
bool UIEventPlate_Item::is_cardpack() const {
    using namespace GameConst::RewardType;
    const int type = content().type;
    return type == unpack_card_pack || (is_top_reward() && (type == card_by_league || type == card_by_rarity));
}

// The cell of the prize carries just a marker type, so its real content is looked up in the main
// slot of the board. An unturned tile, or a prize without a pick, yields an empty content.
UIEventPlate_Item::Content UIEventPlate_Item::content() const {
    if (!_event_matrix) return {};
    if (!is_top_reward())
        return {_event_matrix->reward_type, _event_matrix->reward_ref_id, _event_matrix->reward_amount};
    const auto prize = UIEventPlate::instance()->item_selected_reward_main->ref_pick();
    return prize ? Content{prize->reward_type, prize->reward_ref_id, prize->reward_amount} : Content{};
}

void UIEventPlate_Item::showFace(bool is_up) {
    setShown(icon_front, !is_up);
    setShown(icon_back, is_up);
}

void UIEventPlate_Item::Setup(const Shared<UserEventTokenMetrix>& cell, int column, int line, int event) {
    _event_matrix = cell;
    col = column;
    row = line;
    event_id = event;
    setShown(icon_boom, false);
    // The cell exists once the tile has been turned, so its presence alone decides the face. A
    // closed tile needs nothing beyond this and returns below.
    showFace(cell != nullptr);
    if (!cell) return;

    icon_back->pressed.set({this, 0, [this] { OnPointDown(); }});
    icon_back->released.set({this, 0, events::hidePackContents});
    const auto [type, ref_id, amount] = content();
    txt_reward_amount->text = UIEventPlate_Reward_Item::amountText(type, amount, is_top_reward() ? "N0" : "D");
    icon_reward->node()->setSize(type == events::Reward::card ? Float2{47.43441f, 55.5872f} : Float2{60, 60});
    Icons::GetPaymentIcon(type, ref_id, into(icon_reward));
    // This works because the board sets the state of its main slot before it sets up the tiles.
    if (is_top_reward()) UIEventPlate::instance()->CompleteFindReward();
}

void UIEventPlate_Item::SetupReward(int type, int reward_count, int reward_ref_id) {
    using namespace GameConst::RewardType;
    setShown(icon_boom, type == none);
    setShown(icon_reward, type != none);
    const bool is_vip_piece = type == vip_package_piece || type == vip_package_piece_mail;
    const bool is_counted_by_cards = type == unpack_card_pack && events::holdsRandomCards(reward_ref_id);
    // The count is optional. For a pack of random cards it depends on the player's current league
    // and may be missing; then the amount is hidden, while a count of 0 is still shown.
    const auto count =
        is_counted_by_cards ? events::cardCountOf(reward_ref_id, userData().league()->cur_league_id()) : reward_count;
    setShown(txt_reward_amount, type != none && type != honor_player_icon && !is_vip_piece && count);
    if (type == none) return;

    Icons::GetPaymentIcon(type, reward_ref_id, into(icon_reward));
    txt_reward_amount->text = UIEventPlate_Reward_Item::amountText(type, count.value_or(0), "D");
    // The first match wins, so a pack is enlarged to 1.47 only if it isn't one whose random cards
    // are counted.
    const float scale = type == cash                                       ? 1.04f
                        : is_vip_piece                                     ? 1.3f
                        : type == unpack_card_pack && !is_counted_by_cards ? 1.47f
                                                                           : 1;
    icon_reward->node()->setScale({scale, scale, 1});
}

void UIEventPlate_Item::OnPointDown() {
    if (is_cardpack())
        events::showPackContents(content().type, content().ref_id, content().amount, icon_reward->node());
}

// ---- turning it

void UIEventPlate_Item::OnBtnOpen() {
    SoundControl::PlayGroupSound("snd_ui_outgame.button_stone_tab", node());
    // A copy of the shared pointer, which keeps the record alive during the checks.
    const auto token = UIEventPlate::instance()->user_event_token();
    if (token->status == GameConst::EventToken::Status::Pick) return warn("EVENT_TOKEN_PLATE_TOAST_01");
    if (token->count < UIEventPlate::open_coin_value) return warn("EVENT_TOKEN_PLATE_TOAST_02");

    const auto opened = [this](const MsgPackMessage& answer) {
        reward_data = rewardsOf(answer);
        onOpened();
    };
    HttpClient::EventToken_GetReward(event_id, col, row, underLock(this, {.then = opened}));
}

void UIEventPlate_Item::onOpened() {
    if (!node()->activeInScene()) return;  // the event has ended meanwhile
    UIScreenLock::Show();
    // Must go with the Show above: without it onDisabled would not know that there is a lock to
    // give back.
    _holds_lock = true;
    // Gives this tile its new cell, so content() is of use only after it. It also turns the tile
    // face up, which showFace(false) undoes below so that the flip can reveal it.
    UIEventPlate::instance()->Setup();
    const auto [type, ref_id, amount] = content();
    // Kept until the flip has reached the point where the reward flies off, with the icon as the
    // place it starts from.
    _reward.emplace(type, ref_id, amount, icon_reward->node());
    UIRewardRoot::expect({&*_reward, 1});
    showFace(false);
    OnFlip();
    const auto isLeft = [](const UserEventTokenReward& reward) {
        return reward.reward_count_cur != reward.reward_count_max;
    };
    // With no reward left below its maximum, the player is told that nothing more can be won.
    if (!findRow(userData().event_manager()->event_token_reward_map, isLeft)) inform("EVENT_TOKEN_PLATE_TOAST_06");
}

void UIEventPlate_Item::OnFlip() {
    // All tiles share this one glow. It moves under the back of the tile turned last, as the first
    // child, so that it is drawn behind the reward.
    const Ref<Node> glow = UIEventPlate::instance()->tr_select_glow;
    glow->setParent(icon_back->node());
    glow->resetPlacement();
    glow->moveFirst();
    setShown(glow, true);
    SoundControl::PlayGroupSound("snd_ui_outgame.button_stone_flip", node());
    fire(item_animator, "flip");
}

void UIEventPlate_Item::OnChange() {
    fire(item_animator, "change");
}

// The indices have to come in the order 0, 1, 2. For the prize, step 1 starts the announcement
// that step 2 waits for, so without step 1 the lock would stay up.
void UIEventPlate_Item::OnAnimationProcess(int index) {
    if (index == 0) showFace(true);
    if (index == 1) letRewardFly();
    if (index == 2) start(this, release());
}

void UIEventPlate_Item::letRewardFly() {
    if (!_reward) return;
    const int type = _reward->reward_type;
    // Card pieces without a reference don't say which card powder they are. The icon then follows
    // the rarity of the first entry in the answer.
    if (type == events::Reward::card_piece && _reward->ref_id == 0 && reward_data &&
        !reward_data->array_reward_mystic_essence.empty())
        Icons::GetCardPowderIcon(reward_data->array_reward_mystic_essence.front().rarity, into(icon_reward));
    // The exchange empties _reward, so a second call returns at the top and the same reward can't
    // fly twice.
    UIRewardRoot::Show(*std::exchange(_reward, {}), 1.3f, false,
                       {.rewards = reward_data, .end = [] { UIEventPlate::instance()->MoveEndEvent(); }});
    if (is_top_reward()) start(this, announcePrize());
}

Routine UIEventPlate_Item::announcePrize() {
    // An opened pack would cover the announcement, so it waits until the pack is closed.
    co_await Until{[] { return !UINewOpenCardPack::isShown(); }, 0.1f};
    UIEventPlate::instance()->OnBtnShowCompleteFind(true);
}

// A pack opens as its flight begins, so it is up by now or never.
Routine UIEventPlate_Item::release() {
    UIEventPlate::instance()->tr_select_glow->setRotation({});
    if (is_top_reward()) {
        if (UINewOpenCardPack::isShown()) {
            // The player needs input to go through the pack, so the lock is lifted for that time
            // and set again before the announcement.
            UIScreenLock::PauseLock();
            co_await Until{[] { return !UINewOpenCardPack::isShown(); }};
            UIScreenLock::ResumeLock();
        }
        while (!UIEventPlate::instance()->pivot_complete->active()) co_await NextFrame{};
    }
    // Cleared before the lock is hidden, so a later onDisabled can't take down a lock that belongs
    // to someone else.
    _holds_lock = false;
    UIScreenLock::Hide();
}

// Ends a turn that was cut short, for example when the board goes away as its time runs out. The
// pending reward is dropped and a lock still held is given back, or the screen would stay blocked.
void UIEventPlate_Item::onDisabled() {
    _reward.reset();
    if (std::exchange(_holds_lock, false)) UIScreenLock::Hide();
}

}  // namespace tarnhold
