#include "gamecore/update/PackageLoader.h"

#include <future>
#include <mutex>

#include "engine/app/App.h"
#include "engine/base/Singleton.h"
#include "gamecore/manager/Native.h"
#include "vuzivu/Proof.h"

namespace fs = std::filesystem;
using vuzivu::HttpError;

struct PackageLoader::Job {
    Order order;
    Done done;
    vuzivu::HttpRequest request;

    void end(Outcome outcome, const std::string& why) {
        if (const Done told = std::exchange(done, nullptr)) told(outcome, why);
    }
    bool hasItsSize() const {
        std::error_code none;
        return fs::file_size(order.file, none) == uintmax_t(order.package.size) && !none;
    }
    bool isWhole() const { return hasItsSize() && vuzivu::sha256OfFile(order.file) == order.package.sha256; }
};

namespace {

/// What is done beside the game, one after the other. Ends with the client.
struct Worker {
    std::vector<std::future<void>> tasks;
    std::mutex one;

    void run(std::function<void()> task) {
        std::erase_if(tasks, [](auto& t) { return t.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        tasks.push_back(std::async(std::launch::async, [this, task = std::move(task)] {
            const std::lock_guard lock(one);
            task();
        }));
    }
};

PackageLoader::Outcome outcomeOf(HttpError error) {
    using Outcome = PackageLoader::Outcome;
    switch (error) {
        case HttpError::none:
            return Outcome::Done;
        case HttpError::file:
            return Outcome::File;
        case HttpError::address:
        case HttpError::status:
            return Outcome::Address;
        case HttpError::tooLarge:
            return Outcome::Damaged;
        default:
            return Outcome::Network;
    }
}

}  // namespace

PackageLoader::PackageLoader(Order order, Done done) : job_(std::make_shared<Job>()) {
    job_->order = std::move(order);
    job_->done = std::move(done);
    const auto use = [job = job_](bool isWhole) {
        std::string why = isWhole ? "" : "not what was announced";
        if (why.empty() && job->order.use) why = job->order.use(job->order.file);
        std::error_code ignored;
        if (!why.empty() || job->order.use) fs::remove(job->order.file, ignored);
        App::post([job, why] { job->end(why.empty() ? Outcome::Done : Outcome::Damaged, why); });
    };
    const auto load = [job = job_, use] {
        if (!job->done) return;  // cancelled meanwhile
        const vuzivu::HttpOptions patient{
            .timeout = std::chrono::milliseconds(0), .maxSize = job->order.package.size, .resumes = true};
        job->request =
            msd().httpDownload(job->order.url, job->order.file, patient, [job, use](const vuzivu::HttpResult& answer) {
                if (answer.ok()) singleton<Worker>().run([job, use] { use(job->isWhole()); });
                else job->end(outcomeOf(answer.error), answer.reason);
            });
    };
    // who said no to the installer doesn't load it again
    if (!job_->hasItsSize()) load();
    else singleton<Worker>().run([job = job_, use, load] { job->isWhole() ? use(true) : App::post(load); });
}

void PackageLoader::cancel() {
    if (!job_) return;
    job_->request.cancel();
    job_->done = nullptr;
}

int64_t PackageLoader::received() const { return job_ ? job_->request.received() : 0; }
