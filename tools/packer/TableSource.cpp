/*
 * Compiles the JSON sources of the design tables into compact JSON with one list of column names
 * and one list of cells per row. A Source does this for one table in its constructor: it reads the
 * files, expands the rows, translates them, then picks the columns and checks each cell.
 * TableSource builds all sources first, sorts them and marks the offered languages; then it
 * collects the keys of every table and checks the references between them. Mistakes end in a
 * SourceError that names the file and, where it can, the row.
 */
#include "packer/TableSource.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <span>
#include <sstream>

#include "core/base/Hash.h"
#include "core/codec/JsonObject.h"
#include "core/constants/ShopConst.h"
#include "core/text/Format.h"
#include "core/time/DateTime.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::packer {
namespace {

using Json = nlohmann::ordered_json;
namespace fs = std::filesystem;

struct Column {
    const Field* field = nullptr;
    std::string refers;  // the table whose keys it holds
};

// Values beyond these would hang or end a match.
struct Limit {
    std::string_view table, column;  // an empty table is any
    double least, most;
};
constexpr int last_cell = 99;
// Both ends are allowed: a begin_x of 99 passes and 100 fails.
constexpr Limit limits[] = {
    {"RefMatchBush", "begin_x", 0, last_cell},   {"RefMatchBush", "begin_y", 0, last_cell},
    {"RefMatchBush", "end_x", 0, last_cell},     {"RefMatchBush", "end_y", 0, last_cell},
    {"RefSingleModeWave", "card_count", 0, 100}, {"RefSingleModeWave", "spawn_index", 0, 99},
    {"RefCoopPvEWave", "wave_time", 0.1, 3600},  {"", "domination_type", 0, 8},
};

// The settings that name a mode's map.
constexpr std::string_view map_settings[] = {"challenge.mode.map.ref.id", "coop.pve.ingame.map.id",
                                             "chellenge.battle.map", "tutorial.battle1.map", "tutorial.battle2.map"};

// Written with its "#" as in the sources. translate compares it with the id as written, offer with
// the hash of what follows the "#".
constexpr std::string_view offered_languages = "#CHECK_LANGUAGE_SUPPORT_NEW";

// One source file on its way to a table.
class Source {
public:
    // The order of the steps matters. The members are checked before further files add rows, and
    // the translations come before chooseColumns, so that a language column filled from a
    // dictionary alone still becomes a column. The class must be known first, since its fields
    // tell which columns are allowed.
    Source(const fs::path& path, const RefClass* row_class, std::span<Dictionary> dictionaries = {})
        : _path(path), _class(row_class) {
        if (!_class) fail("no table has this name");
        // A class's own fields go before those of its base, and the table's columns keep this
        // order.
        for (const ClassInfo* info = &_class->info; info; info = info->base)
            for (const Field& field : info->own)
                if (field.use & fields::columns) _fields.push_back(&field);
        try {
            _file = read(path);
            checkMembers();
            takeFurtherFiles();
            makeRows();
            for (Dictionary& dictionary : dictionaries) translate(dictionary);
        } catch (const FormatError& error) {
            fail(error.what());
        } catch (const Json::exception& error) {
            fail(error.what());
        }
        chooseColumns();
        makeCells();
        checkLimits();
    }

    const RefClass& row_class() const { return *_class; }
    std::string name() const { return std::string(_class->info.name); }

    // Gives {"c":["id","value"],"r":[[1,2],[3,4]]}, for example. Both inner lists start with a
    // text, which makes the library build an object and not an array.
    std::string json() const {
        Json names = Json::array();
        for (const Column& column : _columns) names.push_back(column.field->name);
        return Json{{"c", names}, {"r", _cells}}.dump();
    }

    // The game lets players choose a language when this row says so.
    void offer(const std::string& language) {
        // The id cells hold hashes by now, so the name is hashed for the comparison. A table
        // without a column for the language stays as it is.
        const std::size_t id = columnOf("id"), column = columnOf(language);
        for (Json& cells : _cells)
            if (column < _columns.size() && cells[id] == hash31(offered_languages.substr(1))) cells[column] = "YES";
    }

