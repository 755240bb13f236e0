#pragma once
#include <functional>
#include <map>
#include <string>

// For roads on which the player pays: what he has that lasts, and worlds in which he does what is undone afterwards.

using Possessions = std::map<std::string, double>;  // how much of each, by the place where it is saved

Possessions Now();
Possessions Stored();                                                   // what a kill would leave
Possessions Gained(const Possessions& before, const Possessions& now);  // only that

void EndEvents();  // all that run

// In a copy of the program, which ends with it: here it has never happened, at the store neither. Answers what it says.
std::string Elsewhere(const std::function<std::string()>& play);
