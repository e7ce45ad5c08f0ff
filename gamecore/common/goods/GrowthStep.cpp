/*
 * Shows one step of an upgrade: the values before and after it, what it costs, its chance and
 * progress, and the buttons that start it. The constructor makes the page and the buttons, which
 * stay; show replaces what lies under content_ for each new step. Costs are laid from the bottom
 * up and attributes from the top down, and liftMaterials then uses the gap between them. On the
 * way showCosts collects tests in paid_, which refresh runs again after changes of money or bag to
 * grey the first button or wake it.
 */
#include "gamecore/common/goods/GrowthStep.h"

#include <algorithm>
#include <cmath>

#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kPad = 16, kLine = 34, kHead = 46, kFoot = 70, kGap = 10;
/// Attributes share the room there is, as long as all of them fit.
static constexpr float kTightLine = 27, kAiryLine = 42;
/// One or two are what the whole step is for: in large numbers, where there is room.
static constexpr float kSole = 104;
// One attribute needs a room of 46 + 4 + 104 = 154; two need more than 258 and no item among the
// costs. The head is counted even when there is none. showCosts, liftMaterials and showAttributes
// have to ask with the same room to agree on the layout.
bool GrowthStep::isSole(const Content& what, float room) {
    const size_t all = what.attributes.size();
    const bool hasItems = std::ranges::any_of(what.costs, [](const Cost& cost) { return cost.item != 0; });
    return (all == 1 && room >= kHead + 4 + kSole) || (all == 2 && !hasItems && room > kHead + 4 + 2 * kSole);
}
// For a table this takes its tallest row, 42, so the gap that liftMaterials derives is not
// overrated when rows are squeezed. Three attributes under a head make 3 * 42 + 50 = 176.
float GrowthStep::heightOf(const Content& what, float room) {
    return (isSole(what, room) ? kSole : kAiryLine) * float(what.attributes.size()) +
           (what.now.empty() ? 0 : kHead + 4);
}

GrowthStep::Attribute::Attribute(std::string attribute, int64_t from, int64_t to)
    : name(std::move(attribute)), now(std::to_string(from)), next(std::to_string(to)), rises(to > from) {}
// Texts have no larger or smaller, so any change counts as a rise. An empty next does not: it
// stands for a value that goes no further.
GrowthStep::Attribute::Attribute(std::string attribute, std::string from, std::string to)
    : name(std::move(attribute)), now(std::move(from)), next(std::move(to)), rises(!next.empty() && next != now) {}

GrowthStep::Attribute GrowthStep::Attribute::burden(std::string attribute, int64_t from, int64_t to) {
    Attribute asked(std::move(attribute), from, to);
    // A burden that grows is no gain: without rises it gets neither green nor an arrow, and
    // isBurden turns its new value yellow in the table.
    asked.rises = false, asked.isBurden = true;
    return asked;
}

GrowthStep::GrowthStep(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    const Size size = options_.size;
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    // The page reaches options_.head above the step's own size, while the contents are laid out
    // within that size.
    addChild(ui::newPage({size.width, size.height + options_.head}),
             {size.width / 2, (size.height + options_.head) / 2}, -2);
    // Buttons get equal columns: two on a step of 400 have 200 each, centres at 100 and 300, and
    // faces of 148. The max avoids a division by zero when there are none.
    const float room = size.width / float(std::max<size_t>(1, options_.buttons.size()));
    for (size_t i = 0; i < options_.buttons.size(); ++i) {
        const Button& what = options_.buttons[i];
        const Size face{std::min(148.f, room - 20), 52};
        auto button = i == 0 ? ui::newRedButton(what.text, face) : ui::newBlueButton(what.text, face);
        button->onClick(what.go);
        buttons_.push_back(addChild(std::move(button), {room * (float(i) + 0.5f), kFoot / 2 + 4}, 1));
    }
}

