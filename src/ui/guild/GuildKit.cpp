/*
 * Gives the guild's screens their common helpers: who the player is in the guild, lists and texts
 * for members, steps through the settings, text entry and delayed actions. The functions keep no
 * state of their own and read the user data and reference tables at each call. Members come out of
 * the guild's slots through membersOf, on which rankedMembersOf builds. What after starts runs on
 * the engine's root and is tied to its owner only by a test at the end.
 */
#include "ui/guild/GuildKit.h"

#include "engine/input/Input.h"
#include "engine/picture/Screen.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/shared/UIRewardRoot.h"

namespace tarnhold {

namespace guilds {
namespace {

Routine runAfter(double seconds, Ref<Component> owner, std::function<void()> action) {
    co_await Seconds{seconds};
    // The owner may have gone during the wait. The action is then dropped, so it can use its owner
    // without a test of its own.
    if (owner) action();
}

}  // namespace

int myGrade() {
    return client().my_info() ? client().my_info()->grade : Grade::normal + 1;
}

float supportMultiplier() {
    return userData().getUserSkillCurrentLevel_ValueRate(GameConst::Skill::ID::skill_id_card_support_possible_count,
                                                         true);
}

// ---- members

Members membersOf(const GuildDataManager& guild) {
    Members members;
    // A slot with user id 0 has nobody in it.
    for (const auto& [slot, member] : guild.dic_member)
        if (member->user_id != 0) members.push_back(member);
    return members;
}

Members rankedMembersOf(const GuildDataManager& guild) {
    Members members = membersOf(guild);
    std::ranges::stable_sort(members, [](const auto& a, const auto& b) {
        // The points are swapped between the two sides, so that grades rise while points fall.
        // Grade 1 with 500 points comes before grade 2 with 900, and that before grade 2 with 300.
        // Equal members keep the order of their slots.
        return std::tie(a->grade, b->point) < std::tie(b->grade, a->point);
    });
    return members;
}

std::string contributionText(const Shared<GuildMemberStatistics>& statistics) {
    return statistics ? std::to_string(statistics->cardsupport_point) : "-";
}

std::string leaguePointText(const GuildMember& member) {
    return grouped(isMe(member.user_id) ? userData().league()->cur_point : member.point);
}

void showLeague(Ref<Image> image, int league_id) {
    const auto league = RefDataManager::GetRefData<RefLeague>(league_id);
    // An unknown league hides the image, so that a reused row does not keep the icon of the one
    // before.
    setShown(image, league != nullptr);
    if (league) league->GetIconSprite(into(image));
}

void openProfile(const std::string& name, int points, int user_id) {
    const Ref<UIProfile> profile = UIProfile::instance();
    profile->Show();
    if (isMe(user_id))
        profile->SetMyInfo(0);
    else
        profile->SetOtherInfo(name, points, user_id, 0, 0);
}

// ---- settings

Row<RefCountryName> countryOrAny(Row<RefCountryName> country) {
    return country ? country : RefCountryName::FindRefCC(Const::RefCountryName_Area_Code.front());
}

int nextRecruitment(int type, bool left) {
    // Relies on Free_Opened being the lowest and Closed the highest of consecutive values; one
    // outside them is brought back to an end.
    if (left) return type <= Recruitment::Free_Opened ? Recruitment::Closed : type - 1;
    return type >= Recruitment::Closed ? Recruitment::Free_Opened : type + 1;
}

int nextCutline(int points, bool left) {
    const int least = config(Const::GuildConfig_Min_Cp_Cutline), most = config(Const::GuildConfig_Max_Cp_Cutline),
              step = config(Const::GuildConfig_Interval_Cp_Cutline);
    // With limits of 0 and 1000 and a step of 200, left from 0 gives 1000 and right from 1000
    // gives 0.
    if (left) return points - step < least ? most : points - step;
    return points + step > most ? least : points + step;
}

void edit(Ref<InputField> field, int limit, Ref<Node> keep_visible, std::function<void(const std::string&)> changed) {
    if (engine::TouchKeyboard::supported) {
        engine::KeyboardRequest request;
        request.text = field->get();
        request.limit = limit;
        return ScreenKeyboardManager::Show([](const std::string&) {}, request, keep_visible, std::move(changed));
    }
    // Without a touch keyboard the same button opens the field for typing and, pressed again,
    // closes it.
    field->interactable = !field->interactable;
    if (field->interactable) field->select();
}

// ---- small things

void after(double seconds, Ref<Component> owner, std::function<void()> action) {
    start(engine::root(), runAfter(seconds, owner, std::move(action)));
}

bool touchBeganOutside(Ref<Node> area) {
    const auto& touches = engine::touches();
    // True just in the frame in which the first finger comes down, so a drag that leaves the area
    // does not count.
    return !touches.empty() && touches.front().phase == engine::TouchPhase::began &&
           !engine::contains(area, touches.front().position);
}

void flyReward(const MsgPackMessage& answer, int type, int ref_id, int amount, Ref<Node> from) {
    UIRewardRoot::Show({type, ref_id, amount, from}, 1.5f, true, {.rewards = rewardsOf(answer)});
}

}  // namespace guilds

}  // namespace tarnhold
