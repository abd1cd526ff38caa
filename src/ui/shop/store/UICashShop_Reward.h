#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// A tile with one content of a package.
class UICashShop_Reward : public Component {
public:
    std::vector<Ref<Image>> image_reward;  // the icon, then further layers; any may be missing
    std::vector<Ref<Text>> txt_reward;     // name or amount, count, name of a skin
    Ref<Text> txt_card_count, txt_skin_title;

    int reward_type = -1, product_id = -1;

    // From a count of 2 it is the tile of gold and rubies together.
    void SetUp(const Row<RefScheduledPackageProduct>& content, int gold_ruby_count);
    void SetUp(const Row<RefShop>& content, int gold_ruby_count);
    void SetGrayscaleMaterial() { setGrayscale(true); }
    void RemoveMaterial() { setGrayscale(false); }
    void ResetItem();

    FIELDS(UICashShop_Reward, image_reward, txt_reward, txt_card_count, txt_skin_title)

private:
    // These tell whether there is anything to show.
    bool fill(int amount, int ref_id, const std::string& icon, int gold_ruby_count);
    bool showCard(int ref_id, int amount);
    bool showPack(int ref_id, int amount);
    bool showSkin(int skin_id);

    void showCounted(int ref_id, std::string name, int amount);
    Ref<Image> shownImage(int index) const;
    void showLine(int index, std::string text) const;
    void setGrayscale(bool on);
};

}  // namespace tarnhold
