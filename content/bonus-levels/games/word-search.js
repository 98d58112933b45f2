// Words hide in a square of letters. Drag from one end of a word to the other.
{
    const { pen, palette, glazes, coats, texts, isMirrored } = clay;
    const [size, step, x0, y0] = [8, 118, 32 + 18 + 72, 300 + 18 + 74];
    const field = { x: 740, y: -268 };
    const found = new Map();
    let from = null, to = null, hint = 0, hasPlayed = false;

    // Lines of letters begin where the language begins to read.
    const xOf = column => x0 + step * (isMirrored ? size - 1 - column : column);
    const cellAt = point => {
        const { x, y } = clay.isWide ? field : { x: 0, y: 0 };
        const column = Math.round((point.x - x - x0) / step);
        return { column: isMirrored ? size - 1 - column : column, row: Math.round((point.y - y - y0) / step) };
    };
    const isInside = ({ column, row }) => column >= 0 && row >= 0 && column < size && row < size;

    /** The nearest cell that lies straight or aslant from the first one. */
    const straighten = cell => {
        const [across, down] = [cell.column - from.column, cell.row - from.row];
        const length = Math.max(Math.abs(across), Math.abs(down));
        const turn = Math.round(Math.atan2(down, across) / (Math.PI / 4)) * Math.PI / 4;
        for (let reach = length; reach >= 0; reach--) {
            const end = { column: from.column + reach * Math.round(Math.cos(turn)), row: from.row + reach * Math.round(Math.sin(turn)) };
            if (isInside(end)) {
                return end;
            }
        }
        return from;
    };

    const band = (start, end, fill, ring) => {
        const [x1, y1, x2, y2] = [xOf(start.column), y0 + step * start.row, xOf(end.column), y0 + step * end.row];
        pen.lineCap = "round";
        for (const [colour, width] of ring ? [[ring, 108], [fill, 94]] : [[fill, 100]]) {
            [pen.strokeStyle, pen.lineWidth] = [colour, width];
            pen.beginPath();
            pen.moveTo(x1, y1);
            pen.lineTo(x2 + 0.01, y2);
            pen.stroke();
        }
    };

    const isSame = (one, other) => one.column === other.column && one.row === other.row;

    const look = () => {
        const hit = texts.words.findIndex((word, place) => !found.has(place)
            && (isSame(word.from, from) && isSame(word.to, to) || isSame(word.from, to) && isSame(word.to, from)));
        [from, to] = [null, null];
        if (hit < 0) {
            return;
        }
        hasPlayed = true;
        const glaze = { part: 0 };
        found.set(hit, glaze);
        clay.count();
        clay.play(`note_${Math.min(5, found.size)}`);
        clay.move(0.35, part => glaze.part = clay.out(part));
        clay.advance();
        if (found.size === texts.words.length) {
            clay.win();
        }
    };

    const drawField = () => {
        clay.tray(32, 300, 1016, 1016);
        clay.slab(50, 318, 980, 980, coats.porcelain, { corner: 36, depth: 10 });
        for (const [place, { part }] of found) {
            const { from: start, to: end } = texts.words[place];
            band(start, { column: start.column + (end.column - start.column) * part, row: start.row + (end.row - start.row) * part }, glazes[place]);
        }
        if (from) {
            band(from, to, "#fff3d6", palette.sun);
        } else if (hint > 0) {
            const { from: start, to: end } = texts.words[0];
            const reach = Math.min(1, 1.5 * hint);
            pen.globalAlpha = Math.min(1, 4 * (1 - hint));
            band(start, { column: start.column + (end.column - start.column) * reach, row: start.row + (end.row - start.row) * reach }, "#fff3d6", palette.sun);
            pen.globalAlpha = 1;
        }
        texts.grid.forEach((letters, row) => letters.forEach((letter, column) => clay.write(letter, xOf(column), y0 + step * row, 66)));
    };

    const draw = () => {
        clay.shift(field, drawField);
        texts.words.forEach(({ text }, place) => {
            const column = isMirrored ? 2 - place % 3 : place % 3;
            const [x, y, width] = clay.isWide ? [32, 372 + 112 * place, 576] : [32 + 344 * column, 1348 + 112 * Math.floor(place / 3), 328];
            if (found.has(place)) {
                clay.card(x, y, width, 96, 34, glazes[place]);
                clay.write(text, x + width / 2 - 22, y + 48, 40, { colour: palette.found, width: width - 108 });
                clay.tick(x + width - 42, y + 48, 22);
            } else {
                clay.card(x, y, width, 96, 34);
                clay.write(text, x + width / 2, y + 48, 40, { width: width - 48 });
            }
        });
    };

    clay.start({
        all: texts.words.length,
        help: texts.help,
        draw,
        drag: {
            down: point => {
                const cell = cellAt(point);
                if (isInside(cell) && !clay.isOver && found.size < texts.words.length) {
                    [from, to] = [cell, cell];
                    clay.play("pick", 0.4);
                }
            },
            move: point => {
                if (from) {
                    to = straighten(cellAt(point));
                }
            },
            up: () => from && look(),
        },
    });

    // The first word shows how it is done, until the player does it.
    const show = async () => {
        await clay.wait(1.5);
        while (!hasPlayed && !clay.isOver) {
            if (!from) {
                await clay.move(1.8, part => hint = from || hasPlayed ? 0 : part % 1);
            }
            await clay.wait(2.5);
        }
    };
    show();
}
