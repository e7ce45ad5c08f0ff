#include "gamecore/modules/crossQualifying/crossQualifyingInfoView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

using Model = CrossQualifyingModel;
static Model& model() { return Model::getInstance(); }

static std::string describe(const p_ladder_log& fight) {
    const Tier now{fight.new_dan, fight.new_dan_level, fight.new_star_num};
    return "你挑战" +
           HtmlUtil::font(HtmlUtil::plain(CrossHub::nameOf(fight.server_name, fight.role_name)), ui::color::gold, 18) +
           "，" +
           (fight.is_win ? HtmlUtil::font("你胜利了", ui::color::green, 18)
                         : HtmlUtil::font("你失败了", ui::color::pink, 18)) +
           "，" +
           HtmlUtil::font((fight.is_win ? "升为" : "降为") + now.name() + " " + std::to_string(now.stars) + "星",
                          ui::color::gold, 18);
}

crossQualifyingInfoView::crossQualifyingInfoView(float height) : BaseLayer({.enabled = false}) {
    setContentSize({400, height});
    addChild(ui::new9Spr("#common/tipsPanel.png", getContentSize()), getBox().center(), -1);
}

void crossQualifyingInfoView::onEnter() {
    const auto follow = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    follow(&Model::tier), follow(&Model::season), follow(&Model::log);
    askAnew(scope, [] { ProtoManager::send(m_cross_rankmatch_challenge_log_tos{}); });
    refresh();
}

void crossQualifyingInfoView::refresh() {
    if (content_) content_->removeSelf();
    const Size size = getContentSize();
    content_ = addChild(ui::newNode(size));
    constexpr float kLeft = 22;
    float y = size.height - 62;
    auto head = ui::newSpr(RoleModel::getRoleImg(myRole().attr.category, 1));
    head->setScale(64 / std::max(1.f, head->getContentSize().height));
    content_->addChild(std::move(head), {kLeft + 34, y});
    const auto line = [&](float x, float at, const std::string& caption, const std::string& value, Color colour) {
        content_->addChild(make<MultiLabel>(MultiLabel::Parts{{caption}, {value, colour}}), {x, at});
    };
    const auto title = [&](const std::string& text) {
        y -= 40;
        content_->addChild(ui::newLabel(text, {.size = 22, .color = ui::color::def}), Vec2{kLeft, y})
            ->setAnchorPoint({0, 0.5f});
        y -= 30;
    };
    line(kLeft + 82, y + 15, "我的段位：", model().tier ? model().tier->name() : "", ui::color::green);
    line(kLeft + 82, y - 15, "我的战力：", std::to_string(myRole().fight.combat_power), ui::color::green);
    y -= 14;
    const auto& season = model().season;
    title("本赛季战绩");
    line(kLeft, y, "胜场：", season ? std::to_string(season->win_num) : "", ui::color::green);
    line(kLeft + 150, y, "场次：", season ? std::to_string(season->total_num) : "", ui::color::white);
    title("本赛季时间" + (season ? "（S" + std::to_string(season->cycle_no) + "）" : ""));
    if (season)
        line(kLeft, y, GameUtil::getFormatDate(season->start_time) + "-" + GameUtil::getFormatDate(season->end_time),
             "", ui::color::white);
    title("战报");
    y += 14;
    if (!model().log) return;
    if (model().log->empty()) {
        content_->addChild(ui::newLabel("本赛季还没有战斗", {.size = 18, .color = ui::color::plain}),
                           Vec2{size.width / 2, y / 2 + 10});
        return;
    }
    auto list = ui::newNode({size.width - 2 * kLeft, 0});
    constexpr float kGap = 10, kFoot = 16;
    std::vector<Owned<Node>> rows;
    float height = 0, seen = 0;  // the last that fits is whole
    for (const auto& fight : *model().log) {
        rows.push_back(
            make<HtmlLabel>(describe(fight), HtmlLabel::Options{.width = size.width - 2 * kLeft - 8, .fontSize = 18}));
        height += rows.back()->getContentSize().height + kGap;
        if (height - kGap <= y - kFoot) seen = height;
    }
    list->setContentSize({size.width - 2 * kLeft, height});
    for (float at = height; auto& row : rows) {
        const float high = row->getContentSize().height;
        row->setAnchorPoint({0, 1});
        list->addChild(std::move(row), {0, at});
        at -= high + kGap;
    }
    auto* area = content_->addChild(ui::newScrollview(std::move(list), {size.width - 2 * kLeft + 8, seen}), {kLeft, y});
    area->setAnchorPoint({0, 1});
    area->setSoftEdge(kGap);
}
