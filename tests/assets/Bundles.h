#pragma once

#include <gtest/gtest.h>

#include "assets/RegisterTypes.h"
#include "assets/manager/AssetManager.h"
#include "core/text/Format.h"
#include "core/text/Pieces.h"
#include "engine/storage/Files.h"
#include "support/World.h"

namespace tarnhold {

// A world whose content base serves the bundles that a test offers.
struct WithBundles : testing::Test {
    using Names = std::vector<std::string>;
    using Kind = engine::AssetKind;

    WithBundles() {
        assets::registerTypes();
        manager->SetBaseUrl("http://cdn");
    }

    // Answers its address.
    std::string offer(const std::string& key, const engine::ArchiveContent& content, int version = 1) {
        const std::string bytes = engine::packArchive(content),
                          address = formatText("http://cdn/{0}/{1}.b", version, key);
        world.http->on(address, 200, bytes);
        // The new row goes in front because the first row for a name wins: after versions 1 and 2
        // of "a" have been offered, 2 counts.
        catalogue = formatText("{0},{1}.b,0,{2},0\n", version, key, engine::Hash128::of(bytes).text()) + catalogue;
        manager->LoadAssetList(false, catalogue);
        return address;
    }

    // Notes "name=text" in heard, or "name=none".
    delegateTextLoading noting(const std::string& name, int id = 0) {
        // Owner and id are what a later cancel is matched by. The name is captured by copy, as the
        // answer may come long after this call.
        return {this, id, [=, this](auto text) { heard.push_back(name + "=" + text.value_or("none")); }};
    }
    void ask(const std::string& name, int flag = SaveFlag::Global, const LoadOptions& options = {}) {
        manager->LoadScriptInfo(name, flag, noting(name), options);
    }

    void settle() {
        // The limit turns a download that never ends into a failed test.
        for (int frames = 0; frames < 1000 && !manager->IsDownloadCompleted(); ++frames) world.step();
        EXPECT_TRUE(manager->IsDownloadCompleted());
    }
    Names fetched() const {
        Names keys;
        for (const engine::HttpCall& call : world.http->calls()) keys.push_back(fileStem(call.address));
        return keys;
    }

    // Declared first, so that it exists before the manager is asked for and is destroyed after the
    // other members.
    support::World world;
    support::LogLines log;
    engine::Ref<AssetManager> manager = AssetManager::Instance();
    std::string catalogue;
    Names heard;
};

}  // namespace tarnhold
