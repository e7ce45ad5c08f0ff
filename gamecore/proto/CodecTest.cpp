/*
 * Checks the codec on every kind of message, then its exact byte layout, the name tables and the
 * access to fields by name. One factory per kind comes from eachMessage; filled() decodes random
 * bytes until a message parses, and the tests write it, read it back, cut it or overwrite parts of
 * it. A replaced operator new adds up the bytes requested, which lets decodeBent limit what a
 * damaged body makes the decoder allocate.
 */
#include "gamecore/proto/Codec.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <new>
#include <random>

#include "gamecore/proto/Fields.h"
#include "proto/all.h"

// What a decoder asks for, to catch one that believes a bent length.
static size_t allocated = 0;
// Counts requests and is never lowered by a delete, so it measures the sum of all allocations, not
// the peak.
[[gnu::noinline]] void* operator new(size_t size) {
    allocated += size;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

// The fixed seed repeats the same data on each full run; a test run alone draws other data, as all
// tests share this sequence.
std::mt19937_64 source(1);

/// A message of any kind. The tests over all kinds go through this: what is written for each kind by itself is compiled
/// hundreds of times.
class AnyMessage {
public:
    virtual ~AnyMessage() = default;
    virtual const char* name() const = 0;
    virtual uint32_t key() const = 0;
    virtual bool decode(codec::Reader& in) = 0;
    virtual void encode(codec::Writer& out) const = 0;
    virtual bool equals(const AnyMessage& other) const = 0;

    bool read(std::string_view body) {
        codec::Reader in(body);
        return decode(in) && in.left() == 0;
    }
    std::string write() const {
        codec::Writer out;
        encode(out);
        return out.bytes;
    }
};
template <class M>
class Message final : public AnyMessage {
    M m;
    const char* name() const override { return M::kName; }
    uint32_t key() const override { return M::kKey; }
    bool decode(codec::Reader& in) override { return m.decode(in); }
    void encode(codec::Writer& out) const override { m.encode(out); }
    // The cast is unchecked: both sides must come from the same factory.
    bool equals(const AnyMessage& other) const override { return m == static_cast<const Message&>(other).m; }
};
using Made = std::unique_ptr<AnyMessage>;
template <class M>
Made make() {
    return Made(new Message<M>);
}
std::vector<Made (*)()> kinds() {
    std::vector<Made (*)()> all;
    eachMessage([&]<class M>() { all.push_back(make<M>); });
    return all;
}

/// Mostly zeros and small numbers, so that lists and texts stay short; no byte that could make a number no number.
std::string noise(size_t length, uint64_t zerosOf256) {
    static constexpr char kBytes[] = {1, 2, 3, 'x', char(0x80)};
    std::string bytes(length, '\0');
    for (char& c : bytes)
        if (source() % 256 >= zerosOf256) c = kBytes[source() % std::size(kBytes)];
    return bytes;
}

/// A message that says something: what can be read out of noise.
Made filled(Made (*make)()) {
    for (int run = 0; run < 5000; ++run) {
        auto message = make();
        // The share of zeros rises with failed tries: run 0 draws 128 to 255 of 256, and from run
        // 2540 on it stays at 255, about one other byte in 256.
        const std::string bytes =
            noise(16000, std::min<uint64_t>(255, 128 + source() % 128 + uint64_t(run) / 20));  // long ones need calm
        codec::Reader in(bytes);
        // Unlike read(), this accepts leftover bytes, since the noise is longer than the message
        // needs.
        if (message->decode(in)) return message;
    }
    ADD_FAILURE() << make()->name() << " was never read";
    return make();
}

/// The message must come back as it is or not at all, without asking for much more memory than its body takes.
void decodeBent(AnyMessage& into, const std::string& body) {
    allocated = 0;
    const bool isRead = into.read(body);
    // A 10-byte body may request 7096 bytes, too few for the 65535 elements that a bent count can
    // claim.
    EXPECT_LE(allocated, 4096 + 300 * body.size()) << into.name();
    if (isRead) {
        EXPECT_EQ(into.write().size(), body.size()) << into.name();
    }
}

}  // namespace

