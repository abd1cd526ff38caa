/*
 * Fills the view of one package content, or of a whole package in summary, and answers touches on
 * it. A set-up clears the pooled view, notes the rows it shows and picks pictures and texts by
 * reward type; for a single content it also works out what the player would really get. Summaries
 * draw up to three contents from hidden source tiles and small icons, then add bonus rate and
 * price. The touch handlers read the same rows and results later, so a set-up has to leave those
 * of other kinds empty.
 */
#include "ui/shop/packages/UICashShop_SpecialProduct.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/pack_info/CardPack_Item.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UISaleItem.h"
#include "ui/shop/packs/UIRandomPackInfo.h"
#include "ui/shop/store/UICashShop_Reward.h"
#include "userdata/cards/CardItem.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

// The order matters: the skin check may turn the reward into a price, and new_card is then judged
// by that final type.
void UICashShop_SpecialProduct::UICashShop_Buy_Result::set(int type, int value, int ref_id) {
    reward_type = type;
    reward_value = value;
    reward_ref_id = ref_id;
    CheckSkinPossesion();
    CheckNewCard();
}

void UICashShop_SpecialProduct::UICashShop_Buy_Result::CheckSkinPossesion() {
    // The id belongs to a skin only for skin rewards, so the type is tested first. An owned skin
    // priced at 500 gold becomes type gold, value 500, id 0; an owned one without skin info stays
    // as it was.
    const bool owned = reward_type == Reward::skin && SkinManager_Client::CheckPossession(reward_ref_id);
    const auto skin = owned ? SkinManager_Client::instance()->GetSkinInfoToID(reward_ref_id) : nullptr;
    original_skin = skin != nullptr;
    if (skin) {
        reward_type = skin->payment_type();
        reward_value = toInt32(skin->discount_payment_amount());
        reward_ref_id = 0;
    }
}

void UICashShop_SpecialProduct::UICashShop_Buy_Result::CheckNewCard() {
    new_card =
        (reward_type == Reward::card || reward_type == Reward::card_by_league) && !userData().FindCard(reward_ref_id);
}

// A pooled view keeps its old look, so each set-up begins with nothing to be seen.
void UICashShop_SpecialProduct::clear() {
    _ref_league_package_product = nullptr;
    _ref_shop = nullptr;
    _ref_scheduled_package = nullptr;
    _ref_purchase = nullptr;
    _season_package_product = nullptr;
    _cashshop_buy_reward = {};
    _list_reward.clear();
    RemoveRandomReward();
    DisableItem();
    hideEach(txt_reward, txt_league_pack_name, txt_pack_count, txt_league_name, txt_card_count, icon_card, icon_product,
             icon_reward, reward_card, cardPackItem);
    showOnly(reward_type3_icon, -1);
    SetBonusRate("");
    setShown(node(), true);
}

void UICashShop_SpecialProduct::DisableItem() {
    hideEach(reward_type3_card, reward_type3_item, reward_type3_pack);
}

// ---- one content

void UICashShop_SpecialProduct::Setup(const Row<RefLeaguePackageProduct>& league_content,
                                      const Row<RefShop>& shop_content) {
    clear();
    // league_content wins when both are given. When it is null, shop_content must be set, since
    // the result and the icon are then read from it.
    _ref_league_package_product = league_content;
    _ref_shop = shop_content;
    auto& result = _cashshop_buy_reward;
    league_content ? result.Setup(*league_content) : result.Setup(*shop_content);
    SetupEventData();

    std::string icon = league_content ? league_content->icon : shop_content->icon;
    // The row's icon belongs to the skin, while the result is now its price, so the picture has to
    // follow the currency.
    if (result.original_skin && result.reward_type == Reward::gold) icon = "icon_shop_gold_04";
    if (result.original_skin && result.reward_type == Reward::cash) icon = "icon_shop_ruby_04";
    SetupReward(result.reward_type, result.reward_value, result.reward_ref_id, icon,
                league_content ? league_content->league_ref_id : -1, shop_content ? shop_content->ref_id : -1);
}

