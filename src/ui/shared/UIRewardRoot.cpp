/*
 * Flies the icons of rewards to the places where they belong, one flight at a time. Show and fly
 * first let expect attach money to the gold and rubies, then queue a flight with add. A single
 * routine, run, takes the flights in order, and play carries each through from making its icons to
 * the arrival of the last copy. On top of this, present shows new cards before the flight and
 * opens packs after it. While run is busy, further calls only lengthen the queue.
 */
#include "ui/shared/UIRewardRoot.h"

#include "core/constants/PresentationConst.h"
#include "core/util/Util.h"
#include "engine/loop/Clocks.h"
#include "ui/battle/panels/UIEmotion_Item.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIItem.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/rewards/RewardDataSetForClient.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {
namespace {

using MoveInfo = UIRewardRoot::MoveInfo;

bool isCard(int type) {
    return isAnyOf(type, {GameConst::RewardType::card, GameConst::RewardType::card_by_league});
}

// Tells how many copies of the icon fly. The arrivals in expect, the menu's count and the swarm in
// play all rest on it, so it must give the same number each time for the same reward.
int iconCount(const MoveInfo& info) {
    using namespace GameConst::RewardType;
    if (info.reward_type == none) return 0;
    // These types fly as one icon whatever the amount: five tickets are still one copy.
    for (const int single :
         {card_ticket, card, unpack_card_pack, card_by_league, card_by_rarity, honor_player_icon, skin, emoticon})
        if (info.reward_type == single) return 1;
    return Const::MoveObjAmount(info.amount);
}

// Gives the reward the destination of its type.
void aimReward(MoveInfo& info) {
    using namespace GameConst::RewardType;
    const Ref<UIAccount> account = UIAccount::instance();
    const Ref<UIMenu> menu = UIMenu::instance();
    const auto toAccount = [&](Ref<Image> icon, const char* arrival) {
        info.dest_tr = icon->node();
        info.callback_obj = account->node();
        info.callback_name = arrival;
    };
    if (isGold(info.reward_type)) return toAccount(account->icon_gold, "OnMoveIconCompleteGold");
    if (isRubies(info.reward_type)) return toAccount(account->icon_ruby, "OnMoveIconCompleteRuby");
    if (info.reward_type == vip_point) return toAccount(account->icon_vip, "OnMoveIconCompleteVIPPoint");
    // Left without a destination, so launchIcon aims it at its own place.
    if (info.reward_type == unpack_card_pack) return;
    // Flies to the shop's button but has no callback, so play doesn't count it among the icons
    // that the menu awaits.
    if (info.reward_type == guild_token) {
        info.dest_tr = menu->btns_menu_bottom[LobbyTab::shop]->icon->node();
        return;
    }
    info.dest_tr = menu->btns_menu_bottom[LobbyTab::castle]->icon->node();
    info.callback_obj = menu->node();
    info.callback_name = "OnMoveIconComplete";
}

bool awaitsModel(Ref<Node> icon) {
    const auto item = icon->get<UIEmotion_Item>();
    return item && !item->emoticon();
}

// Returns none when it can't fly. Without a destination it stays where it is.
Ref<UIMoveToObj> launchIcon(Ref<Node> icon, const MoveInfo& info, float speed) {
    // All copies of a reward share one money object, which expect has made for that number of
    // arrivals.
    const UIMoveToObj::MovetoParam way{.obj_base = icon,
                                       .dest_tr = info.dest_tr ? info.dest_tr : icon,
                                       .callback_obj = info.callback_obj,
                                       .callback_name = info.callback_name,
                                       .speed = speed * 1.4f,
                                       .gravity_x = Util::RangeRandom(-0.8f, 0.8f),
                                       .gravity_y = Util::RangeRandom(0.3f, 0.8f),
                                       .block_scaleing = true,
                                       .cargo = info.money};
    const Ref<UIMoveToObj> flying = way.CreateMoveFader();
    if (!flying) return {};
    if (isGold(info.reward_type)) SoundControl::PlayGroupSound("snd_ui_outgame.reward_gold_01", flying->node());
    if (isRubies(info.reward_type)) SoundControl::PlayGroupSound("snd_ui_outgame.reward_jewel_01", flying->node());
    flying->StartMove();
    return flying;
}

// Returns none for a card that the player doesn't own.
Ref<Node> makeCard(const MoveInfo& info, Ref<Node> parent) {
    const Shared<CardItem> card = userData().FindCard(info.ref_id);
    if (!card) return {};
    const Ref<Node> slot = copyTemplate("collection/card_slot", parent);
    const auto item = slot->get<UIDeck_SlotRow_Item>();
    item->Setup(card, {});
    hideEach(item->new_noti, item->upgrade_noti, item->unit_bookmark);
    slot->setActive(false);
    slot->setWorldPosition(info.position);
    // The card is fitted to the height of its source, within 0.5 and 1: for a slot 200 high, a
    // source of 150 gives 0.75, and one of 60 gives 0.3, which is raised to 0.5.
    slot->setScale(info.scale * std::clamp(info.sizedelta.y / slot->size().y, 0.5f, 1.0f));
    return slot;
}

void runAction(const UIRewardRoot::Action& action) {
    if (action) guarded("an action of a flying reward", action);
}

}  // namespace

