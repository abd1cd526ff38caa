/*
 * Declares a developer window and its rows, one for each match that can be watched. The window
 * owns the pooled rows and a loading flag that spans a whole chain of requests; a row holds the
 * context of its match.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class LogicBattleWatchContext;

class UIBattleWatchDev_Item : public Component {
public:
    Ref<Text> info;
    Ref<Button> btn_watch;

    void Setup(const Shared<LogicBattleWatchContext>& context);
    void onBtnWatch();
    // The first member of team 0.
    int selectWatchClientID() const;

    FIELDS(UIBattleWatchDev_Item, info, btn_watch)
    BUTTONS(UIBattleWatchDev_Item, onBtnWatch)

private:
    // Setup must come first: the button and the choice of the client both read it without a test.
    Shared<LogicBattleWatchContext> _match_context;
};

// For developers: the running matches that this client can watch.
class UIBattleWatchDev : public UIWindow<UIBattleWatchDev> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> item_root, icon_loading, txt_empty;
    Ref<UIBattleWatchDev_Item> item_source;

    void InitUserData() override { endLoading(); }
    void Show() override;
    void OnBtnClose() { Hide(); }

    FIELDS(UIBattleWatchDev, background, item_root, icon_loading, txt_empty, item_source)
    BUTTONS(UIBattleWatchDev, OnBtnClose)

private:
    void loadWatchRoomLists();
    // One after the other.
    void createMatchItem(int index, const std::vector<std::int64_t>& match_id_list);
    void RemoveAll();
    void endLoading();

    PooledRows<UIBattleWatchDev_Item> _item_list;
    // True from the request for the ids until the last match has been answered.
    bool _loading = false;
};

}  // namespace tarnhold
