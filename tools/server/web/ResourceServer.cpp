/*
 * Answers a client's enciphered question with the prepared result, enciphered under the same key.
 * The MSG field is decoded from base64, decrypted, parsed and then checked by faultOf. A fault
 * goes to the complaints in words, while the client gets a bare 400.
 */
#include "server/web/ResourceServer.h"

#include <algorithm>

#include "core/util/Util.h"
#include "net/config/CEncryptor.h"

namespace tarnhold::server {
namespace {

// Both bounds are included; a missing member or one that holds no 64-bit integer fails.
bool isWhole(const JsonValue* value, std::int64_t lowest, std::int64_t highest) {
    const auto* number = value ? std::get_if<std::int64_t>(&value->content) : nullptr;
    return number && *number >= lowest && *number <= highest;
}

// Empty when the question is as it has to be.
std::string faultOf(const JsonObject& question) {
    // This has to come first, as the map is dereferenced right below.
    if (!question) return "the question is no JSON object";
    const auto& members = *question.getMap();
    const JsonValue* region = members.find("FastRegion");
    if (!isWhole(members.find("ForcedServerGroupType"), 0, 4)) return "ForcedServerGroupType";
    if (!isWhole(members.find("ResourceVersion"), 0, INT32_MAX)) return "ResourceVersion";
    if (!isWhole(members.find("StoreType"), 1, 2)) return "StoreType";
    if (question.getString("BuildVersionString").empty()) return "BuildVersionString";
    // The member must be there, but content in the variant's first alternative passes without a
    // text.
    if (!region || (region->content.index() != 0 && question.getString("FastRegion").empty())) return "FastRegion";
    // The five members above are known to be present here, so a sixth can only be an unknown one.
    return members.size() == 5 ? "" : "there are members that nobody knows";
}

}  // namespace

ResourceServer::ResourceServer(asio::io_context& thread, Complaints& complaints, int port,
                               std::string_view handshake_key)
    : HttpRole(thread, port), _complaints(complaints), _key(CEncryptor::sharedKeyOf(handshake_key)) {}

HttpReply ResourceServer::answer(const HttpQuestion& question) {
    if (question.path != "/CheckClient.aspx") return {404, {}};
    // Stands when the field is missing; otherwise it is overwritten, and an empty text means that
    // all is well.
    std::string fault = "there is no MSG";
    if (const auto field = question.query.find("MSG"); field != question.query.end()) {
        // As a form it has lost its plus signs.
        std::string message = field->second;
        // Base64 has no spaces, so each one can only stand for a lost plus.
        std::ranges::replace(message, ' ', '+');
        try {
            fault = faultOf(JsonObject(CEncryptor::Decrypt(_key, Util::fromBase64(message))));
        } catch (const FormatError&) {
            // Only format errors are the client's fault here; other exceptions leave the method
            // and become an internal error.
            fault = "MSG can't be read";
        }
    }
    if (!fault.empty()) {
        _complaints.add(name(), fault);
        return {400, {}};
    }
    // Encoded anew for each question, so a change to result shows in the next answer.
    return {200, Util::toBase64(CEncryptor::Encrypt(_key, result.encode())), "text/plain"};
}

}  // namespace tarnhold::server
