#pragma once
#include <span>
#include <string>

/// Each command gets the words behind its name and answers with the program's exit code. An error that it throws is
/// printed.
namespace Grove {

using Words = std::span<const std::string>;

int Events(Words words);
int Home(Words words);
int Library(Words words);
int Month(Words words);
int Offers(Words words);
int Pass(Words words);
int Save(Words words);
int Walk(Words words);

} // namespace Grove
