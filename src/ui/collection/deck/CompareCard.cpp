/*
 * Orders cards for the collection and for decks. CompareCard runs a chain of small comparisons,
 * set up by ResetFunction, until one of them tells the two cards apart. CompareActor instead
 * compares bare ids through a key built from the reference data.
 */
#include "ui/collection/deck/CompareCard.h"

#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

namespace {

// Needs only the less-than operator, so it serves numbers, flags and whole arrays alike.
template <class T>
int ascending(const T& x, const T& y) {
    return x < y ? -1 : y < x ? 1 : 0;
}

}  // namespace

int Compare_Extention::Compare_Actor_Posession(const CardItem& x, const CardItem& y) {
    return ascending(x.card_state, y.card_state);
}

int Compare_Extention::Compare_Bookmark(const CardItem& x, const CardItem& y) {
    // The swapped arguments put bookmarks first: a marked x against an unmarked y compares 0 with
    // 1 and gives -1.
    return ascending(y.book_mark(), x.book_mark());
}

int Compare_Extention::Compare_UnlockToLeague(const CardItem& x, const CardItem& y) {
    // Mixed pairs are already split by Compare_Actor_Posession, which runs earlier in the chain.
    if (x.card_state != CardState::locked || y.card_state != CardState::locked) return 0;
    return ascending(x.ref_data()->unlock_league_ref_id, y.ref_data()->unlock_league_ref_id);
}

int Compare_Extention::Compare_Level(const CardItem& x, const CardItem& y) {
    return ascending(y.card_growth_level(), x.card_growth_level());
}

int Compare_Extention::Compare_Count(const CardItem& x, const CardItem& y) {
    return ascending(y.count, x.count);
}

int Compare_Extention::Compare_Rarity(const CardItem& x, const CardItem& y) {
    return ascending(y.ref_data()->rarity, x.ref_data()->rarity);
}

int Compare_Extention::Compare_ID(const CardItem& x, const CardItem& y) {
    return ascending(x.ref_id, y.ref_id);
}

int Compare_Extention::Compare_Actor_Type(const CardItem& x, const CardItem& y) {
    return ascending(x.ref_data()->type, y.ref_data()->type);
}

void CompareCard::ResetFunction(int sort_type) {
    using By = Compare_Extention;
    auto& steps = list_compare_Function;
    steps = {By::Compare_Actor_Posession, By::Compare_Bookmark};
    if (sort_type == 1)
        steps.insert(steps.end(), {By::Compare_Level, By::Compare_Count});
    else
        steps.push_back(sort_type == 2 ? By::Compare_Rarity : By::Compare_UnlockToLeague);
    // The id comes last and settles what the other steps leave equal.
    steps.push_back(By::Compare_ID);
}

int CompareCard::Compare(const CardItem& x, const CardItem& y) const {
    for (const CompareCard_Delegate compare : list_compare_Function)
        if (const int order = compare(x, y)) return order;
    // Also the answer for every pair while no steps have been set.
    return 0;
}

int CompareActor::Compare(int x, int y) {
    // An empty x against a card compares 1 with 0 and gives 1, so it goes behind; two empty slots
    // are equal.
    if (x == 0 || y == 0) return ascending(x == 0, y == 0);
    const auto keyOf = [](int id) {
        const Row<RefActor> actor = RefActor::GetActor(id);
        return std::array{actor->tier, actor->rarity, id};
    };
    // Arrays compare from the left, lower first: {2, 1, 40} comes before {2, 3, 7}, as rarity
    // decides before the id.
    return ascending(keyOf(x), keyOf(y));
}

}  // namespace tarnhold
