#pragma once

#include <array>
#include <vector>

#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

// What the badges of the collection count. Index 0 stands for heroes, 1 to 3 for the tiers of all other cards.
class CardSummery : public UserDataKeeper {
public:
    static constexpr int groups = 4;

    void Update();
    void Reset() override;
    // How many spare copies have come since the last call.
    int checkNUpdateTotalCount();

    int revision() const { return _revision; }
    const std::vector<int>& getListUpgradableID(int index) const { return list_upgradable_id.at(index); }
    bool getCardUpgradeState(int index, int ref_id) const;

    std::array<int, groups> upgradable_count{};
    int total_upgradable_count = 0;
    std::array<int, groups> new_count{};
    int total_new_count = 0;
    int total_card_count = 0;

private:
    std::array<std::vector<int>, groups> list_upgradable_id;
    int _revision = 0;
};

}  // namespace tarnhold
