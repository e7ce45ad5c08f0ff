/*
 * Tells what a sweep of a dungeon has brought, on a card with a picture beside it. The picture
 * shows the last monster of the result, or the land if none was slain. Words are built by textOf()
 * and placed in a scroll view, whose height depends on whether a row of rewards lies below. Both
 * the words and the row read the same message, and the close button removes the whole.
 */
#include "gamecore/modules/dungeon/ActivityTip.h"

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

static constexpr Size kSize{430, 400};
static constexpr float kHead = 66, kFoot = 20, kSide = 18, kLetters = 20;

/// The last and strongest of the slain, or where it was, under the banner.
static Owned<Node> newTriumph(const m_copy_sweep_toc& result, Size size) {
    auto stage = make<Stage>(size);
    constexpr float kBanner = 78;
    stage->leaveAbove(kBanner);
    if (result.monsters.empty()) stage->showLand(result.map_id);
    else stage->show(result.monsters.back());
    // its rays end with the picture
    Node* sky = stage->addChild(make<ClipNode>(size), Vec2{0, 0}, 5);
    sky->addChild(ui::newOutcome(true), {size.width / 2, size.height - kBanner / 2 + 4})->setScale(0.7f);
    return stage;
}

/// The card with the words stands in one frame with the triumph, which begins this far to its left.
ActivityTip::ActivityTip(const m_copy_sweep_toc& result) {
    constexpr float kLeft = 374, kPad = 16;
    // The frame is 374 + 430 = 804 wide and 400 high. The picture within it gets 358 by 320, which
    // leaves the pad at its left and room for the caption above.
    const Size whole{kLeft + kSize.width, kSize.height}, stage{kLeft - kPad, kSize.height - kHead - kFoot + 6};
    setContentSize(kSize);
    // Only the card counts as the size of this layer. The frame is its child and reaches 374 to
    // the left of it, behind the words.
    Node* frame = addChild(ui::newNode(whole), {-kLeft, 0}, -1);
    frame->addChild(ui::newShadow(whole), -2);
    frame->addChild(ui::new9Spr("#common/panel2.png", whole), frame->getBox().center(), -1);
    frame->addChild(ui::newCaption("副本扫荡", 30), {whole.width / 2, whole.height - 26});
    frame->addChild(newTriumph(result, stage), {kPad + stage.width / 2, kFoot + stage.height / 2});
    // what was won lies below the words
    constexpr float kCells = 1.1f, kRow = 104;
    constexpr int kExperience = 22800100, kSilver = 21000130;
    std::vector<IdCount> found;
    if (result.exp > 0) found.push_back({kExperience, result.exp});
    if (result.money > 0) found.push_back({kSilver, result.money});
    // Items come in groups of three numbers: the id first and the amount last. The middle one is
    // not used here, and an incomplete group at the end is ignored.
    for (size_t i = 0; i + 2 < result.items.size(); i += 3) found.push_back({result.items[i], result.items[i + 2]});
    const float foot = kFoot + (found.empty() ? 0 : kRow);
    // With rewards the foot is 124 and the words get 400 - 66 - 124 = 210 in height; without them
    // the foot is 20 and they get 314. The width is 394 in both cases.
    const Size text{kSize.width - 2 * kSide, kSize.height - kHead - foot};
    if (!found.empty())
        addChild(make<RewardRow>(GoodsList(found), RewardRow::Options{.width = text.width, .scale = kCells}),
                 {kSize.width / 2, kFoot + kRow / 2 - 4});
    const auto wordsWith = [&](float lineGap) {
        return make<HtmlLabel>(textOf(result),
                               HtmlLabel::Options{.width = text.width, .fontSize = kLetters, .lineGap = lineGap});
    };
    // The narrow gap is the fallback for long texts, which are then scrolled. The wider gaps are
    // tried in rising order, and the last one that still fits wins.
    auto words = wordsWith(6);
    for (const float gap : {10.f, 19.f})  // few of them fill the card too
        if (auto wider = wordsWith(gap); wider->getContentSize().height <= text.height) words = std::move(wider);
    addChild(ui::newScrollview(std::move(words), text), {kSide, foot});
    auto close = ui::newCloseButton();
    close->setName("closeBtn");
    close->onClick([this] { removeSelf(); });
    addChild(std::move(close), {kSize.width - 26, kSize.height - 26});
}

std::string ActivityTip::textOf(const m_copy_sweep_toc& result) {
    const auto value = [](const std::string& text) { return HtmlUtil::font(text, ui::color::green, kLetters); };
    std::string text = "您扫荡" + value(GameUtil::getMapName(result.map_id)) + "副本" + value("1") + "次<br/>击杀怪物:";
    std::string slain;
    const std::string indent = "　　　　　";  // as wide as the words before the first
    const float begin = Font::width(indent, Face::Text, kLetters);
    float end = begin;  // of what stands on the line: no name is broken
    // The names are measured and broken by hand, so that each new line begins under the first
    // name. Ids that the monster table does not know are left out.
    for (const int id : result.monsters) {
        const auto* monster = gameconfig::monsterVO[id];
        if (!monster) continue;
        if (!slain.empty()) slain += "、";
        const std::string name(monster->displayName);
        // The separator is measured with the name, because it will stand on the same line if
        // another name follows. A name that would pass the width of 394 starts a new line, and the
        // separator before it stays at the end of the old one.
        const float width = Font::width(name + "、", Face::Text, kLetters);
        if (end + width > kSize.width - 2 * kSide) slain += "<br/>" + indent, end = begin;
        slain += name, end += width;
    }
    if (!slain.empty()) text += value(slain);
    text +=
        "<br/>获得经验:" + value(std::to_string(result.exp)) + "<br/>获得金币:" + value(std::to_string(result.money));
    // The same groups of three as in the row of rewards, but here an item that the table does not
    // know gets no line.
    for (size_t i = 0; i + 2 < result.items.size(); i += 3)
        if (const auto* item = gameconfig::itemVO[result.items[i]])
            text += "<br/>掉落:" + value(std::string(item->name) + "x" + std::to_string(result.items[i + 2]));
    return text;
}
