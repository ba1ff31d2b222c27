#pragma once

#include <optional>

#include "engine/world/Component.h"

class Bubble;
class MapData;

// The way that a shot will take: straight from one wall to the next.
struct ShotWay {
  struct Leg {
    Vector2 from, direction;
    float length = 0;
  };
  List<Leg> legs;
  std::optional<Vector3> landing;  // the middle of the cell in which it settles
};

// What the level controller knows of the board.
class IBubbleBoard : public Component {
 public:
  static void Describe(Members<IBubbleBoard>& members);

  // Goal items still on the board: burgers under their colour, birds and big birds under their kind.
  Dictionary<int, int> colorCount;
  List<Ref<Bubble>> bubbleStandby;
  int maxStandByCount = 30;

  virtual bool isDoneLoading() { return false; }
  virtual Shared<MapData> getMapData();
  // The board's own list, none without a board.
  virtual List<Ref<Bubble>>* getBubbleList() { return nullptr; }
  virtual void InitBubbleBoard() {}
  virtual void increaseBubbleType() {}
  virtual void AddFlyingBubble(Ref<Bubble> bubble);
  virtual int GetNextCannonBubble() { return 0; }
  virtual int GetRandomColor() { return 0; }
  virtual float GetLowestY() { return 0; }
  virtual int GetBubbleFromBottom(int /*invalidId*/ = -1) { return 1; }
  virtual void DropEveryThing() {}
  virtual int GetFirstRandomBubble() { return 0; }
  virtual bool MeetAnyBubble(Vector3 /*pos*/) { return false; }
  virtual void ReplaceBubbles(int /*frmID*/, int /*toID*/) {}
  virtual Vector3 GetBubbleMeetPosition(Vector3 /*pos*/, Vector3 /*velocity*/) { return {}; }
  virtual ShotWay WayOfShot(Vector3 /*from*/, Vector2 /*velocity*/) { return {}; }
  virtual int GetRandomBubble(int /*checkPoint*/, int /*checkPointBubbleIndex*/, std::optional<int> /*regionMinY*/ = {},
                              std::optional<int> /*regionMaxY*/ = {}) {
    return 1;
  }
  virtual void SetExtraBubbles() {}

  // Nothing in the game calls this yet.
  bool CanAddToStandByList(const Bubble& bubble) const;
};
