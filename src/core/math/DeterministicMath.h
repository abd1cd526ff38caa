#pragma once

// Trigonometric functions with the same bits from every compiler and on every device, which the
// standard library's don't promise. Right to the last bit or the one before.
namespace tarnhold::deterministic {

double sin(double radians);
double cos(double radians);
double acos(double cosine);  // NaN outside of -1 to 1
double atan2(double y, double x);

}  // namespace tarnhold::deterministic
