#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Font.h"
#include "engine/draw/Picture.h"
#include "engine/node/Node.h"
#include "gamecore/ui/Theme.h"

/// Rich text: `font` (color, size, start_color + end_color), `b`, `u`, `a href`, `br`, `cs id="$NN"` (emote). Any other
/// "<" is a text; HtmlUtil::plain makes one of words that somebody else wrote.
/// Its size is right before it is on screen.
class HtmlLabel : public Node {
public:
    struct Options {
        float width = 0;  // 0: one natural line per break; else wraps there
        float fontSize = 22;
        Color color = ui::color::plain;
        float stroke = 0;
        float lineGap = 2;
        int lines = 0;          // at most: what is longer ends with "…"
        bool phrases = false;   // what is spoken breaks where the speaker takes a breath
        bool centered = false;  // more than two lines begin at one edge, as a block in the middle
    };
    /// The whole href value and the touched place on the screen.
    using LinkHandler = std::function<void(const std::string& href, Vec2 at)>;

    explicit HtmlLabel(std::string markup) : HtmlLabel(std::move(markup), Options{}) {}
    HtmlLabel(std::string markup, Options options, LinkHandler onLink = {});
    void setString(std::string markup);
    const std::string& getString() const { return markup_; }
    void setLinkHandler(LinkHandler onLink);
    std::string getText() const override;
    void draw(Painter&) override;

private:
    struct Piece {
        std::string text;
        TextStyle style;
        bool underline = false;
        int link = -1;      // index into links_
        std::string emote;  // its code instead of a text
        float x = 0, y = 0, width = 0, height = 0;
    };
    void parse();
    void layOut(bool balances = true);  // two lines in the middle
    void endWithDots(float x, float limit);
    int linkAt(Vec2 own) const;

    std::string markup_;
    Options options_;
    void listen();
    LinkHandler onLink_;
    std::vector<Piece> parsed_;  // in reading order; a text "\n" breaks the line
    std::vector<Piece> pieces_;  // placed
    std::vector<std::string> links_;
};
