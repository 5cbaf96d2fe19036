#pragma once

#include <cstdarg>

/// The variable arguments of the function in which it is declared, until that function returns.
#define JAVA_ARGUMENTS(name, lastParameter)                                                                            \
    JavaArguments name;                                                                                                \
    va_start(name.list, lastParameter)

struct JavaArguments {
    ~JavaArguments() { va_end(list); }

    va_list list;
};