void GrowthStep::show(const Content& what) {
    if (content_) content_->removeSelf();
    content_ = addChild(ui::newNode(getContentSize()));
    // These point to nodes under the old content_ or ask them, so they have to go together with
    // it, before showCosts fills them again.
    paid_.clear(), materials_.clear(), wanted_ = summit_ = nullptr;
    for (UIButton* button : buttons_) button->setGrey(what.isTop);
    isTop_ = what.isTop;
    // Has to match the grey state just given to the buttons, because refresh touches the first
    // button only when this value changes.
    isReady_ = !what.isTop;
    hasWords_ = what.room > 0;
    // A step without progress counts as full; otherwise now has to reach whole before the button
    // can wake.
    isFull_ = !what.isTop && (!what.progress || what.progress->now >= what.progress->whole);

    // The order matters: the costs tell where the attributes may end, and liftMaterials moves
    // nodes that showCosts has made. Costs begin at 76 above buttons or at 16 without them, plus
    // the room that the page asks for.
    const float bottom = showCosts(what, (buttons_.empty() ? kPad : kFoot + 6) + what.room);
    const float top = getContentSize().height - 10;
    showAttributes(what, top, bottom);
    liftMaterials(what, top, bottom);
    refresh();
    refreshSoon();  // the page may know better which buttons still do something
}

