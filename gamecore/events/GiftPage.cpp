#include "gamecore/events/GiftPage.h"

#include "engine/node/Shapes.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kPlate = 112, kAround = 16, kShade = 8;
constexpr Size kButton{170, 56};

class Page : public EventPage {
public:
    Page(const Place& place, const GiftPage& how) : EventPage(place), how_(how) {
        const Size size = place.size;
        if (!how.picture.empty()) addChild(ui::new9Spr(how.picture, size), Vec2{size.width / 2, size.height / 2}, -2);
        if (how.monster) {
            const Size room{size.width, size.height - kPlate - 4};
            auto* stage = addChild(make<Stage>(room), Vec2{size.width / 2, size.height - room.height / 2}, -2);
            stage->setAnchorPoint({0.5f, 0.5f});
            stage->show(how.monster);
        }
        constexpr float kGift = 220;
        if (how.picture.empty() && !how.monster && size.height - kPlate > kGift) {
            const Vec2 middle{size.width / 2, kPlate + (size.height - kPlate) / 2 + 12};
            addChild(ui::newRays(), middle, -2);
            addChild(ui::newSpr("#rewardSquare/gift.png"), middle, -2);
        }
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, kPlate}), Vec2{size.width / 2, kPlate / 2}, -1);
        if (const std::string words = how.news ? how.news() : how.text; !words.empty()) {
            auto* text = text_ =
                addChild(make<HtmlLabel>(
                             words, HtmlLabel::Options{.width = size.width - 2 * kAround, .fontSize = 20, .stroke = 1}),
                         Vec2{kAround, kPlate + 8});
            text->setAnchorPoint({0, 0});
            if (!how.picture.empty() || how.monster) {
                const float high = text->getContentSize().height + 2 * kShade;
                // a list of short lines leaves the picture beside it free
                const bool isList = high > size.height / 3;
                const float own = make<HtmlLabel>(words, HtmlLabel::Options{.fontSize = 20})->getContentSize().width;
                const Size shade{isList ? std::min(size.width, own + 2 * kAround) : size.width, high};
                addChild(make<ColorBox>(shade, Color{0, 0, 0, 128}), Vec2{shade.width / 2, kPlate + high / 2}, -1)
                    ->setAnchorPoint({0.5f, 0.5f});
            }
        }
        const int buttons = how.hasButton + !how.also.empty();
        const float room = size.width - float(buttons) * (kButton.width + kAround) - 2 * kAround;
        rewards_ = addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = room}),
                            Vec2{kAround + room / 2, kPlate / 2});
        if (!how.promise.empty())
            addChild(ui::newCaption(how.promise, 30), Vec2{kAround + 12, kPlate / 2})->setAnchorPoint({0, 0.5f});
        button_ = addChild(ui::newRedButton("", kButton), Vec2{size.width - kAround - kButton.width / 2, kPlate / 2});
        button_->setName("claim");
        button_->setCoolingTime(1);
        button_->setVisible(how.hasButton);
        button_->onClick([this] { press(); });
        if (!how.also.empty())
            addChild(ui::newBlueButton(how.also, kButton), button_->getPosition() - Vec2{kButton.width + kAround, 0})
                ->onClick([this] { how_.goAlso(); });
        left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow, .stroke = 1}),
                         Vec2{size.width - kAround, kPlate + 16});
        left_->setAnchorPoint({1, 0.5f});
    }

    void onEnter() override {
        EventPage::onEnter();
        if (how_.closed) TimerManager::every(scope, 1, [this](float) { showButton(); });
    }

private:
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
        rewards_->setGoods(how_.rewards ? how_.rewards() : goal_.rewards);
        showButton();
    }
    void showButton() {
        const bool leads = goal_.state == Goal::Ahead && how_.go;
        const std::string* const kWords[] = {leads ? &how_.way : &how_.ahead, &how_.ready, &how_.taken, &how_.gone};
        button_->setString(*kWords[goal_.state]);
        const bool isOpen = leads && whyClosed().empty();
        button_->setGrey(goal_.state != Goal::Ready && !isOpen);
        ui::setRedPoint(*button_, goal_.state == Goal::Ready || (isOpen && how_.closed && event.isReady(type)));
        const bool isReady = goal_.state == Goal::Ready && how_.hasButton;
        if (std::exchange(isReady_, isReady) == isReady) return;
        if (isReady)
            SystemGuideModule::addGuideOnViewChild(button_,
                                                   {.text = "点击领取", .touchDismiss = true, .levelCheck = false});
        else SystemGuideModule::removeGuideOnViewChild(button_);
    }
    std::string whyClosed() const { return how_.closed ? how_.closed() : std::string(); }
    void press() {
        if (goal_.state == Goal::Ready) return how_.tripleGold ? askHowOften() : take(1);
        if (goal_.state != Goal::Ahead) return NotifyOnScreen::add("已经领取过该奖励");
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
    RewardRow* rewards_;
    UIButton* button_;
    Label* left_;
};

}  // namespace

EventPage::Maker giftPage(GiftPage how) {
    return [how = std::move(how)](const EventPage::Place& place) -> Owned<Node> { return make<Page>(place, how); };
}
