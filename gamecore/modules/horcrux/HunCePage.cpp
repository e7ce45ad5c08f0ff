/*
 * Shows one kind of artifact as a two-column list of cards, with the details of the chosen card
 * beside it. The entries are taken from the model's book once; later changes only overwrite
 * entries in place, so an index keeps meaning the same artifact. A selection in the list leads to
 * show, which throws away the old details and builds new ones, and a model change does the same
 * for the card already chosen. An id of 0 marks an artifact the hero doesn't have, and that
 * decides colours, marks and the button.
 */
#include "gamecore/modules/horcrux/HunCePage.h"

#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/TrainingText.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kCard{178, 150};
constexpr float kList = 384;

class Card : public Node {
public:
    Card() : Node(kCard) {
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{}), {kCard.width / 2, 92});
        name_ = addChild(ui::newLabel("", {.size = 19, .color = ui::color::def}), {kCard.width / 2, 26});
        worn_ = addChild(ui::newSpr("#horcrux/yizhuangbei.png"), {kCard.width / 2 + 25, 67}, 3);
    }
    void show(const p_hunqi& artifact) {
        // A copy, since the hole and the lock are cleared for display only. The worn mark must be
        // set before the hole is cleared, or it would never show.
        p_goods goods = artifact.goods;
        worn_->setVisible(goods.loadposition != 0);
        goods.loadposition = 0;
        goods.bind = false;  // a lock means here that one hasn't got it
        item_->setGoods(goods);
        item_->setOwned(goods.id != 0);
        name_->setString(GameUtil::getItemName(goods.typeid_));
        name_->setColor(goods.id ? ui::color::def : ui::color::grey);
    }

private:
    GoodsItem* item_;
    Label* name_;
    Node* worn_;
};

/// More and rarer ones for better qualities.
struct Stars {
    int count;
    const char* picture;
};
// Below quality 5 the count is 0, so no star is drawn and the picture goes unused.
Stars starsOf(int quality) {
    if (quality >= 7) return {9, "#horcrux/qstar.png"};
    if (quality == 6) return {7, "#horcrux/rstar.png"};
    return {quality == 5 ? 5 : 0, "#horcrux/ostar.png"};
}

}  // namespace

HunCePage::HunCePage(Size room, HorcruxModel::Kind kind)
    : BaseLayer({.enabled = false}), layout_("HunCePage"), entries_(HorcruxModel::getInstance().getBook(kind)) {
    setContentSize(room);
    addChild(ui::newPage({kList, room.height}), {kList / 2, room.height / 2}, -1);
    const Size info{room.width - kList - 8, room.height};
    info_ = addChild(ui::newNode(info), {kList + 8, 0});
    info_->addChild(ui::newPage(info), {info.width / 2, info.height / 2}, -1);
    // With no entries nothing can be chosen, so the empty panel is hidden.
    info_->setVisible(!entries_.empty());
    list_ =
        addChild(ui::newSimpleTableview(
                     {.count = int(entries_.size()),
                      .viewSize = {kList - 20, 3 * kCard.height + 8},
                      .cellSize = kCard,
                      .gap = 4,
                      .columns = 2,
                      .off = "#common/celBg1_1.png",
                      .on = "#common/celBg1_2.png",
                      .scrollBar = true},
                     [] { return make<Card>(); }, [this](Card& card, int i) { card.show(entries_[size_t(i) - 1]); }),
                 {10, (room.height - 3 * kCard.height - 8) / 2});
    list_->setName("cards");
    // Indices count from 1, and the check keeps show from reaching outside the entries.
    list_->setSelectItemHandler([this](int i) {
        if (i >= 1 && i <= int(entries_.size())) show(i);
    });
}

void HunCePage::onEnter() {
    BaseLayer::onEnter();
    HorcruxModel::getInstance().registerModelChanged(scope, &HorcruxModel::state, [this] { refreshSoon(); });
}
void HunCePage::refresh() {
    // Entries are replaced by type, not by id, because one not owned so far has id 0. An entry the
    // model no longer finds keeps its last state.
    for (p_hunqi& entry : entries_)
        if (const p_hunqi* own = HorcruxModel::getInstance().find(entry.goods.typeid_)) entry = *own;
    list_->flushView();
    // 0 means that nothing was chosen yet; otherwise the details are rebuilt from the entry just
    // updated.
    if (chosen_) show(chosen_);
}

