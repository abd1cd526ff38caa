#pragma once

#include "ui/Unbuilt.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

class CardBookMark : public IBookMark {
public:
    bool IsBookmark(int ref_id) override {
        unbuilt("CardBookMark::IsBookmark");
        return false;
    }
    bool ToggleBookmark(const Row<RefActor>& actor) override {
        unbuilt("CardBookMark::ToggleBookmark");
        return false;
    }
    void SetBookmark(const Row<RefActor>& actor, bool on) override { unbuilt("CardBookMark::SetBookmark"); }
};

}  // namespace tarnhold