void GrowthStep::onEnter() {
    for (const auto balance :
         {&PlayerFacts::gold, &PlayerFacts::gold_bind, &PlayerFacts::silver, &PlayerFacts::silver_bind})
        PlayerFacts::getInstance().registerModelChanged(scope, balance, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    // Covers what changed between show and entering.
    refresh();
}

/// Whoever made the button grey for another reason is not contradicted until the costs change.
void GrowthStep::refresh() {
    constexpr int kUnseen = 1;  // at the top nobody needs them; a tap where they stood still says why
    // Below the top a grey button still counts as seen. At the top a button has to be awake for
    // that, such as one that the page wakes again after show has greyed it.
    const auto isSeen = [this](const UIButton* button) {
        return button->isVisible() && (!isTop_ || !button->isGrey());
    };
    // The plate is rebuilt with each refresh, since its space depends on whether a button is still
    // seen.
    if (isTop_) showTop(std::ranges::none_of(buttons_, isSeen));
    // The last line of this method uses front(), so a step without buttons has to stop here.
    if (buttons_.empty()) return;
    const bool isAlone = std::ranges::count_if(buttons_, isSeen) == 1;
    const float width = getContentSize().width, room = width / float(buttons_.size());
    for (size_t i = 0; i < buttons_.size(); ++i) {
        UIButton* button = buttons_[i];
        button->setOpacity(isSeen(button) ? 255 : kUnseen);
        // A single seen button goes to the middle, the others keep their columns: with two on a
        // step of 400 the first moves from 100 to 200, and back when the second is seen again.
        button->setPosition(isAlone && isSeen(button) ? width / 2 : room * (float(i) + 0.5f), button->getPosition().y);
    }
    const bool isReady = isFull_ && canPay();
    if (std::exchange(isReady_, isReady) != isReady) buttons_.front()->setGrey(!isReady);
}

/// From the bottom up; answers where it ends.
float GrowthStep::showCosts(const Content& what, float y) {
    const float width = getContentSize().width;
    // 0 means that there is no line to share. The text about lacking progress reads it to decide
    // whether it fits behind the price.
    float priceEnd = 0;  // of the line that was added last
    // At the top there is nothing to pay. Instead the space for the plate is noted for showTop,
    // from y up to the lower end of the attributes, with at least 44 kept for it.
    if (what.isTop) {
        constexpr float kLeast = 44;
        // This equals the room that showAttributes gets afterwards, so both have the same answer
        // from isSole. The rows are counted with 34, the height used there at the top.
        const float space = getContentSize().height - 10 - y - kLeast;
        const float lines = isSole(what, space)
                                ? heightOf(what, space)
                                : float(what.attributes.size()) * kLine + (what.now.empty() ? 0 : kHead + 4);
        summitTop_ = getContentSize().height - 10 - lines, summitFoot_ = y;
        return y + kLeast;
    }
    const auto line = [&](Owned<Node> node) {
        node->setAnchorPoint({0, 0.5f});
        priceEnd = kPad + 6 + node->getContentSize().width;
        content_->addChild(std::move(node), {kPad + 6, y + 13});
        y += 28;
    };
    // Things are only gathered in the first loop; they are laid out later, above the money and the
    // chance.
    std::vector<const Cost*> items;
    auto prices = ui::newNode({});  // beside each other
    for (const Cost& cost : what.costs) {
        if (cost.item) {
            items.push_back(&cost);
            continue;
        }
        // 0 for the first price, so that one alone carries the caption; later ones start 20 behind
        // the one before.
        const float end = prices->getContentSize().width;
        auto* price = prices->addChild(make<CostLine>(end ? "" : options_.price), Vec2{end ? end + 20 : 0, 13});
        // A cost with a unit brings along what the player has; one without is told by its kind of
        // money.
        if (cost.unit.empty()) price->setCost(cost.money, cost.need);
        else price->setCost(cost.unit, cost.need, cost.have, cost.tellsHave);
        // The test is kept and not its result, as the answer may change while the step is open.
        paid_.push_back([price] { return price->isEnough(); });
        prices->setContentSize({price->getBoxInParent().right(), 26});
    }
    // Without prices no line is used up. A row that is too long shrinks: 480 on a step of 400 has
    // 400 - 32 - 12 = 356 and is scaled to about 0.74.
    if (const float wide = prices->getContentSize().width; wide > 0) {
        prices->setScale(std::min(1.f, (width - 2 * kPad - 12) / wide));
        line(std::move(prices));
    }
    if (what.chance) {
        char percent[16];
        // %g drops needless zeros: 12.5 reads 12.5% and 100 reads 100%.
        std::snprintf(percent, sizeof percent, "%g%%", *what.chance);
        auto chance = make<MultiLabel>(MultiLabel::Parts{
            {options_.chance, ui::color::def}, {percent, *what.chance < 100 ? ui::color::gold : ui::color::green}});
        // The chance stands at the left when it follows a price, when there are no things, or when
        // these have a caption at the left as well.
        if (priceEnd || items.empty() || !options_.materials.empty()) {
            line(std::move(chance));
        } else {  // alone below the things, which lie in the middle
            content_->addChild(std::move(chance), {width / 2, y + 13})->setAnchorPoint({0.5f, 0.5f});
            y += 28;
        }
    }
    if (!items.empty()) {
        const float step = GoodsItem::kSize + 14;
        const float row = step * float(items.size());
        float middle = width / 2;
        if (!options_.materials.empty()) {
            Node* name = wanted_ = content_->addChild(
                ui::newLabel(options_.materials, {.size = 20, .color = ui::color::def}), {kPad + 6, y + 43});
            name->setAnchorPoint({0, 0.5f});
            // The row stays in the middle of the step unless it would come closer than 10 to the
            // end of the caption; then it moves right.
            middle = std::max(middle, name->getBoxInParent().right() + 10 + row / 2);
        }
        // The centre of the first thing: three of them with a step of s around the middle m start
        // at m - s.
        float x = middle - (row - step) / 2;
        for (const Cost* cost : items) {
            auto* material = content_->addChild(make<MaterialItem>(cost->item, cost->need), {x, y + 43});
            materials_.push_back(material);
            paid_.push_back([material] { return material->isEnough(); });
            x += step;
        }
        y += GoodsItem::kSize + 12;
        // The things fill this row, so a text about lacking progress has to take a line of its own
        // above them.
        priceEnd = 0;
    }
    if (what.progress && what.progress->now < what.progress->whole && !what.progress->of.empty()) {
        // why the button is grey: behind the price, or on a line of its own where that is long
        auto lacks =
            ui::newLabel(what.progress->of + "还差" + std::to_string(what.progress->whole - what.progress->now),
                         {.size = 18, .color = ui::color::red});
        const float end = width - kPad - 6;
        // On a step of 400 the end is 378. A price that ends at 200 and a text of 100 need 312, so
        // they share the line. Its middle is y - 15, as the line was placed at y + 13 before y
        // rose by 28.
        if (!priceEnd || priceEnd + 12 + lacks->getContentSize().width > end) y += 28;
        lacks->setAnchorPoint({1, 0.5f});
        content_->addChild(std::move(lacks), {end, y - 15});
    }
    if (what.progress) {
        float left = kPad;
        if (!options_.progress.empty()) {
            Node* name = content_->addChild(ui::newLabel(options_.progress, {.size = 20, .color = ui::color::def}),
                                            {kPad + 6, y + 16});
            name->setAnchorPoint({0, 0.5f});
            // The bar begins behind its caption, so a longer caption shortens the bar.
            left = name->getBoxInParent().right() + 4;
        }
        const float right = width - kPad;
        content_
            ->addChild(make<ProgressBar>(ProgressBar::Options{.size = {right - left, 26}}),
                       {(left + right) / 2, y + 16})
            ->setProgress(what.progress->now, what.progress->whole);
        y += 34;
    }
    return y;
}

/// Few attributes leave a wide gap: there it lies on the trigrams, as whatever is forged.
void GrowthStep::liftMaterials(const Content& what, float top, float bottom) {
    constexpr float kWide = 70, kMost = 230, kName = 20;
    const auto cost = std::ranges::find_if(what.costs, [](const Cost& c) { return c.item != 0; });
    const auto* item = cost == what.costs.end() ? nullptr : gameconfig::itemVO[cost->item];
    // The item's row is tested here as well, so the branches that write the name may use it once
    // isNamed holds.
    const bool isNamed = materials_.size() == 1 && !wanted_ && item;  // a single one is what the page is about
    // Estimated lower edge of the attributes. Things are lifted when at least 70 lies between it
    // and the costs and no progress bar is in the way.
    const float end = top - heightOf(what, top - bottom);
    const bool isTight = what.progress || end - bottom < kWide;
    // The captioned row moves up by half the gap: with end at 180 and bottom at 140 that is 20.
    if (wanted_ && isTight && !what.progress && end > bottom) {  // in the middle of their room
        wanted_->setPosition(wanted_->getPosition() + Vec2{0, (end - bottom) / 2});
        for (Node* part : materials_) part->setPosition(part->getPosition() + Vec2{0, (end - bottom) / 2});
    }
    if (materials_.empty() || (wanted_ && isTight)) return;
    if (isTight) {
        if (!isNamed) return;
        constexpr float kBeside = 12, kOverCount = 13;
        MaterialItem* material = materials_[0];
        Node* name = content_->addChild(ui::newLabelViaGoodsColor(std::string(item->name), kName, item->color), Vec2{});
        // Thing and name are centred as a pair: a name of 88 and the distance of 12 shift the
        // thing by 50 to the left.
        const float aside = (name->getContentSize().width + kBeside) / 2;
        material->setPosition(material->getPosition() - Vec2{aside, 0});
        name->setAnchorPoint({0, 0.5f});
        name->setPosition(material->getPosition() + Vec2{GoodsItem::kSize / 2 + kBeside, kOverCount});
        // The count goes into a label of its own, 26 below the name, which the material gets to
        // write into.
        Label* count =
            content_->addChild(ui::newLabel("", {.size = 20}), name->getPosition() - Vec2{0, 2 * kOverCount});
        count->setAnchorPoint({0, 0.5f});
        material->tellCountIn(*count);
        return;
    }
    // Takes back what showCosts added for the row of things, to find where it began. This holds
    // because a progress bar, which would lie above them, has already led to the tight case.
    const float from = bottom - GoodsItem::kSize - 12, middle = (from + end) / 2;
    for (Node* material : materials_) material->setPosition(material->getPosition().x, middle);
    const float round = std::min(end - from - 12, kMost), centre = getContentSize().width / 2;
    content_->addChild(ui::newTrigrams(round), {centre, middle}, -1);
    // With the caption above them the things no longer need to keep clear of it, so they are
    // centred anew. The first lies half the row's steps left of the centre: one step for three
    // things.
    if (wanted_) {  // over them
        constexpr float kOver = 16, kStep = GoodsItem::kSize + 14;
        wanted_->setAnchorPoint({0.5f, 0.5f});
        wanted_->setPosition(centre, middle + GoodsItem::kSize / 2 + kOver / 2);
        float x = centre - kStep * float(materials_.size() - 1) / 2;
        for (Node* material : materials_) material->setPosition(x, middle - kOver), x += kStep;
        return;
    }
    constexpr float kLarger = 1.3f;
    if (!isNamed) return;
    materials_[0]->setScale(kLarger);
    // Raised by half the name's height, which makes room for the name below.
    materials_[0]->setPosition(centre, middle + kName / 2);
    content_
        ->addChild(ui::newLabelViaGoodsColor(std::string(item->name), kName, item->color),
                   {centre, middle - GoodsItem::kSize * kLarger / 2 - kName / 2 - 2})
        ->setAnchorPoint({0.5f, 0.5f});
}

void GrowthStep::showTop(bool isAlone) {
    // With no button seen and no words from the page, the space reaches down to 16 and the plate
    // gets the place of the buttons too. summitTop_ and summitFoot_ come from showCosts, which
    // sets them at the top only.
    const float width = getContentSize().width, bottom = isAlone && !hasWords_ ? kPad : summitFoot_,
                room = summitTop_ - bottom;
    if (summit_) summit_->removeSelf();
    // In a low room the plate stays 24 above the lower end; in a roomy one it goes to the middle.
    summit_ = content_->addChild(ui::newSummit(options_.top, room, width - 2 * kPad),
                                 {width / 2, bottom + (room > ui::kSummit ? room / 2 : 24)});
}

Owned<Node> ui::newSummit(const std::string& words, float room, float width) {
    const bool isRoomy = room > kSummit;
    auto summit = newNode({});
    auto caption = newCaption(words, isRoomy ? 32 : 26);
    // The rays grow with the room up to a scale of 0.7, which they reach at 182.
    if (isRoomy) summit->addChild(newRays())->setScale(std::min(0.7f, room / 260));
    const Size band{caption->getContentSize().width + (isRoomy ? 120 : 80), isRoomy ? 52.f : 42.f};
    Node* plate = summit->addChild(newNode({}));
    plate->addChild(new9Spr("#common/nameband.png", band));
    plate->addChild(std::move(caption));
    // The plate alone is fitted to the width; the rays follow the room.
    plate->setScale(std::min(1.f, width / band.width));
    return summit;
}

/// What the columns are of, over their ends; long names share the line's middle.
void GrowthStep::showHead(const Content& what, float y, float now, float next) {
    if (what.now.empty()) return;
    constexpr float kBeside = 32;
    const float width = getContentSize().width, middle = width / 2;
    content_->addChild(ui::new9Spr("#common/smalltitlebg.png", {width - 2 * kPad, kHead - 6}), {middle, y}, -1);
    Node* from = content_->addChild(ui::newCaption(what.now, 24), {middle, y});
    // A single caption stays in the middle, without an arrow.
    if (what.next.empty()) return;
    Node* to = content_->addChild(ui::newCaption(what.next, 24), {middle + kBeside, y});
    const float start = next - to->getContentSize().width;
    // The captions stand over their columns if the first fits to the left of its numbers' edge and
    // more than 54 remains between the two for the arrow. Otherwise both gather around an arrow in
    // the middle, 32 away from it.
    const bool isOver = from->getContentSize().width < now - kPad && start - now > 2 * kBeside - 10;
    const float arrow = isOver ? (now + start) / 2 : middle;
    content_->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {arrow, y});
    from->setAnchorPoint({1, 0.5f}), to->setAnchorPoint({0, 0.5f});
    from->setPosition(isOver ? now : middle - kBeside, y);
    if (isOver) to->setPosition(start, y);
}

