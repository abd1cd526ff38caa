#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "engine/widgets/InputField.h"
#include "net/api/HttpClient.h"
#include "platform/StandInPanel.h"
#include "refdata/text/RefString.h"
#include "support/Journey.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/settings/UIChooseAccount.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UIOption2.h"

namespace tarnhold {
namespace {

struct Settings : support::Journey {
    Ref<UIOption2> openSettings() {
        tap(UIAccount::instance()->node()->find("menu"));
        tapText("MENU_SETTINGS");
        return waitFor<UIOption2>();
    }

    void linkAs(const std::string& name) {
        tap(UIOption2::instance()->btn_connect);
        if (!StandInPanel::shown()) return;  // it knows him already
        StandInPanel::shown()->input_name->set(name);
        tap(StandInPanel::shown()->btn_yes);
    }
};

TEST_F(Settings, VolumesAreKeptAndACodeIsGoodOnce) {
    enterLobby();
    const Ref<Node> music = openSettings()->slider_bgm->node()->parent();
    for (const char* button : {"plus", "minus", "minus"}) tap(music->find(button));
    EXPECT_NEAR(SoundControl::bgm_volume(), 0.8, 1e-4);
    EXPECT_NEAR(LocalPref::getFloat(Const::PrefID_Sound_BgmVolume, 1), 0.8, 1e-4);

    for (const auto& [code, answer] : {std::pair{"NOPE", "POPUP_COUPON_ERROR_1"},
                                       {"WELCOME", "POPUP_COUPON_SUCCESS"},
                                       {"WELCOME", "POPUP_COUPON_ERROR_3"}}) {
        if (!UIInputCoupon::isShown()) tapText("MENU_COUPON");
        UIInputCoupon::instance()->input_field->set(code);
        tapText("COUPON_REDEEM");
        EXPECT_TRUE(sees(answer)) << answer;
        confirm();
    }
}

TEST_F(Settings, ALanguageIsOfferedOnceTheTablesSupportIt) {
    const auto translate = [](std::string_view key, const char* russian) {
        const_cast<RefUIString&>(*RefUIString::FindString(hash31(key))).ru = russian;
    };
    enterLobby();
    openSettings();
    tapText("OPTION_CHOOSE");
    EXPECT_FALSE(sees("Russian"));
    back();

    translate("CHECK_LANGUAGE_SUPPORT_NEW", "YES");
    translate("OPTION_LANGUAGE", "Язык");
    tapText("OPTION_CHOOSE");
    tapText("Russian");
    EXPECT_TRUE(sees("Язык"));
    EXPECT_EQ(LocalPref::getInt(Const::PrefID_Language, 0), StringManager::LanguageType::RU);
}

TEST_F(Settings, ALoginThatIsTakenLeadsToItsAccount) {
    enterLobby();
    const int first = HttpClient::instance()->client_id();
    openSettings();
    linkAs("aldith");
    EXPECT_TRUE(sees("OPTION_LINKED"));

    takeAnotherDevice();
    enterLobby(support::Account::beginner);
    openSettings();
    linkAs("aldith");
    waitFor<UIChooseAccount>();
    back();
    EXPECT_NE(HttpClient::instance()->client_id(), first);

    linkAs("aldith");
    tap(waitFor<UIChooseAccount>()->btn_old);
    confirm();
    waitFor("the other account", [&] { return HttpClient::instance()->client_id() == first && UIMain::isShown(); });
    settle();
    closeGreetings();
    EXPECT_EQ(UIAccount::instance()->account_name->text, "Aldith");
    EXPECT_FALSE(UIOption2::isShown());
}

}  // namespace

}  // namespace tarnhold
