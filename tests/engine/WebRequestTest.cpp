/*
 * Sends real requests to servers inside the test's own process and checks what comes back, how
 * failures are told apart and what is refused. A test first tells a server what to serve, then
 * makes its requests, then calls App::Step until they are done, since answers arrive within steps.
 * Delays and time limits count on the engine's clock, which the steps move on.
 */
#include "engine/net/WebRequest.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/app/App.h"
#include "engine/world/Task.h"
#include "engine/world/Time.h"
#include "services/web/LocalServer.h"

namespace {

class WebRequestTest : public testing::Test {
 protected:
  // Runs after the server has been made, and the destructor's body runs before the server goes, so
  // the engine never outlives the server its requests talk to.
  WebRequestTest() { App::Start({.handDriven = true}); }
  ~WebRequestTest() override { App::Quit(); }
  LocalServer server;
};

TEST_F(WebRequestTest, TheAnswerIsThereInTheNextStep) {
  server.Serve("/scores/", [](const LocalRequest& request) {
    return LocalReply{
        .status = 201,
        .body = request.method + request.path + request.Parameter("a") + request.Header("token") + request.body,
        .headers = {{"Date", "today"}, {"Date", "tomorrow"}}};
  });
  const WebRequest post({.url = server.Url("/scores/get?a=%C3%A4&b=2"),
                         .method = "POST",
                         .headers = {{"Token", "secret"}},
                         .body = std::string("x\0y", 3)});
  const WebRequest head({.url = server.Url("/scores/"), .method = "HEAD"});
  EXPECT_FALSE(post.IsDone());
  App::Step();
  ASSERT_TRUE(post.IsSuccess()) << post.Error();
  // The handler strings together all it was sent: the path comes without its query, %C3%A4 is
  // decoded, and "Token" is found as "token". The zero byte shows that bodies are not cut at one.
  EXPECT_EQ(post.Body(), "POST/scores/get\u00e4secret" + std::string("x\0y", 3));
  EXPECT_EQ(post.Status(), 201);
  EXPECT_EQ(post.BytesSent(), 3);
  ASSERT_TRUE(head.IsSuccess());
  // The first one counts. Which that is depends on the server's library.
  const auto first = std::ranges::find(head.Headers(), "Date", &WebHeaders::value_type::first);
  ASSERT_NE(first, head.Headers().end());
  EXPECT_EQ(head.Header("date"), first->second == "tomorrow" ? "tomorrow" : "today");
  // The handler returns a body for HEAD too, but the request must end up with the headers alone.
  EXPECT_EQ(head.Body(), "");
}

TEST_F(WebRequestTest, FailuresAreToldApart) {
  server.Serve("/broken", {.body = "half", .breaksOff = true});
  server.Serve("/error", {.status = 500, .body = "why"});
  server.Serve("/slow", {.delay = 30});
  // 33 MiB, more than a request is willing to take.
  server.Serve("/endless", {.body = std::string(33 << 20, 'x')});
  const std::string closed = LocalServer().Url();  // nobody listens there any more
  // The error needs to be only a part of the message. An empty one fits any message, but the
  // message itself must not be empty.
  const struct {
    WebRequest request;
    WebResult result;
    std::string error;
  } cases[] = {
      {WebRequest({.url = server.Url("/missing")}), WebResult::HttpError, "HTTP 404 Not Found"},
      {WebRequest({.url = server.Url("/error")}), WebResult::HttpError, "HTTP 500 Internal Server Error"},
      {WebRequest({.url = server.Url("/broken")}), WebResult::ConnectionError, ""},
      {WebRequest({.url = server.Url("/endless")}), WebResult::ConnectionError, ""},
      {WebRequest({.url = closed}), WebResult::ConnectionError, ""},
      {WebRequest({.url = "http://no-such-host.invalid/"}), WebResult::ConnectionError, "Could not resolve host"},
      {WebRequest({.url = "file:///etc/passwd"}), WebResult::ConnectionError, ""},
      {WebRequest({.url = "no address"}), WebResult::ConnectionError, ""},
      {WebRequest({.url = server.Url(), .headers = {{"a", "b\r\nc: d"}}}), WebResult::ConnectionError, "line break"},
      {WebRequest({.url = server.Url("/slow"), .timeOut = 10}), WebResult::ConnectionError, "in time"},
  };
  for (size_t done = 0; done < std::size(cases);) {
    App::Step();
    done = std::count_if(std::begin(cases), std::end(cases), [](const auto& one) { return one.request.IsDone(); });
  }
  for (const auto& [request, result, error] : cases) {
    EXPECT_EQ(request.Result(), result) << request.Url();
    EXPECT_NE(request.Error(), "");
    EXPECT_NE(request.Error().find(error), std::string::npos) << request.Error();
  }
  // An answer with an error status still carries the body the server sent.
  EXPECT_EQ(cases[1].request.Body(), "why");
}

TEST_F(WebRequestTest, DelaysRunOnTheGamesClock) {
  server.Serve("/slow", {.body = "late", .delay = 20});
  // The limit is one second longer than the delay, so it must not strike first.
  const WebRequest request({.url = server.Url("/slow"), .timeOut = 21});
  while (!request.IsDone()) App::Step();
  EXPECT_EQ(request.Body(), "late");
  EXPECT_NEAR(Time::Real(), 20, 0.1);
}

// Writes only after the wait, so a task stopped before that leaves the string empty. The address
// is taken by value because the coroutine goes on after the caller's own string is gone.
Task<> Fetch(std::string url, std::string* told) {
  const WebRequest request({.url = url});
  co_await request;
  *told = request.Body();
}

TEST_F(WebRequestTest, ManyRunAtOnceAndAStoppedTaskBreaksItsOwnOff) {
  std::string told[100];
  for (int i = 0; i < 100; i++) {
    const std::string path = "/" + std::to_string(i);
    // Every tenth answer comes a second late. Number 50 is one of them, so its task is stopped
    // while it still waits.
    server.Serve(path, {.body = path, .delay = i % 10 == 0 ? 1.0 : 0});
    TaskHandle task = StartFreeTask(Fetch(server.Url(path), &told[i]));
    if (i == 50) task.Stop();
  }
  App::Step();
  EXPECT_EQ(told[1], "/1");
  EXPECT_EQ(told[0], "");
  // Enough steps to get past the delay of one second.
  for (int i = 0; i < 70; i++) App::Step();
  for (int i = 0; i < 100; i++) EXPECT_EQ(told[i], i == 50 ? "" : "/" + std::to_string(i));
}

TEST_F(WebRequestTest, RedirectsAreFollowedButNeverWithWhatWasPosted) {
  LocalServer other;
  other.Serve("/", {.body = "other"});
  // Status 307 asks for the same method and body again at the new place, so following it with a
  // POST would hand the token and the body to another server.
  server.Serve("/away", {.status = 307, .headers = {{"Location", other.Url("/")}}});
  const WebRequest get({.url = server.Url("/away")});
  const WebRequest post({.url = server.Url("/away"), .method = "POST", .headers = {{"Token", "secret"}}, .body = "x"});
  App::Step();
  EXPECT_EQ(get.Body(), "other");
  EXPECT_EQ(post.Status(), 307);
  // This is the GET; the POST stopped at the redirect.
  EXPECT_EQ(other.Requests().size(), 1u);
}

// Busy machines encrypt for longer than a step waits.
void Finish(const WebRequest& request) {
  while (!request.IsDone()) {
    App::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

TEST_F(WebRequestTest, OnlyTrustedCertificatesAreAccepted) {
  // The process id keeps test runs apart that go on at the same time.
  const std::filesystem::path folder = testing::TempDir() + "certificate" + std::to_string(getpid());
  std::filesystem::create_directories(folder);
  const std::string certificate = folder / "certificate.pem", key = folder / "key.pem";
  ASSERT_EQ(std::system(("openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=test -addext "
                         "subjectAltName=IP:127.0.0.1 -out " +
                         certificate + " -keyout " + key + " 2>/dev/null")
                            .c_str()),
            0);
  LocalServer secure(certificate, key);
  secure.Serve("/", {.body = "secure"});
  const WebRequest before({.url = secure.Url("/")});
  Finish(before);
  EXPECT_EQ(before.Result(), WebResult::ConnectionError);
  EXPECT_NE(before.Error().find("certificate"), std::string::npos) << before.Error();
  // As the certificate signs itself, it can serve as its own authority. The request before this
  // shows that it is refused until then.
  WebRequest::TrustAuthority(certificate);
  const WebRequest after({.url = secure.Url("/")});
  Finish(after);
  EXPECT_EQ(after.Body(), "secure") << after.Error();
  std::filesystem::remove_all(folder);
}

}  // namespace