void UICashShop_SpecialProduct::Setup(const Row<RefScheduledPackageProduct>& content, const Row<RefScheduledPackage>&) {
    // The package is not kept, so _ref_scheduled_package stays null and OnBtnDownCardPack takes
    // the pack from the buy result.
    clear();
    _cashshop_buy_reward.Setup(*content);
    SetupEventData();
    showOnly(tr_reward_type, parent_index_root2);
    if (const auto tile = prepareRewardItem(content->reward_type, parent_index_root2)) tile->SetUp(content, 0);
}

// Starts from the type's usual picture and lets the cases replace it, so a case that finds nothing
// better still shows something. That happens to a card_ticket when the view has no cardPackItem.
// For league_id and shop_id, -1 means that there is none.
void UICashShop_SpecialProduct::SetupReward(int reward_type, int amount, int reward_id, const std::string& icon,
                                            int league_id, int shop_id) {
    hideEach(cardPackItem, icon_reward);
    // Whatever has no picture of its own below shows the usual one of its type.
    shop::showPaymentIcon(icon_product, reward_type, reward_id);
    switch (reward_type) {
        case Reward::gold:
        case Reward::cash:
            showText(txt_reward, grouped(amount));
            shop::showPaymentIcon(icon_reward, reward_type, reward_id);
            return setSprite(icon_product, icon);
        case Reward::event_coin:
        case Reward::event_treasure:
            setSprite(icon_product, icon);
            return showCounted(StringManager::GetEventCoinName(reward_id), amount);
        case Reward::card_ticket:
            showInPackView(reward_type, reward_id);
            return showCounted(StringManager::GetCardTicketName(reward_id), amount);
        case Reward::card:
            return showCard(reward_id, amount, icon);
        case Reward::unpack_card_pack:
            return showPack(reward_id, amount, league_id, shop_id);
        case Reward::honor_player_icon:
            return shop::showPlayerIcon(icon_product, reward_id);
        case Reward::card_piece:
            Icons::GetCardPowderIcon(reward_id, into(icon_product));
            return showCounted(StringManager::GetEssenceName(reward_id), amount);
        case Reward::skin:
            return showSkin(reward_id);
        default:
            return showText(txt_pack_count, times(amount));
    }
}

void UICashShop_SpecialProduct::showCounted(std::string name, int amount) {
    showText(txt_league_pack_name, std::move(name));
    showText(txt_pack_count, times(amount));
}

// Swaps the plain picture for the pack view. False means that there is no such view and nothing
// was changed, so the caller may set a picture of its own.
bool UICashShop_SpecialProduct::showInPackView(int reward_type, int ref_id) {
    if (!cardPackItem) return false;
    setShown(icon_product, false);
    setShown(cardPackItem, true);
    cardPackItem->Setup(reward_type, ref_id);
    return true;
}

// With reward_card a full card is built; without it icon_card gets the given icon or, if that is
// empty, the card's usual one. In the first case an id without a RefActor row returns before
// icon_product is hidden, so the usual picture stays.
void UICashShop_SpecialProduct::showCard(int card_id, int amount, const std::string& icon) {
    if (!reward_card) {
        setShown(icon_card, true);
        icon.empty() ? shop::showPaymentIcon(icon_card, Reward::card, card_id) : setSprite(icon_card, icon);
    } else if (shop::row<RefActor>(card_id)) {
        reward_card->ClearCardItem();
        setShown(reward_card, true);
        reward_card->Setup(std::make_shared<CardItem>(card_id, 1), false);
    } else {
        return;
    }
    setShown(icon_product, false);
    showText(txt_card_count, times(amount));
}

void UICashShop_SpecialProduct::showPack(int pack_id, int amount, int league_id, int shop_id) {
    constexpr int first_league_pack = 30'000'001;
    showCounted(StringManager::GetCardPackName(pack_id), amount);
    setShown(txt_pack_count, amount > 1);
    const auto pack = shop::row<RefCardPack>(pack_id);
    if (!pack) return;
    if (!showInPackView(Reward::unpack_card_pack, pack_id)) setSprite(icon_product, pack->icon);
    // Packs from the shop come without a league (-1) and borrow it from the virtual pack found
    // under shop_id. For pack 30'000'005 and a virtual row of league 4, the name of league 4
    // appears; pack 29'000'000 shows none, being below the first league pack.
    if (const auto stands_for = shop::row<RefCardPackVirtual>(shop_id); stands_for && league_id == -1)
        league_id = stands_for->league_ref_id;
    if (pack_id >= first_league_pack && league_id != -1)
        showText(txt_league_name, StringManager::GetLeagueName(league_id));
    if (shop::isRandomCardPack(*pack)) showText(txt_card_count, times(shop::cardsInPack(pack_id)));
}

