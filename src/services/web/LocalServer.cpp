#include "services/web/LocalServer.h"

#include <httplib.h>

#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/world/Task.h"

namespace {

constexpr size_t mostRequestsKept = 10000;

// The first match counts, whatever its case. A missing name and an empty value both give an empty
// string.
std::string Find(const WebHeaders& list, std::string_view name) {
  for (const auto& [key, value] : list) {
    if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  }
  return {};
}

// A reply that waits for its time; the game's clock runs on the main thread.
struct Delay {
  std::mutex guard;
  std::condition_variable changed;
  bool isOver = false;

  void End() {
    const std::lock_guard lock(guard);
    isOver = true;
    changed.notify_all();
  }
  void Await() {
    std::unique_lock lock(guard);
    // An End that came before the wait still counts, as isOver stays set.
    changed.wait(lock, [this] { return isOver; });
  }
};

Task<> EndLater(std::shared_ptr<Delay> delay, double seconds, int errand) {
  co_await RealSeconds(seconds);
  Threads::LetErrandRest(errand, false);
  delay->End();
}

}  // namespace

std::string LocalRequest::Parameter(std::string_view name) const { return Find(parameters, name); }
std::string LocalRequest::Header(std::string_view name) const { return Find(headers, name); }

class LocalServer::Impl {
 public:
  Impl(const std::string& certificate, const std::string& key, int wishedPort) : port(wishedPort) {
    if (certificate.empty()) {
      Open<httplib::Server>();
    } else {
      Open<httplib::SSLServer>(certificate.c_str(), key.c_str());
      scheme = "https";
    }
    server->new_task_queue = [] { return new httplib::ThreadPool(32); };  // replies that wait keep a thread each
    // One request per connection, so that an idle connection does not keep one of the 32 threads.
    server->set_keep_alive_max_count(1);
    server->set_tcp_nodelay(true);
    const auto answer = [this](const httplib::Request& asked, httplib::Response& answer) { Answer(asked, answer); };
    server->Get(".*", answer).Post(".*", answer);
    thread = std::thread([this] { server->listen_after_bind(); });
    while (!server->is_running()) std::this_thread::yield();  // it could not be stopped before
  }
  // Sets ending and ends the open delays under one lock, so a Wait either finds the flag or has
  // its delay in the list. A delay left open would keep its pool thread waiting, and the join with
  // it.
  ~Impl() {
    {
      const std::lock_guard lock(guard);
      ending = true;
      for (const auto& delay : delays) delay->End();
    }
    server->stop();
    thread.join();
  }

  void Answer(const httplib::Request& asked, httplib::Response& answer) {
    LocalRequest request{asked.method, asked.path, {}, {}, asked.body};
    request.parameters.assign(asked.params.begin(), asked.params.end());
    for (const auto& header : asked.headers) {
      if (header.first != "X-Errand") request.headers.push_back(header);
    }
    const LocalReply reply = ReplyTo(request);
    // Waits after ReplyTo has let go of the handling lock, so a slow reply does not hold up the
    // others. The number in X-Errand tells which errand rests meanwhile.
    if (reply.delay > 0) Wait(reply.delay, std::atoi(asked.get_header_value("X-Errand").c_str()));
    answer.status = reply.status;
    for (const auto& [name, value] : reply.headers) answer.set_header(name, value);
    if (reply.breaksOff) {
      // Promises 1000 bytes and delivers none, so the client loses the connection before the body
      // is complete. The reply's own body is not used.
      answer.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
    } else {
      answer.body = reply.body;
    }
  }

  std::string scheme = "http";
  int port = 0;
  mutable std::mutex guard;
  std::map<std::string, Handler> handlers;
  std::map<std::string, std::deque<LocalReply>> next;
  Way way;
  std::deque<LocalRequest> requests;

