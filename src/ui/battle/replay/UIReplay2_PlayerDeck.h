/*
 * Declares the panel that follows one recorded player through a brain and a match client set by
 * prepareDeck. The virtual steps let a subclass change how rows are made and filled without
 * touching the order in which they run.
 */
#pragma once

#include "ui/battle/replay/UIReplay_PlayerDeck_Item_Hero.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

// All that one player of a recorded match had on the screen.
class UIReplay2_PlayerDeck : public Component {
public:
    Ref<Node> tr_card_root;
    Ref<UIReplay_PlayerDeck_Item_Card> item_card_source;
    Ref<UIReplay_PlayerDeck_Return> item_return;
    Ref<UIReplay_PlayerDeck_Item_Hero> item_hero;
    Ref<UIReplay_PlayerDeck_Item_HeroSkill> item_hero_skill;
    Ref<Text> txt_mana, txt_population;
    Ref<UIReplay_PlayerDeck_Item_Card> item_default_spell;  // this and all below may be none
    Ref<Node> tr_castle_level;
    Ref<Image> img_waiting_card;
    Ref<Text> txt_name, txt_castle_level, txt_tier;

    virtual void prepareDeck(LogicMatchBrain& brain, Ref<MatchClient> match_client);
    void onFrame() override;

    FIELDS(UIReplay2_PlayerDeck, tr_card_root, item_card_source, item_return, item_hero, item_hero_skill, txt_mana,
           txt_population, item_default_spell, tr_castle_level, img_waiting_card, txt_name, txt_castle_level, txt_tier)

protected:
    // prepareDeck calls this once for each match, after the brain is set; _updateCard then runs
    // whenever the deck's revision changes.
    virtual void prepareCardItem();
    virtual void _updateCard();
    virtual bool _showCastleLevel() const;

private:
    void updateWaitingCard();
    void updateNumbers();
    bool isCoop() const;

    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _owner_brain;
    PooledRows<UIReplay_PlayerDeck_Item_Card> _list_cards;
    // A new deck revision redraws cards and numbers, a new player revision the numbers alone.
    int _card_deck_revision = -1, _player_revision = -1;
};

}  // namespace tarnhold
