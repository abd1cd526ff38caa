#pragma once

#include "net/tcp/TcpClientBare.h"

namespace tarnhold {

// The link of a match client. Its states install their handlers one after the other, so a message may come before
// the state that waits for it: those that the server sends unasked are held back until somebody takes them.
class MatchTcpClient : public TcpClientBare {
public:
    static Shared<MatchTcpClient> create(ConnectedHandler connected, DisconnectedHandler disconnected);

    void update() override;

protected:
    void pumpMessage() override;
    void onClosed() override;

private:
    void offer(const std::vector<Shared<TcpMessage>>& messages);

    std::vector<Shared<TcpMessage>> _unhandled_msg_list;  // the oldest first
    bool _has_result = false;                             // the server's last word has arrived
};

}  // namespace tarnhold
