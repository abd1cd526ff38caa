#pragma once

#include <stdexcept>
#include <string>

namespace tarnhold {

// Every error of this system that a caller may catch. A guard around each callback, job and frame
// step logs what nobody caught and goes on.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A link, row or reference that is none was used.
struct NoObject : Error {
    NoObject() : Error("object reference is none") {}
    using Error::Error;
};

// A key that is already there was added, or one that isn't was asked for.
struct KeyError : Error {
    using Error::Error;
};

// A value was read as another kind than it has.
struct InvalidCast : Error {
    using Error::Error;
};

// An argument outside of what an operation takes.
struct ArgumentError : Error {
    using Error::Error;
};

// Data that doesn't follow its format.
struct FormatError : Error {
    FormatError() : Error("format error") {}
    using Error::Error;
};

// A type that a codec cannot handle or doesn't know.
struct NotSupported : Error {
    using Error::Error;
};

// A field of a record couldn't be read; thrown with its cause nested.
struct FieldError : Error {
    using Error::Error;
};

}  // namespace tarnhold
