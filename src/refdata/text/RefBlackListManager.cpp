/*
 * Finds and masks banned words in what players write. Setup turns the loaded rows into a letter
 * tree and a set of hashes, both kept for the whole program; until it has run, the checks find
 * nothing. Text is turned into UTF-16 first and matched from one place after another, either up to
 * the shortest listed word or along the longest run of letters that the tree allows.
 */
#include "refdata/text/RefBlackListManager.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/text/LowerCase.h"
#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

// The listed words letter by letter. Node 0 is the root.
class Tree {
public:
    // No edge leads back to the root, so its number can also mean that there is no child.
    static constexpr std::uint32_t none = 0;

    void insert(std::u16string_view word) {
        std::uint32_t node = 0;
        for (const char16_t unit : word) {
            // A new edge starts at 0, which is none, and so shows that its node must still be
            // made. The next free number is the size of _ends, which holds one entry for each
            // node.
            std::uint32_t& next = _children[edge(node, unit)];
            if (next == none) {
                next = static_cast<std::uint32_t>(_ends.size());
                _ends.push_back(false);
            }
            node = next;
        }
        if (node != 0) _ends[node] = true;
    }

    std::uint32_t child(std::uint32_t node, char16_t unit) const {
        const auto found = _children.find(edge(node, unit));
        return found == _children.end() ? none : found->second;
    }
    bool isEnd(std::uint32_t node) const { return _ends[node]; }

private:
    static std::uint64_t edge(std::uint32_t node, char16_t unit) { return std::uint64_t{node} << 16 | lowerCase(unit); }

    std::unordered_map<std::uint64_t, std::uint32_t> _children;
    std::vector<bool> _ends{false};
};

Tree tree;
std::unordered_set<std::int32_t> name_hash_codes;  // of the words that are banned in names only

// What may stand between the letters of a word.
bool isGap(char16_t unit) {
    return unit == u' ' || isInvisible(unit);
}

std::u16string withoutGaps(std::u16string text) {
    std::erase_if(text, isGap);
    return text;
}

// The length of the shortest word at this place, 0 without one.
std::size_t shortestWord(std::u16string_view text, std::size_t begin) {
    // Gaps are not skipped here: a caller that wants them ignored takes them out first.
    std::uint32_t node = 0;
    for (std::size_t at = begin; at < text.size(); ++at) {
        node = tree.child(node, text[at]);
        if (node == Tree::none) return 0;
        if (tree.isEnd(node)) return at + 1 - begin;
    }
    return 0;
}

// Words as they were written, each once, in the order in which they were found.
struct FoundWords {
    void add(std::u16string_view word) {
        if (std::find(words.begin(), words.end(), word) == words.end()) words.emplace_back(word);
    }
    std::vector<std::u16string> words;
};

// A word ends where the letters stop to continue any listed word, even beyond its own end.
FoundWords findWords(std::u16string_view text) {
    FoundWords found;
    for (std::size_t begin = 0; begin < text.size(); ++begin) {
        std::uint32_t node = isGap(text[begin]) ? Tree::none : tree.child(0, text[begin]);
        if (node == Tree::none) continue;
        if (tree.isEnd(node)) found.add(std::u16string(1, lowerCase(text[begin])));

        // With "bad" and "badger" listed, "b adge" passes the end of "bad" at the d, which sets
        // complete for good, and goes on to the e, so the found word is the whole "b adge".
        std::size_t last = begin;
        bool complete = false;
        for (std::size_t at = begin + 1; at < text.size(); ++at) {
            if (isGap(text[at])) continue;
            node = tree.child(node, text[at]);
            if (node == Tree::none) break;
            last = at;
            complete = complete || tree.isEnd(node);
        }
        if (!complete) continue;
        found.add(text.substr(begin, last + 1 - begin));
        begin = last;
    }
    return found;
}

void replaceAll(std::u16string& text, const std::u16string& word, const std::u16string& by) {
    // Stepping over the replacement keeps it from being searched again. The word must not be
    // empty, since find would match that without end.
    for (std::size_t at = 0; (at = text.find(word, at)) != std::u16string::npos; at += by.size())
        text.replace(at, word.size(), by);
}

}  // namespace

void RefBlackListManager::Setup() {
    tree = {};
    name_hash_codes.clear();
    for (const auto& [id, row] : allRows<RefBlacklist>()) {
        if (id > slang_filter) name_hash_codes.insert(hash31(row->text));
        const std::u16string word = toUtf16(row->text);
        tree.insert(word);
        tree.insert(withoutGaps(word));  // the checks pass over those of what was written
    }
    RefDataManager::DiscardRefDataDic<RefBlacklist>();
}

bool RefBlackListManager::containsBlacklist(std::string_view text) {
    // Words banned in names only count here as well, because the tree doesn't tell the two kinds
    // apart.
    const std::u16string units = withoutGaps(toUtf16(text));
    for (std::size_t at = 0; at < units.size(); ++at)
        if (shortestWord(units, at) != 0) return true;
    return false;
}

std::string RefBlackListManager::containsBlacklist_change(std::string_view text) {
    std::u16string units = toUtf16(text);
    for (const std::u16string& word : findWords(units).words) {
        if (name_hash_codes.contains(hash31(fromUtf16(word)))) continue;
        // One asterisk for each letter without the gaps, so "b a d" becomes "***".
        replaceAll(units, word, std::u16string(withoutGaps(word).size(), u'*'));
    }
    return fromUtf16(units);
}

std::string RefBlackListManager::replaceBlacklist(std::string_view text, char replacement) {
    std::u16string units = toUtf16(text);
    for (std::size_t at = 0; at < units.size();) {
        const std::size_t length = shortestWord(units, at);
        // Length 0 fills nothing, and the step of at least 1 keeps the loop moving. With "bad" and
        // "badger" listed and '*' as replacement, "badger" turns into "***ger".
        std::fill_n(units.begin() + at, length, replacement);
        at += std::max<std::size_t>(length, 1);
    }
    return fromUtf16(units);
}

}  // namespace tarnhold
