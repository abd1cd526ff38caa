/*
 * Helpers that the shop's screens share: they judge whether the player can pay for an item and has
 * got far enough for it, word and draw its price and contents, ask the server for the purchase and
 * set up the icons that fly to the account bar. A purchase for rubies runs through here from the
 * balance check to the rewards. One for store money is split into checkPrePurchase and openStore,
 * which a caller joins through callbacks. No state is kept here between calls; it is read anew
 * from the user data, the tables and the open screens.
 */
#include "ui/shop/ShopKit.h"

#include "app/bridges/InAppManager.h"
#include "app/root/MainControl.h"
#include "core/constants/NetConst.h"
#include "core/math/Random.h"
#include "engine/picture/PresentationHandles.h"
#include "net/config/ServerConfig.h"
#include "refdata/lobby/RefHonor.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/events/panel/UIEventTooltipTouch.h"
#include "ui/lobby/menu/UISC_Packages.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {

// ---- the player and the tables

bool shop::canPay(int payment_type, double price) {
    // Reward::cash means rubies. A payment type beyond these three counts as one the player can't
    // pay.
    switch (payment_type) {
        case Reward::gold:
            return static_cast<double>(userData().game_data()->gold) >= price;
        case Reward::cash:
            return static_cast<double>(userData().game_data()->Cash()) >= price;
        case Reward::guild_token:
            return userData().coin()->guild_token >= price;
        default:
            return false;
    }
}

// For a type that canPay does not know, this returns false without a message.
bool shop::canPayOrTell(int payment_type, double price) {
    if (canPay(payment_type, price)) return true;
    if (payment_type == Reward::gold) UIPopupRoot::SpawnnotEnoughGold();
    if (payment_type == Reward::cash) UIPopupRoot::SpawnNotEnoughRuby();
    if (payment_type == Reward::guild_token) inform("SHOP_GUILD_TOKEN_NOT_ENOUGH_TOAST");
    return false;
}

Rows<RefScheduledPackageProduct> shop::contentsOf(const RefScheduledPackage& package) {
    // Contents point to their package by its product_ref_id, not by its row id.
    auto contents = rowsWhere<RefScheduledPackageProduct>(
        [&](const auto& content) { return content.scheduled_package_ref_id == package.product_ref_id; });
    std::ranges::stable_sort(contents, {}, [](const auto& content) { return content->id; });
    return contents;
}

// The result row is keyed by pack and current league, so the count for the same pack can change
// with the player's league.
int shop::cardsInPack(int pack_id) {
    return UICardPackInfo::TotalcountCalculation(
        row<RefCardPackResult>(RefCardPackResult::MakeKey(pack_id, currentLeague())));
}

// ---- texts and widgets

std::string shop::storePrice(const Row<RefPurchaseInfo>& product) {
    return product ? InAppManager::Instance()->GetStoreProductFormatedPrice(product->purchase_key) : std::string();
}

// ShopPriceType_Cash means store money, not the rubies of Reward::cash: the text then comes from
// the store and is empty without a product. For other types a price of 0 reads as free.
std::string shop::priceOf(const RefShop& item, const Row<RefPurchaseInfo>& product) {
    if (item.price_type == Const::ShopPriceType_Cash) return storePrice(product);
    return item.price == 0 ? uiText("SHOP_COMBO_FREE") : grouped(item.price);
}

// Three packs read x3, but three gold just 3.
std::string shop::amountOf(int reward_type, int amount) {
    return (isMoney(reward_type) ? "" : "x") + grouped(amount);
}

// Puts the cost in brackets after the name, as in Name (Gold: 500). The amount joins the name only
// from 2 up, and at a price of 0 the word for free stands in place of the money's name too.
std::string shop::purchaseQuestion(std::string name, int amount, int payment_type, double price) {
    if (amount > 1) name += " " + times(amount);
    const std::string money = payment_type == Reward::guild_token ? uiText("GUILD_TOKEN_NAME")
                                                                  : StringManager::GetRewardString(payment_type, 0);
    const std::string cost = price == 0 ? uiText("SHOP_COMBO_FREE") : money + ": " + grouped(price);
    return uiText("ITEM_BUY_ALARM_DESC", formatText("{0} ({1})", name, cost));
}

