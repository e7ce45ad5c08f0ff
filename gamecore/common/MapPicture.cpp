#include "gamecore/common/MapPicture.h"

#include <algorithm>
#include <string>

#include "gameconfig/mapClientVO.h"
#include "gamecore/common/FromAfar.h"
#include "gamecore/common/Sights.h"
#include "gamecore/ui/ui.h"

int landCalled(std::string_view name, int otherwise) {
    constexpr std::string_view kSubjectEnds = "】";
    if (const size_t end = name.find(kSubjectEnds); end != name.npos) name.remove_prefix(end + kSubjectEnds.size());
    std::string called(name);
    std::erase(called, ' ');
    constexpr std::pair<std::string_view, int> kLike[] = {{"青莲火山", 830001},
                                                          {"黄沙盆地", 850003}};  // no map's names
    for (const auto& [land, map] : kLike)
        if (called == land) return map;
    const auto* own = gameconfig::mapClientVO[otherwise];
    if (called.empty() || (own && own->mapName == called)) return otherwise;
    const auto& maps = gameconfig::mapClientVO.rows();
    const auto same = std::ranges::find(maps, called, &mapClientVORow::mapName);
    return same == std::end(maps) ? otherwise : same->mapId;
}

class MapPicture::Distant : public Sprite {
public:
    void draw(Painter& painter) override {
        if (!picture_) return;
        const auto draw = [&](Vec2 aside, Color tint) {
            painter.picture(*picture_, {aside.x, aside.y, getContentSize().width, getContentSize().height}, tint);
        };
        lookFromAfar(painter, *picture_, 1, getColor(), draw);
        constexpr int kBrighter = 55;  // on its map fights shine on it
        const Painter::State outside = painter.enter({}, kBrighter, false, true);
        draw({}, {});
        painter.leave(outside);
    }
};

MapPicture::MapPicture(Size size, int mapId) : ClipNode(size) {
    constexpr float kRim = 1.5f;  // or its corners would look out of the frame's round ones
    setAnchorPoint({0.5f, 0.5f});
    view_ = addChild(make<ClipNode>(Size{size.width - 2 * kRim, size.height - 2 * kRim}), Vec2{kRim, kRim})
                ->addChild(ui::newNode(size), Vec2{-kRim, -kRim})
                ->addChild(std::make_unique<Distant>(), getBox().center());
    addChild(ui::new9Spr("#common/pictureframe.png", size), getBox().center(), 2);
    if (mapId) show(mapId);
}

void MapPicture::show(int mapId, float least) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string picture = map ? "map/image/" + std::string(map->mapUrl) + "/map.jpg" : "";
    ui::changeSpr(view_, Pictures::exists(picture) ? picture : "platform/logoBg.png");
    const Size own = view_->getContentSize(), size = getContentSize();
    view_->setPosition(getBox().center());
    if (own.width > 0) view_->setScale(std::max({size.width / own.width, size.height / own.height, least}));
    if (const Sight* sight = map ? findSight(map->mapUrl, mapId) : nullptr) moveTo(sight->at);
    view_->setGrey(!map || map->cols == 0);
}

void MapPicture::showAmong(int mapId, std::span<const int> before) {
    const auto* land = gameconfig::mapClientVO[mapId];
    const auto same = std::ranges::count_if(before, [&](int other) {
        const auto* map = gameconfig::mapClientVO[other];
        return land && map && map->mapUrl == land->mapUrl;
    });
    constexpr float kCloser = 2;
    if (same) lookAt(mapId, land->cols * (same % 2 ? 1 : 3) / 4, land->rows / 4, kCloser);
    else show(mapId);
}

Vec2 MapPicture::lookAt(int mapId, int x, int y, float closer) {
    show(mapId, 0);
    view_->setScale(view_->getScaleX() * closer);
    const auto* map = gameconfig::mapClientVO[mapId];
    if (!map || !map->cols || !map->rows) return getBox().center();
    return moveTo({(float(x) + 0.5f) / float(map->cols), (float(y) + 0.5f) / float(map->rows)});
}

Vec2 MapPicture::moveTo(Vec2 part) {
    const Size size = getContentSize(), own = view_->getContentSize();
    const Vec2 middle = getBox().center(), whole = Vec2{own.width, own.height} * view_->getScaleX();
    const Vec2 off{whole.x * (0.5f - part.x), whole.y * (part.y - 0.5f)},
        most{std::max(0.f, whole.x - size.width) / 2, std::max(0.f, whole.y - size.height) / 2};
    const Vec2 moved{std::clamp(off.x, -most.x, most.x), std::clamp(off.y, -most.y, most.y)};
    view_->setPosition(middle + moved);
    return middle + moved - off;
}
