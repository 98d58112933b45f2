// The look and the manners that all small games share: clay in front of a still landscape, on a canvas of 1080 units that fits any
// window. A game tells what it shows and what can be pressed; everything else happens here. In a wide window the bar and what is only
// read stand at the left, 576 units wide, and the field beside them: a game says where its parts go then.
//
// These pages run in an ordinary browser too: open an unpacked one and add ?language=de#music=1&sound=1 to its address.

const clay = (() => {
    const canvas = document.getElementById("game");
    const pen = canvas.getContext("2d");
    const language = new RegExp("[?&]language=([a-z]+)").exec(location.search)?.[1] ?? "en";
    const switches = { music: !/music=0/.test(location.hash), sound: !/sound=0/.test(location.hash) };
    const texts = LEVEL.languages[language] ?? LEVEL.languages.en;
    const isMirrored = language === "ar";
    const scene = LEVEL.scene;
    const kept = new Map();
    const moves = new Set();
    const scenery = document.createElement("canvas");

    let scale = 1, left = 0, top = 0, isWide = false, aside = { x: 0, y: 0 };
    let buttons = [], pressed, hand = null;
    let drawGame = () => { }, dragged = null;
    let isDue = false, isOver = false, rightMoves = 0, hasWon = false;
    let isLeaving = false, questionScale = 1;

    // ---- colours

    const channels = colour => [1, 3, 5].map(place => parseInt(colour.slice(place, place + 2), 16));
    const mix = (one, other, part) => {
        const to = channels(other);
        return "#" + channels(one).map((from, place) => Math.round(from + (to[place] - from) * part).toString(16).padStart(2, "0")).join("");
    };
    const clear = (colour, part) => `rgba(${channels(colour).join(", ")}, ${part})`;
    const palette = {
        ink: "#173840", soft: "#4a666c", found: "#12262d", paper: "#fffcf5", clay: "#d8c9ac", shadow: "#06181d",
        sun: "#ffcb66", leaf: "#2f8463", berry: "#c93f4b",
    };
    const glazes = ["#6db9e8", "#f28c74", "#7cc07e", "#c692e2", "#f3a95c", "#55bfb2", "#f192b4", "#96a4f0", "#efc64f", "#b4cc62"];
    const coats = {
        porcelain: { from: "#fffdf8", to: "#faf3e6", side: "#d8c9ac" },
        target: { from: "#fff9e8", to: "#ffebbd", side: "#dda544", ring: palette.sun },
        disabled: { from: "#e2ded4", to: "#d8d3c7", side: "#bab4a5", text: "#6a675d" },
        stamp: { from: "#fffdf8", to: "#faf3e6", side: "#d8c9ac", stamp: true },
        glazed: colour => ({ from: mix(colour, "#ffffff", 0.14), to: colour, side: mix(colour, "#000000", 0.32), text: palette.found }),
    };

    // ---- shapes

    const round = (ink, x, y, width, height, corner) => {
        ink.beginPath();
        ink.roundRect(x, y, width, height, Math.max(0, Math.min(corner, width / 2, height / 2)));
    };
    const blend = (ink, y, height, from, to) => {
        const fill = ink.createLinearGradient(0, y, 0, y + height);
        fill.addColorStop(0, from);
        fill.addColorStop(1, to);
        return fill;
    };
    const soften = (ink, colour, blur, offset) => Object.assign(ink, { shadowColor: colour, shadowBlur: 2 * blur * scale, shadowOffsetY: offset * scale });
    const harden = ink => soften(ink, "rgba(0, 0, 0, 0)", 0, 0);

    /** What looks the same for long is painted once and then only copied. Around it is room for its shadow. */
    const keep = (name, width, height, room, paint) => {
        const key = `${name} ${width} ${height}`;
        if (!kept.has(key)) {
            const picture = document.createElement("canvas");
            picture.width = Math.ceil((width + 2 * room) * scale);
            picture.height = Math.ceil((height + 2 * room) * scale);
            const ink = picture.getContext("2d");
            ink.setTransform(scale, 0, 0, scale, room * scale, room * scale);
            paint(ink);
            kept.set(key, picture);
        }
        return kept.get(key);
    };

    /** Copies a kept picture. Upright and in its own size it stays sharp. */
    const show = (picture, x, y, room) => {
        pen.drawImage(picture, x - room, y - room, picture.width / scale, picture.height / scale);
    };

    /** The body of all that can be moved or pressed. */
    const slab = (x, y, width, height, coat, { corner = 34, depth = 10, sunk = 0 } = {}) => {
        const room = 22;
        const name = `slab ${coat.from} ${coat.side} ${coat.ring} ${coat.stamp} ${corner} ${depth - sunk}`;
        show(keep(name, width, height, room, ink => {
            const face = height - depth;
            soften(ink, clear(palette.shadow, 0.3), 5, 5);
            ink.fillStyle = coat.side;
            round(ink, 0, depth, width, height - depth, corner);
            ink.fill();
            harden(ink);
            if (coat.ring) {
                soften(ink, clear(coat.ring, 0.85), 11, 0);
                round(ink, -2, sunk - 2, width + 4, height - sunk + 4, corner + 2);
                ink.fill();
                harden(ink);
            }
            ink.fillStyle = blend(ink, sunk, face, coat.from, coat.to);
            round(ink, 0, sunk, width, face, corner);
            ink.fill();
            ink.strokeStyle = blend(ink, sunk, 1.5 * corner, "rgba(255, 255, 255, 0.85)", "rgba(255, 255, 255, 0)");
            ink.lineWidth = 3;
            round(ink, 2.5, sunk + 2.5, width - 5, face - 5, corner - 2.5);
            ink.stroke();
            if (coat.ring) {
                ink.strokeStyle = coat.ring;
                ink.lineWidth = 7;
                round(ink, 0, sunk, width, height - sunk, corner);
                ink.stroke();
            }
            if (coat.stamp) {
                ink.strokeStyle = ink.fillStyle = "#e6dac1";
                ink.lineWidth = 6;
                ink.beginPath();
                ink.arc(width / 2, face / 2, 44, 0, 2 * Math.PI);
                ink.stroke();
                ink.lineWidth = 9;
                ink.lineCap = ink.lineJoin = "round";
                ink.stroke(new Path2D(`M${width / 2 - 10} ${face / 2 - 19}v38h24`));
            }
        }), x, y, room);
    };

    /** A flat card for what is only read. */
    const card = (x, y, width, height, corner = 36, colour = clear(palette.paper, 0.94)) => {
        show(keep(`card ${corner} ${colour}`, width, height, 20, ink => {
            soften(ink, clear(palette.shadow, 0.2), 7, 4);
            ink.fillStyle = colour;
            round(ink, 0, 0, width, height, corner);
            ink.fill();
        }), x, y, 20);
    };

    /** The dark tray in which tiles lie. */
    const tray = (x, y, width, height, corner = 52) => {
        show(keep(`tray ${corner}`, width, height, 40, ink => {
            soften(ink, clear(palette.shadow, 0.25), 14, 10);
            ink.fillStyle = scene.tray;
            round(ink, 0, 0, width, height, corner);
            ink.fill();
            harden(ink);
            ink.strokeStyle = "rgba(255, 255, 255, 0.13)";
            ink.lineWidth = 3;
            round(ink, 1.5, 1.5, width - 3, height - 3, corner - 1.5);
            ink.stroke();
        }), x, y, 40);
    };

    /** An empty place in a tray. */
    const place = (x, y, width, height, corner, isNext) => {
        if (isNext) {
            slab(x, y, width, height, { from: scene.place, to: scene.place, side: scene.place, ring: palette.sun }, { corner, depth: 0 });
            return;
        }
        pen.fillStyle = scene.place;
        round(pen, x, y, width, height, corner);
        pen.fill();
    };

    const path = (shape, x, y, size, colour, width = 12) => {
        pen.save();
        pen.translate(x, y);
        pen.scale(size / 100, size / 100);
        Object.assign(pen, { strokeStyle: colour, lineWidth: width, lineCap: "round", lineJoin: "round" });
        pen.stroke(new Path2D(shape));
        pen.restore();
    };

    const tick = (x, y, radius) => {
        pen.fillStyle = palette.paper;
        pen.beginPath();
        pen.arc(x, y, radius, 0, 2 * Math.PI);
        pen.fill();
        path("M-28 2L-8 22L29-20", x, y, 1.3 * radius, palette.leaf, 13);
    };

    // ---- words

    const families = 'Dosis, "Noto Sans Devanagari", "Noto Sans Arabic", "Noto Color Emoji", sans-serif';
    const baselines = { ar: 0.24, hi: 0.28 };
    const isEmoji = text => /\p{Extended_Pictographic}/u.test(text);

    /** One line of text around a point, or a picture. Too long a one becomes smaller, and a little narrower. */
    const write = (text, x, y, size, { weight = 700, colour = palette.ink, align = "center", width = Infinity, spacing = 0 } = {}) => {
        text = `${text}`;
        const foot = !/[^\u0000-\u024f\u2000-\u206f]/.test(text) ? 0.35 : baselines[language] ?? 0.35;
        Object.assign(pen, { fillStyle: colour, textAlign: align, textBaseline: "alphabetic", direction: isMirrored ? "rtl" : "ltr" });
        pen.letterSpacing = foot === 0.35 ? `${spacing * size}px` : "0px";
        pen.font = `${weight} ${size}px ${families}`;
        while (size > 24 && 0.9 * pen.measureText(text).width > width) {
            size -= 2;
            pen.font = `${weight} ${size}px ${families}`;
        }
        if (isEmoji(text)) {
            const { actualBoundingBoxLeft: before, actualBoundingBoxRight: after, actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = pen.measureText(text);
            pen.fillText(text, x + (before - after) / 2, y + (above - below) / 2);
            return;
        }
        pen.fillText(text, x, y + foot * size, ...Number.isFinite(width) ? [width] : []);
    };

    // ---- scenery

    const paintScenery = () => {
        scenery.width = canvas.width;
        scenery.height = canvas.height;
        const ink = scenery.getContext("2d");
        // A wide window shows the lower part of the upright one's landscape.
        const above = isWide ? 740 : 0;
        const roof = top + above, right = left + canvas.width / scale, bottom = roof + canvas.height / scale;
        const { sky, ridges, seed, horizon } = scene;
        const stretch = Math.max(1, (bottom - horizon) / (1920 - horizon));
        const land = [0, 0.283, 0.549, 0.797, 1].map(depth => horizon + stretch * 290 * depth);
        const swing = ridge => 34 + 13 * ridge;
        const crest = (ridge, x) => {
            const along = 2 * Math.PI * x / 1080, shift = 1.7 * seed + 2.3 * ridge;
            return land[ridge] + swing(ridge)
                * (0.55 * Math.sin(0.8 * along + shift) + 0.3 * Math.sin(1.7 * along + 1.9 * shift) + 0.15 * Math.sin(3.1 * along + 0.7 * shift));
        };
        const chance = (thing, question) => {
            const number = Math.sin(thing * 127.1 + question * 311.7 + seed * 74.7) * 43758.5453;
            return number - Math.floor(number);
        };

        ink.setTransform(scale, 0, 0, scale, -left * scale, -roof * scale);
        const air = ink.createLinearGradient(0, Math.min(above, roof), 0, horizon + 150);
        sky.forEach((colour, place) => air.addColorStop([0, 0.55, 1][place], colour));
        ink.fillStyle = air;
        ink.fillRect(left, roof, right - left, bottom - roof);
        ridges.forEach((colour, ridge) => {
            const width = 10 + 7.5 * ridge;
            ink.fillStyle = colour;
            for (let group = Math.floor(left / 380) - 2; ridge >= 2 && group * 380 < right; group++) {
                const key = group * 5 + ridge;
                for (let tree = 0; tree < 2 + Math.floor(3 * chance(key, 5)); tree++) {
                    const x = (group + 0.35 * ridge + 0.3 * chance(key, 6)) * 380 + 1.08 * width * tree;
                    const height = width * (1.1 + 1.9 * chance(key, 7 + tree));
                    ink.beginPath();
                    ink.ellipse(x, crest(ridge, x) + 6 - height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI);
                    ink.fill();
                }
            }

            const start = land[ridge] - swing(ridge), end = land[ridge] + 300;
            ink.fillStyle = blend(ink, start, end - start, colour, ridge === ridges.length - 1 ? mix(colour, "#0e2129", 0.25) : mix(colour, sky[2], 0.24));
            ink.beginPath();
            ink.moveTo(left, bottom + 9);
            for (let x = left; x < right + 4; x += 4) {
                ink.lineTo(x, crest(ridge, x));
            }
            ink.lineTo(right + 4, bottom + 9);
            ink.fill();
        });
    };

    // ---- sound

    const play = (name, volume = 0.6) => {
        if (switches.sound) {
            const sound = new Audio(`${name}.flac`);
            sound.volume = volume;
            sound.play().catch(() => { });
        }
    };

    /** A few slow notes that never come in the same order. */
    const playMusic = () => {
        if (switches.music && !isOver) {
            const note = new Audio(`note_${1 + Math.floor(5 * Math.random())}.flac`);
            note.volume = 0.1 + 0.1 * Math.random();
            note.play().catch(() => { });
        }
        setTimeout(playMusic, [600, 1200, 1200, 1800, 2400][Math.floor(5 * Math.random())]);
    };

    window.setPlayableSettings = settings => Object.assign(switches, settings);

    // ---- time

    const redraw = () => {
        if (!isDue) {
            isDue = true;
            requestAnimationFrame(draw);
        }
    };

    /** Runs something from 0 to 1, and resolves at its end. */
    const move = (seconds, step = () => { }, delay = 0) => new Promise(resolve => {
        moves.add({ start: performance.now() + 1000 * delay, length: 1000 * seconds, step, resolve });
        redraw();
    });
    const wait = seconds => new Promise(resolve => setTimeout(resolve, 1000 * seconds));
    const out = part => 1 - (1 - part) ** 3;
    const back = part => 1 + 2.2 * (part - 1) ** 3 + 1.2 * (part - 1) ** 2;

    // ---- what is seen

    const state = { done: 0, all: 1, help: "", tries: null, mostTries: 0 };

    const button = (x, y, width, height, press) => buttons.push({ x: x + aside.x, y: y + aside.y, width, height, press });

    /** Draws a part of a game that stands elsewhere in a wide window, so far from its upright place. */
    const shift = (way, paint) => {
        if (!isWide) {
            paint();
            return;
        }
        aside = way;
        pen.save();
        pen.translate(way.x, way.y);
        paint();
        pen.restore();
        aside = { x: 0, y: 0 };
    };
    const isPressed = press => pressed?.press === press;

    /** Breaks a text into two lines: after a sentence or colon, otherwise near the middle. */
    const breakInTwo = text => {
        const middle = text.length / 2;
        const end = text.search(/[:.!?؟।] /) + 1;
        const space = end || [...text.matchAll(/ /g)].map(match => match.index).sort((one, other) => Math.abs(one - middle) - Math.abs(other - middle))[0];
        return space ? [text.slice(0, space), text.slice(space + 1)] : [text];
    };

    /** Draws the help text, in two lines if it is wider than the given width. Returns the number of lines. */
    const drawHelp = (x, width) => {
        pen.font = `600 46px ${families}`;
        const lines = pen.measureText(state.help).width > width ? breakInTwo(state.help) : [state.help];
        const y = state.tries !== null ? 208 : isWide || lines.length === 1 ? 226 : 198;
        lines.forEach((line, place) => write(line, x, y + 56 * place, 46, { weight: 600, width }));
        return lines.length;
    };

    /** Asks for a second press on the button that closes the page. */
    const drawQuestion = () => {
        const lines = breakInTwo(texts.leave);
        pen.font = `600 42px ${families}`;
        const width = Math.max(...lines.map(line => pen.measureText(line).width)) + 72;
        pen.save();
        pen.translate(88, 158);
        pen.scale(questionScale, questionScale);
        pen.translate(-88, -158);
        card(32, 176, width, 128, 36, palette.ink);
        pen.fillStyle = palette.ink;
        pen.fill(new Path2D("M68 178L88 158L108 178z"));
        lines.forEach((line, place) => write(line, 32 + width / 2, 216 + 50 * place, 42, { weight: 600, colour: palette.paper }));
        pen.restore();
    };

    const drawBar = () => {
        const width = isWide ? 448 : 888;
        const side = x => isMirrored ? 160 + 160 + width - x : x;
        const sunk = isPressed(leave) ? 6 : 0;
        slab(32, 40, 112, 112, isLeaving ? coats.target : coats.porcelain, { corner: 40, depth: 9, sunk });
        path("M-24-24L24 24M24-24L-24 24", 88, 91 + sunk, 60, palette.ink, 12);
        button(32, 40, 112, 112, leave);
        card(160, 40, width, 112);
        write(texts.title, side(200), isWide ? 82 : 96, isWide ? 42 : 50, { weight: 800, align: isMirrored ? "right" : "left", width: isWide ? 260 : 310 });
        const [x, y, long, high] = isWide ? [isMirrored ? 308 : 200, 116, 260, 18] : [isMirrored ? 378 : 540, 82, 290, 28];
        pen.fillStyle = "#dce3dc";
        round(pen, x, y, long, high, high / 2);
        pen.fill();
        const part = state.shown ?? 0;
        if (part > 0) {
            pen.fillStyle = blend(pen, y, high, "#ffd873", "#ffb84a");
            const length = Math.max(high, long * part);
            round(pen, isMirrored ? x + long - length : x, y, length, high, high / 2);
            pen.fill();
        }
        write(`${state.done}/${state.all}`, side(122 + width), 96, 54, { weight: 800, align: isMirrored ? "left" : "right" });
        const middle = isWide ? 320 : 540;
        const lines = drawHelp(middle, isWide ? 560 : 960);
        for (let place = 0; state.tries !== null && place < state.mostTries; place++) {
            pen.fillStyle = place < state.tries ? palette.sun : clear(palette.ink, 0.16);
            pen.beginPath();
            pen.arc(middle + 36 * (place - (state.mostTries - 1) / 2), 210 + 56 * lines, 10, 0, 2 * Math.PI);
            pen.fill();
        }
    };

    const draw = now => {
        isDue = false;
        for (const one of [...moves]) {
            const part = Math.min(1, (now - one.start) / one.length);
            if (part >= 0) {
                one.step(part);
            }
            if (part >= 1) {
                moves.delete(one);
                one.resolve();
            }
        }

        pen.setTransform(1, 0, 0, 1, 0, 0);
        pen.drawImage(scenery, 0, 0);
        pen.setTransform(scale, 0, 0, scale, -left * scale, -top * scale);
        buttons = [];
        drawBar();
        drawGame(now);
        if (isLeaving) {
            drawQuestion();
        }
        if (moves.size) {
            redraw();
        }
    };

    const resize = () => {
        canvas.width = innerWidth;
        canvas.height = innerHeight;
        isWide = canvas.width > canvas.height;
        const [width, height] = isWide ? [1952, 1080] : [1080, 1920];
        scale = Math.min(canvas.width / width, canvas.height / height);
        left = (width - canvas.width / scale) / 2;
        top = (height - canvas.height / scale) / 2;
        // A picture without a size gives its memory back at once.
        kept.forEach(picture => picture.width = picture.height = 0);
        kept.clear();
        paintScenery();
        redraw();
    };

    // ---- hand

    const at = event => ({ x: event.clientX / scale + left, y: event.clientY / scale + top });
    const find = point => buttons.findLast(({ x, y, width, height }) =>
        point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height);

    canvas.addEventListener("pointerdown", event => {
        canvas.setPointerCapture(event.pointerId);
        hand = at(event);
        pressed = find(hand);
        isLeaving &&= isPressed(leave);
        dragged?.down?.(hand);
        redraw();
    });
    canvas.addEventListener("pointermove", event => {
        if (hand) {
            hand = at(event);
            dragged?.move?.(hand);
            redraw();
        }
    });
    const lift = isTaken => event => {
        const released = pressed;
        [hand, pressed] = [null, undefined];
        dragged?.up?.(isTaken);
        if (isTaken && released && find(at(event))?.press === released.press) {
            released.press();
        }
        redraw();
    };
    canvas.addEventListener("pointerup", lift(true));
    canvas.addEventListener("pointercancel", lift(false));
    window.addEventListener("resize", resize);
    window.addEventListener("keydown", event => {
        if (event.key === "Escape") {
            // Without this, the game would close the page.
            event.preventDefault();
            leave();
        }
    });

    // ---- beginning and end

    const report = message => window.tellGame ? window.tellGame(message) : console.log(message);

    const end = result => {
        if (!isOver) {
            isOver = true;
            report(`playable_level_complete?playable_level_result=${result}`);
        }
    };

    /** Closes the page. While the level can still be won, the player has to press twice. */
    const leave = () => {
        if (hasWon) {
            end("Success");
        } else if (isLeaving || state.tries === 0) {
            end("Exit");
        } else {
            isLeaving = true;
            move(0.25, part => questionScale = 0.8 + 0.2 * back(part));
        }
    };

    const keepWin = () => {
        if (!hasWon) {
            hasWon = true;
            isLeaving = false;
            report("playable_level_won");
        }
    };

    /** A right move counts at once, whatever is still to be seen of it. With the last one the player has won, and nobody can take that away. */
    const count = () => {
        if (++rightMoves === state.all) {
            keepWin();
        }
    };

    /** A right move has been seen. */
    const advance = () => {
        const from = state.shown ?? 0, to = ++state.done / state.all;
        move(0.35, part => state.shown = from + (to - from) * out(part));
    };

    const win = async () => {
        keepWin();
        state.help = texts.won;
        play("win", 0.7);
        await wait(1.6);
        end("Success");
    };

    /** A slip costs a try. Without any left the level is lost. */
    const slip = async () => {
        play("wrong", 0.5);
        if (--state.tries > 0) {
            return false;
        }
        state.help = texts.lost;
        redraw();
        await wait(1.8);
        end("Fail");
        return true;
    };

    const start = ({ all, help, tries = null, draw: paint, drag }) => {
        Object.assign(state, { all, help, tries, mostTries: tries });
        [drawGame, dragged] = [paint, drag];
        resize();
        setTimeout(playMusic, 900);
    };

    return {
        pen, palette, glazes, coats, texts, isMirrored, state, mix, clear, round, blend, slab, card, tray, place, tick, write, button, isPressed,
        shift, play, redraw, move, wait, out, back, count, advance, win, slip, start,
        get isWide() { return isWide; },
        /** Whether the level has ended, so that nothing more may happen in it. */
        get isOver() { return isOver; },
    };
})();
