/*
 * Builds the callbacks that take the answer to a request, with a lock, a loading indicator or both
 * wrapped round one core. The core, inBackground, runs the steps in order and merges a success
 * into the player's data. The wrappers take down what they have put up before they pass the answer
 * inward.
 */
#include "ui/shared/Answers.h"

#include "core/constants/NetConst.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/DoubleTapShield.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "userdata/UserDataManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

// After a swift answer, a button may have its next price already.
AnswerCallback awaited(Ref<Component> screen, AnswerSteps steps) {
    if (!steps.refused) steps.refused = tellFailure;
    return [take = inBackground(screen, std::move(steps))](const MsgPackMessage& answer) {
        DoubleTapShield::raise();
        take(answer);
    };
}

// After a moment's wait the player sees that something is under way.
struct Wait {
    // Shared by the routine and the callback: one flag stops a late indicator, the other tells
    // whether there is one to hide.
    bool over = false, indicated = false;
};
Routine indicate(std::shared_ptr<Wait> wait) {
    co_await RealSeconds{1};
    // An answer after 0.4 seconds has set over by now, so no indicator appears; one after 3
    // seconds will find indicated set.
    if (wait->over || !UIScreenLock::isShown()) co_return;
    wait->indicated = true;
    UINetworkLoading::instance()->Show();
}

bool isToldCentrally(int error_code) {
    using namespace NetConst::ErrorCode;
    return error_code == OUTPUT_UI_STRING || error_code == CLIENT_SESSION_INVALID || error_code == MAINTENANCE_BREAK ||
           (error_code >= INVALID_PROTOCOL_DATE_COMMON && error_code < 1100);
}

}  // namespace

AnswerCallback inBackground(Ref<Component> screen, AnswerSteps steps) {
    return [screen, steps = std::move(steps)](const MsgPackMessage& answer) {
        const auto run = [&](const AnswerStep& step) {
            // The screen is tested before each step, because an earlier one may have destroyed it.
            if (screen) guarded("a step after an answer", [&] { step(answer); });
        };
        run(steps.always);
        if (answer.failed()) return run(steps.refused);
        run(steps.before_merge);
        // This doesn't depend on the screen: a success is merged even when the screen has gone.
        userData().SyncData(answer);
        run(steps.then);
    };
}

AnswerCallback underLock(Ref<Component> screen, AnswerSteps steps) {
    UIScreenLock::Show();
    const auto wait = std::make_shared<Wait>();
    start(engine::root(), indicate(wait));
    // Only this callback takes the lock down, so it has to be called for a failure too.
    return [take = awaited(screen, std::move(steps)), wait](const MsgPackMessage& answer) {
        wait->over = true;
        UIScreenLock::Hide();
        if (wait->indicated) UINetworkLoading::instance()->Hide();
        take(answer);
    };
}

AnswerCallback underIndicator(Ref<Component> screen, AnswerSteps steps) {
    UINetworkLoading::instance()->Show();
    return [take = awaited(screen, std::move(steps))](const MsgPackMessage& answer) {
        UINetworkLoading::instance()->Hide();
        take(answer);
    };
}

AnswerCallback underLockAndIndicator(Ref<Component> screen, AnswerSteps steps) {
    // The indicator goes up at once here, without the second's wait of underLock.
    UIScreenLock::Show();
    return [take = underIndicator(screen, std::move(steps))](const MsgPackMessage& answer) {
        UIScreenLock::Hide();
        take(answer);
    };
}

void tellFailure(const MsgPackMessage& answer) {
    if (isToldCentrally(answer.error_code())) return;
    if (NetConst::ErrorCode::isWithoutAnswer(answer.error_code())) return warn("ERROR_NO_ANSWER");
    // The server's message is looked up by its hash; without a matching UI string the player gets
    // the error code.
    if (!StringManager::FindUIString(hash31(answer.error_message())).empty()) return UIInform::SingleErrorMsg(answer);
    inform("ERROR_SERVER_RESPONSE_FAIL", answer.error_code());
}

AnswerStep tellFailureAnd(std::function<void()> step) {
    return [step = std::move(step)](const MsgPackMessage& answer) {
        tellFailure(answer);
        step();
    };
}

Shared<RewardDataSetForClient> rewardsOf(const MsgPackMessage& answer) {
    const auto result = MsgPackMessageExtention::getExchangeResult<ExchangeResult>(answer);
    return result ? result->reward_data_set : nullptr;
}

}  // namespace tarnhold
