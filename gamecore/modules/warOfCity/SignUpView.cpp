#include "gamecore/modules/warOfCity/SignUpView.h"

#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {
struct Guard {
    const char *title, *words;
    const char* way = nullptr;
    int map = 0;
};
constexpr Guard kGuards[] = {{"攻城战使者", "想要申请攻城，请找我。"},
                             {"皇宫守卫", "誓死守卫皇宫。", "进入皇宫", 10532},
                             {"竞技场", "竞技场可以随意切磋哦", "进  入", 66002}};
const Guard& guardOf(int style) { return kGuards[std::clamp(style, 1, int(std::size(kGuards))) - 1]; }
}  // namespace

SignUpView::SignUpView(const OpenClose& asked)
    : BasePanel({.style = 2, .size = {440, 300}, .title = guardOf(asked.index).title}) {
    const Guard& guard = guardOf(asked.index);
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    addChild(ui::newLabel(guard.words, {.size = 22, .color = ui::color::def}), {inner.center().x, inner.top() - 76});
    const auto button = [&](Owned<UIButton> made, float x, std::function<void()> act) {
        addChild(std::move(made), {inner.center().x + x, inner.y + 50})->setCoolingTime(1)->onClick(std::move(act));
    };
    if (guard.way) {
        button(ui::newGreenButton(guard.way), 0, [this, map = guard.map] {
            if (const auto* row = gameconfig::mapClientVO[map])
                SceneModule::startChangeMap(map, row->liveMapX, row->liveMapY);
            onCloseClickedHandler();
        });
        return;
    }
    button(ui::newBlueButton("查看报名行会", {170, 56}), -95,
           [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW, kOpen); });
    button(ui::newRedButton("报名攻城", {170, 56}), 95,
           [] { ProtoManager::send(m_siege_operate_tos{.type = WarOfCityModel::SignUp}); });
}

void SignUpView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        constexpr int kCity = 100002;
        if (GameGlobal().map.mapId == kCity) onCloseClickedHandler();
    });
}

BaoMingLieBiaoView::BaoMingLieBiaoView() : BasePanel({.style = 2, .size = {460, 360}, .title = "报名行会"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
}

void BaoMingLieBiaoView::onEnter() {
    BasePanel::onEnter();
    WarOfCityModel::getInstance().registerModelChanged(scope, &WarOfCityModel::families, [this] { refreshSoon(); });
    ProtoManager::send(m_siege_query_tos{});
}

void BaoMingLieBiaoView::refresh() {
    if (shown_) shown_->removeSelf();
    const Rect inner = getInner();
    shown_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    const auto& families = WarOfCityModel::getInstance().families;
    if (families.empty()) {
        shown_->addChild(ui::newNothing("当前没有行会报名"), {inner.width / 2, inner.height / 2});
        return;
    }
    shown_->addChild(ui::newLabel("攻城战已报名行会：", {.size = 20, .color = ui::color::plain}),
                     {inner.width / 2, inner.height - 26});
    const Size row{inner.width - 40, 36};
    shown_->addChild(
        ui::newSimpleTableview(
            {.count = int(families.size()), .viewSize = {row.width, row.height * 6}, .cellSize = row, .selected = 0},
            [row] {
                auto cell = ui::newLabel("", {.size = 22, .color = ui::color::def});
                return cell;
            },
            [](Label& label, int i) {
                label.setString(WarOfCityModel::getInstance().families[size_t(i) - 1].family_name);
            }),
        {20, inner.height - 48 - row.height * 6});
}
