/*
 * Shows a quest's progress on a copied banner that removes itself. The spawn call puts the copy
 * below the reward root and starts a routine, which waits out the delay, takes a free line, fills
 * in the quest, fades in, holds and fades out. Banners share no list: each finds its line by
 * looking at its active siblings.
 */
#include "ui/framework/shared/UINewNotiBanner.h"

#include "engine/picture/Canvas.h"
#include "ui/framework/Kit.h"
#include "ui/framework/shared/UIRewardRoot.h"
#include "ui/lobby/menu/UISC_Quest.h"
#include "ui/lobby/quests/UINewQuest_Item.h"
#include "ui/modes/tab/UIMainBattle3.h"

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
    co_await Seconds{delay};

    // This banner's own line is still -1 here, as is that of a banner still in its delay, so
    // neither blocks a line.
    _line = freeLine();
    node()->setAnchoredPosition(node()->anchoredPosition() - Float2{0, _line * node()->size().y});
    quest_item->setup(quest);
    if (_gauge_from) quest_item->prepareProductGauge(*_gauge_from);
    engine::realTween<float>(node(), 0, 1, fade, engine::Ease::quadOut, setAlpha);
    co_await RealSeconds{fade};

    if (_gauge_from) quest_item->startProductGauge();
    // Both fades count towards the stay: 0.25 + 2.5 + 0.25 makes 3 seconds.
    co_await RealSeconds{stay - 2 * fade};
    engine::realTween<float>(node(), 1, 0, fade, engine::Ease::quadIn, setAlpha, [own = node()] { destroy(own); });
}

int UINewNotiBanner::freeLine() const {
    const auto banners = node()->parent()->below<UINewNotiBanner>(Inactive::skip);
    int line = 0;
    while (std::ranges::any_of(banners, [&](Ref<UINewNotiBanner> other) { return other->_line == line; })) ++line;
    return line;
}

}  // namespace tarnhold
