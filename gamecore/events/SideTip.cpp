#include "gamecore/events/SideTip.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kSize{260, 215};
constexpr float kCross = 21, kBesideCross = 2 * (kCross + 32);  // the first line ends before it

class Card : public OfferCard {
public:
    explicit Card(SideTip tip) : isOnShow_(std::move(tip.isOnShow)) {
        setContentSize(kSize);
        const float middle = kSize.width / 2;
        addChild(ui::new9Spr("#common/new_alertbg.png", kSize), getBox().center(), -1);
        const auto words = [&](const std::string& text, float y, float free) {
            auto* label = addChild(make<HtmlLabel>(text, HtmlLabel::Options{.fontSize = 20}), Vec2{middle, y});
            label->setAnchorPoint({0.5f, 0.5f});
            label->setScale(std::min(1.f, (kSize.width - free) / std::max(1.f, label->getContentSize().width)));
        };
        words(tip.text, 180, kBesideCross);
        words(tip.prize, 154, 24);
        addChild(make<RewardRow>(tip.rewards,
                                 RewardRow::Options{.width = kSize.width - 24, .scale = 0.8f, .centered = true}),
                 Vec2{middle, 102});
        auto* button = addChild(ui::newBlueButton(tip.way, {140, 46}), Vec2{middle, 35});
        button->setName("go");
        button->onClick([this, go = tip.go] {
            const auto leads = go;
            removeSelf();
            leads();
        });
        auto* cross = addChild(ui::newCloseButton(), Vec2{kSize.width - kCross, kSize.height - kCross});
        cross->setName("closeBtn");
        cross->onClick([this] { removeSelf(); });
    }

private:
    bool isAnswered() const override { return isOnShow_ && isOnShow_(); }
    std::function<bool()> isOnShow_;
};

std::string nodeOf(const std::string& name) { return "SideTip_" + name; }
Node* find(const std::string& name) { return LayerManager().windowLayer->getChildByName(nodeOf(name)); }

}  // namespace

void SideTip::show(const std::string& name, SideTip tip) { OfferCard::show(make<Card>(std::move(tip)), nodeOf(name)); }
void SideTip::showNext(const std::string& name, int64_t missing, const Goal& next, std::function<void()> go,
                       std::function<bool()> isOnShow) {
    const auto* item = next.rewards.empty() ? nullptr : gameconfig::itemVO[next.rewards[0].typeid_];
    const std::string prize = HtmlUtil::font(next.prize, ui::goodsColor(item ? item->color : 1), 20);
    show(name, {.text = "再充值" + HtmlUtil::font(Goals::gold(missing), ui::color::yellow, 22),
                .prize = "可得" + prize,
                .rewards = next.rewards,
                .way = "查看详情",
                .go = std::move(go),
                .isOnShow = std::move(isOnShow)});
}
void SideTip::close(const std::string& name) {
    if (Node* card = find(name)) card->removeSelf();
}
bool SideTip::isThere(const std::string& name) { return find(name); }