void shop::showUnlessEmpty(Ref<Text> label, std::string text) {
    // Tested before the move below, which may leave the text empty.
    setShown(label, !text.empty());
    setText(label, std::move(text));
}

void shop::showPaymentIcon(Ref<Image> image, int reward_type, int ref_id) {
    if (!image) return;
    setShown(image, true);
    Icons::GetPaymentIcon(reward_type, ref_id, into(image));
}

void shop::showPlayerIcon(Ref<Image> image, int icon_id) {
    const auto icon = row<RefHonorPlayerIcon>(icon_id);
    // An id without a row gets a default picture.
    icon ? icon->GetIconSprite(into(image)) : setSprite(image, "icon_profile_01");
}

void shop::setFont(Ref<Text> label, int index) {
    // The index must lie within ref_font, as at() throws for others.
    if (label) label->font = MainControl::instance()->ref_font.at(static_cast<std::size_t>(index));
}

void shop::tintByStep(Ref<Image> image, int step) {
    static constexpr std::array<Color, 3> tints{
        {{0, 150 / 255.f, 1, 1}, {214 / 255.f, 0, 1, 1}, {1, 157 / 255.f, 0, 1}}};
    // Steps count from 1, so step 2 takes the second tint. Others, such as 0 or 4, leave the
    // colour as it was.
    if (image && step >= 1 && step <= std::ssize(tints)) image->color = entry(tints, step - 1);
}

Ref<UIItem> shop::addReward(PooledRows<UIItem>& list, Ref<UIItem> source, int type, int ref_id, int amount,
                            Ref<Node> parent) {
    // Without a parent the new item goes beside its source.
    const Ref<UIItem> item = list.add(source, parent ? parent : source->node()->parent());
    item->Setup(type, ref_id, amount);
    if (const auto tooltip = item->node()->get<UIEventTooltipTouch>()) tooltip->SetText(type, ref_id);
    return item;
}

// Clears first, so that an earlier package's bonus does not remain when this one has none or is
// not on sale. The sale includes its first moment but not its last: from 10:00 to 12:00, the bonus
// shows at 10:00 and no longer at 12:00.
void shop::showSeasonalBonus(PooledRows<UIItem>& list, Ref<UIItem> source, int package_id) {
    list.clear();
    const auto bonus = firstRow<RefSeasonalBonus>([&](const auto& each) { return each.package_id == package_id; });
    const auto sale = row<RefSeasonalSchedule>(package_id);
    const DateTime now = DateTime::utcNow();
    if (source && bonus && sale && sale->sales_begin_time <= now && now < sale->sales_end_time)
        addReward(list, source, bonus->reward_type, bonus->reward_ref_id, bonus->reward_amount);
}

// ---- buying

void shop::afterSessionCheck(Ref<Component> owner, std::function<void()> then, std::function<void()> refused) {
    // The failure is told before refused runs, so callers need not word it themselves; refused may
    // be empty.
    HttpClient::CheckSession(underLock(owner, {.refused =
                                                   [refused](const MsgPackMessage& answer) {
                                                       tellFailure(answer);
                                                       if (refused) refused();
                                                   },
                                               .then = std::move(then)}));
}

// Without a product there are no limits to miss, so this returns false; whether there is one must
// be checked separately.
bool shop::isOutOfReach(const Row<RefPurchaseInfo>& product, bool show_msg) {
    return product && isOutOfReach(product->need_castle_level, product->need_league_ref_id, show_msg);
}

