#include <gtest/gtest.h>

#include "game/foundation/fixed_sized_queue.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/reactive_dictionary.h"
#include "game/foundation/sorted_hash_set.h"

using namespace foundation;

TEST(Collections, SetsRememberTheOrder) {
  SortedHashSet<std::string> quests({"b", "a", "b"});
  quests.Add("c");
  quests.Add("a");
  EXPECT_EQ(Join(quests.Items(), ""), "bac");
  EXPECT_TRUE(quests.Remove("a") && !quests.Remove("a") && !quests.Contains("a") && quests.Contains("c"));
  quests.Add("a");
  EXPECT_EQ(Join(quests.Items(), ""), "bca");
}

TEST(Collections, QueuesForgetTheOldest) {
  FixedSizedQueue<int> queue(3), none(0);
  for (int item : {1, 2, 3, 4, 5}) queue.Enqueue(item), none.Enqueue(item);
  EXPECT_EQ(Join(queue.ToArray(), ""), "345");
  EXPECT_EQ(Join(none.ToArray(), ""), "");
  queue.FromArray({1, 2, 3, 4, 5});
  queue.Enqueue(6);
  EXPECT_EQ(Join(queue.ToArray(), ""), "456");
}

TEST(Collections, DictionariesTellOfChanges) {
  ReactiveDictionary<std::string, int> decors;
  std::string told;
  decors.OnItemInsert.Always([&](const std::string& id, int value) { told += "+" + id + std::to_string(value); });
  decors.OnItemRemoved.Always([&](const std::string& id) { told += (decors.Find(id) ? "?" : "-") + id; });
  decors.OnClear.Always([&] { told += "clear"; });
  decors.Set("sofa", 1);
  decors.Set("sofa", 1);
  decors.Set("sofa", 2);
  decors.Set("bed", 1);
  EXPECT_TRUE(decors.Remove("bed") && !decors.Remove("bed"));
  EXPECT_EQ(*decors.Find("sofa"), 2);
  decors.Clear();
  EXPECT_EQ(told, "+sofa1-sofa+sofa2+bed1-bedclear");
  EXPECT_TRUE(decors.Items().empty());
}
