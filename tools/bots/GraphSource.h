#pragma once

#include "core/codec/JsonObject.h"
#include "match/ai/graph/StorageData.h"

namespace tarnhold::bots {

// Makes nodes and edges of a graph as people write it:
//
//     { "pause": 1, "do": STEPS }     starts over so many seconds after its last step; without a pause it runs once
//
// Steps are a list, or one of these:
//
//     "BuildMine", "DelayFrame 2", "ChangeAIState Defense"     a process, and its parameter
//     { "if": TESTS, "do": STEPS, "else": STEPS }
//     { "first": [{ "if": TESTS, "do": STEPS }, ...] }         only the first whose tests all hold
//     { "draw": [{ "chance": 0.3, "do": STEPS }, ...] }        chances are all numbers, or all names of tuning values
//
// A test reads as it is written: "AI_Mana >= 80", "AI_Tier < User_Tier", "AIState == Defense". The names are those of
// AIConst. Anything else is a SourceError.
StorageData compileGraph(const JsonObject& source);

}  // namespace tarnhold::bots
