/*
 * Turns the script text on a template's root into components with filled fields. CheckScriptData
 * finds the data component, ApplyScriptData reads its text, and ParseScriptData adds the
 * components, fills each through a ScriptReader and then tells them that they are loaded. A value
 * of the wrong kind empties a component's field, while a malformed one ends the work with a
 * FormatError. Sounds, textures, animations and fonts that aren't attached are noted in the
 * caller's list; once loaded, ApplyLoadedAsset puts them in their place.
 */
#include "assets/script/AssetIOUtil.h"

#include <algorithm>
#include <cmath>

#include "core/text/Format.h"
#include "core/text/LowerCase.h"
#include "core/text/Pieces.h"
#include "engine/assets/Assets.h"
#include "engine/picture/Material.h"
#include "engine/scene/FieldValue.h"

namespace tarnhold::AssetIOUtil {
namespace {

using engine::AssetKind;
using Members = JsonValue::Map;

// A value of the wrong kind for its place. A component's own field is emptied by it; further in it is an error.
struct Misfit : FormatError {
    using FormatError::FormatError;
};

// None for a missing value as well as for one that isn't an object, so callers can pass the result
// of find() straight in and test once.
const Members* membersIn(const JsonValue* value) {
    const auto* held = value ? std::get_if<Shared<Members>>(&value->content) : nullptr;
    return held ? held->get() : nullptr;
}

const std::string& textIn(const JsonValue& value) {
    if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
    throw Misfit("this value of the script data is no text");
}

// What stands between an opening of so many letters and the closing bracket. A label before a ':' isn't read.
std::vector<float> numbersIn(std::string_view data, std::size_t opening, std::size_t count) {
    // Cuts off the opening and the last character: "RGBA(1, 0.5, 0, 1)" with an opening of 5
    // leaves "1, 0.5, 0, 1". The size test keeps the subtraction from wrapping around on a shorter
    // text.
    const auto pieces = piecesOf(data.size() > opening ? data.substr(opening, data.size() - opening - 1) : "", ',');
    std::vector<float> numbers;
    for (std::size_t i = 0; i < count; ++i) {
        // Without a ':' find() gives npos, and npos + 1 is 0, so the whole piece is read;
        // "width:64" is read from the "64" on.
        const auto number =
            i < pieces.size() ? decimalIn<float>(pieces[i].substr(pieces[i].find(':') + 1)) : std::nullopt;
        // Too few numbers end here too, while surplus ones are ignored. As this is no Misfit,
        // fits() lets it through and the whole work ends.
        if (!number) throw FormatError("these numbers can't be read: " + std::string(data));
        numbers.push_back(*number);
    }
    return numbers;
}

// Numbers, truths and texts stand in for each other. In the form that a scene file would have.
JsonValue converted(const FieldType& type, const JsonValue& value) {
    // Every source takes the way through text, so one set of rules serves them: true for a number
    // field becomes "1" and then 1.
    std::string text;
    if (const auto* truth = std::get_if<bool>(&value.content))
        text = type.kind == FieldKind::text ? numberText(*truth) : numberText(int{*truth});
    else if (const auto* whole = std::get_if<std::int64_t>(&value.content))
        text = numberText(*whole);
    else if (const auto* real = std::get_if<double>(&value.content))
        text = numberText(*real);
    else
        text = textIn(value);
    if (type.kind == FieldKind::text) return text;

    const std::string word = lowerCase(trimmed(text));
    // The words are taken in any case and with blanks around them. Otherwise the text must be a
    // number, of which 0 is false and the rest true.
    if (type.kind == FieldKind::boolean && (word == "true" || word == "false")) return word == "true";
    const auto number = decimalIn<double>(text);
    if (!number) throw Misfit(text + " is no number");
    if (type.kind == FieldKind::boolean) return *number != 0;
    JsonValue result = *number;
    // Relies on the whole-number kinds standing together in FieldKind, from int8 to uint64.
    const bool is_whole = type.kind >= FieldKind::int8 && type.kind <= FieldKind::uint64;
    // The text is read a second time as an integer, since a double can't hold every large one:
    // 9007199254740993 would turn into 9007199254740992. What isn't whole is rounded, so 2.6 gives
    // 3. The limit keeps llrint within 64 bits; larger numbers stay doubles.
    if (is_whole && std::abs(*number) < 9e18)
        result.content = decimalIn<std::int64_t>(text).value_or(std::llrint(*number));
    return result;
}

// The kinds that script data names.
AssetKind kindOfField(const FieldType& type) {
    static constexpr std::pair<std::string_view, AssetKind> kinds[]{
        {"Texture", AssetKind::texture}, {"AudioClip", AssetKind::audio},   {"AnimationClip", AssetKind::animation},
        {"Font", AssetKind::font},       {"Material", AssetKind::material}, {"ShaderAsset", AssetKind::shader}};
    for (const auto& [name, kind] : kinds)
        if (type.element->name == name) return kind;
    throw Misfit("script data can't name a " + std::string(type.element->name));
}

void putAsset(const FieldType& type, void* place, const Shared<engine::Asset>& asset) {
    // The place is untyped here, so the class found under the element's name has to do the
    // storing.
    const engine::AssetClass* kind = engine::findAssetClass(type.element->name);
    if (!kind) throw NotSupported("nothing is known of the assets " + std::string(type.element->name));
    kind->put(place, asset);
}

// Fills the fields of one component.
class ScriptReader {
public:
    // The roots and attached assets are held by reference, so a reader mustn't outlive the call
    // that made it.
    ScriptReader(PostList result, const Roots& roots, const Attached& attached, engine::Ref<engine::Component> owner)
        : _result(result), _roots(roots), _attached(attached), _owner(owner) {}

