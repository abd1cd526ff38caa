#pragma once

#include <map>
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class EmoticonInfo;
class UIEmoticon;

// A bubble that closes after a time, or when the emoticon in it has played.
class UIEmotionBubble : public Component {
public:
    static constexpr std::string_view close_trigger = "close";

    void ShowUp(float show_time);
    void ShowUp(Ref<Node> model);
    void resetRemainCloseTime(float reset_time) { remain_close_time = std::min(remain_close_time, reset_time); }
    void Hide();
    void onFrame() override;

    // 1: it begins to close
    void OnAnimationProcess(int index);
    void OnAnimationCloseComplete() { Hide(); }

    CALLS(UIEmotionBubble, OnAnimationProcess, OnAnimationCloseComplete)

private:
    void open(Ref<Node> model);

    bool is_timed_job = false;
    float remain_close_time = 0;
    Ref<Node> tr_bind_effect;
};

// Where the words and emoticons of one player appear: at the hero's portrait, and over the castle.
class UIMatchEmotionSection : public Component {
public:
    Ref<UIEmotionBubble> _emotion_pivot, _emoticon_pivot;
    Ref<Text> _emotion_message;
    Ref<Node> _emotion_mask;

    void Setup(Ref<Node> hero_slot, Ref<MatchClientActor> castle);
    void ShowEmotion(const std::string& message);
    void ShowEmoticon(const EmoticonInfo& info);
    void HideEmotion();

    FIELDS(UIMatchEmotionSection, _emotion_pivot, _emoticon_pivot, _emotion_message, _emotion_mask)

private:
    void play(Ref<UIEmoticon> source);

    Ref<Node> _tr_emotion_target;
    Ref<UIEmoticon> _emoticon;
};

// Shows what the players say to each other. It comes as a play event, so all clients show it in the same frame.
class UIMatchEmotion : public UISingletonBattle<UIMatchEmotion> {
public:
    static constexpr int type_emotion = 1, type_emoticon = 2;
    static constexpr int Emotion_Index_Hello = 1, Emotion_Index_Compliment = 2, Emotion_Index_Thanks = 3,
                         Emotion_Index_Admire = 4, Emotion_Index_Apologize = 5, Emotion_Index_Threat = 6;
    static constexpr int emotion_string_type_offset = 20, defautl_random_hero_index = 999;
    static constexpr int root_index_1vs1 = 0, root_index_coop = 1;

    std::array<Ref<Node>, 2> _root_match_types;
    std::array<Ref<UIMatchEmotionSection>, 2> _single_sections, _coop_sections;  // the player's, the other's

    bool use_emotion = false;  // the player may send some

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void InitSingleSection();
    void InitCoopSection();

    void ShowEmotion(int member_id, const std::string& message);
    void ShowEmoticon(int member_id, int emoticon_id);
    void HideEmotion(int member_id);

    static std::string GetEmotionString(int emotion_id, int index);
    static Shared<EmoticonInfo> getEmotinonInfo(int emoticon_id);

    FIELDS(UIMatchEmotion, _root_match_types, _single_sections, _coop_sections)

private:
    void processEventEmotion(const Shared<LogicEvent>& event);
    void spawnEmotion(int packed);
    void speak(int member_id, int team_type, int emotion_id);
    Ref<UIMatchEmotionSection> sectionOf(int member_id) const;  // none for a member without a place

    int _player_team_type = -1, _player_member_id = -1;
    int _current_ui_index = -1;
    std::map<int, int> dic_memberm_section_index;
};

}  // namespace tarnhold
