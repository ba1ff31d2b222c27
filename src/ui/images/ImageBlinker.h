#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "ui/images/QivImage.h"

// Shows its pictures in turn, in real time. The second one comes first: the first is what is there before. Nothing in
// the game calls CopyFrom yet.
class ImageBlinker : public QivImage, public IUpdate {
 public:
  static void Describe(Members<ImageBlinker>& members);

  static constexpr float BLINK_TIME = 0.5f;

  List<Ref<Sprite>> images;
  float blinkTime = BLINK_TIME;

  void UpdateBlinkTime(float time);
  void CopyFrom(const ImageBlinker& other);
  int IncrementCount();
  void QivUpdate() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Register();

  int count = 0;
  std::optional<int> updateId;
};

// Takes its pictures from a folder of the resources when it first needs them. Classes that know the folder set it
// before they pass their enabling on.
class ResourceImageBlinker : public ImageBlinker {
 public:
  static void Describe(Members<ResourceImageBlinker>& members);

  std::string folderPath;

  void Initialize();

 protected:
  void OnStarted() override;
  void OnEnabled() override;

 private:
  bool isStarted = false;
};

// Shows the built-in pictures of these names in turn.
class AnimatedResourceImages : public Component {
 public:
  static void Describe(Members<AnimatedResourceImages>& members);

  std::string resourcePath;  // what all the names begin with
  List<std::string> fileNames;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { StopTasks(); }
  Task<> Animate();
  void ShowFrame(int frame);

  Ref<Image> myImg;
};
