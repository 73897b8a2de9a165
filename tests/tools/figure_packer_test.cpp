#include "packer/art/figure_packer.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "packer/art/studio.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/work.h"
#include "tests/own_folder.h"

namespace packer {
namespace {

using engine::SkeletonData;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

class FigurePackerTest : public testing::Test {
  protected:
    FigurePackerTest() {
        Write("art/palette.csv", "colour,light,base,shade,line\nred,#ff9999,#ff0000,#990000,#330000\n");
        Write("art/frames.csv", "frame,shape\nbox,rounded\n");
        // The tail is drawn first and hangs on the body.
        Write("figures/rigs.csv",
              "rig,part,parent,x,y,shown\ncat,tail,body,-5,10,always\ncat,body,,0,-20,\n");
        Write("figures/animations.csv",
              "rig,animation,part,change,keys\n"
              "cat,jump,body,move,0:0/0 0.5:0/-30 1:0/0\ncat,jump,tail,turn,0:0 "
              "1:90\ncat,jump,,signal,0.8:land 0.5:top\n");
    }

    void Write(const std::string& name, std::string_view text) const {
        std::filesystem::create_directories((m_folder / name).parent_path());
        std::ofstream(m_folder / name) << text;
    }

    std::vector<std::string> Pack(Packages& packages) const {
        Faults faults;
        Cache cache(m_folder / "cache");
        const Studio studio(m_folder / "art", "nowhere", "", cache, packages, faults);
        RunAll(PackFigures(m_folder / "figures", studio));
        return faults.List();
    }

