#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class WebExchange;

}  // namespace engine

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

// What is asked of a web server.
struct WebCall {
  std::string url = {};
  std::string method = "GET";  // or "HEAD", "POST"
  WebHeaders headers = {};
  std::string body = {};
  double timeOut = 0;  // seconds of real time for the whole exchange; 0 waits as long as the connection lives
};

enum class WebResult {
  Pending,
  Success,          // any status below 400
  ConnectionError,  // no complete answer: name, connection, certificate or time
  HttpError,        // a status of 400 or above
};

// An exchange with a web server. It runs beside the game from its construction on; the task that holds it awaits it:
//   WebRequest request({.url = address, .timeOut = 15});
//   co_await request;
//   if (request.IsSuccess()) Use(request.Body());
// Copies share the exchange, and it is broken off with the last of them: also when the task that holds it is stopped.
class WebRequest {
 public:
  explicit WebRequest(WebCall call);

  // Turns true at the start of a step.
  bool IsDone() const { return Result() != WebResult::Pending; }
  bool IsSuccess() const { return Result() == WebResult::Success; }
  WebResult Result() const;

  // What went wrong, in English; empty after a success.
  std::string Error() const;
  const std::string& Url() const;   // as it was asked for
  int Status() const;               // 0 without an answer
  std::string StatusName() const;   // "Not Found"
  const std::string& Body() const;  // also that of an HTTP error
  const WebHeaders& Headers() const;
  // The first reply header of this name, whatever its case; empty when there is none.
  std::string Header(std::string_view name) const;
  int64_t BytesReceived() const;  // of the body, as they came over the line
  int64_t BytesSent() const;

  // A file with further certificate authorities to trust, such as that of a server on this machine.
  static void TrustAuthority(const std::string& file);

 private:
  std::shared_ptr<engine::WebExchange> exchange;
};
