/*
 * Times turning one large record into text and back. Record inherits 20 Parts of five members
 * each, which makes the hundred, and Describe registers them all under names that end in the
 * part's number.
 */
#include <benchmark/benchmark.h>

#include "engine/culture/DateTime.h"
#include "engine/records/Records.h"

// Every manager's record is written at each pause and read at each start: a hundred members take less than 0.1 ms.
namespace {

template <int n>
struct Part {
  int number = n * 1000;
  float share = 0.1f * n;
  bool open = n % 2 == 0;
  std::string text = "a text of some length";
  DateTime date{2024, 3, 7, n, 30, 5, DateKind::Utc};
};

// The numbers must differ, since a class can't have the same direct base twice.
template <int... n>
struct Record : Part<n>... {
  static void Describe(Members<Record>& members) { (List(members, std::to_string(n), &Part<n>::number), ...); }

  // The last parameter serves only to deduce Owner: &Part<7>::number makes it Part<7>, whose
  // members are then listed with the ending 7, as in TheNumberOf7.
  template <class Owner>
  static void List(Members<Record>& members, const std::string& end, int Owner::*) {
    members("TheNumberOf" + end, &Owner::number);
    members("TheShareOf" + end, &Owner::share);
    members("IsOpen" + end, &Owner::open);
    members("TheTextOf" + end, &Owner::text);
    members("TheDateOf" + end, &Owner::date);
  }
};

using Player = Record<0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19>;

void WriteRecord(benchmark::State& state) {
  const Player player;
  for (auto _ : state) benchmark::DoNotOptimize(Records::ToText(player));
}
BENCHMARK(WriteRecord)->Unit(benchmark::kMicrosecond);

void ReadRecord(benchmark::State& state) {
  const std::string text = Records::ToText(Player());
  for (auto _ : state) benchmark::DoNotOptimize(Records::FromText<Player>(text));
}
BENCHMARK(ReadRecord)->Unit(benchmark::kMicrosecond);

}  // namespace
