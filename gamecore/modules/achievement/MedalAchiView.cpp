/*
 * Shows the ladder of medals on the left, the next medal in the middle and, on the right, what it
 * gives and costs, with the button to get it. Medal ids are taken to run without a gap from
 * kFirstMedal to kLastMedal, so list index, id and picture number are turned into each other by
 * arithmetic. onEnter() subscribes, asks the server and draws at once from what the models hold;
 * later signals redraw. An upgrade only sends a deal, and the success event asks for the medals
 * again.
 */
#include "gamecore/modules/achievement/MedalAchiView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kRules = 58;
constexpr float kMenu = 226, kStep = 380;

AchievementModel& model() { return AchievementModel::getInstance(); }
std::string nameOf(int medal) {
    // A medal without a config row comes back as null and gets an empty name.
    const auto* item = gameconfig::itemVO[medal];
    return item ? std::string(item->name) : std::string();
}
int64_t score() { return ExchangeShopModel::getInstance().getScoreByType(ExchangeShopModel::CHENGJIU); }

class MedalCell : public TableCell {
public:
    static constexpr Size kSize{kMenu - 12, 88};
    MedalCell() {
        setContentSize(kSize);
        addChild(ui::new9Spr("#common/smallBj.png", {kSize.width - 4, kSize.height - 4}), getBox().center(), -1);
        Layout layout("MedalAchiViewItem");
        icon_ = layout.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 0.85f}),
                           "icon", {0.5f, 0.5f});
        name_ = layout.add(this, ui::newLabel("", {.size = 22, .face = Face::Title}), "name", {0, 0.5f});
        state_ = layout.add(this, ui::newLabel("", {.size = 18}), "state", {0, 0.5f});
    }
    void updateCell(int index) override {
        const int medal = AchievementModel::kFirstMedal + index - 1;
        // Counts instead of looking the id up, which holds as long as medals are gained in order:
        // with 3 in the list, cells 1 to 3 are owned and cell 4 is not.
        const bool isOwned = index <= int(model().medal_reward_list.size());
        icon_->setGoods({.typeid_ = medal, .num = 1});
        icon_->setGrey(!isOwned);
        // Read after setGoods(), so that it belongs to this cell's new medal. Without a config row
        // the name takes the colour of grade 0.
        const auto* item = icon_->getModel()->itemConfig;
        name_->setString(nameOf(medal));
        name_->setColor(ui::goodsColor(item ? item->color : 0));
        state_->setString(isOwned ? "已获得" : "未获得");
        state_->setColor(isOwned ? ui::color::green : ui::color::grey);
    }

private:
    GoodsItem* icon_;
    Label *name_, *state_;
};

/// The next one, as large as its page.
class MedalPicture : public GoodsItem {
public:
    MedalPicture() : GoodsItem(nullptr, Options{.clickEnable = true, .notShowEff = true, .ishidebg = true}) {}

private:
    std::string getImgPath() const override {
        // Picture numbers start at 1: kFirstMedal gives medal1.png, kFirstMedal + 4 gives
        // medal5.png. Without a model the path is empty.
        const GoodsModel* medal = getModel();
        return medal ? "#achievement/medal" +
                           std::to_string(medal->p_goods.typeid_ - AchievementModel::kFirstMedal + 1) + ".png"
                     : "";
    }
};

}  // namespace

MedalAchiView::MedalAchiView(Size room) {
    setContentSize(room);
    addChild(ui::newPage({kMenu, room.height}), Vec2{kMenu / 2, room.height / 2}, -3);
    // What the two side columns and two gaps of 6 leave: a room 1000 wide gives 382, reaching from
    // 232 to 614, and the right column begins at 620.
    const float middle = room.width - kMenu - kStep - 12;
    addChild(ui::newHall({middle, room.height}), Vec2{kMenu + 6 + middle / 2, room.height / 2}, -3);
    Layout layout("MedalAchiView");
    list_ = layout.add(
        this,
        ui::newTableview<MedalCell>({.count = AchievementModel::kLastMedal - AchievementModel::kFirstMedal + 1,
                                     .viewSize = {kMenu - 12, room.height - 12},
                                     .cellSize = MedalCell::kSize,
                                     .selected = 0,
                                     .light = "#common/goodsBjSelected2.png"}),
        "list");
    list_->setSelectItemHandler([this](int) { markNext(); });  // the page always tells about the next one
    name_ = layout.add(this, ui::newLabel("", {.size = 30, .face = Face::Title, .stroke = 1}), "name");
    layout.add(this, ui::newRays(), "medal", -1);
    icon_ = layout.add(this, make<MedalPicture>(), "medal", {0.5f, 0.5f});
    step_ = addChild(make<GrowthStep>(GrowthStep::Options{.size = {kStep, room.height},
                                                          .buttons = {{"升 级", [this] { upgrade(); }}},
                                                          .top = "已满级",
                                                          .price = "升级消耗金币：",
                                                          .progress = "当前积分："}),
                     Vec2{room.width - kStep / 2, room.height / 2});
    step_->setName("step");
    constexpr Vec2 kAboveButton{22, 90};
    // A child of step_, so it moves with that column. refresh() reserves 28 for it through the
    // content's room, and hides it when there is nothing left to buy.
    coins_ =
        step_->addChild(make<MultiLabel>(MultiLabel::Parts{{"当前拥有金币：", ui::color::def}, {"0"}}), kAboveButton);
    coins_->setAnchorPoint({0, 0.5f});
    step_->getButton()->setCoolingTime(1);
    layout.add(this, ui::newHelpButton(kRules), "helpBtn");
}

