// 意见反馈: a letter to who runs the game.
#include <algorithm>
#include <cctype>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/contactGM/ContactGMEvents.h"
#include "gamecore/modules/contactGM/ContactGMModel.h"
#include "gamecore/modules/contactGM/ContactGMView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/contact.h"

// The end is kept as server time, so the wait runs on while the window is closed. 60 set at 1000
// gives 1060, and at 1045 getCD() returns 15.
void ContactGMModel::setCD(int seconds) { until_ = GameGlobal().serverTime + seconds; }
int64_t ContactGMModel::getCD() const { return std::max<int64_t>(0, until_ - GameGlobal().serverTime); }
bool ContactGMModel::mayWrite() const {
    if (getCD()) NotifyOnScreen::add(GameUtil::getBuffTimeFormat2(getCD()) + "后才能反馈");
    return !getCD();
}

bool ContactGMModel::isMail(std::string_view address) {
    constexpr size_t kShortest = 6, kShortestName = 3;
    constexpr int kMostDots = 3;
    const size_t at = address.find('@');
    if (address.size() < kShortest || at == address.npos || at < kShortestName) return false;
    const std::string_view name = address.substr(0, at), domain = address.substr(at + 1);
    // The range is tested first, since isalnum must not be given the negative value that a byte of
    // a Chinese character can have as a char.
    const auto isPlain = [](char c) { return uint8_t(c) < 128 && (std::isalnum(c) || c == '_'); };
    const auto dots = std::ranges::count(domain, '.');
    // The name can't hold an @, as it ends before the first one; the domain has to be searched for
    // a second.
    return std::ranges::all_of(name, isPlain) && domain.find('@') == domain.npos && dots >= 1 && dots <= kMostDots &&
           !domain.starts_with('.') && !domain.ends_with('.') && domain.find("..") == domain.npos;
}

MODULE(contactGM) {
    PanelManager::opens<ContactGMView>(EventType::OPEN_CLOSE_CONTACTGM_VIEW);
    ProtoManager::addListenServer([](const m_collect_bug_content_toc&) {
        NotifyOnScreen::add("发送成功!");
        // The event frees the window's claim for another letter; the length of the wait comes in a
        // message of its own.
        Dispatcher::dispatchEvent(EventType::CONTACTGM_SENT);
    });
    ProtoManager::addListenServer([](const m_collect_bug_cd_toc& m) { ContactGMModel::getInstance().setCD(m.cd); });
}

SHOW_VIEW(ContactGMView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CONTACTGM_VIEW, kOpen); }
