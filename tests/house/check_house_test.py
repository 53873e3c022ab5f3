#!/usr/bin/env python3
"""Small trees with and without breaches of the house rules."""
import subprocess
import tempfile
import unittest
from pathlib import Path

CHECK = Path(__file__).resolve().parent.parent.parent / 'tools/check-house'


def breaches(files):
    """What the check says about a tree with these files."""
    with tempfile.TemporaryDirectory() as folder:
        subprocess.run(['git', 'init', '-q', folder], check=True)
        for name, text in files.items():
            path = Path(folder, name)
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text)
        run = subprocess.run([CHECK, folder], capture_output=True, text=True)
        assert run.returncode == bool(run.stdout), run.stderr
        return run.stdout.splitlines()


class CheckHouse(unittest.TestCase):
    def refused(self, files, *wanted):
        said = breaches(files)
        self.assertEqual([line.split(': ')[0] for line in said], list(wanted), said)

    def test_numbered_parts(self):
        number = '2.115'
        self.refused({'docs/a.md': f'one\nsee Part {number}', 'src/a.cpp': f'// Parts {number} and others',
                      'tools/fine': 'Part 2 of 3; Part one; part 2.5'}, 'docs/a.md:2', 'src/a.cpp:1')

    def test_includes(self):
        self.refused({
            'src/base/A.h': '#include <vector>\n#include "base/B.h"\n#include <SDL2/SDL.h>\n',
            'src/base/B.h': '#include "A.h"\n#include "../base/A.h"\n  #  include <zlib.h>',
            'src/platform/C.cpp': '#include <SDL2/SDL.h>\n#include "base/A.h"',
            'src/game/D.cpp': '#include <curl/curl.h>',
            'tests/base/E.h': '#include <gtest/gtest.h>',
        }, 'src/base/A.h:3', 'src/base/B.h:1', 'src/base/B.h:2', 'src/base/B.h:3', 'src/game/D.cpp:1')

    def test_rooms(self):
        self.refused({
            'src/game/Lists.cpp': '#include "game/app/A.h"',
            'src/game/app/A.h': '#include "game/player/B.h"\n#include "game/app/C.h"',
            'src/game/app/C.h': '#include "game/Lists.h"',
            'src/game/Lists.h': '',
            'src/game/player/B.h': '#include "base/D.h"\n#include "game/offers/E.h"',
            'src/game/offers/E.h': '#include "game/events/F.h"\n#include "game/player/B.h"',
            'src/game/events/F.h': '',
            'src/game/cellar/G.h': '',
            'src/base/D.h': '',
        }, 'src/game/cellar/G.h:1', 'src/game/offers/E.h:1', 'src/game/player/B.h:2')

    def test_examples(self):
        def block(text): return f'<!-- content/a.json -->\n```json\n{text}```\n'
        self.refused({'content/a.json': '{\n}\n', 'docs/fine.md': block('{\n}\n'), 'docs/old.md': 'See:\n' + block('{}\n')}, 'docs/old.md:2')

    def test_routines_in_lambdas(self):
        self.refused({'src/base/A.cpp': '''auto a = [this](F<void(int)> f) mutable -> Platform::Routine { if (x) { co_await f; } };
auto b = [&] -> Routine {
    co_return; };
auto fine = [](Panel& panel) -> Routine { co_await Wait{1}; };
auto kept = [&] -> Routine { return Walk(mila); };
auto c = [&] -> int { return list[0]; }; // [x] -> Routine { co_return; }
'''}, 'src/base/A.cpp:1', 'src/base/A.cpp:2')

    def test_texts_that_nobody_wrote(self):
        self.refused({
            'src/game/player/library/LocaleTexts.cpp': '"windows.lives: title "\n    "text",\n"shared: sale",',
            'src/game/ui/A.cpp': """LocaleLibrary::Text("windows.lives.text"); LocaleLibrary::Text(place); WindowText("lives.title");
LocaleLibrary::Text(full() ? "shared.sale" : "windows.lives.titel");
WindowText("lives");
LocaleLibrary::Text("windows." + name);
""",
        }, 'src/game/ui/A.cpp:2', 'src/game/ui/A.cpp:3')

    def test_texts_of_windows(self):
        self.refused({
            'src/game/player/library/LocaleTexts.cpp': '"windows.lives: title",',
            'src/game/events/A.cpp': 'Locale("lives.title" + n);\nLocaleLibrary::Text("windows.lives.title");',
            'src/game/passes/B.cpp': 'Locale("lives.titel");',
            'src/game/ui/C.cpp': 'LocaleLibrary::Text("windows.lives.title");',
        }, 'src/game/passes/B.cpp:1', 'src/game/events/A.cpp:2')

    def test_types_defined_twice(self):
        for first, second in [
            ('namespace A::B { class X {}; }', 'namespace A { namespace B { struct X final : Y<int> {}; } }'),
            ('struct X {};', 'enum class X : int { One };'),
            ('namespace A { template<class T> requires Good<T> class X {}; }', 'namespace A {\nunion alignas(8) X {};\n}'),
            ('extern "C" { struct [[nodiscard]] X {}; }', 'const char* text = R"(})"; struct X {};'),
            ("int n = 1'000; char c = '{'; struct X {};", '#define OPEN {\\\n {\nstruct X {};'),
        ]:
            with self.subTest(first):
                self.assertEqual(len(breaches({'src/base/A.h': first, 'src/base/B.cpp': second})), 2)

    def test_types_of_programs_that_never_meet(self):
        twice = 'struct Fixture {};'
        self.refused({'tests/base/A.cpp': twice, 'tests/engine/A.cpp': twice, 'tools/bake/A.cpp': twice})
        self.refused({'tests/base/A.cpp': twice, 'tests/base/B.cpp': twice}, 'tests/base/A.cpp:1', 'tests/base/B.cpp:1')
        self.refused({'tests/base/A.cpp': twice, 'src/base/B.cpp': twice}, 'src/base/B.cpp:1', 'tests/base/A.cpp:1')

    def test_no_false_alarms(self):
        self.refused({'src/base/A.h': 'namespace A { struct X {}; }', 'src/base/B.cpp': '''
namespace A {
class X;                                        // a declaration
template<> struct X<int> {};                    // specialisations
template<class T> struct X<T*> {};
struct Y { struct X {}; };                      // a nested class
struct Y::Z {};
namespace { struct X {}; }                      // an unnamed namespace
namespace B { struct X {}; }                    // another one
void Make() { struct X {}; }                    // inside a function
struct X* Find() { return nullptr; }
template<class X> void Use(X x) {}
const char* text = "struct X {";
// struct X {};  /* struct X {}; */
#define MAKE struct X { \\
    int a; }
}
struct X {};                                    // outside
''', 'src/base/C.cpp': 'namespace A { struct Y2 { struct Z {}; }; X value{}; enum { One }; }\nnamespace { enum { One }; struct X {}; }'})


if __name__ == '__main__':
    unittest.main()
