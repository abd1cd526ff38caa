/*
 * Runs the window with a card's details, from which units are upgraded and heroes chosen, bought,
 * tried out or given runes. Show and ShowOfAnother both go through open, which loads the card
 * statistics if need be, and then showCard, which fills the panes. curCardItem and
 * _skin_of_another are set there, and the buttons work on them afterwards. Upgrades and purchases
 * wait for the server's answer before the next screen comes. Closing goes through HideStart and
 * ends in OnHideComplete, where a waiting call is run.
 */
#include "ui/collection/cards/UICardInfo.h"

#include "engine/input/Input.h"
#include "engine/picture/Screen.h"
#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefShop.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo_Atts.h"
#include "ui/collection/cards/UICardInfo_Tops.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/deck/CardBookMark.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/deck/UICommander_Deck_Item.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/shared/Answers.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardStatisticsManager_Client.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

using namespace collection;

namespace {

// Compared with an offer's price_type, which is a different scale from the payment type that
// paymentOf returns.
constexpr int hero_price_money = 1;
}  // namespace

void UICardInfo::InitSingleton() {
    UIWindow::InitSingleton();
    hero_top->InitUI();
    // The portrait starts closed, since OnClose would otherwise spend the first press on closing
    // it.
    portrait_view->OnBtnClose();
}

void UICardInfo::InitUserData() {
    // Static, so all cards share this one, and it is replaced whenever the user data is set up.
    CardItem::bookmark_contrroller = makeShared<CardBookMark>();
    btn_upgrade()->interactable = true;
}

void UICardInfo::Show(const Shared<CardItem>& card) {
    // An ordinary opening drops the guard against repeated taps, so the upgrade button answers at
    // once.
    _tapping = {};
    open(card, {});
}

void UICardInfo::showAgain(const Shared<CardItem>& card) {
    constexpr double time_to_look = 1.3;
    Show(card);
    // After Show, which clears the guard. It remembers where the pointer was, so that a player
    // still tapping there doesn't upgrade again unseen.
    _tapping = {engine::pointer().position, engine::realNow() + time_to_look};
}

// Reopened at second 10, the guard lasts until 11.3. A tap at 11.0 on the same spot is swallowed
// and extends it to 11.6, one at 11.5 to 12.1. It ends after a pause, or at once for a tap more
// than 20 canvas units away.
bool UICardInfo::isTappedOnAndOn() {
    constexpr double pause = 0.6;
    constexpr float range = 20;  // in canvas units
    const float way = length(engine::pointer().position - _tapping.position);
    // The pointer is measured in pixels, so the range is converted before the two are compared.
    if (engine::realNow() > _tapping.end || way > range * engine::pixelsPerUnit()) return false;
    _tapping.end = std::max(_tapping.end, engine::realNow() + pause);
    return true;
}

void UICardInfo::ShowOfAnother(const Shared<CardItem>& card, int skin_id) {
    open(card, skin_id);
}

// The player's own hero shows the skin being worn, another player's the skin passed in. If that id
// isn't found, the basic skin takes its place.
Shared<SkinInfo> UICardInfo::shownSkin() const {
    const int hero = curCardItem->ref_id;
    if (!_skin_of_another) return wornSkin(hero);
    const auto skin = SkinManager_Client::instance()->GetSkinInfo(hero, *_skin_of_another);
    return skin ? skin : SkinManager_Client::instance()->GetBasicSkinInfo(hero);
}

void UICardInfo::open(const Shared<CardItem>& card, std::optional<int> skin_of_another) {
    setShown(background, true);
    // Done before the loading sign or the window comes up.
    background->SnapScreen();
    const auto statistics = userData().card_statistic_manager_client();
    // Once the statistics are loaded, the card appears without waiting.
    if (statistics->completeLoad) return showCard(card, skin_of_another);
    UINetworkLoading::instance()->Show();
    // Card and skin are captured by value, so they outlast this call; whileAlive drops the answer
    // if the window is gone by then.
    statistics->LoadStatisticsData(whileAlive(this, [this, card, skin_of_another] {
        UINetworkLoading::instance()->Hide();
        showCard(card, skin_of_another);
    }));
}

void UICardInfo::showCard(const Shared<CardItem>& card, std::optional<int> skin_of_another) {
    Show();
    curCardItem = card;
    // An empty value means the player's own card. The panes only learn whether it is another's;
    // the id itself is for shownSkin.
    _skin_of_another = skin_of_another;
    const bool of_another = skin_of_another.has_value();
    portrait_view->OnBtnClose();
    // Just one of the two tops is visible and set up, while unit_atts serves heroes and units
    // alike.
    setShown(hero_top, card->is_hero());
    unit_top->SetActive(!card->is_hero());
    if (card->is_hero())
        hero_top->Setup(card, of_another);
    else
        unit_top->Setup(card, of_another);
    unit_atts->Setup(card, of_another);
    // HideStart doesn't bring the bars back. OnClose and the ways out to training and the shop do
    // so themselves, and a new way out must decide on it too.
    showBars(false);
}

