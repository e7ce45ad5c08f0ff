/*
 * Runs `Http` and `MessageDispatcher` against small servers on this machine, with real sockets,
 * files and processes. A test's server answers by path, so each path stands for one behaviour such
 * as a cut page or a redirect. Callbacks arrive only while the test pumps, so most tests start
 * something, call `pumpUntil` with the condition they wait for and then check the results.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <latch>
#include <mutex>
#include <sstream>

#include "vuzivu/Http.h"
#include "vuzivu/MessageDispatcher.h"
#include "vuzivu/tests/WebServer.h"

using namespace vuzivu;
namespace fs = std::filesystem;

namespace {

std::string contentOf(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

// The process id keeps test programs that run side by side apart. Two of these at once in one
// process would share the folder, and the first to go would empty it for both.
struct Folder {
    fs::path path = fs::temp_directory_path() / ("vuzivu-test-" + std::to_string(getpid()));
    Folder() { fs::create_directories(path); }
    ~Folder() { fs::remove_all(path); }
    size_t files() const { return size_t(std::distance(fs::directory_iterator(path), {})); }
};

}  // namespace

TEST(Http, FetchesManyAtOnce) {
    constexpr int kCount = 12;
    // Fetches made one after another would fail here, as the first would wait for an answer that
    // needs the other eleven.
    std::latch together(kCount);  // the server answers nobody before all have asked
    WebServer server([&](const std::string& path) {
        together.arrive_and_wait();
        return page("page " + path);
    });
    Http http;
    std::vector<std::string> bodies(kCount);
    int done = 0;
    const auto gameThread = std::this_thread::get_id();
    for (int i = 0; i < kCount; ++i) {
        // Answers may come in any order, so each callback keeps its own index. The request handle
        // is dropped at once, which must not cancel the fetch.
        http.get(server.url("/" + std::to_string(i)), {}, [&, i](const HttpResult& result) {
            EXPECT_EQ(std::this_thread::get_id(), gameThread);
            EXPECT_TRUE(result.ok()) << result.reason;
            bodies[size_t(i)] = result.body;
            ++done;
        });
    }
    ASSERT_TRUE(pumpUntil([&] { http.pump(); }, [&] { return done == kCount; }));
    for (int i = 0; i < kCount; ++i) EXPECT_EQ(bodies[size_t(i)], "page /" + std::to_string(i));
}

TEST(Http, TellsFailuresApart) {
    std::latch never(1);
    WebServer server([&](const std::string& path) -> std::string {
        if (path == "/silent") never.wait();
        if (path == "/missing") return page("gone", "404 Not Found");
        if (path == "/cut") return page("0123456789").substr(0, page("0123456789").size() - 3);
        // The chunk announces A, that is ten bytes, and brings five.
        if (path == "/cut-chunks") return "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nA\r\n01234";
        if (path == "/endless") return "HTTP/1.1 200 OK\r\n\r\n" + std::string(5000, 'x');
        if (path == "/moved") return "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n";
        // Exactly as long as `maxSize` below allows, so the first case also shows that the limit
        // itself is still accepted.
        return page(std::string(1000, 'x'));
    });
    // The listener is a temporary, gone at the end of this statement; only its port number is
    // kept.
    const std::string closed = "http://127.0.0.1:" + std::to_string(Listener(-1).port);
    // The status is kept even when the body fails, as with the cut pages; 0 means that no status
    // line came.
    const struct {
        std::string url;
        HttpError error;
        int status;
    } cases[] = {
        {server.url("/"), HttpError::none, 200},
        {server.url("/missing"), HttpError::status, 404},
        {server.url("/cut"), HttpError::network, 200},
        {server.url("/cut-chunks"), HttpError::network, 200},
        {server.url("/endless"), HttpError::tooLarge, 200},
        {server.url("/moved"), HttpError::address, 302},
        {server.url("/silent"), HttpError::timeout, 0},
        {closed, HttpError::network, 0},
        {"file:///etc/passwd", HttpError::address, 0},
        {"", HttpError::address, 0},
    };
    Http http;
    for (const auto& each : cases) {
        // Only the case that must time out gets a short limit. The others get 15 seconds, so that
        // a slow machine doesn't turn them into timeouts.
        const std::chrono::milliseconds patience(each.error == HttpError::timeout ? 100 : 15000);
        const HttpResult result = http.getNow(each.url, {.timeout = patience, .maxSize = 1000});
        EXPECT_EQ(result.error, each.error) << each.url << " " << result.reason;
        EXPECT_EQ(result.status, each.status) << each.url;
        EXPECT_EQ(result.reason.empty(), result.ok()) << each.url;
    }
    // Lets the handler for "/silent" return, which would otherwise stay blocked. The checks above
    // are EXPECTs, so a failed one doesn't skip this line.
    never.count_down();
}

TEST(Http, ACancelledFetchCallsNobody) {
    WebServer server([](const std::string&) { return page("x"); });
    HttpRequest kept;
    {
        Http http;
        int done = 0;
        HttpRequest request = http.get(server.url("/1"), {}, [&](const HttpResult&) { ADD_FAILURE(); });
        request.cancel();
        // The second fetch shows that pumping does deliver answers, so the silence of the
        // cancelled one means something.
        http.get(server.url("/2"), {}, [&](const HttpResult&) { ++done; });
        ASSERT_TRUE(pumpUntil([&] { http.pump(); }, [&] { return done == 1; }));
        // Still open when `http` is destroyed at the end of the block: its callback must not run,
        // and cancelling the handle afterwards must do no harm.
        kept = http.get(server.url("/3"), {}, [](const HttpResult&) { ADD_FAILURE(); });
    }
    kept.cancel();
}

TEST(Http, ADownloadAppearsWhole) {
    const std::string content(3 << 20, 'z');
    WebServer server([&](const std::string& path) {
        if (path == "/missing") return page("an error page", "404 Not Found");
        return path == "/cut" ? page(content).substr(0, 100000) : page(content);
    });
    Folder folder;
    const fs::path file = folder.path / "package.zip", part = folder.path / "package.zip.part";
    Http http;
    // The optional stays empty until the callback runs, which tells "not done yet" from
    // `HttpError::none`.
    const auto load = [&](const std::string& url, const fs::path& to) {
        std::optional<HttpError> error;
        http.download(url, to, {}, [&](const HttpResult& result) { error = result.error; });
        EXPECT_TRUE(pumpUntil([&] { http.pump(); }, [&] { return error.has_value(); }));
        return *error;
    };
    EXPECT_EQ(load(server.url("/missing"), file), HttpError::status);
    EXPECT_EQ(load(server.url("/cut"), file), HttpError::network);
    EXPECT_EQ(load(server.url("/"), folder.path / "no folder" / "x"), HttpError::file);
    EXPECT_EQ(folder.files(), 0u) << "failures leave nothing behind";

    const fs::path victim = folder.path / "victim";
    std::ofstream(victim) << "precious";
    // A link waits under the name of the partial file. The download must replace it and not write
    // through it into the victim.
    fs::create_symlink(victim, part);
    EXPECT_EQ(load(server.url("/"), file), HttpError::none);
    // Compared inside EXPECT_TRUE, so that a failure doesn't print three megabytes twice.
    EXPECT_TRUE(contentOf(file) == content);
    EXPECT_EQ(contentOf(victim), "precious");
    EXPECT_FALSE(fs::exists(part));
}

TEST(Http, ABrokenDownloadGoesOnWhereItWas) {
    std::string content;
    // Running numbers, 188890 digits in all, instead of one repeated letter: a part joined at the
    // wrong place would show.
    for (int i = 0; i < 40000; ++i) content += std::to_string(i);
    const auto rest = [&](size_t from) {
        const std::string range = std::to_string(from) + "-" + std::to_string(content.size() - 1) + "/";
        return page(content.substr(from),
                    "206 Partial Content\r\nContent-Range: bytes " + range + std::to_string(content.size()));
    };
    WebServer server([&](const std::string& path) {
        const size_t plus = path.find('+');
        if (path.starts_with("/old")) return page(content);  // a server that sends whole pages only
        // Digits after a '+' in the path are the offset to go on from. Without them the answer is
        // cut at 100000 bytes, header included, so the first try breaks off.
        return plus == path.npos ? page(content).substr(0, 100000) : rest(size_t(std::stoul(path.substr(plus + 1))));
    });
    Folder folder;
    const fs::path file = folder.path / "package.zip", part = folder.path / "package.zip.part";
    Http http;
    const auto load = [&](const std::string& path) {
        std::optional<HttpError> error;
        // The limit is the exact size of the whole file, so a resumed download must not count any
        // byte twice.
        const HttpOptions options{.maxSize = int64_t(content.size()), .resumes = true};
        const HttpRequest request =
            http.download(server.url(path), file, options, [&](const HttpResult& result) { error = result.error; });
        EXPECT_TRUE(pumpUntil([&] { http.pump(); }, [&] { return error.has_value(); }));
        if (*error == HttpError::none) {
            // The count covers the whole file, including the part that an earlier request fetched.
            EXPECT_EQ(request.received(), int64_t(content.size()));
        }
        return *error;
    };
    EXPECT_EQ(load("/"), HttpError::network);
    // With `resumes` set a failure keeps the partial file, unlike in the test before.
    EXPECT_GT(fs::file_size(part), 50000u);
    EXPECT_EQ(load("/"), HttpError::none);
    EXPECT_TRUE(contentOf(file) == content);
    EXPECT_EQ(folder.files(), 1u);

    EXPECT_EQ(load("/"), HttpError::network);
    // There is a part again, but "/old" sends a whole page where the rest was asked for. That try
    // fails, and the next must start afresh instead of asking for the rest once more.
    EXPECT_EQ(load("/old"), HttpError::network);
    EXPECT_EQ(load("/old"), HttpError::none) << "from the beginning";
    EXPECT_TRUE(contentOf(file) == content);

    const fs::path victim = folder.path / "victim";
    std::ofstream(victim) << "precious";
    // The link leads to eight bytes that could pass for a part already loaded. Success with "/old"
    // shows that the download began at zero.
    fs::create_symlink(victim, part);
    EXPECT_EQ(load("/old"), HttpError::none);
    EXPECT_EQ(contentOf(victim), "precious");
}

TEST(Http, EncodesQueryValues) {
    EXPECT_EQ(encodeUrl("a-Z_0.~"), "a-Z_0.~");
    // The length is given because the text holds a zero byte, which would end it otherwise: three
    // of the nine bytes belong to the Chinese character.
    EXPECT_EQ(encodeUrl(std::string_view("1 服&=%\0", 9)), "1%20%E6%9C%8D%26%3D%25%00");
}

TEST(MessageDispatcher, CallsTheGameFromPumpOnly) {
    Listener listener;
    MessageDispatcher msd;
    std::string log;
    // Sends from within the callback: by the time state 0 is told, the connection must take bytes.
    msd.registerScriptHandler(&ScriptHandlers::netState, [&](int state) {
        log += "state " + std::to_string(state) + "; ";
        msd.sendMessageToServer("hello");
    });
    msd.registerScriptHandler(
        &ScriptHandlers::message, [&](int module, int method, size_t length, std::string_view body) {
            // The handler removes itself and goes on using its captures, which works because
            // `call` runs a copy. The second frame then finds nobody to tell.
            msd.unregisterScriptHandler(&ScriptHandlers::message);
            log += std::to_string(module) + " " + std::to_string(method) + " " + std::to_string(length) + " ";
            log += body;
        });
    msd.startNetWork("127.0.0.1", listener.port);
    ASSERT_TRUE(pumpUntil([&] { msd.pump(); }, [&] { return !log.empty(); }));
    Peer peer = listener.accept();
    EXPECT_EQ(peer.hear(5), "hello");
    peer.say(Frame{1, 2, "body"}.encode() + Frame{1, 3, "unheard"}.encode());
    ASSERT_TRUE(pumpUntil([&] { msd.pump(); }, [&] { return log.ends_with("body"); }));
    // 13 is the length of the whole frame, four bytes of body and nine around it.
    EXPECT_EQ(log, "state 0; 1 2 13 body");

    msd.sayFromDesktopTool(1, 0, 0, "tester");  // waits for the login screen
    msd.pump();
    msd.registerScriptHandler(&ScriptHandlers::desktopTool,
                              [&](int, int, int, const std::string& text) { log = text; });
    msd.pump();
    EXPECT_EQ(log, "tester");
}

TEST(MessageDispatcher, OpensWebAddressesWithoutAShell) {
    Folder folder;
    const fs::path browser = folder.path / "browser", seen = folder.path / "seen";
    // The script writes how many arguments it got, then each one, with a '|' after every item. It
    // writes to another name and renames, so that `seen` is complete once it exists. The temporary
    // stream closes the script here, before it is run.
    std::ofstream(browser) << "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > " << seen << ".new && mv " << seen << ".new "
                           << seen;
    fs::permissions(browser, fs::perms::owner_all);
    MessageDispatcher msd;
    msd.setAppInfo({.browser = browser});
    EXPECT_FALSE(msd.openUrl("file:///etc/passwd"));
    EXPECT_FALSE(msd.openUrl("--help"));
    // A shell would split this at the blank, the semicolon and the ampersand and run `touch`. It
    // must arrive as one argument, unchanged.
    EXPECT_TRUE(msd.openUrl("https://example.com/?a=1 2;$(touch x)&b"));
    // The browser runs on its own after `openUrl` returns, so the test waits for its file; there
    // is nothing to pump.
    ASSERT_TRUE(pumpUntil([] {}, [&] { return fs::exists(seen); }));
    EXPECT_EQ(contentOf(seen), "1|https://example.com/?a=1 2;$(touch x)&b|");
}
