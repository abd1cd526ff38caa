#pragma once

#include <functional>
#include <vector>

#include "core/codec/JsonObject.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class RuneState;
struct CardItem;
struct UserMatchLog4;

// A member, or a team, in a row of a match history. What the record lacks is 0 or empty: rows that the client writes itself have fewer keys.
class BattleLogMember {
public:
    BattleLogMember(JsonObject json = nullptr) : _json(std::move(json)) {}
    // Returns none past the end.
    static BattleLogMember at(const UserMatchLog4& log, int index);
    // Beside anybody, or beside a guild mate.
    static bool isCoop(const UserMatchLog4& log);
    // In a co-op match, the one beside the row's own member.
    static BattleLogMember partnerOf(const UserMatchLog4& log);

    explicit operator bool() const { return static_cast<bool>(_json); }
    const JsonObject& json() const { return _json; }
    int number(const std::string& key) const { return _json && _json.contains(key) ? _json.getInteger(key) : 0; }
    int user_id() const { return number("user_id"); }  // 0: an AI
    int points() const { return std::max(number("point"), 0); }
    std::string rawText(const std::string& key) const { return _json ? _json.getString(key) : ""; }
    // These two are ready for a label.
    std::string name() const;
    std::string guildName() const;
    std::vector<Shared<CardItem>> deck() const;
    // Returns none without runes.
    Shared<RuneState> runes() const;

    // A faint ground without a symbol for a player without a guild.
    void showGuildEmblem(Ref<Image> symbol, Ref<Image> back) const;
    static void showGuildEmblem(int symbol_id, int back_id, Ref<Image> symbol, Ref<Image> back);
    // The player's rank in the last league, else these points.
    void showStanding(Ref<Text> label, Ref<Image> icon, int suffix_size, const std::string& points_text) const;

private:
    JsonObject _json;
};

// Gives the row its recording, from the server if need be, and tells whether it can be read. If not, so is the player told.
void fetchReplay(const Shared<UserMatchLog4>& log, std::function<void(bool readable)> done);

}  // namespace tarnhold
