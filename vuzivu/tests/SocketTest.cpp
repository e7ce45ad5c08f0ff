/*
 * Runs GameSocket against a real loopback listener and checks which states and frames it reports,
 * and in what order. The fixture writes both down through the socket's handlers, and tests pump
 * until the expected thing has arrived. Where the other side has to block on a large transfer, it
 * gets a thread of its own so that pumping can go on.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "vuzivu/GameSocket.h"
#include "vuzivu/tests/Peer.h"

using namespace vuzivu;

namespace {

struct Line : testing::Test {
    GameSocket socket;
    std::vector<NetState> states;
    std::vector<std::string> bodies;
    Listener listener;

    Line() {
        socket.onState = [this](NetState state) { states.push_back(state); };
        socket.onFrame = [this](const Frame& frame) { bodies.emplace_back(frame.body); };
    }
    void pumpUntil(const std::function<bool()>& done) {
        ASSERT_TRUE(::pumpUntil([this] { socket.pump(); }, done));
    }
    void pumpToState(NetState state) {
        pumpUntil([this] { return !states.empty(); });
        // Takes the states out while comparing, so the next call sees only new ones. Exactly one
        // state must have come, so an extra report fails too.
        EXPECT_EQ(std::exchange(states, {}), std::vector{state});
    }
    Peer connected() {
        socket.connect("127.0.0.1", listener.port);
        pumpToState(NET_CONNECTED);
        // The system completes the connection from the backlog, so the socket can be connected
        // before anybody accepts.
        return listener.accept();
    }
};

std::string frame(std::string_view body) { return Frame{7, 300, body}.encode(); }

}  // namespace

TEST(Frame, IsBigEndianBothWays) {
    // The length 15 counts the 5 header bytes after it and the 10 of the body, but not its own 4.
    // The literal needs its size of 9 because it holds zero bytes.
    EXPECT_EQ((Frame{3, 7, "0123456789"}.encode()), std::string("\0\0\0\x0F\0\0\3\0\7", 9).append("0123456789"));
    FrameReader reader(Frame::PREAMBLE);
    const std::string stream = std::string(25, '\0') + Frame{255, 65535, std::string(70000, 'x')}.encode();
    // Pieces of 11 bytes fall across the borders: the third holds the last 3 of the 25 leading
    // bytes and the first 8 of the 9 header bytes.
    for (size_t at = 0; at < stream.size(); at += 11) reader.add(std::string_view(stream).substr(at, 11));
    const auto frame = reader.next();
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->moduleId, 255);
    EXPECT_EQ(frame->methodId, 65535);
    EXPECT_EQ(frame->body.size(), 70000u);
    EXPECT_FALSE(reader.next() || reader.isBroken());
}

TEST_F(Line, TellsWhyThereIsNoConnection) {
    socket.connect("127.0.0.1", Listener(-1).port);
    pumpToState(NET_REFUSED);
    socket.connect("no such name", 80);
    pumpToState(NET_UNKNOWN_NAME);
    // Cut to 16 bits this would be the listener's real port, so it must be turned down and not
    // wrapped into a connection.
    socket.connect("127.0.0.1", 65536 + listener.port);
    pumpToState(NET_UNKNOWN_NAME);

    Listener deaf(0);  // takes one connection; the next one gets no answer
    socket.connect("127.0.0.1", deaf.port);
    pumpToState(NET_CONNECTED);
    socket.connectTimeout = std::chrono::milliseconds(50);
    GameSocket second;
    second.connectTimeout = socket.connectTimeout;
    second.onState = socket.onState;
    second.connect("127.0.0.1", deaf.port);
    // The fixture's own pumpUntil pumps only `socket`, so the second one needs the free function.
    ASSERT_TRUE(::pumpUntil([&] { second.pump(); }, [&] { return !states.empty(); }));
    EXPECT_EQ(states, std::vector{NET_TIMEOUT});
}

TEST_F(Line, FindsServersByName) {
    socket.connect("localhost", listener.port);  // tries ::1 first where that exists
    pumpToState(NET_CONNECTED);
    GameSocket second;
    second.onState = socket.onState;
    // %% parts the addresses. The first cannot be resolved, so the second has to be tried.
    second.connect("no such name%%127.0.0.1", listener.port);
    ASSERT_TRUE(::pumpUntil([&] { second.pump(); }, [&] { return !states.empty(); }));
    EXPECT_EQ(states, std::vector{NET_CONNECTED}) << "its second address";
}

TEST_F(Line, CutsTheStreamIntoFrames) {
    Peer peer = connected();
    const std::string whole = frame("first") + frame("") + frame("third");
    // Pumping after each byte makes the reader meet headers and bodies cut at any place.
    for (const char byte : whole) {
        peer.say({&byte, 1});
        socket.pump();
    }
    pumpUntil([this] { return bodies.size() == 3; });
    EXPECT_EQ(std::exchange(bodies, {}), (std::vector<std::string>{"first", "", "third"}));

    std::vector<std::string> sent;
    std::string bunch;
    for (int i = 0; i < 20000; ++i) bunch += frame(sent.emplace_back(std::to_string(i)));
    // The bunch is 268890 bytes, which may be more than the line holds unread. Sent from this
    // thread, it could block before the pumping starts.
    std::thread server([&] { peer.say(bunch); });
    pumpUntil([&] { return bodies.size() == sent.size(); });
    server.join();
    EXPECT_EQ(bodies, sent);
}

TEST_F(Line, AHandlerMayKeepTheOthersWaitingForTheNextFrame) {
    Peer peer = connected();
    socket.onFrame = [this](const Frame& frame) {
        bodies.emplace_back(frame.body);
        if (frame.body == "heavy") socket.rest();
    };
    peer.say(frame("first") + frame("heavy") + frame("third"));
    pumpUntil([this] { return !bodies.empty(); });
    // rest() does not take back the frame being handled; it keeps "third" for the next pump.
    EXPECT_EQ(bodies, (std::vector<std::string>{"first", "heavy"}));
    socket.pump();
    EXPECT_EQ(bodies.back(), "third");
}

TEST_F(Line, TellsOfADropAfterWhatCameBeforeIt) {
    Peer peer = connected();
    // The second frame has 16 bytes, of which 12 are sent: its header and 3 letters. It must never
    // reach the handler.
    peer.say(frame("last words") + frame("cut off").substr(0, 12));
    peer.hangUp();
    pumpToState(NET_DROPPED);
    EXPECT_EQ(bodies, std::vector<std::string>{"last words"});
    EXPECT_FALSE(socket.send("anybody there?"));
    // The drop has been told once and must not be told again.
    socket.pump();
    EXPECT_TRUE(states.empty());
}

TEST_F(Line, EndsAConnectionWhoseLengthsCannotBeTrue) {
    // The lengths are the largest signed number, one that is -1 when signed, 4, which is less than
    // the 5 header bytes it must cover, and 1048576. The socket connects anew each round, so
    // nothing of the broken stream may stay behind.
    for (const std::string& bent : {std::string("\x7F\xFF\xFF\xFF", 4), std::string("\xFF\xFF\xFF\xFF", 4),
                                    std::string("\0\0\0\4", 4), std::string("\0\x10\0\0", 4)}) {
        Peer peer = connected();
        peer.say(frame("good") + bent + std::string(100, 'x'));
        pumpToState(NET_BROKEN_STREAM);
        EXPECT_EQ(std::exchange(bodies, {}), std::vector<std::string>{"good"});
        // Would block if the socket had kept the connection open.
        EXPECT_EQ(peer.hear(1), "") << "still open";
    }
}

TEST_F(Line, SendsEverythingInOrderThroughASlowLine) {
    Peer peer = connected();
    std::string sent;
    for (int i = 0; i < 3000; ++i) {
        const std::string request = frame(std::string(3000, char('a' + i % 26)));
        // About 9 MB are sent before anybody reads, so send must accept what the line cannot take
        // yet and leave it to pump.
        EXPECT_TRUE(socket.send(request));
        sent += request;
    }
    std::string heard;
    std::thread server([&] { heard = peer.hear(sent.size()); });
    std::atomic<bool> done = false;
    std::thread waiter([&] {
        server.join();
        done = true;
    });
    // Joining the reader here instead would stop the pumping that sends the rest, and neither side
    // would finish.
    pumpUntil([&] { return done.load(); });
    waiter.join();
    // EXPECT_EQ would print both texts on failure.
    EXPECT_TRUE(heard == sent);
}

TEST_F(Line, ClosingKeepsWhatWasSentBefore) {
    Peer peer = connected();
    EXPECT_TRUE(socket.send("bye"));
    socket.close();
    EXPECT_FALSE(socket.send("too late"));
    EXPECT_TRUE(states.empty()) << "told by pump only";
    pumpToState(NET_CLOSED);
    // Asks for more than was sent, so it returns only once the connection has ended.
    EXPECT_EQ(peer.hear(100), "bye");
}

TEST_F(Line, AHandlerMayCloseAndConnectAgain) {
    Peer peer = connected();
    socket.onFrame = [this](const Frame& frame) {
        socket.connect("127.0.0.1", listener.port);
        // Reads the body after connecting elsewhere, so the frame must stay readable until its
        // handler returns.
        bodies.emplace_back(frame.body);
        socket.onFrame = nullptr;
    };
    peer.say(frame("go elsewhere") + frame("nobody hears this"));
    pumpUntil([this] { return states.size() == 2; });
    // The old connection's end is told before the new one's start, and its remaining frame is
    // dropped.
    EXPECT_EQ(states, (std::vector{NET_CLOSED, NET_CONNECTED}));
    EXPECT_EQ(bodies, std::vector<std::string>{"go elsewhere"});
}

TEST_F(Line, ClosingWhileConnectingEndsTheAttempt) {
    socket.connect("127.0.0.1", listener.port);
    socket.pump();
    socket.close();
    pumpToState(NET_CLOSED);
    // Gives a late result of the abandoned attempt the chance to show up.
    for (int i = 0; i < 20; ++i) socket.pump();
    EXPECT_TRUE(states.empty());
}
