#include "server/web/ContentServer.h"

#include "engine/storage/Files.h"

namespace tarnhold::server {

HttpReply ContentServer::answer(const HttpQuestion& question) {
    std::string_view path(question.path);
    path.remove_prefix(path.starts_with('/') ? 1 : 0);
    if (const auto made = files.find(std::string(path)); made != files.end()) return {200, made->second};

    std::string place = _folder;
    while (!path.empty()) {
        const std::string_view name = path.substr(0, path.find('/'));
        place += "/" + engine::files::plainName(name);
        path.remove_prefix(std::min(name.size() + 1, path.size()));
    }
    auto content = engine::files::read(place);
    return content ? HttpReply{200, std::move(*content)} : HttpReply{404, {}};
}

}  // namespace tarnhold::server
