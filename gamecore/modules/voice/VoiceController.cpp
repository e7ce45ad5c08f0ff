// 语音: spoken words in the chat.
#include "gamecore/modules/voice/VoiceController.h"

#include <filesystem>
#include <map>
#include <set>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/files/Files.h"
#include "engine/node/Action.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/VoicePutLoader.h"
#include "gamecore/modules/voice/VoiceView.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/chat.h"

namespace fs = std::filesystem;

namespace {

constexpr int kLongest = 15, kPause = 5;  // seconds of a recording, and after one was sent
constexpr size_t kLongestText = 90;       // bytes

/// Something said, on its way from the finger to the sent line.
struct Recording {
    int id = 0;         // none: nobody would understand it, so nothing is kept
    int64_t began = 0;  // milliseconds
    int seconds = 0;
    std::string text;
};

// What is said passes through here in order: speaking, unheard, unnamed. It leaves each place as
// it enters the next, and during the upload only the callback holds it.
struct State {
    std::string folder, token;
    int lastId = 0;
    // Lets somebody speak even at server second 0: 0 - (-5) is not below 5.
    int64_t lastSpoken = -kPause;  // server seconds
    // Nothing here empties it, so the code counts on the Ref being empty once the node has been
    // removed.
    Ref<VoiceView> view;
    Ref<> tooShort;
    Recording speaking;                        // while there is a view
    std::deque<Recording> unheard;             // the first one is being recognised
    int64_t askedAt = 0;                       // since then, in milliseconds
    std::map<std::string, Recording> unnamed;  // by the number that the server was told
    std::set<std::string> loading, unread;
    bool isPlaying = false;
    Scope playing;  // ends it when the phone forgets to
    Signal<> unreadChanged;
    VoicePutLoader puts{"doPutVoice", "VoicePutLoader.onPutCallback"},
        gets{"doGetVoice", "VoicePutLoader.onGetCallback"};
};
State& state() { return singleton<State>(); }

template <class... Text>
void phone(const char* method, const Text&... texts) {
    Bridge::call(Bridge::kGameUtil, method, {Bridge::Value(texts)...});
}

/// What earlier runs recorded is of no use to anybody.
const std::string& folder() {
    // The first call deletes and creates the folder, later ones only return its name.
    // MODULE(voice) calls it at the start, so the deletion is over before anything is recorded.
    std::string& folder = state().folder;
    if (!folder.empty()) return folder;
    const auto cache = Bridge::call(Bridge::kActivity, "getDiskCacheDir");
    folder = (cache && !cache->empty() ? *cache : Files::profile()) + "/voice/";
    Bridge::call(Bridge::kActivity, "DeleteDir", {folder});
    std::error_code none;
    fs::create_directories(folder, none);
    return folder;
}
std::string fileOf(const std::string& name) { return folder() + name + ".amr"; }
std::string fileOf(const Recording& recording) { return fileOf(std::to_string(recording.id)); }
// An empty file counts as missing, and so does a failed query, whose error goes into none and is
// not thrown.
bool isThere(const std::string& file) {
    std::error_code none;
    const auto size = fs::file_size(file, none);
    return !none && size > 0;
}

/// Nothing else is heard while somebody speaks.
void hush() {
    // Looks at the state, so view and isPlaying must be changed before hush() is called.
    if (state().view || state().isPlaying) GameMusicManager::pauseSound();
    else GameMusicManager::resumeSound();
}

std::string address(const char* page, const std::string& values) {
    return BuildSettings::get("voiceUrl") + page + "?" + values;
}

// --- from the finger to the sent line ---

void recognise() {
    state().askedAt = Clock::milliseconds();
    if (!state().unheard.empty()) phone("startFeskoRecognize", fileOf(state().unheard.front()));
}
/// One that the phone never answered for keeps no other one waiting.
void add(Recording said) {
    // Only the first one is with the phone. If A was asked at 0 s and B waits behind it, C coming
    // at 25 s throws A out and starts B; at 8 s, C would just queue. With A alone, C itself is
    // started.
    constexpr int64_t kPatience = 20'000;
    auto& unheard = state().unheard;
    const bool isLost = !unheard.empty() && Clock::milliseconds() - state().askedAt > kPatience;
    if (isLost) unheard.pop_front();
    unheard.push_back(std::move(said));
    if (isLost || unheard.size() == 1) recognise();
}

/// The phone's answers come in the order in which it was asked.
std::optional<Recording> nextHeard() {
    auto& unheard = state().unheard;
    if (unheard.empty()) return {};
    Recording heard = std::move(unheard.front());
    unheard.pop_front();
    recognise();
    return heard;
}

// The server is told only the number; text and length stay in unnamed until chat_req_voice brings
// a name for them.
void onVoiceResult(const std::string& text) {
    auto recording = nextHeard();
    if (!recording) return;
    if (text.empty()) return NotifyOnScreen::add("无效的语音!");
    recording->text = firstBytes(ChatMarkup::cleaned(text, false), kLongestText);
    const std::string id = std::to_string(recording->id);
    state().unnamed[id] = std::move(*recording);
    ProtoManager::send(m_chat_req_voice_tos{.local_voice_id = id});
}

void say(const Recording& recording, const std::string& guid) {
    // Asked only after the upload, during which the role may have left its guild.
    if (!myRole().base.family_id) return NotifyOnScreen::add("当前没在行会中！");
    Dispatcher::dispatchEvent(
        EventType::SEND_CHAT_MESSAGE,
        ChatMessage{
            .channel = ChatChannel::Family, .msg = recording.text, .voice_guid = guid, .voice_len = recording.seconds});
}

// The entry leaves unnamed first, so a second answer finds nothing and a refusal leaves nothing
// behind. Then the file is renamed, which lets playVoice find the own words without a download,
// and uploaded; the line is sent only when that has succeeded.
void chat_req_voice(const m_chat_req_voice_toc& m) {
    const auto found = state().unnamed.find(m.local_voice_id);
    if (found == state().unnamed.end()) return;
    const Recording recording = std::move(found->second);
    state().unnamed.erase(found);
    if (!m.succ || !VoiceController::isName(m.voice_guid)) return;
    const std::string file = fileOf(m.voice_guid);
    phone("renameFile", fileOf(m.local_voice_id), file);
    if (!isThere(file)) return;
    const std::string values = "guid=" + m.voice_guid + "&tstamp=" + m.tstamp + "&sign=" + m.sign;
    state().puts.add(address("put_voice.php", values), file, [recording, guid = m.voice_guid](bool ok) {
        // The pause begins when the upload ends, whether it succeeded or not.
        state().lastSpoken = GameGlobal().serverTime;
        if (ok) say(recording, guid);
        else NotifyOnScreen::add("语音发送失败");
    });
}

// Reached from the phone's message or from the timer. Ending the scope drops a timer that still
// waits, so that it cannot cut off the next playback.
void played() {
    state().playing.end();
    state().isPlaying = false;
    hush();
}
void play(const std::string& guid) {
    const std::string file = fileOf(guid);
    if (state().isPlaying || !isThere(file)) return;
    state().isPlaying = true;
    hush();
    phone("playVoice", file);
    // Fires 15 + 5 = 20 seconds after the start, later than the longest recording can last, so a
    // silent phone does not keep isPlaying set.
    TimerManager::after(state().playing, kLongest + kPause, played);
    VoiceController::setUnread(guid, false);
}

}  // namespace