void MedalAchiView::onEnter() {
    // Captures nothing, so it serves as the first request and as the handler of both events below.
    const auto ask = [] { ProtoManager::send(m_achievement_medal_tos{}); };
    model().medal_already_get_list.connect(scope, [this] { refreshSoon(); });
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == ExchangeShopModel::CHENGJIU) refreshSoon();
    });
    // Both purses are watched because refresh() adds them up, and a change in either can alter the
    // colour of the sum.
    for (const auto purse : {&PlayerFacts::silver, &PlayerFacts::silver_bind})
        PlayerFacts::getInstance().registerModelChanged(scope, purse, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::EXCHANGE_NPC_DEAL_SUCCESS, ask);
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, ask);
    ask();
    ExchangeShopController::askScore(ExchangeShopModel::CHENGJIU);
    refresh();
    // Comes after refresh(), which marks the next medal; earlier, the selection would not point
    // there yet.
    list_->scrollToIndex(list_->getSelected());
}

void MedalAchiView::refresh() {
    const int next = model().getMedalNextID();
    // The last entry counts as the medal he has now. back() needs a filled list, hence the test;
    // null then stands for no medal.
    const auto *now =
                   model().medal_reward_list.empty() ? nullptr : gameconfig::itemVO[model().medal_reward_list.back()],
               *then = gameconfig::itemVO[next];
    // Leaves the page as it was when next has no config row, since the code below reads the row
    // without further tests. Even with all medals owned, next must name a row, because the title
    // and the picture still use it.
    if (!then) return;
    list_->flushView();
    markNext();
    name_->setString(nameOf(next));
    name_->setColor(ui::goodsColor(then->color));
    icon_->setGoods({.typeid_ = next, .num = 1});
    const bool isTop = model().hasAllMedals();
    const AchievementModel::Price price = AchievementModel::getPrice(next);
    GrowthStep::Content content{.now = now ? std::string(now->name) : "未获得",
                                .next = isTop ? "" : std::string(then->name),
                                .progress = GrowthStep::Progress{score(), price.score, "积分"},
                                .room = isTop ? 0.f : 28.f,  // of his coins
                                .isTop = isTop};
    const PlayerFacts& purse = PlayerFacts::getInstance();
    const int64_t coins = purse.silver + purse.silver_bind;
    // Part 2 is the number; part 1, the caption, keeps its text and colour.
    coins_->setString(std::to_string(coins), 2);
    coins_->setColor(coins >= price.coins ? ui::color::yellow : ui::color::red, 2);
    coins_->setVisible(!isTop);
    // whatever his class strikes with is one column
    const auto gain = [&](const char* caption, int32_t itemVORow::*column) {
        // The column is a pointer to a member, so one lambda reads the same field of both rows.
        // Attack 10 now and 15 next give "+10" and "+15"; without a medal the first is "+0", and
        // at the top the second is empty.
        const std::string own = "+" + std::to_string(now ? now->*column : 0);
        content.attributes.emplace_back(caption, own, isTop ? "" : "+" + std::to_string(then->*column));
    };
    gain("攻击：", &itemVORow::attack);
    gain("魔法：", &itemVORow::attack);
    gain("道术：", &itemVORow::attack);
    gain("防御：", &itemVORow::defense);
    gain("魔防：", &itemVORow::mofang);
    if (!isTop) content.costs = {{Money::BoundSilver, price.coins}};
    step_->show(content);
    SystemGuideModule::removeGuideOnViewChild(step_->getButton());
    // Hero rewards come first, as in AchievementView::showGuide(). Coins play no part, so the
    // arrow can appear while they are still too few.
    if (!isTop && score() >= price.score && !model().getHeroTipNum())
        SystemGuideModule::addGuideOnViewChild(step_->getButton(),
                                               {.text = "勋章升级", .dir = GuideTip::Dir::AboveLeft});
}

void MedalAchiView::markNext() {
    // Turns the id back into a list index, which starts at 1.
    list_->setDefaultSelectCell(model().getMedalNextID() - AchievementModel::kFirstMedal + 1);
}

/// Whether he has the coins says the server.
void MedalAchiView::upgrade() const {
    const int next = model().getMedalNextID();
    if (model().hasAllMedals()) return NotifyOnScreen::add("已满级");
    // The exact price is enough: at 500, a score of 499 is refused and 500 goes on to the deal.
    if (score() < AchievementModel::getPrice(next).score) return NotifyOnScreen::add("成就积分不足");
    ExchangeShopController::deal(next);
}