    // Decodes the table as the game does and looks at its keys.
    void checkKeys(std::map<std::string, std::set<int>>& keys) const {
        const std::shared_ptr<RefTable> table = RefDataFile::loadTable(*_class, json());
        // Makes the entry even for a table without rows, so that checkReference can tell an empty
        // table from one without a source.
        std::set<int>& own = keys[name()];
        for (std::size_t i = 0; i < table->records(); ++i)
            if (!own.insert(table->key(i)).second)
                failRow(i, "another row has the same key " + std::to_string(table->key(i)));
    }

    // Needs the keys of all tables, so checkKeys must have run on every source before.
    void checkReferences(const std::map<std::string, std::set<int>>& keys) const {
        for (std::size_t c = 0; c < _columns.size(); ++c) {
            if (!_columns[c].refers.empty())
                for (std::size_t i = 0; i < _cells.size(); ++i) checkReference(i, c, _columns[c].refers, keys);
            // For a reward the type in the same row decides which table the id belongs to, so the
            // table is chosen anew for each row.
            if (const std::size_t reward = rewardOf(_columns[c].field->name); reward < _columns.size())
                for (std::size_t i = 0; i < _cells.size(); ++i)
                    if (const std::string table = tableOfReward(_cells[i][c].get<int>()); !table.empty())
                        checkReference(i, reward, table, keys);
        }
        checkMapSettings(keys);
    }

private:
    // Gives _columns.size() for a column that isn't there; callers compare with that before they
    // use the place as an index.
    std::size_t columnOf(std::string_view name) const {
        return std::ranges::find(_columns, name, [](const Column& c) { return c.field->name; }) - _columns.begin();
    }

    void checkLimits() const {
        for (const Limit& limit : limits) {
            const std::size_t column = columnOf(limit.column);
            if (column == _columns.size() || (!limit.table.empty() && limit.table != name())) continue;
            for (std::size_t i = 0; i < _cells.size(); ++i)
                if (const double value = _cells[i][column]; value < limit.least || value > limit.most)
                    failRow(i, formatText("{0} must lie between {1} and {2}", limit.column, limit.least, limit.most));
        }
    }

    // Looks at any table that has both an "id" and a "value" column; rows with other ids are
    // passed over.
    void checkMapSettings(const std::map<std::string, std::set<int>>& keys) const {
        const std::size_t id = columnOf("id"), value = columnOf("value");
        if (id == _columns.size() || value == _columns.size()) return;
        for (std::size_t i = 0; i < _cells.size(); ++i)
            for (const std::string_view setting : map_settings) {
                if (_cells[i][id] != hash31(setting)) continue;
                // Zero needs its own check, since checkReference lets it pass as a reference to
                // nothing.
                if (_cells[i][value] == 0) failRow(i, "names no map");
                checkReference(i, value, "RefMatchMap", keys);
            }
    }

    // A key of 0 refers to no row and is accepted. The table itself must have a source even then,
    // because it is looked up first.
    void checkReference(std::size_t row, std::size_t column, const std::string& table,
                        const std::map<std::string, std::set<int>>& keys) const {
        const auto known = keys.find(table);
        if (known == keys.end()) fail("refers to the table " + table + ", which has no source");
        const int key = _cells[row][column].get<int>();
        if (key != 0 && !known->second.contains(key))
            failRow(row, std::string(_columns[column].field->name) + " names the row " + std::to_string(key) + " of " +
                             table + ", which isn't there");
    }

