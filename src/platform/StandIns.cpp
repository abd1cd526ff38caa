/*
 * Provides desktop versions of the platform services and puts them into platform(). The store and
 * the login ask through StandInPanel and finish in its callback, after the call itself has
 * returned. Receipts are kept as files, while the login token is held in memory only. Analytics,
 * notifications and the installer just write to the log, and sharing fills the clipboard.
 */
#include "platform/StandIns.h"

#include <random>

#include "core/base/Log.h"
#include "core/codec/JsonObject.h"
#include "core/text/Format.h"
#include "engine/device/Device.h"
#include "engine/storage/Files.h"
#include "engine/text/Translator.h"
#include "platform/StandInPanel.h"

namespace tarnhold {
namespace {

namespace files = engine::files;

// The digits are hexadecimal; a count of 0 or less gives an empty string.
std::string randomDigits(int count) {
    std::random_device random;
    std::string digits;
    while (count-- > 0) digits += "0123456789abcdef"[random() % 16];
    return digits;
}

// A receipt lies in a file of its own from before it is reported until it is consumed. The key-value store wouldn't
// do: a logout empties it.
class LocalStore : public Billing {
public:
    explicit LocalStore(StorePrices prices) : _prices(std::move(prices)) {}

    std::string price(const std::string& product_id) override {
        const std::optional<float> dollars = _prices(product_id);
        return dollars ? formatText(engine::translated("STAND_IN_STORE_PRICE"), *dollars) : std::string();
    }

    void purchase(const std::string& product_id, Done done) override {
        // The id becomes part of a file's path, so it is checked before any path is built. Here
        // and for a pending receipt, done runs before purchase returns; otherwise it runs when the
        // panel is answered.
        if (!files::isPlainName(product_id) || !_prices(product_id)) return done(Result::failed, {});
        // While a receipt is on file the panel isn't shown, so a product can't be bought twice
        // before it is consumed.
        if (const auto receipt = files::read(fileOf(product_id))) return done(Result::bought, *receipt);
        // The id and the callback are captured by value, because the answer comes when the
        // caller's arguments may be gone.
        StandInPanel::askToBuy(price(product_id), [product_id, done](bool agreed) {
            if (!agreed) return done(Result::cancelled, {});
            const std::string receipt = newReceipt(product_id);
            // A receipt that couldn't be stored counts as a failed purchase, since pending would
            // not find it at the next start.
            const bool kept = guarded("store", [&] { files::replace(fileOf(product_id), receipt); });
            kept ? done(Result::bought, receipt) : done(Result::failed, {});
        });
    }

    void consume(const std::string& product_id) override {
        if (files::isPlainName(product_id)) files::remove(fileOf(product_id));
    }

    std::vector<Purchase> pending() override {
        std::vector<Purchase> found;
        // Cutting the ending off gives back the product's id: "gems_1.receipt" has 14 characters,
        // and without the last 8 "gems_1" is left. A file that can't be read is passed over.
        for (const std::string& name : files::list(folder(), "*" + std::string(ending)))
            if (const auto receipt = files::read(folder() + "/" + name))
                found.push_back({name.substr(0, name.size() - ending.size()), *receipt});
        return found;
    }

private:
    static constexpr std::string_view ending = ".receipt";
    static std::string folder() { return engine::folders().persistent + "/purchases"; }
    // data() needs a terminating zero, which ending has because it views a whole literal; a view
    // of a part would not do.
    static std::string fileOf(const std::string& product_id) { return folder() + "/" + product_id + ending.data(); }

    static std::string newReceipt(const std::string& product_id) {
        JsonObject receipt;
        receipt.put("packageName", engine::device().package_identifier);
        receipt.put("productid", product_id);
        receipt.put("orderId", randomDigits(16));
        receipt.put("purchaseToken", randomDigits(32));
        return receipt.encode();
    }

    StorePrices _prices;
};

class LoggedAnalytics : public Analytics {
    void event(const std::string& name, const Parameters& parameters) override {
        // An event "win" with stage 3 gives "analytics: win stage=3". Parameters come sorted by
        // key, as the map holds them.
        std::string line = "analytics: " + name;
        for (const auto& [key, value] : parameters) line += " " + key + "=" + value;
        logInfo(line);
    }
    void revenue(const std::string& name, double amount, const std::string& currency,
                 const Parameters& parameters) override {
        event(formatText("{0} {1:!F2} {2}", name, amount, currency), parameters);
    }
    void crashMetadata(const std::string& name, const std::string& value) override {
        event("crash metadata", {{name, value}});
    }
};

// The name that is given is the user's id.
class NamedLogin : public SocialLogin {
    void init(Done done) override { done(true); }
    std::optional<Token> token() override { return _token; }
    void login(const std::vector<std::string>&, Done done) override {
        // The callback uses this, so the login object must outlive the panel. Declining leaves an
        // earlier token as it was.
        StandInPanel::askForName([this, done](const std::string& name) {
            if (name.empty()) return done(false);
            _token = Token{name, {}};
            refresh(done);
        });
    }
    void refresh(Done done) override {
        // Sixty days from now, whatever was left before. Login relies on this too, as it creates
        // the token without a real expiry. Without a token nothing is renewed and done gets false.
        if (_token) _token->expires = DateTime::utcNow() + TimeSpan::fromSeconds(60 * 86400);
        done(_token.has_value());
    }

    std::optional<Token> _token;
};

class LoggedNotifications : public Notifications {
    void schedule(int id, DateTime when, const std::string& text) override {
        logInfo(formatText("notification {0} at {1}: {2}", id, when.ToString("yyyy-MM-dd HH:mm"), text));
    }
    // Nothing to cancel, as schedule only writes a line.
    void cancelAll() override {}
};

class ClipboardSharing : public Sharing {
    void share(const std::string& subject, const std::string& body, const std::string& picture) override {
        // Only the body reaches the clipboard; the subject is dropped and the picture's path is
        // just logged.
        engine::writeClipboard(body);
        if (!picture.empty()) logInfo("shared picture: " + picture);
    }
};

class LoggedInstaller : public Installer {
    void install(const std::string& file) override { logInfo("update package: " + file); }
};

}  // namespace

void installStandIns(StorePrices prices) {
    // The order has to follow the members of Platform. A second call destroys the services of the
    // first, so no one may hold on to them across it.
    platform() = {std::make_unique<LocalStore>(std::move(prices)),
                  std::make_unique<LoggedAnalytics>(),
                  std::make_unique<NamedLogin>(),
                  std::make_unique<LoggedNotifications>(),
                  std::make_unique<ClipboardSharing>(),
                  std::make_unique<LoggedInstaller>()};
}

}  // namespace tarnhold
