#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/archive/AssetKinds.h"

namespace tarnhold {

// On the root of a template: the components that are added to it when it is loaded, and their fields.
//
//     { "Item_CardPack#1": { "pos": "0/2", "data": { "glow": "RGBA(1, 0.5, 0, 1)", "lid": "0/2/0" } } }
//
// A path counts from objLists, then from child to child.
struct AssetBundleEtcData : engine::Component {
    std::vector<engine::Ref<engine::Node>> objLists;
    std::string ScriptData;
    std::vector<Shared<engine::Asset>> objAttached;  // what the text may name
    FIELDS(AssetBundleEtcData, objLists, ScriptData, objAttached)
};

// A box, as script data writes it.
struct Bounds {
    Float3 Center, Extents;
    FIELDS(Bounds, Center, Extents)
};

// An asset that script data names, but that didn't come with it.
struct PostLoadingAssetInfo {
    engine::AssetKind asset_type = engine::AssetKind::any;
    std::string asset_name;
    engine::Ref<engine::Component> owner;  // in which the variable lies
    void* variable = nullptr;              // the field, or the list that the element belongs to
    const FieldType* variable_type = nullptr;
    std::string variable_name;
    int number = 0;  // 0 for a field, else the element's position + 1
};

namespace AssetIOUtil {

inline constexpr char SEPERATOR_ONEPIECE = '^', SEPERATOR_BASEASSET = '@', SEPERATOR_SCRIPTDATA = '#',
                      SEPERATOR_LOOKUPTABLE = ':';

using Roots = std::vector<engine::Ref<engine::Node>>;
using Attached = std::unordered_map<std::string, Shared<engine::Asset>>;
// Where the assets that must be loaded later are listed; without a list their fields stay as they are.
using PostList = Ptr<std::vector<PostLoadingAssetInfo>>;

// Whether script data was applied. A malformed value is a FormatError that ends the work.
bool CheckScriptData(PostList result_listDataToLoad, engine::Ref<engine::Node> root);
bool CheckScriptData(PostList result_listDataToLoad, const Roots& roots);  // of the first that has some
bool ApplyScriptData(PostList result_listDataToLoad, engine::Ref<AssetBundleEtcData> data_script);
void ParseScriptData(PostList result_listDataToLoad, const JsonValue::Map& script_data, const Roots& roots,
                     const Attached& dic_attached);

bool IsPostLoadingType(engine::AssetKind type);
void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const Shared<engine::Asset>& loaded_asset);

engine::Ref<engine::Node> GetTargetObjectByPath(const Roots& roots, std::string path);
Float2 GetVector2(std::string_view data);  // "(1, 2)"
Float3 GetVector3(std::string_view data);
Float4 GetVector4(std::string_view data);
Color GetColor(std::string_view data);        // "RGBA(1, 0.5, 0, 1)" or "RGB(1, 0.5, 0)"
engine::Rect GetRect(std::string_view data);  // "(x:0, y:0, width:64, height:32)"

}  // namespace AssetIOUtil
}  // namespace tarnhold