    const OwnFolder m_own;
    const std::filesystem::path m_folder = m_own.path;
};

TEST_F(FigurePackerTest, BuildsFiguresFromTheirRigAndPictures) {
    Write("figures/ab_cats/cats.csv",
          "figure,rig,part,sprite,width,height,x,y,turn,drawing\n"
          "tom kitty,cat,body,fur,20,10,1,2,30,box red\n"
          "tom kitty*,cat,body,coat,20,10,3,4,,box red\n");
    Packages packages;
    ASSERT_THAT(Pack(packages), IsEmpty());
    const auto tom = packages.FindSkeleton("tom"), kitty = packages.FindSkeleton("kitty");
    ASSERT_TRUE(tom && kitty);
    ASSERT_EQ(tom->bones.size(), 2u);
    EXPECT_EQ(tom->bones[0].name, "body") << "a parent comes before its children";
    EXPECT_EQ(tom->bones[0].position, (engine::Vec2{0, 20})) << "the engine counts upwards";
    EXPECT_EQ(tom->slots[0].name, "tail") << "slots keep the order of drawing";
    EXPECT_EQ(tom->slots[1].setup->position, (engine::Vec2{1, -2}));
    EXPECT_EQ(tom->slots[1].setup->rotation, -30);
    EXPECT_EQ(kitty->slots[1].setup->position, (engine::Vec2{3, -4})) << "the star chooses another picture";

    const SkeletonData::Animation& jump = tom->animations.at("jump");
    EXPECT_EQ(jump.seconds, 1);
    EXPECT_EQ(jump.signals[0].name, "top") << "signals go by time";
    EXPECT_EQ(jump.tracks[0].keys[1].value, (engine::Vec2{0, 30}));
    EXPECT_EQ(jump.tracks.back().change, SkeletonData::Change::Show);
    EXPECT_EQ(packages.FindSprite("fur"), nullptr) << "pages don't name the parts of figures";
}

TEST_F(FigurePackerTest, RigsAndAnimationsShareRows) {
    Write("figures/rigs.csv", "rig,part,parent,x,y,shown\ncat dog,body,,0,-20,\ndog,bone,body,9,0,\n");
    Write("figures/animations.csv",
          "rig,animation,part,change,keys\ncat dog,run chase,body,turn steady,0:0 1:360\n");
    Write("figures/ab_pets/pets.csv",
          "figure,rig,part,sprite,width,height,drawing\n"
          "tom,cat,body,fur,9,9,box red\nrex,dog,body,fur,9,9,box red\n");
    Packages packages;
    ASSERT_THAT(Pack(packages), IsEmpty());
    const auto tom = packages.FindSkeleton("tom"), rex = packages.FindSkeleton("rex");
    ASSERT_TRUE(tom && rex);
    EXPECT_EQ(tom->bones.size(), 1u);
    EXPECT_EQ(rex->bones.size(), 2u);
    EXPECT_TRUE(tom->animations.at("run").tracks.at(0).isSteady);
    EXPECT_TRUE(rex->animations.contains("chase"));
}

TEST_F(FigurePackerTest, TellsWhatIsWrong) {
    Write("figures/rigs.csv", "rig,part,parent,x,y,shown\ncat,body,,0,0,\ncat,tail,bottom,0,zero,\n");
    Write("figures/animations.csv",
          "rig,animation,part,change,keys\ndog,run,body,move,0:0\ncat,run,body,fly,0:0\ncat,run,body,move,1:"
          "0 0:0\n,run,body,move,0:0\n");
    Write("figures/ab_cats/cats.csv",
          "figure,rig,part,sprite,width,height,drawing\ntom,dog,body,fur,9,9,box "
          "red\ntom,cat,wing,fur,9,9,box red\n");
    Packages packages;
    EXPECT_THAT(Pack(packages), ElementsAre(EndsWith("cats.csv:2: there is no rig \"dog\""),
                                            EndsWith("cats.csv:3: its rig has no part \"wing\""),
                                            EndsWith("animations.csv:2: there is no rig \"dog\""),
                                            testing::HasSubstr("animations.csv:3: part, change"),
                                            testing::HasSubstr("animations.csv:4: part, change"),
                                            EndsWith("animations.csv:5: rig is missing"),
                                            EndsWith("rigs.csv:3: there is no part \"bottom\"")));
}

// One row for all of them; yet no two fly the same way.
TEST_F(FigurePackerTest, MembersOfASwarmShareTheirRows) {
    Write("figures/rigs.csv", "rig,part,parent,x,y,shown\nblow,sparks*3,,0,-90,always\nblow,flash,,0,0,\n");
    Write("figures/animations.csv",
          "rig,animation,part,change,keys\n"
          "blow,burst,sparks*,fly arc=0~180 fall=20,0:10 0.5:100~200\n"
          "blow,burst,sparks*,size late=0.2,0:1 0.3:0\n");
    Write("figures/ab_effects/effects.csv",
          "figure,rig,part,sprite,width,height,drawing\nhit,blow,sparks*,spark,9,9,spark star red\n");
    Packages packages;
    ASSERT_THAT(Pack(packages), IsEmpty());
    const auto hit = packages.FindSkeleton("hit");
    ASSERT_TRUE(hit);
    ASSERT_EQ(hit->slots.size(), 4u);
    std::set<std::pair<int, int>> ends;
    for (const SkeletonData::Track& track : hit->animations.at("burst").tracks) {
        if (track.change != SkeletonData::Change::Move) continue;
        const engine::Vec2 end = track.keys.back().value;
        EXPECT_GT(end.Length(), 80);
        ends.insert({int(end.x), int(end.y)});
    }
    EXPECT_EQ(ends.size(), 3u);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(hit->slots[size_t(i)].setup) << "all of them have the picture";
}

// Smoke that rises for ever is there from the first moment on, and nobody sees where its round ends.
TEST_F(FigurePackerTest, MembersOfASwarmBeginWithinTheirRound) {
    Write("figures/rigs.csv", "rig,part,parent,x,y,shown\nsmoke,puffs*5,,0,0,always\n");
    Write("figures/animations.csv",
          "rig,animation,part,change,keys\nsmoke,loop,puffs*,move round=1,0:0/0 2:0/-100\n");
    Write("figures/ab_sights/sights.csv",
          "figure,rig,part,sprite,width,height,drawing\nsmoke,smoke,puffs*,puff,9,9,puff red\n");
    Packages packages;
    ASSERT_THAT(Pack(packages), IsEmpty());
    const auto smoke = packages.FindSkeleton("smoke");
    ASSERT_TRUE(smoke);
    std::set<int> beginnings;
    for (const SkeletonData::Track& track : smoke->animations.at("loop").tracks) {
        if (track.change != SkeletonData::Change::Move) continue;
        beginnings.insert(int(track.keys.front().value.y));
        EXPECT_FLOAT_EQ(track.keys.front().value.y, track.keys.back().value.y);
        EXPECT_FLOAT_EQ(track.keys.back().time, 2);
        const auto [low, high] = std::minmax_element(track.keys.begin(), track.keys.end(),
                                                     [](auto& a, auto& b) { return a.value.y < b.value.y; });
        EXPECT_EQ(low->value.y, 0);
        EXPECT_EQ(high->value.y, 100);
    }
    EXPECT_EQ(beginnings.size(), 5u) << "each is somewhere else";
}

}  // namespace
}  // namespace packer
