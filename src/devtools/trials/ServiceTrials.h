/*
 * Declares small components that a scene can hold, plus two static items. What a component does
 * hangs on the hooks it overrides: creation, start, enabling, each frame or the testers' panel.
 * The static methods need no instance, so they can also be called from elsewhere. The two classes
 * at the end are no components: they only log which of their hooks has run.
 */
#pragma once

#include "core/QivStaticItem.h"

// For a developer's test scene: each tries one thing that the game stands on, and tells the log.

class TestAnalytics : public Component {
 public:
  static void Describe(Members<TestAnalytics>& members);
  static void SendHit();
  static void SendMultiple();

 private:
  void OnCreated() override;
  void DrawTestersPanel() override;
};

class TestJsonConvert : public Component {
 public:
  static void Describe(Members<TestJsonConvert>& members);
  static bool IsOkay(const List<std::string>& set);

 private:
  void OnStarted() override;

  List<std::string> data;  // each text once
};

class JsonTest : public Component {
 public:
  static void Describe(Members<JsonTest>& members);

  struct MyObj1 {
    // Binds the key to a pointer to member, so the type can be described without an object of it.
    static void Describe(Members<MyObj1>& members) { members("val1", &MyObj1::val1); }
    std::string val1 = "val1";
  };
  struct MyObj2 {
    static void Describe(Members<MyObj2>& members) { members("val2", &MyObj2::val2); }
    std::string val2 = "val2";
  };
  // Holds the other two by value, so one object gives data on two levels: its own val3, and val1
  // and val2 one level down. A fresh object already has a text in each of them.
  struct MyObj3 {
    static void Describe(Members<MyObj3>& members);
    std::string ToText() const;
    std::string val3 = "val3";
    MyObj1 obj1;
    MyObj2 obj2;
  };

  static void Read();
  static void Save();

 private:
  // Starting runs the reading half only; Save has to be called by itself.
  void OnStarted() override { Read(); }
};

class TestLoadTime : public Component {
 public:
  static void Describe(Members<TestLoadTime>& members);

 private:
  void OnCreated() override;
  void OnStarted() override;
};

// Empties the preferences, then times many writes.
class TestPlayerPrefs : public Component {
 public:
  static void Describe(Members<TestPlayerPrefs>& members);
  static void SavePlayerPrefs(bool secure);
  static void SaveLevelPrefs();

 private:
  void DrawTestersPanel() override;
};

// Starts many endless tasks, which must all end when it is disabled.
class TestStopCoroutines : public Component {
 public:
  static void Describe(Members<TestStopCoroutines>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  // Neither this nor Cor2 is a coroutine itself: each hands back the task that Talk makes, and
  // they differ only in the number passed to it.
  Task<> Cor1() { return Talk(1); }
  Task<> Cor2() { return Talk(2); }
  Task<> Talk(int kind);

  int startNum = 0;
};

class TestUnbiasedTIme : public Component {
 public:
  static void Describe(Members<TestUnbiasedTIme>& members);

 private:
  void DrawTestersPanel() override;

  bool isEnabled = true;
};

// Switches between the real game and one in which nothing is locked.
class TestButton : public Component {
 public:
  static void Describe(Members<TestButton>& members);
  static void SendCampaignHit();
  void Refresh() const;
  static void UrlParamTest();
  static void UnlockAllLevels(int max);

 private:
  void OnStarted() override;
  void DrawTestersPanel() override;

  bool isTest = false;
};

class GzipDownloader : public Component {
 public:
  static void Describe(Members<GzipDownloader>& members);

  std::string url;  // of a picture
  // Both flags are off in a new object and are public, so they can be set from outside.
  bool download = false;
  bool useGzip = false;

 private:
  void OnFrame() override;
  Task<> Download();
};

class QivCrypterTest : public Component {
 public:
  static void Describe(Members<QivCrypterTest>& members);

  std::string toEncode, toDecode1, toDecode2, toDecode3;

 private:
  void OnStarted() override;
};

class FbAddTestDevices : public Component {
 public:
  static void Describe(Members<FbAddTestDevices>& members);
  static void AddTestDevices();
  // By which the ad service knows this phone as a tester's.
  static std::string GetAndroidAdMobID();
  static std::string Md5Sum(const std::string& text);

 private:
  void OnStarted() override { AddTestDevices(); }
};

class QivFacebookTest : public Component {
 public:
  static void Describe(Members<QivFacebookTest>& members);

 private:
  void OnStarted() override;
};

class Test : public Component {
 public:
  static void Describe(Members<Test>& members);
  // The index is passed on unchanged, so the caller must give one that Scenes::Load knows.
  void StartScene(int index) { Scenes::Load(index); }
};

// Passes itself to the base template, so it and TestChildB have different base types and share no
// static state of that template. It overrides Save but not RefreshPause, and TestChildB does the
// reverse, so the log shows which hooks reach which class.
class TestChildA : public QivStaticItem<TestChildA>, public IQivStatic {
 public:
  void Init() override { QivLog::WarnOrange(prefix + "Init"); }
  void Save() override { QivLog::WarnOrange(prefix + "Save"); }
  // No override, unlike the others: it runs only when called on this class directly.
  void Local() const { QivLog::WarnOrange(prefix + "Local"); }

 private:
  // The dot belongs to the prefix, so Init logs "TestChildA.Init".
  std::string prefix = "TestChildA.";
};

class TestChildB : public QivStaticItem<TestChildB>, public IQivStatic {
 public:
  void Init() override { QivLog::WarnOrange(prefix + "Init"); }
  void RefreshPause() override { QivLog::WarnOrange(prefix + "RefreshPause"); }
  void Local() const { QivLog::WarnOrange(prefix + "Local"); }

 private:
  std::string prefix = "TestChildB.";
};
