/*
 * Tests the generators for messages and tables with small inputs, written into a folder that lives
 * as long as one test. Refused input has to end the process with code 1 and an error that names
 * file and line, so those calls run as death tests in a child process. For accepted input the
 * tests read the generated headers, follow the message numbers through a change of the scheme, and
 * compare the times at which files were written.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "tools/gen/Text.h"

namespace {

class Gen : public testing::Test {
protected:
    Gen() { std::filesystem::create_directories(folder_); }
    ~Gen() override { std::filesystem::remove_all(folder_); }

    std::string write(const std::string& name, const std::string& text) const {
        // Names may contain folders, as "t/part.tsv" does.
        std::filesystem::create_directories(std::filesystem::path(folder_ + name).parent_path());
        // The stream is a temporary and closes at the end of this statement, so the file is
        // complete when its path is returned.
        std::ofstream(folder_ + name, std::ios::binary) << text;
        return folder_ + name;
    }
    std::string read(const std::string& name) const { return gen::readFile(folder_ + name); }
    void messages(const std::vector<std::string>& files) const { gen::messages(files, folder_ + "ids.lock", folder_); }

    // The random number keeps runs side by side apart. The slash at the end lets names simply be
    // appended.
    const std::string folder_ = testing::TempDir() + "gen" + std::to_string(std::random_device()()) + "/";
};

// Matches only a regular exit with code 1; a crash does not pass for a refusal.
const auto kRefused = testing::ExitedWithCode(1);

}  // namespace

TEST_F(Gen, RefusesWrongSchemesByFileAndLine) {
    const std::string shared = write("shared.msg", "file 1 shared\nrecord p_a x:i32\nrequest ask\n");
    const std::pair<const char*, const char*> cases[] = {
        {"record p_b x:i32\n", "b.msg:1: the first line is"},
        {"file 300 b\n", "b.msg:1: a file's number"},
        {"file 1 b\n", "b.msg:1: number 1 belongs to .*shared.msg"},
        {"file 2 b\nanswer b x:i32\n", "b.msg:2: record, request or reply"},
        {"file 2 b\nreply b x\n", "b.msg:2: a field is name:type"},
        {"file 2 b\n# x\n\nreply b x:i32\n+ y:i33\n", "b.msg:4: no type \"i33\""},
        {"file 2 b\nreply b x:i32 x:i64\n", "b.msg:2: two fields \"x\""},
        {"file 2 b\nreply b\nreply b\n", "b.msg:3: m_b_toc stands in"},
        {"file 2 b\nreply ask\n", "b.msg:2: ask stands in .*shared.msg"},
        {"file 2 b\nrecord p_a x:i32\n", "b.msg:2: p_a stands in .*shared.msg"},
        {"file 2 b\nreply b x:p_b\nrecord p_b x:i32\n", "b.msg:2: p_b has to stand above"},
        {"file 2 b\nrecord p_b x:p_b\n", "b.msg:2: p_b has to stand above"},
        {"file 2 b\nrecord p_b\n", "b.msg:2: a record has fields"},
    };
    for (const auto& [text, error] : cases) EXPECT_EXIT(messages({shared, write("b.msg", text)}), kRefused, error);
    // The records alone could be put in order: p_one, p_two, p_three. The files cannot, since
    // one.msg needs p_two from two.msg, which needs p_one from one.msg.
    const std::string one = write("one.msg", "file 2 one\nrecord p_one x:i32\nrecord p_three x:p_two\n");
    const std::string two = write("two.msg", "file 3 two\nrecord p_two x:p_one\n");
    EXPECT_EXIT(messages({one, two}), kRefused,
                "two.msg:2: p_one stands in .*one.msg, which uses records of this file");
}

TEST_F(Gen, ShippedIdsStay) {
    const auto key = [&](const std::string& name) {
        const std::string text = read("proto/a.h");
        // The space after the name keeps a longer name from matching. 7 is the length of "kKey =
        // ", and the result is the text from there to the semicolon.
        const size_t at = text.find("kKey = ", text.find("struct m_" + name + " "));
        return text.substr(at + 7, text.find(';', at) - at - 7);
    };
    // Numbers go by name in order of first appearance, so the request and the reply called "one"
    // share 1, and "two" gets 2.
    const std::string a = write("a.msg", "file 9 a\nrequest one\nreply two\nreply one\n");
    messages({a});
    EXPECT_EQ(key("one_tos"), "9 * 65536 + 1");
    EXPECT_EQ(key("one_toc"), "9 * 65536 + 1");
    EXPECT_EQ(key("two_toc"), "9 * 65536 + 2");
    gen::ship({a}, folder_ + "ids.lock");
    // From here on the place in the file no longer decides: "new" stands first, but 1 and 2 have
    // been shipped, so it gets 3.
    write("a.msg", "file 9 a\nreply new\nreply two\nreply newer\n");
    messages({a});
    EXPECT_EQ(key("two_toc"), "9 * 65536 + 2");
    EXPECT_EQ(key("new_toc"), "9 * 65536 + 3");  // `one` is gone, its number is not given again
    EXPECT_EQ(key("newer_toc"), "9 * 65536 + 4");
    // Only the file's number differs now, which would change the key of a shipped message.
    write("a.msg", "file 8 a\nreply two\n");
    EXPECT_EXIT(messages({a}), kRefused, "a.msg:2: two was shipped with file number 9");
}

TEST_F(Gen, RefusesWrongTablesByFileAndLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"id\n", "t.tsv:1: a column is name:type"},
        {"id:int\tx:integer\n", "t.tsv:1: no type \"integer\""},
        {"id:int\tid:int\n", "t.tsv:1: two columns \"id\""},
        {"id:num\n", "t.tsv:1: the first column is the key"},
        {"id:int\n%indx a map by id\n", "t.tsv:2: \"%indx\" is not %index"},
        {"id:int\n%index a tree by id\n", "t.tsv:2: %index NAME map"},
        {"id:int\n%index a map by id\n%index b map by x\n", "t.tsv:3: no column \"x\""},
        {"id:int\n%index a map\n", "t.tsv:2: map needs by"},
        {"id:int\n%index a list id\n", "t.tsv:2: \"id\" stands before"},
        {"id:int\tx:pairs\n%index a map by x\n", "t.tsv:2: \"x\" is a column of pairs"},
        {"id:int\n%index a list where id=one\n", "t.tsv:2: \"one\" is no int"},
        {"id:int\tx:int:server\n%index a map by x\n", "t.tsv:2: \"x\" is the server's"},
        {"id:int\n%index a list\n%index a list\n", "t.tsv:3: the name a belongs to"},
        {"id:int\n%index other list\n", "t.tsv:2: the name other belongs to .*other.tsv"},
    };
    // Passed along in every case, but only the last one needs it, where an index takes the name of
    // this table.
    const std::string other = write("other.tsv", "id:int\n");
    for (const auto& [text, error] : cases)
        EXPECT_EXIT(gen::tables({write("t.tsv", text), other}, folder_), kRefused, error) << text;
}

TEST_F(Gen, RefusesWrongPartsByFileAndLine) {
    const std::string t = write("t.tsv", "id:int\tclass:text\tx:ints\n");
    // A part that has to be accepted: the key comes first, the other columns may change places,
    // and a type may be left out or repeated as the table has it.
    const std::string part = write("t/part.tsv", "id\tx:ints\tclass\n");
    gen::tables({t}, folder_ + "out");
    const std::pair<const char*, const char*> cases[] = {
        {"id\ty\n", "part.tsv:1: no column \"y\""},
        {"class\tid\n", "part.tsv:1: the key \"id\" comes first"},
        {"id\tx:int\n", "part.tsv:1: \"x\" is a column of ints in .*t.tsv"},
        {"id\tx\tx\n", "part.tsv:1: two columns \"x\""},
        {"id\n%index a list\n", "part.tsv:2: an %index stands in .*t.tsv"},
    };
    for (const auto& [text, error] : cases) {
        write("t/part.tsv", text);
        EXPECT_EXIT(gen::tables({t}, folder_ + "out"), kRefused, error) << text;
    }
    // Made valid again, so that only the part without a table can be the reason for the refusal.
    write("t/part.tsv", "id\n");
    write("u/part.tsv", "id\n");
    EXPECT_EXIT(gen::tables({t}, folder_ + "out"), kRefused, "u/part.tsv:1: there is no table .*u.tsv");
}

TEST_F(Gen, RewritesOnlyWhatChanged) {
    const std::string t = write("t.tsv", "id:int\tclass:text\n1\tx\n"), u = write("u.tsv", "id:int\n");
    gen::tables({t, u}, folder_);
    // A column named after a C++ keyword gets an underscore, or the header would not compile.
    EXPECT_NE(read("gameconfig/t.h").find("std::string_view class_{};"), std::string::npos);
    // An hour back, so that a rewrite shows however coarse the file system's times are.
    const auto old = std::filesystem::file_time_type::clock::now() - std::chrono::hours(1);
    for (const char* name : {"t.h", "t.cpp", "u.h", "u.cpp"})
        std::filesystem::last_write_time(folder_ + "gameconfig/" + name, old);
    // Only rows change in t.tsv, which must leave its header and source untouched; u.tsv gains a
    // column, which its header has to show.
    write("t.tsv", "id:int\tclass:text\n1\ty\n2\tz\n");
    write("u.tsv", "id:int\tmore:int\n");
    gen::tables({t, u}, folder_);
    EXPECT_EQ(std::filesystem::last_write_time(folder_ + "gameconfig/t.h"), old);
    EXPECT_EQ(std::filesystem::last_write_time(folder_ + "gameconfig/t.cpp"), old);
    EXPECT_GT(std::filesystem::last_write_time(folder_ + "gameconfig/u.h"), old);
}
