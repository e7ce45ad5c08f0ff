// A guild that talks: its chat, and what one sees while speaking.
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

void openGuildChat() {
    GameGlobal().targetPlatform = Platform::Android;
    Bridge::connect(std::make_shared<StandInPhone>());
    DataGlobal().myId = 77;
    myRole().base.family_id = 52;
    const p_chat_role hero{.roleid = 77, .rolename = "独孤求败天下", .head = 11};
    const p_chat_role mage{
        .roleid = 5, .rolename = "慕容剑心无极", .super_vip_level = 12, .vip = 2, .head = 22, .titles = {1}};
    const auto say = [](const p_chat_role& who, const char* guid, int seconds, const char* text) {
        ChatModel::getInstance().onChatInChannel({.succ = true,
                                                  .channel_sign = "channel_family_52",
                                                  .role_info = who,
                                                  .msg = text,
                                                  .voice_guid = guid,
                                                  .voice_len = seconds});
    };
    say(mage, "a", 6, "今晚八点攻城，大家准时集合");
    say(hero, "b", 2, "好的，没问题");
    say(mage, "c", 15, "谁还缺药水的先跟我说一声，我这里多得很，城门口左边那个药铺旁边等你们，人到齐了就出发");
    VoiceController::setUnread("c", true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, ChatWindow{.index = ChatChannel::Family});
}

}  // namespace

SHOW_VIEW(ChatViewVoice) { openGuildChat(); }
SHOW_VIEW(VoiceView) {
    openGuildChat();
    VoiceController::openView();
}
SHOW_VIEW(VoiceViewCancel) {
    openGuildChat();
    VoiceController::openView();
    VoiceController::changeSpeakingState(false);
}
SHOW_VIEW(VoiceTooShort) {
    openGuildChat();
    VoiceController::openView();
    VoiceController::closeView(VoiceController::End::Stop);
    if (Node* told = Drive::find("voiceTooShort")) told->stopAllActions();  // it stays for whoever wants to look
}
