#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tarnhold {

// An enumeration that a derived class can extend with further members:
//
//     struct Colours : InheritableEnum {
//         explicit Colours(std::int32_t value) : InheritableEnum(value, members()) {}
//         static const Members& members();  // extended(Base::members(), {{"Red", 0}, ...})
//     };
class InheritableEnum {
public:
    struct Member {
        std::string_view name;
        std::int32_t value = 0;
    };
    using Members = std::vector<Member>;

    std::int32_t Value = 0;

    // All members of an enumeration class, those of its bases first.
    template <class Enum>
    static const Members& GetCurrFieldInfos() {
        return Enum::members();
    }
    template <class Enum>
    static std::vector<std::string_view> GetNames() {
        return namesByValue(Enum::members());
    }

    std::int32_t Max() const { return static_cast<std::int32_t>(_members->size()); }
    std::int32_t ValidMax() const;   // members from 0 up
    std::int32_t NameIndex() const;  // this value's place among all, the smallest first; -1 without a member
    std::string ToString() const;    // empty without a member

    explicit operator std::int32_t() const { return Value; }
    friend bool operator==(const InheritableEnum& a, const InheritableEnum& b) { return a.Value == b.Value; }

protected:
    InheritableEnum(std::int32_t value, const Members& members) : Value(value), _members(&members) {}
    static Members extended(Members base, const Members& own);

private:
    static std::vector<std::string_view> namesByValue(Members members);

    const Members* _members;
};

}  // namespace tarnhold
