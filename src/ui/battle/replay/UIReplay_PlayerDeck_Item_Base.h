#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"
#include "refdata/store/SpriteSource.h"
#include "ui/battle/Forward.h"

namespace tarnhold {

// A card of a recorded match, and whether it could have been played. It takes no touches.
class UIReplay_PlayerDeck_Item_Base : public Component {
public:
    static constexpr int State_Unlocking = 1, State_Available = 2, State_NotEnoughMana = 3,
                         State_NotEnoughPopulation = 4, State_WaitCoolTime = 5, State_Empty = 6;
    static constexpr Color color_unlocking{1, 1, 1, 0.5f}, color_under_gauge{0.4f, 0.4f, 0.4f, 1}, color_white{},
        color_red{1, 0.42f, 0.37f, 1};
    using Card = Shared<LogicMatchCard>;

    Ref<Image> image_icon;
    Ref<Text> txt_unlock_remain_time;
    Ref<UICardDeck_Item_Gauge> gauge_mana, gauge_cooltime;  // these and all below may be none
    Ref<Text> txt_level, txt_training_cost, txt_mode_lock;
    Ref<Node> icon_random, tr_mode_lock, tr_mana_pivot, tr_level_pivot;

    virtual void Setup(const Card& card);
    void onFrame() override { Check_n_Update_State(); }
    void refreshModeLock(const std::string& text);
    void setRandomEmpty();

    int state() const { return _cur_state; }
    Row<RefActor> getRefActor() const;
    Row<RefActorBasePower> getRefActorBasePower() const;
    int getMatchType() const;

    FIELDS(UIReplay_PlayerDeck_Item_Base, image_icon, txt_unlock_remain_time, gauge_mana, gauge_cooltime, txt_level,
           txt_training_cost, txt_mode_lock, icon_random, tr_mode_lock, tr_mana_pivot, tr_level_pivot)

protected:
    virtual void SetupMatchData(const Card& card);
    virtual void SetupBasic(const Card& card);
    virtual void Check_n_Update_State();
    virtual bool CheckNeedUpdate();
    virtual int CheckState() const;
    virtual void ChangeState(int state);
    virtual void UpdateGauge(bool update_now);
    virtual bool isRandomSpell() const;
    virtual bool showLevel() const;

    const MatchClientCardHelper& cardHelper() const;
    // For an icon that the gauges show as well.
    SpriteCallback intoIconAnd(std::vector<Ref<UICardDeck_Item_Gauge>> gauges) const;
    void showCountdown(int seconds);  // hidden below one

    Ref<MatchClient> _match_client;
    Card _card;
    Ptr<LogicMatchBrain> _brain;
    int _cur_state = 0;

private:
    int _card_revision = -1, _player_revision = -1, _card_deck_revision = -1;
};

// A card of the hand; in practice stages it also counts its units on the field.
class UIReplay_PlayerDeck_Item_Card : public UIReplay_PlayerDeck_Item_Base {
public:
    Ref<Text> txt_field_count;

    void Setup(const Card& card) override;
    void onFrame() override;

    FIELDS(UIReplay_PlayerDeck_Item_Card, txt_field_count)

private:
    int _prev_field_count = -1;
};

}  // namespace tarnhold
