/*
 * Tests patch downloads, the picture cache and story pictures against real HTTP servers on the
 * same machine. Site serves bytes from a map and notes each path it is asked for, so tests can
 * check both what lands on the disk and what was fetched. PatchTest hands a description to
 * SilenceDowndownManager, starts the download and waits with RunUntil; one test goes through
 * HotPatchManager and a GameServer instead. ImageCacheTest builds on the same fixture to load
 * single pictures. Several switches and callbacks are static, so the tests set them at the start
 * and clear the callbacks afterwards.
 */
#include <httplib.h>

#include <fstream>
#include <thread>

#include "app/file_util.h"
#include "app/settings.h"
#include "assets/hot_patch_manager.h"
#include "assets/image_cache_manager.h"
#include "assets/silence_downdown_manager.h"
#include "assets/story_pictures.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "tests/assets/bundles_fixture.h"
#include "tests/run_until.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;

std::string Md5(const std::string& text) { return HashUtil::CalculateMD5OfText(text); }

// A site that serves what a test puts there.
class Site {
  public:
    Site() {
        http.Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            // The server answers on threads of its own, and the lock keeps two requests from
            // changing these members at once. Tests use them without the lock, and so only while
            // no request is under way.
            const std::lock_guard guard(lock);
            // Noted before the lookup, so that paths answered with 404 are recorded too.
            asked.push_back(request.path);
            if (!files.contains(request.path)) return void(response.status = 404);
            // The content provider below runs after this handler has returned and released the
            // lock, so it needs a copy of its own.
            const std::string bytes = files[request.path];
            if (!cutOff.contains(request.path))
                return response.set_content(bytes, "application/octet-stream");
            // Announces the full size, sends half and then gives up by returning false. For 100000
            // bytes the client gets 50000 and a broken connection.
            response.set_content_provider(bytes.size(), "application/octet-stream",
                                          [bytes](size_t at, size_t, httplib::DataSink& sink) {
                                              sink.write(bytes.data() + at, bytes.size() / 2);
                                              return false;
                                          });
        });
        http.set_keep_alive_max_count(1);  // it ends at once
        // The port is bound before the thread starts, so it is known by the time GetAddress is
        // called. Letting the system choose it avoids clashes with other programs.
        port = http.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running()) std::this_thread::yield();
    }
    // Without the stop, listen_after_bind would not return and the join would wait forever.
    ~Site() {
        http.stop();
        thread.join();
    }
    std::string GetAddress() const { return fmt::format("http://127.0.0.1:{}/", port); }

    std::map<std::string, std::string> files;
    // Paths from files whose answers break off halfway.
    std::set<std::string> cutOff;
    std::vector<std::string> asked;

  private:
    httplib::Server http;
    std::mutex lock;
    int port = 0;
    std::thread thread;
};

class PatchTest : public BundlesTest {
  protected:
    PatchTest() {
        StoryPictures::isSilenceDownloadWhenLoading = false;
        // Alerts are collected in a list rather than shown, so tests can check for them.
        HotPatchManager::OpenRetryAlert = [this](const std::string& text) { alerts.push_back(text); };
        previousLog = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    }
    ~PatchTest() override {
        // The callback holds this fixture's address and must not outlive it.
        HotPatchManager::OpenRetryAlert = nullptr;
        engine::SetLogWriter(previousLog);
    }

