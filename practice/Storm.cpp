/*
 * Mixes random, well-formed server messages into what a client receives, to try how it copes with
 * extreme values. Before main runs, Storm::begin is set to a function that makes a Raging, which
 * gathers one Kind for each message type it may send. Each call of over first remembers the latest
 * real body of each kind, then writes short rows of one kind. For each message, make starts from
 * the remembered body or from an empty message, lets Values bend its fields and encodes it. All
 * choices come from one seeded generator, so adding or moving a roll changes everything after it.
 */
#include "practice/Storm.h"

#include <algorithm>
#include <limits>
#include <map>
#include <random>
#include <string>

#include "practice/Server.h"
#include "proto/all.h"
#include "proto/login.h"
#include "proto/system.h"

namespace {

using Bodies = std::map<uint32_t, std::string>;  // the last one of each kind that the world sent

class Values {
public:
    explicit Values(uint32_t seed) : dice_(seed) {}
    // From 0 to limit - 1; limit must be above 0, as it is the divisor.
    int below(int limit) { return int(dice_() % uint32_t(limit)); }
    // True one time in `in`; once(1) is always true, which is how fields(value, 1) bends every
    // field.
    bool once(int in) { return below(in) == 0; }

    template <class T>
    void bend(T& value) {
        // bool has to be asked for first, since it also counts as integral. What is none of these
        // is taken for a record and needs eachField.
        if constexpr (std::same_as<T, bool>) value = once(2);
        else if constexpr (std::integral<T>) value = number<T>();
        else if constexpr (std::same_as<T, double>) value = fraction();
        else if constexpr (std::same_as<T, std::string>) value = text();
        else fields(value, 1);
    }
    template <class T>
    void bend(std::optional<T>& value) {
        if (once(3)) value.reset();
        else bend(value.emplace());
    }
    template <class T>
    void bend(std::vector<T>& list) {
        constexpr int kSizes[] = {0, 1, 1, 2, 3, 7, 40};
        // Lists inside lists get entries down to the fourth level; the fifth is left empty, which
        // ends the recursion for a record that holds a list of its own kind.
        if (++depth_ < 5) list.resize(size_t(kSizes[below(int(std::size(kSizes)))]));
        else list.clear();
        for (size_t i = 0; i < list.size(); ++i) {
            // Made apart and moved in, because an element of a std::vector<bool> is a proxy that
            // cannot be bound to a bool&.
            T entry{};
            bend(entry);
            list[i] = std::move(entry);
        }
        --depth_;
    }
    /// One in so many fields of a message or record.
    template <class M>
    void fields(M& message, int in) {
        M::eachField([&](std::string_view, auto field) {
            if (once(in)) bend(message.*field);
        });
    }

private:
    template <class T>
    T number() {
        using Limits = std::numeric_limits<T>;
        // Five of eight rolls give an edge or a larger number, the other three fall to default: 0
        // to 3, likely to be a real id or state.
        switch (below(8)) {
            case 0:
                return Limits::min();
            case 1:
                return Limits::max();
            case 2:
                // For int32_t this is 1073741823 to 1073741825, where doubling begins to overflow.
                return T(Limits::max() / 2 + below(3));
            case 3:
                // From -1 to -3; in an unsigned type these wrap to the top of its range.
                return T(-1 - below(3));
            case 4:
                return T(below(200));
            default:
                return T(below(4));
        }
    }
    double fraction() {
        using Limits = std::numeric_limits<double>;
        const double edges[] = {0, 0.5, -1, Limits::max(), -Limits::max(), Limits::infinity(), Limits::quiet_NaN()};
        return edges[below(int(std::size(edges)))];
    }
    std::string text() {
        // The last text needs its length of 4, since it begins with a zero byte and would
        // otherwise be empty.
        static const std::string kTexts[] = {"",
                                             "0",
                                             "-9223372036854775808",
                                             "99999999999999999999",
                                             "名",
                                             "<font size='999' color='#zz'>甲<a href='event:open|-1|99'>乙</b>",
                                             "<a href='somebody_x_",
                                             "$01&02%s%n|1|2_3,4#5;6",
                                             "\xff\xfe\xe4\xbd",
                                             std::string(3000, 'w'),
                                             std::string("\0\n\r\t", 4)};
        return kTexts[below(int(std::size(kTexts)))];
    }

    std::mt19937 dice_;
    int depth_ = 0;
};

using Make = std::string (*)(Values&, const std::string* known);
struct Kind {
    // Must be laid out like the keys of real_, module in the high 16 bits and method in the low
    // ones, or no real body is found.
    uint32_t key;
    Make make;
};

template <class M>
std::string make(Values& values, const std::string* known) {
    M message{};
    const auto real = known ? decodeBody<M>(*known) : std::nullopt;
    // Three in four keep the real message and bend about a quarter of its fields. Without a body
    // that decodes, all fields are made up.
    if (real && !values.once(4)) message = *real, values.fields(message, 4);
    else values.fields(message, 1);
    return encodeBody(message);
}

struct Collect {
    std::vector<Kind>& kinds;
    template <class M>
    void operator()() const {
        constexpr std::string_view name = M::kName;
        // a server may end the game, or give the player another role; neither is what is tried here
        if constexpr (name.ends_with("_toc") && name != "m_system_error_toc" && name != "m_role_chose_toc")
            kinds.push_back({M::kKey, make<M>});
    }
};

class Raging : public Storm {
public:
    Raging(uint32_t seed, int perSecond) : values_(seed), perSecond_(perSecond) { eachMessage(Collect{kinds_}); }
    void over(Session& session, double seconds) override;

private:
    Values values_;
    int perSecond_;
    double due_ = 0;
    Bodies real_;
    std::vector<Kind> kinds_;
};

void Raging::over(Session& session, double seconds) {
    vuzivu::FrameReader world;
    world.add(session.out);
    while (const auto frame = world.next()) real_[uint32_t(frame->moduleId) << 16 | frame->methodId] = frame->body;
    // The fraction carries over: 20 a second for 0.28 seconds makes 5.6 due. The cap of 100 keeps
    // a long pause from ending in a flood. A row may overdraw, as four with 1 due leave -3, which
    // later calls make up for.
    for (due_ = std::min(due_ + seconds * perSecond_, 100.); due_ >= 1;) {
        // a row of one kind: what the first one breaks, the next one may use
        const Kind& kind = kinds_[size_t(values_.below(int(kinds_.size())))];
        const auto known = real_.find(kind.key);
        for (int left = 1 + values_.below(4); left > 0; --left, --due_)
            session.write(kind.key, kind.make(values_, known == real_.end() ? nullptr : &known->second));
    }
}

// The comparison only gives the assignment a variable to initialise, so that it runs at start.
// Storm::begin has its constant nullptr before that and is not reset afterwards.
const bool isKnown = (Storm::begin = [](uint32_t seed, int perSecond) -> std::unique_ptr<Storm> {
                         return std::make_unique<Raging>(seed, perSecond);
                     }) != nullptr;

}  // namespace
