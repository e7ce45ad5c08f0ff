/*
 * Checks how files are looked up in several roots and how settings outlast restarts, kills and a
 * disk that refuses. The tests work with real files below the test app's profile. Destroying the
 * singletons stands for a restart: the next call to Settings has to read its state from the disk
 * again.
 */
#include "engine/files/Files.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "tests/harness/TestApp.h"

// Makes the folders on the way first. Binary mode keeps line ends as given, and the unnamed stream
// is closed on return.
static void write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    std::ofstream(file, std::ios::binary) << text;
}

TEST(Files, ADownloadedPackageWinsAndNamesNeverLeadOut) {
    TestApp app;
    const std::string root = Files::profile();
    write(root + "/game/a/version.txt", "1");
    write(root + "/game/only.txt", "shipped");
    write(root + "/package/a/version.txt", "2");
    write(root + "/secret.txt", "x");
    Files::clearRoots();
    Files::addRoot(root + "/game");
    // Added last, so it wins: version.txt is read as 2, while only.txt still comes from the first
    // root. The slash at the end must not matter.
    Files::addRoot(root + "/package/");
    const struct {
        const char *name, *text;
    } cases[] = {{"a/version.txt", "2"},
                 {"only.txt", "shipped"},
                 {"a/../only.txt", ""},
                 {"../secret.txt", ""},
                 {"a", ""},
                 {"", ""},
                 {"none", ""}};
    // An empty text stands for every refusal: a folder, an empty name, a missing file and any name
    // with "..", even a/../only.txt, which would end inside the root.
    for (auto& c : cases) EXPECT_EQ(Files::readText(c.name), c.text) << c.name;
    EXPECT_EQ(Files::find(root + "/secret.txt"), "");
    EXPECT_EQ(Files::writable("../x"), "");
    write(Files::writable("deep/er/file"), "kept");
    EXPECT_TRUE(std::filesystem::exists(root + "/deep/er/file"));
    Files::clearRoots();
}

TEST(Settings, KeepAnyKeyAndText) {
    TestApp app;
    // The length 9 is given because the text has a zero inside, at which a plain literal would
    // end.
    const std::string texts[] = {
        "",       "plain", "a=b", "two\nlines\r\n", "back\\slash\\n", "汉字 \"quoted\"", std::string("zero\0byte", 9),
        " blank "};
    // The awkward text is part of the key too, so "=", line breaks and zeros have to survive on
    // both sides.
    for (auto& text : texts) Settings::setText("key " + text, text);
    Settings::setInt("10037dontShowAgain", -5);
    Settings::setBool("no", false);
    Settings::setText("gone", "x");
    Settings::remove("gone");
    destroySingletons();  // written at the end, read at the next start
    for (auto& text : texts) EXPECT_EQ(Settings::getText("key " + text, "missing"), text);
    EXPECT_EQ(Settings::getInt("10037dontShowAgain"), -5);
    // The default is true, so false can only come from what was saved.
    EXPECT_FALSE(Settings::getBool("no", true));
    EXPECT_EQ(Settings::getText("gone", "default"), "default");
}

TEST(Settings, AKillAtAnyMomentLeavesAWholeState) {
    TestApp app;
    // Makes each state some 20000 bytes long, which gives the kill a chance to land in the middle
    // of writing.
    const std::string filler(20000, 'x');
    int last = 0;
    for (int round = 0; round < 15; ++round) {
        int written[2];  // the first state is, however busy the disk
        ASSERT_EQ(pipe(written), 0);
        const pid_t child = fork();
        if (child == 0) {
            // The child writes until it is killed and never gets back into the test.
            for (int i = last + 1;; ++i) {
                // By now the states last + 1 and last + 2 are through. One of them is odd and was
                // flushed, so at least one new state is promised before the parent may kill.
                if (i == last + 3) (void)!::write(written[1], "", 1);
                Settings::setInt("first", i);
                Settings::setText("filler", filler + std::to_string(i));
                Settings::setInt("zlast", i);
                i % 2 ? Settings::flush() : Settings::save();
            }
        }
        // With its own writing end closed, the parent's read returns 0 instead of hanging if the
        // child dies early.
        close(written[1]);
        char byte;
        EXPECT_EQ(::read(written[0], &byte, 1), 1);
        close(written[0]);
        // Waits from 0 to 23800 microseconds, a little longer each round, so the kills fall at
        // different moments.
        usleep(useconds_t(round * 1700));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        destroySingletons();
        const int first = Settings::getInt("first");
        // All three values were set from the same number; if they differ, parts of two states were
        // mixed.
        EXPECT_EQ(first, Settings::getInt("zlast"));
        EXPECT_EQ(Settings::getText("filler"), first ? filler + std::to_string(first) : "");
        EXPECT_GT(first, last);
        last = first;
    }
}

TEST(Settings, TryAgainWhatTheDiskRefused) {
    TestApp app;
    const std::string file = Files::profile() + "/settings.txt";
    std::filesystem::create_directory(file + ".new");  // in the way
    Settings::setInt("kept", 1);
    Settings::save();
    Settings::flush();
    EXPECT_FALSE(std::filesystem::exists(file));
    std::filesystem::remove(file + ".new");
    // Nothing was set since the failure, so the refused state must still count as unwritten. The
    // new text goes through the .new file, which is why a folder of that name could block it.
    Settings::flush();
    EXPECT_TRUE(std::filesystem::exists(file));
}
