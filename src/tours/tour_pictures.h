#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/result.h"

namespace engine {
class Painter;
struct Pixels;
}  // namespace engine

namespace game {

class PlayedGame;

// Looks at the pages of a tour: keeps pictures of them, finds what is broken there on all screens, and
// whether a page that is left alone lives.
class TourPictures {
  public:
    struct PageAtRest {
        std::string picture;
        bool isAlive;           // something had moved a second later
        double load;            // the share of a core that it took to show it, without filling the pixels
        double loadWithPixels;  // the same where no graphics card fills them
    };

    TourPictures(PlayedGame& game, std::filesystem::path folder);
    ~TourPictures();

    // For whoever only wants to know whether all holds: pictures are drawn, and not kept.
    void KeepNone() { m_keepsPictures = false; }
    // Takes time, so only who wants to know it watches.
    void WatchPagesAtRest() { m_isWatchingRest = true; }

    // Both wait until the page has come to rest.
    engine::Result<void> Take(const std::string& name);
    void Look(const std::string& name);
    // Keeps what moves as a row of pictures: twenty a second, without waiting for anything.
    engine::Result<void> Film(const std::string& name, int count);
    // Keeps a picture of the moment, whatever happens there.
    engine::Result<void> Save(const std::string& name);

    // What was broken whenever a picture was taken: the picture, the screen, and a sentence of
    // FindLayoutFaults.
    const std::vector<std::string>& GetFaults() const { return m_faults; }
    const std::vector<PageAtRest>& GetPagesAtRest() const { return m_atRest; }

  private:
    void WaitForRest(const std::string& name);
    void LookForFaults(const std::string& name);
    void LookForFaultsHere(const std::string& name, bool isOwnScreen);
    engine::Pixels DrawPicture();
    void DrawUnseen();
    engine::Painter& GetMeasuringPainter();
    void LeaveAlone(const std::string& name, const engine::Pixels& before);

    PlayedGame& m_game;
    const std::filesystem::path m_folder;
    std::vector<std::string> m_faults;
    std::vector<PageAtRest> m_atRest;
    bool m_isWatchingRest = false, m_keepsPictures = true;
    int m_unseen = 0;
    // One for each screen. All stay: a text knows by its painter's address whether it must be drawn anew.
    std::map<std::pair<int, int>, std::unique_ptr<engine::Painter>> m_painters, m_measuringPainters;
};

}  // namespace game
