// Defines the subset of the browser's API that pages can use. `host` contains the functions of PageScript.cs.
// Returns two functions:
// - turn(time, events) raises events, runs due callbacks, and returns whether the page has handled the Escape key.
// - next() returns the milliseconds until the next turn: 0 for the next frame, -1 if the page waits for events. Call it
//   after all promises have been processed.
(function (host) {
    const window = globalThis;

    // Remove APIs that pages must not use: Atomics.wait would block the process, and a ShadowRealm would lack the
    // definitions in this file.
    delete window.Atomics;
    delete window.ShadowRealm;

    const listeners = {};
    const timers = new Map();
    let frames = new Map();
    let lastId = 0;
    let now = 0;

    const runGuarded = callback => {
        try {
            callback();
        } catch (error) {
            host.log(2, error?.stack ? `${error}\n${error.stack}` : `${error}`);
        }
    };
    const target = {
        addEventListener: (type, listener) => void (listeners[type] ??= []).push(listener),
        removeEventListener: (type, listener) => {
            listeners[type] = (listeners[type] ?? []).filter(other => other !== listener);
        },
    };
    const raise = (type, event) => {
        Object.assign(event, {
            type,
            defaultPrevented: false,
            preventDefault() { event.defaultPrevented = true; },
            stopPropagation() { },
        });
        for (const listener of [...(listeners[type] ?? [])]) {
            runGuarded(() => listener.call(window, event));
        }
        return event.defaultPrevented;
    };
    const startTimer = (callback, delay, interval, values) => {
        timers.set(++lastId, { callback, values, due: now + Math.max(0, +delay || 0), interval });
        return lastId;
    };
    const stopTimer = id => void timers.delete(id);
    const format = value => typeof value === "object" ? JSON.stringify(value) : `${value}`;
    const logger = level => (...values) => host.log(level, values.map(format).join(" "));

    const toElement = canvas => Object.assign(canvas, target, {
        style: {},
        setPointerCapture() { },
        getBoundingClientRect: () => ({ left: 0, top: 0, width: window.innerWidth, height: window.innerHeight }),
    });
    const page = toElement(host.page);

    class Image {
        set src(name) {
            this.picture = host.picture(`${name}`);
            this.complete = true;
            this.width = this.naturalWidth = this.picture?.width ?? 0;
            this.height = this.naturalHeight = this.picture?.height ?? 0;
            startTimer(() => this.picture ? this.onload?.({}) : this.onerror?.({}), 0, 0, []);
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
            host.setVolume(this.#voice, this.#volume);
        }

        get paused() { return !host.isPlaying(this.#voice); }

        play() {
            if (this.paused) {
                this.#voice = host.play(`${this.src}`, this.#volume, this.loop);
            }
            return Promise.resolve();
        }

        pause() {
            host.setVolume(this.#voice, -1);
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
        console: { log: logger(0), info: logger(0), warn: logger(1), error: logger(2) },
        Path2D: function (text) { return host.path(`${text ?? ""}`); },
        setTimeout: (callback, delay, ...values) => startTimer(callback, delay, 0, values),
        setInterval: (callback, delay, ...values) => startTimer(callback, delay, Math.max(4, +delay || 0), values),
        clearTimeout: stopTimer,
        clearInterval: stopTimer,
        requestAnimationFrame: callback => (frames.set(++lastId, callback), lastId),
        cancelAnimationFrame: id => void frames.delete(id),
        document: Object.assign({
            hidden: false,
            createElement: name => name === "canvas" ? toElement(host.canvas(300, 150)) : { style: {} },
            getElementById: id => host.ids.includes(id) ? page : null,
            querySelector: selector => selector === "canvas" ? page : null,
        }, target),

        // Sends a message to the game. This function doesn't exist in ordinary browsers.
        tellGame: message => host.send(`${message}`),
    });

    const update = (time, events) => {
        now = time;
        let handlesEscape = false;
        for (const [type, x, y, isPressed, key] of events) {
            if (type === "keydown") {
                const isHandled = raise(type, { key, code: key, shiftKey: isPressed });
                handlesEscape ||= key === "Escape" && isHandled;
                continue;
            }
            if (type === "resize") {
                [window.innerWidth, window.innerHeight] = [x, y];
            }
            const buttons = isPressed ? 1 : 0;
            const pointer = { pointerId: 1, pointerType: "mouse", isPrimary: true, button: 0, buttons };
            raise(type, { ...pointer, clientX: x, clientY: y, offsetX: x, offsetY: y });
        }

        for (const [id, timer] of [...timers]) {
            if (timer.due <= now && timers.has(id)) {
                if (timer.interval) {
                    timer.due = Math.max(now, timer.due + timer.interval);
                } else {
                    timers.delete(id);
                }
                runGuarded(() => timer.callback(...timer.values));
            }
        }

        const callbacks = frames;
        frames = new Map();
        for (const callback of callbacks.values()) {
            runGuarded(() => callback(now));
        }
        return handlesEscape;
    };
    const next = () => {
        if (frames.size) {
            return 0;
        }
        return timers.size ? Math.max(1, Math.min(...[...timers.values()].map(timer => timer.due)) - now) : -1;
    };
    return [update, next];
})
