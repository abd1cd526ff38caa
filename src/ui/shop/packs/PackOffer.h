#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

struct RefLeague;

// The pack that an offer of the shop sells to this player now, and its price.
struct PackOffer {
    Row<RefCardPackGacha> gacha;
    Row<RefCardPack> pack;
    Row<RefLeague> league;
    Row<RefCardPackGachaPaymentLeague> payment;
    int price = 0;  // with the player's discount

    PackOffer() = default;
    // Packs that go by the best league are priced by it only where that is asked for.
    PackOffer(const Row<RefCardPackGacha>& offered, bool by_best_league);

    bool isForSale() const { return pack && payment; }
    // Whether the shop has a chest that costs nothing now.
    static bool isFreeOneReady();
    // Until the free one is free again.
    TimeSpan wait() const;
    void showPrice(Ref<Image> icon, Ref<Text> amount) const;
};

}  // namespace tarnhold