void UICashShop_SpecialProduct::showSkin(int skin_id) {
    const auto skin = SkinManager_Client::instance()->GetSkinInfoToID(skin_id);
    if (!skin) return;
    // Setup has already turned an owned skin into its price, so this branch serves direct calls of
    // SetupReward. The amount is written only for skins without inapp_payment.
    if (SkinManager_Client::CheckPossession(skin_id)) {
        shop::showPaymentIcon(icon_reward, skin->payment_type());
        shop::showPaymentIcon(icon_product, skin->payment_type(), 1);
        if (!skin->inapp_payment()) showText(txt_reward, numberText(skin->discount_payment_amount(), "R"));
    } else {
        showText(txt_league_name, uiText("MENU_BUTTON_SKIN"));
        showText(txt_league_pack_name, skin->str_skin_name());
        setSprite(icon_product, skin->icon());
    }
}

// ---- a random pack

void UICashShop_SpecialProduct::Setup(const RowList<UserShopDailyPackagePack>& packs) {
    clear();
    _cashshop_buy_reward.set(Reward::card, 0, 0);
    if (!reward_card) return;
    for (const auto& pack : packs) {
        const auto card = _list_random_reward.add(reward_card, reward_card->node()->parent());
        card->Setup(std::make_shared<CardItem>(pack->card_ref_id, 1), false);
        showText(card->txt_max_count, times(pack->card_amount));
        // The size is read after adding, so the cards of three packs get the places 0, 1 and 2 out
        // of 3.
        card->SetShowcaseType(_list_random_reward.size() - 1, static_cast<int>(packs.size()));
    }
    showText(txt_random_desc, uiText("PACKAGE_RANDOM_SHOW_VALUE", 1));
}

void UICashShop_SpecialProduct::RemoveRandomReward() {
    _list_random_reward.clear();
}

// Takes the first match when a card occurs twice, and gives an empty sprite when the id is not
// among the cards.
Shared<Sprite> UICashShop_SpecialProduct::GetSpritePickedItem(int card_ref_id) const {
    for (const auto& card : _list_random_reward)
        if (card->cardItem->ref_id == card_ref_id) return card->icon->sprite;
    return {};
}

// ---- summaries

template <class Content>
void UICashShop_SpecialProduct::showSummary(const Rows<Content>& contents) {
    // Two contents give layout 0 with a tile each. Four give layout 1: the first becomes a tile,
    // the second and third become small icons 0 and 1, and the fourth is not shown.
    const bool crowded = contents.size() >= 3;
    const int layout = crowded ? parent_index_root3 : parent_index_root2;
    showOnly(tr_reward_type, layout);
    for (int index = 0; index < std::ssize(contents) && index < 3; ++index) {
        const auto content = shop::entry(contents, index);
        int type = 0, ref_id = 0;
        // The two row types name these fields differently, so the choice must be made at compile
        // time; an ordinary if would not compile.
        if constexpr (std::is_same_v<Content, RefShop>) {
            type = content->type;
            ref_id = content->ref_id;
        } else {
            type = content->reward_type;
            ref_id = content->reward_ref_id;
        }
        if (crowded && index > 0)
            Setup_OverIcon(index - 1, type, content->icon, ref_id);
        else if (const auto tile = prepareRewardItem(type, layout))
            tile->SetUp(content, index);
    }
    // Undoes the gray of an earlier sold-out use. It has to follow the loop so that the new tiles
    // are included, and a sold-out check has to come after it.
    RemoveMaterial();
}

void UICashShop_SpecialProduct::Setup(const Shared<UserShopSeasonPackageProduct>& product) {
    clear();
    _season_package_product = product;
    _ref_shop = product->ref_shop();
    _cashshop_buy_reward.Setup(*_ref_shop);
    SetupEventData();
    showSummary(_ref_shop->sub_item_list());
    SetBonusRate(_ref_shop->str_param2);
    SetPurchase(Product::SeasonPackage, product->product_id);
    // Comes last because showSummary takes the gray away. The answer is ignored: a sold-out
    // product stays in view, but gray.
    RefreshSellEndTime();
}

