/*
 * Holds the ranked and co-op buttons together with one badge for each mode. A badge keeps the
 * event rows that run for its mode, and its root node's active flag is the only record of whether
 * it is on. The component asks both badges for that flag to tell whether something has to count
 * down.
 */
#pragma once

#include <vector>

#include "engine/Names.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct RefEventPanelBurning;
class UIBurningEventTooltip;

// The buttons for ranked matches and co-op, with the badges of the boosts that run for them.
class UIBattleButton : public Component {
public:
    using Panel = Row<RefEventPanelBurning>;

    struct BurningEvent {
        Ref<Node> root_event, burning_gold, burning_token;
        Ref<Text> txt_remain_time;
        std::vector<Panel> list_actives;  // the last ends latest

        bool is_actived() const { return root_event->active(); }
        // Relies on list_actives staying in order of end: with ends at 100 and 250 the back is the
        // row that ends at 250. An empty list gives null, so test the result before use.
        Panel view_item() const { return list_actives.empty() ? nullptr : list_actives.back(); }
        void Clear();
        void Active(const Panel& panel);
        void SetDeactive(const Panel& panel);
        void SetActive() { root_event->setActive(true); }
        void SetDeactive() { root_event->setActive(false); }
        void RefreshTime();
        void RefreshIcons();

        FIELDS(BurningEvent, root_event, burning_gold, burning_token, txt_remain_time)
    };

    Ref<Button> btn_ranked, btn_coop;
    BurningEvent burning_ranked, burning_coop;
    Ref<UIBurningEventTooltip> burniing_event_tip;

    void InitUI();
    void InitUserData();
    void onFrame() override;

    void SetupBurningEvent();
    void OnBurningEventActive(const Panel& panel);
    void OnBurningEventDeactive(const Panel& panel);
    void OnRankedBurningPointerDown();
    void OnCoopBurningPointerDown();
    void OnBurningPointerUp();

    Ref<Button> ranked_button() const { return btn_ranked; }
    Ref<Button> coop_button() const { return btn_coop; }
    // One badge that is on is enough; it turns false when both are off.
    bool has_timed_job() const { return burning_ranked.is_actived() || burning_coop.is_actived(); }

    FIELDS(UIBattleButton, btn_ranked, btn_coop, burning_ranked, burning_coop, burniing_event_tip)

private:
    BurningEvent* badgeOf(const Panel& panel);
    void placeTip(Ref<Button> button);

    // Kept here and not in the badges, so both count down by the same clock.
    double next_update_time = 0;  // 0: no badge counts down
    ScreenTimer _tip_end;
};

}  // namespace tarnhold