void UICardInfo::onEnabled() {
    // showCard opens the window before it stores the card, so there may be none yet.
    if (curCardItem) showBars(false);
}

void UICardInfo::onRefDataReloaded() {
    if (isOpen() && !curCardItem->is_hero()) unit_top->Setup(curCardItem, _skin_of_another.has_value());
}

void UICardInfo::Hide() {
    // The inherited way of closing is barred, because it would leave the background standing;
    // HideStart takes care of both.
    throw Error("Call Another Hiding  Method : > HideStart");
}

void UICardInfo::HideStart() {
    UIWindow::Hide();
    setShown(background, false);
}

void UICardInfo::OnHideComplete() {
    // The node stays active until here, so that the closing animation can play.
    node()->setActive(false);
    // The call is taken out before it runs, so it happens once, and it may itself store a new one.
    if (const auto call = std::exchange(on_hide_complete_call, {})) call();
}

void UICardInfo::OnClose() {
    // Presses during the opening or closing animation are ignored, so a double press can't close
    // twice.
    if (popup_animation()->state() != UIAnimation::State::Open) return;
    // While the tutorial still waits for an upgrade and the deck is shown, the window can't be
    // left.
    if (UITutorial_TEST::instance()->isRemainCardUpgradeStep() && UICommander_Deck::isShown()) return;
    // An open portrait takes the first press for itself; the window closes with the next.
    if (collection::isShown(portrait_view)) return portrait_view->OnBtnClose();
    showBars(true);
    HideStart();
    TurnOnManager::Show_UI();
}

Ref<Button> UICardInfo::btn_upgrade() const {
    return unit_top->lvup_button();
}

void UICardInfo::RefreshRunePreview() {
    hero_top->RefreshRunePreview();
}

void UICardInfo::RefreshTargetSpriteSize(int actor_id, int default_id) {
    transform_info->refreshTarget(actor_id, default_id);
}

void UICardInfo::RefreshPuppetState(Item_Skin& puppet) const {
    puppet.refreshMaskState(true, engine::layerOf(transform_info->hero_puppet_sort_layer), 0);
}

void UICardInfo::SetupPickRank(const RefActor& actor, std::function<void(int ref_id, Shared<Sprite>)> callback) {
    const auto row = userData().card_statistic_manager_client()->GetStatisticsDataByRefID(
        userData().league()->cur_league_id(), actor.tier, actor.id);
    // Ranks 1 to 5 have a badge. For rank 6, or without a row, the callback runs at once with
    // null, so the caller can clear an old badge.
    if (!row || row->ranking < 1 || row->ranking > 5) return callback(actor.id, nullptr);
    // The id is copied and handed back, so a caller that shows another card by now can tell a late
    // badge apart.
    Icons::GetCardStatisticsRanking(row->ranking,
                                    [id = actor.id, callback](Shared<Sprite> badge) { callback(id, badge); });
}

void UICardInfo::OnBtnOpenPortrait() {
    portrait_view->ShowUp(curCardItem);
}

// ---- upgrading

void UICardInfo::OnBtnUpgrade() {
    if (isTappedOnAndOn()) return;
    // A cost of 0 means that there is nothing to upgrade to; without this test any number of
    // copies would pass.
    if (!curCardItem || curCardItem->upgrade_card_cost() == 0 || curCardItem->count < curCardItem->upgrade_card_cost())
        return;
    // On true the upgrade starts right away. Otherwise it can still start through the callback, as
    // long as the window exists.
    if (PartialBuyItemManager_Client::CheckPurchasePossible(RewardType::gold, curCardItem->upgrade_gold_cost(),
                                                            whileAlive(this, [this] { StartUpgrade(); }), {}))
        StartUpgrade();
}

void UICardInfo::StartUpgrade() {
    // Off until the request is over, so a second press can't send another; `.always` turns it on
    // again.
    btn_upgrade()->interactable = false;
    // Not when the answer is there: that of any other request may bring the new level first.
    UIUpgradeComplete::instance()->PrepareUpgradeInfo(curCardItem, userData().coin()->legend_card_probability);
    HttpClient::Upgrade_Card(
        curCardItem->ref_id,
        underLock(this, {.always = [this] { btn_upgrade()->interactable = true; }, .then = [this] { showUpgrade(); }}));
}

void UICardInfo::showUpgrade() {
    if (const auto tutorial = UITutorial_TEST::instance(); tutorial->isRemainCardUpgradeStep())
        tutorial->SaveUpgradeCardStep();
    userData().updateNewQuestUpgradeCard(1);
    // Hidden before the result appears. The bars stay away, as this isn't OnClose.
    HideStart();
    UIUpgradeComplete::instance()->Show_CardUpgrade();
    // The attributes shown belong to the old level, so they are marked for rebuilding.
    unit_atts->MarkupRebuildStat();
    const auto deck = UICommander_Deck::instance();
    deck->Show(deck->current_show_type, {}, false);
}

