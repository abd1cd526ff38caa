#pragma once

#include <string_view>

#include "core/base/Log.h"
#include "userdata/sync/UserDataBase.h"

// The table under a key of an answer. One that doesn't decode is logged and has no rows: who waits for the answer must
// hear of it all the same.

namespace tarnhold {

template <class T>
RowList<T> rowsOfAnswer(const MsgPackMessage& answer, std::string_view key) {
    RowList<T> rows;
    guarded(key, [&] { rows = ClientSyncData::GetSyncDataMulti<T>(key, answer).value_or(RowList<T>()); });
    return rows;
}

// Returns none unless there is exactly one.
template <class T>
Shared<T> rowOfAnswer(const MsgPackMessage& answer, std::string_view key) {
    const RowList<T> rows = rowsOfAnswer<T>(answer, key);
    return rows.size() == 1 ? rows.front() : nullptr;
}

}  // namespace tarnhold