void GrowthStep::showAttributes(const Content& what, float top, float bottom) {
    // numbers end at one line each; the arrows have their own column
    const float room = top - bottom;
    const float width = getContentSize().width, arrow = width - kPad - 14, next = arrow - 18;
    const float head = top - kHead / 2;
    // The room was measured before this, because isSole counts the head itself.
    if (!what.now.empty()) top -= kHead + 4;
    const auto& attributes = what.attributes;
    if (isSole(what, room)) {
        showHead(what, head);
        constexpr float kMost = 136;
        const bool isAlone = attributes.size() == 1 || what.isTop;  // what else there is lies below
        // Two attributes share the space with up to 136 each; one alone, or any at the top, takes
        // 104. The band is centred in its share: in one of 130 it starts 13 lower.
        const float high = isAlone ? kSole : std::min(kMost, (top - bottom) / float(attributes.size()));
        for (const Attribute& a : attributes) showSole(a, top - (high - kSole) / 2), top -= high;
        return;
    }
    const float all = top - bottom - kGap;
    const float share = std::floor(all / float(std::max<size_t>(1, attributes.size())));
    // With 300 left, 8 attributes get rows of 37. For 12 the share is 25, below the limit of 27,
    // so the rows go back to 34 and the list scrolls. At the top they are 34 as well, as showCosts
    // has reckoned.
    const float high = what.isTop || share < kTightLine ? kLine : std::min(share, kAiryLine);
    // long numbers keep clear of their names, as far as those behind the arrow leave room
    constexpr float kApart = 10;
    const auto widthOf = [](const std::string& s) { return ui::newLabel(s, {.size = 20})->getContentSize().width; };
    // Right edge of the present values. It starts at 57% of the width and moves right for long
    // names or numbers, while end moves left for long new values; where the two collide, end wins.
    float now = width * 0.57f, end = next;
    for (const Attribute& a : attributes) {
        now = std::max(now, kPad + 8 + widthOf(a.name) + kApart + widthOf(a.now));
        end = std::min(end, next - widthOf(a.next) - kApart);
    }
    now = std::min(now, end);
    showHead(what, head, now, next);
    // Copies what it needs, since it is handed on to the table view and must not refer to locals
    // of this method.
    const auto row = [=, isTop = what.isTop](Node& line, const Attribute& a, bool isDark) {
        const auto text = [&](const std::string& s, float x, float left, Color color) {
            // Positions are given as on the step, but a row begins at kPad, hence the subtraction.
            Node* label = line.addChild(ui::newLabel(s, {.size = 20, .color = color}), {x - kPad, high / 2});
            label->setAnchorPoint({left, 0.5f});
        };
        if (isDark) line.addChild(ui::newLayer({width - 2 * kPad, high}, {0, 0, 0, 60}), -1);
        text(a.name, kPad + 8, 0, ui::color::def);
        // At the top a value that does not change is told once, in the right column.
        if (isTop && (a.next.empty() || a.next == a.now)) return text(a.now, next, 1, ui::color::white);
        text(a.now, now, 1, ui::color::white);
        const bool rises = a.rises && !isTop;
        // Green is for a gain, yellow for a burden and grey for the rest, which includes what is
        // still to come at the top.
        text(a.next.empty() ? "MAX" : a.next, next, 1,
             rises        ? ui::color::green
             : a.isBurden ? ui::color::yellow
                          : ui::color::grey);
        if (rises) line.addChild(ui::newSpr("#common/up2.png"), {arrow - kPad, high / 2});
    };
    // whole lines only, and air before what the step costs
    const float rows = std::max(high, std::floor(all / high) * high);
    const float inner = width - 2 * kPad;
    content_->addChild(ui::newSimpleTableview(
                           {.count = int(attributes.size()),
                            .viewSize = {inner, rows},
                            .cellSize = {inner, high},
                            .selected = 0,
                            .scrollBar = true},
                           [] { return std::make_unique<Node>(); },
                           [attributes, row](Node& line, int i) {
                               // Clears the row first, so filling it twice does not stack labels.
                               line.removeAllChildren();
                               // The table counts from 1: row 1 reads attribute 0, and odd rows
                               // get the dark ground.
                               row(line, attributes[size_t(i) - 1], i % 2);
                           }),
                       {kPad, top - rows});
}

