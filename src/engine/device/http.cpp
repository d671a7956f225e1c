/*
 * Sends HTTP requests with libcurl on one network thread and brings the answers back to tasks on
 * the main thread. Send wraps its request in a shared Transfer, queues it in Network and waits for
 * the signal `over`. The network's thread prepares the handle, gathers the answer and posts the
 * end to the main thread. A request with onPiece gets its body in portions instead, passed over
 * under the transfer's mutex, and the network pauses when the main thread falls behind. Whoever
 * wants no more sets `abandoned` and wakes the thread, which then ends the transfer.
 */
#include "engine/device/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "engine/device/app_package.h"
#include "engine/device/device.h"

namespace engine {
namespace {

constexpr size_t LongestBody = 64 << 20;  // in memory; longer ones are taken in pieces
constexpr size_t MostWaiting = 1 << 20;   // bytes that wait for the main thread before the network has to

// One request. The network's thread fills it until it posts the end to the main thread.
struct Transfer {
  explicit Transfer(HttpRequest what) : request(std::move(what)) {}
  // The library does not copy this list, so it may go only after the handle, which Finish cleans
  // up.
  ~Transfer() { curl_slist_free_all(headers); }

  // Must not change or move: the library reads the body of a post from here while it sends.
  const HttpRequest request;
  // Belongs to the network's thread until Finish posts the end, then to the main thread; hence no
  // lock.
  HttpResponse response;
  std::optional<Signal> over{std::in_place};  // main thread
  std::atomic<bool> abandoned = false;

  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
  char reason[CURL_ERROR_SIZE] = {};

  std::mutex mutex;  // for what both threads use while the body arrives
  // A copy of status and length for onPiece, since the main thread may not look into `response`
  // yet.
  HttpResponse head;
  std::string pieces;
  // isPosted: a DeliverPieces is on its way, so no second one is needed. isHeldUp: the library was
  // told to pause.
  bool isPosted = false, isHeldUp = false;

