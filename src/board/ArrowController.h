#pragma once

#include "board/IBubbleBoard.h"

class GameplayController;
class Material;

// The dotted line that shows where a shot will fly: along the object's own x axis up to the first bubble, and on from
// the wall where it bounces. The dots flow forwards, with the same distance between them on both parts.
class ArrowController : public Component {
 public:
  static void Describe(Members<ArrowController>& members);

  static constexpr float AP_DELTA = 0.2f;
  static constexpr float AP_MIN_SCALE = 0.125f;
  static constexpr float AP_MAX_SCALE = 0.15f;
  static constexpr float AP_SCALE_TIME = 0.5f;
  static constexpr float AP_MOVE_TIME = 0.75f;
  static constexpr int MAX_ARROW_LENGTH = 29;
  static constexpr int MAX_EXTENDER_LENGTH = 20;
  static constexpr Vector3 AP_DELTA_DIR{1, 0, 0};
  static constexpr Vector3 AP_DELTA_VECTOR{AP_DELTA, 0, 0};

  Ref<GameObject> DotObject;
  List<Color> dotColors;  // of the seven colours, then of boosts
  Ref<Material> dotMaterial;
  Ref<GameObject> startPoint;
  Ref<GameObject> arrowPartMover;
  Ref<GameObject> extender;
  Ref<GameObject> extenderPartMover;

  int lengthNormal = 0, lengthExtender = 0;
  List<Ref<GameObject>> ArrowParts, extenderParts;
  List<Vector3> arrowPartsPos, extenderPartsPos;  // where the dots rest
  ShotWay way;                                    // along which they lie

  // Lays the line out anew; called whenever the aim or the board has changed.
  void UpdateArrow();
  void UpdateDotColor(int id, bool forceUpdate);
  void CreateDots();
  void IncreaseArrowLength();
  bool CanIncreaseLength() const { return lengthNormal < MAX_ARROW_LENGTH || lengthExtender < MAX_EXTENDER_LENGTH; }
  bool IsUsingArrowBooster() const { return lengthNormal == MAX_ARROW_LENGTH; }
  bool IsExtenderDotsEnable() const;
  bool CheckPos(Vector3 pos, bool canStop);

  // Nothing in the game calls these yet.
  bool IsArrowDotsEnable() const;
  void SetArrowLength(int normal, int extenderDots);
  // The first dot that is hidden, shown again, or a new one.
  Ref<GameObject> GetDot(const List<Ref<GameObject>>& dots) const;
  static float GetBallDelta() { return 0.25f; }

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

  Ref<GameplayController> level() const;
  void UseLevelLengths();
  void InitializeArrowLength();
  void EnsureArrowLength();
  void AddDot(const Ref<GameObject>& mover, Vector3 place, List<Ref<GameObject>>& parts, List<Vector3>& places);
  void LayOutExtender(const ShotWay::Leg& leg);
  void ArrowPositionUpdated();
  void Pulse();
  void Flow();
  void HideDotThatFlowedTooFar();

  bool ArrowLengthInited = false;
  bool stopped = false;
  float timePassed = 0, timePassedSize = 0;
  Ref<GameObject> turnMeOnReset;
  float extenderInitialOffsetX = 0;
  int arrowLastIndex = 0;
};
