/*
 * Adds the rows of one single-mode stage to the small tables, then makes and starts a match that
 * plays it. The constructor only fills tables; start() installs them before it makes the match.
 * Chapter 3 and stage 2 are written in the stage, in its rows and in prepare(), and have to agree
 * in all three.
 */
#pragma once

#include <algorithm>
#include <optional>

#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "refdata/modes/RefSingleMode.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// Stage 2 of chapter 3: two waves, the first in two steps. Change its rows before start().
class PracticeStage {
public:
    static constexpr int spell = Const::ActorID_Spell_FirePillar;

    PracticeStage() {
        stage.chapter_id = 3;
        stage.stage_id = 2;
        stage.start_mana = 30;
        stage.spell_cooltime = 4;
        stage.user_hero_ref_id = TinyTables::hero;
        stage.battle_end_param = TinyTables::castle;
        wave(1, 1, 5, 1, 2);
        wave(1, 2, 8, 2, 1);
        wave(2, 1, 20, 1, 3);
        tables.actor(spell, "LogicSpell_RangeHit", Const::ActorType_Spell, 5, 1, 10);
        for (const int id : {TinyTables::fighter, TinyTables::archer}) card(RefSingleModeDeck::ai_deck_type, id);
        for (const int id : {TinyTables::fighter, spell, TinyTables::fighter, TinyTables::archer})
            card(RefSingleModeDeck::user_deck_type, id);
        config("single_mode_castle_mana", 2);
    }

    // Adds a row at each call, where TinyTables::config would overwrite the earlier one.
    void config(std::string_view name, int value) {
        auto& row = tables.row<RefSingleModeConfig>();
        row.id = hash31(name);
        row.value = value;
    }
    void start() {
        tables.install();
        prepare(match.emplace(GameConst::MatchType::single_mode));
        match->start();
    }
    // Must come before the first use of the room, which is made from this info. A match of another
    // mode makes the cast throw std::bad_cast.
    static void prepare(TinyMatch& match) {
        match.info->getMatchStartMember(0)->array_deck.push_back(makeShared<BattleCardItem>(spell, 1, 0));
        match.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        auto& info = dynamic_cast<LogicMatchRoomCreateInfo_SingleMode&>(*match.info);
        info.setSingleModeChapterID(3);
        info.setSingleModeStageID(2);
    }
    LogicMatchRoom_SingleMode& room() { return dynamic_cast<LogicMatchRoom_SingleMode&>(match->room()); }

    TinyTables tables;
    // Stays valid while more rows are added, since the tables don't move their rows.
    RefSingleMode& stage = tables.row<RefSingleMode>();
    // Empty until start(), so room() must not be called earlier. Being declared after the tables,
    // it is destroyed before them.
    std::optional<TinyMatch> match;

private:
    template <class T>
    T& stageRow() {
        auto& row = tables.row<T>();
        row.key = ++_rows;
        row.chapter_id = 3;
        row.stage_id = 2;
        return row;
    }
    void wave(int number, int sub_wave, int time, int slot, int count) {
        auto& row = stageRow<RefSingleModeWave>();
        row.wave = number;
        row.sub_wave = sub_wave;
        row.time = time;
        row.slot_id = slot;
        row.card_count = count;
        row.gain_mana = 5;
    }
    void card(int deck_type, int id) {
        auto& row = stageRow<RefSingleModeDeck>();
        // Keys run on through waves and decks: the three waves take 1 to 3, so the AI's cards get
        // slots 4 and 5 and the user's 6 to 9.
        row.slot_id = row.key;
        row.deck_type = deck_type;
        row.card_id = id;
    }

    int _rows = 0;
};

}  // namespace tarnhold::support
