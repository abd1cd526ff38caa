#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct RefCardPackResult;

// What a pack yields, as the tooltips tell it.
class PackContents {
public:
    // Common cards have no line of their own.
    static constexpr std::array<int, 4> listed_rarities{2, 3, 5, 4};

    // With research at that level; -1 is the player's.
    PackContents(const RefCardPackResult& result, bool with_research, int level = -1);

    int sure(int rarity) const;
    // Of one more.
    float chance(int rarity) const { return share(rarity) - static_cast<float>(sure(rarity)); }
    int total() const;
    bool hasGold() const;
    std::string goldText() const;

    static std::string title(int pack_id, int league_id);

private:
    float share(int rarity) const;

    const RefCardPackResult& _result;
    bool _with_research;
    int _level;
};

struct ExtensionCardPackResult {
    static float getResultValue(const RefCardPackResult& result, int rarity, bool calc_skill, int level);
    // The cards that every pack gives.
    static int getTotalFixedValue(const RefCardPackResult& result, bool calc_skill, int level);
};

}  // namespace tarnhold
