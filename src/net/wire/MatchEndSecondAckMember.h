#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/Value.h"
#include "net/wire/SyncData.h"

namespace tarnhold {

// What one member has from a finished match: points and other results, rewards, and the rows that changed.
class MatchEndSecondAckMember : public CustomSerializer {
public:
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    // none without such a result
    Value GetMatchResult(std::string_view key) const { return match_result.get(std::string(key)); }
    template <class T>
    Shared<T> GetMatchResult(std::string_view key) const {
        return GetMatchResult(key).template record<T>();
    }
    int GetMatchResultInteger(std::string_view key) const { return GetMatchResult_Int(key, 0); }
    int GetMatchResult_Int(std::string_view key, int default_value) const;
    std::string GetClientSyncData(std::string_view key) const;

    int score() const { return GetMatchResultInteger("score"); }
    int point_delta() const { return GetMatchResultInteger("point_delta"); }
    int point() const { return GetMatchResultInteger("point"); }
    int streak() const { return GetMatchResultInteger("streak"); }
    int steak_bonus_cp() const { return GetMatchResultInteger("streak_bonus_cp"); }
    int card_pack_point_delta() const { return GetMatchResultInteger("card_pack_point_delta"); }

    // The rows below belong to the player's data, a higher room, which names their classes: the rewards as an
    // ExchangeResult, none without them, and the running boosts of the player's card packs.
    template <class ExchangeResult>
    Shared<ExchangeResult> exchange_result() const {
        return exchange_result_text.empty() ? Shared<ExchangeResult>()
                                            : ClientSyncData::GetSyncDataSingle<ExchangeResult>(exchange_result_text);
    }
    template <class ClientBuffCardPack>
    std::vector<Shared<ClientBuffCardPack>> card_pack_buff_data() const {
        const std::string text = GetClientSyncData("client_buff_card_pack");
        if (text.empty()) return {};
        return ClientSyncData::GetSyncDataMulti<ClientBuffCardPack>(text);
    }

    OrderedMap<std::string, Value> match_result;
    std::string exchange_result_text;  // a JSON table of one row
    Shared<SyncData> sync_data;

    FIELDS(MatchEndSecondAckMember)
};

}  // namespace tarnhold
