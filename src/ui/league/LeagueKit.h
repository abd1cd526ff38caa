#pragma once

#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/constants/PresentationConst.h"
#include "core/time/DateTime.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/widgets/Button.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/framework/popups/UIInform.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

// What the screens of leagues, profiles and battle logs share.
namespace league {

using engine::literal;

template <class T>
Row<T> row(int key) {
    return RefDataManager::GetRefData<T>(key);
}

inline int ownId() {
    return userData().game_data()->user_id;
}

inline int ownPoints() {
    return userData().league()->cur_point;
}

inline bool isHero(const RefActor& actor) {
    return actor.type == GameConst::RefActor::Type::hero;
}

// The number with which the name of a league's emblem ends; 0 without one.
int emblemNumber(std::string_view icon);
// "3 hours ago"; empty below a second.
std::string agoText(TimeSpan age);

// The image is emptied for an id without a row.
void showActorIcon(Ref<Image> image, int actor_id);
// The same, and the random hero for -1.
void showHeroIcon(Ref<Image> image, int hero_id);
// Either image may be none.
void showPlayer(Ref<Image> icon, int player_icon, Ref<Image> tag = {}, int name_tag = 0);
// Gold for a ranked victory in that league.
std::string victoryGoldText(int league_id);

}  // namespace league

}  // namespace tarnhold
