// A page can be ended only between two steps of its scripts. What does without a limit of its own a great deal in one step is
// replaced here, before the page begins.
(() => {
    const { apply } = Reflect;

    // Generators that hand over to one another are followed on the player's own stack, which a long chain of them would break.
    let depth = 0;
    for (const generator of [function* () { }, async function* () { }]) {
        const methods = Object.getPrototypeOf(generator.prototype);
        for (const name of ["next", "return", "throw"]) {
            const method = methods[name];
            methods[name] = function (value) {
                if (depth === 100) {
                    throw new RangeError("Too many generators within one another");
                }
                depth++;
                try {
                    return apply(method, this, [value]);
                } finally {
                    depth--;
                }
            };
        }
    }

    // The same goes for iterators made of iterators.
    for (const owner of [Iterator, Iterator.prototype]) {
        for (const name of Object.getOwnPropertyNames(owner)) {
            if (name !== "constructor" && name !== "prototype") {
                delete owner[name];
            }
        }
    }

    // What glues texts together does it here step by step: in one go it could fill the memory before the player can end it.
    const typed = Object.getPrototypeOf(Uint8Array.prototype);
    const glue = (texts, count, between) => {
        let text = "";
        for (let place = 0; place < count; place++) {
            text += (place ? between(place) : "") + (texts[place] ?? "");
        }
        return text;
    };
    for (const list of [Array.prototype, typed]) {
        list.join = function (separator = ",") { return glue(this, this.length, () => separator); };
        list.toString = list.toLocaleString = function () { return this.join(); };
    }
    String.prototype.concat = function (...texts) { return glue([this, ...texts], texts.length + 1, () => ""); };
    String.raw = ({ raw }, ...values) => glue(raw, raw.length, place => values[place - 1] ?? "");
    const { stringify } = JSON;
    JSON.stringify = (value, choice, space) => stringify(value, function (name, part) {
        return typeof choice === "function" ? apply(choice, this, [name, part])
            : !Array.isArray(choice) || name === "" || Array.isArray(this) || choice.some(chosen => `${chosen}` === name) ? part : undefined;
    }, space);
    const { sort } = Array.prototype;
    const byText = (one, other) => {
        const [before, after] = [`${one}`, `${other}`];
        return before < after ? -1 : before > after ? 1 : 0;
    };
    Array.prototype.sort = function (order = byText) { return apply(sort, this, [order]); };
    Array.prototype.toSorted = function (order) { return [...this].sort(order); };
    delete Intl.ListFormat;
    delete Intl.Segmenter;

    // One call of these could make a text of any length, or take any time for it.
    const fit = length => {
        if (length > 4_000_000) {
            throw new RangeError("Invalid string length");
        }
    };
    for (const name of ["repeat", "padStart", "padEnd"]) {
        const method = String.prototype[name];
        String.prototype[name] = function (count, filler) {
            const [text, number] = [`${this}`, +count];
            fit(number * (name === "repeat" ? text.length : 1));
            return apply(method, text, [number, filler]);
        };
    }
    for (const name of ["encodeURI", "encodeURIComponent", "escape"]) {
        const method = globalThis[name];
        globalThis[name] = value => {
            const text = `${value}`;
            fit(text.length);
            return method(text);
        };
    }

    const { normalize } = String.prototype;
    String.prototype.normalize = function (form) {
        const text = `${this}`;

        // It may make eighteen letters of one.
        fit(18 * text.length);
        return apply(normalize, text, [form]);
    };

    // A text with replaced parts is put together here, one part after the other.
    const onSearch = RegExp.prototype[Symbol.replace];
    const isMark = /\$(?:([$&`'])|(\d\d?)|<([^>]*)>)/g;
    const fill = (pattern, [found, ...groups], place, text, names) => replaceBy(pattern, (mark, sign, number, name) => {
        if (sign) {
            return { $: "$", "&": found, "`": text.slice(0, place), "'": text.slice(place + found.length) }[sign];
        }
        if (name !== undefined) {
            return names ? names[name] ?? "" : mark;
        }
        const [group, rest] = +number <= groups.length ? [+number, ""] : [+number[0], number.slice(1)];
        return group > 0 && group <= groups.length ? (groups[group - 1] ?? "") + rest : mark;
    }, replacer => apply(onSearch, isMark, [pattern, replacer]));
    const replaceBy = (text, value, search) => {
        const pattern = typeof value === "function" ? value : `${value}`;
        let [made, end] = ["", 0];
        search((...found) => {
            const names = typeof found.at(-1) === "object" ? found.at(-1) : undefined;
            const [parts, place] = [found.slice(0, names ? -3 : -2), found.at(names ? -3 : -2)];
            made += text.slice(end, place) + (typeof pattern === "function" ? pattern(...found) : fill(pattern, parts, place, text, names));
            end = place + found[0].length;
            return "";
        });
        return made + text.slice(end);
    };
    for (const name of ["replace", "replaceAll"]) {
        const method = String.prototype[name];
        String.prototype[name] = function (searched, value) {
            return replaceBy(`${this}`, value, replacer => apply(method, this, [searched, replacer]));
        };
    }
    RegExp.prototype[Symbol.replace] = function (text, value) {
        return replaceBy(`${text}`, value, replacer => apply(onSearch, this, [text, replacer]));
    };

    // Numbers of any size cost any time in a single step. A script that writes one is refused before it begins.
    for (const name of ["BigInt", "BigInt64Array", "BigUint64Array", "Temporal"]) {
        delete globalThis[name];
    }
    for (const name of ["getBigInt64", "getBigUint64"]) {
        delete DataView.prototype[name];
    }
})();