    // The column that tells which one of a reward's type it is: reward_ref_id_0 for reward_type_0.
    std::size_t rewardOf(std::string_view type_column) const {
        // What stands before and after "reward_type" is kept: "reward_type_0" looks for
        // "reward_ref_id_0" or "reward_id_0". If there is neither, the result is _columns.size()
        // and the types go unchecked.
        static constexpr std::string_view type = "reward_type";
        const std::size_t at = type_column.find(type);
        if (at == type_column.npos) return _columns.size();
        const auto is_id = [&](const Column& column) {
            return column.field->name == std::string(type_column).replace(at, type.size(), "reward_ref_id") ||
                   column.field->name == std::string(type_column).replace(at, type.size(), "reward_id");
        };
        return std::ranges::find_if(_columns, is_id) - _columns.begin();
    }
    // Types that aren't listed give an empty name, and checkReferences then skips their ids.
    static std::string tableOfReward(int type) {
        using namespace GameConst::RewardType;
        switch (type) {
            case card:
            case card_piece:
                return "RefActor";
            case unpack_card_pack:
                return "RefCardPack";
            case card_ticket:
                return "RefCardTicket";
            case item:
                return "RefItem";
            case skin:
                return "RefSkin";
            case emoticon:
                return "RefEmoticon";
            case rune_box:
                return "RefRuneBox";
            default:
                return {};
        }
    }

    // Becomes the largest std::size_t, which no place in a file reaches. failWritten must test for
    // it before it looks up the row.
    static constexpr std::size_t of_base = -1;
    struct Row {
        // Rows grown from one written row share this place, so an error in any of them shows the
        // row as written.
        std::size_t written;  // its place in the file
        Json columns;
    };

    static Json read(const fs::path& path) {
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        readCommentedJson(text.str());  // refuses a member that is written twice; the next line doesn't
        return Json::parse(text.str(), nullptr, true, true);
    }

    // The rows of the files in the folder that is named like the table, in the order of their names.
    void takeFurtherFiles() {
        // The table's own file starts at row 0, and each further one at the number of rows so far.
        // This keeps _files sorted by first_row, as the binary search in fileOf needs.
        _files.push_back({_path.filename().string(), 0, _file.value("columns", Json::array())});
        const fs::path folder = fs::path(_path).replace_extension();
        if (!fs::is_directory(folder)) return;
        // The set sorts the paths, since a directory is listed in no fixed order.
        for (const fs::path& path : std::set<fs::path>(fs::directory_iterator(folder), {})) {
            const std::string name = (folder.filename() / path.filename()).string();
            try {
                Json further = read(path);
                // first_row must be taken before the rows are added. From a further file only
                // "columns" and "rows" are used; defaults, kinds and the like come from the
                // table's own file.
                _files.push_back({name, _file["rows"].size(), further.value("columns", Json::array())});
                for (Json& row : further.at("rows")) _file["rows"].push_back(std::move(row));
            } catch (const std::exception& error) {
                throw SourceError(name + ": " + error.what());
            }
        }
    }

    struct File {
        std::string name;
        std::size_t first_row;
        Json columns;
    };
    // With files that start at 0, 40 and 55, row 41 finds 55 as the first start beyond it and
    // steps back to 40. A file without rows shares its start with the next one, and the step back
    // lands on the later of the two.
    const File& fileOf(std::size_t written) const {
        return *std::prev(std::ranges::upper_bound(_files, written, {}, &File::first_row));
    }

    // Refuses misspelt members, which would otherwise be ignored, since the other methods read
    // absent members as empty.
    void checkMembers() const {
        static const std::set<std::string> known{"base",     "refers", "defaults", "kinds", "patterns",
                                                 "numbered", "growth", "columns",  "rows"};
        if (!_file.is_object() || !_file.contains("rows") || !_file["rows"].is_array()) fail("has no list \"rows\"");
        for (const auto& [member, value] : _file.items())
            if (!known.contains(member)) fail("unknown member \"" + member + "\"");
        const Json refers = _file.value("refers", Json::object());
        const Json growth = _file.value("growth", Json::object());
        const Json factors = growth.value("factor", Json::object());
        for (const auto& [column, table] : refers.items())
            if (const Field* field = fieldOf(column); !field || field->type->kind != FieldKind::int32)
                fail("\"refers\" names " + column + ", which is no column of keys");
        for (const auto& [member, value] : growth.items())
            if (member != "column" && member != "from" && member != "to" && member != "factor")
                fail("unknown member \"" + member + "\" of \"growth\"");
        for (const auto& [column, factor] : factors.items())
            if (!fieldOf(column)) fail("unknown column " + column + " grows");
    }

