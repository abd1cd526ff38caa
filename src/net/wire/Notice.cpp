/*
 * Decodes notices from a MsgPack map of languages, each holding a map of texts, and writes the
 * same layout back. Notice keeps the raw payload and decodes it on demand in payload_data;
 * current_content then picks the language to show.
 */
#include "net/wire/Notice.h"

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

std::string nextText(MsgPackReader& reader) {
    std::string text;
    reader.ReadString(text);
    return text;
}

}  // namespace

Shared<NoticeContent> NoticeContent::Create(MsgPackReader& reader) {
    auto content = makeShared<NoticeContent>();
    content->Unpack(reader);
    return content;
}

void NoticeContent::Unpack(MsgPackReader& reader) {
    data_map.clear();
    for (auto left = reader.CheckMapHeader(); left > 0; --left) {
        // The key is read in a statement of its own: the order in which function arguments are
        // evaluated is unspecified, and the two reads must follow the stream.
        const std::string key = nextText(reader);
        data_map.set(key, nextText(reader));
    }
}

Shared<NoticePayload> NoticePayload::Create(MsgPackReader& reader) {
    auto payload = makeShared<NoticePayload>();
    payload->Unpack(reader);
    return payload;
}

void NoticePayload::Unpack(MsgPackReader& reader) {
    content_map.clear();
    for (auto left = reader.CheckMapHeader(); left > 0; --left) {
        const std::string language = nextText(reader);
        content_map.set(language, NoticeContent::Create(reader));
    }
}

void NoticePayload::Pack(MsgPackWriter& writer) const {
    writer.WriteMapHeader(content_map.size());
    for (const auto& [language, content] : content_map) {
        writer.Write(language);
        writer.WriteMapHeader(content->data_map.size());
        for (const auto& [key, text] : content->data_map) {
            writer.Write(key);
            writer.Write(text);
        }
    }
}

Shared<NoticeContent> NoticePayload::current_content() const {
    return content_map.get(std::string(StringManager::cur_language_postfix()), content_map.get("en"));
}

const Shared<NoticePayload>& Notice::payload_data() const {
    MsgPackReader reader(payload.data);
    // The cache is assigned only after a complete decode. An exception leaves it empty, so the
    // next call tries again.
    if (!_payload_data && !payload.data.empty())
        guarded("notice", [&] { _payload_data = NoticePayload::Create(reader); });
    return _payload_data;
}

}  // namespace tarnhold
