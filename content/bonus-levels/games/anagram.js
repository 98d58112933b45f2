// Four words of a category, whose letters lie in a muddle. What is right stays, the rest goes back.
{
    const { pen, palette, glazes, coats, texts, isMirrored } = clay;
    const tries = 5;
    const glaze = glazes[LEVEL.number % glazes.length];
    let word, keys, shake = 0, isBusy = false, pulse = 0;

    const begin = () => {
        word = texts.words[clay.state.done];
        keys = word.muddle.map((letter, place) => ({ letter, home: place, slot: null, part: 0, press: () => press(keys[place]) }));
        isBusy = false;
        clay.redraw();
    };

    const columns = () => [0, 1, 2, 3, 4, 3, 3, 4, 4][word.muddle.length];
    const homeOf = key => {
        const [all, row] = [columns(), Math.floor(key.home / columns())];
        const inRow = Math.min(all, word.muddle.length - all * row);
        return { x: 540 + 260 * (key.home % all - (inRow - 1) / 2), y: 1026 + 260 * row };
    };
    const slotWidth = () => Math.min(180, (980 - 12 * (word.letters.length - 1)) / word.letters.length);
    const slotOf = slot => {
        const [width, count] = [slotWidth(), word.letters.length];
        const start = 540 - (width * count + 12 * (count - 1)) / 2;
        return { x: start + (width + 12) * (isMirrored ? count - 1 - slot : slot) + width / 2, y: 715 };
    };
    const nextSlot = () => word.letters.findIndex((_, slot) => !keys.some(key => key.slot === slot));
    const isRight = key => key.letter === word.letters[key.slot];
    const travel = (key, to) => {
        const from = key.part;
        return clay.move(0.22, part => key.part = from + (to - from) * clay.out(part));
    };

    const press = async key => {
        if (isBusy || key.isLeaving || clay.isOver) {
            return;
        }
        if (key.slot !== null) {
            clay.play("pick", 0.4);
            key.isLeaving = true;
            await travel(key, 0);
            [key.slot, key.isLeaving] = [null, false];
            clay.redraw();
            return;
        }
        key.slot = nextSlot();
        clay.play("drop", 0.6);
        const isLast = isBusy = nextSlot() < 0;
        if (isLast && keys.every(other => isRight(other) && !other.isLeaving)) {
            clay.count();
        }
        await travel(key, 1);
        if (isLast && nextSlot() < 0) {
            await check();
        } else if (isLast) {
            // Another letter was still on its way back.
            isBusy = false;
        }
    };

    const check = async () => {
        const astray = keys.filter(key => !isRight(key));
        if (astray.length === 0) {
            clay.play(`note_${1 + clay.state.done}`);
            clay.advance();
            if (clay.state.done === clay.state.all) {
                clay.win();
                return;
            }
            await clay.wait(0.9);
            begin();
            return;
        }

        await clay.move(0.3, part => shake = 8 * Math.sin(6 * Math.PI * part) * (1 - part));
        if (await clay.slip()) {
            return;
        }
        await Promise.all(astray.map(key => travel(key, 0)));
        astray.forEach(key => key.slot = null);
        isBusy = false;
        clay.redraw();
    };

    const drawWords = () => {
        const [columns, width, height] = clay.isWide ? [2, 576, 366] : [4, 1016, 226];
        const wide = (width - 16) / columns;
        clay.slab(32, 300, width, height, coats.porcelain, { corner: 40 });
        clay.write(texts.category, 32 + width / 2, 340, 42, { weight: 800, spacing: 0.08, width: width - 116 });
        texts.words.forEach(({ text }, place) => {
            const column = place % columns;
            const [x, y] = [42 + wide * (isMirrored ? columns - 1 - column : column), 376 + 140 * Math.floor(place / columns)];
            const isFound = place < clay.state.done;
            clay.round(pen, x, y, wide - 4, 130, 26);
            pen.fillStyle = isFound ? glaze : "#e9dfca";
            pen.fill();
            clay.write(isFound ? text : isMirrored ? "؟" : "?", x + wide / 2 - 2, y + 65, 46, { width: wide - 36, colour: isFound ? palette.found : palette.soft });
        });
    };

    const draw = () => {
        clay.shift({ x: 0, y: 100 }, drawWords);
        clay.shift({ x: 740, y: word.muddle.length > columns() ? -460 : -330 }, drawKeys);
    };

    const drawKeys = () => {
        clay.tray(32, 597, 1016, 236);
        const width = slotWidth();
        const isSolved = keys.every(key => key.part === 1 && isRight(key));
        word.letters.forEach((_, slot) => clay.place(slotOf(slot).x - width / 2, 615, width, 200, 30, slot === nextSlot()));

        const first = keys.find(key => key.slot === null && key.letter === word.letters[nextSlot()]);
        for (const key of keys) {
            const home = homeOf(key);
            if (key.slot !== null) {
                pen.globalAlpha = 0.42;
                clay.card(home.x - 118, home.y - 112, 236, 236, 64);
                pen.globalAlpha = 1;
            }
        }
        for (const key of keys) {
            const [home, slot] = [homeOf(key), key.slot === null ? null : slotOf(key.slot)];
            const part = slot ? key.part : 0;
            const x = slot ? home.x + (slot.x - home.x) * part + (isBusy ? shake : 0) : home.x;
            const y = slot ? home.y + (slot.y - home.y) * part : home.y;
            const [wide, high] = [236 + (width - 236) * part, 236 - 36 * part];
            const coat = isSolved ? coats.glazed(glaze) : pulse > 0 && key === first ? coats.target : coats.porcelain;
            if (part > 0 && part < 1) {
                pen.save();
                pen.translate(x, y);
                pen.scale(wide / 236, high / 236);
                clay.slab(-118, -112, 236, 236, coat, { corner: 64, depth: 12 });
                pen.restore();
            } else {
                const [corner, depth] = part ? [Math.min(30, 0.25 * width), 10] : [64, 12];
                clay.slab(x - wide / 2, y - (high - depth) / 2, wide, high, coat, { corner, depth, sunk: clay.isPressed(key.press) && !part ? 9 : 0 });
            }
            clay.write(key.letter, x, y, 130 - 26 * part, { weight: 800, width: wide - 16 });
            clay.button(x - wide / 2, y - high / 2, wide, high, key.press);
        }
    };

    word = texts.words[0];
    begin();
    clay.start({ all: texts.words.length, help: texts.help, tries, draw });

    const show = async () => {
        await clay.wait(2.5);
        while (clay.state.done === 0 && !keys.some(key => key.slot !== null) && !clay.isOver) {
            pulse = 1 - pulse;
            clay.redraw();
            await clay.wait(0.8);
        }
        pulse = 0;
    };
    show();
}
