#pragma once

#include <concepts>
#include <functional>

#include "engine/Names.h"
#include "net/api/HttpClient.h"

namespace tarnhold {

struct RewardDataSetForClient;

// Something that a screen does when an answer has come: any callable, with the answer as its parameter or without.
class AnswerStep {
public:
    AnswerStep() = default;
    template <std::invocable F>
    AnswerStep(F step) : _step([step](const MsgPackMessage&) { step(); }) {}
    template <std::invocable<const MsgPackMessage&> F>
    AnswerStep(F step) : _step(std::move(step)) {}

    explicit operator bool() const { return static_cast<bool>(_step); }
    void operator()(const MsgPackMessage& answer) const {
        if (_step) _step(answer);
    }

private:
    std::function<void(const MsgPackMessage&)> _step;
};

// In the order in which they run. All may be left out.
struct AnswerSteps {
    AnswerStep always = {};
    // After the errors that concern the whole game have been dealt with; nothing follows it. If a player waits and it
    // is left out, a message tells of the failure.
    AnswerStep refused = {};
    // Too late to note what the player had: any other answer may have brought what this request has changed.
    AnswerStep before_merge = {};
    AnswerStep then = {};  // the player's data is up to date
};

// The callback of a request for which the player waits. The lock goes up now and down first thing when the answer has
// come; the rows of a success are merged. The steps run only while the screen exists, so they may capture it.
//
//     HttpClient::Quest_Complete(slot_id, underLock(this, {.then = [this] { Refresh(); }}));
AnswerCallback underLock(Ref<Component> screen, AnswerSteps steps);
// The same under the loading indicator, under both, and with nothing in the player's way.
AnswerCallback underIndicator(Ref<Component> screen, AnswerSteps steps);
AnswerCallback underLockAndIndicator(Ref<Component> screen, AnswerSteps steps);
AnswerCallback inBackground(Ref<Component> screen, AnswerSteps steps);

// For `refused`: a toast with the server's words or else its error code, unless the player has been told already.
void tellFailure(const MsgPackMessage& answer);
// The same, and then what else there is to do.
AnswerStep tellFailureAnd(std::function<void()> step);
// What the answer has granted; none when it doesn't say.
Shared<RewardDataSetForClient> rewardsOf(const MsgPackMessage& answer);

}  // namespace tarnhold
