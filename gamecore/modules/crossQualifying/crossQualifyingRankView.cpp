#include "gamecore/modules/crossQualifying/crossQualifyingRankView.h"

#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Table = RankTable<p_ladder_hero>;
static CrossQualifyingModel& model() { return CrossQualifyingModel::getInstance(); }

crossQualifyingRankView::crossQualifyingRankView(float height) : Node({670, height}) {
    constexpr float kHead = 62;
    const float width = getContentSize().width;
    addChild(ui::new9Spr("#common/tipsPanel.png", getContentSize()), getBox().center(), -1);
    tabs_ = addChild(make<UITabBar>(UITabBar::Options{
                         .labels = {"全区天梯排名", "本区天梯排名"}, .btnSize = {164, 46}, .fontSize = 20}),
                     Vec2{16, height - 58});
    tabs_->onButtonSelectChanged([this](int kind) { updateRankView(kind); });
    table_ = addChild(
        make<Table>(Table::Options{
            .size = {width - 24, height - kHead - 12},
            .columns = {{.title = "玩家",
                         .text =
                             [this](auto& r) {
                                 return kind_ == 1 ? CrossHub::nameOverServer(r.server_name, r.role_name) : r.role_name;
                             },
                         .icon = [](auto& r) { return RoleModel::getRoleImg(r.category, 2); }},
                        {.title = "段位",
                         .width = 162,
                         .text =
                             [](auto& r) {
                                 return Tier{r.dan, r.dan_level}.name();
                             },
                         .icon = [](auto& r) { return TierPicture::iconOf(r.dan); }},
                        {.title = "星", .width = 46, .text = [](auto& r) { return "x" + std::to_string(r.star_num); }},
                        {.title = "等级", .width = 56, .text = [](auto& r) { return std::to_string(r.role_level); }}},
            .place = [](auto& r) { return PlaceRange(r.rank_index); },
            .isOwn = [](auto& r) { return r.role_id == myRole().base.role_id; },
            .rowHeight = 50}),
        Vec2{width / 2, (height - kHead) / 2 + 4});
}

void crossQualifyingRankView::onEnter() {
    for (auto list : {&CrossQualifyingModel::crossRank, &CrossQualifyingModel::localRank})
        model().registerModelChanged(scope, list, [this] { updateRankView(kind_); });
}

void crossQualifyingRankView::updateRankView(int kind) {
    kind_ = kind;
    if (own_) own_->removeSelf();
    own_ = addChild(ui::newNode({}), {getContentSize().width - 192, getContentSize().height - 36});
    if (const auto& tier = model().tier) {
        own_->addChild(make<TierPicture>(*tier, TierPicture::Look::Line), Vec2{-21, 0})->setAnchorPoint({0, 0.5f});
        own_->addChild(make<MultiLabel>(MultiLabel::Parts{{.picture = "#crossQualifying/star_1.png"},
                                                          {"x" + std::to_string(tier->stars), ui::color::gold, 18}}),
                       {172, 0})
            ->setAnchorPoint({1, 0.5f});
        own_->addChild(ui::newLabel("我的段位：", {.size = 18, .color = ui::color::plain}), {-22, 0})
            ->setAnchorPoint({1, 0.5f});
    }
    table_->setRows((kind == 1 ? model().crossRank : model().localRank).value_or(std::vector<p_ladder_hero>()));
}