    void fill(const Members& data) {
        // Goes by the component's fields and not by the data: members that match no field are
        // ignored, and fields without a member keep what they have.
        for (const engine::ComponentType::Fields& part : _owner->type().fields) {
            for (const Field& field : part.own) {
                const JsonValue* value = data.find(std::string(field.name));
                if (!value) continue;
                void* const place = field.at(part.record(*_owner));
                const auto* text = std::get_if<std::string>(&value->content);
                // In a text field the word "null" stands for no text and isn't stored as a word.
                const bool is_none = field.type->kind == FieldKind::text && text && *text == "null";
                if (is_none || !fits(*field.type, place, *value, {place, field.type, field.name, 0}))
                    field.type->clear(place);
            }
        }
    }

private:
    // Where an asset goes that comes later.
    struct Variable {
        void* place;
        const FieldType* type;
        std::string_view name;
        int number;
    };

    bool fits(const FieldType& type, void* place, const JsonValue& value, const Variable& variable) {
        try {
            // The answer is dropped on purpose of the rule in fill(): false only says that nothing
            // was set, as with an asset that comes later, and such a field keeps its value. Only a
            // Misfit leads to clearing.
            Deserialize(type, place, value, variable);
            return true;
        } catch (const Misfit&) {
            return false;
        }
    }

    // Answers whether the place has got a value.
    bool Deserialize(const FieldType& type, void* place, const JsonValue& value, const Variable& variable) {
        if (std::holds_alternative<std::monostate>(value.content)) return false;
        switch (type.kind) {
            case FieldKind::list:
            case FieldKind::array:
                return readElements(type, place, value, variable);
            case FieldKind::shared:
                // The object is renewed only once the value is known to have members, so a value
                // of another kind leaves the old one in place.
                return membersIn(&value) && Deserialize(*type.element, type.renew(place), value, variable);
            case FieldKind::record:
                return readRecord(type, place, value);
            case FieldKind::other:
                return readOther(type, place, textOrNumber(type, value), variable);
            default:
                return readPlain(type, place, value);
        }
    }

