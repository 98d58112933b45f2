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
})();
