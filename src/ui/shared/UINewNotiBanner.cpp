/*
 * Shows quest banners one after another. Each is a copy of a template under the reward root and
 * runs its own routine: it waits for its delay and its turn, fades in, stays, fades out and
 * destroys itself. The siblings are the queue: only the first active one may show, and its
 * destruction lets the next one go.
 */
#include "ui/shared/UINewNotiBanner.h"

#include "engine/picture/Canvas.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/menu/UISC_Quest.h"
#include "ui/lobby/quests/UINewQuest_Item.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataHost.h"

namespace tarnhold {

Ref<UINewNotiBanner> UINewNotiBanner::SpawnNewNotiBanner(const Shared<UserQuest>& quest, float delay) {
    if (UIMainBattle3::isShown()) UISC_Quest::refreshOnBattleTab();
    const Ref<Node> made = copyTemplate("quest_banner", UIRewardRoot::instance()->node());
    made->setActive(true);
    const Ref<UINewNotiBanner> banner = made->get<UINewNotiBanner>();
    start(banner, banner->play(quest, delay));
    return banner;
}

Routine UINewNotiBanner::play(Shared<UserQuest> quest, float delay) {
    constexpr double fade = 0.25, stay = 3;
    const auto setAlpha = [shown = group](float alpha) { shown->alpha = alpha; };
    group->alpha = 0;
    // Kept so that onFrame can put the banner back here when no match result is shown.
    _top_place = node()->anchoredPosition();
    co_await Seconds{delay};
    co_await Until{[this] { return mayShow(); }};

    quest_item->setup(quest);
    // Read after the waits, which leaves the caller time to set the gauge's start on the banner
    // that it got back.
    if (_gauge_from) quest_item->prepareProductGauge(*_gauge_from);
    engine::realTween<float>(node(), 0, 1, fade, engine::Ease::quadOut, setAlpha);
    co_await RealSeconds{fade};

    if (_gauge_from) quest_item->startProductGauge();
    // The fades are part of the stay: 0.25 + 2.5 + 0.25 makes 3 seconds.
    co_await RealSeconds{stay - 2 * fade};
    engine::realTween<float>(node(), 1, 0, fade, engine::Ease::quadIn, setAlpha, [own = node()] { destroy(own); });
}

bool UINewNotiBanner::mayShow() {
    const bool is_next = node()->parent()->below<UINewNotiBanner>(Inactive::skip).front() == Ref(this);
    // A match result holds banners back until its place for quests is active.
    const bool is_counting = UINewMatchOver::isShown() && !UINewMatchOver::instance()->quest_place->activeInScene();
    return is_next && !is_counting && !userDataHost().isCeremonyShown();
}

void UINewNotiBanner::onFrame() {
    if (UINewMatchOver::isShown())
        node()->setWorldPosition(UINewMatchOver::instance()->quest_place->worldPosition());
    else
        node()->setAnchoredPosition(_top_place);
}

}  // namespace tarnhold
