#include "gamecore/ui/HtmlLabel.h"

#include <charconv>
#include <optional>

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/Emotes.h"

namespace {

constexpr float kEmoteSize = 30;

std::optional<Color> colorOf(std::string_view code) {
    if (code.starts_with("#")) code.remove_prefix(1);
    else if (code.starts_with("0x")) code.remove_prefix(2);
    else return {};
    uint32_t rgb = 0;
    const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), rgb, 16);
    return error == std::errc{} && end == code.data() + code.size() ? std::optional(Color::hex(rgb)) : std::nullopt;
}

/// The value of name="…" or name='…' inside a tag; empty when it has none.
std::string_view attribute(std::string_view tag, std::string_view name) {
    for (size_t at = tag.find(name); at != std::string_view::npos; at = tag.find(name, at + 1)) {
        const bool whole = at > 0 && (tag[at - 1] == ' ' || tag[at - 1] == '"' || tag[at - 1] == '\'');
        size_t i = at + name.size();
        while (i < tag.size() && tag[i] == ' ') ++i;
        if (!whole || i >= tag.size() || tag[i] != '=') continue;
        do ++i;
        while (i < tag.size() && tag[i] == ' ');
        if (i >= tag.size() || (tag[i] != '"' && tag[i] != '\'')) continue;
        const size_t end = tag.find(tag[i], i + 1);
        return tag.substr(i + 1, end == std::string_view::npos ? end : end - i - 1);
    }
    return {};
}

struct Format {
    TextStyle style;
    bool underline = false;
    int link = -1;
    std::string_view tag;  // that opened it
};

}  // namespace

HtmlLabel::HtmlLabel(std::string markup, Options options, LinkHandler onLink) : options_(options) {
    setAnchorPoint({0.5f, 0.5f});
    if (onLink) setLinkHandler(std::move(onLink));
    setString(std::move(markup));
}

void HtmlLabel::setString(std::string markup) {
    markup_ = std::move(markup);
    parse();
    layOut();
}

void HtmlLabel::setLinkHandler(LinkHandler onLink) {
    onLink_ = std::move(onLink);
    setTouch({.began = [this](const Touch& t) { return linkAt(fromScreen(t.at)) >= 0; },
              .ended = [this](const Touch& t) {
                  const int link = linkAt(fromScreen(t.at));
                  if (link < 0 || link != linkAt(fromScreen(t.start))) return;
                  const auto handler = onLink_;
                  const std::string href = links_[size_t(link)];
                  if (handler) handler(href, t.at);
              }});
}

void HtmlLabel::parse() {
    parsed_.clear();
    links_.clear();
    Format now;
    now.style = {.size = options_.fontSize, .color = options_.color, .stroke = options_.stroke};
    std::vector<Format> outer;

    const auto text = [&](std::string_view plain) {
        while (!plain.empty()) {
            const size_t line = plain.find('\n');
            const std::string_view part = plain.substr(0, line);
            if (!part.empty()) parsed_.push_back({std::string(part), now.style, now.underline, now.link});
            if (line == std::string_view::npos) return;
            parsed_.push_back({"\n", now.style});
            plain.remove_prefix(line + 1);
        }
    };
    for (std::string_view rest = markup_; !rest.empty();) {
        const size_t open = rest.find('<'), close = open == std::string_view::npos ? open : rest.find('>', open);
        if (close == std::string_view::npos) {  // a lonely "<" is a text
            text(rest);
            break;
        }
        text(rest.substr(0, open));
        const std::string_view tag = rest.substr(open + 1, close - open - 1);
        rest.remove_prefix(close + 1);
        const size_t from = tag.starts_with("/") ? 1 : 0;
        const std::string_view name = tag.substr(from, tag.find_first_of(" /", from) - from);
        if (name == "br") {
            parsed_.push_back({"\n", now.style});
        } else if (name == "cs") {
            Piece emote{.style = now.style, .link = now.link};
            emote.emote = attribute(tag, "id");
            parsed_.push_back(std::move(emote));
        } else if (from == 1) {
            // closes the innermost of its kind, with what was left open inside
            for (size_t i = outer.size(); i > 0; --i) {
                const Format& closed = i == outer.size() ? now : outer[i];
                if (closed.tag != name) continue;
                now = outer[i - 1];
                outer.resize(i - 1);
                break;
            }
        } else {
            outer.push_back(now);
            now.tag = name;
            if (name == "u") now.underline = true;
            if (name == "b") now.style.stroke = std::max(now.style.stroke, 0.6f), now.style.strokeColor = now.style.color;
            if (name == "a") {
                now.link = int(links_.size());
                links_.emplace_back(attribute(tag, "href"));
            }
            if (name != "font") continue;
            std::string_view size = attribute(tag, "size");
            if (const auto face = attribute(tag, "face"); size.empty() && face.starts_with("font")) size = face.substr(4);
            int points = 0;
            if (std::from_chars(size.data(), size.data() + size.size(), points).ec == std::errc{} && points > 0)
                now.style.size = float(std::min(points, 96));
            if (const auto c = colorOf(attribute(tag, "color"))) now.style.color = *c;
            const auto start = colorOf(attribute(tag, "start_color")), end = colorOf(attribute(tag, "end_color"));
            if (start && end) now.style.color = *start, now.style.gradientEnd = *end;
        }
    }
}

