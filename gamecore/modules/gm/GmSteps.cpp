// 命令行: steps of driven runs that wish for something.
#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/config/Written.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenModel.h"
#include "proto/gm.h"
#include "proto/mission.h"

// Steps of driven runs that spare them the way to where they begin:
//     login ACCOUNT (as soon as there is a server) · enter ACCOUNT (into the world)
//     gm COMMAND… · open EVENT [TAB] · close EVENT
//     visit EVENT [TAB]       opens it for a second; a window that nobody has built yet is named at the end, no fault
//     cell TABLE KEY COLUMN VALUE · row TABLE CELL…    tries out what a table could say; the practice world does not hear of it
//     monitor                 names every message from here on, or no more
//     report                  what the line has carried so far, and which timers run

namespace {

using Drive::Answer;

struct Command {
    bool isAnswered = false;
    std::string refusal;
};
Command last;

/// "gm lv 80": what the practice world grants (practice/README.md).
Answer gm(Drive::Step& step) {
    if (step.stage == 0) {
        std::string text;
        for (size_t i = 1; i < step.words.size(); ++i) text += (i > 1 ? " " : "") + step.words[i];
        last = {};
        if (!ProtoManager::send(m_gm_command_tos{.text = text})) return step.why = "not connected", step.waitFor(10);
        step.stage = 1;
    }
    if (!last.isAnswered) return step.why = "no answer", step.waitFor(10);
    step.why = last.refusal;
    if (step.word(1) != "addexp") Dispatcher::openByName("ALERT_SYSTEM_OPEN", kClose);  // wishes aren't celebrated
    return last.refusal.empty() ? Answer::Done : Answer::Failed;
}

Answer openClose(Drive::Step& step, OpenClose how) {
    step.why = "no window listens to it";
    return Dispatcher::openByName(step.word(1), how) ? Answer::Done : Answer::Failed;
}

std::vector<std::string> unbuilt;

Answer visit(Drive::Step& step) {
    constexpr float kLook = 1;
    if (step.stage == 0) {
        if (!Dispatcher::openByName(step.word(1), {.index = int(step.number(2))})) {
            unbuilt.push_back(step.word(1));
            return Answer::Done;
        }
        step.stage = 1;
    }
    if (step.age() < kLook) return Answer::NotYet;
    Dispatcher::openByName(step.word(1), kClose);
    return Answer::Done;
}

/// At the end of a tour: nothing may stay behind.
Answer visited(Drive::Step& step) {
    std::string names;
    for (const std::string& name : std::exchange(unbuilt, {})) names += " " + name;
    if (!names.empty()) gprint("not built yet:" + names);
    PanelManager::eachView([&](StackedWindow& w) { step.why += w.getClassName() + " stays open "; });
    return step.why.empty() ? Answer::Done : Answer::Failed;
}

/// The right place for it is the table's file, so the log reminds of it.
Answer writeTable(Drive::Step& step, gameconfig::Written written) {
    using enum gameconfig::Written;
    std::string what = step.word(1) + " ";
    for (size_t i = 2; i < step.words.size(); ++i) what += "\t" + step.words[i];
    if (written == Refused) gprint("错误:不要修改配置，本地修改不生效，请修改代码  配置表:" + what);
    if (written == Changed) gprint("错误:不要修改配置，为了兼容先让你生效，请修改代码 配置表:" + what);
    if (written == Added) gprint("警告:配置新增了字段\t" + step.word(2));
    step.why = "the table refuses it";
    return written == Refused ? Answer::Failed : Answer::Done;
}

[[maybe_unused]] const bool known = [] {
    Drive::add("login", {"wait LoginView 20", "type LoginView/account $1", "key enter",
                         "gone LoginView/请选择服务器 10", "tap LoginView/login"});
    Drive::add("enter", {"login $1", "wait MainUIView 60", "map any 20", "gone LoadingView 10", "sleep 0.5",
                         "close ALERT_SYSTEM_OPEN"});
    Drive::add("gm", gm);
    Drive::add("open", [](Drive::Step& s) { return openClose(s, {.index = int(s.number(2))}); });
    Drive::add("cell", [](Drive::Step& s) {
        return writeTable(s, gameconfig::writeCell(s.word(1), s.word(2), s.word(3), s.word(4)));
    });
    Drive::add("row", [](Drive::Step& s) {
        std::vector<std::string> cells = s.words;
        cells.erase(cells.begin(), cells.begin() + std::min(std::ssize(cells), ptrdiff_t(2)));
        return writeTable(s, gameconfig::addRow(s.word(1), std::move(cells)));
    });
    Drive::add("monitor", [](Drive::Step&) { return ProtoManager::setSendMonitorStatus(), Answer::Done; });
    Drive::add("report", [](Drive::Step&) {
        ProtoManager::printNetSize();
        ProtoManager::printprotostatistics(20);
        gprint(TimerManager::getTimerInformation());
        TimerManager::printTimerInformation();
        return Answer::Done;
    });
    Drive::add("visit", visit);
    Drive::add("visited", visited);
    Drive::add("close", [](Drive::Step& s) { return openClose(s, kClose); });
    return true;
}();

}  // namespace

MODULE(gm) {
    ProtoManager::addListenServer(
        [](const m_gm_command_toc& m) {
            last = {true, m.succ ? std::string() : m.reason + " "};
            if (PanelManager::isViewExist("CmdView")) NotifyOnScreen::add(m.succ ? "命令已执行" : m.reason);
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_gm_unheard_toc& m) { Drive::remark("nobody answers " + m.name); });
    ProtoManager::addListenServer([](const m_gm_age_toc& m) {
        GameGlobal().openedTime = m.opened_time;
        // a driven run has seen them: they would lie over what the next step opens
        while (const auto* news = Drive::isPlaying() ? SystemOpenModel::getAlertDataBySystemDay() : nullptr)
            SystemOpenModel::acknowledge(*news);
        Dispatcher::dispatchEvent(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK);
        ProtoManager::send(m_mission_list_tos{});  // some have waited for that day
    });
}