// ---- heroes

void UICardInfo::OnBtnRune() {
    // Ownership is tested before the castle level, so a hero who isn't owned gets that message
    // even when runes are locked too.
    if (!isOwned(*curCardItem)) return inform("RUNE_MESSAGE_LOCK_DESC");
    if (HeroRuneSystem::IsContentLock()) return tellRunesAreLocked();
    UISelectHeroRune::instance()->Show(curCardItem, 1);
    TurnOnManager::Show_UI();
}

void UICardInfo::OnBtnSkin() {
    tellNotOpenYet();
}

void UICardInfo::OnBtnExperiance() {
    constexpr int code_version = 33, bot_hero = 1003;
    // Any bot will do, so the first row is taken.
    const auto bot = firstRow<RefBot>([](const RefBot&) { return true; });
    Rows<RefMatchMap> maps;
    userData().league()->cur_ref_league()->pickPlayableMapList(code_version, maps);
    if (!bot || maps.empty()) return logWarning("A hero can't be tried without a bot and a map");
    // Training starts only when the window has finished hiding. Map, hero and bot are captured
    // now, as curCardItem may have changed by then.
    on_hide_complete_call = [map = maps[0]->id, hero = curCardItem->ref_id, bot] {
        showBars(true);
        MatchClientFactory::getSingleton()->createTraining(map, hero, bot_hero, bot->id, 0);
    };
    HideStart();
}

void UICardInfo::OnBtnSelectHero() {
    const int state = curCardItem->card_state, hero = curCardItem->ref_id;
    // Choosing the current hero again does nothing, so neither the sound nor the change is
    // repeated.
    if (state == CardState::locked || state == CardState::coming_soon || hero == currentHero()) return;
    SoundControl::PlayUISound(Const::UISound_hero_selection);
    userData().ChangeHero(hero);
    // After ChangeHero, so that the new choice is what gets drawn. The loop below then leaves the
    // frame only on the tile of the chosen hero.
    hero_top->RefreshSelectState();
    for (const auto& tile : UICommander_Deck::instance()->list_deck_item_hero)
        setShown(tile->select_frame, tile->GetCardItem()->ref_id == hero);
}

void UICardInfo::OnBtnBuyHero() {
    const auto offer = RefShop::FindHeroRefShopData(curCardItem->ref_id);
    const int payment = UICardInfo_TopHero::paymentOf(*offer), price = toInt32(offer->price);
    // Runs only if the player goes to the shop for want of gold or rubies; refusing the offer
    // leaves this window open.
    const auto leave = whileAlive(this, [this] {
        showBars(true);
        HideStart();
    });
    if (offerShopIfLacking(payment, price, leave)) return;
    // The question's form depends on the price type, while amount and icon are passed in either
    // case.
    UIPopupRoot::SpawnPopup(offer->price_type == hero_price_money ? UIPopupRoot::YesNo : UIPopupRoot::ConfirmPayment,
                            uiText("POPUP_COMMON_TITLE"),
                            uiText("SHOP_CASHSHOP_QUESTION_BUY_HERO", curCardItem->name()),
                            whileAlive(this, [this] { SendBuyHeroData(); }), {},
                            {.ruby_count = price, .payment_icon = Icons::GetPaymentIcon(payment)});
}

void UICardInfo::SendBuyHeroData() {
    const auto offer = RefShop::FindHeroRefShopData(curCardItem->ref_id);
    if (offer->price_type == hero_price_money) return;
    const auto present = [this] {
        // Fetched anew, since the card shown so far may be one made for display and not the
        // player's own.
        curCardItem = userData().FindCard(curCardItem->ref_id);
        UINewCardInfo::instance()->Show(curCardItem, whileAlive(this, [this](bool) { onHeroPresented(); }));
    };
    HttpClient::ShopBuy(GameConst::Purchase::ProductType::Normal, offer->id, underLock(this, {.then = present}));
}

// Runs when the presentation of the new hero is over, and fills the panes again because
// curCardItem is now another object.
void UICardInfo::onHeroPresented() {
    hero_top->Setup(curCardItem);
    unit_atts->Setup(curCardItem);
    if (UINewCashShop::isShown()) UINewCashShop::instance()->OnAcquiredHeroCard(curCardItem->ref_id);
    // Before the deck is refreshed: the state has to be set and the badges counted when
    // refreshAllNoti draws them.
    setCardState(*curCardItem, CardState::newalival);
    UICommander_Deck::instance()->RefreshHeroSlot();
    UICommander_Deck::instance()->refreshAllNoti();
}

}  // namespace tarnhold
