/*
 * Offers arriving messages to the installed handlers and holds back a few kinds that dispatch
 * doesn't take, to offer them again on later updates. Once the result has arrived, a closed link
 * is no longer reported, and update keeps serving the held messages without a socket.
 */
#include "match/client/flow/MatchTcpClient.h"

#include <algorithm>

#include "core/base/ObjectCache.h"
#include "net/wire/TcpMessage.h"
#include "net/wire/TcpMessageID.h"

namespace tarnhold {

namespace {
constexpr int _unhandled_keep_msg_ids[] = {TcpMessageID::MatchedNotify, TcpMessageID::MatchStart,
                                           TcpMessageID::MatchEndFirstAck, TcpMessageID::MatchEndSecondAck};
}

Shared<MatchTcpClient> MatchTcpClient::create(ConnectedHandler connected, DisconnectedHandler disconnected) {
    auto client = makeShared<MatchTcpClient>();
    client->setConnectedHandler(std::move(connected));
    client->setDisconnectedHandler(std::move(disconnected));
    return client;
}

void MatchTcpClient::update() {
    // The list is taken out first because offer appends to the same member while it walks its
    // argument.
    if (!getTcpSocket() && _has_result) return offer(std::exchange(_unhandled_msg_list, {}));
    TcpClientBare::update();
}

void MatchTcpClient::pumpMessage() {
    if (!getTcpSocket()->HasReadList() && _unhandled_msg_list.empty()) return;
    const auto list = ListCache<Shared<TcpMessage>>::Pop();
    getTcpSocket()->DumpReadList(*list);
    list->insert(list->end(), _unhandled_msg_list.begin(), _unhandled_msg_list.end());
    // Emptied before offer puts back what still has no taker; otherwise those messages would be
    // held twice.
    _unhandled_msg_list.clear();
    offer(*list);
}

void MatchTcpClient::offer(const std::vector<Shared<TcpMessage>>& messages) {
    for (const Shared<TcpMessage>& message : messages) {
        // Noted even if no handler takes the message, since onClosed and update depend on its
        // arrival alone.
        if (message->getID() == TcpMessageID::MatchEndSecondAck) _has_result = true;
        if (!dispatch(message) && std::ranges::count(_unhandled_keep_msg_ids, message->getID()))
            _unhandled_msg_list.push_back(message);
    }
}

// With the result here nothing is lost: the flow goes on with what is held back.
void MatchTcpClient::onClosed() {
    if (!_has_result) TcpClientBare::onClosed();
}

}  // namespace tarnhold
