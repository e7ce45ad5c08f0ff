/*
 * Checks text from single bytes up to drawn pixels: splitting UTF-8 into characters, choosing line
 * breaks, measuring widths and drawing styles. The break test asks a label for the place of each
 * character and rebuilds the lines from that, while the style test reads columns of the drawn
 * screen as strings. Both turn a layout into text that can be compared and printed.
 */
#include "engine/draw/Font.h"
#include "engine/node/Label.h"
#include "engine/tests/DrawFixture.h"

TEST(Text, StepsOverCharactersAndBrokenBytes) {
    // The second 中 lacks its last byte, and 0xff begins no character. Each of these three bytes
    // has to give one question mark and move on by one, or the "!" would be lost or the loop would
    // not end.
    std::string_view text = "a中\xe4\xb8!\xff";
    std::u32string read;
    while (!text.empty()) read += Font::next(text);
    EXPECT_EQ(read, U"a中\?\?!\?");
}

TEST_F(Drawing, TextBreaksWhereReadersExpectIt) {
    // widths in characters of Chinese; "/" stands where a line ends
    const struct {
        // Zero means no limit. A line may end early for the sake of the next: 四 would fit as the
        // fourth character, but goes down so that the comma does not begin a line. Nine characters
        // at width 4 break 4, 3, 2, since 4, 4, 1 would leave one alone.
        float width;
        std::string text;
    } cases[] = {
        {0, "一二三四五六七八九十"}, {4, "一二三四/五六七八/九十"},
        {4, "一二三/四，五六/七八"},  // no comma at the start of a line
        {4, "一二三/（四五）/六"},    // no bracket at the end of one
        {4, "一二/12345/三四"},       // numbers stay whole
        {4, "一二/46级四/五六"},      // and keep what they count
        {4, "hello /world /again"},   // blanks hang over the edge
        {2, "111/111/11"},            // a word longer than a line has to break
        {4, "一\n/二三四/五六"},      // nobody is left alone on the last one
        {4, "一二三四/五六七/八九"},
    };
    for (const auto& c : cases) {
        std::string plain = c.text;
        // The slash is only the mark for a break, so no case can have one in its own text.
        std::erase(plain, '/');
        Label label(plain, {.size = 20});
        label.setDimensions(c.width * 20, 0);
        std::string seen;
        float y = -1;
        for (std::string_view rest = plain; !rest.empty();) {
            const std::string_view from = rest;
            // The place is asked for by byte, not by character: what has been consumed so far is
            // the offset of the next one.
            const float line = label.getPlaceOf(plain.size() - rest.size()).y;
            // A new height means a new line. The -1 at the start keeps the first character from
            // counting as one.
            if (y >= 0 && line != y) seen += '/';
            y = line;
            Font::next(rest);
            seen += from.substr(0, from.size() - rest.size());
        }
        EXPECT_EQ(seen, c.text);
    }
}

TEST_F(Drawing, ColonsAndCommasAfterChineseLookAlike) {
    const auto width = [](const char* text) { return Font::width(text, Face::Text, 20); };
    // Only the colon right after a Chinese character is widened; the one between 12 and 30 stays
    // narrow. Three typed full stops shrink to the two characters of an ellipsis.
    for (const auto& [typed, printed] :
         {std::pair{"时间:12:30", "时间：12:30"}, {"一,二", "一，二"}, {"稍候。。。", "稍候……"}}) {
        EXPECT_FLOAT_EQ(width(typed), width(printed));
        EXPECT_FLOAT_EQ(Label(typed, {.size = 20}).getContentSize().width, width(printed));
    }
    EXPECT_LT(width("12:30"), width("12：30"));  // clocks and numbers stay as they are
}

TEST_F(Drawing, TextStylesAndSharpness) {
    const auto show = [&](TextStyle style, float x) {
        return root.addChild(std::make_unique<Label>("一", style), {x, 100});
    };
    const auto column = [&](float x) {
        std::string seen;
        // Runs from the top downwards, since y grows upwards, and leaves out the ground. The
        // result is one letter for each drawn row, with "?" for a blend.
        for (float y = 125; y > 75; --y) {
            const Color c = at(x, y);
            if (!isLike(c, kGround, 10))
                seen += isLike(c, {255, 255, 255}, 10) ? 'W'
                        : isLike(c, kRed, 10)          ? 'R'
                        : isLike(c, kBlue, 10)         ? 'B'
                                                       : '?';
        }
        return seen;
    };
    show({.size = 40}, 30);
    show({.size = 40, .stroke = 2, .strokeColor = kRed}, 90);
    show({.size = 40, .color = kRed, .shadow = {0, -12}, .shadowColor = kBlue}, 150);
    root.addChild(std::make_unique<Label>("中", TextStyle{.size = 40, .color = kRed, .gradientEnd = kBlue}),
                  {270, 100});
    auto* layer = root.addChild(std::make_unique<Node>());
    layer->setScale(1.333f, 1.125f);
    // Dividing by the layer's scale puts the label at 210, 100 on the screen, level with the plain
    // one at 30.
    layer->addChild(std::make_unique<Label>("一", TextStyle{.size = 40}), {210 / 1.333f, 100 / 1.125f});
    look();
    const std::string plain = column(30), rimmed = column(90), shadowed = column(150);
    EXPECT_NE(plain.find("WW"), plain.npos);
    EXPECT_LE(plain.size(), 5u) << plain;  // a soft row on either side at most
    EXPECT_EQ(column(210), plain) << "as sharp on a scaled layer";
    // A missing R would give npos, the largest value, and fail here.
    EXPECT_LT(rimmed.find('R'), rimmed.find("WW")) << rimmed;
    EXPECT_GT(rimmed.rfind('R'), rimmed.rfind("WW")) << rimmed;
    EXPECT_LT(shadowed.find("RR"), shadowed.find("BB")) << shadowed;
    // Needed besides the line above, which a missing BB would pass, its npos being larger than any
    // place.
    EXPECT_NE(shadowed.find("BB"), shadowed.npos);
    EXPECT_GT(at(270, 115).r, at(270, 115).b) << "a gradient runs from the top";
    EXPECT_LT(at(270, 90).r, at(270, 90).b) << "down";
}
