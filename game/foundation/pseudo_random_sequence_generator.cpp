#include "game/foundation/pseudo_random_sequence_generator.h"

// The powers of a primitive root of a prime run through all numbers below that prime.
namespace foundation {
namespace {

using Number = long long;

bool IsPrime(Number n) {
  if (n == 2) return true;
  if (n % 2 == 0) return false;
  for (Number d = 3; d * d <= n; d += 2)
    if (n % d == 0) return false;
  return true;  // also 1 and odd numbers below it: saved states rely on the roots that follow
}
Number PrimeAfter(Number n) {
  while (!IsPrime(++n)) {}
  return n;
}
Number PrimeBefore(Number n) {
  while (!IsPrime(--n)) {}
  return n;
}

Number Power(Number base, Number exponent, Number prime) {
  Number power = 1;
  for (; exponent > 0; exponent /= 2, base = base * base % prime)
    if (exponent % 2) power = power * base % prime;
  return power;
}

bool IsPrimitiveRoot(Number root, Number prime) {
  Number rest = prime - 1;
  for (Number factor = 2; rest > 1; ++factor) {
    if (factor * factor > rest) factor = rest;
    if (rest % factor) continue;
    if (Power(root, (prime - 1) / factor, prime) == 1) return false;
    while (rest % factor == 0) rest /= factor;
  }
  return true;
}

}  // namespace

PseudoRandomSequenceGenerator::PseudoRandomSequenceGenerator(int min, int max) : min(min), range(max - min + 1) {
  if (range < 2) return;
  prime = PrimeAfter(range);
  Number smallest = 2;
  while (!IsPrimitiveRoot(smallest, prime)) ++smallest;
  Number half = prime / 2, before = PrimeBefore(half), after = PrimeAfter(half);
  root = Power(smallest, after - half < half - before ? after : before, prime);
  if (!IsPrimitiveRoot(root, prime)) root = smallest;  // for 2, 5 and 6 numbers
}

int PseudoRandomSequenceGenerator::Next(int& state) const {
  if (range < 2) return min;
  Number next = state >= 1 && state <= range ? state : root;
  do next = next * root % prime;
  while (next > range);
  state = static_cast<int>(next);
  return min + state - 1;
}

}  // namespace foundation
