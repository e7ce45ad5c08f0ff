#include <gtest/gtest.h>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "engine/files/Files.h"
#include "gamecore/Enter.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/update/Manifest.h"
#include "gamecore/update/PackageArchive.h"
#include "gamecore/update/Packages.h"
#include "gamecore/update/UpdateView.h"
#include "roots.h"
#include "tests/harness/Damage.h"
#include "tests/harness/TestApp.h"
#include "vuzivu/Proof.h"
#include "vuzivu/tests/WebServer.h"

namespace fs = std::filesystem;

/// Two runs side by side don't share it.
static fs::path ownFolder(const char* name) { return testing::TempDir() + name + std::to_string(getpid()); }

TEST(PackageArchive, HoldsDataOnlyAndStaysInItsFolder) {
    const fs::path root = ownFolder("packages"), archive = root / "a.zip", folder = root / "files";
    const struct {
        const char* name;
        bool taken;
        bool isLink = false;
    } cases[] = {{"art/new.txt", true}, {"../x.txt", false}, {"art/../../x.txt", false}, {"/tmp/x.txt", false},
                 {"art\\x.txt", false}, {"run.so", false},   {"art/run", false},         {"art/link.txt", false, true}};
    for (const auto& c : cases) {
        fs::remove_all(root);
        fs::create_directories(folder);
        std::ofstream(folder / "old.txt") << "old";
        zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
        for (const char* name : {"old.txt", c.name}) {
            const auto at = zip_file_add(zip, name, zip_source_buffer(zip, "new", 3, 0), ZIP_FL_ENC_UTF_8);
            if (c.isLink && name == c.name)
                zip_file_set_external_attributes(zip, zip_uint64_t(at), 0, ZIP_OPSYS_UNIX, 0120777u << 16);
        }
        zip_close(zip);
        EXPECT_EQ(PackageArchive::unpack(archive, folder).empty(), c.taken) << c.name;
        std::ostringstream old;
        old << std::ifstream(folder / "old.txt").rdbuf();
        EXPECT_EQ(old.str(), c.taken ? "new" : "old") << "all of " << c.name << " or nothing";
        EXPECT_FALSE(fs::exists(root / "x.txt"));
    }
    std::ofstream(archive) << "cut short";
    EXPECT_FALSE(PackageArchive::unpack(archive, folder).empty());
    fs::remove_all(root);
}

namespace {

std::string contentOf(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

void writeArchive(const fs::path& file, const std::string& version, const std::string& picture) {
    const std::string module = "<version currentVersion=\"" + version + "\"/>";
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(zip, "gamecore/config/version.xml", zip_source_buffer(zip, module.data(), module.size(), 0), 0);
    zip_file_add(zip, "platform/a.png", zip_source_buffer(zip, picture.data(), picture.size(), 0), 0);
    zip_close(zip);
}

/// A device with the version 1.0.0.2, to which an update comes.
struct Device : testing::Test {
    const fs::path folder = ownFolder("device"), archive = folder / "update.zip";
    Device() {
        fs::remove_all(folder);
        fs::create_directories(folder);
        writeArchive(archive, "1.0.0.2", "old");
        EXPECT_EQ(Packages::install(folder, "1.0.0.2", {archive}), "");
    }
    ~Device() override { fs::remove_all(folder); }
    /// "1.0.0.2 old": the version that the game reads at its next start, and what is in it.
    std::string state() const {
        const std::string newest = Packages::newestIn(folder);
        const fs::path root = folder / newest;
        const auto module = VersionRecord::read(contentOf(root / "gamecore/config/version.xml"));
        return (module.currentVersion == newest ? newest : "a mixture") + " " + contentOf(root / "platform/a.png");
    }
};

}  // namespace

TEST_F(Device, ABadPackageLeavesTheOldVersion) {
    const struct {
        const char* what;
        std::string version, picture;
        bool isCut;
    } cases[] = {{"it brings another version", "1.0.0.9", "new", false},
                 {"a part of an archive", "1.0.0.3", "new", true}};
    for (const auto& c : cases) {
        writeArchive(archive, c.version, c.picture);
        if (c.isCut) fs::resize_file(archive, fs::file_size(archive) / 2);
        EXPECT_NE(Packages::install(folder, "1.0.0.3", {archive}), "") << c.what;
        EXPECT_EQ(state(), "1.0.0.2 old") << c.what;
        EXPECT_FALSE(fs::exists(folder / "new")) << c.what;
    }
}

TEST(PackageArchive, NeverDoesHarmHoweverDamaged) {
    const fs::path root = ownFolder("damaged"), file = root / "a.zip", folder = root / "files";
    fs::create_directories(folder);
    std::ofstream(folder / "old.txt") << "old";
    writeArchive(file, "1.0.0.3", std::string(300, 'x'));
    const std::string whole = contentOf(file);
    int refused = 0;
    for (uint32_t number = 0; number < 2000; ++number) {
        std::ofstream(file, std::ios::binary) << damaged(whole, number);
        const bool isTaken = PackageArchive::unpack(file, folder).empty();
        refused += !isTaken;
        int files = 0;
        for (const auto& entry : fs::recursive_directory_iterator(root)) {
            if (entry.is_directory()) continue;
            const std::string name = fs::relative(entry.path(), folder);
            files += entry.path() != file;
            ASSERT_TRUE(entry.path() == file || (!entry.is_symlink() && PackageArchive::isAllowed(name))) << number;
        }
        ASSERT_TRUE(isTaken || files == 1) << "something of a refused one: " << number;
        ASSERT_EQ(contentOf(folder / "old.txt"), "old") << number;
        for (const auto& entry : fs::directory_iterator(folder))  // names may have changed, too
            if (entry.path().filename() != "old.txt") fs::remove_all(entry.path());
    }
    EXPECT_GT(refused, 1000);
    fs::remove_all(root);
}

TEST_F(Device, WhoeverIsKilledHasTheOldOrTheNewVersion) {
    writeArchive(archive, "1.0.0.3", "new");
    int steps = 0;
    for (bool isDone = false; !isDone; steps += 2) {  // killed before the first call to the system, the second …
        const pid_t child = fork();
        if (child == 0) {
            if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) != 0) _exit(99);
            raise(SIGSTOP);
            _exit(Packages::install(folder, "1.0.0.3", {archive}).empty() ? 0 : 1);
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (WIFEXITED(status)) GTEST_SKIP() << "nobody may follow a process here";
        for (int i = 0; i <= steps && !isDone; ++i) {  // a stop before each call and one after it
            ptrace(PTRACE_SYSCALL, child, nullptr, nullptr);
            waitpid(child, &status, 0);
            isDone = WIFEXITED(status);
        }
        if (isDone) {
            EXPECT_EQ(WEXITSTATUS(status), 0);
            EXPECT_EQ(state(), "1.0.0.3 new");
        } else {
            kill(child, SIGKILL);
            waitpid(child, &status, 0);
            const std::string now = state();
            ASSERT_TRUE(now == "1.0.0.2 old" || now == "1.0.0.3 new") << now << " after step " << steps;
            fs::remove_all(folder / "1.0.0.3");
        }
    }
    EXPECT_GT(steps, 20);
}