    // Inside a list or record nothing is forgiven.
    bool readPart(const FieldType& type, void* place, const JsonValue* value, const Variable& variable) {
        try {
            // A missing member is no error, just unset. A Misfit must change its type here, or
            // fits() would catch it further out and clear the whole field instead of ending the
            // work.
            return value && Deserialize(type, place, *value, variable);
        } catch (const Misfit& misfit) {
            throw FormatError(misfit.what());
        }
    }

    // Members named "0", "1"...: an array is made anew, a list is added to.
    bool readElements(const FieldType& type, void* place, const JsonValue& value, const Variable& variable) {
        const Members* members = membersIn(&value);
        if (!members) return false;
        const bool is_list = type.kind == FieldKind::list;
        if (!is_list) type.clear(place);
        std::size_t count = is_list ? type.count(place) : 0;
        // All room at once: the records in it mustn't move once they are listed for a later asset.
        if (!type.fixed_size) type.resize(place, count + members->size());
        // Only a fixed size can fail this, as other lists were just given the room: four members
        // for an array of three are refused before any is written.
        if (count + members->size() > type.count(place)) throw FormatError("this list is too long");
        // Members are looked up by number, so the names must run from "0" without a gap.
        for (int i = 0; i < static_cast<int>(members->size()); ++i) {
            const bool set = readPart(*type.element, type.at(place, count), members->find(std::to_string(i)),
                                      {place, &type, variable.name, i + 1});
            // An unset element of a list gives its slot to the next, while an array keeps the
            // slot. A list of 2 that gets a value, a null and a value counts 3, 3, 4, and the
            // resize below drops the spare slot.
            if (set || !is_list) ++count;
        }
        if (is_list) type.resize(place, count);
        return true;
    }

    bool readRecord(const FieldType& type, void* record, const JsonValue& value) {
        const Members* members = membersIn(&value);
        if (!members) return false;
        // Unlike a component, a record is emptied first, so members that the data leaves out don't
        // keep older values.
        type.clear(record);
        type.record().each(record, [&](const Field& field, void* place) {
            readPart(*field.type, place, members->find(std::string(field.name)), {place, field.type, field.name, 0});
        });
        return true;
    }

    static std::string textOrNumber(const FieldType& type, const JsonValue& value) {
        // A whole number is accepted for an Enum alone; for the other types here textIn makes it a
        // Misfit.
        const auto* number = std::get_if<std::int64_t>(&value.content);
        return number && type.name == "Enum" ? std::to_string(*number) : textIn(value);
    }

    bool readOther(const FieldType& type, void* place, const std::string& text, const Variable& variable) {
        if (engine::isReference(type)) return readReference(type, place, text);
        if (type.name == "Asset") return readAsset(type, place, text, variable);
        if (type.name == "Enum") {
            JsonValue value = text;
            // Digits in a text count as the Enum's number, so "2" and 2 mean the same; other text
            // is passed on as it is.
            if (const auto number = decimalIn<std::int64_t>(text)) value.content = *number;
            engine::setFieldValue(type, place, value);
        } else if (type.name == "Color") {
            *static_cast<Color*>(place) = GetColor(text);
        } else if (type.name == "Float2") {
            *static_cast<Float2*>(place) = GetVector2(text);
        } else if (type.name == "Float3") {
            *static_cast<Float3*>(place) = GetVector3(text);
        } else if (type.name == "Float4") {
            *static_cast<Float4*>(place) = GetVector4(text);
        } else if (type.name == "Rect") {
            *static_cast<engine::Rect*>(place) = GetRect(text);
        } else {
            throw Misfit("script data can't set a " + std::string(type.name));
        }
        return true;
    }