bool VoiceController::isUsable() { return GameGlobal().targetPlatform == Platform::Android && Bridge::isConnected(); }

// The guid becomes a file name and part of an address, so a slash or a dot is refused. The cast
// matters because isalnum is undefined for a negative char.
bool VoiceController::isName(std::string_view guid) {
    return !guid.empty() && guid.size() <= 64 && std::all_of(guid.begin(), guid.end(), [](char c) {
        return std::isalnum(uint8_t(c)) || c == '-' || c == '_';
    });
}

void VoiceController::openView() {
    State& s = state();
    if (s.view || !isUsable()) return;
    // Last spoken at 100: refused at 104, allowed at 105.
    if (GameGlobal().serverTime - s.lastSpoken < kPause) return NotifyOnScreen::add("5秒之内不能重复发言，请稍候！");
    s.view = LayerManager().alertLayer->addChild(make<VoiceView>(kLongest), VisibleRect::center() - Vec2{0, 100});
    hush();
    // Without a token the id stays 0: the view opens, yet nothing is recorded and closeView has no
    // file to deal with.
    s.speaking = {.id = s.token.empty() ? 0 : ++s.lastId, .began = Clock::milliseconds()};
    if (s.speaking.id) phone("startRecord", fileOf(s.speaking));
}

void VoiceController::changeSpeakingState(bool inside) {
    if (state().view) state().view->changeSpeakingState(inside);
}

