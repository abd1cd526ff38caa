#pragma once

// What the screens of events share, for their .cpp files.

#include "core/constants/Const.h"
#include "core/constants/PresentationConst.h"
#include "engine/loop/DelayedCalls.h"
#include "engine/picture/PresentationHandles.h"
#include "net/api/HttpClient.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
class UIItem;
}

namespace tarnhold::events {

namespace Reward = GameConst::RewardType;

inline auto ofEvent(int event_id) {
    return [event_id](const auto& row) { return row.event_id == event_id; };
}

// Both of its ends belong to a schedule.
template <class Schedule>
Row<Schedule> runningSchedule() {
    const DateTime now = DateTime::utcNow();
    return firstRow<Schedule>([&](const Schedule& row) { return row.event_begin <= now && now <= row.event_end; });
}

void restartEffect(Ref<Node> effect);

// Such a pack is counted by its cards, of which a league may not know the number.
bool holdsRandomCards(int pack_id);
std::optional<int> cardCountOf(int pack_id, int league_id);

// The tooltip that tells what a pack, or a handful of cards of one rarity, holds. Other rewards have none.
void showPackContents(int reward_type, int ref_id, int amount, Ref<Node> target);
void togglePackContents(int pack_id, Ref<Node> target);
void hidePackContents();
void letTouchesClosePackContents(bool on);

void refreshMenuNotice();

// The callback of a request for the rewards that the tiles show. They are presented while `merged` runs.
AnswerCallback claiming(Ref<Component> screen, const PooledRows<UIItem>& tiles, std::function<void()> merged);

// A swarm of copies of the flight's base.
Routine launchSwarm(UIMoveToObj::MovetoParam flight, int count, std::string sound = {});
// Both aim a flight: at the account bar, which counts so many steps up, and at the tab of the cards.
void aimAtCounter(UIMoveToObj::MovetoParam& flight, bool is_gold, int count);
void aimAtCardsTab(UIMoveToObj::MovetoParam& flight);

}  // namespace tarnhold::events
