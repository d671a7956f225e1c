/*
 * Keeps the list of letters and what the player did with them. At the start the stored list is
 * loaded, then a small version manifest decides whether the full list is downloaded. A new list
 * replaces CurrentMails, clears out marks of vanished letters, is announced and is stored last.
 * The marks lie in the save by letter id: StateOf reads them, and UpdateLocalState only ever adds
 * to them. Without player data, reads give a default state and marking stores nothing.
 */
#include "screens/mail/mail_manager.h"

#include <algorithm>

#include "config/check/config_check.h"
#include "config/config_holder.h"
#include "config/content_server.h"
#include "config/remote_config_manager.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/files.h"
#include "engine/device/gzip.h"
#include "engine/text/readable.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

COMPONENT(game::MailManager)

namespace game {
namespace {

constexpr const char* CachedVersion = "CachedMailVersion.txt";
// Sizes in bytes: 4 << 10 is 4 KiB for the manifest, 1 << 20 is 1 MiB for the packed list. The
// unpacked list has its own limit of 4 MiB, because a small download can unpack to something huge.
constexpr size_t LongestManifest = 4 << 10;
constexpr size_t LongestDownload = 1 << 20;
constexpr size_t LongestList = 4 << 20;
constexpr size_t RoomForLetters = 16 << 20;

// More than anybody would read or give, and the phone would be busy with it for minutes.
constexpr size_t MostLetters = 1000, MostGifts = 100, LongestId = 200, LongestTitle = 1 << 10, LongestText = 16 << 10;

bool IsSound(const MailData& letter) {
  // An id or a list of gifts can't be cut without changing what it means, so a letter beyond these
  // limits is refused whole, while a long text is only shortened.
  return letter.Id.size() <= LongestId && letter.Rewards.size() <= MostGifts && CanBeGiven(Config(), letter.Rewards);
}

void Shorten(std::map<std::string, std::string>& texts, size_t most) {
  // The limit holds for each language by itself, not for their sum.
  for (auto& [language, text] : texts) text.resize(FirstBytes(text, most).size());
}

std::vector<MailData> ReadList(std::string_view text) {
  auto letters = FromJson<std::vector<MailData>>(text, {.roomForLists = RoomForLetters});
  // Cut before the check, so no more than 1000 letters are looked at: of 1200 the last 200 go,
  // even if some of the first are then refused.
  if (letters.size() > MostLetters) letters.resize(MostLetters);
  std::erase_if(letters, [](const MailData& letter) {
    if (IsSound(letter)) return false;
    Log::Warning("[MailManager] the letter {0} was not taken: its gifts can't be given",
                 FirstBytes(letter.Id, LongestId));
    return true;
  });
  for (MailData& letter : letters) Shorten(letter.Title, LongestTitle), Shorten(letter.Content, LongestText);
  return letters;
}

// None for what is no version.
std::optional<int> ReadVersion(const std::string& text) {
  try {
    return FromJson<VersionManifest>(text).configVersion;
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

// Hands out a copy, and a default state when there is no player data, no entry or an empty one.
// Asking uses find, so it adds no entry to the save.
UserMailState StateOf(const std::string& mailId) {
  if (!DataManager::PlayerData) return {};
  const auto& states = DataManager::PlayerData->MailStates;
  const auto state = states.find(mailId);
  return state == states.end() || !state->second ? UserMailState() : *state->second;
}

// Each mark includes the one before it: claimed is also read, and deleted is also claimed, so a
// deleted letter has no gift left to collect.
constexpr UserMailState Read{.IsRead = true}, Claimed{.IsRead = true, .IsClaimed = true},
    Deleted{.IsRead = true, .IsClaimed = true, .IsDeleted = true};

}  // namespace

// ---- the list ----

Task<> MailManager::InitializeAsync() {
  const bool isStored = LoadLocalCache();
  co_await FetchRemoteMailsAsync(isStored);
}

// False when there are none, or they are damaged: then they are fetched again, whatever their version.
bool MailManager::LoadLocalCache() {
  try {
    if (!Files::Has(cacheFileName)) return false;
    // The stored text is the list as it came, before any letter was refused, so it is checked
    // again at each start against the config of that time.
    CurrentMails = ReadList(Files::Read(cacheFileName));
    return true;
  } catch (const std::exception& error) {
    Log::Warning("[MailManager] the stored letters cannot be read: {0}", error.what());
    return false;
  }
}

// Without an address, a readable version or the packed list it ends early, and the letters loaded
// before stay in use.
Task<> MailManager::FetchRemoteMailsAsync(bool isStored) {
  const std::string server = ContentServer::Address();
  if (server.empty()) co_return;
  const std::string build = RemoteConfigManager::GetCurrentBundleVersion();
  const auto addressOf = [&](const char* file) { return ContentServer::FileAddress(server + "dlc/RPG/", build, file); };

  const auto manifest = co_await ContentServer::Download(addressOf("Mail/MailVersion.txt"), 5, LongestManifest);
  const std::optional<int> offered = ReadVersion(manifest.value_or(""));
  if (!offered) co_return;
  // Compared for equality, not for order: a server that goes back from version 7 to 6 is followed
  // as well. Without a stored list that could be read, the version doesn't matter.
  if (isStored && Files::Has(CachedVersion) && ReadVersion(Files::Read(CachedVersion)) == offered) co_return;

  const auto packed = co_await ContentServer::Download(addressOf("Mail/Mails.bytes"), 10, LongestDownload);
  if (!packed) co_return;
  try {
    const std::string list = Gunzip(*packed, LongestList);
    // If unpacking or reading throws, the assignment doesn't happen and the old letters stay.
    // Cleaning up needs the new list in place. Storing comes last, so if a write throws, the new
    // letters are already in use.
    CurrentMails = ReadList(list);
    CleanupGarbageState();
    TellUpdated();
    SaveToLocalCache(list, ToJson(VersionManifest{.configVersion = *offered}));
  } catch (const std::exception& error) {
    Log::Warning("[MailManager] new letters were not taken: {0}", error.what());
  }
}

// The version last: without it, the next start fetches all again.
void MailManager::SaveToLocalCache(const std::string& list, const std::string& version) const {
  // Removed first, so that a stop between the two writes can't leave the new list beside the old
  // number.
  Files::Remove(CachedVersion);
  Files::Write(cacheFileName, list);
  Files::Write(CachedVersion, version);
}

// Only a list that has just come tells which letters are gone. Never forgets that a gift was taken: the letter may still
// lie in an open mailbox, in the list of the player's other phone, or in the server's next one.
void MailManager::CleanupGarbageState() const {
  if (!DataManager::PlayerData) return;
  const auto isGone = [&](const auto& entry) {
    const bool isClaimed = entry.second && entry.second->IsClaimed;
    // A letter that was only read and has left the list loses its entry; a claimed one keeps it.
    // Deleted letters keep theirs too, since their mark includes the claim.
    return !isClaimed && !std::ranges::count(CurrentMails, entry.first, &MailData::Id);
  };
  if (std::erase_if(DataManager::PlayerData->MailStates, isGone) > 0) DataManager::SavePlayerDataByCooldown();
}

std::vector<MailData> MailManager::GetActiveMails() const {
  std::vector<MailData> active;
  // Read once, so that all letters are judged at the same moment.
  const int64_t now = Clock::UtcSeconds();
  std::ranges::copy_if(CurrentMails, std::back_inserter(active),
                       [&](const MailData& mail) { return mail.IsValidAt(now); });
  return active;
}

// ---- what the player did ----

bool MailManager::IsMailRead(const std::string& mailId) const { return StateOf(mailId).IsRead; }
bool MailManager::IsMailClaimed(const std::string& mailId) const { return StateOf(mailId).IsClaimed; }
bool MailManager::IsMailDeleted(const std::string& mailId) const { return StateOf(mailId).IsDeleted; }

bool MailManager::IsDone(const MailData& mail) const {
  const UserMailState state = StateOf(mail.Id);
  // Reading is enough for a letter without gifts; with gifts only the claim counts, so a letter
  // that was read but not claimed still waits.
  return mail.Rewards.empty() ? state.IsRead : state.IsClaimed;
}

void MailManager::UpdateLocalState(const std::string& mailId, const UserMailState& news) {
  if (!DataManager::PlayerData) return;
  // The subscript adds an entry for an id that has none. The marks are then joined by "or": Read
  // upon a claimed letter leaves it claimed.
  UserMailState& state = Present(DataManager::PlayerData->MailStates[mailId]);
  state.IsRead |= news.IsRead;
  state.IsClaimed |= news.IsClaimed;
  state.IsDeleted |= news.IsDeleted;
  DataManager::SavePlayerDataByCooldown();
}

void MailManager::TellUpdated() {
  OnMailUpdated();
  GameEvents::OnMailUpdated();
}

void MailManager::MarkAsRead(const std::string& mailId) {
  // A letter read before causes neither a save nor an event, so opening it again leaves the list
  // alone.
  if (IsMailRead(mailId)) return;
  UpdateLocalState(mailId, Read);
  TellUpdated();
}
void MailManager::MarkAsClaimed(const std::string& mailId) {
  if (IsMailClaimed(mailId)) return;
  UpdateLocalState(mailId, Claimed);
  TellUpdated();
}
void MailManager::DeleteMail(const std::string& mailId) {
  if (IsMailDeleted(mailId)) return;
  // The letter stays in CurrentMails; only its mark keeps it out of what is shown.
  UpdateLocalState(mailId, Deleted);
  TellUpdated();
}

std::vector<RewardItem> MailManager::ClaimAllMails() {
  std::vector<RewardItem> rewards;
  if (!DataManager::PlayerData) return rewards;
  // Each letter is marked while the gifts are gathered, so if an id came twice in the list, the
  // second would be skipped. Letters outside their time give nothing.
  for (const MailData& mail : GetActiveMails()) {
    if (mail.Rewards.empty() || IsMailDeleted(mail.Id) || IsMailClaimed(mail.Id)) continue;
    rewards.insert(rewards.end(), mail.Rewards.begin(), mail.Rewards.end());
    UpdateLocalState(mail.Id, Claimed);
  }
  // Told once after the loop, not for each letter, and not at all when nothing was claimed.
  if (!rewards.empty()) TellUpdated();
  return rewards;
}

void MailManager::DeleteAllReadAndClaimedMails() {
  bool isAnyDeleted = false;
  // Goes over all known letters, not just the active ones, so those that are done are marked even
  // outside their time.
  for (const MailData& mail : CurrentMails) {
    if (IsMailDeleted(mail.Id) || !IsDone(mail)) continue;
    UpdateLocalState(mail.Id, Deleted);
    isAnyDeleted = true;
  }
  if (isAnyDeleted) TellUpdated();
}

// ---- the dot on the HUD ----

std::vector<const MailData*> MailManager::WaitingMails() const {
  // The pointers lead into CurrentMails and hold only until that list changes; both callers are
  // done with them before they return.
  std::vector<const MailData*> waiting;
  const int64_t now = Clock::UtcSeconds();
  for (const MailData& mail : CurrentMails)
    if (mail.IsValidAt(now) && !IsMailDeleted(mail.Id) && !IsDone(mail)) waiting.push_back(&mail);
  return waiting;
}

bool MailManager::HasUnreadOrUnclaimedMail() const { return !WaitingMails().empty(); }

int64_t MailManager::GetNearestUnreadMailExpirationEpoch() const {
  // Below zero means none found yet. Letters without an end are passed over: ends of 0, 500 and
  // 300 give 300.
  int64_t nearest = -1;
  for (const MailData* const mail : WaitingMails())
    if (mail->EndEpoch > 0 && (nearest < 0 || mail->EndEpoch < nearest)) nearest = mail->EndEpoch;
  return nearest;
}

}  // namespace game
