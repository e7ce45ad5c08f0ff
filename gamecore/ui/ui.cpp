/*
 * Makes the everyday nodes of the interface and hands them to the caller as owned objects, along
 * with a few helpers for placing, picture sheets and sound. Pictures are looked up by path, and
 * `newSpr` and `new9Spr` give a missing one a tiny size instead of failing. The standard buttons
 * run through `button`, `facesOf` and `newCustomButton`, so they differ only in faces and text
 * size. Pages carry drawing logic of their own: they look at the nodes around them whenever they
 * are drawn.
 */
#include "gamecore/ui/ui.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/node/ScrollArea.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/Plates.h"

namespace ui {

Owned<Label> newLabel(std::string text, TextStyle style) { return std::make_unique<Label>(std::move(text), style); }

Owned<Label> newLabelViaGoodsColor(std::string text, float size, int quality) {
    return newLabel(std::move(text), {.size = size, .color = goodsColor(quality), .stroke = 1});
}

Owned<DigitLabel> newLabelAtlas(std::string text, std::string_view image, float w, float h, char first) {
    return std::make_unique<DigitLabel>(std::move(text), Pictures::find(image), w, h, first);
}

/// Smaller brush letters can't be read on a phone.
static constexpr float kBrush = 28;

Owned<Node> newCaption(const std::string& pictureOrText, float fontSize) {
    // The first character alone decides, so a text that begins with "#" is taken for a path. The
    // font size has no effect on a picture.
    if (pictureOrText.starts_with("#")) return newSpr(pictureOrText);
    return newLabel(pictureOrText, {.size = fontSize,
                                    .color = Color::hex(0xfff3b0),
                                    .face = fontSize < kBrush ? Face::Text : Face::Title,
                                    .stroke = 2,
                                    .strokeColor = Color::hex(0x3a1a08),
                                    .gradientEnd = Color::hex(0xe6a030)});
}

static constexpr Size kNoPicture{1, 1};  // who scales one to a place divides by its size

Owned<Sprite> newSpr(std::string_view path) {
    auto sprite = std::make_unique<Sprite>(Pictures::find(path));
    if (!sprite->getPicture()) sprite->setContentSize(kNoPicture);
    return sprite;
}
static constexpr std::string_view kPaper = "#common/middleBj.png";

Owned<Sprite9> new9Spr(std::string_view path, Size size) {
    // Paper of a given size becomes a `Page` with its mountains; without a size it stays a plain
    // `Sprite9` as large as the picture.
    if (path == kPaper && size != Size{}) return newPage(size);
    auto picture = Pictures::find(path);
    // Must be read before the picture is moved into the sprite below.
    const Size own = picture ? picture->size : kNoPicture;
    return std::make_unique<Sprite9>(std::move(picture), size == Size{} ? own : size);
}

namespace {
/// Whether rows reach down to the end of a list's room; a chat that has just begun is as high as its room, too.
bool isFull(const ScrollArea& list) {
    const float room = list.getContentSize().height;
    const auto& rows = list.getContent()->getChildren();
    // In a room 500 high the content must be at least 400 high, and a visible row must have its
    // lower edge less than 100 above the foot. High content without rows counts as full too.
    if (list.getContent()->getContentSize().height < 0.8f * room) return false;
    return rows.empty() || std::ranges::any_of(rows, [&](const auto& row) {
               return row->isVisible() && row->getBoxInParent().y + list.getContentOffset().y < 0.2f * room;
           });
}

/// Whether a full list lies over most of a place on the screen: between its rows a picture is only specks.
bool isListOver(const Node& within, const Rect& place) {
    for (const auto& child : within.getChildren()) {
        if (!child->isVisible()) continue;
        const auto* list = dynamic_cast<const ScrollArea*>(child.get());
        // Only nodes that are not lists are searched deeper; a hidden node was skipped above with
        // everything inside it.
        if (!list && isListOver(*child, place)) return true;
        if (!list || !list->getContent() || !isFull(*list)) continue;
        const Rect both = list->toScreen().box(list->getBox()).cutBy(place);
        // Both sides are tested first, since two negative ones would multiply to a positive area.
        // For a place of 400 by 100 the list must cover more than 20000.
        if (both.width > 0 && both.height > 0 && both.width * both.height > 0.5f * place.width * place.height)
            return true;
    }
    return false;
}

// Paper that judges its surroundings anew at each draw, so it needs no notice when a list fills up
// or when it is moved to another window.
class Page : public Sprite9 {
public:
    explicit Page(Size size) : Sprite9(Pictures::find(kPaper), size) {}
    void draw(Painter& painter) override {
        const Node* panel = this;
        while (panel && !dynamic_cast<const BasePanel*>(panel)) panel = panel->getParent();
        if (panel && ui::hasGround(*panel)) {
            constexpr int kGlass = 178;  // dark enough for words
            const Painter::State outside = painter.enter({}, kGlass, false, false);
            Sprite9::draw(painter);
            // The outer state must be back before the strips are painted, or they would be drawn
            // with the settings meant for the glass.
            painter.leave(outside);
            return shadeAround(painter);
        }
        Sprite9::draw(painter);
        constexpr float kLowest = 140, rim = 2;
        const Size page = getContentSize();
        if (!land_ || page.height < kLowest) return;
        // A page 380 high shows the mountains at their own size, one of 190 at half of it, and
        // from 475 on they stop growing.
        const float scale = std::clamp(page.height / 380, 0.5f, 1.25f), height = land_->size.height * scale;
        Color ink = getColor();
        // The opacity is 80 at a height of 140, then 140 at 200, and stays at 150 from 210 on.
        ink.a = uint8_t(std::clamp(page.height - 60, 80.f, 150.f));  // calmer where words need the room
        float place = rim, x = rim;                                  // in the window
        // Adds up the offsets from the page to its window, so that pages side by side take their
        // cuts from one continuous strip.
        const Node* window = this;
        for (; window && !dynamic_cast<const BasePanel*>(window); window = window->getParent())
            place += window->getBoxInParent().x;
        const Node* around = window ? window : getParent();  // not every window is a panel
        if (around && isListOver(*around, toScreen().box({0, 0, page.width, height}))) return;
        // Where in the picture to begin: with a picture 1000 wide, a scale of 0.5 and a place of
        // 602, it is column 204. Negative places are raised to 0 because `fmod` keeps the sign and
        // the cut would start outside the picture.
        float from = std::fmod(std::max(0.f, place) / scale, land_->size.width);
        while (x < page.width - rim) {
            // Continuing that example on a page 600 wide: the first piece is 398 wide and uses up
            // the picture, the second starts at column 0 and fills the last 198, up to the rim.
            const float width = std::min(page.width - rim - x, (land_->size.width - from) * scale);
            painter.part(*land_, {from, 0, width / scale, land_->size.height}, {x, rim, width, height}, ink);
            x += width, from = 0;
        }
    }

private:
    /// Between two pages a bright ground would be a dazzling strip.
    void shadeAround(Painter& painter) const {
        constexpr float kRim = 3.5f;  // half of what lies between them
        constexpr Color kShade{14, 9, 6, 160};
        const Size page = getContentSize();
        // These two strips include the corners and the upright ones below do not, so the
        // translucent shade is nowhere laid on twice.
        for (const float y : {-kRim, page.height}) painter.fill({-kRim, y, page.width + 2 * kRim, kRim}, kShade);
        for (const float x : {-kRim, page.width}) painter.fill({x, 0, kRim, page.height}, kShade);
    }
    PicturePtr land_ = Pictures::find("#common/mountains.png");
};
}  // namespace
Owned<Sprite9> newPage(Size size) { return std::make_unique<Page>(size); }

// The right edge of the page under the centre of `on`, in the coordinates of `on`. The search
// climbs from the parent outwards and the first hit wins, so a nearer page goes before one further
// out. Without a page the answer is infinite, which works as "no limit" in a minimum.
float endOfPage(const Node& on) {
    for (const Node* around = on.getParent(); around; around = around->getParent())
        for (const auto& page : around->getChildren())
            if (dynamic_cast<const Page*>(page.get()) && page->isVisible() &&
                page->isHit(on.toScreen()(on.getBox().center())))
                return on.fromScreen(page->toScreen()({page->getContentSize().width, 0})).x;
    return INFINITY;
}

void changeSpr(Sprite* sprite, std::string_view path) {
    if (sprite) sprite->setPicture(Pictures::find(path));
}
Owned<Progress> newProgress(Progress::Kind kind, std::string_view picture, float percent) {
    auto bar = std::make_unique<Progress>(kind, Pictures::find(picture));
    bar->setPercentage(percent);
    return bar;
}

Owned<Node> newNode(Size size) { return std::make_unique<Node>(size); }
Owned<Node> newLayer(Size size, Color color) {
    // A fully transparent colour has nothing to paint, so the result is then a plain node and must
    // not be taken for a `ColorBox`.
    if (color.a == 0) return newNode(size);
    return std::make_unique<ColorBox>(size, color);
}

// "redBtn" becomes "#common/redBtn1.png" to "#common/redBtn3.png"; the three pictures have to
// exist under these names.
UIButton::Images facesOf(std::string_view button) {
    const std::string base = "#common/" + std::string(button);
    return {base + "1.png", base + "2.png", base + "3.png"};
}
static Owned<UIButton> button(const char* face, std::string text, Size size, float fontSize = 24) {
    return newCustomButton(facesOf(face), std::move(text), fontSize, size);
}
Owned<UIButton> newBlueButton(std::string text, Size size) { return button("blueBtn", std::move(text), size); }
Owned<UIButton> newRedButton(std::string text, Size size) { return button("redBtn", std::move(text), size); }
Owned<UIButton> newYellowButton(std::string text, Size size) { return button("yellowBtn", std::move(text), size); }
Owned<UIButton> newGreenButton(std::string text, Size size) { return button("greenBtn", std::move(text), size); }
Owned<UIButton> newCommonButton(std::string text, Size size) { return button("commonBtn", std::move(text), size); }
Owned<UIButton> newBlueButtonSmall(std::string text, Size size) {
    return button("blueSmallBtn", std::move(text), size, 20);
}
Owned<UIButton> newRedSmallButton(std::string text, Size size) {
    return button("redSmallBtn", std::move(text), size, 20);
}
Owned<UIButton> newCustomButton(UIButton::Images images, std::string text, float fontSize, Size size) {
    return std::make_unique<UIButton>(
        UIButton::Options{.images = std::move(images), .text = std::move(text), .fontSize = fontSize, .size = size});
}
Owned<UIButton> newHotArea(Size size) { return std::make_unique<UIButton>(UIButton::Options{.size = size}); }
Owned<UIButton> newCloseButton() {
    return std::make_unique<UIButton>(UIButton::Options{
        .images = {"#common/closebtn1.png", "#common/closebtn2.png", ""}, .sound = "s_windowclose.mp3"});
}

Owned<Node> newJiangFlag() {
    auto flag = std::make_unique<Sprite>(Pictures::find("#common/jiangbg.png"));
    const Size s = flag->getContentSize();
    flag->addChild(newSpr("#common/jiang.png"), {s.width / 2, s.height / 2});
    return flag;
}

bool addPlist(std::string_view path) { return Pictures::addSheet(path); }
void removePlist(std::string_view path) { Pictures::removeSheet(path); }

// Only sets the position and does not add the child. In a parent of 400 by 300, a fraction of
// (0.5, 1) with a shift of (0, -20) gives (200, 280).
void alignCenter(Node& parent, Node& child, Vec2 fraction, Vec2 shift) {
    const Size s = parent.getContentSize();
    child.setPosition(Vec2{s.width * fraction.x, s.height * fraction.y} + shift);
}

void playSound(std::string_view name) { GameMusicManager::playEffect("sounds/" + std::string(name)); }

}  // namespace ui
