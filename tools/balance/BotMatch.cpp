/*
 * Puts a bot into a match's mode and steps a room so that the bot's graphs get their frames.
 */
#include "balance/BotMatch.h"

namespace tarnhold::balance {

MatchMode withBot(MatchMode mode, const Shared<bots::BotFiles>& files, const Bot& bot, int member_id) {
    const auto config = bot.profile == Bot::built_in ? nullptr : files->configOf(files->profile(bot.profile));
    // The closure keeps its own copy of the bot and the files, and runs any earlier prepare first,
    // so the bot's settings win.
    mode.prepare = [=, prepare = std::move(mode.prepare)](LogicMatchRoomCreateInfo& info) {
        if (prepare) prepare(info);
        MatchStartMember& member = *info.getMatchStartMember(member_id);
        member.client_id = Const::AI_Client_ID;
        member.bot_difficulty = bot.difficulty;
        member.ai_config = config;
        info.setServices(files);
    };
    return mode;
}

void stepWithBots(LogicMatchRoom& room, const std::function<void()>& after_walk) {
    constexpr int rendered_frames = 6;
    for (int frame = 0; frame < rendered_frames; ++frame) {
        room.updateRealtime();
        after_walk();
    }
    room.doStep();
}

}  // namespace tarnhold::balance
