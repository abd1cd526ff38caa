/*
 * Turns the JSON of one member or team in a match record into what the history rows show: names,
 * cards, runes, guild emblem and league standing. Lookups by position give an empty member instead
 * of failing, and the readers built on it then yield 0, empty text or an empty list. The separate
 * fetchReplay attaches a recording to a log and reports the outcome through a callback.
 */
#include "ui/league/logs/BattleLogMember.h"

#include "match/sim/log/MatchLog.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RuneState.h"
#include "refdata/lobby/RefGuild.h"
#include "ui/league/LeagueKit.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "userdata/cards/CardItem.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/history/UserMatchLogManager.h"
#include "userdata/history/UserMatchLogReplay.h"

namespace tarnhold {

BattleLogMember BattleLogMember::at(const UserMatchLog4& log, int index) {
    // Only the upper end is checked, so the index must not be negative. std::ssize keeps the
    // comparison signed.
    return index < std::ssize(log.getMembers()) ? log.getMember(index) : nullptr;
}

bool BattleLogMember::isCoop(const UserMatchLog4& log) {
    return log.match_type == GameConst::MatchType::co_op_pve || log.match_type == GameConst::MatchType::guild_coop_pve;
}

BattleLogMember BattleLogMember::partnerOf(const UserMatchLog4& log) {
    // Here member_id is a position among the members: 0 picks 1, and any other value picks 0. If
    // the record holds a single member, position 1 comes back empty.
    return at(log, log.member_id == 0 ? 1 : 0);
}

std::string BattleLogMember::name() const {
    return league::literal(rawText("user_name"));
}

std::string BattleLogMember::guildName() const {
    // The raw text is tested, so that the fallback, which is the client's own text, does not go
    // through literal().
    const std::string guild = rawText("guild_name");
    return guild.empty() ? uiText("CLAN_NOT_IN_A_CLAN") : league::literal(guild);
}

std::vector<Shared<CardItem>> BattleLogMember::deck() const {
    std::vector<Shared<CardItem>> cards;
    const JsonArray list = _json ? _json.getJsonArray("card_deck") : nullptr;
    // Without a record or a deck the list is null and the loop does not start. Wrapping each entry
    // reuses number(), so a card that lacks its level gets 0.
    for (int place = 0; list && place < list.size(); ++place) {
        const BattleLogMember card(list.getJsonObject(place));
        cards.push_back(makeShared<CardItem>(card.number("ref_id"), card.number("level")));
    }
    return cards;
}

Shared<RuneState> BattleLogMember::runes() const {
    if (!_json || !_json.getJsonArray("rune_list")) return {};
    const auto worn = BattleRuneData::GetRuneArray(_json);
    return worn.empty() ? nullptr : HeroRuneSystem::BuildMatchRuneState(number("hero"), worn);
}

void BattleLogMember::showGuildEmblem(Ref<Image> symbol, Ref<Image> back) const {
    showGuildEmblem(number("guild_icon"), number("guild_background"), symbol, back);
}

void BattleLogMember::showGuildEmblem(int symbol_id, int back_id, Ref<Image> symbol, Ref<Image> back) {
    const auto ground = league::row<RefGuildImage>(RefGuildImage::GetKey_Guild_Back(back_id)),
               sign = league::row<RefGuildImage>(RefGuildImage::GetKey_Guild_Symbol(symbol_id));
    setSprite(back, ground ? ground->image : "icon_guild_bg01");
    // An id without a row gives the default ground at half opacity; the symbol is hidden below.
    back->color = {1, 1, 1, ground ? 1 : 0.5f};
    setSprite(symbol, sign ? sign->image : "icon_guild_symbol01");
    setShown(symbol, sign != nullptr);
}

void BattleLogMember::showStanding(Ref<Text> label, Ref<Image> icon, int suffix_size,
                                   const std::string& points_text) const {
    const int rank = number("rank");
    // Rank 0 means no rank, and the same test picks text, colour and icon, so the three stay in
    // step.
    label->text = rank != 0 ? RefLeague::GetChampionsLeaguePointString(suffix_size, rank) : points_text;
    label->color = Const::LeaugePointFontColors[rank != 0 ? 1 : 0];
    (rank != 0 ? Icons::GetPointIcon_Champions : Icons::GetPointIcon)(into(icon));
}

void fetchReplay(const Shared<UserMatchLog4>& log, std::function<void(bool readable)> done) {
    const auto finish = [log, done](const Shared<UserMatchLogReplay>& replay) {
        const bool readable = replay && replay->match_log();
        if (readable)
            log->replay_data = replay;
        else
            warn("ERROR_LOAD_REPLAY");
        done(readable);
    };
    // A recording fetched before is reused, and then done runs before this function returns.
    if (log->replay_data) return finish(log->replay_data);
    UserMatchLogManager::instance()->queryReplayData(log->user_id, log->match_id,
                                                     [finish](int step, const Shared<UserMatchLogReplay>& replay) {
                                                         // The callback can come more than once: the request
                                                         // step only raises the loading screen, and whatever
                                                         // follows lowers it and counts as the answer.
                                                         if (step == UserMatchLogManager::ReplayStep::requested)
                                                             return UINetworkLoading::instance()->Show();
                                                         UINetworkLoading::instance()->Hide();
                                                         finish(replay);
                                                     });
}

}  // namespace tarnhold
