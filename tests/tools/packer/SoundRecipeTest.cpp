/*
 * Tests how sound recipes are read and rendered. Short recipes are written as JSON to a temporary
 * folder and read back by readRecipes(), as the game's own are, and render() turns them into
 * samples that are measured for pitch, silence and repeatability. The last two tests go over the
 * game's data: its sounds must be even and free of clicks, and each clip named in the sound lists
 * must have a recipe.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <set>

#include "packer/SourceFiles.h"
#include "packer/TableSource.h"
#include "packer/sound/Synthesizer.h"
#include "support/SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::packer {
namespace {

// Reads one recipe under the name "one", next to three instruments it may play on. Each stream is
// a temporary that closes at the end of its statement, so the files are complete before they are
// read.
std::map<std::string, Recipe> recipesOf(const std::string& text) {
    const support::TemporaryFolder folder;
    std::ofstream(folder.path + "/instruments.json") << R"({
        "sine": { "partials": [[1, 1]], "decay": 100 }, "flute": { "preset": "Flute" }, "lyre": { "preset": "Lyre" } })";
    std::ofstream(folder.path + "/one.json") << R"({ "one": )" << text << "}";
    return readRecipes(folder.path);
}

// At 0.5 seconds a step, the rest lasts until 0.5, A4 sounds from 0.5 to 1.5 and C#6 from 1.5 to
// 2.5. The bar line takes no time.
Recipe recipeOn(const std::string& instrument) {
    return recipesOf(R"({ "step": 0.5, "parts": [{ "notes": "- A4:2 | C#6:2", "on": ")" + instrument + "\" }] }")
        .at("one");
}

TEST(SoundRecipe, NotesHaveTheirPitchAndTime) {
    const auto samples = render(recipeOn("sine"));
    // Counts the places where the curve rises through zero, one for each wave. It takes the
    // samples as a single channel.
    const auto wavesIn = [&](double from, double seconds) {
        int waves = 0;
        for (auto i = static_cast<std::size_t>(from * sample_rate); i < (from + seconds) * sample_rate; ++i)
            waves += samples.at(i) <= 0 && samples.at(i + 1) > 0;
        return waves;
    };
    EXPECT_EQ(wavesIn(0, 0.49), 0);
    // Half a second of A4 at 440 Hz has 220 waves, and of C#6 at about 1109 Hz 554. Both windows
    // lie well inside their notes, and the tolerance of 1 allows for a wave cut at the edge.
    EXPECT_NEAR(wavesIn(0.75, 0.5), 220, 1);
    EXPECT_NEAR(wavesIn(1.75, 0.5), 554, 1);
}

TEST(SoundRecipe, ARecordedInstrumentPlaysTheSameWhateverWasPlayedBefore) {
    const auto samples = render(recipeOn("flute"));
    // Long notes with an echo, played in between, would show up in the next render if the
    // instrument kept anything of them.
    render(recipesOf(R"({ "echo": 0.3, "parts": [{ "on": "flute", "notes": "A5+D5:9" }] })").at("one"));
    EXPECT_EQ(render(recipeOn("flute")), samples);
    // The first 0.4 seconds fall within the opening rest, so they must be almost silent.
    EXPECT_LT(loudnessOf(std::span(samples).first(sample_rate * 2 / 5), 1), 0.001);
    EXPECT_THROW(render(recipeOn("lyre")), Error);
}

TEST(SoundRecipe, MistakesAreRefused) {
    // In turn: an unknown note, an unknown instrument, a misspelt setting, a decay for a recorded
    // instrument, and a loop whose parts last 1 and 2 steps.
    for (const char* text :
         {R"({ "parts": [{ "on": "sine", "notes": "H4" }] })", R"({ "parts": [{ "on": "harp", "notes": "A4" }] })",
          R"({ "parts": [{ "on": "sine", "notes": "A4", "atack": 1 }] })",
          R"({ "parts": [{ "on": "flute", "notes": "A4", "decay": 1 }] })",
          R"({ "loop": true, "parts": [{ "on": "sine", "notes": "A4" }, { "on": "sine", "notes": "A4:2" }] })"})
        EXPECT_THROW(recipesOf(text), SourceError) << text;
}

TEST(SoundRecipe, TheGamesSoundsAreEvenAndNeitherClipNorClick) {
    for (const auto& [name, recipe] : readRecipes(support::sourceFile("data/sounds"))) {
        SCOPED_TRACE(name);
        const std::vector<float> samples = render(recipe);
        EXPECT_TRUE(std::ranges::all_of(samples, [](float sample) { return std::abs(sample) < 0.95f; }));
        const double decibels = 20 * std::log10(loudnessOf(samples, recipe.sides()) / common_loudness);
        // Allows from about a quarter of the common loudness (-12.1 decibels) to just above it
        // (0.1).
        EXPECT_NEAR(decibels, -6, 6.1);
        if (!recipe.loop) {
            // A sound that begins or ends far from zero would click.
            EXPECT_LT(std::abs(samples.front()) + std::abs(samples.back()), 0.002);
            continue;
        }
        // the step over the seam is like those just before it
        const std::size_t sides = recipe.sides();
        float usual = 0;
        // The sides are interleaved, so the sample before on the same side is that many places
        // back. This finds the largest step among the last 200 of each side.
        for (std::size_t i = samples.size() - 200 * sides; i < samples.size(); ++i)
            usual = std::max(usual, std::abs(samples[i] - samples[i - sides]));
        // With two sides, sample 0 is compared with the last but one and sample 1 with the last.
        for (std::size_t side = 0; side < sides; ++side)
            EXPECT_LE(std::abs(samples[side] - samples[samples.size() - sides + side]), usual * 1.5f);
    }
}

TEST(SoundRecipe, EveryClipThatIsPlayedHasOne) {
    const auto recipes = readRecipes(support::sourceFile("data/sounds"));
    // std::get throws if the value is of another kind, so data of the wrong shape fails the test
    // rather than being skipped.
    const auto object = [](const JsonValue& value) { return std::get<Shared<JsonValue::Map>>(value.content); };
    const auto checkLists = [&](const JsonValue& lists) {
        for (const auto& [name, clips] : *object(lists))
            for (const JsonValue& clip : *std::get<Shared<JsonValue::List>>(clips.content))
                EXPECT_TRUE(recipes.contains(std::get<std::string>(clip.content))) << name;
    };
    for (const auto& file : sourceFilesIn(support::sourceFile("data/bundles/sound"), ".json")) {
        const auto sets = readSourceObject(file);
        for (const auto& [name, set] : *sets) checkLists(object(set)->at("groups"));
    }
    const auto lists = readSourceObject(support::sourceFile("data/sound.json"));
    checkLists(lists->at("playlists"));
    // Here the clips are the keys, not items of a list, so checkLists() doesn't fit.
    for (const auto& [clip, names] : *object(lists->at("ui_sounds"))) EXPECT_TRUE(recipes.contains(clip)) << clip;
}

}  // namespace
}  // namespace tarnhold::packer
