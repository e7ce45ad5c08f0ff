#include "gamecore/modules/crossServer/CSOneVsOneEnterView.h"

#include "gameconfig/cross1V1.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/events/ContestEntry.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossServer/CSOneVsOneView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/ui.h"

using Model = OneVsOneModel;
static constexpr int kActivity = 41, kRules = 48, kMerit = 3;

CSOneVsOneEnterView::CSOneVsOneEnterView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    Model::getInstance().showsRewards ? showRankView(true) : showEnterView();
}

void CSOneVsOneEnterView::onEnter() {
    Model& model = Model::getInstance();
    askAnew(scope, [] { ProtoManager::send(m_cross_1v1_reward_info_tos{}); });
    model.registerModelChanged(scope, &Model::reward, [this] { refreshSoon(); });
    model.registerModelChanged(scope, &Model::showsRewards, [this](bool wanted) {
        if (wanted) showRankView(true);
    });
    ExchangeShopModel::getInstance().update_zhangong_exchange_log.connect(scope, [this] {
        if (isEntry_) showEnterView();
    });
}
void CSOneVsOneEnterView::refresh() {
    if (isEntry_) addPodium();
}

void CSOneVsOneEnterView::showEnterView() {
    isEntry_ = true;
    if (content_) content_->removeSelf();
    const auto* row = gameconfig::cross1V1[1];
    content_ = addChild(make<ContestEntry>(
        getContentSize(),
        ContestEntry::Options{
            .activities = {kActivity},
            .rules = kRules,
            .enter = [map = row ? row->waitMapID : 0] { CrossHub::enter(map); },
            .picture = "#crossServer/podium.png",
            .more = {
                {"排名奖励", [this] { showRankView(false); }},
                {"战功奖励", [] { Dispatcher::openByName("OPEN_CLOSE_EXCHANGE_VIEW", OpenClose{.index = kMerit}); },
                 [] { return ExchangeShopModel::getInstance().hasZhangongReward(); }}}}));
    podium_ = nullptr;
    addPodium();
}

/// The first three of the last tournament, the best one in the middle and higher.
void CSOneVsOneEnterView::addPodium() {
    if (podium_) podium_->removeSelf();
    podium_ = content_->addChild(ui::newNode({}), {0, 0}, 1);
    Node& entry = *podium_;
    constexpr float kLeft = 12, kFoot = 148, kBlock = 152, kFigure = 0.62f;
    const float step = getContentSize().width * 0.52f / 3;  // of the picture behind them
    const auto& reward = Model::getInstance().reward;
    constexpr struct { int column, high, category; } kPlaces[] = {{1, 76, 1}, {0, 64, 2}, {2, 56, 3}};
    std::vector<Node*> words;
    float longest = 0;
    for (int i = 0; i < 3; ++i) {
        const auto& place = kPlaces[i];
        const Vec2 foot{kLeft + step * (float(place.column) + 0.5f), kFoot};
        const auto high = float(place.high);
        Node* block = entry.addChild(ui::new9Spr("#common/bossTitleBg.png", {kBlock, high}), foot, 1);
        block->setAnchorPoint({0.5f, 0});
        const bool isKnown = reward && size_t(i) < reward->rank_four.size();
        // of the winners only the names are known: one fighter of each class stands for them
        entry.addChild(
            isKnown ? TeamCard::newFigure(place.category, kFigure) : TeamCard::newShade(place.category, kFigure),
            foot + Vec2{0, high + 6});
        const std::string name = isKnown ? reward->rank_four[size_t(i)].role_name : "虚位以待";
        const float middle = isKnown ? high / 2 - 10 : high / 2;
        const auto write = [&](const std::string& text, Color color, float y) {
            Node* label = block->addChild(ui::newLabel(text, {.size = 18, .color = color}), {kBlock / 2, y});
            label->setAnchorPoint({0.5f, 0.5f});
            longest = std::max(longest, label->getContentSize().width);
            words.push_back(label);
        };
        write(name, isKnown ? ui::color::gold : ui::color::plain, middle);
        if (isKnown) write("[" + reward->rank_four[size_t(i)].server_name + "]", ui::color::plain, middle + 20);
    }
    constexpr float kRims = 16;
    for (Node* label : words) label->setScale(std::min(1.f, (kBlock - kRims) / longest));  // all of one size
}

void CSOneVsOneEnterView::showRankView(bool rewards) {
    isEntry_ = false;
    Model::getInstance().showsRewards = false;
    if (content_) content_->removeSelf();
    content_ = addChild(make<CSOneVsOneView>(getContentSize(), rewards, [this] { showEnterView(); }));
}
