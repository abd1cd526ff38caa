#pragma once

#include <functional>

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// A tactic that fills a budget with cards of certain roles, and sends them from one place.
class SquadTactic : public LogicAITactic {
protected:
    using CardPickerFunction = std::function<Card(int mana_max)>;
    using CardTest = std::function<bool(const LogicMatchCard&)>;
    static constexpr float fit_hero_hp_ratio = 0.5f;
    static constexpr int no_limit = 999;

    // Cards of the deck that the castle's tier and the mana allow, locked or not.
    Cards affordable(int mana_max, const CardTest& fits) const;
    // Of those that are no spells, the first of the highest tier.
    Card pickHighest(int mana_max, const CardTest& fits) const;
    Card pickCheapest(int mana_max, const CardTest& fits) const;
    Card pickMultiDealer(int mana_max) const;
    // For attacks.
    Card PickTanker(int mana_max) const;
    Card PickRangeDealer(int mana_max) const;
    static bool isMelee(const LogicMatchCard& card) { return card.getRefActor()->attack_range <= IntFloat::zero; }
    // Whether a card stands more than three seconds of another's attacks.
    static bool endures(const LogicMatchCard& card, const LogicMatchCard& attacker);

    // What is left beside the waiting hero.
    int manaBesideHero() const;
    // How many units of that cost may follow so many entries.
    int countWithin(int entries, int cost, int mana) const;
    // Asks the picker again and again, until nothing more can be added. Answers the mana spent.
    int fill(ParamList& list, int mana_max, const CardPickerFunction& picker,
             const std::function<int(const Card&, int mana)>& build) const;
    // The gathering point; for ranged cards a share of their range behind it.
    IntVector2 placeFor(const LogicMatchCard& card, IntFloat share_of_range) const;
    int addUnits(ParamList& list, const LogicMatchCard& card, int count, IntFloat share_of_range) const;
    void addHero(ParamList& list, IntFloat share_of_range) const;
    // Of the cells at the sides that hold enemy buildings, the one nearest to the opponent's end or to the bot's.
    const FieldCell& selectFlank(bool at_his_end) const;

    IntVector2 _target_pos;
    int _max_unit_count = no_limit;        // of one pick
    int _max_unit_count_total = no_limit;  // the hero may come on top
};

}  // namespace tarnhold
