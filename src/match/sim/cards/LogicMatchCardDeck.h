#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

struct AIPopulationConfig;

// The cards of one player: the hero, the slots that unlock what the player brought, and what
// everybody has. A card never leaves its slot. Modes derive their own decks.
class LogicMatchCardDeck {
public:
    using Cards = std::vector<Shared<LogicMatchCard>>;
    using Items = std::vector<Shared<BattleCardItem>>;
    static constexpr int no_view_index = 100;

    LogicMatchCardDeck() = default;
    virtual ~LogicMatchCardDeck() = default;
    LogicMatchCardDeck(const LogicMatchCardDeck&) = delete;
    LogicMatchCardDeck& operator=(const LogicMatchCardDeck&) = delete;

    virtual void Init(LogicMatchBrain& brain);
    virtual void SetDeck(const Items& deck_list);
    void doStep();
    virtual void hashState(StateHash& hash) const;

    // Puts a card into an empty slot, where it starts to unlock; none when the slot is taken.
    Shared<LogicMatchCard> AddDeck(int slot, const Shared<BattleCardItem>& item, bool random);
    virtual Shared<LogicMatchCard> AddDeckRandom(int slot, const Shared<BattleCardItem>& item) {
        return AddDeck(slot, item, true);
    }
    virtual bool CanAddDeck(int slot) const { return !_cards.at(slot); }
    virtual bool CanAddCard(const Row<RefActor>& row) const { return static_cast<bool>(row); }

    // Slots: first those to play with, then the default one of the match spell.
    int getDeckMaxCount() const { return _card_deck_max_count; }
    int getDefaultDeckCount() const { return _defalut_card_max_count; }
    virtual int getUseSlotCount() const { return _card_deck_max_count; }
    virtual int getConfigSlotCount() const { return _card_deck_max_count; }
    virtual int getBattleCardCount() const { return _card_deck_max_count; }
    virtual int getViewCount() const { return _card_deck_max_count; }
    virtual int FindFirstEmptyDeck() const;  // -1 when full
    int getDefalutCardIndex() const;         // -1 when taken

    // Cards. An empty slot holds none.
    LogicMatchBrain& getMatchBrain() const { return *_owner; }
    const Shared<LogicMatchCard_Hero>& getHero() const { return _hero; }
    virtual const Cards& getCards() const { return _cards; }
    virtual Cards getCards(int start, int last) const;
    Cards getCards(int last) const { return getCards(0, last); }
    virtual const Cards& getViewCards() const { return _cards; }
    // Cards that wait for a place in the hand; null for decks without a queue.
    virtual const Cards* getWaitingCards() const { return nullptr; }
    const Cards& getBuiltInCards() const { return _builtin_cards; }
    // The hero, the slots, the built-in cards. FindRealCard leaves the hero out.
    Shared<LogicMatchCard> FindCard(const Row<RefActor>& row) const;
    virtual Shared<LogicMatchCard> FindCard(int id) const;
    virtual Shared<LogicMatchCard> FindRealCard(int id) const;
    virtual Shared<LogicMatchCard> FindRealCard(int id, int index) const;
    virtual Shared<LogicMatchCard> FindCard_FromViewIndex(int view_index) const;
    virtual Shared<LogicMatchCard> getMatchSpellCard() const;
    static Shared<BattleCardItem> FindBattleCardItem(const Items& deck_list, int id);
    int getCardIndex(int id) const;        // 0 when there is none
    virtual int GetLastAddedCard() const;  // a ref id; -1 when all slots are empty
    virtual int getCurrentOpenCount() const;
    virtual int getFirstEmptyViewIndex() const;
    virtual int getViewUnlockCount() const;
    int getUnlockingCount() const;
    int getUnlockedCount() const { return _unlocked_count; }
    int getOccupiedDeckCount() const { return _occupied_deck_count; }
    bool hasAirUnit() const { return _have_air_unit; }
    bool hasAirAttackUnit() const { return _have_air_attack_unit; }
    virtual int getCardGrowthLevel(const LogicMatchCard& card) const;

