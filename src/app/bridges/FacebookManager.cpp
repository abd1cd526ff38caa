/*
 * Logs in by the shortest way that will do: with the token at hand, with a refreshed one, or by
 * asking the player. All of these ways end in `finish`, which alone sets PlatformID and answers
 * the caller.
 */
#include "app/bridges/FacebookManager.h"

#include "core/util/TOVAUtility.h"
#include "platform/Platform.h"

namespace tarnhold {

void FacebookManager::Init(std::function<void()> callback) {
    platform().social_login->init([callback](bool success) {
        Instance()->_initialized = success;
        TOVAUtility::SafeInvoke(callback);
    });
}

void FacebookManager::Login(std::function<void(bool success)> callback) {
    constexpr TimeSpan refreshed_within = TimeSpan::fromSeconds(10 * 86400);
    const auto finish = [callback](bool success) {
        // Success counts only if a token can be read afterwards. A failure leaves _asks_anew set,
        // so the next try asks again.
        const auto token = success ? platform().social_login->token() : std::nullopt;
        if (token) {
            Instance()->PlatformID = token->user_id;
            Instance()->_asks_anew = false;
        }
        TOVAUtility::SafeInvoke(callback, token.has_value());
    };
    if (!_initialized) return finish(false);
    SocialLogin& service = *platform().social_login;
    const auto token = _asks_anew ? std::nullopt : service.token();
    if (!token) return service.login({"public_profile", "email", "user_friends"}, finish);
    // With 11 days left the token is used as it is, with 9 it is refreshed.
    if (token->expires - DateTime::utcNow() < refreshed_within) return service.refresh(finish);
    finish(true);
}

}  // namespace tarnhold
