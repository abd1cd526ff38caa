#pragma once

// What the .cpp of a panel that shows a match needs.

#include <ranges>

#include "core/constants/Const.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "core/text/Format.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/DelayedCalls.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/PresentationHandles.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/Hud.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/NumberCount.h"

namespace tarnhold {

template <class Parts>
void showParts(const Parts& parts, std::initializer_list<std::size_t> indexes) {
    for (const std::size_t index : indexes) setShown(parts.at(index), true);
}
// Also a screen whose closing was cut short.
template <class Screen>
void closeAnewIfShown() {
    if (!Screen::isShown()) return;
    if (const auto animation = Screen::instance()->popup_animation()) animation->ResetCloseTween();
    Screen::instance()->Hide();
}

// The layer of the time scale that pauses and the speed of a replay use.
inline constexpr int pause_layer = 1;

inline constexpr int screen_never_sleeps = -1, screen_sleeps_as_usual = -2;

// For what is drawn every so many seconds of the game: whether it is due, and if so the next time is set.
bool takeTurn(double& next_time, double interval);

// "03:07"
std::string minutesAndSeconds(int seconds);

LogicMatchBrain& mainBrainOf(const LogicMatchRoom& room, int team_type);
// The castle's hit points in percent, to two decimals; what is left below `threshold` reads as `least`.
float castlePercent(const LogicMatchBrain& brain, float threshold, float least);
// Counts from the percentage shown before, and fills the gauge.
void showCastlePercent(Ref<Text> text, Ref<Image> gauge, float before, float percent);
// The castle's hit points as "87.5%".
void showCastleHealth(const LogicTownHall& castle, Ref<Text> text, Ref<Slider> gauge);

// Fills the badge of a game master; false for an ordinary player.
bool showUserGrade(const LogicMatchBrain& brain, Ref<Image> icon, Ref<Text> name);
bool showsEnemyLevels();
// Whether the other players' emotions stay hidden, which the check mark tells.
void blockEmotions(bool blocks, Ref<Image> check);
std::string nameWithLevel(const BattleUserData& user);
// As strong as the card that the ability brings.
std::string describeAbility(const LogicMatchBrain& owner, const RefCoopPvEAbility& ability);
// Coloured by how many more of them may come.
void showFieldCount(const LogicMatchCard& card, Ref<Text> text);

// The server offers the aids of testers.
bool isTestServer();
// The first battle of the tutorial runs.
bool isFirstLesson();

}  // namespace tarnhold