    // Returns when the download has ended, whether or not it succeeded. A piece that failed shows
    // only by its missing file.
    void Download(const PatchMeta& meta, const Site& site) {
        SilenceDowndownManager::SetMetaJson(meta, site.GetAddress());
        SilenceDowndownManager::StartDownload();
        RunUntil([] { return !SilenceDowndownManager::IsDownloading(); });
    }
    // Lists files by their path below the folder, with forward slashes. They are sorted because
    // the iterator gives no fixed order, and a folder that doesn't exist counts as empty.
    std::vector<std::string> FilesIn(const fs::path& folder) const {
        std::vector<std::string> files;
        if (fs::exists(folder))
            for (const auto& entry : fs::recursive_directory_iterator(folder))
                if (entry.is_regular_file())
                    files.push_back(entry.path().lexically_relative(folder).generic_string());
        std::sort(files.begin(), files.end());
        return files;
    }
    static std::string ReadText(const fs::path& file) {
        std::ifstream stream(file, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    }

    std::vector<std::string> alerts;
    engine::LogWriter previousLog;
};

TEST_F(PatchTest, OfASilentPatchExactlyTheGoodPieceIsKept) {
    Site site;
    // The bytes outside the patch folder are on offer too, so that a piece leading there has to be
    // turned down for its path and not merely for want of an answer.
    site.files = {{"/7/Android/Silence/good", "good"},
                  {"/7/Android/Silence/wrong", "something else"},
                  {"/7/Android/../../../Silence", "outside"},
                  {"/7/Android/Silence/../../../../outside", "outside"},
                  {"/7/Android/Silence/half", std::string(100000, 'h')}};
    site.cutOff = {"/7/Android/Silence/half"};
    // Each bad piece fails in its own way: half breaks off, wrong arrives complete but with
    // another MD5 than the one listed, and the third leads out of the patch folder. The good piece
    // comes last, so an earlier failure must not stop the rest.
    const PatchMeta meta{7,
                         PatchMode::SILENCE,
                         {{"/Silence/half", Md5(site.files["/7/Android/Silence/half"])},
                          {"/Silence/wrong", Md5("what it should be")},
                          {"/Silence/../../../../outside", Md5("outside")},
                          {"/Silence/good", Md5("good")}}};
    Download(meta, site);
    EXPECT_THAT(FilesIn(device.facts.dataFolder), ElementsAre("HotPatch_BlockedMode/Android/Silence/good"));
    // Counts every file of the device, so a leftover of the half download or a file written
    // elsewhere would make it three.
    EXPECT_THAT(FilesIn(root), testing::SizeIs(2))
        << "beside it, only the manifest that the app shipped with";

    // The next start asks again for what is missing, and for nothing else.
    site.asked.clear();
    site.cutOff.clear();
    Download(meta, site);
    // The half piece can now arrive whole. The wrong one is asked for again because nothing was
    // kept of it, the good one is already there, and the path leading outside is never requested.
    EXPECT_THAT(site.asked, ElementsAre("/7/Android/Silence/half", "/7/Android/Silence/wrong"));
    Download({7, PatchMode::BUILDIN, {{"/Silence/good", Md5("good")}}}, site);
    EXPECT_THAT(SilenceDowndownManager::GetPieces(), IsEmpty()) << "a patch would replace what is built in";
}

TEST_F(PatchTest, ALoginAfterARelaunchFetchesNothingTwice) {
    Site site;
    site.files = {{"/1/Android/Silence/a", "a"}};
    const PatchMeta meta{1, PatchMode::SILENCE, {{"/Silence/a", Md5("a")}}};
    Download(meta, site);
    // Everything is on the disk by now, so this second start must end without a request.
    SilenceDowndownManager::StartDownload();
    RunUntil([] { return !SilenceDowndownManager::IsDownloading(); });
    EXPECT_THAT(site.asked, ElementsAre("/1/Android/Silence/a"));

    // Of two downloads at once, both would write the same files.
    fs::remove(device.facts.dataFolder / "HotPatch_BlockedMode/Android/Silence/a");
    // The description isn't set again: StartDownload itself notices that the file is gone.
    SilenceDowndownManager::StartDownload();
    EXPECT_TRUE(SilenceDowndownManager::IsDownloading());
    // As at a login while the download from before is still running. Setting the description must
    // end that one, so that a later start is the only writer.
    SilenceDowndownManager::SetMetaJson(meta, site.GetAddress());
    EXPECT_FALSE(SilenceDowndownManager::IsDownloading()) << "the earlier one goes on";
}

TEST_F(PatchTest, AStartListsWhatIsNewAndFetchesItAfterTheLogin) {
    const fs::path patch = root / "patch";
    // One piece of each kind: the one under Silence waits for StartDownload, while the other is
    // fetched by the start itself.
    for (const char* name : {"Silence/Android.ab/ab_story.ab", "AssetBundles/Android.ab/ab_new.ab"}) {
        fs::create_directories((patch / name).parent_path());
        // Each file contains its own name, so bytes saved under the wrong path would be noticed.
        std::ofstream(patch / name) << "the bytes of " << name;
    }
    server::GameServer gameServer("", patch);
    const server::HttpHost host(gameServer);
    // This setting tells the patch manager where to ask. It is static too, hence the reset at the
    // end of the test.
    Settings::Set("server.address", host.GetAddress());

    const fs::path downloaded = device.facts.dataFolder / "HotPatch_BlockedMode/Android";
    HotPatchManager::StartHotPatchManager_SilentMode();
    RunUntil([&] { return fs::exists(downloaded / "AssetBundles/Android.ab/ab_new.ab"); });
    // The story bundle is still absent here. The description is stored next to the pieces, where
    // the next start can compare it.
    EXPECT_THAT(FilesIn(downloaded), ElementsAre("AssetBundles/Android.ab/ab_new.ab", "meta.json"));
    // No SetMetaJson is needed, because the start has already handed over the silent pieces.
    SilenceDowndownManager::StartDownload();
    RunUntil([] { return !SilenceDowndownManager::IsDownloading(); });
    EXPECT_EQ(ReadText(downloaded / "Silence/Android.ab/ab_story.ab"),
              "the bytes of Silence/Android.ab/ab_story.ab");
    EXPECT_THAT(alerts, IsEmpty());

    // A start that waits ends when everything is there.
    const auto blocked = engine.GetRoutines().Start(HotPatchManager::StartHotPatchManager_BlockedMode());
    RunUntil([&] { return !blocked.IsRunning(); });
    EXPECT_FALSE(device.isKeptAwake);

    // With an unchanged description, the next start goes by the files that are there.
    gameServer.SetFault("patch/meta.json", {.kind = server::Fault::Kind::HttpError});
    fs::remove(downloaded / "AssetBundles/Android.ab/ab_new.ab");
    HotPatchManager::StartHotPatchManager_SilentMode();
    RunUntil([&] { return fs::exists(downloaded / "AssetBundles/Android.ab/ab_new.ab"); });

    // A changed one that can't be had is told, and nothing half is left.
    std::ofstream(downloaded / "meta.json") << " ";
    HotPatchManager::StartHotPatchManager_SilentMode();
    RunUntil([&] { return !alerts.empty(); });
    EXPECT_THAT(alerts, ElementsAre("hotpatch.download.file.error.desc"));
    Settings::Reset();
}

TEST_F(PatchTest, WhoWantsToWaitGetsTheSilentPiecesAtTheStart) {
    const PatchMeta meta{1, PatchMode::SILENCE, {{"/Silence/a", "1"}, {"/AssetBundles/b", "2"}}};
    // In a silent patch the path decides who fetches a piece: those under /Silence/ are left to
    // SilenceDowndownManager, the others belong to the start.
    EXPECT_THAT(HotPatchManager::GetNeedUpdatePatchPieces(meta), ElementsAre(meta.pieces[1]));
    // The address may be empty, as nothing is downloaded here; setting the description is enough
    // to work out the list.
    SilenceDowndownManager::SetMetaJson(meta, "");
    EXPECT_THAT(SilenceDowndownManager::GetPieces(), ElementsAre(meta.pieces[0]));
    // With this switch on, the start takes both pieces and the silent list must become empty. Each
    // piece is on exactly one of the two lists either way.
    StoryPictures::isSilenceDownloadWhenLoading = true;
    EXPECT_EQ(HotPatchManager::GetNeedUpdatePatchPieces(meta), meta.pieces);
    SilenceDowndownManager::SetMetaJson(meta, "");
    EXPECT_THAT(SilenceDowndownManager::GetPieces(), IsEmpty()) << "nobody fetches a piece twice";
}

TEST_F(PatchTest, PiecesGoWhereTheirModeSays) {
    const fs::path data = device.facts.dataFolder;
    // No path means that the piece is refused. Dots are resolved first: /a/../b becomes b and
    // stays inside, whereas /a/../../b climbs out of the folder. / and /a/ name no file,
    // /meta.json would overwrite the stored description, and the built-in mode and mode 9 have no
    // folder. A path under /Silence/ goes to the blocked folder even in a hotfix.
    const std::tuple<PatchMode, const char*, std::optional<fs::path>> cases[] = {
        {PatchMode::HOTFIX, "//a/b.ab", data / "HotPatch_HotFixMode/Android/a/b.ab"},
        {PatchMode::HOTFIX, "/Silence/b.ab", data / "HotPatch_BlockedMode/Android/Silence/b.ab"},
        {PatchMode::BLOCKED, "/a/../b", data / "HotPatch_BlockedMode/Android/b"},
        {PatchMode::BLOCKED, "/../b", std::nullopt},
        {PatchMode::BLOCKED, "/a/../../b", std::nullopt},
        {PatchMode::BLOCKED, "/", std::nullopt},
        {PatchMode::BLOCKED, "/a/", std::nullopt},
        {PatchMode::BLOCKED, "/meta.json", std::nullopt},
        {PatchMode::BUILDIN, "/a", std::nullopt},
        {PatchMode(9), "/a", std::nullopt},
    };
    for (const auto& [mode, path, file] : cases)
        EXPECT_EQ((PatchMeta{1, mode, {}}.GetLocalFile({path, "md5"})), file) << int(mode) << path;
}

TEST_F(PatchTest, DescriptionsAreReadAndWritten) {
    const fs::path folder = root / "built";
    fs::create_directories(folder / "x");
    std::ofstream(folder / "x/a.ab") << "a";
    // Files ending in .meta must not become pieces, so only a.ab is listed below, by its path from
    // the root with a slash in front.
    std::ofstream(folder / "x/a.ab.meta") << "notes";
    const PatchMeta meta = HotPatchManager::GetPatchMetaAtRoot(folder, 12, PatchMode::HOTFIX);
    EXPECT_THAT(meta.pieces, ElementsAre(PatchPieceMeta{"/x/a.ab", Md5("a")}));
    const auto read = PatchMeta::FromJson(meta.ToJson());
    ASSERT_TRUE(read);
    EXPECT_EQ(read->version, 12);
    EXPECT_EQ(read->mode, PatchMode::HOTFIX);
    EXPECT_EQ(read->pieces, meta.pieces);

    // Broken entries are skipped one by one: a bare number, then a path that is no text. The third
    // entry is kept in spite of its unknown field, and the unreadable version doesn't spoil the
    // rest.
    const auto partly =
        PatchMeta::FromJson(R"({"pieces":[5,{"path":7},{"path":"/a","md5":"b","more":1}],"version":"x"})");
    ASSERT_TRUE(partly);
    EXPECT_THAT(partly->pieces, ElementsAre(PatchPieceMeta{"/a", "b"}));
    // An empty list of pieces is refused just like a missing one or one of the wrong type.
    for (const char* bad : {"", "[]", "{}", R"({"pieces":[]})", R"({"pieces":{}})"})
        EXPECT_FALSE(PatchMeta::FromJson(bad)) << bad;
}

// ------------------------------------------------------------------------------------ pictures by address

class ImageCacheTest : public PatchTest {
  protected:
    // A failed load answers as well, with a null picture, so the wait ends in either case. The
    // answers are counted because the callback must come exactly once per load.
    std::shared_ptr<engine::Picture> Load(const std::string& url) {
        if (!host) host = engine::Node::Create("page")->Add<engine::Component>();
        int answers = 0;
        std::shared_ptr<engine::Picture> loaded;
        ImageCacheManager::Instance().LoadLocalOrDownload(url, *host,
                                                          [&](std::shared_ptr<engine::Picture> picture) {
                                                              ++answers;
                                                              loaded = std::move(picture);
                                                          });
        RunUntil([&] { return answers > 0; });
        EXPECT_EQ(answers, 1);
        return loaded;
    }
    Site site;
    engine::Component* host = nullptr;
};

TEST_F(ImageCacheTest, DownloadsAPictureOnceAndKeepsOnlyPictures) {
    // The second address answers with success and a .png name but sends a page of HTML, so only
    // its content gives it away.
    site.files = {{"/a.png", MakePng(6, 4)}, {"/b.png", "<html>not found</html>"}};
    const std::string url = site.GetAddress() + "a.png";
    for (int time = 0; time < 2; ++time) {
        const auto picture = Load(url);
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->GetPixels()->width, 6);
    }
    // Two loads and one request: the second was served from what the first had kept.
    EXPECT_THAT(site.asked, ElementsAre("/a.png"));
    EXPECT_FALSE(Load(site.GetAddress() + "b.png"));
    EXPECT_FALSE(Load(site.GetAddress() + "missing.png"));
    // The file is a good picture, so the load fails because of the kind of address and not because
    // of the content.
    const fs::path onThisPhone = root / "mine.png";
    std::ofstream(onThisPhone) << MakePng(6, 4);
    EXPECT_FALSE(Load("file://" + onThisPhone.string()));
    // Only a.png was kept. The HTML page, the missing picture and the refused file left nothing
    // behind.
    EXPECT_THAT(FilesIn(device.facts.cacheFolder / "imageCache"), testing::SizeIs(1));
}

