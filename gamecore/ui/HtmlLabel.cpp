/*
 * Turns marked-up text into placed runs of characters, emotes and links, then paints them and
 * answers touches. The markup is first cut into parsed_, runs in reading order with one format
 * each, while link targets go to links_. Layout measures those runs, breaks them into lines, fills
 * pieces_ with coordinates and sets the node's size; drawing and hit testing take their places
 * from pieces_. A new string has to go through parse, layOut and listen in this order, since the
 * later steps read what parse has written.
 */
#include "gamecore/ui/HtmlLabel.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/Emotes.h"
#include "gamecore/ui/Theme.h"

namespace {

constexpr float kEmoteSize = 30;

/// Bright colours in data are those of a white page; on brown paper pure green and yellow glare, red, blue and violet sink.
Color onPaper(Color c) {
    if (c.g > 200 && c.r + c.b < 0.6f * float(c.g)) return ui::color::green;
    if (std::min(c.r, c.g) > 230 && c.b < 90) return ui::color::yellow;
    constexpr float kVivid = 190, kReadable = 148;
    const float light = 0.299f * c.r + 0.587f * c.g + 0.114f * c.b;
    if (std::max({c.r, c.g, c.b}) < kVivid || light >= kReadable) return c;
    // Mixes in just enough white to lift the light to 148. Pure red has a light of about 76, so
    // white is 72 / 179 = 0.4 and the result is (255, 102, 102). The light is below 148 here, so
    // the divisor can't be zero.
    const float white = (kReadable - light) / (255 - light);
    const auto lift = [white](uint8_t part) { return uint8_t(float(part) + white * float(255 - part)); };
    return {lift(c.r), lift(c.g), lift(c.b), c.a};
}

std::optional<Color> colorOf(std::string_view code) {
    if (code.starts_with("#")) code.remove_prefix(1);
    else if (code.starts_with("0x")) code.remove_prefix(2);
    else return {};
    uint32_t rgb = 0;
    // The whole rest must be hex digits: "#12zz" and a bare "#" give no colour, and the text keeps
    // the one it had.
    const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), rgb, 16);
    return error == std::errc{} && end == code.data() + code.size() ? std::optional(onPaper(Color::hex(rgb)))
                                                                    : std::nullopt;
}

/// The value of name="…" or name='…' inside a tag; empty when it has none.
std::string_view attribute(std::string_view tag, std::string_view name) {
    for (size_t at = tag.find(name); at != std::string_view::npos; at = tag.find(name, at + 1)) {
        // A name counts only at the start of a word, or "color" would be found inside
        // "start_color".
        const bool whole = at > 0 && (tag[at - 1] == ' ' || tag[at - 1] == '"' || tag[at - 1] == '\'');
        size_t i = at + name.size();
        while (i < tag.size() && tag[i] == ' ') ++i;
        if (!whole || i >= tag.size() || tag[i] != '=') continue;
        do ++i;
        while (i < tag.size() && tag[i] == ' ');
        if (i >= tag.size() || (tag[i] != '"' && tag[i] != '\'')) continue;
        const size_t end = tag.find(tag[i], i + 1);
        // Without a closing quote the value runs to the end of the tag.
        return tag.substr(i + 1, end == std::string_view::npos ? end : end - i - 1);
    }
    return {};
}

constexpr size_t kDeepest = 32;  // elements within elements

/// The element that begins or ends after a "<"; none in "攻击<100且防御>50".
std::string_view elementAt(std::string_view tag) {
    if (tag.starts_with("/")) tag.remove_prefix(1);
    // The sign after the name decides, so "b" does not match "br>". A name at the very end of the
    // markup has no such sign and stays a text.
    for (const std::string_view name : {"br", "cs", "font", "b", "u", "a"})
        if (tag.starts_with(name) && tag.size() > name.size() && std::strchr(" />", tag[name.size()])) return name;
    return {};
}

