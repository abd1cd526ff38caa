// Mail and friends.
#include "core/constants/NetConst.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

void addSocial(GameServer& server) {
    // Nobody writes mails here.
    server.on({"Mail_Query", "Mail_Claim_All", "Mail_HelpRequest"}, [](GameCall&) {});
    server.on({"Mail_Claim", "Mail_Delete"}, [](GameCall&) { throw Refusal(NetConst::ErrorCode::INVALID_PARAM); });
}

}  // namespace tarnhold::server
