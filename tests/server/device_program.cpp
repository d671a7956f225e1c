/*
 * Plays one device in a process of its own, so that a test can let several meet at one server.
 * DeviceProcess starts the running program again and sends it commands, one a line;
 * RunDeviceProgram passes them to a DeviceGame and answers each with its state as a line of JSON,
 * so both ends go in step. A command carries the time on a clock shared by the devices, and the
 * game is moved on to it before it acts. Every start of the game goes through Begin, and Settle
 * gives pending work time to end before a state is read.
 */
#include "tests/server/device_program.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>

#include "engine/base/binary.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "playerdata/data_manager.h"
#include "save/player_json.h"
#include "screens/account/setting_external_account_button.h"
#include "screens/account/ui_select_account_layer.h"
#include "server/session_manager.h"
#include "server/two_saves/save_choice.h"
#include "tests/support/finger.h"
#include "tests/support/game_server.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {
namespace {

class DeviceGame {
 public:
  DeviceGame(const std::string& name, const std::string& folder) : folder_(folder) {
    game_.Phone().identity = name;
    game_.UseNetwork();
    // The folder must be set before Begin, which looks there for a save.
    Files::SetFolder(folder);
    Begin();
  }

  // A command reads "time verb object", the object being optional. Since words end at blanks, an
  // object can't contain any.
  void Do(const std::string& command) {
    std::istringstream words(command);
    double now;
    std::string verb, object;
    words >> now >> verb >> object;
    // Passes the time since the last command and notes the new one in a single step: after 60, a
    // command at 100 lets 40 seconds pass.
    game_.Pass(now - std::exchange(now_, now));
    if (verb == "reset") Reset();
    if (verb == "restart") game_.Quit(), Begin();
    if (verb == "kill") game_.Kill(), Begin();
    if (verb == "lose") LoseFiles();
    if (verb == "inherit") Inherit(object);
    if (verb == "online") game_.Phone().isOnline = object != "no";
    if (verb == "play") Play(std::stoi(object));
    if (verb == "press") button_->OnButtonClicked();
    if (verb == "choose") Choose(object);
    Settle();
  }

  DeviceState State() const {
    return {.Stage = DataManager::PlayerData->MapStage,
            .IsAsked = Screens().IsLayerActive(LayerType::SessionConflict),
            .MustRestart = TextOf(LayerType::Confirmation) == TextUtility::GetI2("ui_restart_game_confirm"),
            .Told = TextOf(LayerType::Feedback),
            .HasSession = SessionManager::IsActive(),
            .OwesSave = Preferences::Has(DataManager::PendingServerSaveKey),
            .KeptAside = KeptAside()};
  }

 private:
  static LayerManager& Screens() { return *LayerManager::Instance(); }
  static std::string TextOf(LayerType type) {
    const Ref<LayerBase> screen = Screens().GetLayer(type);
    return screen ? screen->Owner().FindChild("Panel/Content")->Get<Text>()->GetText() : "";
  }
  void Click(LayerType type, const char* path) {
    game_.Run(0.4);  // to read it
    Tap(Screens().GetLayer(type)->Owner().FindChild(path));
    Settle();
  }

  // The order matters: screens and button exist before data is loaded, the session is restored
  // after the local file is read, and the sign-in is registered before the choice of a save
  // begins.
  void Begin() {
    Loop::SetDrawing(false);
    Window::SetShape({.size = {1080, 2400}});
    Instantiate(Templates::Get("managers/run"));
    Instantiate(Templates::Get("managers/screens"));
    button_ = SceneObject::Make("button")->Add<SettingExternalAccountButton>();
    const auto question = Instantiate(Templates::Get<UISelectAccountLayer>("screens/SelectAccount"));
    // Kept hidden, so that finding it active later means that the start has stopped to ask.
    question->Owner().SetActive(false);
    const bool hasLocalFile = DataManager::InitData();
    SessionManager::Restore();
    AccountLinkManager::Register(std::make_shared<EditorAuthProvider>(ExternalAuthProvider::Google), nullptr);
    // Written at every start, because the files may have been removed in between.
    Preferences::SetText("EditorExternalId_Google", "one player");  // signs in as the same one on every device
    Start(ChooseSaveToPlay(hasLocalFile, question));
    Settle();
    // The start is still waiting at this point. The answer lets it go on.
    if (question->Owner().IsActive()) AnswerAtStart(*question);
  }