TEST(Codec, EveryMessageComesBackAsItWas) {
    for (const auto kind : kinds())
        for (int run = 0; run < 20; ++run) {
            const auto message = filled(kind), back = kind();
            ASSERT_TRUE(back->read(message->write())) << back->name();
            ASSERT_TRUE(back->equals(*message)) << back->name();
        }
}

TEST(Codec, CutAndBentBodiesAreRefusedCheaply) {
    for (const auto kind : kinds()) {
        const std::string body = filled(kind)->write();
        const auto back = kind();
        // Every proper prefix must fail, the empty one included.
        for (size_t length = 0; length < body.size(); ++length)
            ASSERT_FALSE(back->read(std::string_view(body).substr(0, length))) << back->name() << " cut at " << length;
        ASSERT_FALSE(back->read(body + '\0')) << back->name();
        // Moving on by one byte hits each two-byte length whole, wherever it lies; i + 1 also
        // keeps an empty body from underflowing.
        for (size_t i = 0; i + 1 < body.size(); ++i) {
            std::string bent = body;
            bent[i] = bent[i + 1] = '\xff';  // at a length: the largest there is
            decodeBent(*kind(), bent);
        }
        for (int run = 0; run < 50; ++run) {
            std::string noise(source() % 300, '\0');
            for (char& c : noise) c = source() % 3 ? '\0' : char(source());
            decodeBent(*kind(), noise);
        }
    }
}

TEST(Codec, ABodyIsBigEndianWithLengthsInFront) {
    const m_item_use_tos use{.itemid = 0x0102, .usenum = -2, .effect_ids = {3}, .extra_params = {"ab", ""}};
    // Eight bytes of itemid, four of usenum, then a two-byte count before each list and a two-byte
    // length before each text. The size 30 is given because the literal contains zeros.
    EXPECT_EQ(encodeBody(use), std::string("\0\0\0\0\0\0\1\2"
                                           "\xff\xff\xff\xfe"
                                           "\0\1\0\0\0\0\0\0\0\3"
                                           "\0\2\0\2ab\0\0",
                                           30));
    const m_goods_divide_toc nothing{.err_code = 1};
    EXPECT_EQ(encodeBody(nothing), std::string("\0\0\0\1\0\0", 6));
    EXPECT_EQ(decodeBody<m_item_use_tos>(encodeBody(use)), use);
    EXPECT_FALSE(decodeBody<m_item_use_tos>(encodeBody(use) + "x"));
    // A count has two bytes, so 70000 elements are cut to 65535; wrapping round would have left
    // 4464.
    EXPECT_EQ(encodeBody(m_icon_list_toc{.icon_list = std::vector<int32_t>(70000)}).size(), 2 + 65535 * 4u);
}

TEST(Codec, NamesBelongToTheirKeys) {
    for (const auto kind : kinds()) {
        const auto message = kind();
        const std::string_view name = message->name();
        EXPECT_EQ(name.ends_with("_tos") ? ccprotoName::request(message->key()) : ccprotoName::reply(message->key()),
                  name);
    }
    EXPECT_EQ(ccprotoName::reply(0), "");
    // A request and its reply may share a key, which is why the direction has to choose the table.
    EXPECT_EQ(m_equip_load_tos::kKey, m_equip_load_toc::kKey);
}

TEST(Codec, FieldsAreFoundByName) {
    p_goods goods{.typeid_ = 5, .name = "x"};
    // The member is typeid_, as typeid is a C++ keyword, but its field name has no underscore.
    EXPECT_EQ(numberField(goods, "typeid"), 5);
    EXPECT_EQ(numberField(goods, "name"), std::nullopt);
    EXPECT_TRUE(setNumberField(goods, "num", 7));
    EXPECT_FALSE(setNumberField(goods, "number", 7));
    EXPECT_EQ(goods.num, 7);
}
