#pragma once

namespace foundation {

// Draws all numbers from min to max before one comes again. The caller keeps the state, which is 0 at first, so that
// the order goes on in the next run.
class PseudoRandomSequenceGenerator {
public:
  PseudoRandomSequenceGenerator(int min, int max);
  int Next(int& state) const;

private:
  int min, range;
  long long prime = 0, root = 0;
};

}  // namespace foundation