TEST_F(ImageCacheTest, FilesLiveForAWeek) {
    using std::chrono::hours;
    // Any address will do here, as only the folder of the cached file is wanted.
    const fs::path folder = ImageCacheManager::GetFile("x").parent_path();
    fs::create_directories(folder);
    // A week has 168 hours, so the two ages lie on either side of the limit. A little time passes
    // before the clean-up, which puts the second file just beyond it.
    for (const int age : {167, 168}) {
        const fs::path file = folder / std::to_string(age);
        std::ofstream(file) << "x";
        fs::last_write_time(file, fs::file_time_type::clock::now() - hours(age));
    }
    ImageCacheManager::Instance().ClearOvertimeData();
    EXPECT_THAT(FilesIn(folder), ElementsAre("167"));
    // Unlike ClearOvertimeData, this removes files whatever their age.
    ImageCacheManager::Instance().ClearCache();
    EXPECT_THAT(FilesIn(folder), IsEmpty());
}

// ------------------------------------------------------------------------------------------------ stories

TEST_F(PatchTest, StoryPicturesComeWithTheAppOrWithTheDownload) {
    // Static, and not reset by the fixture, so an earlier test could have left it set.
    StoryPictures::isBeenLoadIn_NETWORK_AB_STORY = false;
    // The bundle shipped with the app also has a story_2, yet the loads below must not find it: of
    // these two, only story_1_init may come from there.
    WriteSheets(BuiltIn("ab_ui.ab"), {{"story_1_init.png", {"story_1_init"}}, {"story_2.png", {"story_2"}}});
    const auto load = [](const char* name) {
        return StoryPictures::LoadSprite(name, "ab_ui.ab", "ab_story.ab", name);
    };
    int offers = 0;
    // Acts as a player who ignores the first offer and accepts the second. Accepting calls
    // onReload, which switches isSilenceDownloadWhenLoading on.
    StoryPictures::OpenSilencePopup = [&](const std::function<void()>& onReload) {
        if (++offers == 2) onReload();
    };
    EXPECT_TRUE(load("story_1_init"));
    EXPECT_FALSE(load("story_2"));
    EXPECT_FALSE(StoryPictures::isSilenceDownloadWhenLoading);
    EXPECT_FALSE(load("story_2"));
    EXPECT_TRUE(StoryPictures::isSilenceDownloadWhenLoading);
    // Three loads made two offers, so the picture that came with the app caused none.
    EXPECT_EQ(offers, 2);
    // The callback refers to the local counter and must be gone before the test ends.
    StoryPictures::OpenSilencePopup = nullptr;
    EXPECT_FALSE(StoryPictures::isBeenLoadIn_NETWORK_AB_STORY);

    // Once the downloaded bundle is there, story_3 is found in a sheet of another name, and
    // story_2 no longer fails.
    WriteSheets(device.facts.dataFolder / "HotPatch_BlockedMode/Android/Silence/Android.ab/ab_story.ab",
                {{"story_photo_sheets5.png", {"story_3"}}, {"story_2.png", {"story_2"}}});
    EXPECT_TRUE(load("story_3"));
    EXPECT_TRUE(load("story_2"));
    EXPECT_TRUE(StoryPictures::isBeenLoadIn_NETWORK_AB_STORY);
}

}  // namespace
}  // namespace game
