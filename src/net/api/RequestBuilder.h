#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <utility>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// Hears of the answer to a request, also of a failed one: ask failed() first.
using AnswerCallback = std::function<void(const MsgPackMessage& answer)>;

// A request whose arguments travel as they are. "int slot_id, int seq" names them.
struct RequestDescription {
    int message_id;
    std::string_view arguments;
    bool check_timeout;

    void send(std::initializer_list<Value> values, AnswerCallback callback) const;
};

template <class Signature>
struct RequestBuilder;

template <class... Arguments>
struct RequestBuilder<void(Arguments...)> : RequestDescription {
    void operator()(Arguments... arguments, AnswerCallback callback) const {
        send({valueOf(std::move(arguments))...}, std::move(callback));
    }

private:
    template <class T>
    static Value valueOf(T argument) {
        if constexpr (std::is_constructible_v<Value, T>)
            return Value(std::move(argument));
        else
            return Value::of(std::move(argument));
    }
};

}  // namespace tarnhold