bool isGold(int type) {
    return isAnyOf(type, {GameConst::RewardType::gold, GameConst::RewardType::gold_by_league});
}

bool isRubies(int type) {
    return isAnyOf(type, {GameConst::RewardType::cash, GameConst::RewardType::cash_by_league});
}

bool isMoney(int type) {
    return isGold(type) || isRubies(type);
}

bool opensAsPack(int type) {
    using namespace GameConst::RewardType;
    return isAnyOf(type, {card_ticket, unpack_card_pack, card_by_rarity, rune_box});
}

UIRewardRoot::MoveInfo::MoveInfo(int type, int id, int count, Ref<Node> from)
    : reward_type(type), ref_id(id), amount(count) {
    if (!from) return;
    const engine::Rect place = from->worldRect();
    position = {(place.low.x + place.high.x) / 2, (place.low.y + place.high.y) / 2, 0};
    scale = from->scale();
    // A source without width or height leaves the default size, as an icon of that size would be
    // invisible.
    if (from->size().x > 0 && from->size().y > 0) sizedelta = from->size();
}

// Turns a card into gold when the grant gave gold in its place. With an actual_count of 0 and 50
// gold, the card flies as 50 gold; with an actual_count of 2 it stays a card. This must come
// before expect, which goes by the type.
void UIRewardRoot::MoveInfo::takeGoldForCard(const RewardSet& granted) {
    if (reward_type != GameConst::RewardType::card || !granted) return;
    const auto card = std::ranges::find(granted->array_reward_card_item, ref_id, &RewardCardItemInfo::ref_id);
    if (card == granted->array_reward_card_item.end() || card->actual_count > 0 || card->gold < 1) return;
    reward_type = GameConst::RewardType::gold;
    ref_id = 0;
    amount = card->gold;
}

std::vector<MoveInfo> flightsOf(const PooledRows<UIItem>& tiles) {
    std::vector<MoveInfo> flights;
    for (const Ref<UIItem>& tile : tiles)
        flights.emplace_back(tile->reward_type, tile->reward_ref_id, tile->reward_amount, tile->img_icon->node());
    return flights;
}

// Attaches money to the gold and rubies that have none yet. Rewards that already have it are
// skipped, so fly can call this again on what present has prepared without changing who brings the
// rest.
void UIRewardRoot::expect(std::span<MoveInfo> rewards) {
    const bool has_packs =
        std::ranges::any_of(rewards, opensAsPack, &MoveInfo::reward_type);  // with money of their own
    for (auto reward = rewards.begin(); reward != rewards.end(); ++reward) {
        const bool gold = isGold(reward->reward_type);
        // Gold and rubies are followed separately. In a list of gold 100, rubies 5 and gold 50,
        // the first gold brings 100, while the rubies and the second gold bring everything. With a
        // pack in the list, each brings just its own amount.
        if (reward->money || (!gold && !isRubies(reward->reward_type))) continue;
        // The last brings the rest: a league or a bonus may have changed the amount.
        const bool brings_rest = !has_packs && std::none_of(reward + 1, rewards.end(), [gold](const MoveInfo& later) {
            return gold ? isGold(later.reward_type) : isRubies(later.reward_type);
        });
        reward->money = std::make_shared<UIAccount::Arrival>(
            gold, iconCount(*reward), brings_rest ? UIAccount::Arrival::everything : reward->amount);
    }
}

