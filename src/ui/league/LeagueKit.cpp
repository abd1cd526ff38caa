/*
 * Small helpers that turn league, actor and player ids or times into the texts and pictures shown
 * on the league screens.
 */
#include "ui/league/LeagueKit.h"

#include "core/text/Text.h"
#include "refdata/modes/RefMatchReward.h"

namespace tarnhold::league {

// Reads the last two characters: a name ending in "12" gives 12, and an ending that is no number
// gives 0. The length check keeps size() - 2 from wrapping around.
int emblemNumber(std::string_view icon) {
    if (icon.size() < 2) return 0;
    return static_cast<int>(parseLong(icon.substr(icon.size() - 2)).value_or(0));
}

// The units run from largest to smallest and the first that reaches 1 wins, cut to a whole number:
// 90 minutes are 1.5 hours and give the hour text with 1.
std::string agoText(TimeSpan age) {
    const std::pair<double, const char*> units[] = {{age.totalDays(), "TIME_STRING_DAY_AGO"},
                                                    {age.totalHours(), "TIME_STRING_HOUR_AGO"},
                                                    {age.totalMinutes(), "TIME_STRING_MINUTE_AGO"},
                                                    {age.totalSeconds(), "TIME_STRING_SECOND_AGO"}};
    for (const auto& [amount, key] : units)
        if (amount >= 1) return uiText(key, static_cast<int>(amount));
    return {};
}

void showActorIcon(Ref<Image> image, int actor_id) {
    const auto actor = row<RefActor>(actor_id);
    setSprite(image, actor ? actor->icon : "");
}

void showHeroIcon(Ref<Image> image, int hero_id) {
    // Caught before the lookup, since -1 stands for the random hero and is not the id of an actor.
    if (hero_id == -1) return setSprite(image, random_hero_icon);
    showActorIcon(image, hero_id);
}

void showPlayer(Ref<Image> icon, int player_icon, Ref<Image> tag, int name_tag) {
    if (icon) RefHonorPlayerIcon::getIcon(player_icon, into(icon));
    if (tag) RefHonorNameTag::getNameTagSprite(name_tag, into(tag));
}

std::string victoryGoldText(int league_id) {
    return grouped(toInt32(RefMatchRewardByDaily::getRewardAmount(GameConst::MatchType::ranked, league_id)));
}

}  // namespace tarnhold::league