void HtmlLabel::layOut() {
    pieces_.clear();
    const float limit = options_.width > 0 ? options_.width : 1e9f;
    float x = 0, widest = 0, down = 0;
    size_t lineStart = 0;
    const float emptyLine = Font::lineHeight(Face::Text, options_.fontSize);
    const auto endLine = [&] {
        float height = lineStart == pieces_.size() ? emptyLine : 0;
        for (size_t i = lineStart; i < pieces_.size(); ++i) height = std::max(height, pieces_[i].height);
        for (size_t i = lineStart; i < pieces_.size(); ++i) pieces_[i].y = down + height;  // flipped below
        down += height + options_.lineGap;
        widest = std::max(widest, x);
        x = 0;
        lineStart = pieces_.size();
    };
    const auto put = [&](const Piece& like, std::string_view text, float width, float height) {
        Piece piece = like;
        piece.text = text;
        piece.x = x, piece.width = width, piece.height = height;
        x += width;
        pieces_.push_back(std::move(piece));
    };
    for (const Piece& piece : parsed_) {
        if (piece.text == "\n") {
            endLine();
            continue;
        }
        if (!piece.emote.empty()) {
            if (x > 0 && x + kEmoteSize > limit) endLine();
            put(piece, "", kEmoteSize, kEmoteSize);
            continue;
        }
        const float height = Font::lineHeight(piece.style.face, piece.style.size);
        std::string_view rest = piece.text;
        size_t taken = 0;
        float width = 0;
        while (taken < rest.size()) {
            std::string_view tail = rest.substr(taken);
            const float step = Font::advance(Font::next(tail), piece.style.face, piece.style.size);
            if (x + width + step > limit && x + width > 0) {
                if (taken > 0) put(piece, rest.substr(0, taken), width, height);
                endLine();
                rest.remove_prefix(taken);
                taken = 0, width = 0;
                continue;
            }
            width += step;
            taken = rest.size() - tail.size();
        }
        if (taken > 0) put(piece, rest, width, height);
    }
    if (lineStart < pieces_.size() || pieces_.empty()) endLine();
    const float total = std::max(0.f, down - options_.lineGap);
    for (Piece& p : pieces_) p.y = total - p.y;
    setContentSize({options_.width > 0 ? options_.width : widest, total});
}

int HtmlLabel::linkAt(Vec2 own) const {
    for (const Piece& p : pieces_)
        // a finger is thicker than a line of text
        if (p.link >= 0 && Rect{p.x - 4, p.y - 6, p.width + 8, p.height + 12}.contains(own)) return p.link;
    return -1;
}

std::string HtmlLabel::getText() const {
    std::string all;
    for (const Piece& p : parsed_) all += p.emote.empty() ? p.text : p.emote;
    return all;
}

void HtmlLabel::draw(Painter& painter) {
    for (const Piece& p : pieces_) {
        if (!p.emote.empty()) {
            if (const PicturePtr frame = Emotes::frame(p.emote, Clock::seconds()))
                painter.picture(*frame, {p.x + 1, p.y, kEmoteSize - 2, kEmoteSize - 2});
            continue;
        }
        Font::drawLine(painter, p.text, {p.x, p.y}, p.style, getColor());
        if (p.underline) painter.fill({p.x, p.y + 1, p.width, 1}, p.style.color);
    }
}
