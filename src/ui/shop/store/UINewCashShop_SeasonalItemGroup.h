#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// The contents of one step of a seasonal package.
class UINewCashShop_SeasonalItemGroup : public Component {
public:
    std::vector<Ref<Image>> _list_seasonal_item_icon;  // each on a tile of its own
    std::vector<Ref<Text>> _list_seasonal_item_name, _list_seasonal_item_amount;

    void Setup(const Row<RefShop>& row);

    FIELDS(UINewCashShop_SeasonalItemGroup, _list_seasonal_item_icon, _list_seasonal_item_name,
           _list_seasonal_item_amount)

private:
    bool showContent(int index, const RefShop& content);
};

}  // namespace tarnhold
