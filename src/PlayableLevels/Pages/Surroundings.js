// What a page finds around it, as far as this player has it. `host` is the player. The first function of the result gives the
// page its turn, with the time and what has happened, and returns whether the page has handled the Escape key itself. The second tells, when all promises are kept, in how many milliseconds the
// page wants the next one: 0 for the next frame, -1 for none.
(function (host) {
    const window = globalThis;

    // Here nobody sleeps, or goes where these surroundings aren't.
    delete window.Atomics;
    delete window.ShadowRealm;

    // Window, document and every canvas share this one table, because they all get the same
    // functions from `target`. A listener added to any of them hears events of its type wherever
    // they are raised.
    const listeners = {};
    const timers = new Map();
    let frames = new Map();
    // Timers and frame requests draw from the same counter. It is incremented before use, so the
    // first number is 1 and no valid number is falsy.
    let lastNumber = 0;
    // Changes only at the start of a turn, so `performance.now()` stands still while callbacks
    // run.
    let now = 0;

    // An error in one callback is logged and ends there, so the remaining listeners, timers and
    // frames still get their turn.
    const guard = work => {
        try {
            work();
        } catch (error) {
            host.log(2, error?.stack ? `${error}\n${error.stack}` : `${error}`);
        }
    };
    const target = {
        addEventListener: (type, listener) => void (listeners[type] ??= []).push(listener),
        removeEventListener: (type, listener) => void (listeners[type] = (listeners[type] ?? []).filter(other => other !== listener)),
    };
    const raise = (type, event) => {
        Object.assign(event, { type, defaultPrevented: false, preventDefault() { event.defaultPrevented = true; }, stopPropagation() { } });
        // Iterates over a copy, so listeners added during the event first hear the next one.
        for (const listener of [...(listeners[type] ?? [])]) {
            guard(() => listener.call(window, event));
        }
        return event.defaultPrevented;
    };
    const start = (action, delay, step, values) => {
        // A missing, negative or non-numeric delay counts as 0. `step` is 0 for a timer that runs
        // once.
        timers.set(++lastNumber, { action, values, due: now + Math.max(0, +delay || 0), step });
        return lastNumber;
    };
    const stop = number => void timers.delete(number);
    const tell = level => (...values) => host.log(level, values.map(value => typeof value === "object" ? JSON.stringify(value) : `${value}`).join(" "));

    const dress = canvas => Object.assign(canvas, target, {
        style: {},
        setPointerCapture() { },
        getBoundingClientRect: () => ({ left: 0, top: 0, width: window.innerWidth, height: window.innerHeight }),
    });
    const page = dress(host.page);

    class Image {
        set src(name) {
            this.picture = host.picture(`${name}`);
            this.complete = true;
            this.width = this.naturalWidth = this.picture?.width ?? 0;
            this.height = this.naturalHeight = this.picture?.height ?? 0;
            // The picture is already loaded here, but the handlers are called through a timer, so
            // a page may set `onload` after `src`.
            start(() => this.picture ? this.onload?.({}) : this.onerror?.({}), 0, 0, []);
        }
    }

    class Audio {
        #volume = 1;
        #voice = 0;

        constructor(src) {
            Object.assign(this, { src, loop: false });
        }

        get volume() { return this.#volume; }

        set volume(volume) {
            this.#volume = Number.isFinite(+volume) ? Math.min(1, Math.max(0, +volume)) : 0;
            host.turn(this.#voice, this.#volume);
        }

        get paused() { return !host.sounds(this.#voice); }

        play() {
            if (this.paused) {
                this.#voice = host.play(`${this.src}`, this.#volume, this.loop);
            }
            return Promise.resolve();
        }

        pause() {
            // The volume setter clamps to 0 to 1, so -1 can't be mistaken for a volume.
            host.turn(this.#voice, -1);
        }
    }

    Object.assign(window, target, {
        window,
        self: window,
        devicePixelRatio: 1,
        Image,
        Audio,
        location: Object.freeze({ search: host.search, hash: host.hash }),
        performance: { now: () => now },
        console: { log: tell(0), info: tell(0), warn: tell(1), error: tell(2) },
        // Must not be an arrow function, because pages call it with `new`. The returned object
        // then takes the place of `this`.
        Path2D: function (text) { return host.path(`${text ?? ""}`); },
        setTimeout: (action, delay, ...values) => start(action, delay, 0, values),
        // A repeating timer's step is at least 4, so it is never 0, which would mark it as running
        // once.
        setInterval: (action, delay, ...values) => start(action, delay, Math.max(4, +delay || 0), values),
        clearTimeout: stop,
        clearInterval: stop,
        requestAnimationFrame: action => (frames.set(++lastNumber, action), lastNumber),
        cancelAnimationFrame: number => void frames.delete(number),
        document: Object.assign({
            hidden: false,
            createElement: name => name === "canvas" ? dress(host.canvas(300, 150)) : { style: {} },
            getElementById: id => host.ids.includes(id) ? page : null,
            querySelector: selector => selector === "canvas" ? page : null,
        }, target),

        // The one way from a page to the game.
        tellGame: message => host.tell(`${message}`),
    });

    const turn = (time, events) => {
        now = time;
        let handlesEscape = false;
        for (const [type, x, y, isPressed] of events) {
            if (type === "keydown") {
                handlesEscape = raise(type, { key: "Escape", code: "Escape" });
                continue;
            }
            if (type === "resize") {
                // Set before the event is raised, so that listeners already read the new size.
                [window.innerWidth, window.innerHeight] = [x, y];
            }
            const [pointer, buttons] = [{ pointerId: 1, pointerType: "mouse", isPrimary: true, button: 0 }, isPressed ? 1 : 0];
            raise(type, { ...pointer, buttons, clientX: x, clientY: y, offsetX: x, offsetY: y });
        }

        // Timers started by these callbacks wait for the next turn. The `has` check skips those
        // that an earlier callback has cleared.
        for (const [number, timer] of [...timers]) {
            if (timer.due <= now && timers.has(number)) {
                if (timer.step) {
                    // Missed repeats aren't made up for. With a step of 100 and due at 100, a turn
                    // at 130 sets 200, but a turn at 350 sets 350.
                    timer.due = Math.max(now, timer.due + timer.step);
                } else {
                    timers.delete(number);
                }
                guard(() => timer.action(...timer.values));
            }
        }

        // Callbacks usually request their next frame. The new map takes those requests; otherwise
        // this loop would go on to visit them and might never end.
        const due = frames;
        frames = new Map();
        for (const [number, action] of due) {
            guard(() => action(now));
        }
        return handlesEscape;
    };
    // Waiting frames take precedence over timers. A timer due at 250 gives 50 when the time is
    // 200, and an overdue one gives 1, as 0 is kept for frames.
    const next = () => frames.size ? 0 : timers.size ? Math.max(1, Math.min(...[...timers.values()].map(timer => timer.due)) - now) : -1;
    return [turn, next];
})
