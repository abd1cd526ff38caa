#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "core/math/IntVector.h"
#include "core/math/PrivateRandom.h"
#include "core/math/Vector2.h"
#include "match/Forward.h"

namespace tarnhold::balance {

// Plays one side of a match by a few plain rules, with the same commands that a person has. It mines, unlocks
// cards, raises its keep, defends what is attacked and marches when it has saved enough for a wave.
class ScriptedPlayer {
public:
    ScriptedPlayer(LogicMatchRoom& room, int member_id, int seed);
    virtual ~ScriptedPlayer() = default;

    // Call it before each frame.
    void act();

protected:
    // One step of growth; true while mana is saved for it.
    virtual bool grow();
    // How much to save before the wave after this one.
    virtual int nextWaveMana();

    int seconds() const;
    // Unlocked, or about to be.
    int cardCount() const;
    int mineCount() const;
    bool isUpgrading() const;
    bool isCrowded() const;

    bool unlockNextCard();
    bool buildMine();
    bool buildCamp();

    LogicMatchRoom& _room;
    LogicMatchBrain& _brain;
    PrivateRandom _random;
    int _frames_between_thoughts = 5;
    int _wave_mana = 40;  // saved before the next wave
    int _only_lane = 0;   // column of all waves; 0: of each another one

private:
    using Card = Shared<LogicMatchCard>;

    void fight();
    void castSpells();
    void useHero();

    bool buildTower();
    // The best free place for a building by that score; none when it can stand nowhere.
    std::optional<IntVector2> placeFor(const LogicMatchCard& card, const std::function<int(IntVector2)>& score) const;
    bool build(const Card& card, const std::function<int(IntVector2)>& score);
    // Puts a unit or the hero as near to that cell as it may land.
    bool deploy(const Card& card, IntVector2 near);
    // The answer of the play-event maker; 0 when the card is on its way.
    int drop(const Card& card, Vector2 position);

    bool isSeen(int layer, IntVector2 cell) const;
    IntVector2 cellOf(const LogicActor& actor) const;
    int rowsFromHome(IntVector2 cell) const;
    Ptr<const LogicActor> nearestThreat() const;
    // The middle of the thickest crowd of a side that this player sees, when it has at least so many hit points.
    std::optional<Vector2> crowd(int team, double radius, double hp, bool wounded) const;
    std::vector<Card> unitCards() const;

    int _lane = 12;  // column of the current wave
};

}  // namespace tarnhold::balance
