#include "app/pools/UT_AutoDelloc.h"
#include "app/pools/UT_MemoryPool.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "engine/lua/Lua.h"
#include "launcher/BundleFixture.h"

namespace {

using engine::Object;
using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;
using enum UT_PrefabPoolManager::PrefabType;

struct PoolsTest : BundleFixture {
  PoolsTest() {
    Package("pt_model.bd", {"House", "House_Low", "Tent", "Other"});
    Package("pt_audio.bd", {}, "la la");
    bundles.LoadAssetBundle(PT_MODEL);
    bundles.LoadAssetBundle(PT_AUDIO);
    EXPECT_TRUE(AwaitOpen("pt_model.bd") && AwaitOpen("pt_audio.bd"));
    pools.m_kModelPrefabPoolConfigList = {
        {"House", "Models/House", 2}, {"House", "", 9}, {"House_Low", "", 1}, {"Tent"}};
    pools.m_kAudioPrefabPoolConfigList = {{"note"}};
    pools.m_kPrefabPoolNode = &SceneObject::New("parked").GetTransform();
    pools.Init();
    queue.Init();
  }
  Ref<SceneObject> Take(const char* name) { return pools.Alloc<SceneObject>(PT_MODEL, name); }
  void Give(Object* object) { pools.Dealloc(PT_MODEL, object); }

