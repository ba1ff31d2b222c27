#pragma once

// What is collected in a level. Level tables hold the numbers.
enum class GameMode { Rescue, Fruits, Jams, FeedTheBaker, Frooty = 5, ResuablePet, ChariotMode };

// The kind of board that it is played on.
enum class LevelType { Normal, Circular, BigBird, FeedTheHamster, LeadTheBird };