    // The field that a column is bound to, or null.
    const Field* fieldOf(std::string_view column) const {
        const auto found = std::ranges::find(_fields, column, &Field::name);
        return found == _fields.end() ? nullptr : *found;
    }

    // Every row as an object with its defaults, grown rows one by one.
    void makeRows() {
        // The base goes first: its rows stand before the table's own, and makeRow needs the
        // defaults, kinds, patterns and growth that it may hand down.
        if (_file.contains("base")) takeBase(_file["base"].get<std::string>());
        for (std::size_t i = 0; i < _file["rows"].size(); ++i) {
            try {
                makeRow(i);
            } catch (const Json::exception& error) {
                failWritten(i, error.what());
            }
        }
        // Counts from 1 over all finished rows, with those of the base and the grown ones: after
        // three base rows the first own row gets 4. A number that a row already has stays.
        if (const std::string number = _file.value("numbered", std::string()); !number.empty())
            for (std::size_t i = 0; i < _rows.size(); ++i)
                if (!_rows[i].columns.contains(number)) _rows[i].columns[number] = i + 1;
    }

    // Builds the row in layers, where the later one wins: defaults, then its kind, then its own
    // cells. A cell is replaced whole, so lists aren't merged. Patterns are filled before the row
    // grows and can't use a growth column that grow has yet to set.
    void makeRow(std::size_t written) {
        Json columns = _file.value("defaults", Json::object());
        const Json& row = _file["rows"][written];
        const Json own = row.is_object() ? row : named(written);
        if (own.contains("kind")) addKind(written, own["kind"], columns);
        columns.update(own);
        // "kind" is no column of the table, and chooseColumns would refuse it.
        columns.erase("kind");
        fillPatterns(written, columns);
        grow({written, std::move(columns)});
    }

    // The rows of another table, as far as this one has their columns.
    void takeBase(const std::string& name) {
        const fs::path path = _path.parent_path() / (name + ".json");
        if (!fs::exists(path)) fail("its base " + name + " has no source");
        // The base is built as a full Source, with its further files and its own checks, but
        // without dictionaries: its rows are translated later as rows of this table.
        const Source base(path, RefDataManager::findClass(name));
        // These rows already have their defaults, kinds and growth applied; columns that this
        // table's class lacks are dropped.
        for (const Row& row : base._rows) {
            Row& taken = _rows.emplace_back(Row{of_base, Json::object()});
            for (const auto& [column, cell] : row.columns.items())
                if (fieldOf(column)) taken.columns[column] = cell;
        }
        // Each of these is taken whole or not at all: a table with "kinds" of its own sees none of
        // its base's.
        for (const char* shared : {"defaults", "kinds", "patterns", "growth"})
            if (!_file.contains(shared) && base._file.contains(shared)) _file[shared] = base._file[shared];
    }

    // What rows of a kind have; a kind may build on another.
    void addKind(std::size_t written, const Json& name, Json& columns) const {
        const Json kinds = _file.value("kinds", Json::object());
        if (!name.is_string() || !kinds.contains(name)) failWritten(written, "unknown kind " + name.dump());
        const Json& kind = kinds[name.get<std::string>()];
        // The kind it builds on is added first, so that this kind's cells replace those below it.
        if (kind.contains("kind")) addKind(written, kind["kind"], columns);
        columns.update(kind);
    }

