// The user interface that all mini-games share: drawing, buttons, animations, sounds, and the result of the level. A
// game passes its draw function to ui.start, and adds its buttons while it draws.
//
// Positions and sizes are in units: a tall window shows 1080 x 1920 of them, a wide window 1952 x 1080. In a wide
// window, the bar and the texts are in a column on the left, 576 units wide, with the playing field next to it. In
// Arabic, the column is on the right. Games draw for tall windows and move their parts with ui.shift.
//
// The pages also run in an ordinary browser: open an unpacked one and add ?language=de#music=1&sound=1 to its URL.

const ui = (() => {
    const canvas = document.getElementById("game");
    const context = canvas.getContext("2d");
    const language = new RegExp("[?&]language=([a-z]+)").exec(location.search)?.[1] ?? "en";
    const preferences = { music: !/music=0/.test(location.hash), sound: !/sound=0/.test(location.hash) };
    const texts = LEVEL.languages[language] ?? LEVEL.languages.en;
    const isMirrored = language === "ar";

    /** Whether letters change their shape next to others, so that single ones are harder to read as a word. */
    const isJoined = ["ar", "hi"].includes(language);
    const scene = LEVEL.scene;
    const pictureCache = new Map();
    const animations = new Set();
    const landscape = document.createElement("canvas");

    // The view: canvas pixels per unit, and the position of the window's upper left corner in units.
    let scale = 1, left = 0, top = 0, isWide = false;
    let shiftOffset = { x: 0, y: 0 };

    let buttons = [], pressedButton, pointer = null;
    let drawGame = () => { }, dragHandler = null, takeBack = () => { };
    let isFrameRequested = false;
    let correctMoves = 0, hasWon = false, isOver = false;
    let isAskingToLeave = false, questionScale = 1, askedAt = 0, leavePressedAt = 0;
    let hasInput = false, lastInputAt = 0, isHintVisible = false;

    // The time without input after which the player gets a hint. Words of later levels take longer to think of.
    const hintDelay = LEVEL.number <= 2 ? 15000 : 45000;

    // Ends the pause between two steps of the game, or null.
    let endPause = null;

    // The action of the button that the keyboard has selected, or null.
    let selectedAction = null;

    // The action of the button below an answer, while the game waits for the player to press it.
    let playOn = null;

    // ---- Colors

    const parseColor = color => [1, 3, 5].map(start => parseInt(color.slice(start, start + 2), 16));
    const mixColors = (from, to, amount) => {
        const target = parseColor(to);
        const mixed = parseColor(from).map((value, channel) => Math.round(value + (target[channel] - value) * amount));
        return "#" + mixed.map(value => value.toString(16).padStart(2, "0")).join("");
    };
    const withAlpha = (color, alpha) => `rgba(${parseColor(color).join(", ")}, ${alpha})`;
    const palette = {
        text: "#173840", secondaryText: "#4a666c", foundText: "#12262d", paper: "#fffcf5", shadow: "#06181d",
        highlight: "#ffcb66", barEdge: "#996e2c", correct: "#2f8463", solved: "#7cc07e",
    };

    // One color for each found word or pair.
    const foundColors = [
        "#6db9e8", "#f28c74", "#7cc07e", "#c692e2", "#f3a95c", "#55bfb2", "#f192b4", "#96a4f0", "#efc64f", "#b4cc62",
    ];

    // The look of tiles: a gradient, the color of the visible edge below, and optionally a ring or a logo.
    const tileStyles = {
        normal: { from: "#fffdf8", to: "#faf3e6", side: "#d8c9ac" },
        highlighted: { from: "#fff9e8", to: "#ffebbd", side: "#dda544", ring: palette.highlight },
        disabled: { from: "#e2ded4", to: "#d8d3c7", side: "#bab4a5", text: "#57544b" },
        faceDown: { from: "#fffdf8", to: "#faf3e6", side: "#d8c9ac", hasLogo: true },
        found: color => ({
            from: mixColors(color, "#ffffff", 0.14), to: color, side: mixColors(color, "#000000", 0.32),
            text: palette.foundText,
        }),
    };

    // ---- Shapes

    const roundRect = (target, x, y, width, height, corner) => {
        target.beginPath();
        target.roundRect(x, y, width, height, Math.max(0, Math.min(corner, width / 2, height / 2)));
    };
    const verticalGradient = (target, y, height, from, to) => {
        const gradient = target.createLinearGradient(0, y, 0, y + height);
        gradient.addColorStop(0, from);
        gradient.addColorStop(1, to);
        return gradient;
    };

    // Canvas shadows ignore the transform, so they are scaled here.
    const setShadow = (target, color, blur, offset) =>
        Object.assign(target, { shadowColor: color, shadowBlur: 2 * blur * scale, shadowOffsetY: offset * scale });
    const clearShadow = target => setShadow(target, "rgba(0, 0, 0, 0)", 0, 0);

    /** Draws a picture once and returns it from the cache afterwards. The margin leaves room for shadows. */
    const getPicture = (name, width, height, margin, paint) => {
        const key = `${name} ${width} ${height}`;
        if (!pictureCache.has(key)) {
            const picture = document.createElement("canvas");
            picture.width = Math.ceil((width + 2 * margin) * scale);
            picture.height = Math.ceil((height + 2 * margin) * scale);
            const target = picture.getContext("2d");
            target.setTransform(scale, 0, 0, scale, margin * scale, margin * scale);
            paint(target);
            pictureCache.set(key, picture);
        }
        return pictureCache.get(key);
    };

    /** Draws a cached picture in its original size, which keeps it sharp. */
    const drawPicture = (picture, x, y, margin) => {
        context.drawImage(picture, x - margin, y - margin, picture.width / scale, picture.height / scale);
    };

    /** Draws a tile. `sunk` is how far it is pressed down. */
    const drawTile = (x, y, width, height, style, { corner = 34, depth = 10, sunk = 0 } = {}) => {
        const margin = 22;
        const name = `tile ${style.from} ${style.side} ${style.ring} ${style.hasLogo} ${corner} ${depth - sunk}`;
        drawPicture(getPicture(name, width, height, margin, target => {
            const faceHeight = height - depth;
            setShadow(target, withAlpha(palette.shadow, 0.3), 5, 5);
            target.fillStyle = style.side;
            roundRect(target, 0, depth, width, height - depth, corner);
            target.fill();
            clearShadow(target);
            if (style.ring) {
                setShadow(target, withAlpha(style.ring, 0.85), 11, 0);
                roundRect(target, -2, sunk - 2, width + 4, height - sunk + 4, corner + 2);
                target.fill();
                clearShadow(target);
            }
            target.fillStyle = verticalGradient(target, sunk, faceHeight, style.from, style.to);
            roundRect(target, 0, sunk, width, faceHeight, corner);
            target.fill();
            const light = "rgba(255, 255, 255, 0.85)", transparent = "rgba(255, 255, 255, 0)";
            target.strokeStyle = verticalGradient(target, sunk, 1.5 * corner, light, transparent);
            target.lineWidth = 3;
            roundRect(target, 2.5, sunk + 2.5, width - 5, faceHeight - 5, corner - 2.5);
            target.stroke();
            if (style.ring) {
                target.strokeStyle = style.ring;
                target.lineWidth = 7;
                roundRect(target, 0, sunk, width, height - sunk, corner);
                target.stroke();
            }
            if (style.hasLogo) {
                target.strokeStyle = target.fillStyle = "#e6dac1";
                target.lineWidth = 6;
                target.beginPath();
                target.arc(width / 2, faceHeight / 2, 44, 0, 2 * Math.PI);
                target.stroke();
                target.lineWidth = 9;
                target.lineCap = target.lineJoin = "round";
                target.stroke(new Path2D(`M${width / 2 - 10} ${faceHeight / 2 - 19}v38h24`));
            }
        }), x, y, margin);
    };

    /** Draws a flat card, for things that can't be pressed. */
    const drawCard = (x, y, width, height, corner = 36, color = withAlpha(palette.paper, 0.94)) => {
        drawPicture(getPicture(`card ${corner} ${color}`, width, height, 20, target => {
            setShadow(target, withAlpha(palette.shadow, 0.2), 7, 4);
            target.fillStyle = color;
            roundRect(target, 0, 0, width, height, corner);
            target.fill();
        }), x, y, 20);
    };

    /** Draws the dark tray below the tiles. */
    const drawTray = (x, y, width, height, corner = 52) => {
        drawPicture(getPicture(`tray ${corner}`, width, height, 40, target => {
            setShadow(target, withAlpha(palette.shadow, 0.25), 14, 10);
            target.fillStyle = scene.tray;
            roundRect(target, 0, 0, width, height, corner);
            target.fill();
            clearShadow(target);
            target.strokeStyle = "rgba(255, 255, 255, 0.13)";
            target.lineWidth = 3;
            roundRect(target, 1.5, 1.5, width - 3, height - 3, corner - 1.5);
            target.stroke();
        }), x, y, 40);
    };

    /** Draws an empty slot for a tile. The next slot to fill is highlighted. */
    const drawSlot = (x, y, width, height, corner, isNext) => {
        if (isNext) {
            const style = { from: scene.place, to: scene.place, side: scene.place, ring: palette.highlight };
            drawTile(x, y, width, height, style, { corner, depth: 0 });
            return;
        }
        context.fillStyle = scene.place;
        roundRect(context, x, y, width, height, corner);
        context.fill();
    };

    /** Strokes an icon, given as SVG path data around its center. */
    const drawIcon = (path, x, y, size, color, lineWidth) => {
        context.save();
        context.translate(x, y);
        context.scale(size / 100, size / 100);
        Object.assign(context, { strokeStyle: color, lineWidth, lineCap: "round", lineJoin: "round" });
        context.stroke(new Path2D(path));
        context.restore();
    };

    const drawTick = (x, y, radius) => {
        context.fillStyle = palette.paper;
        context.beginPath();
        context.arc(x, y, radius, 0, 2 * Math.PI);
        context.fill();
        drawIcon("M-28 2L-8 22L29-20", x, y, 1.3 * radius, palette.correct, 13);
    };

    // ---- Texts

    const fontFamilies = 'Dosis, "Noto Sans Devanagari", "Noto Sans Arabic", "Noto Color Emoji", sans-serif';

    // Distance from the center of a line to its baseline, relative to the font size.
    const latinBaseline = 0.35;
    const baselines = { ar: 0.24, hi: 0.28 };
    const isEmoji = text => /\p{Extended_Pictographic}/u.test(text);

    /** Draws a text or an emoji, centered vertically. If it is too wide, it gets smaller and slightly condensed. */
    const drawText = (text, x, y, size, options = {}) => {
        const { weight = 700, color = palette.text, align = "center", width = Infinity, spacing = 0 } = options;
        text = `${text}`;
        const isLatin = !/[^\u0000-\u024f\u2000-\u206f]/.test(text);
        const baseline = isLatin ? latinBaseline : baselines[language] ?? latinBaseline;
        context.fillStyle = color;
        context.textAlign = align;
        context.textBaseline = "alphabetic";
        context.direction = isMirrored ? "rtl" : "ltr";

        // Letters that are joined, as in Arabic and Hindi, can't be spaced.
        context.letterSpacing = baseline === latinBaseline ? `${spacing * size}px` : "0px";
        context.font = `${weight} ${size}px ${fontFamilies}`;
        while (size > 24 && 0.9 * context.measureText(text).width > width) {
            size -= 2;
            context.font = `${weight} ${size}px ${fontFamilies}`;
        }
        if (isEmoji(text)) {
            const metrics = context.measureText(text);
            const offsetX = (metrics.actualBoundingBoxLeft - metrics.actualBoundingBoxRight) / 2;
            const offsetY = (metrics.actualBoundingBoxAscent - metrics.actualBoundingBoxDescent) / 2;
            context.fillText(text, x + offsetX, y + offsetY);
            return;
        }
        context.fillText(text, x, y + baseline * size, ...Number.isFinite(width) ? [width] : []);
    };

    /** Breaks a text into two lines: after a sentence or colon, otherwise near the middle. */
    const breakInTwo = text => {
        const middle = text.length / 2;
        const sentenceEnd = text.search(/[:.!?؟।] /) + 1;
        const separators = [...text.matchAll(text.includes(" ") ? / /g : /-/g)].map(match => match.index);
        const nearest = separators.sort((one, other) => Math.abs(one - middle) - Math.abs(other - middle))[0];
        const end = sentenceEnd || nearest;
        return end ? [text.slice(0, end + 1).trimEnd(), text.slice(end + 1)] : [text];
    };

    /** Breaks a text into as many lines as it needs in the given width. */
    const wrapText = (text, size, width, weight = 700) => {
        context.font = `${weight} ${size}px ${fontFamilies}`;
        return text.split(" ").reduce((lines, word) => {
            const longer = `${lines.at(-1)} ${word}`;
            return lines.length && context.measureText(longer).width <= width
                ? [...lines.slice(0, -1), longer]
                : [...lines, word];
        }, []);
    };

    /** Returns the lines of a text: two if it is wider than the given width and can be broken, otherwise one. */
    const fitLines = (text, size, width, weight = 700) => {
        context.font = `${weight} ${size}px ${fontFamilies}`;
        return context.measureText(text).width > width ? breakInTwo(text) : [text];
    };

    // ---- Landscape

    const drawLandscape = () => {
        landscape.width = canvas.width;
        landscape.height = canvas.height;
        const target = landscape.getContext("2d");

        // Wide windows show the lower part of the landscape.
        const offset = isWide ? 740 : 0;
        const upperEdge = top + offset, lowerEdge = upperEdge + canvas.height / scale;
        const rightEdge = left + canvas.width / scale;
        const { sky, ridges, seed, horizon } = scene;
        const stretch = Math.max(1, (lowerEdge - horizon) / (1920 - horizon));
        const ridgeTops = [0, 0.283, 0.549, 0.797, 1].map(depth => horizon + stretch * 290 * depth);
        const waveHeight = ridge => 34 + 13 * ridge;
        const getRidgeY = (ridge, x) => {
            const angle = 2 * Math.PI * x / 1080, phase = 1.7 * seed + 2.3 * ridge;
            const wave = 0.55 * Math.sin(0.8 * angle + phase)
                + 0.3 * Math.sin(1.7 * angle + 1.9 * phase)
                + 0.15 * Math.sin(3.1 * angle + 0.7 * phase);
            return ridgeTops[ridge] + waveHeight(ridge) * wave;
        };

        // A pseudorandom number from 0 to 1. It only depends on the arguments, so trees stay in place after a resize.
        const random = (group, property) => {
            const number = Math.sin(group * 127.1 + property * 311.7 + seed * 74.7) * 43758.5453;
            return number - Math.floor(number);
        };

        target.setTransform(scale, 0, 0, scale, -left * scale, -upperEdge * scale);
        const skyGradient = target.createLinearGradient(0, Math.min(offset, upperEdge), 0, horizon + 150);
        sky.forEach((color, index) => skyGradient.addColorStop([0, 0.55, 1][index], color));
        target.fillStyle = skyGradient;
        target.fillRect(left, upperEdge, rightEdge - left, lowerEdge - upperEdge);
        ridges.forEach((color, ridge) => {
            const treeWidth = 10 + 7.5 * ridge;
            target.fillStyle = color;
            for (let group = Math.floor(left / 380) - 2; ridge >= 2 && group * 380 < rightEdge; group++) {
                const key = group * 5 + ridge;
                for (let tree = 0; tree < 2 + Math.floor(3 * random(key, 5)); tree++) {
                    const x = (group + 0.35 * ridge + 0.3 * random(key, 6)) * 380 + 1.08 * treeWidth * tree;
                    const height = treeWidth * (1.1 + 1.9 * random(key, 7 + tree));
                    const y = getRidgeY(ridge, x) + 6 - height / 2;
                    target.beginPath();
                    target.ellipse(x, y, treeWidth / 2, height / 2, 0, 0, 2 * Math.PI);
                    target.fill();
                }
            }

            const start = ridgeTops[ridge] - waveHeight(ridge), end = ridgeTops[ridge] + 300;
            const isNearest = ridge === ridges.length - 1;
            const endColor = isNearest ? mixColors(color, "#0e2129", 0.25) : mixColors(color, sky[2], 0.24);
            target.fillStyle = verticalGradient(target, start, end - start, color, endColor);
            target.beginPath();
            target.moveTo(left, lowerEdge + 9);
            for (let x = left; x < rightEdge + 4; x += 4) {
                target.lineTo(x, getRidgeY(ridge, x));
            }
            target.lineTo(rightEdge + 4, lowerEdge + 9);
            target.fill();
        });
    };

    // ---- Sound

    const createAudio = ({ file, volume }) => Object.assign(new Audio(`${file}.flac`), { volume });
    const music = Object.assign(createAudio(LEVEL.sounds.music), { loop: true });

    /** Plays a sound from the list in games.json. */
    const play = name => {
        if (preferences.sound) {
            createAudio(LEVEL.sounds[name]).play().catch(() => { });
        }
    };

    const updateMusic = () => {
        if (preferences.music) {
            music.play().catch(() => { });
        } else {
            music.pause();
        }
    };

    // Called by the game when the player changes the settings.
    window.setPlayableSettings = settings => {
        Object.assign(preferences, settings);
        updateMusic();
    };

    // ---- Animation

    const redraw = () => {
        if (!isFrameRequested) {
            isFrameRequested = true;
            requestAnimationFrame(draw);
        }
    };

    /** Calls `update` with the progress from 0 to 1 in each frame, and resolves at the end. */
    const animate = (seconds, update = () => { }, delay = 0) => new Promise(resolve => {
        animations.add({ start: performance.now() + 1000 * delay, duration: 1000 * seconds, update, resolve });
        redraw();
    });
    const wait = seconds => new Promise(resolve => setTimeout(resolve, 1000 * seconds));

    /** Waits until the next press, but not longer than some time. */
    const pause = async seconds => {
        // The second press of a double click mustn't end the pause.
        await wait(0.1);
        await Promise.race([wait(seconds - 0.1), new Promise(resolve => endPause = resolve)]);
        endPause = null;
    };

    /** Shakes something after a wrong move. Passes its horizontal offset to `update`. */
    const shake = update =>
        animate(0.3, progress => update(8 * Math.sin(6 * Math.PI * progress) * (1 - progress)));
    const easeOut = progress => 1 - (1 - progress) ** 3;
    const easeOutBack = progress => 1 + 2.2 * (progress - 1) ** 3 + 1.2 * (progress - 1) ** 2;

    // ---- Drawing

    // `done` of `total` steps are complete, and `shownProgress` is the animated fill level of the bar. `tries` is the
    // number of tries left, or null if they aren't limited. `comment` replaces the help text until the next move.
    // `punchLine` has a `text` that appears below the help text at the end of the level, and its `progress` from 0 to 1.
    const state = {
        done: 0, total: 1, shownProgress: 0, help: "", comment: null, punchLine: null, tries: null, maxTries: 0,
    };

    /**
     * Adds a button for the current frame. Buttons with the same action count as one. Typing its letter presses the
     * button too.
     */
    const addButton = (x, y, width, height, action, letter = "") =>
        buttons.push({ x: x + shiftOffset.x, y: y + shiftOffset.y, width, height, action, letter });
    const isPressed = action => pressedButton?.action === action;

    /** In a wide window, moves everything that `paint` draws by an offset. */
    const shift = (offset, paint) => {
        if (!isWide) {
            paint();
            return;
        }
        shiftOffset = offset;
        context.save();
        context.translate(offset.x, offset.y);
        paint();
        context.restore();
        shiftOffset = { x: 0, y: 0 };
    };

    /** Draws the part of the punch line that has appeared, in reading direction. */
    const drawPunchLine = (x, y, width) => {
        const { text, progress } = state.punchLine;
        context.font = `800 46px ${fontFamilies}`;
        const textWidth = Math.min(width, context.measureText(text).width) + 8;
        context.save();
        context.beginPath();
        context.rect(x - textWidth * (isMirrored ? progress - 0.5 : 0.5), y - 40, textWidth * progress, 80);
        context.clip();
        drawText(text, x, y, 46, { weight: 800, width });
        context.restore();
    };

    /** Draws the help text, in two lines if it is wider than the given width. Returns the number of lines. */
    const drawHelp = (x, width) => {
        if (state.punchLine) {
            const y = isWide ? 226 : 198;
            drawText(state.help, x, y, 46, { weight: 600, width });
            drawPunchLine(x, y + 56, width);
            return 2;
        }
        const lines = fitLines(state.comment ?? state.help, 46, width, 600);
        const y = state.tries !== null ? 208 : isWide || lines.length === 1 ? 226 : 198;
        lines.forEach((line, index) => drawText(line, x, y + 56 * index, 46, { weight: 600, width }));
        return lines.length;
    };

    /** While the answer is shown after the last try, draws the button that continues the level. */
    const drawPlayOn = (x, y) => {
        if (playOn) {
            const sunk = isPressed(playOn) ? 9 : 0;
            drawTile(x - 280, y - 75, 560, 150, tileStyles.highlighted, { corner: 54, depth: 12, sunk });
            drawText(texts.again, x, y - 6 + sunk, 64, { weight: 800, width: 500 });
            addButton(x - 280, y - 75, 560, 150, playOn);
        }
    };

    /** Mirrors a horizontal position in the window for right-to-left languages. */
    const mirror = x => isMirrored ? (isWide ? 1952 : 1080) - x : x;

    /** Draws the question whether the player really wants to leave, below the close button. */
    const drawQuestion = () => {
        const lines = breakInTwo(texts.leave);
        context.font = `600 42px ${fontFamilies}`;
        const width = Math.max(...lines.map(line => context.measureText(line).width)) + 72;
        const x = isMirrored ? mirror(32) - width : 32;
        context.save();
        context.translate(mirror(88), 158);
        context.scale(questionScale, questionScale);
        context.translate(-mirror(88), -158);
        drawCard(x, 176, width, 128, 36, palette.text);
        context.fillStyle = palette.text;
        context.fill(new Path2D(`M${mirror(88) - 20} 178l20-20l20 20z`));
        lines.forEach((line, index) =>
            drawText(line, x + width / 2, 216 + 50 * index, 42, { weight: 600, color: palette.paper }));
        context.restore();
    };

    /** Draws a ring around the button that the keyboard has selected. */
    const drawSelectionRing = () => {
        const selected = buttons.find(button => button.action === selectedAction);
        if (selected) {
            const { x, y, width, height } = selected;
            roundRect(context, x - 14, y - 14, width + 28, height + 28, 54);
            for (const [color, lineWidth] of [[palette.text, 13], [palette.highlight, 7]]) {
                Object.assign(context, { strokeStyle: color, lineWidth });
                context.stroke();
            }
        }
    };

    const drawBar = () => {
        const closeStyle = isAskingToLeave ? tileStyles.highlighted : tileStyles.normal;
        const sunk = isPressed(leave) ? 6 : 0;
        const closeX = mirror(88) - 56;
        drawTile(closeX, 40, 112, 112, closeStyle, { corner: 40, depth: 9, sunk });
        drawIcon("M-24-24L24 24M24-24L-24 24", closeX + 56, 91 + sunk, 60, palette.text, 12);
        addButton(closeX, 40, 112, 112, leave);

        const cardWidth = isWide ? 448 : 888;
        drawCard(isMirrored ? mirror(160) - cardWidth : 160, 40, cardWidth, 112);

        // In wide windows, the title and the progress bar share the space next to the counter.
        context.font = `800 54px ${fontFamilies}`;
        const titleWidth = isWide ? 344 - context.measureText(`${state.total}/${state.total}`).width : 310;
        drawText(texts.title, mirror(200), isWide ? 82 : 96, isWide ? 42 : 50, {
            weight: 800, align: isMirrored ? "right" : "left", width: titleWidth,
        });
        drawText(`${state.done}/${state.total}`, mirror(122 + cardWidth), 96, 54, {
            weight: 800, align: isMirrored ? "left" : "right",
        });

        const [x, y, width, height] = isWide
            ? [isMirrored ? mirror(200) - titleWidth : 200, 116, titleWidth, 18]
            : [isMirrored ? mirror(540) - 290 : 540, 82, 290, 28];
        context.fillStyle = "#dce3dc";
        roundRect(context, x, y, width, height, height / 2);
        context.fill();
        if (state.shownProgress > 0) {
            const filled = Math.max(height, width * state.shownProgress);
            context.fillStyle = verticalGradient(context, y, height, "#ffd873", "#ffb84a");
            roundRect(context, isMirrored ? x + width - filled : x, y, filled, height, height / 2);
            context.fill();
            context.strokeStyle = palette.barEdge;
            context.lineWidth = 3;
            context.stroke();
        }

        if (isAskingToLeave) {
            // The question takes the place of the help line and would cover only a part of it.
            return;
        }

        const center = isWide ? mirror(320) : 540;
        const lineCount = drawHelp(center, isWide ? 560 : 960);
        for (let index = 0; state.tries !== null && index < state.maxTries; index++) {
            context.beginPath();
            context.arc(center + 36 * (index - (state.maxTries - 1) / 2), 210 + 56 * lineCount, 10, 0, 2 * Math.PI);
            if (index < state.tries) {
                context.fillStyle = palette.text;
                context.fill();
            }
            context.strokeStyle = palette.text;
            context.lineWidth = 4;
            context.stroke();
        }
    };

    const draw = now => {
        isFrameRequested = false;
        for (const animation of [...animations]) {
            const progress = Math.min(1, (now - animation.start) / animation.duration);
            if (progress >= 0) {
                animation.update(progress);
            }
            if (progress >= 1) {
                animations.delete(animation);
                animation.resolve();
            }
        }

        context.setTransform(1, 0, 0, 1, 0, 0);
        context.drawImage(landscape, 0, 0);
        context.setTransform(scale, 0, 0, scale, -left * scale, -top * scale);
        buttons = [];
        drawBar();
        drawGame(now);
        drawSelectionRing();
        if (isAskingToLeave) {
            drawQuestion();
        }
        if (animations.size) {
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

        // Setting the size to 0 frees the memory immediately.
        pictureCache.forEach(picture => picture.width = picture.height = 0);
        pictureCache.clear();
        drawLandscape();
        redraw();
    };

    // ---- Input

    const toUnits = event => ({ x: event.clientX / scale + left, y: event.clientY / scale + top });
    const findButton = point => buttons.findLast(({ x, y, width, height }) =>
        point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height);

    /** Notes that the player has pressed something. Returns whether this only ended a pause. */
    const noteInput = () => {
        const now = performance.now();

        // The second press of a double click mustn't hide a comment that appeared after the first one.
        if (now - lastInputAt >= 300) {
            state.comment = null;
        }
        hasInput = true;
        lastInputAt = now;
        isHintVisible = false;
        const isPaused = endPause !== null;
        endPause?.();
        return isPaused;
    };

    canvas.addEventListener("pointerdown", event => {
        const hasEndedPause = noteInput();
        selectedAction = null;
        canvas.setPointerCapture(event.pointerId);
        pointer = toUnits(event);
        pressedButton = findButton(pointer);
        if (hasEndedPause && !isPressed(leave)) {
            pressedButton = undefined;
        }
        isAskingToLeave &&= isPressed(leave);
        dragHandler?.down?.(pointer);
        redraw();
    });
    canvas.addEventListener("pointermove", event => {
        if (pointer) {
            pointer = toUnits(event);
            dragHandler?.move?.(pointer);
            redraw();
        }
    });
    const release = isClick => event => {
        const button = pressedButton;
        pointer = null;
        pressedButton = undefined;
        (isClick ? dragHandler?.up : dragHandler?.cancel)?.();
        if (isClick && button && findButton(toUnits(event))?.action === button.action) {
            button.action();
        }
        redraw();
    };
    canvas.addEventListener("pointerup", release(true));
    canvas.addEventListener("pointercancel", release(false));
    window.addEventListener("resize", resize);

    // ---- Keyboard

    const directions = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] };

    /** Returns the nearest button in a direction, or the same one if there is none. */
    const findNeighbor = (from, [dx, dy]) => {
        const getCost = ({ x, y, width, height }) => {
            const offsetX = x + width / 2 - from.x - from.width / 2, offsetY = y + height / 2 - from.y - from.height / 2;
            const along = offsetX * dx + offsetY * dy, across = Math.abs(offsetX * dy) + Math.abs(offsetY * dx);
            return along > 1 && across <= 2 * along ? along + 2 * across : Infinity;
        };
        const nearest = buttons.reduce((best, button) => getCost(button) < getCost(best) ? button : best);
        return getCost(nearest) < Infinity ? nearest : from;
    };

    /** Selects another button: the first one of the game, a neighbor, or with Tab the next one. */
    const moveSelection = (key, isBackward) => {
        const index = buttons.findIndex(button => button.action === selectedAction);
        const step = isBackward ? buttons.length - 1 : 1;
        const next = index < 0 ? buttons[1] ?? buttons[0]
            : key === "Tab" ? buttons[(index + step) % buttons.length]
            : findNeighbor(buttons[index], directions[key]);
        selectedAction = next.action;
    };

    // A vowel with an accent, or an Arabic alif with a hamza. The German Ä and the Spanish Ñ are letters of their own.
    const accentedLetter = /^([AEIOU\u0627])[\u0300-\u0302\u0653-\u0655]$/;

    /** Presses the button with a letter. If there is none, accents don't matter: E also finds É, and É finds E. */
    const typeLetter = key => {
        const letter = key.toUpperCase().normalize("NFD");
        const findStart = start => buttons.find(other => other.letter.normalize("NFD").startsWith(start));
        const button = buttons.find(other => other.letter.normalize("NFD") === letter)
            ?? findStart(letter)
            ?? findStart(letter.replace(accentedLetter, "$1"));
        button?.action();
    };

    window.addEventListener("keydown", event => {
        const hasEndedPause = noteInput();
        if (event.key === "Escape") {
            // Without this, the game would close the page.
            event.preventDefault();
            leave();
            return;
        }
        isAskingToLeave &&= selectedAction === leave;
        if (event.key === "Tab" || directions[event.key]) {
            event.preventDefault();
            moveSelection(event.key, event.shiftKey);
        } else if (hasEndedPause) {
            // The buttons of the next step aren't there yet.
        } else if (event.key === "Enter" || event.key === " ") {
            const selected = buttons.find(button => button.action === selectedAction)?.action;
            (selected === leave ? leave : playOn ?? selected)?.();
        } else if (event.key === "Backspace") {
            takeBack();
        } else if (event.key.length === 1) {
            typeLetter(event.key);
        }
        redraw();
    });

    // ---- Result of the level

    // Ordinary browsers have no tellGame.
    const sendMessage = message => window.tellGame ? window.tellGame(message) : console.log(message);

    const endLevel = result => {
        if (!isOver) {
            isOver = true;
            sendMessage(`playable_level_complete?playable_level_result=${result}`);
        }
    };

    /**
     * Closes the page. While the level can still be won, the player has to press twice. Quick presses right after the
     * first one count as a part of it. After 0.9 s all of them count, so that fast players can leave.
     */
    const leave = () => {
        const now = performance.now();
        const isRepeat = now - leavePressedAt < 300 && now - askedAt < 900;
        leavePressedAt = now;
        if (hasWon) {
            endLevel("Success");
        } else if (!isAskingToLeave) {
            isAskingToLeave = true;
            askedAt = now;
            animate(0.25, progress => questionScale = 0.8 + 0.2 * easeOutBack(progress));
        } else if (!isRepeat) {
            endLevel("Exit");
        }
    };

    const reportWin = () => {
        if (!hasWon) {
            hasWon = true;
            isAskingToLeave = false;
            sendMessage("playable_level_won");
        }
    };

    /**
     * Counts a correct move, before its animation starts. After the last one the level is won, even if the player
     * leaves during the animation.
     */
    const countCorrectMove = () => {
        if (++correctMoves === state.total) {
            reportWin();
        }
    };

    /** Shows a correct move in the bar, after its animation. */
    const showProgress = () => {
        const from = state.shownProgress, to = ++state.done / state.total;
        animate(0.35, progress => state.shownProgress = from + (to - from) * easeOut(progress));
    };

    /** Ends the level after some time to look at the result. */
    const win = async (seconds = 1.6, text = texts.won) => {
        reportWin();
        state.help = text;
        play("win");
        await wait(seconds);
        endLevel("Success");
    };

    /**
     * Uses up a try after a wrong move. After the last one, calls `showAnswer`, waits until the player continues, and
     * returns all tries. Resolves to whether the answer was shown: the game then asks for it again at the end.
     */
    const loseTry = async showAnswer => {
        if (--state.tries > 0) {
            return false;
        }
        const help = state.help;
        state.help = texts.lost;
        redraw();
        await showAnswer();
        redraw();
        await new Promise(resolve => playOn = resolve);
        playOn = null;
        state.tries = state.maxTries;
        state.help = help;
        return true;
    };

    /** Accepts a word that isn't the answer, without using up a try. */
    const acceptOtherWord = word => {
        state.comment = texts.otherWord.replace("{X}", word);
        play("drop");
        redraw();
    };

    /** Moves the current one of the remaining steps to the end. */
    const postpone = steps => steps.push(...steps.splice(state.done, 1));

    // ---- Hints

    /** Whether the first level of the game explains itself, because the player hasn't done anything yet. */
    const isExplaining = () => LEVEL.number === 1 && !hasInput;

    /** Whether the player hasn't done anything for some time. */
    const needsHint = () =>
        !hasWon && state.tries !== 0 && performance.now() - lastInputAt >= (isExplaining() ? 2500 : hintDelay);

    /** Lets `isHintVisible` blink while the player needs a hint. */
    const blinkHint = async () => {
        while (!hasWon) {
            await wait(0.8);
            if (isHintVisible || needsHint()) {
                isHintVisible = !isHintVisible && needsHint();
                redraw();
            }
        }
    };

    /**
     * Starts the level. `drag` has the optional functions `down`, `move`, `up` and `cancel`. The backspace key calls
     * `back`.
     */
    const start = ({ total, help, tries = null, draw: paint, drag, back = () => { } }) => {
        Object.assign(state, { total, help, tries, maxTries: tries });
        lastInputAt = performance.now();
        drawGame = paint;
        dragHandler = drag;
        takeBack = back;
        resize();
        setTimeout(updateMusic, 500);
        blinkHint();
    };

    return {
        context, palette, foundColors, tileStyles, texts, isMirrored, isJoined, state,
        mixColors, roundRect, drawTile, drawCard, drawTray, drawSlot, drawTick, drawText, fitLines, wrapText,
        addButton, drawPlayOn, isPressed, shift, play, redraw, animate, shake, wait, pause, easeOut, easeOutBack,
        countCorrectMove, showProgress, win, loseTry, acceptOtherWord, postpone, isExplaining, needsHint, start,
        level: LEVEL.number,
        get isWide() { return isWide; },

        /** In a wide window, right-to-left languages swap the column and the playing field by these offsets. */
        get columnOffset() { return isWide && isMirrored ? 1312 : 0; },
        get fieldOffset() { return isWide && isMirrored ? -608 : 0; },

        /** Whether to highlight a hint now. */
        get isHintVisible() { return isHintVisible; },

        /** Whether the result has been sent. Games must ignore input from then on. */
        get isOver() { return isOver; },
    };
})();
