#pragma once

#include <string>
#include <string_view>

#include "core/base/OrderedMap.h"

namespace tarnhold {

// What the next POST of the download manager sends: its "headers" are the fields of the form.
class WWWRequest {
public:
    using Fields = OrderedMap<std::string, std::string>;

    // A KeyError when the key is there already.
    void AddHeaderData(const std::string& headerKey, std::string headerValue) {
        m_headers.add(headerKey, std::move(headerValue));
    }
    const Fields& Headers() const { return m_headers; }
    // The kind of map; what it holds may be secret.
    std::string GetStringHeaders() const { return "OrderedMap<string, string>"; }
    void ClearHeaders() { m_headers.clear(); }

    // "a=1&b=x", unescaped. The download manager clears it with the fields, but never sends it.
    void AddPostData(std::string_view name, std::string_view value) {
        m_postData.append(m_postData.empty() ? "" : "&").append(name).append("=").append(value);
    }
    void AddPostData(std::string_view name, int value) { AddPostData(name, std::to_string(value)); }
    const std::string& PostData() const { return m_postData; }
    void ClearPostData() { m_postData.clear(); }

private:
    std::string m_postData;
    Fields m_headers;
};

}  // namespace tarnhold