bool shop::isOutOfReach(int castle_level, int league_id, bool show_msg) {
    // Reaching a limit is enough: level 5 passes a need of 5. If both the castle and the league
    // fall short, the message names only the castle level.
    const bool keep_too_low = userData().game_data()->castle_level < castle_level;
    if (!keep_too_low && bestLeague() >= league_id) return false;
    if (show_msg)
        UIInform::Single(
            UIInform::Type_Warn,
            keep_too_low ? uiText("GOBLINSHOP_SPEEACH_LEVEL_LIMIT_ERROR", castle_level)
                         : uiText("GOBLINSHOP_SPEEACH_LEAGUE_LIMIT_ERROR", StringManager::GetLeagueName(league_id)));
    return true;
}

// Warns on each call while selling is off, so it suits a tap and not a redraw.
bool shop::sellsForMoney(std::string_view refusal_key) {
    if (!ServerConfig::current->can_buy_ruby) warn(refusal_key);
    return ServerConfig::current->can_buy_ruby;
}

// Asks the server whether the product may be bought; opening the store is left to the caller. Only
// a result of 0 runs allowed. With no product, answered runs at once, so a caller can use it to
// end a waiting state in that case too.
void shop::checkPrePurchase(Ref<Component> owner, const Row<RefPurchaseInfo>& product, std::function<void()> allowed,
                            std::function<void()> answered) {
    // Calling an empty std::function throws, so one that does nothing takes its place.
    if (!answered) answered = [] {};
    if (!product) {
        UIPopupRoot::SpawnOk(uiText("SHOP_CASHSHOP_UNKNOWN_GOODS"));
        return answered();
    }
    const auto refused = [](const MsgPackMessage& answer) {
        const std::string words = answer.error_message();
        // The server's message is shown as it stands only if it isn't the key of a UI text and the
        // error isn't one of those without an answer; tellFailure handles the rest.
        const bool has_own_words = !words.empty() && StringManager::FindUIString(hash31(words)).empty() &&
                                   !NetConst::ErrorCode::isWithoutAnswer(answer.error_code());
        if (!has_own_words) return tellFailure(answer);
        UIPopupRoot::SpawnOk(uiText("SHOP_ERROR_CANNOT_PURCHASE", words));
    };
    // Holds its own copy of allowed, as the answer comes after this function has returned.
    const auto judge = [allowed](const MsgPackMessage& answer) {
        constexpr int may_buy = 0, limit_reached = 1;
        const std::int64_t result = answer.getLong("check_result");
        if (result == may_buy) allowed();
        if (result == limit_reached) UIPopupRoot::SpawnOk(uiText("SHOP_BUY_LIMIT"));
    };
    HttpClient::Shop_CheckPrePurchase(product->purchase_key,
                                      underLock(owner, {.always = answered, .refused = refused, .then = judge}));
}

void shop::openStore(const std::string& purchase_key, std::function<void(const std::string&)> completion) {
    InAppManager::OnPurchaseCompleteEvent.add(InAppManager::OnPurchaseCompleteItemEvent());
    InAppManager::Instance()->PurchaseItem(purchase_key, purchase_key, "", std::move(completion));
}

// Checks the balance, notes where the rewards start and only then asks the server. What flies
// comes from the item's table row, what was granted from the answer.
void shop::buyForRubies(const Row<RefShop>& item, const std::vector<Ref<Node>>& starts) {
    if (!canPayOrTell(Reward::cash, item->price)) return;
    std::vector<UIRewardRoot::MoveInfo> rewards;
    // Contents beyond the starts share the last one: with two starts, four contents use 0, 1, 1,
    // 1. Without starts nothing flies, and the check keeps size() - 1 from wrapping round.
    if (!starts.empty())
        for (const auto& content : item->sub_item_list())
            rewards.emplace_back(content->type, content->ref_id, content->amount,
                                 starts[std::min(rewards.size(), starts.size() - 1)]);

    // The card summary is updated before the flights and the shop after them. The routine is
    // started on UIMain, so the shop may have closed by then, which refreshWhenShown checks.
    const auto bought = [rewards](const MsgPackMessage& answer) {
        userData().card_summery()->Update();
        start(UIMain::instance(), [rewards, granted = rewardsOf(answer)]() -> Routine {
            co_await UIRewardRoot::present(rewards, granted);
            refreshWhenShown();
        });
    };
    HttpClient::ShopBuy(item->type, item->id, underLockAndIndicator(UIMain::instance(), {.then = bought}));
}

