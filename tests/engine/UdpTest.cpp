/*
 * Sends packets to a small server on a thread of its own and checks the answer, the time limit and
 * the failed lookup. Requests finish within App::Step, so the test steps until they are done.
 */
#include "engine/net/Udp.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/app/App.h"
#include "engine/world/Time.h"

namespace {

// Answers each packet with its reverse, except "silence".
class Echo {
 public:
  Echo() : handle(socket(AF_INET, SOCK_DGRAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(handle, reinterpret_cast<sockaddr*>(&address), sizeof address);
    socklen_t size = sizeof address;
    // The address was bound with port 0, which lets the system choose a free one; this asks which
    // it took.
    getsockname(handle, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    thread = std::thread([this] {
      char bytes[100];
      sockaddr from{};
      for (;;) {
        socklen_t size = sizeof from;
        const ssize_t count = recvfrom(handle, bytes, sizeof bytes, 0, &from, &size);
        if (count <= 0) return;
        if (std::string_view(bytes, count) == "silence") continue;
        std::reverse(bytes, bytes + count);
        sendto(handle, bytes, count, 0, &from, size);
      }
    });
  }
  ~Echo() {
    // The thread waits in recvfrom and leaves its loop when that gives nothing, so shutting down
    // comes before the join. The handle is closed last because the thread uses it until then.
    shutdown(handle, SHUT_RDWR);
    thread.join();
    close(handle);
  }
  int port = 0;

 private:
  int handle;
  std::thread thread;
};

TEST(UdpTest, AnswersAndFailures) {
  App::Start({.handDriven = true});
  const Echo echo;
  // The length is given because the zero byte would otherwise end the string.
  const UdpRequest answered("localhost", echo.port, std::string("a\0b", 3));
  const UdpRequest unknown("no-such-host.invalid", 123, "x", 1e9);
  App::Step();
  EXPECT_EQ(answered.Answer(), std::string("b\0a", 3));
  const UdpRequest silent("127.0.0.1", echo.port, "silence", 5);
  const double begin = Time::Real();
  while (!silent.IsDone()) App::Step();
  EXPECT_NEAR(Time::Real() - begin, 5, 0.1);
  EXPECT_EQ(silent.Error(), "The server did not answer in time.");
  while (!unknown.IsDone()) App::Step();
  EXPECT_EQ(unknown.Error(), "Could not resolve host: no-such-host.invalid");
  App::Quit();
}

}  // namespace
