#pragma once
#include <any>
#include <map>
#include <memory>
#include <string>

#include "engine/async/task.h"

// Steps that content puts in a row: show an offer, play a tutorial, give something. A kind is a struct below ActionDef
// with its parameters and its REFLECT.
namespace model {

enum class ActionResult {
  Completed,  // it has done what it is for
  Skipped     // it was not the moment, and nothing has happened
};

struct ActionContext {
  std::any Args;                                   // what the row was started with, such as the result of a picture
  std::map<std::string, std::any>* Bag = nullptr;  // what one action leaves there, later ones find
};

struct ActionDef {
  virtual ~ActionDef() = default;
  virtual std::string GetDescription() const = 0;  // for the log
  // Until it is over: a window until it has closed. Who runs a single action has no context.
  virtual engine::Task<ActionResult> Execute(ActionContext* context) = 0;
};
using Action = std::shared_ptr<ActionDef>;

}  // namespace model
