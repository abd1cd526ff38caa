#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct RefHonorStoryMission;
class UIStory_Desc_Item;
struct UserHonorStoryMission;

// The missions of a hero's story, as a list that folds open.
class UIStory_Desc : public Component {
public:
    Ref<Node> content_root;
    Ref<UIStory_Desc_Item> item_source;

    void Setup(const Rows<RefHonorStoryMission>& missions, const Shared<UserHonorStoryMission>& user_mission);
    void Show();
    void Hide();
    void RemoveItem() { _list_desc_item.clear(); }

    FIELDS(UIStory_Desc, content_root, item_source)

private:
    PooledRows<UIStory_Desc_Item> _list_desc_item;
};

}  // namespace tarnhold