void GrowthStep::showSole(const Attribute& a, float top) {
    const float width = getContentSize().width, middle = width / 2, inner = width - 2 * kPad;
    Node* band = content_->addChild(ui::newLightBand({inner, kSole - 12}), {middle, top - kSole / 2});
    const auto text = [&](const std::string& words, float size, Color color, Vec2 at, float side = 0.5f) {
        Node* label = band->addChild(ui::newLabel(words, {.size = size, .color = color}), at);
        label->setAnchorPoint({side, 0.5f});
        // A centred text may fill the band, one beside the arrow has half of it less 24. With an
        // inner width of 368 that is 160, so a number of 200 shrinks to 0.8.
        label->setScale(std::min(1.f, (side == 0.5f ? inner : inner / 2 - 24) / label->getContentSize().width));
    };
    const float half = inner / 2, low = 30, high = kSole - 12 - 22;
    constexpr float kColon = 5;  // half of the air behind a Chinese one
    text(a.name, 20, ui::color::def, {half + (a.name.ends_with("：") ? kColon : 0), high});
    // Without a change there is one number in the middle and no arrow.
    if (a.next.empty() || a.next == a.now) return text(a.now, 28, ui::color::white, {half, low});
    band->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {half, low})->setScale(0.8f);
    text(a.now, 26, ui::color::white, {half - 24, low}, 1);
    // Relies on isTop_, which show has to set before it lays out the attributes.
    text(a.next, 26, isTop_ ? ui::color::grey : ui::color::green, {half + 24, low}, 0);
}

bool GrowthStep::canPay() const {
    // A step without costs has no tests and counts as paid; otherwise the first unmet cost settles
    // it.
    for (const auto& paid : paid_)
        if (!paid()) return false;
    return true;
}
