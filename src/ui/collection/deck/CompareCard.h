#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;

// Each answers below 0 when x comes first.
using CompareCard_Delegate = int (*)(const CardItem& x, const CardItem& y);

struct Compare_Extention {
    static int Compare_Actor_Posession(const CardItem& x, const CardItem& y);
    static int Compare_Bookmark(const CardItem& x, const CardItem& y);
    // Only between two that are still locked.
    static int Compare_UnlockToLeague(const CardItem& x, const CardItem& y);
    // These three put the higher one first.
    static int Compare_Level(const CardItem& x, const CardItem& y);
    static int Compare_Count(const CardItem& x, const CardItem& y);
    static int Compare_Rarity(const CardItem& x, const CardItem& y);
    static int Compare_ID(const CardItem& x, const CardItem& y);
    static int Compare_Actor_Type(const CardItem& x, const CardItem& y);
    static int Compare_Fame(const CardItem&, const CardItem&) { return 0; }
    static int Compare_Condition(const CardItem&, const CardItem&) { return 0; }
};

// An order of the collection: 1 by level, 2 by rarity, any other by league.
class CompareCard {
public:
    void ResetFunction(int sort_type);
    int Compare(const CardItem& x, const CardItem& y) const;

private:
    std::vector<CompareCard_Delegate> list_compare_Function;
};

// The order of the cards in a deck, by their ids. Empty slots, 0, come last.
struct CompareActor {
    static int Compare(int x, int y);
};

}  // namespace tarnhold