TEST(Manifest, IsTakenWholeAndSigned) {
    const vuzivu::SigningKey key, other;
    const std::string digest(64, 'a');
    const auto package = [&](const std::string& name, const std::string& size = "9") {
        return "{\"name\":\"" + name + "\",\"size\":" + size + ",\"sha256\":\"" + digest + "\"}";
    };
    const auto page = [&](const std::string& version, const std::string& packages) {
        return "{\"version\":\"" + version + "\",\"packages\":[" + packages + "]}";
    };
    using Answer = Manifest::Answer;
    const std::string good = page("1.0.0.4", package("1.0.0.3") + "," + package("1.0.0.4"));
    const auto read = [&](const std::string& text, const vuzivu::SigningKey& by) {
        Manifest manifest;
        const Answer answer = manifest.read(by.sign(text) + "\n" + text, key.publicKey());
        EXPECT_TRUE(answer == Answer::Good || manifest.packages.empty()) << "nothing of it counts: " << text;
        return answer;
    };
    EXPECT_EQ(read(good, key), Answer::Good);
    EXPECT_EQ(read(good, other), Answer::Forged);
    for (const std::string& text :
         {page("1.0.0.4", package("1.0.0.4") + "," + package("1.0.0.3")), page("1.0.0.5", package("1.0.0.4")),
          page("1.0.0.4", package("../1.0.0.4")), page("1.0.0.4", package("1.0.0.4", "-1")),
          page("1.0.0.4", package("1.0.0.4", "\"9\"")), page("new", ""), std::string("[]"), std::string("{"),
          std::string()})
        EXPECT_EQ(read(text, key), Answer::Forged) << text;

    Manifest manifest;
    std::string changed = key.sign(good) + "\n" + good;
    EXPECT_EQ(manifest.read("<html>log in first</html>", key.publicKey()), Answer::NotOurs);
    EXPECT_EQ(manifest.read(changed, ""), Answer::Forged) << "a build without a key trusts nobody";
    EXPECT_EQ(manifest.read(changed, key.publicKey()), Answer::Good);
    for (const auto& [present, count] : {std::pair{"1.0.0.2", 2u}, {"1.0.0.3", 1u}, {"1.0.0.4", 0u}, {"1.0.1.0", 0u}})
        EXPECT_EQ(manifest.missingFor(present).size(), count) << present;
    for (size_t i = 0; i < changed.size(); i += 7) {  // whatever is changed on the way
        std::string other = changed;
        other[i] ^= 1;
        Manifest refused;
        EXPECT_NE(refused.read(other, key.publicKey()), Answer::Good) << i;
    }
}

