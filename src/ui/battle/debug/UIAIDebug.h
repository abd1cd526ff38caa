/*
 * Declares the debug panel through which bot code reports to developers. Callers name the bot with
 * watch and send lines with WriteLog or WriteNewLog; the templates format them at once, so no
 * argument is kept. The stored lines become visible when onFrame next refreshes the page that
 * shows them.
 */
#pragma once

#include <deque>
#include <map>
#include "core/text/Format.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// For developers: what a bot has, sees and decides. To look, name the bot and open it.
class UIAIDebug : public UISingletonBattle<UIAIDebug> {
public:
    Ref<Text> txt_basic, txt_field, txt_tactic, txt_log, txt_new_log, txt_ai_state;
    std::vector<Ref<Text>> arr_txt_log;  // a tab for each key of the log
    std::vector<Ref<Button>> arr_btn_log;
    Ref<Node> tr_root_pre, tr_root_ai_data;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    // Keeps a bare pointer that onFrame follows, so the bot must live until PrepareBattle clears
    // it or another is named.
    void watch(LogicMatchBrain& bot) { _ai_brain = &bot; }
    void onFrame() override;

    void RefreshShow();
    // The state is a position in AIConst::AIState::names, counted from 0.
    void RefreshAIState(int state) { _ai_stage_value = state; }
    void OnBtnChangeShow();
    void OnBtnChangeLog(int index);

    template <class... Args>
    void WriteLog(std::string_view format, const Args&... arguments) {
        append(_log, 20, stamped(formatText(format, arguments...)));
    }
    // The first argument chooses the tab.
    template <class Key, class... Args>
    void WriteNewLog(std::string_view format, const Key& key, const Args&... arguments) {
        // The key is also argument {0} of the format, so it appears in the line as well as
        // choosing the tab.
        writeUnder(formatText("{0}", key), stamped(formatText(format, key, arguments...)));
    }

    FIELDS(UIAIDebug, txt_basic, txt_field, txt_tactic, txt_log, txt_new_log, txt_ai_state, arr_txt_log, arr_btn_log,
           tr_root_pre, tr_root_ai_data)
    BUTTONS(UIAIDebug, OnBtnChangeShow, OnBtnChangeLog)

private:
    using Lines = std::deque<std::string>;

    static void append(Lines& lines, std::size_t kept, const std::string& line);
    static std::string joined(const Lines& lines);
    std::string stamped(const std::string& text) const;
    void writeUnder(const std::string& key, const std::string& line);
    void UpdateBasic();
    void UpdateField();
    void UpdateTactic();
    void UpdateNewLog();

    Ptr<LogicMatchBrain> _ai_brain;
    int _last_frame = 0, _ai_stage_value = 0;
    Lines _log, _new_log;
    // By tab, sized in InitSingleton. Until then lines reach _new_log alone.
    std::vector<Lines> _arr_new_log;
    // From the hash of a key to its tab. Entries stay, so a key keeps its tab across matches.
    std::map<int, std::size_t> _dic_log_index;
    bool _show_pre = false;
};

}  // namespace tarnhold