std::string withSigns(std::string_view text) {
    constexpr std::pair<std::string_view, char> kSigns[] = {{"&lt;", '<'}, {"&nbsp;", ' '}};
    std::string out;
    // One pass from left to right: what was replaced is not looked at again, and an unknown code
    // keeps its "&". Tags are cut out before this runs, so a "&lt;" can't open an element.
    for (size_t code; (code = text.find('&')) != text.npos;) {
        const auto* sign =
            std::ranges::find_if(kSigns, [&](auto& s) { return text.substr(code).starts_with(s.first); });
        const bool isKnown = sign != std::end(kSigns);
        out.append(text.substr(0, code)) += isKnown ? sign->second : '&';
        text.remove_prefix(code + (isKnown ? sign->first.size() : 1));
    }
    return out.append(text);
}

// What is in force at one point of the markup. The tag points at a literal in elementAt, so it
// does not depend on the markup's lifetime.
struct Format {
    TextStyle style;
    bool underline = false;
    int link = -1;
    std::string_view tag;  // that opened it
};

}  // namespace

HtmlLabel::HtmlLabel(std::string markup, Options options, LinkHandler onLink) : options_(options) {
    setAnchorPoint({0.5f, 0.5f});
    // Set before setString, whose listen() returns at once while there is no handler.
    onLink_ = std::move(onLink);
    setString(std::move(markup));
}

void HtmlLabel::setString(std::string markup) {
    markup_ = std::move(markup);
    parse();
    layOut();
    listen();
}

void HtmlLabel::setLinkHandler(LinkHandler onLink) {
    onLink_ = std::move(onLink);
    listen();
}

/// Plain words lie before nothing.
void HtmlLabel::listen() {
    if (!onLink_) return;
    if (links_.empty()) return clearTouch();
    setTouch({.began = [this](const Touch& t) { return linkAt(fromScreen(t.at)) >= 0; },
              .ended =
                  [this](const Touch& t) {
                      const int link = linkAt(fromScreen(t.at));
                      // The finger must leave on the link it came down on. Both halves of a link
                      // broken over two lines have the same index, so they count as one.
                      if (link < 0 || link != linkAt(fromScreen(t.start))) return;
                      // Handler and href are copied because the handler may give this label a new
                      // text or handler, which would replace both while they are in use.
                      const auto handler = onLink_;
                      const std::string href = links_[size_t(link)];
                      if (handler) handler(href, t.at);
                  }});
}

