#include "gamecore/common/MapPicture.h"

#include "gameconfig/mapClientVO.h"
#include "gamecore/ui/ui.h"

MapPicture::MapPicture(Size size, int mapId) : ClipNode(size) {
    setAnchorPoint({0.5f, 0.5f});
    view_ = addChild(std::make_unique<Sprite>(), getBox().center());
    if (mapId) show(mapId);
}

void MapPicture::show(int mapId) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string picture = map ? "map/image/" + std::string(map->mapUrl) + "/map.jpg" : "";
    ui::changeSpr(view_, Pictures::exists(picture) ? picture : "platform/logoBg.png");
    const Size own = view_->getContentSize(), size = getContentSize();
    if (own.width > 0) view_->setScale(std::max(size.width / own.width, size.height / own.height));
    view_->setGrey(!map || map->cols == 0);
}
