#pragma once

#include <set>
#include "match/client/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

class UIOpponentDeckSlot_Hero;

// A card of the opponent, or the place of one that hasn't been seen yet.
class UIOpponentDeckSlot : public Component {
public:
    Ref<Image> bg, icon, base_icon;
    Ref<Image> img_card_frame, img_cooltime_gauge;  // may be none
    Ref<Text> txt_evel, txt_unlock_sec;
    Ref<Node> effect;

    void onCreated() override;
    void Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card);
    void Setup(Shared<Sprite> picture, int level, int rarity);
    void RefreshLevelInfo();
    void RefreshUnlockTime();
    void RefreshCooltime();
    void onFrame() override;
    // 1: the card turns up
    void OnAnimationProcess(int index);

    FIELDS(UIOpponentDeckSlot, bg, icon, base_icon, img_card_frame, img_cooltime_gauge, txt_evel, txt_unlock_sec,
           effect)
    CALLS(UIOpponentDeckSlot, OnAnimationProcess)

private:
    Routine checkPosition();

    Ref<MatchClient> _match_client;
    Shared<LogicMatchCard> _card;
    int _level = 0, _rarity = 0;
    bool _is_locked = false;
};

// What the player knows of one opponent: name, mana, hero, and the cards that have been seen.
class UIOpponentDeck : public Component {
public:
    Ref<UIOpponentDeckSlot_Hero> hero_slot;
    Ref<UIOpponentDeckSlot> icon_source;
    Shared<Sprite> sprite_unknown;
    Ref<Text> txt_opponent_name;
    Ref<Node> tr_item_root, tr_grade_root, tr_level_root;  // these and all below may be none
    Ref<Text> txt_level, txt_mana, txt_user_grade;
    Ref<Image> icon_user_grade;

    void InitSingleton();
    void PrepareBattle() {}
    void InitBattle(Ref<MatchClient> match_client, LogicMatchBrain& opponent);
    void onFrame() override;
    void OnFrameAnimation() {}

    void RefreshOpponentName();
    void RefreshLevelInfo();
    void RefreshMana();
    void SetupUserGrade();

    FIELDS(UIOpponentDeck, hero_slot, icon_source, sprite_unknown, txt_opponent_name, tr_item_root, tr_grade_root,
           tr_level_root, txt_level, txt_mana, txt_user_grade, icon_user_grade)

private:
    bool takeDeckRevisions();
    void UpdateDeck();
    void showCard(Ref<UIOpponentDeckSlot> slot, const Shared<LogicMatchCard>& card);
    bool isRevealed(const Shared<LogicMatchCard>& card) const;

    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _brain;
    Ptr<LogicMatchOpponentDeckWatcher> _deck_watcher;
    PooledRows<UIOpponentDeckSlot> icon_list;
    std::set<int> _list_unlock_unit;  // the cards that have turned up already
    int revision = 0, _view_revision = 0;
    int config_deck_count = 0;
    bool random_hero = false;
    double next_refresh_mana = 0;
};

}  // namespace tarnhold
