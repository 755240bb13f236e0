#pragma once
#include "game/foundation/time_provider.h"
#include "game/live_events/event_def.h"

// Whose turn it is: a tree whose leaves are events, and whose branches say how those below share the time. What runs is
// known by the leaves alone.
namespace live_events {

class INode {
public:
  using Nodes = std::vector<std::shared_ptr<INode>>;

  virtual ~INode() = default;
  virtual const std::string& Id() const = 0;
  virtual bool CanBeStarted() const = 0;
  virtual void Start() = 0;                 // throws when it runs already, and when it can't be started
  virtual void Tick(bool canStartNew) = 0;  // throws when it does not run
  virtual bool IsRunning() const = 0;
  virtual const Nodes& GetChildren() const;
};

// When it can be started, and when it runs. What fails is logged: one node stops none of the others.
bool TryStart(INode& node);
void TryTick(INode& node, bool canStartNew);
void EachNode(INode& top, const std::function<void(INode&)>& call);  // itself first, then all below in their order

// ---- what content says ----

struct NodeDef {
  virtual ~NodeDef() = default;
  // Null, and an error in the log, for an event that nobody knows.
  virtual std::shared_ptr<INode> Create(const std::shared_ptr<NodeDef>& self, const EventsDef& events,
                                        TimeProvider& time) const = 0;
};

struct CompositeNodeDef : NodeDef {
  std::string Id;
  model::Restrictions Restriction;  // to begin
  std::vector<std::shared_ptr<NodeDef>> Children;
};

// ---- one event ----

// Waits for its turn, then for its pending restriction, then runs until its time is over or it was completed.
class EventNode : public INode {
public:
  using Data = std::shared_ptr<IEventData>;
  engine::Event<Data> EventStarted;
  engine::Event<Data, bool> EventFinished;  // whether it was completed

  EventNode(EventRecord record, TimeProvider& time) : r(std::move(record)), timeProvider(time) {}
  const std::string& Id() const override { return r->Id; }
  bool CanBeStarted() const override;
  void Start() override;
  void Tick(bool canStartNew) override;
  bool IsRunning() const override { return EventData || IsPending(); }

  const Data& GetData() const { return EventData; }
  bool IsPending() const { return isPending; }
  void Complete();  // it ends with the next tick
  void Restore(Data data, bool isPending);

private:
  bool CanBeScheduled(std::optional<ScheduleResult>& result) const;
  void StartEvent(const std::optional<ScheduleResult>& schedule);
  void UpdatePending();
  bool IsExpired() const;
  void FinishNode();

  EventRecord r;
  TimeProvider& timeProvider;
  Data EventData;
  bool isPending = false, isCompleted = false;
};

// ---- several ----

class CompositeNode : public INode {
public:
  CompositeNode(std::shared_ptr<const CompositeNodeDef> def, Nodes children)
      : def(std::move(def)), children(std::move(children)) {}
  const std::string& Id() const override { return def->Id; }
  bool CanBeStarted() const override;
  bool IsRunning() const override { return Current() != nullptr; }
  const Nodes& GetChildren() const override { return children; }

protected:
  static INode* FindFirst(std::span<const std::shared_ptr<INode>> among);  // that can be started
  INode* Current() const;                                                  // the first that runs

  const std::shared_ptr<const CompositeNodeDef> def;
  const Nodes children;
};

// All that can, side by side.
class ParallelNode : public CompositeNode {
public:
  using CompositeNode::CompositeNode;
  void Start() override;
  void Tick(bool canStartNew) override;
  bool TryStartChildNode(std::string_view childNodeId);
};

// One at a time: always the first that can.
class SelectorNode : public CompositeNode {
public:
  using CompositeNode::CompositeNode;
  void Start() override;
  void Tick(bool canStartNew) override;
  virtual INode* FindNode() const { return FindFirst(children); }  // whose turn is next

protected:
  virtual INode* FindNext(const INode& finished) { return nullptr; }  // what follows in the same turn
};

// One after the other.
class SequenceNode : public SelectorNode {
public:
  using SelectorNode::SelectorNode;

protected:
  INode* FindNext(const INode& finished) override;
};

struct SequentalSelectorNodeSave {
  std::string DefId, LastId;
};

// Each time the next one, also after a restart.
class SequentalSelectorNode : public SelectorNode {
public:
  using SelectorNode::SelectorNode;
  SequentalSelectorNodeSave Save() const { return {Id(), lastId}; }
  void Restore(const SequentalSelectorNodeSave& save) { lastId = save.LastId; }

  void Start() override;
  void Tick(bool canStartNew) override;
  INode* FindNode() const override;

private:
  std::string lastId;
};

}  // namespace live_events
