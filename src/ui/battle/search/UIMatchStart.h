#pragma once

#include "ui/battle/search/MatchStartBase.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The intro of a match: who meets whom, and then the field. It keeps the flow's completion until the hand, or the HUD
// of a replay, is ready.
class UIMatchStart : public UIWindow<UIMatchStart> {
public:
    struct MatchStarterTypePage {
        Ref<MatchStartBase> match_start;
        Ref<Canvas> canvas_effect_mid_line;  // may be none
        FIELDS(MatchStarterTypePage, match_start, canvas_effect_mid_line)

        void setActive(bool active) const;
    };
    static constexpr int page_versus = 0, page_coop = 1, page_single_mode = 2, page_raid = 3;

    std::array<MatchStarterTypePage, 4> start_pages;
    Ref<Timeline> timeline_match_start_coop;  // may be none

    void InitSingleton() override;
    void Show_NewMatchClient(Ref<MatchClient> match_client, std::function<void()> complete_callback);

    const std::function<void()>& getMatchStartCompleteCallback() const { return _complete_callback; }
    bool isNewMatchClient() const { return static_cast<bool>(_match_client); }
    Ref<MatchClient> GetMatchClient() const { return _match_client; }
    bool isReplay() const { return _is_replay; }
    int selected_page_index() const { return _selected_type; }
    void set_selected_page_index(int index);
    Ref<MatchStartBase> open_start_page() const { return start_pages.at(_selected_type).match_start; }

    void OnAnimEventOpenSound();
    void OnAnimEventShowField();
    void OnAnimationEnd();
    void OnPlayTimelineSound(int index);
    void OnAnimationProcess() {}

    FIELDS(UIMatchStart, start_pages, timeline_match_start_coop)
    CALLS(UIMatchStart, OnAnimEventOpenSound, OnAnimEventShowField, OnAnimationEnd, OnPlayTimelineSound)

private:
    void playTimeline(int match_type);

    int _selected_type = page_versus;
    Ref<MatchClient> _match_client;
    std::function<void()> _complete_callback;
    bool _animEnd = false;
    bool _is_replay = false;
};

}  // namespace tarnhold
