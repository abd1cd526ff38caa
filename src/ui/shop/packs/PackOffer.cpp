/*
 * Works out which pack an offer gives this player, and at what price. The constructor goes from
 * the offer to the pack, then to the league, then to the payment row of that league, and stops at
 * the first one missing. Callers should ask isForSale before they use the pack or the payment.
 */
#include "ui/shop/packs/PackOffer.h"

#include "refdata/lobby/RefLeague.h"
#include "ui/shop/ShopKit.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

namespace {

bool isFree(const RefCardPackGacha& gacha) {
    return gacha.payment_method == GameConst::CardPack::Gacha::PaymentMethod::config_for_free_gacha;
}

}  // namespace

PackOffer::PackOffer(const Row<RefCardPackGacha>& offered, bool by_best_league) : gacha(offered) {
    constexpr int drops_by_best_league = 11;
    if (!gacha) return;
    // A free offer finds its pack under the free type, a paid one under its own id.
    pack = shop::row<RefCardPack>(
        userData().GetCardPackRefId(isFree(*gacha) ? GameConst::CardPack::Gacha::Type::free : gacha->id));
    league = by_best_league && pack && pack->drop_type == drops_by_best_league
                 ? RefLeague::GetLeague(userData().league()->total_season_max_point)
                 : userData().league()->cur_ref_league();
    payment = shop::row<RefCardPackGachaPaymentLeague>(RefCardPackGachaPaymentLeague::MakeKey(gacha->id, league->id));
    // Leaves the price at 0, so a price of 0 alone does not mean free; isForSale tells the two
    // apart.
    if (!payment) return;
    // In single precision, as the server reckons: in double 1.1 times 10 would come to 12.
    const float exact =
        userData().getUserSkillCurrentLevel_ValueRate(GameConst::Skill::ID::skill_id_shop_discount, true) *
        static_cast<float>(payment->payment_value);
    // Any fraction is rounded up: a rate of 0.75 on 10 gives 7.5 and costs 8.
    price = toInt32(std::ceil(exact));
}

bool PackOffer::isFreeOneReady() {
    const auto gacha = firstRow<RefCardPackGacha>([](const auto& each) { return each.view_seq != -1 && isFree(each); });
    const auto row = userData().card_pack();
    return gacha && row && row->free_gacha_remain_time() <= TimeSpan() && PackOffer(gacha, false).isForSale();
}

TimeSpan PackOffer::wait() const {
    // Needs a gacha. Time already past counts as zero, so the result is never negative.
    return isFree(*gacha) ? std::max(TimeSpan(), userData().card_pack()->free_gacha_remain_time()) : TimeSpan();
}

void PackOffer::showPrice(Ref<Image> icon, Ref<Text> amount) const {
    shop::showPaymentIcon(icon, payment->payment_type, payment->payment_ref_id);
    setShown(icon, price > 0);
    // At price 0 the text is the time to wait, or the word for free once that is over.
    amount->text = price > 0             ? grouped(price)
                   : wait() > TimeSpan() ? StringManager::MakeTimeSpanString(wait())
                                         : uiText("SHOP_COMBO_FREE");
}

}  // namespace tarnhold
