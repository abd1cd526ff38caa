#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "net/NetHost.h"

namespace tarnhold {

class UIPopup;

// The root of the game and the first entry of its scene: it sets everything up, runs the start-up, and leads back
// there when the session is lost.
class MainControl : public Component, public NetHost {
public:
    static Ref<MainControl> instance() { return _instance; }

    Ref<Node> match_field_root;
    Ref<Node> ui_main_background, ui_search_opponent_background;
    std::array<int, 3> ref_font{1, 1, 1};  // for Text::font
    Ref<Camera> main_camera, ui_camera;
    Ref<Timeline> timeline_start_main, timeline_tutorial_match_in, timeline_search_opponent;
    Ref<Timeline> timeline_match_start, timeline_match_start_single, timeline_match_start_guild_hunting;
    std::vector<Ref<Timeline>> timeline_match_over;
    Ref<Timeline> timeline_match_over_out_main, timeline_match_over_out_other, timeline_match_over_replay;
    Ref<Timeline> timeline_make_guild;

    bool is_new_user = false;  // the latest login has made the account
    bool is_low_memory = false;
    bool use_outline = true;

    void onCreated() override;
    void onStart() override;
    void onPause(bool paused) override;
    void onDestroyed() override;

    // Ends whatever is going on, and starts up again.
    void MoveToStartup();
    // From the player's battery option.
    static void setupTargetFrameRate();
    // A step of a new player's first minutes, for the server's statistics.
    static void SendClientLog(int step, const std::string& message = {});
    static void OpenCommunity();

    // ---- NetHost
    bool ProcessClientSessionInvalid() override;
    bool ProcessMaintenanceBreak() override;
    void ResolveRefDataMismatch(std::function<void(bool success)> done) override;
    void AppendContentVersion(MsgPackMessage& request) override;
    void ProcessVersionCheckResult(const MsgPackMessage& answer) override;
    void SpanwPopupInduceUpdates(int error_code) override;
    void SingleErrorMsg(const MsgPackMessage& answer) override;
    void DisplayProgressBar(std::string_view title, float progress) override;
    void ClearProgressBar() override;
    std::string player_name() override;
    bool isPlayerWaiting() override;
    void AddCrashMetadata(std::string_view name, std::string_view value) override;
    void AJLogin(int user_id) override;
    void AJRegistered(int user_id) override;

    FIELDS(MainControl, match_field_root, ui_main_background, ui_search_opponent_background, ref_font, main_camera,
           ui_camera, timeline_start_main, timeline_tutorial_match_in, timeline_search_opponent, timeline_match_start,
           timeline_match_start_single, timeline_match_start_guild_hunting, timeline_match_over,
           timeline_match_over_out_main, timeline_match_over_out_other, timeline_match_over_replay, timeline_make_guild)

private:
    void launch();
    void endMatches();
    bool showServerError(std::string_view text_key);
    void endReload(bool success);

    static inline Ref<MainControl> _instance;
    Ref<UIPopup> _server_error_box;
    std::vector<std::function<void(bool)>> _waiting_for_reload;
};

}  // namespace tarnhold
