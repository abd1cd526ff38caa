#pragma once

#include <vector>

#include "engine/Names.h"

namespace tarnhold {

struct CardItem;
struct RefActor;

// The heroes that two arrows step through: the player's own, those in early access, and the random one last.
class HeroArrows {
public:
    // Whether the first comes first, for heroes of which neither leads.
    using Order = bool (*)(const Row<RefActor>&, const Row<RefActor>&);
    // Which heroes in early access lead the list: only those that the player lacks, or all of them.
    enum class Leading { lent, all };

    // Whether the player has come far enough for heroes in early access.
    static bool hasEarlyAccess();

    // Stands on the current hero.
    void build(Leading leading, Order order);
    void step(int by);
    bool empty() const { return _hero_list.empty(); }
    const Shared<CardItem>& card() const { return _hero_list.at(static_cast<std::size_t>(_cur_selected)); }

private:
    std::vector<Shared<CardItem>> _hero_list;
    int _cur_selected = -1;
};

}  // namespace tarnhold
