#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UINewHeroEdge;
struct CardItem;
struct Profile;
struct RefActor;
struct RefHonorHeroEdge;
struct UserMatchLogHero;
struct UserSeasonRecordWin;

// A hero's tile in the list of cards and in a season's record.
class UIProfile_Hero_Item : public Component {
public:
    enum INITCLASS { UIPROFILE, UISEASONRECORD, UIPROFILE_CARDINFO };

    Ref<Text> txt_level, txt_wins;
    Ref<Image> img_icon;
    Ref<UICardHeroEdge> ui_hero_edge;
    INITCLASS init_type = UIPROFILE;  // the screen that it lies in

    void Setup(int heroID, const Shared<UserMatchLogHero>& log_hero, int level);
    void Setup(const UserSeasonRecordWin& record);
    void Setup(int ref_id, const RefHonorHeroEdge& hero_edge);
    // That of the profile on show.
    void SetupFrame();
    void SetupFrame(int level);
    void OnEnableFrameAni();
    int RefID() const { return _ref_id; }

    void OnBtnClick();

    FIELDS(UIProfile_Hero_Item, txt_level, txt_wins, img_icon, ui_hero_edge)
    BUTTONS(UIProfile_Hero_Item, OnBtnClick)

private:
    int _ref_id = -1, _level = 1;
};

class UIProfile_UnitRow_Item : public Component {
public:
    Ref<Text> txt_level;
    Ref<Image> img_icon;

    // Castle, mine and camp, which grow with the castle.
    static bool isBuiltIn(int id);

    void Setup(const Shared<CardItem>& shown);
    void SetGray(bool gray);
    const Shared<CardItem>& card() const { return _card; }
    void OnBtnClick();

    FIELDS(UIProfile_UnitRow_Item, txt_level, img_icon)
    BUTTONS(UIProfile_UnitRow_Item, OnBtnClick)

private:
    Shared<CardItem> _card;
};

class UIProfile_UnitRow : public Component {
public:
    Ref<UIProfile_UnitRow_Item> slot_source;  // also the first of them

    void Setup(const std::vector<Shared<CardItem>>& card_list, int start_index, int one_line_count,
               const std::vector<int>& list_have);
    // Among those that are shown.
    Ref<UIProfile_UnitRow_Item> FindItem(const Shared<CardItem>& card) const;
    Ref<UIProfile_UnitRow_Item> FindItem(int ref_id) const;

    FIELDS(UIProfile_UnitRow, slot_source)

private:
    std::vector<Ref<UIProfile_UnitRow_Item>> slots;
};

// One fact of a profile.
class UIProfile_Info_Item : public Component {
public:
    enum {
        info_type_max_league_point,
        info_type_3v3_win_count,
        info_type_mistrock_record,
        info_type_singlemode_record,
        info_type_end
    };

    Ref<Image> icon_league, icon_point;
    Ref<Text> txt_info_title, txt_info_desc;
    int info_type = -1;

    void Setup(int type, const Shared<Profile>& profile);

    FIELDS(UIProfile_Info_Item, icon_league, icon_point, txt_info_title, txt_info_desc)

private:
    void dress(std::string_view title_key, bool with_point_icon, Color color, int font);
};

// A hero on the pages of statistics and seasons.
class ProfileItem_HeroCard : public Component {
public:
    Ref<Image> img_hero;
    Ref<Text> txt_hero_level, txt_hero_name, txt_hero_win_count;
    Ref<UINewHeroEdge> heroEdge;

    void SetupWhereHeroInfo(const Row<RefActor>& refActor, const Shared<UserMatchLogHero>& log_hero, int level);
    // The record may be none.
    void SetupWhereSeasonRecord(Ptr<const UserSeasonRecordWin> hero_win, int ref_id, bool is_myProfile);

    FIELDS(ProfileItem_HeroCard, img_hero, txt_hero_level, txt_hero_name, txt_hero_win_count, heroEdge)
};

}  // namespace tarnhold
