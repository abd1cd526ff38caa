#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UINewCashShop : public UnbuiltScreen<UINewCashShop> {
public:
    void Setup() { unbuilt("UINewCashShop::Setup"); }
    void ShowGoldPart() { unbuilt("UINewCashShop::ShowGoldPart"); }
    void ShowRubyPart() { unbuilt("UINewCashShop::ShowRubyPart"); }
    void Find_N_ShowProduct(const std::string& purchase_key) { unbuilt("UINewCashShop::Find_N_ShowProduct"); }
    void RefreshFreeProductRemain(bool remains) { unbuilt("UINewCashShop::RefreshFreeProductRemain"); }
    void OnAcquiredHeroCard(int ref_id) { unbuilt("UINewCashShop::OnAcquiredHeroCard"); }
    Ref<class UICashShop_CardPack_Banner> cardpack_banner;
};

}  // namespace tarnhold
