#include "gamecore/events/GiftPage.h"

#include "engine/node/Shapes.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardGroup.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kPlate = 112, kAround = 16, kShade = 8;
constexpr Size kButton{170, 56};

class Page : public EventPage {
public:
    Page(const Place& place, const GiftPage& how) : EventPage(place), how_(how) {
        if (how.monster || !how.hero.empty()) addStage(place.size);
        else addGround(place.size);
        button_->setName("claim");
        button_->setCoolingTime(1);
        button_->setVisible(how.hasButton);
        button_->onClick([this] { press(); });
    }

    void onEnter() override {
        EventPage::onEnter();
        if (how_.closed) TimerManager::every(scope, 1, [this](float) { showButton(); });
    }

private:
    /// Somebody at the left, what he is about at the right.
    void addStage(Size size) {
        const float left = size.width * 0.5f, middle = (size.width + left) / 2, room = size.width - left - 2 * kAround;
        const auto* monster = gameconfig::monsterVO[how_.monster];
        Stage* stage = addChild(make<Stage>(Size{left, size.height}), Vec2{left / 2, size.height / 2}, -2);
        if (how_.monster) {
            stage->leaveAbove(-how_.beyond * size.height);
            stage->show(how_.monster);
        } else {
            stage->furnish(Stage::kSpring);
            stage->showNear("icon/head/halfhead/" + std::to_string(myRole().attr.category) + ".png");
        }
        addChild(ui::newCaption(monster ? std::string(monster->displayName) : how_.hero, 30),
                 Vec2{middle, size.height - 40});
        if (const std::string words = how_.news ? how_.news() : how_.text; !words.empty()) {
            text_ = addChild(
                make<HtmlLabel>(words,
                                HtmlLabel::Options{.width = room, .fontSize = 20, .phrases = true, .centered = true}),
                Vec2{middle, size.height - 108});
            text_->setAnchorPoint({0.5f, 0.5f});
        }
        constexpr float kFoot = 122;
        const float head = text_ ? 148 : 84;
        group_ = addChild(make<RewardGroup>(Size{room, size.height - head - kFoot}),
                          Vec2{middle, (size.height - head + kFoot) / 2});
        left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), Vec2{middle, 98});
        left_->setAnchorPoint({0.5f, 0.5f});
        button_ = addChild(ui::newRedButton("", {180, 58}), Vec2{middle, 48});
    }

    /// A picture behind it all, and what it brings along its foot.
    void addGround(Size size) {
        if (!how_.picture.empty()) {
            constexpr float kHidden = 8;  // the plate's corners are round
            addChild(ui::new9Spr(how_.picture, {size.width, size.height - kHidden}),
                     Vec2{size.width / 2, (size.height + kHidden) / 2}, -2);
        }
        constexpr float kGift = 220;
        if (how_.picture.empty() && size.height - kPlate > kGift) {
            const Vec2 middle{size.width / 2, kPlate + (size.height - kPlate) / 2 + 12};
            addChild(ui::newRays(), middle, -2);
            addChild(ui::newSpr("#rewardSquare/gift.png"), middle, -2);
        }
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, kPlate}), Vec2{size.width / 2, kPlate / 2}, -1);
        if (const std::string words = how_.news ? how_.news() : how_.text; !words.empty()) addWords(words, size);
        const int buttons = how_.hasButton + !how_.also.empty();
        constexpr float kWhere = 72;
        const float room = size.width - float(buttons) * (kButton.width + kAround) - 2 * kAround -
                           (how_.where.empty() ? 0 : kWhere + 10);
        if (!how_.where.empty())
            addChild(ui::newLabel(how_.where, {.size = 18, .color = ui::color::gold}),
                     Vec2{size.width - kAround - kWhere / 2, kPlate / 2})
                ->setAnchorPoint({0.5f, 0.5f});
        row_ = addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = room}),
                        Vec2{kAround + room / 2, kPlate / 2});
        if (!how_.promise.empty()) {
            promise_ = addChild(newPromise(), Vec2{kAround, kPlate / 2});
        }
        button_ = addChild(ui::newRedButton("", kButton), Vec2{size.width - kAround - kButton.width / 2, kPlate / 2});
        if (!how_.also.empty())
            addChild(ui::newBlueButton(how_.also, kButton), button_->getPosition() - Vec2{kButton.width + kAround, 0})
                ->onClick([this] { how_.goAlso(); });
        left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow, .stroke = 1}),
                         Vec2{size.width - kAround, kPlate + 16});
        left_->setAnchorPoint({1, 0.5f});
    }
    Owned<Node> newPromise() const {
        constexpr float kCell = GoodsItem::kSize, kApart = 16;
        auto all = ui::newNode({});
        const bool hasExample = how_.example.item;
        if (hasExample)
            all->addChild(ui::newGoodsItem(how_.example.item), {kCell / 2, 0})->setItemNum(how_.example.amount);
        all->addChild(ui::newCaption(how_.promise, 30), {hasExample ? kCell + kApart : kApart, 0})
            ->setAnchorPoint({0, 0.5f});
        return all;
    }
    void addWords(const std::string& words, Size size) {
        const bool isBeside = how_.wordsBeside;
        HtmlLabel::Options look{.width = size.width - 2 * kAround, .fontSize = 20, .stroke = 1};
        if (isBeside)
            look.width = size.width * 0.516f - kAround, look.fontSize = 19, look.lineGap = 8, look.phrases = true;
        text_ = addChild(make<HtmlLabel>(words, look), Vec2{kAround, kPlate + 8});
        text_->setAnchorPoint({0, 0});
        if (isBeside) {  // there the picture is dark
            text_->setAnchorPoint({0, 0.5f});
            text_->setPosition(kAround + 12, (kPlate + size.height) / 2);
            const Size words{text_->getContentSize().width + 28, text_->getContentSize().height + 24};
            addChild(ui::new9Spr("#common/celBg1_1.png", words),
                     Vec2{kAround - 2 + words.width / 2, (kPlate + size.height) / 2}, -1);
        } else if (!how_.picture.empty()) {
            const Size shade{size.width, text_->getContentSize().height + 2 * kShade};
            addChild(make<ColorBox>(shade, Color{16, 8, 5, 228}), Vec2{shade.width / 2, kPlate + shade.height / 2}, -1)
                ->setAnchorPoint({0.5f, 0.5f});
        }
    }

    void show(const EventRecord& now) override {
        // of several the first that is not over
        goal_ = now.goals.empty() ? Goal() : now.goals.front();
        for (const Goal& goal : now.goals)
            if (goal.state == Goal::Ready || goal.state == Goal::Ahead) {
                goal_ = goal;
                break;
            }
        if (how_.news && text_) text_->setString(how_.news());
        left_->setString(
            goal_.left >= 0 && goal_.state != Goal::Taken ? "奖励剩余：" + std::to_string(goal_.left) + "份" : "");
        const GoodsList rewards = how_.rewards ? how_.rewards() : goal_.rewards;
        if (row_) row_->setGoods(rewards), showInside(rewards);
        if (promise_) promise_->setVisible(rewards.empty());
        if (group_) group_->setGoods(rewards);
        showButton();
    }
    /// Beside a single bag stands what it holds.
    void showInside(const GoodsList& rewards) {
        if (inside_) std::exchange(inside_, nullptr)->removeSelf();
        const GoodsList held = Goals::inside(rewards);
        constexpr float kWord = 72, kBefore = GoodsItem::kSize + kWord;
        const Size room = row_->getContentSize();
        if (held.empty() || room.width < kBefore + GoodsItem::kSize) return;
        inside_ = row_->addChild(ui::newNode(room), 1);
        inside_
            ->addChild(ui::newLabel("内含", {.size = 20, .color = ui::color::yellow}),
                       Vec2{GoodsItem::kSize + kWord / 2, room.height / 2})
            ->setAnchorPoint({0.5f, 0.5f});
        const float wide = room.width - kBefore;
        inside_->addChild(make<RewardRow>(held, RewardRow::Options{.width = wide}),
                          Vec2{kBefore + wide / 2, room.height / 2});
    }
    void showButton() {
        const bool leads = goal_.state == Goal::Ahead && how_.go;
        const std::string* const kWords[] = {leads ? &how_.way : &how_.ahead, &how_.ready, &how_.taken, &how_.gone};
        button_->changeBtnImg(ui::facesOf(goal_.state == Goal::Ready ? "greenBtn" : "redBtn"));
        button_->setString(*kWords[goal_.state]);
        const bool isOpen = leads && whyClosed().empty();
        button_->setGrey(goal_.state != Goal::Ready && !isOpen);
        ui::setRedPoint(*button_, goal_.state == Goal::Ready || (isOpen && how_.closed && event.isReady(type)));
        const bool isReady = goal_.state == Goal::Ready && how_.hasButton;
        if (std::exchange(isReady_, isReady) == isReady) return;
        if (isReady)
            SystemGuideModule::addGuideOnViewChild(button_, {.text = "", .touchDismiss = true, .levelCheck = false});
        else SystemGuideModule::removeGuideOnViewChild(button_);
    }
    std::string whyClosed() const { return how_.closed ? how_.closed() : std::string(); }
    void press() {
        if (goal_.state == Goal::Ready) return how_.tripleGold ? askHowOften() : take(1);
        if (goal_.state == Goal::Taken)
            return NotifyOnScreen::add(how_.taken == GiftPage().taken ? "已经领取过该奖励" : how_.taken);
        if (goal_.state == Goal::Gone) return NotifyOnScreen::add("该奖励" + how_.gone);
        if (!how_.go) return NotifyOnScreen::add("尚未达成");
        if (const std::string why = whyClosed(); !why.empty()) return NotifyOnScreen::add(why);
        const Ref<Page> self(this);
        const bool leaves = how_.leaves;
        how_.go();
        if (self && leaves) leave();
    }
    void take(int times) {
        if (how_.claim) how_.claim(goal_.getClaim(), times);
        else claim(goal_.getClaim());
    }
    void askHowOften() {
        const Ref<Page> self(this);
        const auto answer = [self](int times) {
            return [self, times] {
                if (self) self->take(times);
            };
        };
        ui::createAlertView({.btns = {{"免费领取", answer(1)}, {"3倍领取", answer(3)}},
                             .text = "消耗" + std::to_string(how_.tripleGold) + "元宝可进行3倍领取哦！"});
    }

    const GiftPage how_;
    Goal goal_;
    bool isReady_ = false;  // then a hand points at the button
    HtmlLabel* text_ = nullptr;
    RewardRow* row_ = nullptr;  // one of both
    Node *inside_ = nullptr, *promise_ = nullptr;
    RewardGroup* group_ = nullptr;
    UIButton* button_;
    Label* left_;
};

}  // namespace

EventPage::Maker giftPage(GiftPage how) { return EventPage::of<Page>(std::move(how)); }
EventPage::Maker picturePage(std::string picture) {
    struct Alone : EventPage {
        Alone(const Place& place, const std::string& picture) : EventPage(place) {
            addChild(ui::new9Spr(picture, place.size), getBox().center());
        }
        void show(const EventRecord&) override {}
    };
    return EventPage::of<Alone>(std::move(picture));
}
