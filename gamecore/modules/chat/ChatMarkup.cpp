/*
 * Builds the pieces of markup that chat lines consist of, and splits link targets into their
 * parts. bracketed puts the others together: it cleans the name, has somebody turn it into a link
 * and colours the result. The target "somebody_name_id" written here is read again by
 * ChatLinks::open, so the two must change together.
 */
#include "gamecore/modules/chat/ChatMarkup.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"

namespace ChatMarkup {

static constexpr Pair kItemColors[] = {{"#EDE8E1", ""},        {"#12CC12", ""},        {"#0d79ff", ""},
                                       {"#a746f2", ""},        {"#ff7e00", ""},        {"#ea175a", ""},
                                       {"#00ffff", ""},        {"#ff33cc", ""},        {"#FFFF00", ""},
                                       {"#87fffe", "#ffffff"}, {"#8dff8f", "#ffff1e"}, {"#16ffca", "#ff42ff"},
                                       {"#a543ff", "#4100ff"}, {"#f9dc8f", "#ff7800"}, {"#cc6699", "#ff0000"},
                                       {"#abf8f9", "#ffffff"}, {"#fdcde5", "#ff007e"}, {"#ffec83", "#ff9408"}};

// Quality 1 is the first row. Anything outside the table takes the nearest end: 0 gives the first
// row and 25 the eighteenth.
Pair itemColors(int quality) { return kItemColors[std::clamp(quality, 1, int(std::size(kItemColors))) - 1]; }

std::string colored(const std::string& text, const std::string& color) {
    return "<font color='" + color + "'>" + text + "</font>";
}
std::string itemColored(const std::string& text, int quality) {
    const auto [first, second] = itemColors(quality);
    if (!*second) return colored(text, first);
    return std::string("<font color='") + first + "' start_color='" + first + "' end_color='" + second + "'>" + text +
           "</font>";
}

// Each character is replaced by one other, so the length stays: "<b>" becomes "*b*". withCleanName
// in ChatModel.cpp relies on that. Quotes may stay in text that is only shown; inside a link's
// target they could end the attribute.
std::string cleaned(std::string name, bool quotes) {
    for (char& c : name)
        if (c == '<' || c == '>' || (quotes && (c == '"' || c == '\''))) c = '*';
    return name;
}

// Only the name in the target is cleaned here. The shown text goes in as it is, so the caller has
// to clean it.
std::string somebody(const std::string& shown, const std::string& name, int64_t id, bool underline) {
    if (id == DataGlobal().myId) return shown;
    return HtmlUtil::link(shown, "somebody_" + cleaned(name) + "_" + std::to_string(id), underline);
}
std::string bracketed(const std::string& name, int64_t id, bool underline) {
    return colored(somebody("[" + cleaned(name) + "]", name, id, underline), "#ffffff");
}

// Empty pieces are kept, so places do not shift: "a__b" gives "a", "" and "b". An empty text gives
// one empty piece.
std::vector<std::string> split(std::string_view text, char by) {
    std::vector<std::string> parts;
    for (;;) {
        const size_t end = text.find(by);
        parts.emplace_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

}  // namespace ChatMarkup
