#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/MsgPackMessage.h"
#include "refdata/store/JsonTable.h"

namespace tarnhold {

// Base of every row that the game server keeps of the player. It also turns JSON tables into rows of any
// class: from their text, or from the text that an answer carries under a key.
struct ClientSyncData {
    virtual ~ClientSyncData() = default;

    template <class T>
    static std::vector<Shared<T>> GetUpdateData(const JsonTable& table) {
        std::vector<Shared<T>> rows(table.size());
        UpdateInfo columns(table, T::classInfo());
        for (std::size_t i = 0; i < rows.size(); ++i) {
            rows[i] = makeShared<T>();
            columns.apply(i, rows[i].get());
        }
        return rows;
    }

    // The only row; none for no row, and for several.
    template <class T>
    static Shared<T> GetSyncDataSingle(std::string_view text) {
        const JsonTable table = JsonTable::over(text);
        return table.size() == 1 ? GetUpdateData<T>(table)[0] : Shared<T>();
    }
    template <class T, class Key>
    static Shared<T> GetSyncDataSingle(Key key, const MsgPackMessage& answer) {
        const Value text = answer.get(key);
        return text ? GetSyncDataSingle<T>(text.get<std::string>()) : Shared<T>();
    }

    // All rows. An answer without the key gives none.
    template <class T>
    static std::vector<Shared<T>> GetSyncDataMulti(std::string_view text) {
        return GetUpdateData<T>(JsonTable::over(text));
    }
    template <class T, class Key>
    static std::optional<std::vector<Shared<T>>> GetSyncDataMulti(Key key, const MsgPackMessage& answer) {
        const Value text = answer.get(key);
        if (!text) return std::nullopt;
        return GetSyncDataMulti<T>(text.get<std::string>());
    }
};

}  // namespace tarnhold
