/*
 * Bare answers for the board's turn: UpdateProcessList raises BubbleAdded at each call without
 * looking at a list, shots are neither moved nor settled, and each request for a bubble ends in
 * GetRandomColor, whatever checkpoint or rows it names.
 */
#include "board/Bubble.h"
#include "board/BubbleBoard.h"

void BubbleBoard::UpdateProcessList() { BubbleAdded->Raise(); }
void BubbleBoard::UpdateWinLose() {}
void BubbleBoard::DropEveryThing() {}
void BubbleBoard::UpdateFlyingBubble() {}
void BubbleBoard::AddFlyingBubble(Ref<Bubble>) {}
bool BubbleBoard::MeetAnyBubble(Vector3) { return false; }
// The position comes back unchanged, in keeping with MeetAnyBubble, which never reports a contact.
Vector3 BubbleBoard::GetBubbleMeetPosition(Vector3 pos, Vector3) { return pos; }
void BubbleBoard::ReplaceBubbles(int, int) {}
int BubbleBoard::GetFirstRandomBubble() { return GetRandomColor(); }
int BubbleBoard::GetNextCannonBubble() { return GetRandomColor(); }
int BubbleBoard::GetBubbleFromBottom(int) { return GetRandomColor(); }
int BubbleBoard::GetRandomBubble(int, int, std::optional<int>, std::optional<int>) { return GetRandomColor(); }
void BubbleBoard::SetExtraBubbles() {}
