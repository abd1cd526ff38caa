#pragma once

#include "core/codec/MsgPackMessage.h"
#include "core/constants/NetConst.h"
#include "net/wire/SyncData.h"

namespace tarnhold {

// What most answers of the game server carry.
struct MsgPackMessageExtention {
    // The player's changed rows; none without any.
    static Shared<SyncData> getSyncData(const MsgPackMessage& ack) {
        return ack.get(NetConst::Message_SyncData).record<SyncData>();
    }
    // What the player was granted, as the class that the player's data has for it; none without anything.
    template <class ExchangeResult>
    static Shared<ExchangeResult> getExchangeResult(const MsgPackMessage& ack) {
        return ClientSyncData::GetSyncDataSingle<ExchangeResult>(NetConst::Message_CommonOutput, ack);
    }
};

}  // namespace tarnhold