    // Texts that follow from the row's other texts: "icon_{name}".
    void fillPatterns(std::size_t written, Json& columns) const {
        const Json patterns = _file.value("patterns", Json::object());
        for (const auto& [column, pattern] : patterns.items()) {
            // A cell that is already there, even from the defaults, goes before the pattern.
            if (columns.contains(column)) continue;
            std::string text = pattern;
            const std::size_t begin = text.find('{'), end = text.find('}');
            if (end != std::string::npos) {
                const std::string source = text.substr(begin + 1, end - begin - 1);
                if (!columns.contains(source)) failWritten(written, "has no " + source + " for its " + column);
                const Json& value = columns[source];
                text.replace(begin, end - begin + 1, value.is_string() ? value.get<std::string>() : value.dump());
            }
            columns[column] = text;
        }
    }

    // Fills the language's column next to each English text.
    void translate(Dictionary& dictionary) {
        if (!fieldOf("en") || !fieldOf(dictionary.language())) return;
        for (auto& [written, columns] : _rows) {
            const std::string english = columns.value("en", std::string());
            const Json& id = columns["id"];
            // Rows without English text need no translation, a translation written in the table
            // itself is kept, and the row that offers languages is left to offer.
            if (english.empty() || id == offered_languages || columns.contains(dictionary.language())) continue;
            // The name by which a dictionary entry can point at this row: a text id as it stands,
            // or "#1 100" for type 1 and id 100.
            const std::string name =
                id.is_string() ? id.get<std::string>() : "#" + columns.value("type", Json()).dump() + " " + id.dump();
            const std::string text = dictionary.translate(name, english);
            // Without a translation the cell stays unset, so that it comes out as an empty text if
            // the table has the column at all.
            if (!text.empty()) columns[dictionary.language()] = text;
        }
    }

    // A row written as a list of cells.
    Json named(std::size_t written) const {
        const Json& cells = _file["rows"][written];
        // The columns are those of the file the row came from, as each file may list its own in
        // another order.
        const Json& columns = fileOf(written).columns;
        if (!cells.is_array() || cells.size() != columns.size())
            failWritten(written, "needs " + std::to_string(columns.size()) + " cells");
        Json row = Json::object();
        for (std::size_t i = 0; i < cells.size(); ++i) row[columns[i].get<std::string>()] = cells[i];
        return row;
    }

    // A row that doesn't name its growth column becomes one for each of its values.
    void grow(Row row) {
        const Json growth = _file.value("growth", Json::object());
        const std::string column = growth.value("column", std::string());
        Json factors = growth.value("factor", Json::object());
        // Factors in the row replace those of the file column by column. "growth" is then removed,
        // since it is no column either.
        if (row.columns.contains("growth")) {
            // A factor given by the row must find its column; one given for the whole file is
            // skipped in rows that lack the column.
            for (const auto& [name, factor] : row.columns["growth"].items())
                if (!row.columns.contains(name)) failWritten(row.written, "has no " + name + " that could grow");
            factors.update(row.columns["growth"]);
            row.columns.erase("growth");
        }
        if (column.empty() || row.columns.contains(column)) {
            _rows.push_back(std::move(row));
            return;
        }
        const int from = growth.at("from"), to = growth.at("to");
        for (int value = from; value <= to; ++value) {
            Row grown = row;
            grown.columns[column] = value;
            // Each value is computed from the first one and not from the one before, so rounding
            // doesn't add up. With 100, a factor of 1.1 and from = 1, the value 3 gives 100 *
            // 1.1^2 = 121; at from the power is 0 and the number stays.
            for (const auto& [name, factor] : factors.items())
                if (grown.columns.contains(name))
                    grown.columns[name] = grownNumber(row.columns[name], std::pow(factor.get<double>(), value - from));
            _rows.push_back(std::move(grown));
        }
    }

    // Whole numbers stay whole, others keep two decimals.
    static Json grownNumber(const Json& start, double factor) {
        const double grown = start.get<double>() * factor;
        // Rounds halves away from zero. The result is still a double such as 121.0, which cellOf
        // turns into an integer for the 32-bit columns.
        if (start.is_number_integer()) return std::round(grown);
        return std::round(grown * 100) / 100;
    }

