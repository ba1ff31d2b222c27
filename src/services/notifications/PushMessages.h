#pragma once

// Messages that the makers send to the game on this device while it runs. Everything arrives on the main thread.
class PushMessages {
 public:
  using Data = std::vector<std::pair<std::string, std::string>>;

  virtual ~PushMessages() = default;
  // The address of this device for such messages. It comes through TokenReceived when it is new.
  virtual void RequestToken() = 0;

  Event<const std::string&> TokenReceived;
  Event<const Data&> MessageReceived;
};
