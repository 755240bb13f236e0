/*
 * Pins down the order, limits and notifications of the small collections. Those that tell of
 * changes write them into a string, so one comparison checks what was told, how often and in which
 * order. Handlers also look into the collection while being told, to show whether the change has
 * already happened.
 */
#include <gtest/gtest.h>

#include "game/foundation/fixed_sized_queue.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/reactive_dictionary.h"
#include "game/foundation/reactive_hash_set.h"
#include "game/foundation/sorted_hash_set.h"

using namespace foundation;

TEST(Collections, SetsRememberTheOrder) {
  SortedHashSet<std::string> quests({"b", "a", "b"});
  quests.Add("c");
  // Adding what is there already leaves it in its place; only after Remove does "a" come back at
  // the end.
  quests.Add("a");
  EXPECT_EQ(Join(quests.Items(), ""), "bac");
  EXPECT_TRUE(quests.Remove("a") && !quests.Remove("a") && !quests.Contains("a") && quests.Contains("c"));
  quests.Add("a");
  EXPECT_EQ(Join(quests.Items(), ""), "bca");
}

TEST(Collections, QueuesForgetTheOldest) {
  // A queue of size 0 is allowed and simply keeps nothing.
  FixedSizedQueue<int> queue(3), none(0);
  for (int item : {1, 2, 3, 4, 5}) {
    queue.Enqueue(item);
    none.Enqueue(item);
  }
  EXPECT_EQ(Join(queue.ToArray(), ""), "345");
  EXPECT_EQ(Join(none.ToArray(), ""), "");
  // Five items into three places leave 3, 4, 5, just as if they had come one by one, and the 6
  // then pushes out the 3.
  queue.FromArray({1, 2, 3, 4, 5});
  queue.Enqueue(6);
  EXPECT_EQ(Join(queue.ToArray(), ""), "456");
}

TEST(Collections, DictionariesTellOfChanges) {
  ReactiveDictionary<std::string, int> decors;
  std::string told;
  decors.OnItemInsert.Always([&](const std::string& id, int value) { told += "+" + id + std::to_string(value); });
  // A "?" would mean that the item could still be found, so this checks that removal is told after
  // it is done.
  decors.OnItemRemoved.Always([&](const std::string& id) { told += (decors.Find(id) ? "?" : "-") + id; });
  decors.OnClear.Always([&] { told += "clear"; });
  decors.Set("sofa", 1);
  // The same value again tells nothing, while a new value is told as a removal followed by an
  // insertion.
  decors.Set("sofa", 1);
  decors.Set("sofa", 2);
  decors.Set("bed", 1);
  EXPECT_TRUE(decors.Remove("bed") && !decors.Remove("bed"));
  EXPECT_EQ(*decors.Find("sofa"), 2);
  decors.Clear();
  EXPECT_EQ(told, "+sofa1-sofa+sofa2+bed1-bedclear");
  EXPECT_TRUE(decors.Items().empty());
}

TEST(Collections, LateChangesWaitUntilTheyAreApplied) {
  ReactiveDictionary<std::string, int> decors;
  decors.Set("sofa", 1);
  std::string told;
  decors.OnItemInsert.Always([&](const std::string& id, int) {
    told += "+" + id;
    if (id == "bed") decors.AddLate("lamp", 1);  // comes with the next ones
  });
  decors.OnItemRemoved.Always([&](const std::string& id) { told += "-" + id; });
  // Late changes do not touch the items until Apply, so they may be asked for inside a loop over
  // them. Asking twice for the same removal tells of it once.
  for (auto& [id, value] : decors.Items()) {
    decors.RemoveLate(id);
    decors.RemoveLate(id);
    decors.AddLate("bed", value);
  }
  EXPECT_TRUE(decors.Find("sofa") && !decors.Find("bed"));
  decors.Apply();
  // Insertions come before removals, whatever the order they were asked in. The lamp, added by a
  // handler during Apply, waits for the next one.
  EXPECT_EQ(told, "+bed-sofa");
  decors.Apply();
  EXPECT_EQ(told, "+bed-sofa+lamp");
}

TEST(Collections, SetsTellOfChanges) {
  ReactiveHashSet<std::string> guests;
  std::string told;
  guests.OnItemInsert.Always([&](const std::string& name) { told += "+" + name; });
  guests.OnItemRemove.Always([&](const std::string& name) { told += (guests.Contains(name) ? "?" : "-") + name; });
  guests.OnClear.Always([&] { told += "clear"; });
  // Set tells of a clear even when the set was empty, and then of each different name once.
  guests.Set({"Ina", "Mira", "Ina"});
  EXPECT_TRUE(guests.Remove("Ina") && !guests.Remove("Ina"));
  EXPECT_EQ(told, "clear+Ina+Mira-Ina");
  EXPECT_EQ(guests.Count(), 1);
}