// Walks the markup once with the current format in `now` and those of the enclosing elements in
// `outer`. Each text goes to parsed_ with the format in force before the tag that ends it.
void HtmlLabel::parse() {
    parsed_.clear();
    links_.clear();
    Format now;
    now.style = {.size = options_.fontSize, .color = options_.color, .stroke = options_.stroke};
    std::vector<Format> outer;

    // Puts each line break into a piece of its own, as layOut recognizes a break by a text that is
    // exactly "\n". "x\ny" gives three pieces.
    const auto text = [&](std::string_view plain) {
        while (!plain.empty()) {
            const size_t line = plain.find('\n');
            const std::string_view part = plain.substr(0, line);
            if (!part.empty()) parsed_.push_back({withSigns(part), now.style, now.underline, now.link});
            if (line == std::string_view::npos) return;
            parsed_.push_back({"\n", now.style});
            plain.remove_prefix(line + 1);
        }
    };
    std::string_view rest = markup_;
    for (size_t open = rest.find('<'); open != rest.npos; open = rest.find('<', open)) {
        const std::string_view name = elementAt(rest.substr(open + 1));
        const size_t close = name.empty() ? rest.npos : rest.find('>', open);
        if (close == rest.npos) {
            if (!name.empty()) break;  // nothing that follows is closed
            // This "<" opens no element: it stays in the text, and the search goes on behind it.
            ++open;
            continue;
        }
        const std::string_view tag = rest.substr(open + 1, close - open - 1);
        // Writes out what stands before the tag while `now` is still the old format. The position
        // goes back to 0 because `rest` is about to begin behind the tag.
        text(rest.substr(0, std::exchange(open, 0)));
        rest.remove_prefix(close + 1);
        const bool closes = tag.starts_with("/");
        if (name == "br") {
            parsed_.push_back({"\n", now.style});
        } else if (name == "cs") {
            const std::string_view id = attribute(tag, "id");
            if (Emotes::name(id).empty()) {
                text(id);  // "$99" is a price
                continue;
            }
            Piece emote{.style = now.style, .link = now.link};
            emote.emote = id;
            parsed_.push_back(std::move(emote));
        } else if (closes) {
            // closes the innermost of its kind, with what was left open inside
            for (size_t i = outer.size(); i > 0; --i) {
                // The format of the element at depth i is `now` for the innermost and outer[i] for
                // the others; outer[i - 1] is what was in force before it. In "<b><u>x</b>" the
                // search passes u, finds b at i = 1 and returns to the plain format. A closing tag
                // without a partner changes nothing.
                const Format& closed = i == outer.size() ? now : outer[i];
                if (closed.tag != name) continue;
                now = outer[i - 1];
                outer.resize(i - 1);
                break;
            }
        } else {
            // Deeper elements are dropped, and their text keeps the format around it.
            if (outer.size() == kDeepest) continue;
            outer.push_back(now);
            now.tag = name;
            if (name == "u") now.underline = true;
            // Bold is a stroke of at least 0.3 in the text colour in force when the tag opens.
            if (name == "b")
                now.style.stroke = std::max(now.style.stroke, 0.3f), now.style.strokeColor = now.style.color;
            if (name == "a") {
                // The size before the append is the index of the new entry. A link without href
                // gets an empty one, so the indices stay in step.
                now.link = int(links_.size());
                links_.emplace_back(attribute(tag, "href"));
            }
            if (name != "font") continue;
            std::string_view size = attribute(tag, "size");
            // A face such as "font24" stands in for a missing size and gives 24 points.
            if (const auto face = attribute(tag, "face"); size.empty() && face.starts_with("font"))
                size = face.substr(4);
            int points = 0;
            // Leading digits are enough, so "24px" is 24. Zero, negative or unreadable sizes leave
            // the old one, and 96 is the upper limit.
            if (std::from_chars(size.data(), size.data() + size.size(), points).ec == std::errc{} && points > 0)
                now.style.size = float(std::min(points, 96));
            if (const auto c = colorOf(attribute(tag, "color"))) now.style.color = *c;
            // A gradient needs both ends; with one of them missing the plain colour stays.
            const auto start = colorOf(attribute(tag, "start_color")), end = colorOf(attribute(tag, "end_color"));
            if (start && end) now.style.color = *start, now.style.gradientEnd = *end;
        }
    }
    text(rest);
}

namespace {
/// What stays together on a line with those that are glued to it: a word, a character with its punctuation, an emote.
struct Fragment {
    // The text is a view into parsed_, which must not change while fragments are in use.
    size_t piece;  // 0-based, parsed
    std::string_view text;
    float width = 0;
    bool glued = false;
};
// Looks at the last character only. These are full-width marks; an ASCII comma or full stop does
// not count.
bool endsPhrase(std::string_view text) {
    return std::ranges::any_of(std::array{"，", "。", "；", "：", "！", "？", "…", "、"},
                               [text](const char* mark) { return text.ends_with(mark); });
}
/// "1、", "2." or "（3）" before one of several rules.
bool isNumeral(std::string_view text) {
    constexpr std::string_view kOpen = "（";
    if (text.starts_with(kOpen)) text.remove_prefix(kOpen.size());
    const size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
    // All of the fragment must be the numeral: "2.5" leaves ".5" behind its digits and is none.
    const std::string_view end = text.substr(digits);
    return digits && (end == "、" || end == "." || end == "）");
}
}  // namespace