void HunCePage::show(int index) {
    chosen_ = index;
    // A copy, so that the level assumed below doesn't get into the entry.
    p_hunqi artifact = entries_[size_t(index) - 1];
    const bool isOwn = artifact.goods.id != 0;
    // One not owned is described as it would be at level 1.
    if (!isOwn) artifact.goods.reinforce_result = 1;
    const p_goods& goods = artifact.goods;
    const int type = goods.typeid_;
    const auto* step = HorcruxModel::getStep(type, goods.reinforce_result);
    // Stays 0 when there is no step for this level; the bar below relies on that to avoid a
    // division by zero.
    const int64_t needed = step ? step->exp : 0;

    // All details hang on one node, so removing it clears them together. It must be replaced
    // before the first fact is added, as the helper below adds to it.
    if (facts_) facts_->removeSelf();
    facts_ = info_->addChild(ui::newNode(info_->getContentSize()));
    const auto fact = [&](const char* at, const char* caption, const std::string& text, Color color) {
        layout_.add(facts_,
                    make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {text, color}},
                                     MultiLabel::Options{.fontSize = 19, .gap = 6}),
                    at, {0, 0.5f});
    };
    const auto* item = gameconfig::itemVO[type];
    const Stars stars = starsOf(item ? item->color : 0);
    // Spreads the stars evenly around the layout point, 30 apart: five of them lie at -60, -30, 0,
    // 30 and 60.
    for (int i = 0; i < stars.count; ++i)
        facts_->addChild(ui::newSpr(stars.picture),
                         layout_.at("stars") + Vec2{30 * (float(i) - float(stars.count - 1) / 2), 0});
    layout_.add(facts_, ui::newCaption(GameUtil::getItemName(type), 26), "name");
    fact("level",
         "魂器等级:", std::to_string(goods.reinforce_result) + "/" + std::to_string(HorcruxModel::getMaxLevel(type)),
         ui::color::green);
    fact("exp", "魂器经验:", "", ui::color::def);
    auto* bar = layout_.add(facts_, make<ProgressBar>(ProgressBar::Options{.size = {230, 24}}), "bar");
    // Only an owned artifact can be at the top; one not owned shows its progress even if level 1
    // were the last.
    const bool isTop = isOwn && goods.reinforce_result >= HorcruxModel::getMaxLevel(type);
    // 7000000 of 28000000 gives 25. At the top level, or where no experience is needed, the bar is
    // full.
    bar->setPercentage(needed && !isTop ? float(double(artifact.exp) * 100 / double(needed)) : 100);
    bar->setString(isTop ? "MAX" : TrainingText::progress(artifact.exp, needed));
    fact("element", "魂器五行:", HorcruxModel::elementName(goods.wuxing), ui::color::white);
    fact("best", "最优五行:", HorcruxModel::elementName(HorcruxModel::getBestElement(type)), ui::color::white);
    const auto bonus = HorcruxModel::getBonus(goods);
    fact("bonus", "五行加成:", bonus.ofHundred(), bonus.isLoss() ? ui::color::red : ui::color::green);
    fact("bestBonus", "最优五行效果:", HorcruxModel::getBestBonus().ofHundred(), ui::color::orange);
    layout_.add(facts_,
                make<HtmlLabel>("<font color='#fcfaaf'>魂器效果：</font>" + std::string(step ? step->desc : ""),
                                HtmlLabel::Options{.width = info_->getContentSize().width - 40, .fontSize = 20}),
                "effect", {0, 1});

    const bool isWorn = goods.loadposition != 0;
    if (!isOwn) layout_.add(facts_, ui::newSpr("#horcrux/wjh.png"), "mark");
    UIButton* go = layout_.add(facts_, ui::newRedButton(!isOwn ? "前往猎魂" : isWorn ? "卸 下" : "穿 戴"), "go");
    go->setCoolingTime(1);
    // Takes the id by value, because the copy it comes from ends with this call. An id leads to
    // putting on or taking off through the same event; 0 opens the hunt and closes the book.
    go->onClick([id = goods.id] {
        if (id) return Dispatcher::dispatchEvent(EventType::M_HORCRUX_PUTON_PUTOUT, id);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LIE_HUN_VIEW, kOpen);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HUN_CE_VIEW, kClose);
    });
}