    // The hand's order.
    virtual void changeViewIndex(int change_index, int target_index, int set_target_view_index) {}
    virtual void changeCardViewIndex(int target_index, LogicMatchCard& card);
    virtual bool checkCardViewIndexChangeState(const LogicMatchCard& card) const { return false; }
    virtual void modeUnlock(int view_index) {}

    // Where a card's actors are.
    virtual void addFieldCountCard(const Row<RefActor>& row, int count);
    virtual void ReturnCard(const Row<RefActor>& row, int count);
    // Takes returned units out again; answers how many there were.
    virtual int WithdrawCard(LogicMatchCard& card, int count);
    virtual void RenewSpellCooltime();

    // Population.
    IntFloat getPopulation() const { return _population; }
    IntFloat getPopulationMax() const { return _population_max; }
    void addPopulation(IntFloat value);
    void subPopulation(IntFloat value);
    virtual bool CanAddPoluation(IntFloat value) const;
    int getCampCount() const { return _camp_count; }
    virtual void OnAddCamp(const LogicActor& camp);
    void OnAddCamp();  // one that doesn't stand anywhere
    virtual void OnRemoveCamp(const LogicActor& camp);
    virtual void OnTownHallUpgraded();
    // The battle AI's estimates.
    float getPopulationAddHero() const;
    float getPopulationLatent() const;

    int getRevision() const { return _revision; }           // redraw the hand
    int getViewRevision() const { return _view_revision; }  // reorder it
    int getDeckRevision() const { return _deck_revision; }  // rebuild it
    void addRevision() { ++_revision; }
    void addViewRevision() {
        ++_revision;
        ++_view_revision;
    }

    void setCallbackAddCard(std::function<void(int, const Shared<LogicMatchCard>&)> callback) {
        _callback_addcard = std::move(callback);
    }
    void setCallbackRemoveCard(std::function<void(LogicMatchCard&)> callback) {
        _callback_removecard = std::move(callback);
    }

protected:
    virtual Shared<LogicMatchCard_Hero> BuildHeroCard(const Shared<BattleCardItem>& item);
    virtual void SetBuildtinCards(const Items& deck_list, std::initializer_list<int> ids);
    virtual void CalcPopulationMax();
    // An artifact appears at the castle as soon as it is unlocked.
    virtual void spawnArtifact(const Shared<LogicMatchCard>& card);
    void ResetCardDeck();
    Shared<LogicMatchCard> makeCard(int slot, const Shared<BattleCardItem>& item);
    void stepUnlocking();
    int& countOfCamps(const LogicActor& like);
    void changeCampCount(int& count, int change);
    Shared<LogicMatchCard> findBuiltIn(int id) const;
    Ptr<const AIPopulationConfig> aiConfig() const;
    static int firstEmpty(const Cards& cards, int begin, int otherwise);

    Ptr<LogicMatchBrain> _owner;
    Shared<LogicMatchCard_Hero> _hero;
    Cards _cards;
    Cards _builtin_cards;
    Cards _unlocking_list;  // in the order they came
    std::vector<Shared<LogicMatchCard_Spell>> _spell_list;

    int _revision = 0;
    int _view_revision = -1;
    int _deck_revision = 0;
    IntFloat _population;
    IntFloat _population_max;
    int _camp_count = 0;
    int _neutrality_camp_count = 0;
    int _occupied_deck_count = 0;
    int _unlocked_count = 0;  // without the match spell
    bool _have_air_unit = false;
    bool _have_air_attack_unit = false;
    int _card_deck_max_count = 6;
    int _defalut_card_max_count = 1;

    std::function<void(int, const Shared<LogicMatchCard>&)> _callback_addcard;
    std::function<void(LogicMatchCard&)> _callback_removecard;
};

}  // namespace tarnhold
