/*
 * Carries out web exchanges with libcurl on one thread. Network::Begin wraps a Transfer in a
 * Running, which sets up the request, and Line queues it for its thread. There the callbacks fill
 * the body and the headers, and at the end Running::End adds the result and has the main thread
 * set isOver. Until then the game must leave the answer alone. BreakOff only marks a transfer and
 * wakes the thread, which then drops it.
 */
#include "engine/net/Transfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"
#include "engine/net/Url.h"

namespace engine {
namespace {

struct Free {
  void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
  void operator()(CURLU* url) const { curl_url_cleanup(url); }
};

// Servers on this machine answer at once and are reached without a proxy.
bool IsLocal(const std::string& address) {
  // An address that cannot be parsed counts as not local.
  const std::unique_ptr<CURLU, Free> url(curl_url());
  char* host = nullptr;
  if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) || curl_url_get(url.get(), CURLUPART_HOST, &host, 0)) {
    return false;
  }
  // The host belongs to libcurl's memory, so it is copied before it is freed.
  const std::string name = host;
  curl_free(host);
  return Url::IsThisMachine(name);
}

// An answer without end fails like any other that breaks off.
size_t AddToBody(char* bytes, size_t, size_t count, void* transfer) {
  constexpr size_t longestBody = 32 << 20;
  std::string& body = static_cast<Transfer*>(transfer)->body;
  // The limit is 33,554,432 bytes. Returning another number than count makes libcurl end the
  // exchange with an error.
  if (body.size() + count > longestBody) return 0;
  body.append(bytes, count);
  return count;
}

size_t AddHeader(char* bytes, size_t, size_t count, void* transfer) {
  WebHeaders& headers = static_cast<Transfer*>(transfer)->headers;
  const std::string_view line(bytes, count);
  if (line.starts_with("HTTP/")) headers.clear();  // the answer after a redirect begins
  const size_t colon = line.find(':');
  if (colon == std::string_view::npos) return count;
  // In "X: a" with its line end, from is 3 and to is 4, which leaves "a". With nothing but a blank
  // after the colon, from is 3 and to is 2; the max below then gives length 0 instead of a wrapped
  // one.
  const size_t from = std::min(line.find_first_not_of(" \t", colon + 1), count);
  const size_t to = line.find_last_not_of(" \t\r\n") + 1;
  headers.emplace_back(line.substr(0, colon), line.substr(from, std::max(from, to) - from));
  return count;
}

// One exchange as libcurl sees it.
class Running {
 public:
  explicit Running(std::shared_ptr<Transfer> of) : transfer(std::move(of)) {
    const WebCall& call = transfer->call;
    // Lets Line::End find this object again from the bare handle.
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, call.url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L);  // the end of the game does not wait for a slow name look-up
    Set(CURLOPT_ERRORBUFFER, error);
    Set(CURLOPT_WRITEFUNCTION, AddToBody);
    Set(CURLOPT_WRITEDATA, transfer.get());
    Set(CURLOPT_HEADERFUNCTION, AddHeader);
    Set(CURLOPT_HEADERDATA, transfer.get());
    if (IsLocal(call.url)) {
      Set(CURLOPT_PROXY, "");
      errand = Threads::BeginErrand();
      AddRequestHeader("X-Errand: " + std::to_string(errand));  // so that the server can let it rest
    }
    if (!transfer->authority.empty()) Set(CURLOPT_CAINFO, transfer->authority.c_str());
    if (call.method == "POST") {
      Set(CURLOPT_POST, 1L);
      // libcurl does not copy the body; it stays in place because this object shares the transfer.
      Set(CURLOPT_POSTFIELDS, call.body.data());
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call.body.size()));
      AddRequestHeader("Expect:");  // no question first whether the body is welcome
    } else {  // what is posted, and the secrets in its headers, never follow a redirect to another server
      Set(CURLOPT_FOLLOWLOCATION, 1L);
      Set(CURLOPT_MAXREDIRS, 10L);
      Set(CURLOPT_NOBODY, call.method == "HEAD" ? 1L : 0L);
    }
    for (const auto& [name, value] : call.headers) {
      // Header names are compared without regard to case.
      if (curl_strequal(name.c_str(), "Accept-Encoding")) {
        Set(CURLOPT_ACCEPT_ENCODING, value.c_str());  // then the body is unpacked as well
      } else {
        AddRequestHeader(name + ": " + value);
      }
    }
    // libcurl keeps only the pointer to the list, so the list is a member and is handed over once
    // all lines are in it.
    Set(CURLOPT_HTTPHEADER, headers.get());
  }
  ~Running() {
    // 0 stands for no errand. Ending it here covers finished, broken-off and abandoned exchanges
    // alike.
    if (errand) Threads::EndErrand(errand);
  }
  // libcurl holds the addresses of this object and of its error buffer, so it must not be copied.
  Running(const Running&) = delete;

  // Runs on the network's thread. Everything is filled in before OnMain is called, as the game
  // reads the transfer once isOver is set.
  void End(CURLcode code) {
    Transfer& t = *transfer;
    long status = 0;
    curl_off_t received = 0, sent = 0;
    curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(easy.get(), CURLINFO_SIZE_DOWNLOAD_T, &received);
    curl_easy_getinfo(easy.get(), CURLINFO_SIZE_UPLOAD_T, &sent);
    t.status = static_cast<int>(status);
    t.received = received;
    t.sent = sent;
    if (code != CURLE_OK) {
      t.result = WebResult::ConnectionError;
      // The buffer can stay empty, and then the code's general text serves.
      t.error = *error ? error : curl_easy_strerror(code);
    } else {
      // 404 gives HttpError; a redirect that a POST did not follow, such as 302, still gives
      // Success.
      t.result = status < 400 ? WebResult::Success : WebResult::HttpError;
    }
    // The task holds its own share of the transfer, because this object is destroyed right after
    // End.
    Threads::OnMain([over = transfer] { over->isOver = true; });
  }

  CURL* Easy() const { return easy.get(); }
  bool IsUnwanted() const { return transfer->isUnwanted; }

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    curl_easy_setopt(easy.get(), option, value);
  }
  void AddRequestHeader(const std::string& line) { headers.reset(curl_slist_append(headers.release(), line.c_str())); }

  std::shared_ptr<Transfer> transfer;
  int errand = 0;
  std::unique_ptr<CURL, Free> easy{curl_easy_init()};
  std::unique_ptr<curl_slist, Free> headers;
  char error[CURL_ERROR_SIZE] = "";
};