void UICashShop_SpecialProduct::Setup(const Row<RefScheduledPackage>& package) {
    clear();
    // Kept for the touches: no buy result is set here, so OnBtnDownCardPack finds the pack among
    // this package's tiles.
    _ref_scheduled_package = package;
    showSummary(shop::contentsOf(*package));
    SetBonusRate(package->bonus_rate);
    SetPurchase(Product::ScheduledPackage, package->product_ref_id);
}

Ref<UICashShop_Reward> UICashShop_SpecialProduct::prepareRewardItem(int reward_type, int parent_index) {
    Ref<UICashShop_Reward> source;
    switch (reward_type) {
        case Reward::gold:
        case Reward::cash:
        case Reward::honor_player_icon:
        case Reward::skin:
            source = reward_type3_item;
            break;
        case Reward::event_coin:
        case Reward::event_treasure:
        case Reward::unpack_card_pack:
        case Reward::card_piece:
        case Reward::vip_package_piece:
        case Reward::vip_package_piece_mail:
            source = reward_type3_pack;
            break;
        case Reward::card:
            source = reward_type3_card;
            break;
    }
    // A view without the asked layout puts its tile under root_reward. card_ticket and
    // card_by_league are among the types that have no source and so give null.
    const Ref<Node> layout = shop::entry(tr_reward_type, parent_index);
    return source ? _list_reward.add(source, layout ? layout : root_reward) : nullptr;
}

void UICashShop_SpecialProduct::Setup_OverIcon(int index, int reward_type, const std::string& icon, int reward_ref_id) {
    using namespace Reward;
    static constexpr std::array pictured{gold,       event_coin,           event_treasure,    cash,
                                         card,       unpack_card_pack,     card_by_league,    honor_player_icon,
                                         card_piece, card_piece_by_league, vip_package_piece, vip_package_piece_mail};
    const Ref<Image> image = shop::entry(reward_type3_icon, index);
    if (!image) return;
    // Types outside the list, other than skins and emoticons, hide the image. A listed one uses
    // its own icon unless that is empty or icon_cancel, when the type's usual picture takes over.
    const bool has_picture = std::ranges::count(pictured, reward_type) > 0;
    setShown(image, has_picture || reward_type == skin || reward_type == emoticon);
    if (has_picture)
        return icon == "icon_cancel" || icon.empty() ? shop::showPaymentIcon(image, reward_type, reward_ref_id)
                                                     : setSprite(image, icon);

    // An owned skin shows the picture of its payment type, any other its own icon, except for
    // skins of the town hall, whose image is left as it is.
    const auto info = reward_type == skin ? SkinManager_Client::instance()->GetSkinInfoToID(reward_ref_id) : nullptr;
    if (info && SkinManager_Client::CheckPossession(reward_ref_id))
        shop::showPaymentIcon(image, info->payment_type(), 1);
    else if (info && info->actor_id() != Const::ActorID_TownHall)
        setSprite(image, info->icon());
}

void UICashShop_SpecialProduct::SetPurchase(int product_type, int product_ref_id) {
    _ref_purchase = shop::storeProduct(product_type, product_ref_id);
    if (_ref_purchase) setShown(img_purchase_ing, !_ref_purchase->ready_purchase);
    showText(txt_reward, shop::storePrice(_ref_purchase));
}

void UICashShop_SpecialProduct::SetBonusRate(const std::string& rate) {
    if (sale_badge) sale_badge->Setup(rate);
}

bool UICashShop_SpecialProduct::RefreshSellEndTime() {
    const auto& product = _season_package_product;
    // Views without a season product do not sell out here. With a maximum of 2, counts 0 and 1 are
    // still on sale and 2 is sold out.
    const bool sold_out = product && product->purchase_count >= product->max_purchase_count;
    if (sold_out) SellConfirmlMaterialSet();
    return !sold_out;
}

