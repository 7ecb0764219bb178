#include "recruit/Preload.h"

#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "engine/Skeleton.h"
#include "engine/Textures.h"
#include "framework/Audio.h"
#include "framework/ResM.h"

namespace {

constexpr const char* kPictures[] = {
    "dh_stage",   "dh_gq",          "dh_box1",  "dh_box2",        "dh_box3",          "dh_box4",
    "dmh_fg1",    "dmh_fg2",        "dh_fg1",   "dh_fg2",         "dh_fg3",           "gh_gq",
    "gh_box1",    "gh_box2",        "gh_box3",  "gh_box4",        "gmh_fg1",          "gmh_fg2",
    "gh_fg1",     "gh_fg3",         "dh_flare", "comm_bluelight", "comm_Purplelight", "comm_lengedlight",
    "dh_glitter", "comm_fight_star"};
constexpr const char *kFigures[] = {"magicdoor", "confetti", "strongflash"},
                     *kSounds[] = {"SFX_015", "SFX_029", "SFX_068"};

/// The owner keeps the picture. Otherwise it could be forgotten before it is shown, because nothing shows it yet.
void loadPicture(
    Owner& owner, const std::string& path, const std::function<void()>& then = [] {}) {
    if (path.empty()) return then();
    pictures::load(path, owner, [&owner, path, then](bool) {
        owner.own([kept = pictures::find(path)] {});
        then();
    });
}

}  // namespace

void preloadReveal(Owner& owner) {
    for (const char* key : kSounds) Audio::preloadSound(key, owner);
    for (const char* key : kPictures) loadPicture(owner, res::common(key));
    for (const char* name : kFigures) skeletons::load(res::of("common", "animations", name), owner, [](bool) {});
}

void preloadGift(Owner& owner, const RewardEntry& gift) {
    const int id = gift.id;
    if (ItemM::getTypeById(id) == ItemM::Thing)
        return loadPicture(owner, res::texture(ItemM::isItem(id) ? ResM::goodsID2Name(id) : ResM::equipID2Name(id)));
    if (!HeroM::isHero(id)) return;
    loadPicture(owner, res::texture(ResM::getPname(HeroM::getDB(id)["SoulIcon"])));
    if (gift.kind != RewardEntry::Hero) return;
    if (const std::string tune = HeroM::getHeroStartUpSoundDB(id); !tune.empty()) Audio::preloadSound(tune, owner);
    // One after the other, because a frame that takes in several large pictures would be late.
    loadPicture(owner, res::texture(HeroM::getEnName(id)),
                [&owner, id] { skeletons::load(res::animation(HeroM::getAnimationName(id)), owner, [](bool) {}); });
}
