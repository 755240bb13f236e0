#pragma once
#include <functional>
#include <typeindex>
#include <unordered_map>

#include "engine/core/console.h"
#include "engine/core/reflect.h"

namespace play {

// Hands a command to the one who carries it out, whoever that is in this level:
//
//   executor.SetHandler([this](const FinishGameCommand&) { … });     in place of the one before
//   executor.Execute(FinishGameCommand());
class CommandExecutor {
public:
  template <class Function>
  void SetHandler(Function handler) {
    Set(&Function::operator(), std::move(handler));
  }
  template <class Command>
  void Execute(const Command& command) const {
    auto found = handlers.find(typeid(Command));
    if (found != handlers.end()) found->second(&command);
    else engine::Console::Error("There is no registered handlers for command " + engine::ShortName(typeid(Command)));
  }

private:
  template <class Function, class Command>
  void Set(void (Function::*)(const Command&) const, Function handler) {
    handlers[typeid(Command)] = [handler = std::move(handler)](const void* command) {
      handler(*static_cast<const Command*>(command));
    };
  }
  std::unordered_map<std::type_index, std::function<void(const void* command)>> handlers;
};

}  // namespace play