// Does nothing when no view is open. So a recording that the phone has ended by itself is not
// ended a second time when the finger lets go.
void VoiceController::closeView(End end) {
    State& s = state();
    if (!s.view) return;
    const Vec2 at = s.view->getPosition();
    s.view->removeSelf();
    hush();
    Recording said = std::exchange(s.speaking, {});
    // Rounded up: 1000 ms make 1 second, which is too short, while 1001 ms count as 2 and are
    // kept.
    said.seconds = int((Clock::milliseconds() - said.began + 999) / 1000);
    const bool isLong = said.seconds > 1;
    if (said.id) {
        phone("stopRecord");
        if (end == End::Cancel || !isLong) phone("deleteFile", fileOf(said));
        else add(std::move(said));
    }
    // The picture is for letting go too soon, not for a cancelled recording or one that the phone
    // ended, and a second one does not cover the first. isLong was worked out earlier because said
    // may have been moved away.
    if (isLong || end != End::Stop || s.tooShort) return;
    s.tooShort = LayerManager().alertLayer->addChild(ui::newSpr("#chat/voiceShort.png"), at);
    s.tooShort->setName("voiceTooShort");
    s.tooShort->addChild(ui::new9Spr("#common/tipsPanel.png", {212, 192}), s.tooShort->getBox().center(), -1);
    VoiceView::dimWindows(*s.tooShort);
    s.tooShort->runAction(action::sequence(action::wait(1), action::fadeOut(0.5f), action::removeSelf()));
}

void VoiceController::setUnread(const std::string& guid, bool isUnread) {
    // insert and erase tell whether the set really changed, so marking the same guid twice sends
    // one signal.
    if (isUnread ? state().unread.insert(guid).second : state().unread.erase(guid) > 0) unreadChanged()();
}
bool VoiceController::getUnread(const std::string& guid) { return state().unread.contains(guid); }
Signal<>& VoiceController::unreadChanged() { return state().unreadChanged; }

void VoiceController::playVoice(const std::string& guid) {
    State& s = state();
    if (!isUsable() || s.isPlaying || !isName(guid)) return;
    if (isThere(fileOf(guid))) return play(guid);
    // A download under way is not started again. If it ends while something else plays, play()
    // does nothing, but the file stays and the next touch needs no loading.
    if (!s.loading.insert(guid).second) return;
    s.gets.add(address("get_voice.php", "guid=" + guid), fileOf(guid), [guid](bool ok) {
        state().loading.erase(guid);  // another touch tries again
        if (ok) play(guid);
        else NotifyOnScreen::add("语音下载失败");
    });
}

MODULE(voice) {
    ProtoManager::addListenServer(chat_req_voice, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_chat_auth_toc& m) {
        if (!VoiceController::isUsable() || m.chat_tokens.empty() || m.chat_tokens[0].empty()) return;
        state().token = m.chat_tokens[0];
        phone("setAccessToken", state().token);
    });
    if (VoiceController::isUsable()) folder();
    Bridge::hear("VoiceController.onVoiceResult", onVoiceResult);
    // The failed recording must leave the queue too; otherwise the next result would be given to
    // the wrong one.
    Bridge::hear("VoiceController.onVoiceError", [](const std::string& why) {
        nextHeard();
        NotifyOnScreen::add(HtmlUtil::plain(why));
    });
    Bridge::hear("VoiceController.onVoiceEndOfSpeech", [](const std::string&) {
        if (!state().view) return;
        NotifyOnScreen::add("静音时间过长，录音结束");
        VoiceController::closeView(VoiceController::End::ByItself);
    });
    Bridge::hear("VoiceController.onPlayVoiceFinish", [](const std::string&) { played(); });
}
