#pragma once

#include <string>
#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// One thing that the tutorial says, shows or waits for.
struct TutorialSubStep {
    enum class StepType : int { Message, Production, None };
    enum class MessageType : int {
        None = -1,
        NpcMessage,
        SmallMessage_Button,
        NormalMessage_Button,
        RequestMessage,
        CenterMessage,
        OpponentHero,
        TutorialHeroImage,
        MyHero
    };
    enum class ProductionType : int {
        None = -1,
        FocusNormal,
        FocusArrow,
        Finger,
        FocusHexagon,
        FocusSquare,
        FoucsRectangle,
        CicleFade,
        FocusNormal_CicleFade,
        Zoom
    };
    // clang-format off
    enum class TargeType : int {
        None, BattleStart_Button, Opponent_TownHall, My_TownHall, Opponent_Hero, My_Hero, UIBattle_EmptySlot,
        Slot_Skill, Slot_Camp, Slot_Mine, Population, CardDeck, UnlockCard, UnlockCard_SelectFrame, TierUpgrade,
        UnlockBoard_Close, Slot_Hero, OpponentActor_InField, OpponentActor_InField_Count, CardpackBase,
        WinnerCardPack_OpenButton, OpenCardPackItem, CastleButton_Bottom, Button_CardDeckOpen, UIDeck_Card,
        UpgradeButton_UIDeck, UpgradeButton_UpgradeInfo, MainBattleButton_Bottom, QuestSlot, QuestOKButton,
        PlayerStatus_Mana, PlayerActor_InField_Count, UnlockBoard_Tab, UIMainBattle_BattleStart,
        CardDeck_Tier1_Button, CardDeck_SearchCard, OepnCardPackSlot, BattleCardPackInfo_OpenSlot
    };
    // clang-format on

    std::string ref_desc;  // the author's note
    StepType step_type = StepType::None;
    MessageType message_type = MessageType::None;
    ProductionType prod_type = ProductionType::None;
    float start_delay = 0, end_delay = 0;
    int str_type = 0, str_id = 0;  // its text; searches and actions also read a card, a slot or a count from them
    float circle_fade_scale = 1;
    TargeType target_type = TargeType::None;
    std::string target_path;                       // an authored target, from the top of the scene
    std::vector<std::string> array_active_target;  // paths of what is shown and hidden with the target
    bool target_lock = false, screen_lock = false;
    bool next_subStep = false;  // it advances by itself
    bool show_hero_message_button = false;
    std::vector<Float2> array_target_fieldPos;
    std::string OnStepStart, OnStepEnd;  // calls, such as "ClearEffect; HoldSpawnPosition 1"

    Ref<Node> tr_target;

    FIELDS(TutorialSubStep, ref_desc, step_type, message_type, prod_type, start_delay, end_delay, str_type, str_id,
           circle_fade_scale, target_type, target_path, array_active_target, target_lock, screen_lock, next_subStep,
           show_hero_message_button, array_target_fieldPos, OnStepStart, OnStepEnd)
};

struct TutorialMainStep {
    std::string ref_desc;
    int main_step = 0;
    std::vector<TutorialSubStep> sub_step;

    FIELDS(TutorialMainStep, ref_desc, main_step, sub_step)
};

}  // namespace tarnhold
