#pragma once

#include "core/constants/PresentationConst.h"
#include "net/api/HttpClient.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIItem.h"
#include "ui/shared/UIRewardRoot.h"
#include "ui/shop/Forward.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

// What the views of the shop do alike. Their .cpp files include this.

namespace Reward = GameConst::RewardType;
namespace Product = GameConst::Purchase::ProductType;

namespace shop {

inline constexpr const char* platform = "google";

// ---- the player
inline PremiumShopManager& rows() {
    return *userData().premidum_shop_manager();
}
inline int currentLeague() {
    return userData().league()->cur_league_id();
}
inline int bestLeague() {
    return userData().league()->total_season_max_league_ref_id;
}
// Gold, rubies or guild tokens; the player has none of anything else.
bool canPay(int payment_type, double price);
// The same, and a message tells the player if not.
bool canPayOrTell(int payment_type, double price);

// ---- the tables
template <class T>
Row<T> row(int key) {
    return RefDataManager::GetRefData<T>(key);
}
inline Row<RefPurchaseInfo> storeProduct(int product_type, int ref_id) {
    return RefPurchaseInfo::GetPurchaseInfo(product_type, ref_id, platform);
}
// Of a row of the shop that isn't sold for money.
inline int paymentTypeOf(const RefShop& item) {
    return item.price_type == Const::ShopPriceType_Ruby ? Reward::cash : Reward::gold;
}
// By id.
Rows<RefScheduledPackageProduct> contentsOf(const RefScheduledPackage& package);
// The whole cards of a pack in the player's league.
int cardsInPack(int pack_id);
inline bool isRandomCardPack(const RefCardPack& pack) {
    return pack.effect_string == "random_card";
}

// ---- texts
// As the store writes it; empty for none.
std::string storePrice(const Row<RefPurchaseInfo>& product);
// The store's where the row is sold for money, else the number.
std::string priceOf(const RefShop& item, const Row<RefPurchaseInfo>& product);
// What a package holds: "1,000" of gold or rubies, "x3" of all else.
std::string amountOf(int reward_type, int amount);
// "Buy Ogre x5 (Rubies: 100)?"
std::string purchaseQuestion(std::string name, int amount, int payment_type, double price);

// ---- widgets, all of which may be missing
void showUnlessEmpty(Ref<Text> label, std::string text);
void showPaymentIcon(Ref<Image> image, int reward_type, int ref_id = 0);
void showPlayerIcon(Ref<Image> image, int icon_id);
void setFont(Ref<Text> label, int index);  // of MainControl::ref_font
// Returns none beyond the list.
template <class List>
typename List::value_type entry(const List& list, int index) {
    return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)] : typename List::value_type();
}
// The colours of the first three steps of a seasonal package; later steps leave the image alone.
void tintByStep(Ref<Image> image, int step);
// A copy beside its template, with the reward's tooltip where it has one.
Ref<UIItem> addReward(PooledRows<UIItem>& list, Ref<UIItem> source, int type, int ref_id, int amount,
                      Ref<Node> parent = {});
// The bonus of a seasonal package, while that is on sale.
void showSeasonalBonus(PooledRows<UIItem>& list, Ref<UIItem> source, int package_id);

// ---- buying. The screen is locked during each request, so a second tap starts nothing.
void afterSessionCheck(Ref<Component> owner, std::function<void()> then, std::function<void()> refused = {});
// Whether the keep or the league is too low for the product.
bool isOutOfReach(const Row<RefPurchaseInfo>& product, bool show_msg);
bool isOutOfReach(int castle_level, int league_id, bool show_msg);
// False, with a toast of this key, where the server sells nothing for money.
bool sellsForMoney(std::string_view refusal_key);
// Asks the server whether the product may be bought, and tells the player when not. `answered` runs in any case.
void checkPrePurchase(Ref<Component> owner, const Row<RefPurchaseInfo>& product, std::function<void()> allowed,
                      std::function<void()> answered = {});
void openStore(const std::string& purchase_key, std::function<void(const std::string& receipt)> completion);
// A step of a seasonal package for rubies. Its contents fly from these places, one for each; none fly without any.
void buyForRubies(const Row<RefShop>& item, const std::vector<Ref<Node>>& starts);

// For a window that goes with its sale: true once, when the player has been told. A purchase under way comes first.
bool isOver(std::optional<DateTime>& sale_end);

// ---- showing what was bought
// One that is bent at random and has yet to start; none where nothing can fly.
Ref<UIMoveToObj> makeIcon(UIMoveToObj::MovetoParam& param, float sideways, float highest = 0.8f);
// Aims at the account bar's gold or rubies, and gives an icon their picture and sound.
void aimAtBalance(UIMoveToObj::MovetoParam& param, int reward_type);
void dressAsMoney(UIMoveToObj& icon, int reward_type);
void refreshWhenShown();
// For the package screens, when they go, and for purchases that arrive late.
void refreshPackageShortcut();

}  // namespace shop

}  // namespace tarnhold