 private:
  // Binds before the thread starts, so the port is known once the constructor returns. The
  // arguments are taken by value because a taken port leads to a second round with port 0, which
  // means any free one. An unreadable certificate fails that round too and ends in the exception.
  template <class Base, class... Args>
  void Open(Args... args) {
    struct Server : Base {
      using Base::Base;
      // The library lets only five connections wait at the door; a sixth one would try again after a second.
      void WidenDoor() { ::listen(this->svr_sock_, 128); }
    };
    auto opened = std::make_unique<Server>(args...);
    // The library's own options let two servers share a port.
    opened->set_socket_options([](socket_t socket) {
      const int yes = 1;
      setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (port == 0) {
      port = opened->bind_to_any_port("127.0.0.1");
    } else if (!opened->bind_to_port("127.0.0.1", port)) {
      port = 0;  // it is taken, and with newer releases of the library a server tries only once
      return Open<Base>(args...);
    }
    if (port < 0) throw std::runtime_error("The local server cannot open: is its certificate readable?");
    opened->WidenDoor();
    server = std::move(opened);
  }

  // A scripted reply wins over the handler and also skips the Way; a path without a handler gets
  // 404. The handling lock lasts for the whole call, so a handler must not wait for another reply
  // from this server.
  LocalReply ReplyTo(const LocalRequest& request) {
    const std::lock_guard turn(handling);
    Handler handler;
    Way between;
    {
      const std::lock_guard lock(guard);
      if (requests.size() == mostRequestsKept) requests.pop_front();
      requests.push_back(request);
      if (const auto scripted = next.find(request.path); scripted != next.end() && !scripted->second.empty()) {
        LocalReply reply = std::move(scripted->second.front());
        scripted->second.pop_front();
        return reply;
      }
      handler = FindHandler(request.path);
      between = way;
    }
    if (!handler) return {.status = 404};
    try {
      return between ? between(request, [&] { return handler(request); }) : handler(request);
    } catch (const std::exception& error) {
      Log::Exception(error, "the local server at " + request.path);
      return {.status = 500};
    }
  }

  // The path's own one, else that of the nearest folder above it.
  Handler FindHandler(std::string path) const {
    // For /data/maps/a.json this tries the path itself, then /data/maps/, /data/ and /. The search
    // starts at size - 2 to step over a trailing slash, or the path would not get shorter. The
    // caller holds guard.
    while (true) {
      const auto found = handlers.find(path);
      if (found != handlers.end()) return found->second;
      if (path.size() < 2) return {};
      path.erase(path.find_last_of('/', path.size() - 2) + 1);
    }
  }

  void Wait(double seconds, int errand) {
    const auto delay = std::make_shared<Delay>();
    {
      const std::lock_guard lock(guard);
      if (ending) return;
      delays.push_back(delay);
    }
    Threads::OnMain([=] { StartFreeTask(EndLater(delay, seconds, errand)); });
    Threads::LetErrandRest(errand, true);
    delay->Await();
    const std::lock_guard lock(guard);
    std::erase(delays, delay);
  }

  std::unique_ptr<httplib::Server> server;
  std::thread thread;
  std::mutex handling;
  std::vector<std::shared_ptr<Delay>> delays;
  bool ending = false;
};

LocalServer::LocalServer(const std::string& certificate, const std::string& key, int port)
    : impl(std::make_unique<Impl>(certificate, key, port)) {}
LocalServer::~LocalServer() = default;

std::string LocalServer::Url(std::string_view path) const {
  return impl->scheme + "://127.0.0.1:" + std::to_string(impl->port) + std::string(path);
}

int LocalServer::Port() const { return impl->port; }

void LocalServer::Serve(std::string path, Handler handler) {
  const std::lock_guard lock(impl->guard);
  impl->handlers[std::move(path)] = std::move(handler);
}

void LocalServer::Serve(std::string path, LocalReply reply) {
  Serve(std::move(path), [reply = std::move(reply)](const LocalRequest&) { return reply; });
}

// Replies for one path queue up: after two calls the next two requests use them in order, and the
// third reaches the handler.
void LocalServer::AnswerNext(std::string path, LocalReply reply) {
  const std::lock_guard lock(impl->guard);
  impl->next[std::move(path)].push_back(std::move(reply));
}

void LocalServer::PutBetween(Way way) {
  const std::lock_guard lock(impl->guard);
  impl->way = std::move(way);
}

std::vector<LocalRequest> LocalServer::Requests() const {
  const std::lock_guard lock(impl->guard);
  return {impl->requests.begin(), impl->requests.end()};
}
