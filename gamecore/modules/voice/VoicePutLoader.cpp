#include "gamecore/modules/voice/VoicePutLoader.h"

#include "gamecore/manager/TimerManager.h"
#include "gamecore/platform/Bridge.h"

VoicePutLoader::VoicePutLoader(const char* method, const char* answer) : method_(method) {
    Bridge::hear(answer, [this](const std::string& ok) {
        if (!std::exchange(isBusy_, false)) return;
        const Task task = std::move(tasks_.front());
        tasks_.pop_front();
        task.done(ok == "1" || ok == "true");
        TimerManager::addTimeOut([this](float) { next(); }, 0);
    });
}

void VoicePutLoader::add(const std::string& url, const std::string& file, std::function<void(bool)> done) {
    tasks_.push_back({url, file, std::move(done)});
    next();
}

void VoicePutLoader::next() {
    if (isBusy_ || tasks_.empty()) return;
    isBusy_ = true;
    Bridge::call(Bridge::kGameUtil, method_, {tasks_.front().url, tasks_.front().file});
}