    // The columns that any row has, in the order of the row class.
    void chooseColumns() {
        // Remembers for each column the first row that has it, which is the row an unknown column
        // is reported with. Columns that match a field are erased below, so what is left belongs
        // to no field.
        std::map<std::string, std::size_t, std::less<>> used;
        for (std::size_t i = 0; i < _rows.size(); ++i)
            for (const auto& [column, cell] : _rows[i].columns.items()) used.emplace(column, i);
        const Json refers = _file.value("refers", Json::object());
        for (const Field* field : _fields)
            if (used.erase(std::string(field->name)))
                _columns.push_back({field, refers.value(std::string(field->name), std::string())});
        if (!used.empty()) failRow(used.begin()->second, "unknown column " + used.begin()->first);
    }

    // Gives each row one cell per column, in the same order. The checks rely on it: _cells[i]
    // belongs to _rows[i], and its cells have the places that columnOf returns.
    void makeCells() {
        for (std::size_t i = 0; i < _rows.size(); ++i) {
            Json cells = Json::array();
            for (const Column& column : _columns) {
                const std::string name(column.field->name);
                cells.push_back(_rows[i].columns.contains(name) ? cellOf(i, column, _rows[i].columns[name])
                                                                : emptyCell(*column.field->type));
            }
            _cells.push_back(std::move(cells));
        }
    }

    static Json emptyCell(const FieldType& type) {
        switch (type.kind) {
            case FieldKind::boolean:
                return false;
            case FieldKind::text:
                return "";
            case FieldKind::array:
                return Json::array();
            // A text, as cellOf also writes these numbers.
            case FieldKind::int64:
                return "0";
            default:
                return 0;
        }
    }

    Json cellOf(std::size_t row, const Column& column, const Json& written) const {
        // Ends in an exception through failRow, so the lines after a call can rely on the type
        // that was checked.
        const auto wrong = [&](const char* wanted) {
            failRow(row, "column " + std::string(column.field->name) + " wants " + wanted + ", not " + written.dump());
        };
        switch (column.field->type->kind) {
            case FieldKind::boolean:
                if (!written.is_boolean()) wrong("true or false");
                return written;
            case FieldKind::text:
                if (!written.is_string()) wrong("a text");
                return written;
            case FieldKind::float32:
            case FieldKind::float64:
            case FieldKind::int_float:
                if (!written.is_number()) wrong("a number");
                return written;
            case FieldKind::date:
                if (!written.is_string()) wrong("a date");
                return dateOf(written.get<std::string>(), wrong);
            case FieldKind::int64:
                if (!written.is_number_integer()) wrong("a whole number");
                return written.dump();
            case FieldKind::array:
                if (!written.is_array()) wrong("a list");
                return written;
            default:
                // "#NAME" stands for the hash of "NAME". Keys and references are hashed alike, so
                // a reference may name a row by its text.
                if (written.is_string() && written.get<std::string>().starts_with("#"))
                    return hash31(std::string_view(written.get_ref<const std::string&>()).substr(1));
                // 3.0 passes as a whole number and 3.5 doesn't. The return below turns 3.0 into
                // the integer 3.
                if (!written.is_number() || written.get<double>() != std::floor(written.get<double>()))
                    wrong("a whole number");
                if (const auto [least, most] = rangeOf(column.field->type->kind);
                    written.get<double>() < least || written.get<double>() > most)
                    wrong("a smaller number");
                return written.get<std::int64_t>();
        }
    }

    // What the column holds without loss.
    static std::pair<double, double> rangeOf(FieldKind kind) {
        // The other kinds that get here share the range of 32 bits, whose ends a double holds
        // exactly.
        if (kind == FieldKind::uint8) return {0, 255};
        return {std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()};
    }