  // Both parameters are taken by value because the task goes on after Begin has returned. What is
  // still owed to the server is sent last, when it is settled which save is played.
  static Task<> ChooseSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question) {
    co_await FindSaveToPlay(hasLocalFile, question);
    DataManager::InitializeResolvedPlayerData();
    co_await DataManager::FlushPendingServerSaveAsync();
  }
  // Asked at the start which save goes on, this player takes the one that came further.
  void AnswerAtStart(const UISelectAccountLayer& question) {
    const auto cards = question.Owner().GetAllInChildren<SelectAccountItem>();
    (*std::ranges::max_element(cards, {}, [](const auto& card) { return StageOn(card->Owner()); }))->OnSelectAccount();
    Settle();
  }

  void LoseFiles() {
    // The game is ended first, so that nothing still running can write a file back after it was
    // removed.
    game_.Kill();
    for (const std::string& name : Files::List()) Files::Remove(name);
    Begin();
  }
  // As a phone's backup brings them along, with who the other device is.
  void Inherit(const std::string& otherFolder) {
    game_.Kill();
    // The own folder is emptied before the copy, or files of both devices would mix. The phone's
    // identity stays that of this device.
    std::filesystem::remove_all(folder_);
    std::filesystem::copy(otherFolder, folder_, std::filesystem::copy_options::recursive);
    Files::SetFolder(folder_);
    Begin();
  }
  void Reset() {
    game_.Kill();
    std::filesystem::remove_all(folder_);
    Files::SetFolder(folder_);
    Begin();
  }
  static void Play(int stage) {
    DataManager::PlayerData->MapStage = stage;
    DataManager::SaveData();
  }
  void Choose(const std::string& save) {
    // A message would lie over the question and take the touch.
    Screens().HideLayer(LayerType::Feedback);
    const SceneObject& question = Screens().GetLayer(LayerType::SessionConflict)->Owner();
    // Read from the cards as the player would. At equal stages "better" means the local save; with
    // 5 here and 7 on the server it means the server's.
    const bool isLocalBetter =
        StageOn(*question.FindChild("Panel/Local")) >= StageOn(*question.FindChild("Panel/Server"));
    const bool isLocal = save == "local" || (save == "better" && isLocalBetter);
    Click(LayerType::SessionConflict, save == "cancel" ? "Panel/CloseButton"
                                      : isLocal        ? "Panel/Local"
                                                       : "Panel/Server");
    // Each of the three ways is followed by a question that has to be confirmed.
    Click(LayerType::Confirmation, "Panel/Buttons/Yes");
  }
  static int StageOn(const SceneObject& card) {
    const std::string text = card.FindChild("Level")->Get<Text>()->GetText();
    // Takes the number behind the last blank, so "Region: 7" gives 7.
    return std::stoi(text.substr(text.rfind(' ') + 1));
  }

  // What a worker brings is taken up in the frame after it and may start the next piece of work,
  // so one round isn't enough. Twelve is the longest such chain that gets finished here.
  void Settle() {
    for (int i = 0; i < 12; ++i) {
      game_.RunUntil([] { return true; });
      WaitForWorkers();
      game_.Frame();
    }
  }

  // Gives the stage of each save that was put aside. The order is that of the directory, which is
  // not fixed, so don't compare it with a fixed list.
  std::vector<int> KeptAside() const {
    std::vector<int> stages;
    const std::filesystem::path kept = folder_ + "/kept";
    if (!std::filesystem::exists(kept)) return stages;
    for (const auto& folder : std::filesystem::directory_iterator(kept)) {
      const std::string name = "kept/" + folder.path().filename().string() + "/playerData.dat";
      if (Files::Has(name)) stages.push_back(FromBinary<PlayerData>(Files::Read(name))->MapStage);
    }
    return stages;
  }