/// The last line, which is `x` long.
void HtmlLabel::endWithDots(float x, float limit) {
    // Needs a piece on the line, which isCutOff makes sure of. Shortening stays within this last
    // piece.
    Piece& last = pieces_.back();
    const auto widthOf = [&last](char32_t c) { return Font::advance(c, last.style.face, last.style.size); };
    const float dots = widthOf(U'…');
    // Takes characters off the end until the dots fit. With a limit of 100, x = 95, dots of 20 and
    // characters of 10, two go: 75 + 20 = 95.
    while (x + dots > limit && !last.text.empty()) {
        std::string_view rest = last.text, end;
        char32_t c = 0;
        while (!rest.empty()) end = rest, c = Font::nextPrinted(rest, c);
        // The same advance that layOut added for this character, so the width stays exact.
        x -= widthOf(c), last.width -= widthOf(c);
        last.text.resize(last.text.size() - end.size());
    }
    // An emote is drawn instead of its text, so dots added to it would not show.
    if (last.emote.empty()) last.text += "…", last.width += dots;
}

// Works in three steps: cuts parsed_ into fragments, fills lines with them, then turns the heights
// over and centres. A short centred text may be laid out again in a narrower width.
void HtmlLabel::layOut(bool balances) {
    const float limit = options_.width > 0 ? options_.width : 1e9f;
    std::vector<Fragment> fragments;
    char32_t before = 0;
    float together = 0;
    for (size_t i = 0; i < parsed_.size(); ++i) {
        const Piece& piece = parsed_[i];
        if (!piece.emote.empty() || piece.text == "\n") {
            fragments.push_back({i, "", piece.emote.empty() ? 0 : kEmoteSize});
            before = 0;
            continue;
        }
        for (std::string_view rest = piece.text; !rest.empty();) {
            const std::string_view from = rest;
            const bool begins = rest.size() == piece.text.size();  // each piece is drawn for itself
            // Printing starts afresh with each piece, but `before` is kept for the break test
            // below, so a word coloured halfway is not torn at the change of colour.
            const char32_t c = Font::nextPrinted(rest, begins ? 0 : before);
            const float step = Font::advance(c, piece.style.face, piece.style.size);
            const bool apart =
                Font::mayBreak(before, c) || together + step > limit;  // a word longer than a line breaks anywhere
            // A new piece needs a new fragment even inside a word; it is then marked as glued to
            // the one before.
            if (apart || begins) fragments.push_back({i, from.substr(0, 0), 0, !apart});
            together = apart ? step : together + step;
            Fragment& last = fragments.back();
            // Lengthens the view by the bytes just read, such as three for a Chinese character in
            // UTF-8.
            last.text = {last.text.data(), last.text.size() + from.size() - rest.size()};
            last.width += step;
            before = c;
        }
    }

    pieces_.clear();
    float x = 0, down = 0, widest = 0;
    float begin = 0, hang = 0;  // of the line; of what goes on below a numeral
    size_t lineStart = 0, lastPiece = size_t(-1);
    std::vector<std::pair<size_t, float>> lines;  // end and width
    // Closes the line: the pieces on it share one bottom edge, and the tallest sets the height. A
    // line without pieces gets the height of the label's own font, so blank lines show.
    const auto endLine = [&] {
        float height = lineStart == pieces_.size() ? Font::lineHeight(Face::Text, options_.fontSize) : 0;
        for (size_t i = lineStart; i < pieces_.size(); ++i) height = std::max(height, pieces_[i].height);
        for (size_t i = lineStart; i < pieces_.size(); ++i) pieces_[i].y = down + height;  // flipped below
        down += height + options_.lineGap;
        widest = std::max(widest, x);
        lines.emplace_back(pieces_.size(), x);
        x = begin = 0;
        lineStart = pieces_.size();
        lastPiece = size_t(-1);
    };
    const auto isBreak = [this](const Fragment& f) { return parsed_[f.piece].text == "\n"; };
    // Whether the line being filled is the last one allowed; if so, it gets its dots. With lines =
    // 0 the comparison can't hold, and nothing is cut.
    const auto isCutOff = [&] {
        if (int(lines.size()) + 1 != options_.lines || lineStart == pieces_.size()) return false;
        endWithDots(x, limit);
        return true;
    };
    // Sums from the end, starting again at each break: widths 30, 40, break, 20 give 70, 40, 0,
    // 20. The extra entry at the end is 0.
    std::vector<float> left(fragments.size() + 1);  // of the paragraph, from each fragment on
    for (size_t i = fragments.size(); i-- > 0;) left[i] = isBreak(fragments[i]) ? 0 : fragments[i].width + left[i + 1];
    for (size_t i = 0; i < fragments.size(); ++i) {
        const Fragment& f = fragments[i];
        const Piece& like = parsed_[f.piece];
        if (isBreak(f)) {
            // A break at the very end has nothing behind it to cut off, so it brings no dots.
            if (i + 1 < fragments.size() && isCutOff()) break;
            endLine();
            continue;
        }
        // Following lines of a numbered rule begin below its words, not below its numeral. Centred
        // text and columns of up to 8 font sizes do without.
        if (i == 0 || isBreak(fragments[i - 1]))
            hang = !options_.centered && limit > 8 * options_.fontSize && isNumeral(f.text) ? f.width : 0;
        if (!f.glued) {
            float width = f.width;
            // early, too, where the rest would leave a few words for a line of their own
            const bool isShortRest = left[i] <= limit - hang && x + left[i] > limit && x + left[i] < 1.3f * limit;
            // Weighs the whole phrase instead of the next word. With a limit of 400 and x = 300
            // after a comma, a phrase of 150 moves down together, though its first words would
            // fit. The test of x also guarantees that there is a fragment before this one.
            const bool isPhrase = (options_.phrases || (isShortRest && !options_.lines)) &&
                                  x > (isShortRest ? 0.3f : 0.6f) * limit && endsPhrase(fragments[i - 1].text);
            for (size_t k = i + 1; k < fragments.size(); ++k) {
                const bool goesOn = isPhrase && !endsPhrase(fragments[k - 1].text) && !isBreak(fragments[k]);
                if (!fragments[k].glued && !goesOn) break;
                width += fragments[k].width;
            }
            // nobody ends a paragraph alone: the last five go together, in a narrow column three
            const float tail = (limit > 14 * options_.fontSize ? 5.2f : 3.2f) * options_.fontSize;
            // At font size 22 and a width of 400 the tail is 5.2 * 22 = 114.4, so five full-width
            // characters of 22 each, 110 in all, move down together.
            const bool isTail = !options_.lines && left[i] < tail && x + left[i] > limit;
            // On a line that is still empty there is no break: what is too wide even there is
            // placed anyway.
            if (x > begin && (isTail || x + width > limit)) {
                if (isCutOff()) break;
                endLine();
                // The indent is given up where the next unit would not fit beside it.
                x = begin = width > limit - hang ? 0 : hang;
            }
        }
        // Neighbours from the same run become one piece to draw. endLine resets lastPiece, so a
        // run that goes on in the next line starts a new one.
        if (f.piece == lastPiece) {
            pieces_.back().text += f.text;
            pieces_.back().width += f.width;
        } else {
            Piece piece{std::string(f.text), like.style, like.underline, like.link, like.emote, x};
            piece.width = f.width;
            piece.height = like.emote.empty() ? Font::lineHeight(like.style.face, like.style.size) : kEmoteSize;
            pieces_.push_back(std::move(piece));
            lastPiece = f.piece;
        }
        x += f.width;
    }
    // Closes the last or cut-off line. An empty label gets one line, too, and so has a height; a
    // break that ends the text adds none.
    if (lineStart < pieces_.size() || pieces_.empty()) endLine();

    // a sentence in the middle does not end with a word or two on a line of their own
    if (balances && options_.centered && lines.size() == 2 && lines[1].second < 0.4f * lines[0].second &&
        std::ranges::none_of(fragments, isBreak)) {
        // Lines of 380 and 100 at font size 22 give 240 + 44 = 284, a width at which both come out
        // nearly even.
        const float narrower = (lines[0].second + lines[1].second) / 2 + 2 * options_.fontSize;
        if (narrower < options_.width) {
            const Options whole = options_;
            const float high = down - options_.lineGap;
            const auto isBreath = [this] {  // between the two lines
                // The heights are already turned over here, so the first piece that lies lower
                // than the first one begins the second line.
                const auto second = std::ranges::find_if(pieces_, [&](const Piece& p) { return p.y < pieces_[0].y; });
                return second != pieces_.begin() && second != pieces_.end() && endsPhrase(std::prev(second)->text);
            };
            const auto tryWith = [&](float more, bool phrases) {
                options_.width = std::min(narrower + more * whole.fontSize, whole.width);
                options_.phrases = phrases;
                // Without balancing, or each try would start tries of its own.
                layOut(false);
                return getContentSize().height <= high;
            };
            bool fits = false;
            // Widens by one font size at a time, 284, 306, 328, 350, until the text is no higher
            // than before and the first line ends with a phrase.
            for (float more = 0; more < 4 && !fits; ++more) fits = tryWith(more, true) && isBreath();
            if (!fits && !tryWith(0, true)) tryWith(0, false);
            const float used = options_.width;
            options_ = whole;
            // The try was centred in its own width; half the difference puts it in the middle of
            // the full one.
            for (Piece& p : pieces_) p.x += (whole.width - used) / 2;
            return setContentSize({whole.width, getContentSize().height});
        }
    }

    const float total = std::max(0.f, down - options_.lineGap), width = options_.width > 0 ? options_.width : widest;
    size_t i = 0;
    for (const auto& [end, used] : lines)
        for (; i < end; ++i) {
            // y was counted from the top down and now counts from the bottom up. Two lines of 26
            // with a gap of 2 have bottoms at 26 and 54; with a total of 54 they come to 28 and 0.
            pieces_[i].y = total - pieces_[i].y;
            if (options_.centered) pieces_[i].x += (width - (lines.size() > 2 ? widest : used)) / 2;
        }
    setContentSize({width, total});
}

