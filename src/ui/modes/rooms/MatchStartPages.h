/*
 * Declares the intro pages of a match in two families. Pair pages share the filling of cards and
 * the mirror match test; a derived page supplies the second card through otherCard and picks the
 * two member ids from a match client. Banner pages have no cards and react to animation events
 * instead.
 */
#pragma once

#include <vector>

#include "ui/battle/search/MatchStartBase.h"

namespace tarnhold {

class MatchClient;
struct MatchStartMember;
class MatchStart_UserItem;
class TcpMapPacket;

// A page with the player's card and that of one other member.
class MatchStart_Pair : public MatchStartBase {
public:
    using Members = std::vector<Shared<MatchStartMember>>;

    Ref<MatchStart_UserItem> player;
    // Set anew with each filling, except by a packet with fewer than two members, which leaves it
    // as it was.
    bool isMirrorMatch = false;

    using MatchStartBase::Setup;
    void Setup(const Shared<TcpMapPacket>& match_start) override;
    // Whether the first two have chosen the same hero.
    static bool CheckMirrorMatch(const Members& members);

    FIELDS(MatchStart_Pair, player)

protected:
    // Has to return a card by the time a Setup runs, since the result is used directly.
    virtual Ref<MatchStart_UserItem> otherCard() const = 0;
    // The order of the ids matters: the first fills player, the second the other card.
    void showMembers(Ref<MatchClient> match_client, int player_member_id, int other_member_id);
};

class MatchStart_1v1 : public MatchStart_Pair {
public:
    Ref<MatchStart_UserItem> opponent;

    using MatchStart_Pair::Setup;
    void Setup(Ref<MatchClient> match_client) override;

    FIELDS(MatchStart_1v1, opponent)

private:
    Ref<MatchStart_UserItem> otherCard() const override { return opponent; }
};

class MatchStart_Coop : public MatchStart_Pair {
public:
    Ref<MatchStart_UserItem> firend;

    using MatchStart_Pair::Setup;
    void Setup(Ref<MatchClient> match_client) override;

    FIELDS(MatchStart_Coop, firend)

private:
    Ref<MatchStart_UserItem> otherCard() const override { return firend; }
};

// A page without player cards, whose own animator moves the intro on.
class MatchStart_Banner : public MatchStartBase {
public:
    void OnAnimEventShowField();
    void OnAnimEventHideSearchOpponent();
    void OnAnimEventThisHide();

    CALLS(MatchStart_Banner, OnAnimEventShowField, OnAnimEventHideSearchOpponent, OnAnimEventThisHide)
};

// Needs a match whose create info and room are those of a guild hunt.
class MatchStart_GuildHunting : public MatchStart_Banner {
public:
    Ref<Text> txt_stage_title, txt_round_sequence, txt_clear_ratio;
    Ref<Image> icon_boss;
    Ref<Slider> sld_clear_ratio;

    using MatchStartBase::Setup;
    void Setup(Ref<MatchClient> match_client) override;

    FIELDS(MatchStart_GuildHunting, txt_stage_title, txt_round_sequence, txt_clear_ratio, icon_boss, sld_clear_ratio)
};

class MatchStart_SingleMode : public MatchStart_Banner {
public:
    Ref<Text> txt_chapter_stage;

    using MatchStartBase::Setup;
    void Setup(Ref<MatchClient> match_client) override;

    FIELDS(MatchStart_SingleMode, txt_chapter_stage)
};

}  // namespace tarnhold
