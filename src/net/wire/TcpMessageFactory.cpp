/*
 * Hands out message objects by id and turns a received frame into a filled one. Init gives
 * cache_map one maker per id, each drawing on an ObjectCache of its own; after that the map is
 * only read. ParseMessage reads the id at the head of the frame, takes an object from Pop and lets
 * it unpack the rest. Init has to be done before the first Pop, since Pop looks into the map
 * without a lock.
 */
#include "net/wire/TcpMessageFactory.h"

#include <functional>
#include <mutex>
#include <unordered_map>

#include "core/base/Log.h"
#include "core/base/ObjectCache.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/NetUtil.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold {
namespace {

// Fixed after the start. Sockets may let go of messages until the very end of the process.
auto& cache_map = *new std::unordered_map<int, std::function<Shared<TcpMessage>()>>;

template <class T>
void Register(int id) {
    // The pool is never deleted, so that an object let go of late still has a pool to return to.
    // The id is set after Reset and so stands whatever Reset clears. One class can thus serve many
    // ids, as TcpMapPacket does, with a pool for each.
    auto* cache = new ObjectCache<T>([id](T& message) {
        message.Reset();
        message.setID(id);
    });
    cache_map[id] = [cache] { return Shared<TcpMessage>(std::shared_ptr<TcpMessage>(cache->Pop())); };
}
template <class T>
void Register() {
    Register<T>(T::message_id);
}

void registerRecords() {
    MsgPackReflectionCache::RegisterDictionary<std::string, Value>();
    MsgPackReflectionCache::Register<BattleUserData>();
    MsgPackReflectionCache::Register<BattleCardItem>();
    MsgPackReflectionCache::Register<BattleGuildData>();
    MsgPackReflectionCache::Register<MatchStartMember>();
    MsgPackReflectionCache::Register<MatchResultMember>();
    MsgPackReflectionCache::Register<MatchEndSecondAckMember>();
    MsgPackReflectionCache::Register<MatchRegionLatency>();
    MsgPackReflectionCache::Register<SyncFrameMember>();
    MsgPackReflectionCache::Register<BattleAIConfig>();
    MsgPackReflectionCache::Register<BattleAIDataFile>();
    MsgPackReflectionCache::Register<BattleWatchRecord>();
    MsgPackReflectionCache::Register<BattleWatchMemberStatus>();
    MsgPackReflectionCache::Register<BattleRuneData>();
    MsgPackReflectionCache::Register<SyncData>();
}

}  // namespace

void TcpMessageFactory::Init() {
    static std::once_flag once;
    std::call_once(once, [] {
        registerRecords();
        Register<HeartBeatReq>();
        Register<HeartBeatAck>();
        Register<PingReq>();
        Register<PingAck>();
        Register<SyncReq>();
        Register<SyncAck>();
        Register<SyncReq_SinglePlay>();
        Register<MatchStatus>();
        Register<SummeryData>();
        for (const int id : TcpMessageID::map_messages) Register<TcpMapPacket>(id);
    });
}

Shared<TcpMessage> TcpMessageFactory::Pop(int id) {
    // With [] an unknown id from a frame would add an empty maker to the map.
    const auto found = cache_map.find(id);
    return found == cache_map.end() ? Shared<TcpMessage>() : found->second();
}

Shared<TcpMessage> TcpMessageFactory::ParseMessage(std::string_view frame) {
    int id = 0;
    const int id_size = NetUtil::ReadCompactU16(frame, id);
    const Shared<TcpMessage> message = Pop(id);
    if (!message) return {};
    const std::string_view body = frame.substr(id_size);
    // Counts the body alone: a frame of 50 bytes whose id takes 2 gives 48.
    message->setPacketSize(static_cast<int>(body.size()));
    MsgPackReader reader(body);
    const bool whole = guarded("message " + std::to_string(id), [&] { message->Unpack(reader); });
    return whole ? message : Shared<TcpMessage>();
}

}  // namespace tarnhold
