/*
 * Writes new column values into a row in place and counts each merge in revision. One Update
 * decodes a table, the other copies from a row of the same class; both leave members that aren't
 * columns alone.
 */
#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

void updateColumns(const ClassInfo& record_class, void* record, const JsonTable& table) {
    UpdateInfo columns(table, record_class);
    columns.apply(0, record_class.make().get());  // a trial: decoding may fail in the middle of the row
    columns.apply(0, record);
}

void UserDataBase::Update(const JsonTable& table) {
    updateColumns(columns(), dynamic_cast<void*>(this), table);
    ++revision;
}

void UserDataBase::Update(const UserDataBase& other) {
    if (&other.columns() != &columns()) throw InvalidCast("a row of " + std::string(other.columns().name));
    // The cast to void gives the start of the whole object. A column at own + 24 is thus read at
    // source + 24, which holds only because both rows are of one class.
    char* const own = static_cast<char*>(dynamic_cast<void*>(this));
    const char* const source = static_cast<const char*>(dynamic_cast<const void*>(&other));
    columns().each(own, [&](const Field& field, void* place) {
        if (field.use & fields::columns) field.type->assign(place, source + (static_cast<char*>(place) - own));
    });
    ++revision;
}

}  // namespace tarnhold
