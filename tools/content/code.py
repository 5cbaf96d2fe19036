"""Finds in C++ sources the strings they hold and the table texts they fill."""
import re
from collections import defaultdict
from dataclasses import dataclass

TOKEN = re.compile(r'''//[^\n]*|/\*.*?\*/|\#include[^\n]*|R"(\w*)\(.*?\)\1"|"(?:\\.|[^"\\\n])*"|\d[\w.']*|'(?:\\.|[^'\\])+'|[\w:]+|->|\S''', re.S)
PLACEHOLDER = re.compile(r"%(?:%|[-+0']*\d*(?:\.\d+)?[idf]|[s@])")
TEXT_TYPES = {"std::string", "std::string_view", "char"}
NUMBER_TYPES = {"int", "unsigned", "long", "float", "double", "std::size_t", "size_t"}


@dataclass
class Literal:
    text: str
    place: str
    joined_before: bool
    joined_after: bool
    localized: bool


@dataclass
class Filling:
    """gxFormatText(GxLocalize("key"), ...). An argument's kind is "text", "number", or None when it cannot be told."""
    key: str
    place: str
    kinds: list


class Source:
    def __init__(self, name, text):
        self.name, self.text = name, text
        matches = [match for match in TOKEN.finditer(text) if not match[0].startswith(("//", "/*", "#include"))]
        self.tokens, self.offsets = [match[0] for match in matches] + [""], [match.start() for match in matches]

    def place(self, index):
        line = self.text.count("\n", 0, self.offsets[index]) + 1
        return f"{self.name}:{line}"

    def literals(self):
        tokens = self.tokens
        for index, token in enumerate(tokens):
            if token.startswith('"'):
                yield Literal(token[1:-1], self.place(index), tokens[index - 1] == "+", tokens[index + 1] == "+",
                              tokens[index - 2:index] == ["GxLocalize", "("])

    def declarations(self):
        """Yields name, kind, and whether it is a function, for whatever is declared as a text or a number."""
        tokens = [token for token in self.tokens if token not in ("&", "*", "const")]
        for type_name, name, following in zip(tokens, tokens[1:], tokens[2:]):
            if type_name in TEXT_TYPES | NUMBER_TYPES and name.isidentifier():
                yield name, "text" if type_name in TEXT_TYPES else "number", following == "("

    def arguments(self, opening):
        """The token lists between the parenthesis at `opening` and its partner."""
        arguments, depth = [[]], 0
        for token in self.tokens[opening + 1:]:
            depth += (token in ("(", "[", "{")) - (token in (")", "]", "}"))
            if depth < 0:
                break
            if token == "," and depth == 0:
                arguments.append([])
            else:
                arguments[-1].append(token)
        return arguments

    def fillings(self, functions):
        variables = kinds_by_name(declaration for declaration in self.declarations() if not declaration[2])
        for index, token in enumerate(self.tokens):
            if token == "gxFormatText" and self.tokens[index + 1:index + 4] == ["(", "GxLocalize", "("]:
                text, *values = self.arguments(index + 1)
                kinds = [kind_of(value, variables, functions) for value in values]
                yield from (Filling(key[1:-1], self.place(index), kinds) for key in text if key.startswith('"'))


def kinds_by_name(declarations):
    """Leaves out the names that are declared both ways."""
    kinds = defaultdict(set)
    for name, kind, _ in declarations:
        kinds[name].add(kind)
    return {name: found.pop() for name, found in kinds.items() if len(found) == 1}


def function_kinds(sources):
    return kinds_by_name(declaration for source in sources for declaration in source.declarations() if declaration[2])


def kind_of(tokens, variables, functions):
    if len(tokens) == 1:
        return "text" if tokens[0].startswith('"') else "number" if tokens[0][0].isdigit() else variables.get(tokens[0])
    if tokens[0] == "static_cast" and tokens[2] in NUMBER_TYPES:
        return "number"
    # Of a chain of calls the last one tells.
    depth = 0
    for index in range(len(tokens) - 1, 0, -1):
        depth += (tokens[index] == ")") - (tokens[index] == "(")
        if depth == 0:
            return functions.get(tokens[index - 1].rpartition(":")[2]) if tokens[index] == "(" else None
    return None
