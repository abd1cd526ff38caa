#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"

namespace tarnhold {

struct InvalidCsvFormatException : Error {
    using Error::Error;
};

// A number, boolean, date or text as a cell holds it; empty for all else.
std::string fieldText(const FieldType& type, const void* value);

// What the serializers of all row types share.
class CsvFormat {
public:
    std::string Separator = ";";
    bool UseLineNumbers = true;
    std::string RowNumberColumnTitle = "RowNumber";
    bool UseTextQualifier = false;  // double quotes around each cell
    bool UseEofLiteral = false;
    bool IgnoreEmptyLines = true;
    // These stand for separators and line ends inside of a cell.
    std::string Replacement = "\u0255";
    std::string NewlineReplacement = "\u0254";

    std::string GetHeader() const;

protected:
    CsvFormat(const ClassInfo& type, bool ignoreReferenceTypesExceptString);

    std::string write(std::size_t count, const std::function<const void*(std::size_t)>& record) const;
    // add makes a new record and answers its place.
    void read(std::string_view text, const std::function<void*()>& add) const;
    void readPacked(std::string_view text, const std::function<void*()>& add) const;

private:
    struct Property {
        const Field* field;
        std::ptrdiff_t offset;  // in the record
    };

    std::string cellOf(const void* record, const Property& property) const;
    void readCell(void* record, std::string_view title, std::string_view cell) const;

    std::vector<Property> _properties;
};

// Writes and reads records as text with a line each, under a line of column names.
template <class T>
class CsvSerializer : public CsvFormat {
public:
    // With true, only numbers, dates and texts are columns.
    explicit CsvSerializer(bool ignoreReferenceTypesExceptString)
        : CsvFormat(T::classInfo(), ignoreReferenceTypesExceptString) {}

    std::string Serialize(const std::vector<T>& data) const {
        return write(data.size(), [&](std::size_t i) { return &data[i]; });
    }
    std::vector<T> Deserialize(std::string_view text) const {
        std::vector<T> data;
        read(text, [&] { return &data.emplace_back(); });
        return data;
    }
    // "##" ends a line, so that a whole table travels as one.
    std::vector<T> DeserializeStream(std::string text) const {
        for (std::size_t at = 0; (at = text.find("##", at)) != std::string::npos;) text.replace(at, 2, "\n");
        return Deserialize(text);
    }
    // Column titles, the texts that occur, then records of hexadecimal places among these texts.
    std::vector<T> DeserializeHash(std::string_view text) const {
        std::vector<T> data;
        readPacked(text, [&] { return &data.emplace_back(); });
        return data;
    }
};

}  // namespace tarnhold
