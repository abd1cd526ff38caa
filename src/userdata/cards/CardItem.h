#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/constants/ActorConst.h"
#include "refdata/store/SpriteSource.h"
#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

struct RefActor;

// The cards that the player has marked; the collection screens keep them.
class IBookMark {
public:
    virtual ~IBookMark() = default;
    virtual bool IsBookmark(int ref_id) = 0;
    // Answers the new state.
    virtual bool ToggleBookmark(const Row<RefActor>& actor) = 0;
    virtual void SetBookmark(const Row<RefActor>& actor, bool on) = 0;
};

// A card of the player's, or one that a screen only shows.
struct CardItem : MultiRowDataBase {
    int user_id = 0;
    int ref_id = 0;
    int level = 0;  // from 1, for every rarity
    int count = 0;  // spare copies
    COLUMNS(CardItem, user_id, ref_id, level, count)

    std::uint8_t card_state = GameConst::RefActor::State::locked;
    static inline Shared<IBookMark> bookmark_contrroller;

    CardItem() = default;
    CardItem(int ref_id_, int level_, int count_ = 0) : ref_id(ref_id_), level(level_), count(count_) {}

    int GetSlotId() const override { return ref_id; }
    Row<RefActor> ref_data() const;
    // For the entries of random cards, which have no row in the table.
    void SetRandomCard(Row<RefActor> actor) { _random_card = std::move(actor); }

    bool is_hero() const;
    bool is_building() const;
    bool is_spell() const;
    int tier() const;
    std::string name() const;

    // On the scale that all rarities share.
    int card_growth_level() const;
    // Heroes grow with the castle.
    int view_level() const;
    bool is_max_level() const;
    int max_logic_level() const;
    std::string str_level() const;
    std::string str_growth_level() const;
    // 0 where there is no next level
    int upgrade_card_cost() const;
    int upgrade_gold_cost() const;

    bool is_newalival() const { return card_state == GameConst::RefActor::State::newalival; }
    // For a card that the player doesn't own: why not.
    void RefreshState();
    bool book_mark() const { return bookmark_contrroller && bookmark_contrroller->IsBookmark(ref_id); }
    void set_book_mark(bool on) const;

    // A hero's is that of the skin it wears.
    void GetIconSprite(SpriteCallback callback) const;
    void GetIconSpriteOriginal(SpriteCallback callback) const;
    void GetImageSprite(SpriteCallback callback) const;
    void GetPortraitSprite(SpriteCallback callback) const;
    void GetSkillIconSprite(SpriteCallback callback) const;

private:
    Row<RefActor> _random_card;
};

struct CardDeck : UserDataBase {
    int id = 0;
    int user_id = 0;
    int hero = 0;
    std::vector<int> slot;
    COLUMNS(CardDeck, id, user_id, hero, slot)

    bool IsUsed(int card_id) const;
};

}  // namespace tarnhold