int HtmlLabel::linkAt(Vec2 own) const {
    // Where the widened boxes of two links overlap, the one that comes first in the text wins.
    for (const Piece& p : pieces_)
        // a finger is thicker than a line of text
        if (p.link >= 0 && Rect{p.x - 4, p.y - 6, p.width + 8, p.height + 12}.contains(own)) return p.link;
    return -1;
}

// Reads parsed_, so the text is whole even where the label shows dots, and wrapping adds no
// breaks.
std::string HtmlLabel::getText() const {
    std::string all;
    for (const Piece& p : parsed_) all += p.emote.empty() ? p.text : p.emote;
    return all;
}

void HtmlLabel::draw(Painter& painter) {
    for (const Piece& p : pieces_) {
        if (!p.emote.empty()) {
            // The clock picks the frame, so emotes move without any state here; one that has no
            // frame leaves its room empty.
            if (const PicturePtr frame = Emotes::frame(p.emote, Clock::seconds()))
                painter.picture(*frame, {p.x + 1, p.y, kEmoteSize - 2, kEmoteSize - 2});
            continue;
        }
        Font::drawLine(painter, p.text, {p.x, p.y}, p.style, getColor());
        if (p.underline) painter.fill({p.x, p.y + 1, p.width, 1}, p.style.color);
    }
}
