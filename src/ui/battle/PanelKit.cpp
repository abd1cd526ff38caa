/*
 * Turns the state of a running match, such as castle hit points, field counts and user grades,
 * into texts, colours and gauges for its panels. The functions keep nothing between calls: the
 * caller passes in the next due time or the percentage shown before, and the emotion setting goes
 * to the local preferences.
 */
#include "ui/battle/PanelKit.h"

#include "net/config/ServerConfig.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/text/LocalText.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

bool takeTurn(double& next_time, double interval) {
    if (engine::now() < next_time) return false;
    // Counts from now, not from the time that was due: due at 10.0 but called at 10.3 with
    // interval 1, the next turn is 11.3. Missed turns are not made up.
    next_time = engine::now() + interval;
    return true;
}

std::string minutesAndSeconds(int seconds) {
    // Minutes do not roll over into hours: 3725 seconds read "62:05".
    return formatText("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

LogicMatchBrain& mainBrainOf(const LogicMatchRoom& room, int team_type) {
    return *room.getBrains(team_type).at(0);
}

float castlePercent(const LogicMatchBrain& brain, float threshold, float least) {
    const Ptr<LogicTownHall> castle = brain.getTownHallActor();
    if (!castle) return 0;
    const double ratio = castle->getHp().toFloat() / castle->getTeamHpMax().toFloat();
    // A ratio of 0.87654 becomes 8765 and then 87.65. Rounding comes before the test for zero, so
    // a tiny remainder can still end as 0.
    const auto percent = static_cast<float>(roundHalfEven(ratio * 10000) / 100);
    return percent > 0 && percent < threshold ? least : percent;
}

void showCastlePercent(Ref<Text> text, Ref<Image> gauge, float before, float percent) {
    if (!text->node()->active()) return;
    const Ref<NumberCount> counter = NumberCount::of(text);
    if (percent > 0) {
        counter->duration = 0.5f;
        counter->StartCount(before, percent, "{0}%", "F0");
    } else {
        // Stopped first, so that a count still running doesn't write over the "0%".
        counter->StopCount();
        text->text = "0%";
    }
    gauge->fill_amount = std::max(percent, 0.0f) / 100;
}

void showCastleHealth(const LogicTownHall& castle, Ref<Text> text, Ref<Slider> gauge) {
    const float ratio = castle.getHpRatio().toFloat();
    text->text = numberText(ratio * 100, "F1") + "%";
    gauge->set(ratio);
}

bool showUserGrade(const LogicMatchBrain& brain, Ref<Image> icon, Ref<Text> name) {
    const int grade = brain.getMatchRoom().getCreateInfo().getUserGrade(brain.getMemberID());
    const RefGMAccount* const row = grade != 0 ? RefDataManager::FindRefData<RefGMAccount>(grade) : nullptr;
    if (!row) return false;
    Icons::GetSNSIcon(row->grade_icon, into(icon));
    name->text = uiText(row->grade_name);
    return true;
}

void blockEmotions(bool blocks, Ref<Image> check) {
    setShown(check, blocks);
    LocalPref::setBool(Const::PrefID_BlockEmotion, blocks);
}

bool showsEnemyLevels() {
    return LocalPref::getBoolPrivate(Const::PrefID_ShowEnemyLevel_New, true);
}

std::string nameWithLevel(const BattleUserData& user) {
    return formatText("<size=12><color=#f3c264>{0}</color></size> {1}", levelText(user.castle_level),
                      engine::literal(user.name));
}

std::string describeAbility(const LogicMatchBrain& owner, const RefCoopPvEAbility& ability) {
    const Shared<LogicMatchCard> card = owner.getCardDeck().FindCard(ability.actor_id);
    // Without such a card in the deck, the text describes level 1.
    return RefCoop_Extention::getAbilityDesc(ability, card ? card->getLevel() : 1);
}

void showFieldCount(const LogicMatchCard& card, Ref<Text> text) {
    constexpr Color white{}, green{0, 1, 0, 1}, red{1, 0, 0, 1};
    const int count = card.getAmountInField();
    // A card without a maximum to check never turns red. With a maximum of 3, two in the field
    // show green and three show red.
    const bool is_full = card.isCheckMaxCount() && count >= card.getRefActor()->max_count;
    text->text = std::to_string(count);
    text->color = count == 0 ? white : is_full ? red : green;
}

bool isFirstLesson() {
    return UITutorial_TEST::instance()->is_start_step();
}

bool isTestServer() {
    return ServerConfig::current && ServerConfig::current->skip_tutorial;
}

}  // namespace tarnhold
