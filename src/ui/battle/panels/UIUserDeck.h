/*
 * Declares a fold-out view of another player's hand and the card places inside it. initBattle
 * gives a UIUserDeck its match client and the brain to show, and the deck keeps its places in a
 * pool of UIUserDeckCard rows. Each row holds a reference back to its deck, whose public getters
 * lead it to the match client, the card helper and the battle data. Both classes carry revision
 * fields that start at -1, the mark for nothing seen yet.
 */
#pragma once

#include <set>
#include "match/client/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

class UIOpponentDeckSlot_Hero;
class UIUserDeck;

// One place in the hand of a team mate.
class UIUserDeckCard : public Component {
public:
    Ref<Image> img_unit_icon, img_level_base;
    Ref<Text> txt_level, txt_unlock_remain_time;
    Ref<Text> txt_field_count;  // may be none
    Ref<Node> effect_unlock;

    void prepareItem();
    void setup(Ref<UIUserDeck> owner, const Shared<LogicMatchCard>& card);
    void setupEmpty(Ref<UIUserDeck> owner);
    void refreshLevelInfo();
    void onFrame() override;
    // 1: the card turns up
    void OnAnimationProcess(int index);

    bool activeUnlockInfo() const;
    // The field count follows the same condition as the unlock info, so a change to
    // activeUnlockInfo moves both.
    bool activeFiledCount() const { return activeUnlockInfo(); }

    FIELDS(UIUserDeckCard, img_unit_icon, img_level_base, txt_level, txt_unlock_remain_time, txt_field_count,
           effect_unlock)
    CALLS(UIUserDeckCard, OnAnimationProcess)

private:
    // hidden and dimmed share the same full red, green and blue and differ in alpha alone, 0
    // against 0.5, so swapping them fades a graphic without tinting it.
    static constexpr Color hidden{1, 1, 1, 0}, opaque{}, dimmed{1, 1, 1, 0.5f};

    void bind(Ref<UIUserDeck> owner, const Shared<LogicMatchCard>& card);
    void draw();
    void _refreshUnlockTime();
    void _refreshFieldCount();
    void _refreshCoolTime();
    void refreshRandomSpell();

    Ref<UIUserDeck> _owner;
    Shared<LogicMatchCard> _card;
    bool _is_tracked = false;  // only the cards of allies are followed
    bool _is_locked = false;
    int _deck_revision = -1, _card_revision = -1;
    int _replace_card_id = 0;
};

// The hand, hero and mana of a team mate.
class UIUserDeck : public Component {
public:
    Ref<Node> tr_right_root;  // folds out
    Ref<Text> txt_user_name;
    Ref<UIUserDeckCard> item_source;
    Ref<UIOpponentDeckSlot_Hero> hero_slot;
    Ref<Node> tr_card_root, tr_new_castle_level, tr_mana_max;  // these and all below may be none
    Ref<Text> txt_new_castle_level, txt_mana, txt_castle_level;
    Ref<Image> img_arrow;

    void initBattle(Ref<MatchClient> match_client, LogicMatchBrain& brain);
    void onFrame() override;
    void refreshLevelInfo();
    void OnFrameAnimation();

    // Toggles by passing on the opposite of what the node shows now, so it stays right even after
    // a press or release has switched the node directly.
    void OnBtnClickCardState() { foldOut(!tr_right_root->active()); }
    // Press and release set the node themselves and do not go through foldOut, so anything added
    // to foldOut does not happen for them.
    void OnPointDown() { tr_right_root->setActive(true); }
    void OnPointUp() { tr_right_root->setActive(false); }

    Ref<MatchClient> getMatchClient() const { return _match_client; }
    const MatchClientCardHelper& getCardHelper() const;
    const BattleUserData& getBattleUserData() const;
    bool isAlly() const;
    bool showMatchLevel() const;
    bool showNewCastleLevel() const;

    FIELDS(UIUserDeck, tr_right_root, txt_user_name, item_source, hero_slot, tr_card_root, tr_new_castle_level,
           tr_mana_max, txt_new_castle_level, txt_mana, txt_castle_level, img_arrow)
    BUTTONS(UIUserDeck, OnBtnClickCardState)
    CALLS(UIUserDeck, OnFrameAnimation, OnPointDown, OnPointUp)

private:
    void foldOut(bool out);
    void refreshName();
    void refreshDeck();
    void refreshMana();
    bool isRevealed(const Shared<LogicMatchCard>& card) const;

    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _owner_brain;
    PooledRows<UIUserDeckCard> _list_card_item;
    // A set holds each id once, so adding a card that has turned up before changes nothing.
    std::set<int> _list_unlock_unit;  // the cards that have turned up already, in any match
    int _deck_revision = -1, _deck_view_revision = -1;
    double _refresh_mana_update_time = 0;
};

}  // namespace tarnhold
