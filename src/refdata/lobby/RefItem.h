/*
 * Plain tables of items, account grades, server regions and assets; the rows carry columns and a
 * key, with no linking step or lookup of their own.
 */
#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefItem : RefDataItem {
    int id = 0;
    int type = 0;
    std::string icon;
    float param1 = 0;
    float param2 = 0;
    float param3 = 0;
    float param4 = 0;
    float param5 = 0;
    FIELDS(RefItem, id, type, icon, param1, param2, param3, param4, param5)

    int GetKey() const override { return id; }
};

// Keyed by the grade, so a row describes a grade and not a single account.
struct RefGMAccount : RefDataItem {
    int account_grade = 0;
    std::string grade_icon;
    std::string grade_name;
    FIELDS(RefGMAccount, account_grade, grade_icon, grade_name)

    int GetKey() const override { return account_grade; }
};

// A region of servers and its host.
struct RefAWSRegion : RefDataItem {
    int id = 0;
    std::string region_name;
    std::string domain;
    FIELDS(RefAWSRegion, id, region_name, domain)

    int GetKey() const override { return id; }
};

// The key is id; order is an ordinary column, so code that needs this order has to sort by it.
struct RefIngameCashingAsset : RefDataItem {
    int id = 0;
    int order = 0;
    std::string assetname;
    FIELDS(RefIngameCashingAsset, id, order, assetname)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold
