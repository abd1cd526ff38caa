/*
 * Fills the head that compares two totals, and finds the highest minute value of a graph.
 */
#include "ui/league/statistics/StatisticsSection.h"

#include "ui/league/LeagueKit.h"

namespace tarnhold {

void StatisticsSection::showTotals(const std::string& title, int mine, int theirs, const char* nothing) {
    const auto sum = static_cast<float>(mine + theirs);
    txt_statisticTitle->text = title;
    // 30 against 10 fill 0.75 and 0.25. The test for 0 keeps 0 / 0 out of the gauges.
    gauge_my->fill_amount = sum == 0 ? 0 : static_cast<float>(mine) / sum;
    gauge_opponent->fill_amount = sum == 0 ? 0 : static_cast<float>(theirs) / sum;
    txt_my_value->text = sum == 0 ? nothing : grouped(mine);
    txt_opponent_value->text = sum == 0 ? nothing : grouped(theirs);
}

float StatisticsSection::highestOf(std::span<const GraphValues> values) {
    // Starting at 0 makes an empty series answer 0, for which the ratio methods give 0.
    int highest = 0;
    for (const GraphValues& minute : values) highest = std::max(highest, minute.maxVal());
    return static_cast<float>(highest);
}

}  // namespace tarnhold