// ---- showing what was bought

Ref<UIMoveToObj> shop::makeIcon(UIMoveToObj::MovetoParam& param, float sideways, float highest) {
    // The path may bend to either side, but its height factor starts at 0.3, so highest should not
    // be lower than that.
    param.gravity_x = Random::Range(-sideways, sideways);
    param.gravity_y = Random::Range(0.3f, highest);
    const Ref<UIMoveToObj> icon = param.CreateMoveFader();
    // Callers must be ready for none.
    if (!icon) return {};
    // Its base may lie in a list, which would clip it and draw it behind the bars.
    const Float3 from = icon->node()->worldPosition();
    const Float2 size = icon->node()->size();
    // Position and size were read before this and are set again after the new parent and anchors,
    // since both can change with them.
    icon->node()->setParent(UIRewardRoot::instance()->node());
    icon->node()->setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    icon->node()->setSize(size);
    icon->node()->setWorldPosition(from);
    const Float3 start = icon->node()->position();
    // Both start and way are in the new parent's space. dest_tr must be set by now; for money,
    // aimAtBalance does that.
    const Float3 way = icon->node()->parent()->toLocal(param.dest_tr->worldPosition()) - start;
    icon->start_pos = start;
    // A point off the straight line, on the side away from the target in height: from start (0, 0)
    // with way (100, 200) and both factors 0.5, it is (50, -100).
    icon->force = {start.x + way.x * param.gravity_x, start.y - way.y * param.gravity_y, 0};
    return icon;
}

void shop::aimAtBalance(UIMoveToObj::MovetoParam& param, int reward_type) {
    const Ref<UIAccount> bar = UIAccount::instance();
    // Whatever is not gold is treated as rubies from here on.
    const bool gold = reward_type == Reward::gold;
    param.callback_obj = bar->node();
    param.callback_name = gold ? "OnMoveIconCompleteGold" : "OnMoveIconCompleteRuby";
    param.dest_tr = (gold ? bar->icon_gold : bar->icon_ruby)->node();
    // The bar has a single tr_icon_target, so a later call for the other money moves it.
    bar->tr_icon_target->setWorldPosition(param.dest_tr->worldPosition());
}

// An icon without an Image gets no picture, but its sound still plays.
void shop::dressAsMoney(UIMoveToObj& icon, int reward_type) {
    showPaymentIcon(icon.node()->get<Image>(), reward_type);
    SoundControl::PlayGroupSound(
        reward_type == Reward::gold ? "snd_ui_outgame.reward_gold_01" : "snd_ui_outgame.reward_jewel_01", icon.node());
}

// True once for each sale end: the end is cleared as it is reported, so repeated calls give one
// notice. While the screen lock is shown the end is kept, and a call after the lock reports it.
bool shop::isOver(std::optional<DateTime>& sale_end) {
    if (!sale_end || DateTime::utcNow() < *sale_end || UIScreenLock::isShown()) return false;
    sale_end.reset();
    inform("SHOP_SALE_OVER");
    return true;
}

void shop::refreshWhenShown() {
    if (UINewCashShop::isShown()) UINewCashShop::instance()->RefreshState();
}

void shop::refreshPackageShortcut() {
    const auto lobby = UIMain::instance();
    // While the lobby is missing, starting up or closed there is nothing to refresh; the tab and
    // its shortcut may be missing as well.
    if (!lobby || !lobby->is_finish_startup() || !lobby->isOpen()) return;
    if (const auto tab = UIMainBattle3::instance(); tab && tab->shortcut_packages) tab->shortcut_packages->Refresh();
}

}  // namespace tarnhold
