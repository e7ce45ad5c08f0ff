#include "gamecore/common/goods/GoodsTipText.h"

#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/propertyName.h"
#include "gameconfig/ronglian.h"
#include "gameconfig/suitVO.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/modules/bag/GoodsModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr float kLeft = 20, kFont = 18;

GoodsTipText::GoodsTipText(float width) : Node(Size{width, used_}), hook_(addChild(ui::newNode({}))) {}

void GoodsTipText::node(Owned<Node> node, float gap) { add(std::move(node), kLeft, gap); }
void GoodsTipText::add(Owned<Node> node, float x, float gap) {
    if (!node) return;
    node->setAnchorPoint({0, 1});
    const float height = node->getBoxInParent().height;
    hook_->addChild(std::move(node), {x, -used_});
    used_ += height + gap;
    setContentSize({getContentSize().width, used_});
    hook_->setPosition(0, used_);
}

void GoodsTipText::title(std::string_view picture, MultiLabel::Parts beside) {
    if (used_ > 10) used_ += 8;
    beside.insert(beside.begin(), {.picture = std::string(picture)});
    // these pictures have some air around their words
    add(std::make_unique<MultiLabel>(beside, MultiLabel::Options{.fontSize = kFont, .color = ui::color::blue, .gap = 8}),
        kLeft - 8, 4);
}
void GoodsTipText::line(const MultiLabel::Parts& parts) {
    node(std::make_unique<MultiLabel>(parts, MultiLabel::Options{.fontSize = kFont, .color = ui::color::def}));
}
void GoodsTipText::text(const std::string& text) {
    std::string markup;
    for (char c : text) c == '\n' ? markup += "<br/>" : markup += c;
    node(std::make_unique<HtmlLabel>(
        markup, HtmlLabel::Options{.width = getContentSize().width - 2 * kLeft, .fontSize = kFont, .color = ui::color::def}));
}

// --- the sections that need no other feature ---

static std::string nameOf(std::string_view attribute) {
    const auto* row = gameconfig::propertyName[attribute];
    return std::string(row ? row->short_name : attribute);
}

static void baseAttributes(const GoodsModel& goods, GoodsTipText& text) {
    const auto attributes = goods.getEquipBaseAttr();
    if (attributes.empty()) return;
    const int level = goods.p_goods.tipin_level;
    text.title("#background/title_baseatt.png",
               level > 0 ? MultiLabel::Parts{{"(提品等级 +" + std::to_string(level) + ")"}} : MultiLabel::Parts{});
    for (const auto& a : attributes) text.line({{nameOf(a.key) + ": "}, {std::to_string(a.value), ui::color::white}});
}

static void eliteAttributes(const GoodsModel& goods, GoodsTipText& text) {
    const itemVORow& row = *goods.itemConfig;
    bool titled = false;
    for (const auto& [key, value] : {std::pair{"crit", row.crit}, {"crit_damage", row.crit_damage}, {"tough", row.tough},
                                     {"amplify", row.amplify}, {"immune", row.immune}}) {
        if (!value) continue;
        if (!std::exchange(titled, true)) text.title("#background/title_jingyingatt.png");
        text.line({{nameOf(key) + "：" + std::to_string(value), Color{233, 107, 175}}});
    }
}

static void fashion(const GoodsModel& goods, GoodsTipText& text) {
    if (!goods.isFashionClothes() || goods.itemConfig->desc.empty()) return;
    text.title("#background/title_des.png");
    text.text(std::string(goods.itemConfig->desc));
}

static void smelting(const GoodsModel& goods, GoodsTipText& text) {
    const auto* row = goods.p_goods.ronglian > 0 ? gameconfig::ronglian[goods.p_goods.ronglian] : nullptr;
    if (!row) return;
    const std::pair<const decltype(row->attr1)&, int> slots[] = {
        {row->attr1, row->num1}, {row->attr2, row->num2}, {row->attr3, row->num3}, {row->attr4, row->num4},
        {row->attr5, row->num5}, {row->attr6, row->num6}, {row->attr7, row->num7}};
    bool titled = false;
    for (int i = 0; i < std::min<int>(goods.itemConfig->ronglian_attr, int(std::size(slots))); ++i) {
        const auto [key, value] = GameUtil::getSmeltAttr(goods, slots[i].first, slots[i].second);
        if (value <= 0) continue;
        if (!std::exchange(titled, true)) text.title("#background/title_ronglianatt.png");
        text.line({{nameOf(key) + "：", i >= 3 ? ui::color::purple : ui::color::def}, {std::to_string(value)}});
    }
}

static std::vector<std::pair<int, GoodsTip::Section>>& sections() {
    struct All {
        std::vector<std::pair<int, GoodsTip::Section>> list{
            {20, baseAttributes}, {40, eliteAttributes}, {70, fashion}, {100, smelting}};
    };
    return singleton<All>().list;
}

void GoodsTip::addSection(int place, Section section) {
    auto& all = sections();
    all.insert(std::upper_bound(all.begin(), all.end(), place, [](int p, auto& s) { return p < s.first; }),
               {place, section});
}
void GoodsTip::writeSections(const GoodsModel& goods, GoodsTipText& text) {
    for (const auto& [place, write] : sections()) write(goods, text);
}
