#pragma once

#include <array>
#include <functional>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <utility>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// Hears of the answer to a request, also of a failed one: ask failed() first.
using AnswerCallback = std::function<void(const MsgPackMessage& answer)>;

// The names in "int slot_id, int seq". What has no name for each argument doesn't compile.
template <std::size_t count>
consteval std::array<std::string_view, count> argumentNames(std::string_view arguments) {
    std::array<std::string_view, count> names;
    for (std::string_view& name : names) {
        const std::string_view argument = arguments.substr(0, arguments.find(','));
        const std::size_t space = argument.rfind(' ');
        name = argument.substr(space + 1);
        if (space == std::string_view::npos || name.empty() ||
            name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != std::string_view::npos)
            throw std::invalid_argument("an argument without a name");
        arguments.remove_prefix(argument.size() < arguments.size() ? argument.size() + 1 : argument.size());
    }
    if (!arguments.empty()) throw std::invalid_argument("more names than arguments");
    return names;
}

void sendRequest(int message_id, std::span<const std::string_view> names, std::initializer_list<Value> values,
                 AnswerCallback callback);

// A request whose arguments travel as they are, each under its own name.
template <class Signature>
class RequestBuilder;

template <class... Arguments>
class RequestBuilder<void(Arguments...)> {
public:
    consteval RequestBuilder(int message_id, std::string_view arguments)
        : _message_id(message_id), _names(argumentNames<sizeof...(Arguments)>(arguments)) {}

    const auto& names() const { return _names; }

    void operator()(Arguments... arguments, AnswerCallback callback) const {
        sendRequest(_message_id, _names, {valueOf(std::move(arguments))...}, std::move(callback));
    }

private:
    template <class T>
    static Value valueOf(T argument) {
        if constexpr (std::is_constructible_v<Value, T>)
            return Value(std::move(argument));
        else
            return Value::of(std::move(argument));
    }

    int _message_id;
    std::array<std::string_view, sizeof...(Arguments)> _names;
};

}  // namespace tarnhold