  const std::string folder_;
  double now_ = 0;  // on the clock that all devices share
  SteppedGame game_;
  Ref<SettingExternalAccountButton> button_;
};

}  // namespace

int RunDeviceProgram(const std::string& name, const std::string& folder) {
  DeviceGame game(name, folder);
  for (std::string command; std::getline(std::cin, command);) {
    game.Do(command);
    // The flush is needed: output into a pipe is held back otherwise, and the other end would wait
    // for this line for good. Nothing else may be written to standard output.
    std::cout << ToJson(game.State()) << std::endl;
  }
  return 0;
}

// ---- the other end ----

// In memory where there is such a place: the game waits for the disk at every end.
static std::string QuickFolder() {
  return std::filesystem::exists("/dev/shm") ? "/dev/shm" : std::filesystem::temp_directory_path().string();
}

DeviceProcess::DeviceProcess(const std::string& name, const std::string& serverAddress)
    : folder_(QuickFolder() + "/lumenfell-" + name + "-" + std::to_string(::getpid())) {
  int toDevice[2], fromDevice[2];
  // Closed on exec, or a device started later would inherit the ends of an earlier one, which then
  // would never see its input end. The copies made below for standard input and output stay open.
  if (::pipe2(toDevice, O_CLOEXEC) != 0 || ::pipe2(fromDevice, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, toDevice[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&files, fromDevice[1], STDOUT_FILENO);
  std::string program = "/proc/self/exe", option = "--device", who = name, folder = folder_;
  char* words[] = {program.data(), option.data(), who.data(), folder.data(), nullptr};
  std::string address = "LUMENFELL_GAME_SERVER=" + serverAddress,
              key = std::string("LUMENFELL_GAME_SERVER_KEY=") + GameServer::Key;
  // The device gets these two variables and nothing else from the surrounding environment.
  char* environment[] = {address.data(), key.data(), nullptr};
  if (::posix_spawn(&process_, program.c_str(), &files, nullptr, words, environment) != 0)
    throw std::runtime_error("no process");
  // This side then gives up the device's two ends. If it kept the writing one, a device that died
  // would leave Do waiting instead of ending the stream.
  posix_spawn_file_actions_destroy(&files);
  ::close(toDevice[0]), ::close(fromDevice[1]);
  commands_ = ::fdopen(toDevice[1], "w"), answers_ = ::fdopen(fromDevice[0], "r");
}

DeviceProcess::~DeviceProcess() {
  // Closing the commands ends the device's loop. Only when it has exited are its answers closed
  // and its folder removed, so it can't write into either afterwards.
  std::fclose(commands_);
  ::waitpid(process_, nullptr, 0);
  std::fclose(answers_);
  std::filesystem::remove_all(folder_);
}

const DeviceState& DeviceProcess::Do(const std::string& command, int secondsLater) {
  // Shared by all devices. One that was not spoken to for a while catches up at its next command:
  // if A was at 10 and B acts 5 later, A's next command lets at least those 5 seconds pass.
  static int now = 0;
  now += secondsLater;
  std::fprintf(commands_, "%d %s\n", now, command.c_str());
  std::fflush(commands_);
  char* line = nullptr;
  size_t room = 0;
  const ssize_t length = ::getline(&line, &room, answers_);
  // At the end of the stream the length is -1, which becomes an empty answer and is reported below
  // with the command that caused it.
  const std::string answer(line, static_cast<size_t>(std::max<ssize_t>(length, 0)));
  std::free(line);
  if (answer.empty()) throw std::runtime_error("the device ended at \"" + command + "\"");
  // The reference stays the same for the life of the device, and its content changes with the next
  // command; copy it to compare two states.
  return state_ = FromJson<DeviceState>(answer);
}

}  // namespace game
