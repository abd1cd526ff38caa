#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/time/DateTime.h"

// What a phone's system and its vendors' services do for the game. Main thread only.
namespace tarnhold {

// The store. What was bought stays pending, also across starts, until it is consumed.
class Billing {
public:
    struct Purchase {
        std::string product_id;
        std::string receipt;
    };
    enum class Result { bought, cancelled, failed };
    using Done = std::function<void(Result result, const std::string& receipt)>;

    virtual ~Billing() = default;
    virtual std::string price(const std::string& product_id) = 0;  // empty for an unknown product
    // One that is still pending isn't paid again: its receipt comes once more.
    virtual void purchase(const std::string& product_id, Done done) = 0;
    virtual void consume(const std::string& product_id) = 0;
    virtual std::vector<Purchase> pending() = 0;
};

class Analytics {
public:
    using Parameters = std::map<std::string, std::string>;

    virtual ~Analytics() = default;
    virtual void event(const std::string& name, const Parameters& parameters) = 0;
    virtual void revenue(const std::string& name, double amount, const std::string& currency,
                         const Parameters& parameters) = 0;
    virtual void crashMetadata(const std::string& name, const std::string& value) = 0;
};

class SocialLogin {
public:
    struct Token {
        std::string user_id;
        DateTime expires;
    };
    using Done = std::function<void(bool success)>;

    virtual ~SocialLogin() = default;
    virtual void init(Done done) = 0;
    virtual std::optional<Token> token() = 0;
    virtual void login(const std::vector<std::string>& permissions, Done done) = 0;
    virtual void refresh(Done done) = 0;
};

// What the device tells the player while the game isn't running.
class Notifications {
public:
    virtual ~Notifications() = default;
    virtual void schedule(int id, DateTime when, const std::string& text) = 0;
    virtual void cancelAll() = 0;
};

class Sharing {
public:
    virtual ~Sharing() = default;
    // The picture is a file; it may be missing.
    virtual void share(const std::string& subject, const std::string& body, const std::string& picture = {}) = 0;
};

// It checks the signature of an update package before it runs it.
class Installer {
public:
    virtual ~Installer() = default;
    virtual void install(const std::string& file) = 0;
};

struct Platform {
    std::unique_ptr<Billing> billing;
    std::unique_ptr<Analytics> analytics;
    std::unique_ptr<SocialLogin> social_login;
    std::unique_ptr<Notifications> notifications;
    std::unique_ptr<Sharing> sharing;
    std::unique_ptr<Installer> installer;
};

// Filled before the game starts.
inline Platform& platform() {
    static Platform services;
    return services;
}

}  // namespace tarnhold
