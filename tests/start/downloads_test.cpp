/*
 * Runs the download manager against a server made of a map of files, and looks at what is asked
 * for, what arrives and what is left on the disk. A test enqueues content by its key and lets game
 * time pass; the server answers piece by piece and notes the byte range of each request, while the
 * callbacks write their outcomes into one list. The catalogue has to be published and read before
 * anything is enqueued, since addresses, sizes and checksums come from it. Further tests use a
 * plain folder as the server, and check the size, speed and time texts and the hash.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "config/remote_config_manager.h"
#include "engine/base/format.h"
#include "engine/base/sha256.h"
#include "engine/screen/text.h"
#include "start/downloads/content_catalogue.h"
#include "start/downloads/content_update_checker.h"
#include "start/downloads/download_manager.h"
#include "start/downloads/download_screen.h"
#include "tests/support/finger.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"

using namespace game;
using engine::MakeObject;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The same count and seed give the same bytes again, so a file can be compared with what was sent.
// The bytes change with their place, which shows up pieces put together wrongly: seed 'a' begins
// with "aaabcd", as 3 * 3 / 7 is 1 and 4 * 4 / 7 is 2.
std::string SomeBytes(size_t count, char seed) {
  std::string bytes(count, seed);
  for (size_t i = 0; i < count; ++i) bytes[i] = static_cast<char>(seed + i * i / 7);
  return bytes;
}

// Serves files, parts of them too, and breaks off when it is told to.
struct PackServer : Http::Transport {
  std::map<std::string, std::string> files;  // by the end of their address
  // One entry is used up by each request that has a header and finds its file. The catalogue is
  // asked for without one and so takes none.
  std::vector<size_t> breaksAfter;           // bytes of the next answers
  // When false, the range is still noted but the whole file is sent with status 200, as by a
  // server without support for ranges.
  bool knowsParts = true;
  std::vector<std::string> ranges;  // asked for

  Task<HttpResponse> Send(HttpRequest request) override { return Answer(this, std::move(request)); }

  // The request is taken by value, so that it lives in the coroutine and outlasts the waits.
  static Task<HttpResponse> Answer(PackServer* self, HttpRequest request) {
    co_await RealSeconds(0.05);
    size_t start = 0;
    for (const HttpHeader& header : request.headers) {
      self->ranges.push_back(header.value);
      // Skips "bytes=". The number ends at the dash, so "bytes=300000-" gives 300000. Any header
      // is read as a range here.
      if (self->knowsParts) start = std::stoul(header.value.substr(6));
    }
    const auto file =
        std::ranges::find_if(self->files, [&](const auto& each) { return request.address.ends_with(each.first); });
    if (file == self->files.end()) co_return HttpResponse{.status = 404, .error = "status 404"};
    const std::string body = file->second.substr(start);
    // The length is that of the part being sent, not of the whole file: from byte 300,000 of
    // 1,000,000 it is 700,000.
    HttpResponse response{.ok = true, .status = start > 0 ? 206 : 200, .length = static_cast<int64_t>(body.size())};
    size_t most = body.size();
    if (!request.headers.empty() && !self->breaksAfter.empty()) {
      most = std::min(self->breaksAfter.front(), most);
      self->breaksAfter.erase(self->breaksAfter.begin());
      // Set before the pieces go out: the receiver gets the bytes up to the break, and learns of
      // the error from the answer that follows.
      response.ok = false, response.error = "the line broke";
    }
    constexpr size_t Piece = 50'000;
    for (size_t at = 0; at < most; at += Piece) {
      try {
        // The receiver may throw to refuse the rest. Its message then becomes the error of the
        // answer, and no further piece is sent.
        request.onPiece(response, std::string_view(body).substr(at, std::min(Piece, most - at)));
      } catch (const std::exception& error) {
        co_return HttpResponse{.status = response.status, .error = error.what()};
      }
      co_await RealSeconds(0.02);
    }
    co_return response;
  }
};

class DownloadsTest : public testing::Test {
 protected:
  // The members are made before this body runs, so the server is there to be used. Publishing
  // comes before Begin, which reads the catalogue.
  DownloadsTest() {
    Deployment::Set("ContentServer", "https://content.example");
    Http::SetTransport(server);
    Publish(1, {{"Map_A", A}, {"Map_B", B}});
    Begin();
  }

  // Replaces the catalogue but leaves earlier files on the server. Size and checksum are taken
  // from the bytes given here, so a test that changes a file afterwards makes it differ from what
  // was announced.
  void Publish(int version, const std::vector<std::pair<std::string, std::string>>& packs) {
    std::string list;
    for (const auto& [name, bytes] : packs) {
      server->files[name + ".bin"] = bytes;
      list +=
          Format(R"({0}{{"Name": "{1}", "File": "packs/{1}.bin", "Size": {2}, "Version": "{3}", "Checksum": "{4}"}})",
                 list.empty() ? "" : ",", name, bytes.size(), version, Sha256(bytes));
    }
    server->files["catalogue.json"] = Format(R"({{"Version": {0}, "Packs": [{1}]}})", version, list);
  }
  // The game starts, and knows what the server offers.
  void Begin() {
    checker = SceneObject::Make("checker")->Add<ContentUpdateChecker>();
    downloads = SceneObject::Make("downloads")->Add<DownloadManager>();
    Start(checker->CheckForContentUpdates());
    game.Run(1);
  }
  // The server and the lists of this fixture go on across the restart, so ranges and outcomes from
  // before are still in them. A test that wants just the new ones has to clear them.
  void Restart() {
    game.Kill();
    Deployment::Set("ContentServer", "https://content.example");
    Begin();
  }
  // Gives back the id of the task, for Pause, Resume and Cancel. The file is read inside the
  // callback, so its contents are kept even if it changes later.
  std::string Enqueue(const std::string& key) {
    return downloads->EnqueueContent(
        key, [this, key](const std::string& file) { told.push_back(key + " came"), files[key] = Files::Read(file); },
        {}, [this, key](const std::string& error) { told.push_back(key + ": " + error); });
  }
  // Counts all outcomes since the test began, errors too: a second wait in the same test asks for
  // 2, not for 1. It gives up after 60 seconds.
  bool RunUntilTold(size_t count) {
    return game.RunUntil([&] { return told.size() >= count; }, 60);
  }

  const std::string A = SomeBytes(1'000'000, 'a'), B = SomeBytes(120'000, 'b');
  engine::SteppedGame game;
  std::shared_ptr<PackServer> server = std::make_shared<PackServer>();
  Ref<ContentUpdateChecker> checker;
  Ref<DownloadManager> downloads;
  std::vector<std::string> told;
  std::map<std::string, std::string> files;
};

TEST_F(DownloadsTest, GoesOnWhereItBrokeOff) {
  // Each break still brings bytes: 300,000 and four times 100,000 make 700,000, and the sixth
  // request fetches the last 300,000. An attempt that got further must not count against the
  // limit.
  server->breaksAfter = {300'000, 100'000, 100'000, 100'000, 100'000};  // more often than it would try in vain
  Enqueue("Map_A");
  Enqueue("Map_B");
  ASSERT_TRUE(RunUntilTold(2));
  EXPECT_THAT(told, ElementsAre("Map_A came", "Map_B came"));
  EXPECT_EQ(files["Map_A"], A);
  EXPECT_EQ(files["Map_B"], B);
  // Map_B is asked for after Map_A is complete: downloads run one after the other, in the order
  // they were enqueued.
  EXPECT_THAT(server->ranges, ElementsAre("bytes=0-", "bytes=300000-", "bytes=400000-", "bytes=500000-",
                                          "bytes=600000-", "bytes=700000-", "bytes=0-"));
  // Nothing is left to download once the pack is installed.
  EXPECT_EQ(ContentCatalogue::DownloadSize("Map_A"), 0);
  EXPECT_EQ(downloads->TotalStats().TotalProgress, 1);
}

TEST_F(DownloadsTest, TakesWholeAnswersAndRefusesOtherFiles) {
  server->knowsParts = false;
  // The second request asks for the part from 300,000 but gets the whole file. It has to replace
  // the bytes already there, for adding to them would give 1,300,000.
  server->breaksAfter = {300'000};
  Enqueue("Map_A");
  ASSERT_TRUE(RunUntilTold(1));
  EXPECT_EQ(files["Map_A"], A);

  server->knowsParts = true;
  // The right size with other contents, so that only the checksum can tell.
  server->files["Map_B.bin"] = SomeBytes(B.size(), 'x');
  Enqueue("Map_B");
  ASSERT_TRUE(RunUntilTold(2));
  EXPECT_EQ(told.back(), "Map_B: The file is not the one that was announced");
  // The refused file doesn't count as installed, so its full size is still to be downloaded.
  EXPECT_EQ(ContentCatalogue::DownloadSize("Map_B"), static_cast<int64_t>(B.size()));
  // Eight bytes more than announced. This has to end with an outcome too, instead of being tried
  // again without end.
  server->files["Map_B.bin"] = B + "and more";
  Enqueue("Map_B");
  ASSERT_TRUE(RunUntilTold(3)) << "it is asked for ever";
  Enqueue("Map_C");
  // A key that isn't in the catalogue is answered inside Enqueue, before any frame has run.
  EXPECT_EQ(told.back(), "Map_C: Unable to resolve addressable URL");
  server->files.erase("Map_B.bin");
  Enqueue("Map_B");
  ASSERT_TRUE(RunUntilTold(5));
  EXPECT_EQ(told.back(), "Map_B: status 404");
}

TEST_F(DownloadsTest, SurvivesARestart) {
  const std::string first = Enqueue("Map_A");
  Enqueue("Map_B");
  // Stops within Map_A, with 400,000 of its 1,000,000 bytes there and Map_B still waiting.
  game.RunUntil([&] { return downloads->TotalBytesDownloaded() >= 400'000; });
  Restart();
  EXPECT_EQ(downloads->GetTasks().size(), 2);
  // The requests from before the restart would otherwise be among those checked below.
  server->ranges.clear();
  downloads->Resume(first);
  // The callbacks belonged to the run that was killed, so the end is read from the list of tasks
  // instead.
  ASSERT_TRUE(game.RunUntil([&] { return downloads->GetTasks().empty(); }));
  // At least one request begins past the first byte: what was on the disk before the restart is
  // used.
  EXPECT_THAT(server->ranges, testing::Contains(testing::Ne("bytes=0-")));
  EXPECT_EQ(ContentCatalogue::DownloadSize("Map_A"), 0);
  EXPECT_EQ(ContentCatalogue::DownloadSize("Map_B"), 0);
  Restart();
  EXPECT_THAT(downloads->GetTasks(), IsEmpty());  // what is done is not begun again
}

TEST_F(DownloadsTest, PausesAndCancels) {
  const std::string a = Enqueue("Map_A");
  // Long enough for some pieces of Map_A, but not for all 20.
  game.Run(0.2);
  downloads->Pause(a);
  const int64_t there = downloads->TotalBytesDownloaded();
  EXPECT_GT(there, 0);
  Enqueue("Map_B");  // is not held up by it
  ASSERT_TRUE(RunUntilTold(1));
  EXPECT_EQ(told.front(), "Map_B came");
  downloads->Resume(a);
  game.Run(0.1);
  // The download goes on exactly where the pause left it, so no byte that was counted is lost or
  // fetched twice.
  EXPECT_EQ(server->ranges.back(), Format("bytes={0}-", there));
  downloads->Cancel(a);
  game.Run(5);
  // Cancelling is neither a success nor an error: the one outcome is that of Map_B.
  EXPECT_EQ(told.size(), 1);
  EXPECT_THAT(downloads->GetTasks(), IsEmpty());
  // Nothing of the cancelled pack may stay on the disk.
  for (const std::string& file : Files::List("downloads")) EXPECT_EQ(file.find("Map_A"), file.npos) << file;
}

TEST_F(DownloadsTest, WaitsForTheNetwork) {
  Enqueue("Map_A");
  game.Run(0.2);
  // The server would still answer. The manager has to hold back by itself, because the phone says
  // that it is offline.
  game.Phone().isOnline = false;
  game.Run(5);
  const size_t asked = server->ranges.size();
  Enqueue("Map_B");
  game.Run(5);
  // Neither the waiting Map_A nor the new Map_B may cause a request while the phone is offline.
  EXPECT_EQ(server->ranges.size(), asked);
  game.Phone().isOnline = true;
  ASSERT_TRUE(RunUntilTold(2));
  EXPECT_THAT(told, ElementsAre("Map_A came", "Map_B came"));
}

// After an error it waits for a moment, and may be stopped just then.
TEST_F(DownloadsTest, CanBeStoppedBetweenTwoAttempts) {
  // The break comes after six pieces, about 0.17 seconds in. One second later the task is still
  // waiting for its next attempt, which is the moment these steps need.
  const auto breakOff = [this] {
    server->breaksAfter = {300'000};
    const std::string task = Enqueue("Map_A");
    game.Run(1);
    return task;
  };
  std::string task = breakOff();
  downloads->Pause(task);
  game.Run(10);
  // The pause also stops the attempt that was already due.
  EXPECT_THAT(server->ranges, ElementsAre("bytes=0-"));
  downloads->Resume(task);
  ASSERT_TRUE(RunUntilTold(1));
  EXPECT_EQ(server->ranges.back(), "bytes=300000-");

  task = breakOff();
  // With no frame between the two calls, the wait that was going on meets a task that is active
  // again. It still has to finish.
  downloads->Pause(task);
  downloads->Resume(task);
  ASSERT_TRUE(RunUntilTold(2));

  downloads->Cancel(breakOff());
  game.Run(10);
  // The attempt that was due must not bring back a cancelled task, nor report it.
  EXPECT_EQ(told.size(), 2);
  EXPECT_THAT(downloads->GetTasks(), IsEmpty());
}

// The line breaks first, and only then the phone says that it has none.
TEST_F(DownloadsTest, ALostNetworkCostsNoAttemptAndNoRestart) {
  server->breaksAfter = {300'000};
  Enqueue("Map_A");
  game.Run(1);
  game.Phone().isOnline = false;
  game.Run(10);
  // While the phone is offline no attempt is made, so none can be used up.
  EXPECT_EQ(server->ranges.size(), 1);
  Restart();
  game.Phone().isOnline = true;
  ASSERT_TRUE(game.RunUntil([&] { return downloads->GetTasks().empty(); }));
  EXPECT_EQ(ContentCatalogue::DownloadSize("Map_A"), 0);
}

TEST_F(DownloadsTest, AFailureHoldsUpNobodyElse) {
  // This callback throws and adds nothing to the list, so the first outcome below is that of
  // Map_A.
  downloads->EnqueueContent("Map_B", [](const std::string&) { throw std::runtime_error("no room for it"); });
  Enqueue("Map_A");
  EXPECT_TRUE(RunUntilTold(1));
  EXPECT_THAT(downloads->GetTasks(), IsEmpty());
  EXPECT_THAT(game.TakeProblems(), ElementsAre(testing::HasSubstr("no room for it")));
  // Lets the download through but makes it fail when the list of installed packs is written. That
  // has to reach the error callback like any other failure.
  game.Disk().onChange = [](std::string_view, const std::string& name) {
    if (name.ends_with("installed.json")) throw std::runtime_error("the disk is full");
  };
  Enqueue("Map_B");
  Enqueue("Map_C");
  ASSERT_TRUE(RunUntilTold(3));
  EXPECT_THAT(told, ElementsAre("Map_A came", "Map_B: the disk is full", "Map_C: Unable to resolve addressable URL"));
  // Left in place, it would go on throwing whenever a file with that ending is written.
  game.Disk().onChange = nullptr;
}

TEST_F(DownloadsTest, NeverLeavesItsFolder) {
  // The record has to be on the disk before the manager starts, since that is when old tasks are
  // taken up.
  game.Kill();
  Files::Write("playerData.dat", "mine");
  // The key is a good one, but the file name leads out of the downloads folder. Such a record must
  // not become a task, or its download would write over the player's data.
  Files::Write("downloads/x.meta.json", R"({"id":"x","contentKey":"Map_B","url":null,"fileName":"../playerData.dat",
    "totalBytes":0,"downloadedBytes":0,"state":0})");
  Deployment::Set("ContentServer", "https://content.example");
  Begin();
  EXPECT_THAT(downloads->GetTasks(), IsEmpty());
  // The same rule for a key that comes from a caller.
  Enqueue("../../Map_B");
  game.Run(5);
  EXPECT_EQ(Files::Read("playerData.dat"), "mine");
}

TEST_F(DownloadsTest, NewerContentIsTold) {
  struct Listener : Component {
    void Hear(const std::vector<std::string>& keys) { heard = keys; }
    void HearNothing() { ++nothing; }
    // Begins with a mark, so that an event with an empty list can be told from no event at all.
    std::vector<std::string> heard{"-"};
    int nothing = 0;
  } listener;
  checker->OnUpdateAvailable.Add(&listener, &Listener::Hear);
  checker->OnNoUpdatesAvailable.Add(&listener, &Listener::HearNothing);
  Enqueue("Map_B");
  ASSERT_TRUE(RunUntilTold(1));
  Start(checker->CheckForContentUpdates());
  game.Run(1);
  // Map_A is offered and not installed, but that is no update: only installed packs are compared
  // with the catalogue.
  EXPECT_EQ(listener.nothing, 1);
  Publish(2, {{"Map_B", B + "more"}});
  Start(checker->CheckForContentUpdates());
  game.Run(1);
  EXPECT_THAT(listener.heard, ElementsAre("Map_B"));
  ContentUpdateChecker::Sizes sizes;
  checker->CheckMultipleDownloadSizes({"Map_B", "World_01_Biome_01", "nobody knows"},
                                      [&](const auto& answer) { sizes = answer; });
  // 120,000 bytes and the four of "more". A size of 0 means that nothing has to be downloaded, and
  // -1 that the key is unknown.
  EXPECT_THAT(sizes, ElementsAre(std::pair("Map_B", 120'004), std::pair("World_01_Biome_01", 0),
                                 std::pair("nobody knows", -1)));
}

// PICTURES=/tmp leaves a picture of it.
TEST_F(DownloadsTest, TheScreenShowsThemAll) {
  Window::Open({.width = 540, .height = 960, .shown = false, .samples = 1});
  // Time runs without painting, which these checks of texts don't need.
  Loop::SetDrawing(false);
  const auto canvas = MakeObject(R"({"components": {"RectTransform": {}, "Canvas": {}, "CanvasScaler": {}}})");
  const auto screen = MakeObject(R"({"from": "widgets/downloads", "components": {"DownloadManagerUI": {"mapDataList": [
    {"contentKey": "Map_B"}, {"contentKey": "Map_A"}, {"contentKey": "Map_C"}]}}})",
                                 canvas);
  game.Run(0.1);
  Tap(screen->FindChild("All"));
  // The rows follow mapDataList, so 0 is Map_B, 1 is Map_A and 2 is Map_C.
  const auto read = [&](size_t row, const char* text) {
    return screen->FindChild("Rows/Viewport/Content")->Child(row)->FindChild(text)->Get<engine::Text>()->GetText();
  };
  // As downloads come one after the other, Map_B has to be complete by the time Map_A is under
  // way.
  ASSERT_TRUE(game.RunUntil([&] { return read(1, "Status").starts_with("Downloading"); }));
  EXPECT_EQ(read(0, "Status"), "Completed");
  // 120,000 / 1024 is 117.19, shown with one decimal.
  EXPECT_EQ(read(0, "Size"), "117.2 KB / 117.2 KB");
  EXPECT_THAT(read(1, "Status"), testing::MatchesRegex("Downloading \\([0-9.]+%\\)"));
  EXPECT_EQ(read(2, "Status"), "Waiting");
  if (const char* const folder = std::getenv("PICTURES")) {
    Loop::SetDrawing(true);
    game.Run(0.04);
    Window::SavePicture(std::string(folder) + "/downloads.png");
  }
  const auto speed = screen->FindChild("Speed")->Get<engine::Text>();
  EXPECT_TRUE(game.RunUntil([&] { return speed->GetText() != "0.0 B/s"; }, 5));
  ASSERT_TRUE(game.RunUntil([&] { return downloads->GetTasks().empty(); }));
  EXPECT_EQ(read(2, "Status"), "Error: Unable to resolve addressable URL");
  Destroy(screen);
  // The manager outlives the screen, and must not call back into one that is destroyed.
  Enqueue("Map_A");  // nobody is there to show it
  EXPECT_TRUE(RunUntilTold(1));
  // This belongs to the loop and not to the test, so it is set back for the tests that follow.
  Loop::SetDrawing(true);
  Window::Close();
}

TEST(ContentFolder, ServesAsAServerDoes) {
  engine::SteppedGame game;
  MakeConfig(R"({"versionDataSO": {"BundleVersion": "1.2.3"}})");
  // A name of its own, so that runs at the same time don't share a folder.
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / Random::Identifier();
  // The same layout as on a server: the app version, then the platform.
  const auto place = folder / RemoteConfigManager::GetCurrentBundleVersion() / "android";
  std::filesystem::create_directories(place);
  // The stream is a temporary and closes at the end of the statement, so the file is complete
  // before anything reads it.
  std::ofstream(place / "pack.bin") << "hello";
  std::ofstream(place / "catalogue.json") << Format(
      R"({{"Version": 1, "Packs": [{{"Name": "P", "File": "pack.bin", "Size": 5, "Version": "1", "Checksum": "{0}"}},
          {{"Name": "Q", "File": "../../secret", "Size": 5, "Version": "1", "Checksum": "{0}"}}]}})",
      Sha256("hello"));
  Deployment::Set("ContentServer", folder.string());
  const auto checker = SceneObject::Make("checker")->Add<ContentUpdateChecker>();
  const auto downloads = SceneObject::Make("downloads")->Add<DownloadManager>();
  Start(checker->CheckForContentUpdates());
  game.Run(0.1);
  // A pack whose file lies outside the folder is left out, while the rest of the catalogue stays
  // usable.
  EXPECT_THAT(ContentCatalogue::Keys(), ElementsAre("P"));
  EXPECT_THAT(game.TakeProblems(), testing::Each(testing::HasSubstr("the pack \"Q\" has no usable file")));
  std::string bytes;
  downloads->EnqueueContent("P", [&](const std::string& file) { bytes = Files::Read(file); });
  EXPECT_TRUE(game.RunUntil([&] { return !bytes.empty(); }, 5));
  EXPECT_EQ(bytes, "hello");
  std::filesystem::remove_all(folder);
}

TEST(DownloadTexts, AreShortAndRight) {
  EXPECT_EQ(DownloadSizeText(1023), "1023 B");
  EXPECT_EQ(DownloadSizeText(1536), "1.5 KB");
  EXPECT_EQ(DownloadSizeText(1 << 20), "1.0 MB");
  EXPECT_EQ(DownloadSizeText(1 << 30), "1.0 GB");
  EXPECT_EQ(DownloadSpeedText(0), "0.0 B/s");
  EXPECT_EQ(DownloadSpeedText(2048), "2.0 KB/s");
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. Hours appear only when there are any, and a
  // time that is too short or endless gives dashes.
  for (const auto& [seconds, text] : std::map<double, std::string>{
           {0.05, "--"}, {75, "01:15"}, {3725, "01:02:05"}, {90000, "01:00:00"}, {INFINITY, "--"}})
    EXPECT_EQ(DownloadTimeText(seconds), text);
}

TEST(Sha256, IsTheKnownOne) {
  EXPECT_EQ(Sha256(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  // 56 bytes leave no room for the padding and the length in the first block of 64, so this one
  // needs a second block.
  EXPECT_EQ(Sha256("abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq"),
            "248d6a61d20638b8e5c026930c3e6039a33ce45964ff2167f6ecedd419db06c1");
  const std::string text = SomeBytes(1000, 'a');
  Sha256Sum sum;
  // Pieces of 1, 2, 3 and more bytes cross the block borders at many places. After 44 of them 990
  // bytes are done, and substr cuts the next piece of 45 down to the last 10.
  for (size_t at = 0, size = 1; at < text.size(); at += size++) sum.Add(std::string_view(text).substr(at, size));
  EXPECT_EQ(sum.Digits(), Sha256(text));
}

}  // namespace