  UT_PrefabPoolManager& pools = SceneObject::New("UT_PrefabPoolManager").Add<UT_PrefabPoolManager>();
  UT_PrefabLoadingQueueManager& queue = *UT_PrefabLoadingQueueManager::Instance();
};

TEST_F(PoolsTest, KeepsAFewReturnedCopiesForTheNextToCome) {
  const Ref<SceneObject> first = Take("House"), second = Take("House"), third = Take("House");
  EXPECT_EQ(first->Name(), "House|");
  EXPECT_TRUE(first->ActiveInHierarchy());
  first->GetTransform().SetLocalPosition({1, 2, 3});
  first->SetName("House|of Ann");
  Give(first);
  Give(second);
  Give(third);
  EXPECT_FALSE(third) << "two are enough";
  EXPECT_EQ(first->Name(), "House|");
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_EQ(first->GetTransform().Parent(), pools.m_kPrefabPoolNode);

  SceneObject& street = SceneObject::New("Street");
  EXPECT_EQ(pools.Alloc(PT_MODEL, "House", &street.GetTransform(), false, false), first);
  EXPECT_EQ(first->GetTransform().Parent(), &street.GetTransform());
  EXPECT_EQ(first->GetTransform().LocalPosition(), engine::Vector3());
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_EQ(Take("House"), second);
  const Ref<SceneObject> asleep = pools.Alloc<SceneObject>(PT_MODEL, "House", &street.GetTransform(), false);
  EXPECT_FALSE(asleep->GetTransform().Parent()) << "a new one stays where it was made";
}

TEST_F(PoolsTest, NeverHandsOutOneObjectTwice) {
  const Ref<SceneObject> house = Take("House");
  Give(house);
  Give(house);
  EXPECT_EQ(Take("House"), house);
  const Ref<SceneObject> another = Take("House");
  EXPECT_NE(another, house);

  const Ref<Object> original = pools.Alloc(PT_MODEL, "House", nullptr, true, true);
  Give(original);
  EXPECT_EQ(original->Label(), "House");
  EXPECT_NE(Take("House"), original);
  EXPECT_THAT(errors, IsEmpty());

  Give(house);
  DestroyNow(house);
  EXPECT_TRUE(Take("House")) << "though the parked one is gone";
  EXPECT_THAT(errors, ElementsAre("NULL Instance"));
}

TEST_F(PoolsTest, TellsWhatItCannotDo) {
  EXPECT_FALSE(Take("Other")) << "the scene has no such pool";
  EXPECT_FALSE(Take(""));
  EXPECT_THAT(errors, IsEmpty());
  EXPECT_TRUE(pools.AddPrefabPool(PT_MODEL, "None", true, &UT_PrefabPoolManager::_loadResource));
  EXPECT_FALSE(Take("None"));
  EXPECT_FALSE(pools.Alloc(static_cast<PrefabType>(77), "House"));
  EXPECT_FALSE(pools.FindPoolConfig(PT_AI));
  EXPECT_EQ(pools.GetPrefabResPath(PT_MODEL, "House"), "Models/House");
  EXPECT_EQ(pools.GetPrefabResPath(PT_MODEL, "Shed"), std::nullopt);
  const Ref<SceneObject> stranger = &SceneObject::New("Shed|2");
  Give(stranger);
  Give(nullptr);
  EXPECT_TRUE(stranger && stranger->ActiveSelf());
  EXPECT_THAT(errors, ElementsAre("Can't Alloc : None", "Can't Find Pool Map : 77",
                                  "Can't Find Pool Config List : PT_AI", "Can't Find Pool  : Shed",
                                  "Can't Find Pool  : Shed"));
}

TEST_F(PoolsTest, SharesSoundsAndTextures) {
  const Ref<Object> sound = pools.Alloc(PT_AUDIO, "note");
  EXPECT_EQ(pools.Alloc(PT_AUDIO, "note"), sound);
  EXPECT_EQ(sound->Label(), "note|");
  pools.Dealloc(PT_AUDIO, sound);
  pools.ReleaseMemory(PT_AUDIO, false, true);
  EXPECT_TRUE(sound);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(PoolsTest, TakesWhatAHotUpdateBrought) {
  HotUpdate("pt_model.bd", {"House", "Castle"});
  bundles.LoadAssetBundle(PT_MODEL);
  EXPECT_TRUE(Take("Castle")) << "without an entry in the scene";
  const Ref<Object> original = pools.Alloc(PT_MODEL, "House", nullptr, true, true);
  EXPECT_EQ(original, engine::Bundle::Find("pt_model_1.2.3.bd")->Load("House"));
  EXPECT_TRUE(Take("Tent")) << "which only the package has";
}

TEST_F(PoolsTest, TakesSimplerModelsForWeakDevices) {
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  const Ref<SceneObject> house = Take("House");
  EXPECT_EQ(house->Name(), "House_Low|");
  Give(house);
  EXPECT_EQ(Take("House"), house);
  EXPECT_EQ(Take("Tent")->Name(), "Tent|");
}

TEST_F(PoolsTest, ReleasesMemory) {
  const Ref<SceneObject> used = Take("House"), parked = Take("House"), lost = Take("House");
  const auto pool = pools.FindPool(PT_MODEL, "House");
  Give(parked);
  DestroyNow(lost);
  pools.ReleaseMemory(PT_MODEL, true, false);
  EXPECT_FALSE(parked);
  EXPECT_TRUE(used && pool->m_kPrefabObject);
  EXPECT_EQ(pool->m_kActiveInstanceList.size(), 1u);

  Give(used);
  pools.ReleaseObject(PT_MODEL, "House");
  Frame();
  EXPECT_FALSE(used);
  const Ref<SceneObject> last = Take("House");
  pools.ReleaseMemory(PT_MODEL, true, true);
  EXPECT_FALSE(last || pool->m_kPrefabObject);
  EXPECT_TRUE(Take("House")) << "loaded again";
  EXPECT_THAT(errors, IsEmpty());
}

// ---------------------------------------------------------------- in later frames

struct PoolQueueTest : PoolsTest {
  int Order(const char* name, PrefabType type = PT_MODEL) {
    return pools.CreateAsyncLoadingTask(type, name, [this](Object* object) { arrived.push_back(object); });
  }
  void Step() {
    Frame();
    queue.OnUpdate();
  }
  bool Finish() {
    return WaitUntil([&] {
      Step();
      return queue.QueueCount() == 0;
    });
  }
  std::vector<Ref<Object>> arrived;
};

TEST_F(PoolQueueTest, DeliversCopiesInTurn) {
  const int first = Order("House");
  EXPECT_EQ(first, 1);
  EXPECT_EQ(Order("House"), 2);
  EXPECT_THAT(arrived, IsEmpty());
  ASSERT_TRUE(Finish());
  ASSERT_EQ(arrived.size(), 2u);
  EXPECT_NE(arrived[0], arrived[1]);
  EXPECT_EQ(arrived[0]->Label(), "House|");

  arrived.clear();
  for (int i = 0; i < 12; ++i) Order("House");
  Step();
  EXPECT_EQ(arrived.size(), 10u) << "no more in one frame";
  ASSERT_TRUE(Finish());
  EXPECT_EQ(arrived.size(), 12u);

  Order("Shed");
  Order("House", PT_UI);
  ASSERT_TRUE(Finish());
  EXPECT_EQ(arrived.size(), 12u);
  EXPECT_THAT(errors,
              ElementsAre("Can't Find Prefab Pool:PT_MODEL|Shed", "Can't Find Prefab Pool:PT_UI|House"));
}

TEST_F(PoolQueueTest, CancelsOneTaskOfTwo) {
  const int waiting = Order("House");
  pools.ReleaseAsyncLoadingTask(waiting);
  EXPECT_EQ(queue.QueueCount(), 0);

  Order("House");
  const int cancelled = Order("House");
  Step();
  pools.ReleaseAsyncLoadingTask(cancelled);
  pools.ReleaseAsyncLoadingTask(99);
  ASSERT_TRUE(Finish());
  EXPECT_EQ(arrived.size(), 1u);
  EXPECT_TRUE(pools.FindPool(PT_MODEL, "House")->m_kPrefabObject) << "loaded by the other one";
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(PoolQueueTest, FindsAHeroThatOnlyAHotUpdateHas) {
  HotUpdate("hr_tank01.bd", {"HR_Tank01"});
  bundles.LoadHeroAssetBundle("hr_tank01.bd", false);
  pools.AddPrefabPool(PT_ART_CHARACTER_SPLICE, "HR_Tank01", true, &UT_PrefabPoolManager::_loadResource);
  Order("HR_Tank01", PT_ART_CHARACTER_SPLICE);
  ASSERT_TRUE(Finish());
  EXPECT_EQ(arrived.size(), 1u);
}

TEST_F(PoolQueueTest, SurvivesAFailingCallback) {
  int calls = 0;
  pools.CreateAsyncLoadingTask(
      PT_MODEL, "House",
      [&](Object*) {
        ++calls;
        throw std::runtime_error("no");
      },
      [&](Object*) { ++calls; });
  ASSERT_TRUE(Finish());
  EXPECT_EQ(calls, 2);
}

// ---------------------------------------------------------------- and the rest

TEST_F(PoolsTest, ServesScripts) {
  engine::Lua lua;
  lua.Add("UT_PrefabPoolManager");
  lua.Add("UT_PrefabPoolManager.PrefabType");
  lua.RunText(R"(
    local pools = UT_PrefabPoolManager.Instance
    local type = UT_PrefabPoolManager.PrefabType.PT_MODEL
    local house = pools:Alloc(type, "House", nil, true, false)
    assert(house.Name == "House|")
    assert(#pools:FindPool(type, "House").m_kActiveInstanceList == 1)
    assert(pools:FindPoolMap(type)["House"].m_iMaxDeactiveInstanceCount == 2)
    assert(pools:FindPoolConfig(type)[1].m_kResPathName == "Models/House")
    pools:Dealloc(type, house)
    assert(#pools:FindPool(type, "House").m_kDeactiveInstanceList == 1)
    local id = pools:CreateAsyncLoadingTask(type, "House", nil, function(object) arrived = object end)
    assert(id == 1))",
              "test");
  queue.OnUpdate();
  EXPECT_EQ(lua.Globals().Get("arrived").ObjectOrNone()->Label(), "House|");
}

TEST_F(PoolsTest, DestroysEffectsAfterTheirTime) {
  UT_AutoDelloc& effect = SceneObject::New("effect").Add<UT_AutoDelloc>();
  const Ref<UT_AutoDelloc> alive = &effect;
  effect.m_fLifeTime = 0.25f;
  effect.Owner()->Send("OnAlloc");
  Frame();
  Frame();
  EXPECT_TRUE(alive);
  Frame();
  EXPECT_FALSE(alive);
}

TEST(MemoryPool, GivesBackTheOldestRecord) {
  using Record = std::shared_ptr<int>;
  UT_MemoryPool<Record> pool;
  EXPECT_FALSE(pool.Alloc());
  int made = 0;
  pool.Init([&] { return std::make_shared<int>(++made); }, 1, 0);
  std::vector<Record> records;
  for (int i = 0; i < 9; ++i) records.push_back(pool.Alloc());
  pool.Dealloc(records[0]);
  EXPECT_EQ(pool.Alloc(), records[0]);
  for (const Record& record : records) pool.Dealloc(record);  // the ring grows while it begins in its middle
  EXPECT_EQ(pool.Count(), 9);
  EXPECT_EQ(*pool.GetElement(8), 9);
  for (const Record& record : records) EXPECT_EQ(pool.Alloc(), record);
  EXPECT_EQ(made, 9);
  EXPECT_THROW(QuorQueue<int>(-1), std::invalid_argument);
  EXPECT_THROW(QuorQueue<int>(4, 0.5f), std::invalid_argument);
}

}  // namespace
