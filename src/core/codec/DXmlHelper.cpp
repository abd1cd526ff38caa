/*
 * Turns records into XML and back through pugixml, led by the field list of ClassInfo instead of
 * code for each class. Saving builds the document in memory and then writes it out in one go.
 * Loading parses the whole file first, then asks add for a record per element found and fills it
 * in place.
 */
#include "core/codec/DXmlHelper.h"

#include <charconv>
#include <pugixml.hpp>

#include "core/codec/CsvSerializer.h"
#include "core/text/LowerCase.h"
#include "core/text/WhiteSpace.h"

namespace tarnhold::DXmlHelper {
namespace {

void SetValue(const ClassInfo& type, const void* value, pugi::xml_node item) {
    type.each(const_cast<void*>(value), [&](const Field& field, void* at) {
        item.append_child(std::string(field.name).c_str()).text() = fieldText(*field.type, at).c_str();
    });
}

template <class Number>
void readNumber(std::string_view text, void* to) {
    // from_chars takes a minus sign but no plus, so "+5" has to become "5" first.
    if (text.starts_with('+')) text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The text must be used up to its end: "12a", an empty text or a number out of range leaves
    // the target as it was.
    if (error == std::errc() && end == text.data() + text.size()) *static_cast<Number*>(to) = number;
}

void readField(FieldKind kind, std::string_view text, void* to) {
    // Text is taken as it stands, while the other kinds are trimmed before they are parsed.
    if (kind == FieldKind::text) *static_cast<std::string*>(to) = text;
    if (kind == FieldKind::int32) readNumber<std::int32_t>(trimmed(text), to);
    if (kind == FieldKind::int64) readNumber<std::int64_t>(trimmed(text), to);
    if (kind != FieldKind::boolean) return;
    if (const std::string word = lowerCase(trimmed(text)); word == "true" || word == "false")
        *static_cast<bool*>(to) = word == "true";
}

}  // namespace

bool save(const ClassInfo& type, const std::vector<const void*>& records, const std::string& path) {
    pugi::xml_document doc;
    pugi::xml_node declaration = doc.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "UTF-8";
    pugi::xml_node root = doc.append_child(std::string(type.name).c_str());
    for (const void* record : records) SetValue(type, record, root.append_child("Values"));
    return doc.save_file(path.c_str(), "  ", pugi::format_indent | pugi::format_write_bom, pugi::encoding_utf8);
}

bool load(const ClassInfo& type, const std::string& path, const std::function<void*()>& add) {
    pugi::xml_document doc;
    // Without parse_ws_pcdata_single a text of nothing but spaces would be dropped and come back
    // empty.
    const pugi::xml_parse_result parsed =
        doc.load_file(path.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (parsed.status == pugi::status_file_not_found) return false;
    if (!parsed) throw FormatError(path + ": " + parsed.description());
    // The search goes through all depths, so the name of the root isn't checked.
    for (const pugi::xpath_node& item : doc.select_nodes("//Values"))
        type.each(add(), [&](const Field& field, void* at) {
            if (const pugi::xml_node element = item.node().child(std::string(field.name).c_str()))
                readField(field.type->kind, element.text().get(), at);
        });
    return true;
}

}  // namespace tarnhold::DXmlHelper
