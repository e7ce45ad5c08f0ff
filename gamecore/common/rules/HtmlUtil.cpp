/*
 * Assembles markup by joining strings, and takes markup apart again by searching it for tags and
 * quotes, without a parser. Two scanners, one for codes such as "$05" and one for opening tags,
 * copy a text and hand what they find to a callback; emotes and chat items are built on them. No
 * state is kept between calls. Text and attribute values go in as they stand, so a caller who
 * wants a "<" shown as text passes it through plain first.
 */
#include "gamecore/common/rules/HtmlUtil.h"

#include <cctype>
#include <cstdio>
#include <cstdlib>

namespace HtmlUtil {

static std::string quoted(std::string_view name, std::string_view value) {
    return std::string(name) + "=\"" + std::string(value) + "\"";
}
static std::string face(int size) { return quoted(" face", "font" + std::to_string(size)); }

std::string font(std::string_view text, std::string_view colour, int size) {
    return "<font" + face(size) + quoted(" color", colour) + ">" + std::string(text) + "</font>";
}
std::string font(std::string_view text, Color colour, int size) {
    return font(text, convertToHexColorCode(colour), size);
}

std::string fontGradient(std::string_view text, std::string_view first, std::string_view second, int size) {
    return "<font" + quoted(" color", first) + quoted(" start_color", first) + quoted(" end_color", second) +
           face(size) + " >" + std::string(text) + "</font>";
}

std::string fontTable(const std::vector<Row>& rows, int size) {
    std::string all;
    for (const Row& row : rows) {
        const std::string text = row.colour.empty() ? row.text : font(row.text, row.colour, size);
        // A row becomes a link only with both a colour and an address; without a colour the
        // address is left out and the bare text appears.
        const bool isLink = !row.href.empty() && !row.colour.empty();
        all += isLink ? "<a" + quoted(" href", row.href) + "> " + text + "</a>" : text;
    }
    return all;
}

std::string link(std::string_view text, std::string_view href, bool underline) {
    const std::string link = "<a href='event:" + std::string(href) + "'>" + std::string(text) + "</a>";
    return underline ? "<u>" + link + "</u>" : link;
}

std::string plain(std::string_view text) {
    std::string out;
    for (const char c : text)
        if (c == '<') out += "&lt;";
        else out += c;
    return out;
}

std::string convertToHexColorCode(Color c) {
    // Room for "#", six digits and the closing null; alpha is dropped.
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", c.r, c.g, c.b);
    return text;
}
Color convertToRgbColorCode(std::string_view code) {
    // "#" is one character to skip; without it two are skipped, as for "0xff8000". The min keeps
    // substr from throwing on a text shorter than that.
    const std::string digits(code.substr(std::min<size_t>(code.size(), code.starts_with("#") ? 1 : 2), 6));
    const auto channel = [&](size_t i) {
        // A channel without digits is 0: "#ff" gives red 255, green and blue 0.
        return uint8_t(i < digits.size() ? std::strtol(digits.substr(i, 2).c_str(), nullptr, 16) : 0);
    };
    return {channel(0), channel(2), channel(4), 255};
}

/// Calls `replace(digits)` for every sign followed by two digits.
template <class Replace>
static std::string eachCode(std::string_view text, char sign, Replace replace) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        // The cast matters for multi-byte text, as isdigit is undefined for negative chars. A sign
        // with fewer than two characters after it stays text.
        const bool code = text[i] == sign && i + 2 < text.size() && std::isdigit(uint8_t(text[i + 1])) &&
                          std::isdigit(uint8_t(text[i + 2]));
        if (!code) {
            out += text[i];
            continue;
        }
        out += replace(text.substr(i + 1, 2));
        // The digits are passed here, the sign by the loop itself; of "$123" the "3" stays text.
        i += 2;
    }
    return out;
}

std::string createHtmlExpression(std::string_view text) {
    const auto emote = [](std::string_view digits) { return "<cs id=\"$" + std::string(digits) + "\"/>"; };
    const std::string composed = eachCode(text, '&', emote);
    // An emote holds "$NN" in its id, so a second pass over the composed text would replace that
    // again. When "&05" was found, a "$06" beside it therefore stays text.
    return composed != text ? composed : eachCode(text, '$', emote);
}
std::string replaceHtmlExpression(std::string_view text) {
    return eachCode(text, '$', [](std::string_view digits) { return "&" + std::string(digits); });
}

/// Replaces every opening tag of a name by what `replace(tag)` answers.
template <class Replace>
static std::string eachTag(std::string_view text, std::string_view name, Replace replace) {
    std::string out;
    const std::string open = "<" + std::string(name);
    for (;;) {
        const size_t at = text.find(open), end = at == text.npos ? at : text.find('>', at);
        if (end == text.npos) return out += text;
        const char after = text[at + open.size()];
        const std::string_view tag = text.substr(at, end + 1 - at);
        out += text.substr(0, at);
        // "<a" also begins "<abc>", so the character after the name decides. Such other tags are
        // copied unchanged.
        out += after == ' ' || after == '>' ? replace(tag) : std::string(tag);
        text.remove_prefix(end + 1);
    }
}

std::string createHtmlChatItem(std::string_view text, std::string_view owner, std::string_view first,
                               std::string_view second) {
    if (text.find("<a ") == text.npos) return std::string(text);
    const std::string linked = eachTag(text, "a", [&](std::string_view tag) {
        // From "event:12" the id is "12", and for owner 7 the address becomes "chat_item=12=7=1".
        // A tag without a colon gets an empty id.
        const size_t colon = tag.find(':');
        std::string_view id = colon == tag.npos ? "" : tag.substr(colon + 1);
        id = id.substr(0, id.find_first_of("='\"> "));
        return "<a" + quoted(" href", "chat_item=" + std::string(id) + "=" + std::string(owner) + "=1") + " >";
    });
    if (first.empty()) return linked;
    // The whole tag is replaced, so a size it had is gone too.
    return eachTag(linked, "font", [&](std::string_view) {
        return "<font" + quoted(" color", first) + quoted(" start_color", first) + quoted(" end_color", second) + " >";
    });
}

std::string getLinkHref(std::string_view markup) {
    for (size_t at = markup.find("href='"); at != markup.npos; at = markup.find("href='", at + 1)) {
        const size_t from = at + 6;
        const std::string_view href = markup.substr(from, markup.find('\'', from) - from);
        if (href.find(':') != href.npos) return std::string(href);
    }
    return {};
}
std::string getLinkDesc(std::string_view markup) {
    // A failed search is handed on as npos, so the next ones are skipped and the result is empty.
    const size_t at = markup.find("<a "), from = at == markup.npos ? at : markup.find('>', at);
    const size_t end = from == markup.npos ? from : markup.find("</a>", from);
    return end == markup.npos ? "" : std::string(markup.substr(from + 1, end - from - 1));
}

}  // namespace HtmlUtil
