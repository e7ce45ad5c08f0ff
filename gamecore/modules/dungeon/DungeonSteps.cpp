/*
 * Turns a tap on a row into a request, a notice or a question. Sweeping and buying an entry first
 * ask DungeonRules and end in a notice if that refuses. Where gold is due, the request sits in the
 * second button of an alert, so nothing is sent before it is pressed. Scrolls open the shop's
 * window instead.
 */
#include "gamecore/modules/dungeon/DungeonSteps.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/EnterCost.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"

using namespace DungeonRules;

void DungeonSteps::enter(const everyDayFBVORow& row) {
    const auto openDay = DungeonModel::checkLimitOpenDay(row);
    // A gated row passes even before its day; the server then answers the request.
    if (openDay && !isGated(row)) return NotifyOnScreen::add("开服第" + std::to_string(*openDay) + "天可挑战");
    if (isStarSouls(row)) ProtoManager::send(m_xinghun_fb_enter_tos{});
    else DungeonController::requestEnterFB(row.mapId);
}

void DungeonSteps::sweep(const everyDayFBVORow& row) {
    if (std::string why = refuseSweep(row); !why.empty()) return NotifyOnScreen::add(why);
    // Holds a copy of the map's id, as the alert may run this long after the call has ended.
    const auto go = [map = row.mapId] { DungeonController::requestSweep(map); };
    if (isSweepFree(row)) return go();
    const char* bound = DungeonModel::isCailiaoFB(row.mapId) ? "绑元" : "绑定元宝";
    std::string question = "确定花费" + std::to_string(sweepPrice(row)) + "元宝扫荡该副本？(优先消耗" + bound + ")";
    if (DungeonModel::isHaveCeleBrationActivity())
        question += "<font color='#ff7562' size='24'>（庆典活动期间，可获5倍奖励）</font>";
    ui::createAlertView(
        {.btns = {{}, {"", go}}, .text = question, .alertTag = "sweepBtn", .silence = AlertView::Silence::Offer});
}

void DungeonSteps::buyScrolls(const everyDayFBVORow& row) {
    const Cost cost = costOf(row);
    // An item without an offer opens nothing. With a price of 2 and 1 held the window starts at 1.
    if (const auto* offer = gameconfig::quickbuyshop2[cost.typeId])
        Dispatcher::dispatchEvent(
            EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
            OpenGoodsBuy{.data = *offer, .isBind = true, .num = cost.toBuy(), .limitNum = kMostPasses});
}

void DungeonSteps::buyEntry(const everyDayFBVORow& row) {
    if (entriesToBuy(row) <= 0)
        return NotifyOnScreen::add(myRole().attr.super_vip_level > 0 ? "购买次数已用完" : "VIP1可购买副本次数");
    ui::createAlertView(
        {.btns = {{}, {"", [map = row.mapId] { DungeonController::requestBuyEntry(map); }}},
         .text = "是否消耗" + std::to_string(row.need_gold) + "元宝购买1次副本挑战次数？(优先消耗绑定元宝)"});
}