    // Milliseconds since 1970.
    template <class Wrong>
    static std::int64_t dateOf(const std::string& text, const Wrong& wrong) {
        // The form with a time is tried first, then the day alone.
        std::optional<DateTime> date = DateTime::parse(text, "yyyy-MM-dd HH:mm");
        if (!date) date = DateTime::parse(text, "yyyy-MM-dd");
        if (!date) wrong("a date like 2026-12-24 18:00");
        // "1970-01-02 00:00" gives 86400000. The time counts as written, with no time zone
        // applied.
        return (*date - DateTime::of(1970, 1, 1)).ticks / TimeSpan::ticks_per_millisecond;
    }

    [[noreturn]] void fail(const std::string& reason) const {
        throw SourceError(_path.filename().string() + ": " + reason);
    }
    // Takes a place in _rows, whereas failWritten takes a place in the list of written rows. The
    // two differ as soon as rows have grown or come from a base.
    [[noreturn]] void failRow(std::size_t row, const std::string& reason) const {
        failWritten(_rows.at(row).written, reason);
    }
    [[noreturn]] void failWritten(std::size_t written, const std::string& reason) const {
        if (written == of_base) fail("a row of its base: " + reason);
        const File& file = fileOf(written);
        // The row number counts from 1 within its own file: place 41 in a file that starts at 40
        // is row 2. The dump escapes all but ASCII, so the cut after 60 bytes can't split a
        // character.
        throw SourceError(file.name + ": row " + std::to_string(written - file.first_row + 1) + ", " +
                          _file["rows"][written].dump(-1, ' ', true).substr(0, 60) + ": " + reason);
    }

    fs::path _path;
    const RefClass* _class;
    std::vector<const Field*> _fields;  // of the row class, as far as they have columns
    // Also holds the rows of the further files and what the base handed down. It is kept after the
    // rows are made because error messages quote from it.
    Json _file;
    std::vector<File> _files;
    std::vector<Row> _rows;
    std::vector<Column> _columns;
    std::vector<Json> _cells;
};

}  // namespace

// For the folder "data/tables" the dictionaries come from "data/texts" and the early texts from
// "data/system_ui_string.json". The dictionaries are shared by all sources, so their notes of used
// and lacking entries cover every table.
TableSource::TableSource(const std::string& folder)
    : _dictionaries(Dictionary::allIn(fs::path(folder).parent_path() / "texts")) {
    std::vector<Source> sources;
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().extension() == ".json")
            sources.emplace_back(file.path(), RefDataManager::findClass(file.path().stem().string()), _dictionaries);

    // The directory is listed in no fixed order, so the tables are put in the order of the
    // registered classes; a class that isn't among them goes to the end.
    const auto& order = RefDataManager::getRefDataTypes();
    const auto place = [&](const Source& s) {
        return std::find(order.begin(), order.end(), &s.row_class()) - order.begin();
    };
    std::sort(sources.begin(), sources.end(), [&](const Source& a, const Source& b) { return place(a) < place(b); });

    const fs::path early = fs::path(folder).parent_path() / "system_ui_string.json";
    if (fs::exists(early)) _early_texts = Source(early, RefDataManager::findClass("RefUIString"), _dictionaries).json();
    // A language is offered only if no text lacks a translation. That is known once all sources,
    // the early texts included, have been built, and the cells must be set before json is called
    // below.
    for (const Dictionary& dictionary : _dictionaries)
        for (Source& source : sources)
            if (dictionary.lacking().empty() && source.name() == "RefUIString") source.offer(dictionary.language());

    // Two passes, since a table may refer to one that comes later.
    std::map<std::string, std::set<int>> keys;
    for (const Source& source : sources) source.checkKeys(keys);
    for (const Source& source : sources) {
        source.checkReferences(keys);
        std::string json = source.json();
        // The revision follows from the finished text, so any changed cell or column enters into
        // it. The mask keeps it from being negative.
        const int revision = hash31(json) & 0x7fffffff;
        _tables.push_back({source.name(), std::move(json), revision});
    }
}

const PackedTable& TableSource::table(std::string_view name) const {
    for (const PackedTable& table : _tables)
        if (table.name == name) return table;
    throw KeyError("no source for the table " + std::string(name));
}

}  // namespace tarnhold::packer