void UIRewardRoot::Show(MoveInfo info, float move_speed, bool with_screenlock, Extras extras) {
    info.takeGoldForCard(extras.rewards);
    expect({&info, 1});
    // The type and the reward set are noted before info and extras are moved into the flight.
    const int type = info.reward_type;
    const RewardSet rewards = extras.rewards;
    instance()->add({{std::move(info)}, std::move(extras), move_speed, with_screenlock});

    using namespace GameConst::RewardType;
    // The pack opens at once and doesn't wait for the flight that has just been queued.
    if (rewards && (type == unpack_card_pack || type == card_by_rarity))
        UINewOpenCardPack::instance()->ShowOpen({type}, rewards);
}

// Ends when its own flight has been played, after those that were already in the queue.
Routine UIRewardRoot::fly(std::vector<MoveInfo> rewards, bool with_screenlock) {
    if (rewards.empty()) co_return;
    expect(rewards);
    // Shared, so that the end action can still write to it when the waiting routine is gone.
    const auto over = std::make_shared<bool>(false);
    instance()->add({std::move(rewards), {.end = [over] { *over = true; }}, 1, with_screenlock});
    co_await Until{[over] { return *over; }};
}

// Keeps a fixed order: the box closes, new cards are shown, the other rewards fly, and the packs
// open last.
Routine UIRewardRoot::present(std::vector<MoveInfo> rewards, RewardSet reward_set, RewardManner manner) {
    using namespace GameConst::RewardType;
    for (MoveInfo& reward : rewards) reward.takeGoldForCard(reward_set);
    // Done before any wait and on the whole list: fly will get it without the packs, and couldn't
    // tell that more money is to come.
    expect(rewards);
    // A local of the routine, so it lasts until the packs are closed.
    const UIAccount::Unseen in_packs;
    if (manner.after_box) co_await Until{[box = manner.after_box] { return !box; }};

    std::vector<int> kinds_of_packs;
    std::vector<MoveInfo> flying;
    std::optional<UIScreenLock::Hold> lock(std::in_place);
    for (MoveInfo& reward : rewards) {
        const int type = reward.reward_type;
        if (opensAsPack(type)) {
            // Each type is noted once, so two tickets and a rune box give two entries; the
            // contents come from reward_set.
            if (std::ranges::count(kinds_of_packs, type) == 0) kinds_of_packs.push_back(type);
            continue;
        }
        if (type == emoticon) continue;
        if (manner.greets_new_cards && type == card && UINewOpenCardPack::isNewCard(reward.ref_id)) {
            // The lock is let go while the card's window is open, since the player has to close
            // it, and is taken again afterwards.
            lock.reset();
            UINewCardInfo::instance()->Show(makeShared<CardItem>(reward.ref_id, 1, reward.amount), {});
            co_await Until{[] { return !UINewCardInfo::isShown(); }};
            lock.emplace();
        }
        flying.push_back(std::move(reward));
    }
    // No lock is asked for, as this routine still holds its own.
    co_await fly(std::move(flying), false);
    lock.reset();
    co_await openPacks(kinds_of_packs, reward_set);
}

Routine UIRewardRoot::openPacks(std::vector<int> reward_types, RewardSet reward_set) {
    if (reward_types.empty()) co_return;
    const auto closed = std::make_shared<bool>(false);
    // Waits only if ShowOpen returns true; otherwise there is no closing to wait for.
    if (UINewOpenCardPack::instance()->ShowOpen(reward_types, reward_set, [closed] { *closed = true; }))
        co_await Until{[closed] { return *closed; }};
}

void UIRewardRoot::reset() {
    // The routines stop first, as they work on the icons that are destroyed next.
    stopAll(this);
    node()->destroyChildren();
    _flights.clear();
    // The stopped run can't clear its own flag, and with _running left true, add would never start
    // it again.
    reward_card_product = _running = false;
}

void UIRewardRoot::add(Flight flight) {
    _flights.push_back(std::move(flight));
    // A run under way finds the new flight in its loop; a second one would play two at once.
    if (!_running) _runner = start(this, run());
}

Routine UIRewardRoot::run() {
    _running = true;
    while (!_flights.empty()) {
        Flight flight = std::move(_flights.front());
        _flights.pop_front();
        // Taken out before the flight is moved away, to be run once play is over.
        const Action end = std::move(flight.extras.end);
        co_await play(std::move(flight));
        // Cleared before the end action, which thus sees no card on its way.
        reward_card_product = false;
        runAction(end);
    }
    _running = false;
}

