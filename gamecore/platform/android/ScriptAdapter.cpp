/*
 * Speaks with a second SDK through bridge calls that carry plain lists of values, and hears its
 * answers under one name. Its start goes in steps: an answer to onInit may first ask for a
 * picture, and doInit follows once that has faded. Payments and reports both build on hero(), so a
 * change there shifts the places of the values in both. Messages are read by the parser that
 * SdkScriptInterface has for the iPhone.
 */
#include "gamecore/platform/android/ScriptAdapter.h"

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/ui/ui.h"

using Sdk::text;

namespace {

void doInit() { Bridge::call(Bridge::kScriptSdk, "doInit"); }

/// The store's picture comes and goes; then the SDK may begin.
void onSplash(const std::string& picture) {
    const Size screen = Screen::size();
    Node* splash =
        LayerManager().alertLayer->addChild(ui::newSpr("platform/" + picture), {screen.width / 2, screen.height / 2});
    splash->setName("splash");
    // It begins unseen, since the first action fades it in.
    splash->setOpacity(0);
    // The SDK is called after 0.5 + 0.8 + 0.3 = 1.6 seconds, when the picture is gone from sight,
    // and the node then removes itself.
    splash->runAction(action::sequence(action::fadeIn(0.5f), action::wait(0.8f), action::fadeOut(0.3f),
                                       action::call(doInit), action::removeSelf()));
}

void hear(const std::string& said) {
    enum { Ready, ShowsPicture };
    const auto message = SdkScriptInterface::Message::parse(said);
    if (!message) return debugprint("a message that is none");
    const auto& [function, code, words] = *message;
    // Code 1 shows the picture, which calls doInit at its end; code 0 means that nothing is left
    // to do; with any other code doInit is called at once. For getInitExtraParams the text itself
    // names whom the bridge shall call with the channel number.
    if (function == "onInit" && code == ShowsPicture) onSplash(words);
    else if (function == "onInit" && code != Ready) doInit();
    else if (function == "onLoginout" && code == 0 && GameGlobal().isLogined)
        SdkInterface::restartDialog(SdkInterface::kSwitchText, [] { Bridge::call(Bridge::kApp, "restartGame"); });
    else if (function == "getInitExtraParams") Bridge::call(words, "setExtraParams", {DataGlobal().ChannelNumber});
    else if (function == "exit") App::quit();
}

/// Who plays, as every call begins.
Bridge::Values hero() {
    const RoleModel& role = myRole();
    // These have no keys, so their order is the agreement with the other side: eight values, from
    // the server's id to the family's name.
    return {text(int64_t(GameGlobal().real_server_id)),
            GameGlobal().server_name,
            role.base.role_name,
            text(role.base.role_id),
            text(int64_t(role.attr.level)),
            text(int64_t(role.attr.vip_level)),
            text(role.attr.gold),
            role.base.family_name};
}

}  // namespace

void ScriptAdapter::init() { Bridge::hear("callSdkGlobalFun", hear); }
void ScriptAdapter::doLoginout() { Bridge::call(Bridge::kScriptSdk, "doLoginout"); }

void ScriptAdapter::doPayment(const SdkOrder& order) {
    const std::string gold = text(order.gold);
    Bridge::Values values = hero();
    // Three facts share one value, each closed by "#": account, access key, pay type.
    const std::string extension =
        myRole().base.account_name + "#" + order.accessKey + "#" + text(int64_t(order.payType)) + "#";
    // Eight more follow the hero's eight, sixteen in all. The gold comes three times: 60 is sent
    // as "60元宝", "60" and "60".
    for (const std::string& value :
         {order.orderId, std::string("元宝"), std::string("个"), gold + "元宝", gold, gold, order.notifyUrl, extension})
        values.emplace_back(value);
    Bridge::call(Bridge::kScriptSdk, "doPayment", values);
}

void ScriptAdapter::notifyAttrRoleInfo(SdkScriptInterface::Report why) {
    const RoleModel& role = myRole();
    Bridge::Values values = hero();
    // The reason stands before the hero's values and the silver with the creation time behind
    // them, so a report has ten.
    values.insert(values.begin(), text(int64_t(why)));
    values.emplace_back(text(role.attr.silver) + "#" + text(role.base.create_time) + "#");
    Bridge::call(Bridge::kScriptSdk, "notifyAttrRoleInfo", values);
}
