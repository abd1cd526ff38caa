#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RewardDataSetForClient;

class UINewOpenCardPack : public UnbuiltScreen<UINewOpenCardPack> {
public:
    void PrepareOpenCardPack() { unbuilt("UINewOpenCardPack::PrepareOpenCardPack"); }
    bool ShowOepnCardPack(const Shared<RewardDataSetForClient>& reward_info, std::function<void()> hide_callback) {
        unbuilt("UINewOpenCardPack::ShowOepnCardPack");
        return false;
    }
    bool ShowOpenRandomPack(const Shared<RewardDataSetForClient>& reward_info, std::function<void()> hide_callback) {
        unbuilt("UINewOpenCardPack::ShowOpenRandomPack");
        return false;
    }
    bool ShowOpenCardTicket(const Shared<RewardDataSetForClient>& reward_info, std::function<void()> hide_callback) {
        unbuilt("UINewOpenCardPack::ShowOpenCardTicket");
        return false;
    }
    bool ShowOpenPacks(const Shared<RewardDataSetForClient>& reward_info, std::function<void()> hide_callback) {
        unbuilt("UINewOpenCardPack::ShowOpenPacks");
        return false;
    }
};

}  // namespace tarnhold
