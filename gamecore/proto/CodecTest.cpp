#include "gamecore/proto/Codec.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>
#include <random>

#include "gamecore/proto/Fields.h"
#include "proto/all.h"

// What a decoder asks for, to catch one that believes a bent length.
static size_t allocated = 0;
void* operator new(size_t size) {
    allocated += size;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

std::mt19937_64 source(1);

template <class T>
void fill(std::vector<T>& list);
template <class T>
void fill(std::optional<T>& value);
template <class T>
void fill(T& value) {
    if constexpr (std::integral<T>) value = T(source());
    else if constexpr (std::same_as<T, double>) value = double(source()) / 7;
    else if constexpr (std::same_as<T, std::string>) value.assign(source() % 6, char(source()));
    else T::eachField([&](const char*, auto field) { fill(value.*field); });
}
template <class T>
void fill(std::vector<T>& list) {
    for (size_t i = source() % 3; i > 0; --i) {
        T entry{};
        fill(entry);
        list.push_back(entry);
    }
}
template <class T>
void fill(std::optional<T>& value) {
    if (source() % 2) fill(value.emplace());
}

/// The message must come back as it is or not at all, without asking for much more memory than its body takes.
template <class M>
void decodeBent(const std::string& body) {
    allocated = 0;
    const auto message = decodeBody<M>(body);
    EXPECT_LE(allocated, 4096 + 300 * body.size()) << M::kName;
    if (message) {
        EXPECT_EQ(encodeBody(*message).size(), body.size()) << M::kName;
    }
}

}  // namespace

TEST(Codec, EveryMessageComesBackAsItWas) {
    eachMessage([]<class M>() {
        for (int run = 0; run < 20; ++run) {
            M message;
            fill(message);
            const auto back = decodeBody<M>(encodeBody(message));
            ASSERT_TRUE(back) << M::kName;
            EXPECT_EQ(*back, message) << M::kName;
        }
    });
}

TEST(Codec, CutAndBentBodiesAreRefusedCheaply) {
    eachMessage([]<class M>() {
        M message;
        fill(message);
        const std::string body = encodeBody(message);
        for (size_t length = 0; length < body.size(); ++length)
            ASSERT_FALSE(decodeBody<M>(body.substr(0, length))) << M::kName << " cut at " << length;
        ASSERT_FALSE(decodeBody<M>(body + '\0')) << M::kName;
        for (size_t i = 0; i + 1 < body.size(); ++i) {
            std::string bent = body;
            bent[i] = bent[i + 1] = '\xff';  // at a length: the largest there is
            decodeBent<M>(bent);
        }
        for (int run = 0; run < 50; ++run) {
            std::string noise(source() % 300, '\0');
            for (char& c : noise) c = source() % 3 ? '\0' : char(source());
            decodeBent<M>(noise);
        }
    });
}

TEST(Codec, ABodyIsBigEndianWithLengthsInFront) {
    const m_item_use_tos use{.itemid = 0x0102, .usenum = -2, .effect_ids = {3}, .extra_params = {"ab", ""}};
    EXPECT_EQ(encodeBody(use), std::string("\0\0\0\0\0\0\1\2"
                                           "\xff\xff\xff\xfe"
                                           "\0\1\0\0\0\0\0\0\0\3"
                                           "\0\2\0\2ab\0\0",
                                           30));
    const m_goods_divide_toc nothing{.err_code = 1};
    EXPECT_EQ(encodeBody(nothing), std::string("\0\0\0\1\0\0", 6));
    EXPECT_EQ(encodeBody(m_icon_list_toc{.icon_list = std::vector<int32_t>(70000)}).size(), 2 + 65535 * 4u);
}

TEST(Codec, NamesBelongToTheirKeys) {
    eachMessage([]<class M>() {
        const std::string_view name = M::kName;
        EXPECT_EQ(name.ends_with("_tos") ? ccprotoName::request(M::kKey) : ccprotoName::reply(M::kKey), name);
    });
    EXPECT_EQ(ccprotoName::reply(0), "");
    EXPECT_EQ(m_equip_load_tos::kKey, m_equip_load_toc::kKey);
}

TEST(Codec, FieldsAreFoundByName) {
    p_goods goods{.typeid_ = 5, .name = "x"};
    EXPECT_EQ(numberField(goods, "typeid"), 5);
    EXPECT_EQ(numberField(goods, "name"), std::nullopt);
    EXPECT_TRUE(setNumberField(goods, "num", 7));
    EXPECT_FALSE(setNumberField(goods, "number", 7));
    EXPECT_EQ(goods.num, 7);
}
