/*
 * Keeps the typed texts of a guild form, checks them and sends the founding request. bind has to
 * come first, as the other methods read the inputs it stores. checkNameOnServer gets the name
 * approved, whenReadyToFound repeats the checks and tests the payment, and establish sends the
 * request and reloads the guild data before it reports back. The approval rests on double_check
 * together with the checked name in the player's guild data.
 */
#include "ui/guild/joining/GuildForm.h"

#include "core/text/WhiteSpace.h"
#include "net/config/CDNConfig.h"
#include "refdata/text/RefBlackListManager.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/guild/GuildKit.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"

namespace tarnhold {

GuildChoices GuildChoices::forNewGuild() {
    // The emblem is left for the caller to choose.
    return {.recruitment_type = guilds::Recruitment::Free_Opened,
            .league_point = guilds::config(Const::GuildConfig_Min_Cp_Cutline),
            .country = RefCountryName::FindRefCC(userData().game_data()->user_cc)};
}

std::string GuildChoices::recruitmentText() const {
    using namespace guilds::Recruitment;
    // Any value other than these two reads as Free_Opened, unknown ones included.
    const bool is_restricted = recruitment_type == After_Examination || recruitment_type == Closed;
    return StringManager::GetGuildRecruitmentType(is_restricted ? recruitment_type : Free_Opened);
}

int GuildForm::make_payment_type() {
    return guilds::config(Const::GuildConfig_Foundation_Payment_Type);
}

int GuildForm::make_payment_amount() {
    return guilds::config(Const::GuildConfig_Foundation_Payment_Amount);
}

void GuildForm::bind(const Inputs& inputs, std::size_t captions, Ref<Button> check_button) {
    // In the order of the inputs, since both are read with the same index.
    constexpr std::array limits{Const::GuildConfig_Max_Name_String, Const::GuildConfig_Max_Slogan_String,
                                Const::GuildConfig_Max_Explanation_String};
    _inputs = inputs;
    _captions = captions;
    _check_button = check_button;
    check_button->interactable = true;
    for (std::size_t index = 0; index < inputs.size(); ++index) {
        // A configured limit of 0 or less leaves the input's own limit in place.
        if (const int limit = guilds::config(limits[index]); limit > 0) inputs[index]->limit = limit;
        inputs[index]->validator = InputFieldValidator::normalValidate;
    }
}

void GuildForm::clear() {
    for (const Ref<InputField>& input : _inputs) input->set({});
}

std::string GuildForm::text(Index index) const {
    // Only the name loses its outer spaces: " Iron Oak " becomes "Iron Oak". Where
    // IsKelmoraMainLand holds, inner spaces go too, in every text, giving "IronOak".
    std::string written(index == name ? trimmed(_inputs[index]->get()) : _inputs[index]->get());
    if (CDNConfig::IsKelmoraMainLand()) std::erase(written, ' ');
    return written;
}

// ---- checks

bool GuildForm::CheckName(const std::string& wanted) {
    // Counts UTF-16 units, so a character outside the basic plane, such as most emoji, counts as
    // two.
    const auto length = static_cast<int>(utf16Length(wanted));
    if (length < guilds::config(Const::GuildConfig_Min_Name_String))
        warn("GUILD_ALARM_NAME_SHORT");
    else if (!CheckString(wanted, name))
        _inputs[name]->set({});
    else if (length > guilds::config(Const::GuildConfig_Max_Name_String))
        warn("ERROR_CHECK_LENGTH");
    else
        return true;
    return false;
}

bool GuildForm::CheckString(const std::string& str_check, int index) {
    // Refuses an index without a caption: with three captions, 0 to 2 pass.
    if (index < 0 || std::cmp_greater_equal(index, _captions)) return false;
    if (index == name && RefBlackListManager::containsBlacklist(str_check)) {
        warn("GUILD_ALARM_NAME_BAN");
        return false;
    }
    // A banned name is refused, but other texts are rewritten in their field and accepted. Callers
    // have to read the field again to get the result.
    if (index != name && !str_check.empty())
        _inputs.at(index)->set(RefBlackListManager::containsBlacklist_change(str_check));
    return true;
}

bool GuildForm::maskTexts() {
    return CheckString(text(slogan), slogan) && CheckString(text(description), description);
}

bool GuildForm::isChecked() const {
    // The flag alone is not enough: if "Oak" was approved and the player then types "Elm", the
    // flag is still set but the comparison fails.
    return double_check && text(name) == guilds::own().user_guild->checked_name;
}

void GuildForm::checkNameOnServer(Ref<Component> screen) {
    const std::string wanted = text(name);
    // Puts the trimmed name back, so the player sees exactly what is being checked.
    _inputs[name]->set(wanted);
    if (isChecked()) return guilds::congratulate("GUILD_ALARM_NAME_OK");
    if (!CheckName(wanted)) return;

    // Runs whether the name was accepted or refused. The button comes back only after the
    // configured interval, which spaces out the requests.
    const auto enableSoon = [button = _check_button] {
        guilds::after(guilds::config(hash31("retry_interval_sec_check_guild_name")), button,
                      [button] { button->interactable = true; });
    };
    // The player may have edited the name while the request was under way; then the flag is set
    // but no success is announced.
    const auto accept = [this] {
        double_check = true;
        if (isChecked()) guilds::congratulate("GUILD_ALARM_NAME_OK");
    };
    // Switched off before the request starts, so a second press cannot send another.
    _check_button->interactable = false;
    HttpClient::Guild_Create_CheckName(
        wanted,
        inBackground(screen, {.always = enableSoon, .refused = [] { warn("GUILD_ALARM_NAME_USED"); }, .then = accept}));
}

// ---- founding

void GuildForm::whenReadyToFound(const std::function<void()>& confirm) {
    // Drops the approval if the name has changed since. Typing the old name back after such a
    // failed attempt still requires a new check.
    double_check = isChecked();
    if (!double_check) return warn("GUILD_ALARM_NAME_NOTCHECK");
    // The payment is tested last, so it is reached only with texts that have passed.
    if (CheckName(text(name)) && maskTexts() &&
        PartialBuyItemManager_Client::CheckPurchasePossible(make_payment_type(), make_payment_amount(), confirm))
        confirm();
}

void GuildForm::establish(Ref<Component> screen, const GuildChoices& choices, std::function<void()> done) {
    const auto loadGuild = [screen, done = std::move(done)] {
        namespace Path = GameConst::Guild::InfoBase::Index;
        const auto& guild = guilds::own().guild;
        guilds::congratulate("GUILD_ALARM_CREATE_SUCCESS", guild ? engine::literal(guild->name) : "join_guild == null");
        // These parts are marked as outdated before the refresh below, so that it fetches them for
        // the new guild.
        guilds::client().SetNeedUpdateGuildInfo(
            std::vector<int>{Path::Guild, Path::Guild_Desc, Path::Guild_Setting, Path::Guild_Member,
                             Path::Guild_Member_Request, Path::Guild_Blacklist},
            true);
        // Stays up until the refreshed data has arrived, and is hidden before done moves on to
        // other screens.
        UINetworkLoading::instance()->Show();
        guilds::client().RefreshMyGuildData(false, whileAlive(screen, [done] {
                                                UINetworkLoading::instance()->Hide();
                                                done();
                                            }));
    };
    // The name is not among the arguments; it went out earlier with Guild_Create_CheckName. A
    // refusal withdraws the approval, so the name has to be checked again before the next try.
    HttpClient::Guild_Create_Establish(
        choices.symbol, choices.background, text(slogan), text(description), choices.recruitment_type,
        choices.league_point, choices.country->code,
        underIndicator(screen, {.refused = tellFailureAnd([this] { double_check = false; }), .then = loadGuild}));
}

}  // namespace tarnhold
