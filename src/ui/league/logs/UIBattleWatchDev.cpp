/*
 * Lists the running matches that can be watched and starts watching one of them. Show begins a
 * load: one request brings the match ids, then createMatchItem asks for a single match and calls
 * itself with the next index from the answer, until endLoading. Each row keeps its match's
 * context, which its button hands to the client factory.
 */
#include "ui/league/logs/UIBattleWatchDev.h"

#include "core/codec/JsonObject.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"

namespace tarnhold {

void UIBattleWatchDev_Item::Setup(const Shared<LogicBattleWatchContext>& context) {
    _match_context = context;
    info->text = formatText("match_id[{0}] match_type[{1}]\nstatus[{2}]", context->getMatchID(),
                            context->getMatchType(), context->getStatus());
    btn_watch->interactable = context->canWatch();
}

void UIBattleWatchDev_Item::onBtnWatch() {
    MatchClientFactory::getSingleton()->createBattleWatch(_match_context, selectWatchClientID());
}

int UIBattleWatchDev_Item::selectWatchClientID() const {
    const JsonArray members = _match_context->getMatchInfoJson().getJsonArray("members");
    for (int at = 0; members && at < members.size(); ++at)
        if (const BattleLogMember member = members.getJsonObject(at); member.number("team_type") == 0)
            return member.number("client_id");
    // Reached when no member is in team 0, or when the match info has no member list.
    return 0;
}

void UIBattleWatchDev::Show() {
    background->SnapScreen();
    loadWatchRoomLists();
    UIWindow::Show();
}

void UIBattleWatchDev::loadWatchRoomLists() {
    // While a load runs, showing the window again starts no second one. endLoading lowers the
    // flag.
    if (std::exchange(_loading, true)) return;
    RemoveAll();
    setShown(icon_loading, true);
    setShown(txt_empty, false);
    HttpClient::BattleWatch_GetAllMatchIDs(whileAlive(this, [this](const MsgPackMessage& answer) {
        createMatchItem(0, answer.get("match_id_list").get<std::vector<std::int64_t>>({}));
    }));
}

void UIBattleWatchDev::createMatchItem(int index, const std::vector<std::int64_t>& match_id_list) {
    // With three ids, indexes 0 to 2 each send a request and index 3 ends the load. An empty list
    // ends it at once.
    if (index >= std::ssize(match_id_list)) return endLoading();
    HttpClient::BattleWatch_Find(
        match_id_list[index], whileAlive(this, [this, index, match_id_list](const MsgPackMessage& answer) {
            if (answer.succeeded())
                guarded("a match to watch", [&] {
                    const auto context =
                        LogicBattleWatchContext::create(JsonObject(answer.get("data").get<std::string>("")));
                    if (context->canWatch()) _item_list.add(item_source, item_root)->Setup(context);
                });
            // Stands outside the guarded part and the success test, so a match that fails gets no
            // row but the chain still goes on.
            createMatchItem(index + 1, match_id_list);
        }));
}

void UIBattleWatchDev::RemoveAll() {
    _item_list.clear();
}

void UIBattleWatchDev::endLoading() {
    _loading = false;
    setShown(icon_loading, false);
    setShown(txt_empty, _item_list.empty());
}

}  // namespace tarnhold