Routine UIRewardRoot::play(Flight flight) {
    using namespace GameConst::RewardType;
    std::optional<UIScreenLock::Hold> lock;
    if (flight.with_screenlock) lock.emplace();
    runAction(flight.extras.start);

    const Ref<UIMenu> menu = UIMenu::instance();
    int icons_to_menu = 0;
    for (MoveInfo& info : flight.rewards) {
        // A destination set by the caller is kept, and a reward without icons needs none.
        if (!info.dest_tr && iconCount(info) > 0) aimReward(info);
        if (info.callback_obj == menu->node()) icons_to_menu += iconCount(info);
    }
    // The menu must know the number before the first icon can arrive.
    if (icons_to_menu > 0) menu->SetMoveIconCount(icons_to_menu);
    reward_card_product = std::ranges::any_of(flight.rewards, isCard, &MoveInfo::reward_type);

    std::vector<Ref<Node>> icons;    // one for each reward
    std::vector<std::size_t> swarm;  // for each copy that will fly, which reward it shows
    for (const MoveInfo& info : flight.rewards) {
        // Rewards with 3, 1 and 2 copies give 0 0 0 1 2 2. This comes before the push_back, while
        // icons.size() is still the index of this reward.
        swarm.insert(swarm.end(), iconCount(info), icons.size());
        icons.push_back(makeIcon(info));
    }
    constexpr double longest_wait = 1;  // for the models of emoticons
    const double latest = engine::now() + longest_wait;
    while (std::ranges::any_of(icons, awaitsModel) && engine::now() < latest) co_await NextFrame{};

    std::vector<Ref<UIMoveToObj>> flying;
    co_await launchIcons(static_cast<int>(swarm.size()), [&] {
        // The number launched so far picks the next copy. A launch that returns none is stored
        // too, or the same copy would come up again.
        const std::size_t next = swarm[flying.size()];
        flying.push_back(launchIcon(icons[next], flight.rewards[next], flight.move_speed));
    });
    // A reference becomes empty when its flying copy is gone, so a failed launch counts as
    // arrived.
    co_await Until{[&] { return std::ranges::none_of(flying, [](const auto& icon) { return !!icon; }); }};
    // Only now, since an icon is the source of its copies and, without a destination, also their
    // goal.
    for (const Ref<Node>& icon : icons) destroy(icon);

    if (const auto gauge = UIMainBattle3::instance()->shortcut_battlepass;
        gauge && std::ranges::count(flight.rewards, battle_pass_point, &MoveInfo::reward_type) > 0)
        gauge->UpdateWithEffect([] {});
    if (icons_to_menu > 0) menu->ResetMoveIconCount();
}

// Hidden: its copies fly.
Ref<Node> UIRewardRoot::makeIcon(const MoveInfo& info) {
    constexpr float largest_in_a_swarm = 40;
    // A card that the player doesn't own gets a plain icon below.
    if (isCard(info.reward_type))
        if (const Ref<Node> card = makeCard(info, node())) return card;
    const Ref<Node> icon = Node::make("reward", node());
    icon->setActive(false);
    icon->setWorldPosition(info.position);
    icon->setScale(info.scale);
    // Three copies of an icon 120 high shrink to 40 by 40; a single one keeps its size.
    const bool is_too_large = iconCount(info) > 1 && info.sizedelta.y > largest_in_a_swarm;
    icon->setSize(is_too_large ? Float2{largest_in_a_swarm, largest_in_a_swarm} : info.sizedelta);
    if (info.reward_type == GameConst::RewardType::emoticon) {
        // An emoticon that isn't found falls through to the plain icon.
        if (const auto emoticon = EmoticonManager_Client::instance()->GetEmoticonInfo(info.ref_id)) {
            icon->add<UIEmotion_Item>()->Setup(emoticon, Const::emoticon_ui_index_select);
            return icon;
        }
    }
    const Ref<Image> image = icon->add<Image>();
    image->keep_aspect = image->placeholder = true;
    Icons::GetPaymentIcon(info.reward_type, info.ref_id, into(image));
    return icon;
}

}  // namespace tarnhold