    bool readReference(const FieldType& type, void* place, const std::string& path) {
        // The path counts from the same roots as a component's "pos". If it leads nowhere, or the
        // node lacks the wanted type, the field isn't touched.
        const engine::Ref<engine::Node> node = GetTargetObjectByPath(_roots, path);
        const engine::Object* const found = node ? engine::objectOn(*node, type.element->name) : nullptr;
        if (found) *static_cast<engine::Handle*>(place) = engine::Handle(*found);
        return found;
    }

    bool readAsset(const FieldType& type, void* place, const std::string& name, const Variable& variable) {
        const AssetKind kind = kindOfField(type);
        if (name.empty()) return false;
        // Attached assets come first, whatever their kind, so what came with the template is
        // neither looked up nor loaded again.
        if (const auto found = _attached.find(name); found != _attached.end()) {
            putAsset(type, place, found->second);
            return true;
        }
        // Materials aren't listed for later loading, so one that isn't attached counts as a
        // misfit.
        if (kind == AssetKind::material) throw Misfit("the material " + name + " isn't attached");
        if (kind == AssetKind::shader) {
            const auto shader = makeShared<engine::ShaderAsset>();
            shader->name = shader->shader = engine::Shader::find(name);
            if (!shader->name.empty()) putAsset(type, place, shader);
            return !shader->name.empty();
        }
        // Notes the address to be filled later. It points into the owner, which is why the owner
        // is noted with it.
        if (_result)
            _result->push_back(
                {kind, name, _owner, variable.place, variable.type, std::string(variable.name), variable.number});
        return false;
    }

    static bool readPlain(const FieldType& type, void* place, const JsonValue& value) {
        try {
            // A field of kind value takes the data unconverted. Errors from either call become a
            // Misfit below, so a bad plain value empties one field instead of ending the work.
            engine::setFieldValue(type, place, type.kind == FieldKind::value ? value : converted(type, value));
            return true;
        } catch (const FormatError& error) {
            throw Misfit(error.what());
        }
    }

    PostList _result;
    const Roots& _roots;
    const Attached& _attached;
    engine::Ref<engine::Component> _owner;
};

}  // namespace

bool CheckScriptData(PostList result_listDataToLoad, engine::Ref<engine::Node> root) {
    return root && ApplyScriptData(result_listDataToLoad, root->get<AssetBundleEtcData>());
}

bool CheckScriptData(PostList result_listDataToLoad, const Roots& roots) {
    for (const engine::Ref<engine::Node>& root : roots)
        if (root && root->get<AssetBundleEtcData>()) return CheckScriptData(result_listDataToLoad, root);
    return false;
}

bool ApplyScriptData(PostList result_listDataToLoad, engine::Ref<AssetBundleEtcData> data_script) {
    const JsonObject script = data_script ? JsonObject(data_script->ScriptData) : nullptr;
    if (!script) return false;
    Attached attached;
    // Of several attached assets with one name the first counts, since emplace doesn't replace.
    for (const Shared<engine::Asset>& asset : data_script->objAttached)
        if (asset) attached.emplace(asset->name, asset);
    const Roots roots = data_script->objLists;
    if (!roots.empty()) ParseScriptData(result_listDataToLoad, *script.getMap(), roots, attached);
    // Reached only if parsing didn't throw. Without roots the data component is removed as well,
    // but the answer is false, and CheckParsingScript then drops its copy.
    engine::destroy(engine::Ref<engine::Component>(data_script));
    return !roots.empty();
}

// All components are there before any field is set, so that they can refer to each other.
void ParseScriptData(PostList result_listDataToLoad, const JsonValue::Map& script_data, const Roots& roots,
                     const Attached& dic_attached) {
    std::vector<std::pair<engine::Ref<engine::Component>, const Members*>> added;
    for (const auto& [member, value] : script_data) {
        // What follows the '#' only keeps member names apart, and what precedes the last '.' is
        // cut off: "a.b.Door#2" looks for the type "Door". A name without either mark is used
        // whole.
        const std::string full_name = member.substr(0, member.find(SEPERATOR_SCRIPTDATA));
        const engine::ComponentType* type = engine::findType(full_name.substr(full_name.rfind('.') + 1));
        const Members* entry = membersIn(&value);
        // Entries with an unknown type or without both members are passed over, and the others are
        // still applied.
        if (!type || !type->make || !entry || !entry->contains("pos") || !entry->contains("data")) continue;
        if (const auto target = GetTargetObjectByPath(roots, textIn(entry->at("pos"))))
            added.emplace_back(target->add(*type), membersIn(entry->find("data")));
    }
    for (const auto& [component, data] : added)
        if (component && data) ScriptReader(result_listDataToLoad, roots, dic_attached, component).fill(*data);
    // Comes after all fields are filled, so a component that looks at another one here finds its
    // data in place.
    for (const auto& [component, data] : added)
        if (component) component->onLoaded();
}

bool IsPostLoadingType(AssetKind type) {
    // These are the kinds that readAsset can put on the list; it deals with materials and shaders
    // itself.
    return type == AssetKind::audio || type == AssetKind::texture || type == AssetKind::animation ||
           type == AssetKind::font;
}

void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const Shared<engine::Asset>& loaded_asset) {
    // The variable lies inside the owner, so it may be written only while the owner is there. A
    // load that gave nothing leaves the field as it is.
    if (!target.owner || !loaded_asset) return;
    const FieldType& type = *target.variable_type;
    if (target.number == 0) return putAsset(type, target.variable, loaded_asset);
    const auto count = static_cast<std::size_t>(target.number);
    // The list may be shorter than when the asset was noted, because unset slots were dropped:
    // number 3 makes a list of 1 grow to 3, and the asset goes to index 2.
    if (type.kind == FieldKind::list && type.count(target.variable) < count) type.resize(target.variable, count);
    putAsset(*type.element, type.at(target.variable, count - 1), loaded_asset);
}

