#include <benchmark/benchmark.h>
#include <zip.h>

#include "core/text/Format.h"
#include "engine/archive/ArchiveCache.h"
#include "engine/storage/Files.h"
#include "support/World.h"

// A cached bundle is opened and its asset loaded in less than twice the time that libzip alone needs to read it.

namespace tarnhold {
namespace {

// A bundle in the cache, with one asset of so many small nodes: as a text, or as a template.
struct CachedBundle {
    explicit CachedBundle(const benchmark::State& state) {
        std::string text = R"({"@more":[{})";
        for (int i = 0; i < state.range(0); ++i) text += formatText(R"(,{{"@rect":[{0},{1},40,40]}})", i * 37 % 700, i);
        const auto kind = state.range(1) ? engine::AssetKind::node_template : engine::AssetKind::text;
        engine::files::write(file, engine::packArchive({{"map", kind, text + "]}"}}));
    }

    support::World world;
    const engine::Hash128 hash = engine::Hash128::of("map");
    const std::string file = engine::folders().cache + "/archives/map/" + hash.text();
};

void LibzipAlone(benchmark::State& state) {
    const CachedBundle bundle(state);
    for (auto _ : state) {
        zip_t* const zip = zip_open(bundle.file.c_str(), ZIP_RDONLY, nullptr);
        for (zip_uint64_t i = 0; i < static_cast<zip_uint64_t>(zip_get_num_entries(zip, 0)); ++i) {
            zip_stat_t stat;
            zip_stat_index(zip, i, 0, &stat);
            std::string bytes(stat.size, '\0');
            zip_file_t* const file = zip_fopen_index(zip, i, 0);
            benchmark::DoNotOptimize(zip_fread(file, bytes.data(), bytes.size()));
            zip_fclose(file);
        }
        zip_discard(zip);
    }
}

void OpenAndLoad(benchmark::State& state) {
    CachedBundle bundle(state);
    for (auto _ : state) {
        const auto archive = engine::ArchiveRequest("http://cdn/1/map.bundle", bundle.hash).open();
        if (!archive->load("map", engine::AssetKind::any)) state.SkipWithError("no asset");
        archive->unload(true);
        bundle.world.loop->scene.freeDead();
    }
}

BENCHMARK(LibzipAlone)->ArgNames({"nodes", "template"})->ArgsProduct({{10, 100, 10'000}, {0}});
BENCHMARK(OpenAndLoad)
    ->ArgNames({"nodes", "template"})
    ->ArgsProduct({{10, 10'000}, {0}})
    ->Args({10, 1})
    ->Args({100, 1});

}  // namespace
}  // namespace tarnhold