TEST(UpdateView, LoadsNothingThatHasNoRoom) {
    const vuzivu::SigningKey key;
    std::string packages;
    for (int i = 1; i <= 4000; ++i)  // of four gigabytes each
        packages += std::string(i > 1 ? "," : "") + "{\"name\":\"9.0.0." + std::to_string(i) +
                    "\",\"size\":4294967296,\"sha256\":\"" + std::string(64, 'a') + "\"}";
    const std::string text = "{\"version\":\"9.0.0.4000\",\"packages\":[" + packages + "]}";
    WebServer server([&](const std::string& path) {
        EXPECT_NE(path.find("/version.php"), path.npos) << path;
        return page(key.sign(text) + "\n" + text);
    });
    TestApp app({.start = [&] {
        Files::clearRoots();
        Files::addRoot(SOURCE_ROOT);
        Files::addRoot(ASSETS_ROOT);
        Enter::startNative({.baseUrl = server.url("/"), .updateKey = key.publicKey()});
        GameGlobal().targetPlatform = Platform::Android;
        UpdateView::startUpdate();
    }});
    for (int i = 0; i < 5000 && !Drive::find("存储空间不足，请清理后再试"); ++i) {
        app.frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(Drive::find("再次尝试"));
    app.frames(300);
}

TEST(UpdateView, HandsANewAppToThePhone) {
    const vuzivu::SigningKey key;
    const std::string apk(5000, 'a');
    const std::string text =
        R"({"version":"1.0.0.1","packages":[],"app":{"version":2000,"name":"app","size":5000,"sha256":")" +
        vuzivu::sha256(apk) + "\"}}";
    std::atomic<int> loads = 0;
    WebServer server([&](const std::string& path) {
        if (path.find("/version.php") != path.npos) return page(key.sign(text) + "\n" + text);
        if (path.find("/apkmd5.php") != path.npos) return page(vuzivu::md5(apk));
        return ++loads, page(apk);
    });
    TestApp app({.start = [&] {
        Files::clearRoots();
        Files::addRoot(SOURCE_ROOT);
        Files::addRoot(ASSETS_ROOT);
        Enter::startNative({.baseUrl = server.url("/"), .updateKey = key.publicKey(), .phone = "android"});
        UpdateView::startUpdate();
    }});
    const auto press = [&](const char* button, const char* next) {
        for (const char* awaited : {button, next}) {
            const auto isThere = [&] { return Drive::find("UpdateView/" + std::string(awaited)) != nullptr; };
            ASSERT_TRUE(pumpUntil([&] { app.frames(); }, isThere)) << awaited;
            if (awaited == button) app.tap("UpdateView/" + std::string(button));
        }
    };
    press("点击开始下载", "点击安装");
    const std::string file = StandInPhone::here().last("openApkFile")->value(0);
    EXPECT_EQ(contentOf(file), apk);
    StandInPhone::here().installsApps = false;
    press("点击安装", "再次尝试");
    EXPECT_NE(app.tree("UpdateView").find(file), std::string::npos) << "where it lies";
    EXPECT_EQ(loads, 1) << "it lies there already";
    fs::remove(file);
}

TEST(UpdateView, AnIphoneWhoseAppIsTooOldLoadsNothing) {
    const vuzivu::SigningKey key;
    const std::string text =
        R"({"version":"1.0.0.1","packages":[],"app":{"version":2000,"name":"app","size":5,"sha256":")" +
        std::string(64, 'a') + "\"}}";
    WebServer server([&](const std::string&) { return page(key.sign(text) + "\n" + text); });
    TestApp app({.start = [&] {
        Files::clearRoots();
        Files::addRoot(SOURCE_ROOT);
        Files::addRoot(ASSETS_ROOT);
        Enter::startNative({.baseUrl = server.url("/"), .updateKey = key.publicKey()});
        GameGlobal().targetPlatform = Platform::Ios;
        UpdateView::startUpdate();
    }});
    EXPECT_TRUE(Drive::find("UpdateView/bar")) << "while it asks";
    ASSERT_TRUE(pumpUntil([&] { app.frames(); }, [] { return Drive::find("主程序升级，请安装新版本") != nullptr; }));
    EXPECT_FALSE(Drive::find("UpdateView/bar"));
}

TEST(UpdateView, AsksThePlayerAfterTheEleventhFailure) {
    TestApp app({.start = [] {
        Files::clearRoots();
        Files::addRoot(SOURCE_ROOT);
        Files::addRoot(ASSETS_ROOT);
        Enter::startNative({.baseUrl = "http://127.0.0.1:1/"});  // nobody is there
        GameGlobal().targetPlatform = Platform::Android;
        UpdateView::startUpdate();
    }});
    for (int round = 0; round < 2; ++round) {
        const double before = Clock::seconds();
        for (int i = 0; i < 5000 && !Drive::find("网络好像有问题"); ++i) {
            app.frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(Drive::find("网络好像有问题"));
        EXPECT_GE(Clock::seconds() - before, 10) << "ten more tries, a second apart";
        app.tap("UpdateView/点击再次连接");
        EXPECT_FALSE(Drive::find("点击再次连接"));
        app.frames();
    }
}
