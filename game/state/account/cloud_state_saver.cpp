#include "game/state/account/cloud_state_saver.h"

#include <charconv>
#include <set>

#include "engine/core/format.h"
#include "game/analytics/analytics.h"
#include "game/foundation/container.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/release_settings.h"

namespace state {

// The address of the server stands in the setting "Servers.UserState": without it all stays on the device.
SERVICE(CloudStateSaver, [] {
  // The first versions kept the state under another name.
  KeyValueStorage all;
  if (auto old = all.GetString("state"); old && !all.GetString("stateSaver.localState"))
    if (all.SetString("stateSaver.localState", *old)) Settings::Delete("state");
  platform::RequestManager server(platform::ReleaseSetting("Servers.UserState"));
  return std::make_shared<CloudStateSaver>(UserStateServer(std::move(server)));
})

REFLECT_ENUM(StateSaverStatus, Regular, NeedToResolve, NeedToReload)

namespace {
// What the player has chosen this progress over: his other device lets go of it without asking him once more.
struct GivenUpProgress {
  std::string Id;  // the server's
  std::int64_t Timestamp = -1;
  std::string Deeds;  // a digest
};
constexpr const char* GivenUp = "GivenUp";
REFLECT(GivenUpProgress, void, Id, Timestamp, Deeds)
SAVED_SECTION(GivenUpProgress, GivenUp)
}  // namespace

// What an account had on the server when its player signed out here: this device's own has grown out of it. Its id and
// time, and a digest of the last one sent, whose answer may have got lost.
constexpr const char* Left = "leftProgress";
static std::string NameOf(const std::string& id, std::int64_t time) { return id + "@" + std::to_string(time) + " "; }

constexpr double UploadDelay = 2;

// What a player would miss: his pictures, quests and purchases, as text. Of a damaged state there are none.
static std::set<std::string> Deeds(const std::string& state) {
  struct List {
    const char *Record, *Name;
  };
  constexpr List Lists[] = {{"PineStory", "CompletedLevels"}, {"Quests", "CompletedQuests"}, {"InApps", "Purchases"}};
  std::set<std::string> all;
  try {
    auto json = ParseJsonToRead(state);
    for (auto& list : Lists) {
      auto* record = FindMember(json, list.Record);
      auto* found = record && record->is_object() ? FindMember(*record, list.Name) : nullptr;
      if (found && found->is_array())
        for (auto& item : found->get_array()) all.insert(list.Name + Write(item));
    }
  } catch (const std::exception&) {
    return {};
  }
  return all;
}

static std::string DigestOfDeeds(const std::string& state) {
  std::string all;
  for (auto& deed : Deeds(state)) all += deed + "\n";
  return Md5(all);
}

static std::string ReplacedState(const KeyValueStorage& storage) {
  return storage.GetString("replacedState").value_or("");
}

CloudStateSaver::CloudStateSaver(UserStateServer server, KeyValueStorage storage)
    : server(std::move(server)), storage(std::move(storage)) {
  auto text = this->storage.GetString("userIdentifier");
  if (!text) return;
  try {
    Fill(user, ParseJson(*text));
  } catch (const std::exception& error) {
    Console::Error("[StateSaver] The identity can't be read: " + std::string(error.what()));
  }
}

std::int64_t CloudStateSaver::CloudSaveTime() const {
  std::int64_t time = -1;
  auto text = storage.GetString("cloudSaveTime").value_or("");
  std::from_chars(text.data(), text.data() + text.size(), time);
  return time;
}

// ---- on the device ----

bool CloudStateSaver::Save(std::string_view state, bool isImportant, const std::string& reason) {
  if (status == StateSaverStatus::NeedToReload) return true;
  // Counted first: should the game be killed in between, a newer state of the server must not replace this one unasked.
  if (isImportant && !SetUnsent(Unsent() + 1)) return false;
  if (!storage.SetString("localState", state)) return false;
  if (!ReplacedState(storage).empty()) storage.SetString("replacedState", "");  // the game has read the server's
  if (isImportant) {
    uploadReason = reason;
    Detach(Upload());
  }
  return true;
}

bool CloudStateSaver::KeepAside() {
  constexpr int Most = 9;
  int number = 1;
  auto key = [&] { return "unreadableState" + std::to_string(number); };
  while (number < Most && storage.GetString(key())) ++number;
  return storage.SetString(key(), GetCurrentState());
}

void CloudStateSaver::Forget() {
  if (auto own = ReplacedState(storage); !own.empty()) {  // it is sent, too: the server's is no good
    Console::Important("[StateSaver] The server's state can't be read: this device goes on with its own");
    SetUnsent(1);
    if (storage.SetString("localState", own)) storage.SetString("replacedState", "");
    return;
  }
  ForgetOrigin();
  SetCloudSaveTime(-1);
  SetUnsent(0);
  needToReloadState = true;
}

void CloudStateSaver::ForgetOrigin() {
  for (auto* key : {"sentState", Left}) storage.SetString(key, "");
}

void CloudStateSaver::TakeState(const std::string& state, std::int64_t timestamp) {
  // The device's own is kept until the other one has been read. In this order: killed in between, the game asks the
  // server again.
  if (ReplacedState(storage).empty() && !storage.SetString("replacedState", GetCurrentState())) return;
  ForgetOrigin();
  if (!storage.SetString("localState", state)) return;
  SetCloudSaveTime(timestamp);
  SetUnsent(0);
  needToReloadState = false;
  status = StateSaverStatus::NeedToReload;
}

void CloudStateSaver::Require(StateSaverStatus expected, const char* name) const {
  if (status != expected)
    throw std::logic_error("[StateSaver] currentStatus != " + std::string(name) +
                           ". currentStatus=" + EnumName(status));
}

void CloudStateSaver::MarkAsReloaded() {
  Require(StateSaverStatus::NeedToReload, "ReloadRequired");
  status = StateSaverStatus::Regular;
}

const std::string& CloudStateSaver::GetAnotherState() const {
  Require(StateSaverStatus::NeedToResolve, "Resolving");
  return anotherProfile->State;
}

// ---- who the player is ----

void CloudStateSaver::Identify(std::optional<std::string> UserIdentifier::* part, std::string_view value,
                               const char* message) {
  std::optional<std::string> next;
  if (!value.empty()) next = value;
  if (user.*part == next) return;
  Console::Important(message);
  user.*part = std::move(next);
  WriteUser();
  needToReloadState |= !value.empty();
}

void CloudStateSaver::SetIdfa(std::string_view idfa) {
  constexpr std::string_view Nobody = "00000000-0000-0000-0000-000000000000";
  Identify(&UserIdentifier::Idfa, idfa == Nobody ? "" : idfa, "[StateSaver] Idfa изменен.");
}
// What another account has on the server stays there, whatever is chosen here.
void CloudStateSaver::SetLogin(std::string_view login) {
  constexpr const char* Owner = "account";
  if (status == StateSaverStatus::NeedToResolve && user.Login.value_or("") != login) {  // he leaves that choice, too
    status = StateSaverStatus::Regular;
    anotherProfile.reset();
  }
  bool isAnother = !login.empty() && storage.GetString(Owner).value_or(std::string(login)) != login;
  if (isAnother) {
    user.Id.reset();
    guestId.reset();
    SetCloudSaveTime(-1);
    ForgetOrigin();
  } else if (login.empty() && user.Login && user.Id) {
    storage.SetString(Left, NameOf(*user.Id, CloudSaveTime()) + storage.GetString("sentState").value_or(""));
  }
  Identify(&UserIdentifier::Login, login, "[StateSaver] Логин изменен.");
  if (!login.empty()) storage.SetString(Owner, login);
}

// ---- with the server ----

// What was asked for one player is no answer for the next: it counts as lost.
static Task<ServerResult> Hear(const UserIdentifier& user, Task<ServerResult> answer) {
  auto login = user.Login;
  auto result = co_await std::move(answer);
  if (user.Login != login) result = {.Error = "The player has signed in or out meanwhile"};
  co_return result;
}

// Who doesn't want to be counted is nobody to the server, unless he has signed in for his progress to be there.
static bool MayHear(const UserStateServer& server, const UserIdentifier& user) {
  return server.IsThere() && (user.Login || analytics::AnalyticsController::IsEnabled());
}

Task<> CloudStateSaver::Await(int timeout) {
  if (!MayHear(server, user) || status != StateSaverStatus::Regular) co_return;
  auto pass = co_await gate.Enter();
  needToReloadState = true;
  co_await TrySyncState(timeout);
  if (!needToReloadState && status == StateSaverStatus::Regular && Unsent() > 0) Detach(Upload());
}

Task<> CloudStateSaver::TrySyncState(int timeout) {
  if (!needToReloadState) co_return;
  if (user.IsEmpty()) {
    needToReloadState = false;
    co_return;
  }
  Console::Important("[StateSaver] LoadRequest");
  auto result = co_await Hear(user, server.Load(user, timeout));
  if (!result.Response) co_return Console::Important("[StateSaver] ReloadState: HttpError " + result.Error);
  auto& answer = *result.Response;
  std::string message = answer.message.value_or("");
  switch (answer.status) {
    case CloudSaveStatus::Loaded: Compare(answer); break;
    case CloudSaveStatus::UnknowUser:
      Console::Important(
          "[StateSaver] ReloadState: Неизвестный юзер. Считаем что нашего стейта нет на сервере. message=" + message +
          ".");
      needToReloadState = false;
      break;
    case CloudSaveStatus::Error: Console::Important("[StateSaver] ReloadState: Серверная ошибка: " + message); break;
    default:
      Console::Error("[StateSaver] Неожиданный статус: status=" + EnumName(answer.status) + ", message=" + message);
  }
}

static bool WouldLose(const std::string& own, const std::string& other) {
  return !std::ranges::includes(Deeds(other), Deeds(own));
}

static GivenUpProgress ReadGivenUp(const std::string& state) {
  try {
    return ReadMember<GivenUpProgress>(ParseJsonToRead(state), GivenUp);
  } catch (const std::exception&) {  // then the player is asked
    return {};
  }
}

void CloudStateSaver::Compare(const ServerAnswer& answer) {
  std::string id = answer.id.value_or("");
  auto conflict = [&](const char* message) {
    Console::Important(message);
    anotherProfile = {id, *answer.state, answer.timestamp};
    status = StateSaverStatus::NeedToResolve;
  };
  auto isGivenUp = [&] {  // exactly what lies here, on another device
    auto givenUp = ReadGivenUp(*answer.state);
    return Unsent() == 0 && givenUp.Id == user.Id && givenUp.Timestamp == CloudSaveTime() &&
           givenUp.Deeds == DigestOfDeeds(GetCurrentState());
  };
  auto left = storage.GetString(Left).value_or("");
  if (id != user.Id && (left.starts_with(NameOf(id, answer.timestamp)) || left.ends_with(Md5(*answer.state)))) {
    Console::Important("[StateSaver] The player is back, and goes on with what has grown here");
    SetUnsent(Unsent() + 1);  // in this order: killed in between, the game finds the same again
    SetCloudSaveTime(answer.timestamp);
    guestId = std::exchange(user.Id, id);
    WriteUser();
  }
  if (id != user.Id) {
    if (isGivenUp()) {
      Console::Important("[StateSaver] The player has chosen the server's progress on another device");
      TakeState(*answer.state, answer.timestamp);
      if (status != StateSaverStatus::NeedToReload) return;
      user.Id = id;
      return WriteUser();
    }
    conflict("[StateSaver] Найден другой прогресс. Переходим в состояние резолва.");
    needToReloadState = false;
    return;
  }
  if (answer.statePatch && !answer.statePatch->empty()) patches = answer.statePatch;

  auto local = CloudSaveTime();
  // An upload whose answer never came: the newer state is this device's own.
  if (answer.timestamp > local && storage.GetString("sentState") == Md5(*answer.state)) {
    SetCloudSaveTime(local = answer.timestamp);
    if (GetCurrentState() == *answer.state) SetUnsent(0);
  }
  if (answer.timestamp <= local) {
    if (answer.timestamp < local)
      Console::Error(
          Format("[StateSaver] Внутренняя ошибка. localCloudSaveTime не может быть больше "
                 "remoteCloudSaveTime. localCloudSaveTime={0}, remoteCloudSaveTime={1}",
                 local, answer.timestamp));
    Console::Important("[StateSaver] Локальный сейв актуален. Оставляем его.");
    needToReloadState = false;
  } else if (Unsent() > 0 || (WouldLose(GetCurrentState(), *answer.state) && !isGivenUp())) {
    conflict(
        "[StateSaver] Удаленный сейв является более новым и у него есть конфликт с локальной версией. Нужно резолвить");
  } else {
    Console::Important(
        "[StateSaver] Удаленный сейв является более новым и у него нет конфликтов с локальной версией. Берем удаленную "
        "версию");
    TakeState(*answer.state, answer.timestamp);
  }
}

Task<> CloudStateSaver::Upload(bool isLast) {
  if (!MayHear(server, user) || (!isLast && std::exchange(isUploadPending, true))) co_return;
  if (!isLast) co_await DelayReal(UploadDelay);
  auto pass = co_await gate.Enter();
  isUploadPending = false;                // what is saved from now on needs another one
  if (!MayHear(server, user)) co_return;  // he has signed out meanwhile
  co_await TrySyncState(-1);
  if (needToReloadState || status != StateSaverStatus::Regular) co_return;
  if (co_await TrySaveState(uploadReason, CloudSaveTime(), isLast) && guestId)
    co_await server.Resolve(user, *std::exchange(guestId, std::nullopt));
}

void CloudStateSaver::SendNow() {
  if (!user.Id) return;  // a new player's answer has to be read
  uploadReason = "AutoSave";
  Detach(Upload(true));
}

Task<bool> CloudStateSaver::TrySaveState(std::string reason, std::int64_t timestamp, bool isLast) {
  auto state = GetCurrentState();
  // On its way it counts as sent: whoever is cut off before the answer comes may have gone on with it elsewhere. Not
  // while the player still has two to choose from.
  int unsent = Unsent(), onItsWay = status == StateSaverStatus::Regular ? unsent : 0;
  SetUnsent(unsent - onItsWay);
  storage.SetString("sentState", Md5(state));
  auto result = co_await Hear(user, server.Save(user, std::move(reason), std::move(state), timestamp, isLast));
  bool isSaved = result.Response && (result.Response->status == CloudSaveStatus::Registered ||
                                     result.Response->status == CloudSaveStatus::Saved);
  SetUnsent(std::max(0, Unsent() + onItsWay - (isSaved ? unsent : 0)));
  if (!result.Response) {
    Console::Important("[StateSaver] SaveToRemote: HttpError: " + result.Error);
    needToReloadState = true;  // it may have arrived all the same
    co_return false;
  }
  auto& answer = *result.Response;
  std::string message = answer.message.value_or("");
  switch (answer.status) {
    case CloudSaveStatus::Registered:
      if (answer.id && !answer.id->empty()) user.Id = answer.id;
      WriteUser();
      [[fallthrough]];
    case CloudSaveStatus::Saved: SetCloudSaveTime(answer.timestamp); co_return true;
    case CloudSaveStatus::Denied:
      Console::Important(
          "[StateSaver] Запись на сервер не удалась, по причине что локальный cloudSaveTime < серверного");
      needToReloadState = true;
      co_await TrySyncState(-1);
      co_return false;
    case CloudSaveStatus::Error:
      Console::Important("[StateSaver] SaveToRemote: Серверная ошибка: " + message);
      co_return false;
    default:
      Console::Important("[StateSaver] Неожиданный статус: status=" + EnumName(answer.status) + ", message=" + message);
      co_return false;
  }
}

Task<bool> CloudStateSaver::Resolve(ResolveSide side) {
  auto pass = co_await gate.Enter();
  Require(StateSaverStatus::NeedToResolve, "Resolving");
  auto other = *anotherProfile;
  bool isCurrent = side == ResolveSide::Current, twoIds = user.Id && user.Id != other.Id, isDone = false;
  if (isCurrent) {  // the answer to an earlier attempt may have been lost
    constexpr int Patience = 5;
    auto result = co_await server.Load(user, Patience);
    if (auto& answer = result.Response; answer && answer->status == CloudSaveStatus::Loaded && answer->id == user.Id) {
      if (storage.GetString("sentState") == Md5(*answer->state)) SetCloudSaveTime(answer->timestamp);
      if (GetCurrentState() == *answer->state) SetUnsent(0);
      isDone = answer->timestamp <= CloudSaveTime();
    }
  }
  if (twoIds && !isDone) {  // one of them goes
    auto kept = user;
    if (!isCurrent) kept.Id = other.Id;
    auto result = co_await server.Resolve(kept, isCurrent ? other.Id : *user.Id);
    if (!result.Response || result.Response->status != CloudSaveStatus::Resolved) {
      Console::Error("[StateSaver] Не удалось зарезолвить");
      co_return false;
    }
  }
  if (!isCurrent) {  // before its id: else this device's would be sent in its place, had the disk no room for it
    TakeState(other.State, other.Timestamp);
    if (status != StateSaverStatus::NeedToReload) co_return false;
  }
  if (!isCurrent || !user.Id) {
    user.Id = other.Id;
    WriteUser();
  }
  if (isCurrent) {
    if (!isDone && !co_await TrySaveState("Resolve: Current", twoIds ? CloudSaveTime() : other.Timestamp))
      co_return false;
    status = StateSaverStatus::Regular;
    if (auto* givenUp = Find<GivenUpProgress>())
      *givenUp = {.Id = other.Id, .Timestamp = other.Timestamp, .Deeds = DigestOfDeeds(other.State)};
  }
  anotherProfile.reset();
  ConflictResolved(side);
  co_return true;
}

Task<bool> CloudStateSaver::ConfirmPatches() {
  if (!patches) throw std::logic_error("[StateSaver] Нет патчей");
  if (status != StateSaverStatus::Regular)
    throw std::logic_error("[StateSaver] Накладывание патчей возможно только в состоянии Regular");
  auto result = co_await server.ConfirmPatches(user);
  if (!result.Response || result.Response->status != CloudSaveStatus::Resolved) {
    Console::Error("[StateSaver] Не удалось зарезолвить патчи");
    co_return false;
  }
  patches.reset();
  co_return true;
}

COMMON_PARAM("cspid", [] {
  auto* saver = Find<CloudStateSaver>();
  return saver ? saver->User().Id.value_or("") : "";
})

}  // namespace state