// All exchanges share one thread.
class Line {
 public:
  Line() {
    // Static, so it runs once even if there is more than one Line.
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (isReady != CURLE_OK) throw std::runtime_error("the network library does not start");
    multi = curl_multi_init();
    // Started last, because Run uses multi at once.
    thread = std::thread([this] { Run(); });
  }
  ~Line() {
    // Set before the wake-up; otherwise the thread could wake, see no end and go back to sleep.
    // The join comes before the clean-up, since the thread uses multi until it returns.
    ending = true;
    Wake();
    thread.join();
    curl_multi_cleanup(multi);
  }

  // Called from other threads. It only queues, because a multi handle may be used by one thread at
  // a time; curl_multi_wakeup is the exception.
  void Add(std::unique_ptr<Running> one) {
    {
      const std::lock_guard lock(guard);
      joining.push_back(std::move(one));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi); }

 private:
  void Run() {
    while (!ending) {
      Join();
      // Broken-off exchanges go without a call to End. Leave always gives true and takes the
      // handle out of multi before erasing destroys it.
      std::erase_if(running, [this](const auto& one) { return one->IsUnwanted() && Leave(*one); });
      int count = 0;
      curl_multi_perform(multi, &count);
      while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      }
      // Sleeps until a socket stirs, a libcurl timer is due, Wake is called or a minute has
      // passed. A wake-up that came before the poll still ends it at once.
      curl_multi_poll(multi, nullptr, 0, 60000, nullptr);
    }
    for (const auto& one : running) Leave(*one);
    running.clear();
  }

  void Join() {
    const std::lock_guard lock(guard);
    for (auto& one : joining) {
      curl_multi_add_handle(multi, one->Easy());
      running.push_back(std::move(one));
    }
    joining.clear();
  }
  bool Leave(const Running& one) { return curl_multi_remove_handle(multi, one.Easy()), true; }
  void End(CURL* easy, CURLcode code) {
    Running* ended = nullptr;
    curl_easy_getinfo(easy, CURLINFO_PRIVATE, &ended);
    // The code was passed by value, since libcurl's message does not survive the handle's removal.
    // Erasing comes last, as it destroys ended.
    ended->End(code);
    Leave(*ended);
    std::erase_if(running, [&](const auto& one) { return one.get() == ended; });
  }

  CURLM* multi;
  std::thread thread;
  std::atomic<bool> ending = false;
  std::mutex guard;
  std::vector<std::unique_ptr<Running>> joining;
  std::vector<std::unique_ptr<Running>> running;
};

Static<Line> line;

}  // namespace

void Network::Begin(std::shared_ptr<Transfer> transfer) {
  Line& open = *line;  // before the first use of the library
  open.Add(std::make_unique<Running>(std::move(transfer)));
}

void Network::BreakOff(Transfer& transfer) {
  if (transfer.isOver) return;
  // Marked before the wake-up, so that the thread's next round finds it.
  transfer.isUnwanted = true;
  line->Wake();
}

}  // namespace engine
