#pragma once

#include <map>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

enum class LockTargetContentType : int { Battle, Coop, Single, Social };

struct LockTargetContentExtention {
    // The button of this content is to be pointed out until the player has entered it once.
    static bool NeedFirstEnterFocus(LockTargetContentType type);
};

// A part of the lobby that opens with the castle's level or with the season's best score, whichever comes first.
struct UnlockContent {
    enum class LockState { unknown, locked, unlocked };

    LockTargetContentType target_content_type = LockTargetContentType::Battle;
    int unlock_castle_level = 0, unlock_cp = 0;  // 0: no such condition
    int lock_ui_type = 0;
    Float2 offset_ui, add_size;  // of the lock view, against the button
    std::string target_path;     // of the button; those of the battle tab are found by their type

    Ref<Node> tr_target_ui, _lock_ui;
    LockState _unlock_complete = LockState::unknown;

    bool is_unlocked() const { return _unlock_complete == LockState::unlocked; }
    bool isReached() const;
    std::string str_lock() const;

    FIELDS(UnlockContent, target_content_type, unlock_castle_level, unlock_cp, lock_ui_type, offset_ui, add_size,
           target_path)
};

// Lies over the button of a closed content, and tells what opens it.
class UIUnlockContent_Item : public Component {
public:
    Ref<Image> img_lock_taget_icon;
    Ref<DText> txt_desc;

    void Setup(const UnlockContent& entry);
    void OnBtnClick();

    FIELDS(UIUnlockContent_Item, img_lock_taget_icon, txt_desc)
    BUTTONS(UIUnlockContent_Item, OnBtnClick)

private:
    UnlockContent _unlock_content;
};

// Locks the contents that aren't open yet, and points out those that have just opened.
class UIUnlockContents : public UISingleton<UIUnlockContents> {
public:
    using Type = LockTargetContentType;

    Ref<Node> unlock_content_focus_source;
    std::vector<Ref<UIUnlockContent_Item>> arr_lock_ui_type;
    std::vector<UnlockContent> arr_unlock_contents;

    void InitSingleton() override;
    void InitUserData() override;
    void ResetClient() {}

    void CheckUnlockContents();
    bool IsUnlockContent(Type content_type) const;
    bool IsValideContentsLock(Type content_type) const;
    std::string UnlockConditionString(Type content_type) const;
    static std::string UnlockContentDesc(const UnlockContent& entry);
    void RefreshUnlockState();
    // For another account.
    void ResetUnlockState();

    // ---- the focus; none opens or ends before the first card is upgraded
    static int unlock_focus_pref_key(Type type);
    static bool NeedFocus(Type type) { return LockTargetContentExtention::NeedFirstEnterFocus(type); }
    static void ClearFocusPref(Type type);
    void LoadFirstFocusContents();
    void OpenFocus(Type type, Ref<Node> tr_eff_target);
    void OverFocus(Type type);
    bool hasFocus(Type type) const { return dicFocus.contains(type); }

    FIELDS(UIUnlockContents, unlock_content_focus_source, arr_lock_ui_type, arr_unlock_contents)

private:
    const UnlockContent* find(Type type) const;
    void CheckUnlock(UnlockContent& entry);
    void unlock(UnlockContent& entry);
    void lock(UnlockContent& entry);

    std::map<Type, Ref<Node>> dicFocus;
};

}  // namespace tarnhold