// Sets both states in full, so one call undoes the other on a pooled view. Tiles added later are
// missed, so they have to exist before the call.
void UICashShop_SpecialProduct::showSoldOut(bool sold_out) {
    for (const auto& tile : _list_reward) sold_out ? tile->SetGrayscaleMaterial() : tile->RemoveMaterial();
    for (const auto& image : reward_type3_icon) setGrayEach({image}, sold_out);
    showAll(tr_eff, !sold_out);
    setGrayEach({txt_reward, img_base}, sold_out);
    if (btn_detail) btn_detail->setEnabled(!sold_out);
    if (const auto animator = node()->get<Animator>()) animator->setEnabled(!sold_out);
    if (sale_badge) sale_badge->SetupMaterial(sold_out);
}

// ---- touches

void UICashShop_SpecialProduct::SetupEventData() {
    const auto events = node()->getOrAdd<engine::PointerEvents>();
    events->down.add(Ref(this), 0, [this](const engine::Pointer&) { onPressed(); });
    events->up.add(Ref(this), 0, [](const engine::Pointer&) { UIActorTooltip::instance()->OnClose(); });
}

void UICashShop_SpecialProduct::onPressed() {
    const auto tooltip = UIActorTooltip::instance();
    switch (const int type = _cashshop_buy_reward.reward_type) {
        case Reward::gold:
        case Reward::cash:
            tooltip->SetText("", StringManager::GetRewardTip(type == Reward::gold ? 101 : 102));
            return tooltip->ShowText(node());
        case Reward::card:
            if (!IsRandomPack()) tooltip->Setup(_cashshop_buy_reward.reward_ref_id, node());
            return;
        case Reward::unpack_card_pack:
            return OnBtnDownCardPack();
        case Reward::vip_package_piece:
        case Reward::vip_package_piece_mail:
            return OnBtnDownVIPPackage();
    }
}

void UICashShop_SpecialProduct::OnBtnDownCardPack() {
    int pack_id = 0, league_id = shop::currentLeague();
    // In a scheduled package's summary the first pack tile decides, with the player's current
    // league. Otherwise the buy result does, with the league of the league package's row if there
    // is one. If neither holds a pack, pack_id stays 0.
    if (_ref_scheduled_package && !_list_reward.empty()) {
        const auto tile = std::ranges::find_if(
            _list_reward, [](const auto& each) { return each->reward_type == Reward::unpack_card_pack; });
        if (tile != _list_reward.end()) pack_id = (*tile)->product_id;
    } else if (_cashshop_buy_reward.reward_type == Reward::unpack_card_pack) {
        pack_id = _cashshop_buy_reward.reward_ref_id;
        if (_ref_league_package_product) league_id = _ref_league_package_product->league_ref_id;
    }
    const auto pack = shop::row<RefCardPack>(pack_id);
    if (!pack) return;
    // A virtual pack stands for a real one of some league, so both ids are swapped, unless the
    // pack has use_result2.
    if (const auto real = shop::row<RefCardPackVirtual>(_cashshop_buy_reward.reward_ref_id);
        real && !pack->use_result2()) {
        pack_id = real->original_card_pack_ref_id;
        league_id = real->league_ref_id;
    }

    const auto info = UINewCardPackInfo::instance();
    // A second press on the same node closes the info instead of opening it again.
    if (UINewCardPackInfo::isShown() && info->CheckEqaulTarget(node())) return info->OnClose();
    info->Show(pack_id, league_id, node(), true, 0.3f);
}

void UICashShop_SpecialProduct::OnBtnScheduledPackDetail() {
    SoundControl::PlayUISound(Const::UISound_Deck);
    if (!_ref_scheduled_package || userData().IsReviewServer()) return;
    const int needed = _ref_scheduled_package->min_require_league_ref_id;
    // League ids are compared as numbers: with 5 needed, league 4 gets the message and league 5
    // does not.
    if (shop::currentLeague() < needed)
        UIPopupRoot::SpawnOk(uiText("SHOP_PACKAGE_CANNOTBUY", StringManager::GetLeagueName(needed)));
}

void UICashShop_SpecialProduct::OnBtnDailyRandomPackDetail() {
    UIRandomPackInfo::instance()->Show(this);
}

}  // namespace tarnhold
