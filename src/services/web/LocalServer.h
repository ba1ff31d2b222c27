#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/net/WebRequest.h"

struct LocalRequest {
  std::string method = {};
  std::string path = {};       // "/scores/get"
  WebHeaders parameters = {};  // of the address
  WebHeaders headers = {};
  std::string body = {};

  std::string Parameter(std::string_view name) const;
  std::string Header(std::string_view name) const;
};

struct LocalReply {
  int status = 200;
  std::string body = {};
  WebHeaders headers = {};
  double delay = 0;        // seconds of the game's real time
  bool breaksOff = false;  // the connection ends in the middle of the answer
};

// A web server on this machine, for the stand-ins of services that the game reaches over the web. Only this machine can
// reach it.
class LocalServer {
 public:
  // Runs on the server's own threads, one request after the other. What it throws is logged and answered with status
  // 500.
  using Handler = std::function<LocalReply(const LocalRequest&)>;

  LocalServer() : LocalServer("", "") {}  // speaks HTTP
  // Takes this port unless somebody else has it.
  explicit LocalServer(int port) : LocalServer("", "", port) {}
  // Speaks HTTPS with these files in PEM form.
  LocalServer(const std::string& certificate, const std::string& key, int port = 0);
  ~LocalServer();

  // "http://127.0.0.1:41234" followed by the path.
  std::string Url(std::string_view path = {}) const;
  int Port() const;
  // A path that ends in a slash serves everything below it that has no handler of its own.
  void Serve(std::string path, Handler handler);
  void Serve(std::string path, LocalReply reply);
  // The next request for this path gets this reply and does not reach its handler.
  void AnswerNext(std::string path, LocalReply reply);

  // What lies between the game and this server, such as a poor network. It gets each request with the server's answer,
  // and may never ask for that.
  using Way = std::function<LocalReply(const LocalRequest&, const std::function<LocalReply()>& answer)>;
  void PutBetween(Way way);

  // All that came, in order.
  std::vector<LocalRequest> Requests() const;

 private:
  class Impl;
  std::unique_ptr<Impl> impl;
};