  std::string refusal;  // why the request's own taker wanted no more; main thread
};
using SharedTransfer = std::shared_ptr<Transfer>;

void DeliverPieces(const SharedTransfer& transfer);

// ---- on the network's thread ----

void ReadHead(Transfer& transfer) {
  long status = 0;
  // Stays -1 when the server names no length.
  curl_off_t length = -1;
  curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
  curl_easy_getinfo(transfer.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
  transfer.response.status = status, transfer.response.length = length;
}

size_t TakeForMain(const SharedTransfer& transfer, std::string_view piece) {
  const std::lock_guard lock(transfer->mutex);
  // Checked before the piece is added, so the limit may be passed by one piece: with 1,048,570
  // bytes waiting, 16,384 more still make 1,064,954, and the next piece has to wait. The library
  // keeps a refused piece and offers it again after the pause.
  if (transfer->pieces.size() >= MostWaiting) {
    transfer->isHeldUp = true;
    return CURL_WRITEFUNC_PAUSE;
  }
  transfer->head.status = transfer->response.status, transfer->head.length = transfer->response.length;
  transfer->pieces += piece;
  if (!std::exchange(transfer->isPosted, true)) PostToMain([transfer] { DeliverPieces(transfer); });
  return piece.size();
}

// The library's callback for the body. Its first size is always 1 and so has no name here. Any
// result but `size` or the pause ends the transfer with an error.
size_t OnReceived(char* data, size_t, size_t size, void* context) {
  const auto& transfer = *static_cast<const SharedTransfer*>(context);
  if (transfer->response.status == 0) ReadHead(*transfer);
  // Answers from status 400 on are gathered in `body` even with onPiece, so that a server's error
  // text does not end up in what the pieces build.
  if (transfer->request.onPiece && transfer->response.status < 400) return TakeForMain(transfer, {data, size});
  std::string& body = transfer->response.body ? *transfer->response.body : transfer->response.body.emplace();
  if (body.size() + size > LongestBody) return 0;
  body.append(data, size);
  return size;
}

// The library reads the value as the type that the option expects, so T has to be exactly that: 1L
// and not 1.
template <class T>
void Set(CURL* handle, CURLoption option, T value) {
  curl_easy_setopt(handle, option, value);
}

// None where the library knows the system's own. First asked for on the main thread.
std::string& Authorities() {
  static auto& authorities = *new std::string([] {
    const std::string file = Deployment::Get("Certificates");
    if (file.empty()) return file;
    const std::optional<std::string> list = AppPackage::Read(file);
    if (!list) Log::Error("[Http] there is no list of authorities {0}", file);
    return list.value_or("none");  // then nobody is trusted
  }());
  return authorities;
}

// Takes the pointer at its place in active_, because OnReceived gets that very address and it has
// to stay valid as long as the handle.
void Prepare(SharedTransfer& transfer) {
  const HttpRequest& request = transfer->request;
  CURL* handle = transfer->handle = curl_easy_init();
  Set(handle, CURLOPT_URL, request.address.c_str());
  Set(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  // A request that began encrypted cannot be redirected to plain http; one that began with http
  // may go to either.
  Set(handle, CURLOPT_REDIR_PROTOCOLS_STR, request.address.starts_with("https:") ? "https" : "http,https");
  Set(handle, CURLOPT_FOLLOWLOCATION, request.followsRedirects ? 1L : 0L);
  Set(handle, CURLOPT_MAXREDIRS, 5L);
  // Keeps the library from using signals for its timeouts, which does not go together with several
  // threads.
  Set(handle, CURLOPT_NOSIGNAL, 1L);
  if (request.address.starts_with("http://127.0.0.1:")) Set(handle, CURLOPT_PROXY, "");  // none reaches this machine
  // The library takes 0 as no limit at all, so the least is 0.001 s, which is 1 ms; 2.5 s become
  // 2500.
  Set(handle, CURLOPT_TIMEOUT_MS, std::lround(std::clamp(request.timeoutSeconds, 0.001, 1e6) * 1000));
  if (request.method == HttpRequest::Method::Post) {
    Set(handle, CURLOPT_POST, 1L);
    // Without a size the library would measure the body up to its first zero byte.
    Set(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    Set(handle, CURLOPT_POSTFIELDS, request.body.data());
    // Over a kept connection that breaks the library would post a second time.
    Set(handle, CURLOPT_FRESH_CONNECT, 1L);
    transfer->headers = curl_slist_append(transfer->headers, "Expect:");  // no round trip before a long body
  }
  // Else the library adds one of its own.
  if (std::ranges::find(request.headers, "Accept", &HttpHeader::name) == request.headers.end())
    transfer->headers = curl_slist_append(transfer->headers, "Accept:");
  // "Name:" without a value would tell the library to leave the header out; "Name;" sends it
  // empty.
  for (const HttpHeader& header : request.headers)
    transfer->headers = curl_slist_append(transfer->headers,
                                          (header.name + (header.value.empty() ? ";" : ": " + header.value)).c_str());
  Set(handle, CURLOPT_HTTPHEADER, transfer->headers);
  if (std::string& authorities = Authorities(); !authorities.empty()) {
    // The bytes are not copied, which works because the string behind Authorities is never
    // destroyed.
    curl_blob list{authorities.data(), authorities.size(), CURL_BLOB_NOCOPY};
    Set(handle, CURLOPT_CAINFO_BLOB, &list);
  }
  Set(handle, CURLOPT_ERRORBUFFER, transfer->reason);
  Set(handle, CURLOPT_WRITEFUNCTION, &OnReceived);
  Set(handle, CURLOPT_WRITEDATA, &transfer);
}

void Finish(const SharedTransfer& transfer, CURLcode code) {
  HttpResponse& response = transfer->response;
  ReadHead(*transfer);
  curl_easy_cleanup(std::exchange(transfer->handle, nullptr));
  if (code != CURLE_OK) {
    // After a timeout status and body are dropped, and the status is 0. Another failure after the
    // head has arrived, such as a connection that breaks after a 200, keeps both and adds the
    // error.
    const bool hasAnswer = code != CURLE_OPERATION_TIMEDOUT && response.status != 0;
    if (!hasAnswer) response.status = 0, response.body.reset();
    response.error = transfer->reason[0] ? transfer->reason : curl_easy_strerror(code);
  } else {
    // An answer without a byte gets an empty body rather than none, except where onPiece took the
    // body.
    if (!response.body && !(transfer->request.onPiece && response.status < 400)) response.body.emplace();
    response.ok = response.status < 400;
    if (!response.ok) response.error = "the server answered with status " + std::to_string(response.status);
  }
  PostToMain([transfer] {
    // The taker's own reason replaces the library's, also when the transfer had ended well before
    // it was dropped.
    if (!transfer->refusal.empty()) transfer->response.ok = false, transfer->response.error = transfer->refusal;
    // There is no signal any more when the run has ended meanwhile.
    if (transfer->over) transfer->over->Complete();
  });
}

// The thread that moves the bytes of all requests. It begins with the first one and sleeps while there is none.
class Network {
 public:
  // The library's global set-up has to come first, which the comma ensures. Authorities is then
  // read here, before the thread that needs it exists.
  Network() : multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {
    Authorities();
    std::thread([this] { Work(); }).detach();
  }
  void Add(SharedTransfer transfer) {
    {
      const std::lock_guard lock(mutex_);
      added_.push_back(std::move(transfer));
    }
    Wake();
  }
  // May be called from any thread. If the network's thread is not asleep just now, its next poll
  // returns at once, so no wake-up is lost.
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  // Finished transfers leave active_ before the abandoned ones are looked at, so one that is both
  // ends only once. Held-up ones go on right after the sleep, just before the next perform.
  void Work() {
    while (true) {
      BeginAdded();
      int running;
      curl_multi_perform(multi_, &running);
      EndFinished();
      DropAbandoned();
      curl_multi_poll(multi_, nullptr, 0, 60'000, nullptr);
      GoOnWithHeldUp();
    }
  }

  void BeginAdded() {
    std::vector<SharedTransfer> added;
    {
      const std::lock_guard lock(mutex_);
      // Only the swap needs the lock, so Add does not have to wait while handles are prepared.
      added.swap(added_);
    }
    for (SharedTransfer& transfer : added) {
      SharedTransfer& place = *active_.emplace_back(std::make_unique<SharedTransfer>(std::move(transfer)));
      Prepare(place);
      curl_multi_add_handle(multi_, place->handle);
    }
  }

  void EndFinished() {
    int left;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      // Copied first, because the message is no longer valid once its handle is removed.
      const CURLcode code = message->data.result;
      const auto place =
          std::ranges::find_if(active_, [&](const auto& each) { return (*each)->handle == message->easy_handle; });
      curl_multi_remove_handle(multi_, (**place)->handle);
      Finish(**place, code);
      active_.erase(place);
    }
  }

  void DropAbandoned() {
    std::erase_if(active_, [&](const auto& each) {
      Transfer& transfer = **each;
      if (!transfer.abandoned) return false;
      curl_multi_remove_handle(multi_, transfer.handle);
      // Posts the end here too: after a refusal by onPiece, Send still waits for its answer.
      Finish(*each, CURLE_ABORTED_BY_CALLBACK);
      return true;
    });
  }

  void GoOnWithHeldUp() {
    for (const auto& each : active_) {
      Transfer& transfer = **each;
      {
        const std::lock_guard lock(transfer.mutex);
        // Goes on only when the main thread has taken all that waited; else the library would soon
        // have to pause again.
        if (!transfer.isHeldUp || !transfer.pieces.empty()) continue;
        transfer.isHeldUp = false;
      }
      // Outside the lock, since the library may call OnReceived from in here, and that takes the
      // same mutex.
      curl_easy_pause(transfer.handle, CURLPAUSE_CONT);
    }
  }

  CURLM* const multi_;
  std::mutex mutex_;
  std::vector<SharedTransfer> added_;
  std::vector<std::unique_ptr<SharedTransfer>> active_;  // at a fixed place, which the library knows
};
Network& TheNetwork() {
  static auto& network = *new Network;
  return network;
}

// ---- on the main thread ----

void DeliverPieces(const SharedTransfer& transfer) {
  HttpResponse head;
  std::string pieces;
  bool wasHeldUp;
  {
    const std::lock_guard lock(transfer->mutex);
    head = transfer->head;
    // Takes everything in one go and lets go of the lock before onPiece runs, so the network can
    // fill the next portion meanwhile.
    pieces.swap(transfer->pieces);
    transfer->isPosted = false;
    wasHeldUp = transfer->isHeldUp;
  }
  if (transfer->abandoned) return;
  try {
    transfer->request.onPiece(head, pieces);
  } catch (const std::exception& error) {
    // An exception from onPiece ends the request: its text becomes the error of the answer, and
    // the network's thread drops the transfer.
    transfer->refusal = error.what();
    transfer->abandoned = true;
  }
  if (wasHeldUp || transfer->abandoned) TheNetwork().Wake();
}

// The transfers that tasks of this run wait for; the end of the run ends those tasks.
struct Awaited {
  std::vector<SharedTransfer> transfers;
  ~Awaited() {
    // Empties the list before the loop, because a task that ends here runs ~Awaiting, which erases
    // from that same list.
    for (const SharedTransfer& transfer : std::exchange(transfers, {})) transfer->over.reset();
  }
};
PerRun<Awaited> awaited;

// Lives in Send for as long as it waits. When the task is dropped early, the destructor tells the
// network to stop.
struct Awaiting {
  explicit Awaiting(SharedTransfer transfer) : transfer(std::move(transfer)) {
    awaited->transfers.push_back(this->transfer);
  }
  ~Awaiting() {
    std::erase(awaited->transfers, transfer);
    transfer->abandoned = true;  // harmless when it is over
    TheNetwork().Wake();
  }
  const SharedTransfer transfer;
};

// A line break inside a header would begin another header, so Send refuses it.
bool HasMoreThanOneLine(const HttpHeader& header) {
  return (header.name + header.value).find_first_of("\r\n") != std::string::npos;
}

struct NetworkTransport : Http::Transport {
  Task<HttpResponse> Send(HttpRequest request) override {
    if (const auto bad = std::ranges::find_if(request.headers, &HasMoreThanOneLine); bad != request.headers.end()) {
      co_await NextPass();  // no answer comes inside the call
      co_return HttpResponse{.error = "the header " + bad->name + " has more than one line"};
    }
    // The network's thread and the posted calls hold the transfer as well, so it outlives this
    // task if need be.
    const Awaiting awaiting(std::make_shared<Transfer>(std::move(request)));
    TheNetwork().Add(awaiting.transfer);
    co_await awaiting.transfer->over->Happened();
    co_return std::move(awaiting.transfer->response);
  }
};

std::shared_ptr<Http::Transport>& CurrentTransport() {
  static auto& transport = *new std::shared_ptr<Http::Transport>(Http::Network());
  return transport;
}

}  // namespace

Task<HttpResponse> Http::Send(HttpRequest request) { return CurrentTransport()->Send(std::move(request)); }

void Http::SetTransport(std::shared_ptr<Transport> transport) {
  // Never leaves it empty, since Send calls it without a check.
  CurrentTransport() = transport ? std::move(transport) : Network();
}

std::shared_ptr<Http::Transport> Http::Network() { return std::make_shared<NetworkTransport>(); }

static std::string Escape(std::string_view value, std::string_view blank) {
  constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string escaped;
  for (const char c : value) {
    // As a signed char, a byte from 128 on would give a negative index into Digits. "é" in UTF-8
    // is C3 A9 and becomes "%C3%A9".
    const auto byte = static_cast<unsigned char>(c);
    if (c == ' ')
      escaped += blank;
    else if (Plain.find(c) != std::string_view::npos)
      escaped += c;
    else
      escaped.append(1, '%').append(1, Digits[byte >> 4]).append(1, Digits[byte & 15]);
  }
  return escaped;
}
// Sets onPiece, so it has to be called before the request is sent. The caller and the callback
// share the string, which fills while pieces arrive.
std::shared_ptr<const std::string> HttpRequest::Gather(size_t mostBytes) {
  const auto body = std::make_shared<std::string>();
  onPiece = [body, mostBytes](const HttpResponse&, std::string_view piece) {
    // Thrown before anything is added: with a limit of 10 and 8 bytes there, a piece of 3 is
    // refused and the 8 stay. DeliverPieces turns it into the request's error.
    if (body->size() + piece.size() > mostBytes) throw std::length_error("longer than the game accepts");
    body->append(piece);
  };
  return body;
}

// "a b&c" becomes "a+b%26c" here and "a%20b%26c" with UriEscape.
std::string Http::FormEscape(std::string_view value) { return Escape(value, "+"); }
std::string Http::UriEscape(std::string_view value) { return Escape(value, "%20"); }

}  // namespace engine