engine::Ref<engine::Node> GetTargetObjectByPath(const Roots& roots, std::string path) {
    if (path.empty()) return {};
    std::ranges::replace(path, '\\', '/');
    engine::Ref<engine::Node> node;
    // The first number picks a root and the rest go down the children: "0/2/0" is the first child
    // of the third child of the first root. A piece that is no number throws, while an index out
    // of range gives none.
    for (const std::string& piece : piecesOf(path, '/')) {
        const auto index = decimalIn(piece);
        if (!index) throw FormatError("this is no path: " + path);
        if (*index < 0 || *index >= (node ? node->childCount() : static_cast<int>(roots.size()))) return {};
        node = node ? node->child(*index) : roots[static_cast<std::size_t>(*index)];
        if (!node) return {};
    }
    return node;
}

Float2 GetVector2(std::string_view data) {
    const auto n = numbersIn(data, 1, 2);
    return {n[0], n[1]};
}

Float3 GetVector3(std::string_view data) {
    const auto n = numbersIn(data, 1, 3);
    return {n[0], n[1], n[2]};
}

Float4 GetVector4(std::string_view data) {
    const auto n = numbersIn(data, 1, 4);
    return {n[0], n[1], n[2], n[3]};
}

Color GetColor(std::string_view data) {
    const bool has_alpha = data.find("RGBA") != data.npos;
    // The opening includes the bracket, so it is 5 letters for "RGBA(" and 4 for "RGB(". Without
    // alpha the colour is opaque.
    const auto n = has_alpha ? numbersIn(data, 5, 4) : numbersIn(data, 4, 3);
    return {n[0], n[1], n[2], has_alpha ? n[3] : 1};
}

engine::Rect GetRect(std::string_view data) {
    const auto n = numbersIn(data, 1, 4);
    // The text gives position and size, the result two corners: "(x:10, y:20, width:64,
    // height:32)" becomes (10, 20) and (74, 52).
    return {{n[0], n[1]}, {n[0] + n[2], n[1] + n[3]}};
}

}  // namespace tarnhold::AssetIOUtil
