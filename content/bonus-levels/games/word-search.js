// Word search: find the words of a category in a grid of letters, by dragging from one end of a word to the other. The
// list shows only the first letter and the length of some words, in the last levels of all, so that the player has to
// think of them first. At the end, the remaining letters spell a punch line to the title.
{
    const { context, palette, foundColors, tileStyles, texts, isMirrored } = ui;
    const gridSize = 8, cellSize = 118;

    // Center of the upper left cell.
    const gridX = 32 + 18 + 72, gridY = 300 + 18 + 74;
    const getWideWindowOffset = () => ({ x: 740 + ui.fieldOffset, y: -268 });

    // The found words by their index, each with the progress of its animation.
    const found = new Map();

    // The selected cells while the player drags.
    let from = null, to = null;

    // The last wrong selection while it shakes, with its horizontal offset.
    let wrong = null;
    let hint = null;

    // How many of the letters that spell the punch line are highlighted, from 0 to 1.
    let punchLineProgress = 0;

    // In Arabic, column 0 is on the right.
    const getX = column => gridX + cellSize * (isMirrored ? gridSize - 1 - column : column);
    const getY = row => gridY + cellSize * row;
    const findCell = point => {
        const offset = ui.isWide ? getWideWindowOffset() : { x: 0, y: 0 };
        const column = Math.round((point.x - offset.x - gridX) / cellSize);
        const row = Math.round((point.y - offset.y - gridY) / cellSize);
        return { column: isMirrored ? gridSize - 1 - column : column, row };
    };
    const isInGrid = ({ column, row }) => column >= 0 && row >= 0 && column < gridSize && row < gridSize;

    /** Returns the nearest cell that is in a horizontal, vertical or diagonal line with the first cell. */
    const alignWithStart = cell => {
        const columns = cell.column - from.column, rows = cell.row - from.row;
        const angle = Math.round(Math.atan2(rows, columns) / (Math.PI / 4)) * Math.PI / 4;
        for (let length = Math.max(Math.abs(columns), Math.abs(rows)); length >= 0; length--) {
            const end = {
                column: from.column + length * Math.round(Math.cos(angle)),
                row: from.row + length * Math.round(Math.sin(angle)),
            };
            if (isInGrid(end)) {
                return end;
            }
        }
        return from;
    };

    /** The cell, in fractions, at which a growing selection ends. */
    const interpolate = (start, end, progress) => ({
        column: start.column + (end.column - start.column) * progress,
        row: start.row + (end.row - start.row) * progress,
    });

    const drawSelection = (start, end, fill, outline) => {
        context.lineCap = "round";
        for (const [color, width] of outline ? [[outline, 108], [fill, 94]] : [[fill, 100]]) {
            context.strokeStyle = color;
            context.lineWidth = width;
            context.beginPath();
            context.moveTo(getX(start.column), getY(start.row));

            // A line without any length wouldn't be drawn.
            context.lineTo(getX(end.column) + 0.01, getY(end.row));
            context.stroke();
        }
    };

    /** The selected letters of a word, in reading order. */
    const getLetters = ({ from: start, to: end }) => {
        const length = Math.max(Math.abs(end.column - start.column), Math.abs(end.row - start.row));
        return Array.from({ length: length + 1 }, (_, index) => {
            const { column, row } = interpolate(start, end, index / Math.max(1, length));
            return texts.grid[Math.round(row)][Math.round(column)];
        });
    };

    /** The word, or only its first letter and its length if the player has to think of it. */
    const getListText = word => word.isRiddle
        ? getLetters(word).map((letter, index) => index ? "_" : letter).join(" ")
        : word.text;

    const isSameCell = (one, other) => one.column === other.column && one.row === other.row;

    const clearSelection = () => {
        from = null;
        to = null;
    };

    const checkSelection = () => {
        const isSelected = word =>
            isSameCell(word.from, from) && isSameCell(word.to, to)
            || isSameCell(word.from, to) && isSameCell(word.to, from);
        const index = texts.words.findIndex(isSelected);
        const selection = { from, to, offset: 0 };
        clearSelection();
        if (found.has(index) || isSameCell(selection.from, selection.to) && index < 0) {
            return;
        }
        if (index < 0) {
            shakeSelection(selection);
            return;
        }
        const animation = { progress: 0 };
        found.set(index, animation);
        ui.countCorrectMove();
        ui.play(`note_${Math.min(5, found.size)}`);
        ui.animate(0.35, progress => animation.progress = ui.easeOut(progress));
        ui.showProgress();
        if (found.size === texts.words.length) {
            finish();
        }
    };

    const finish = () => {
        if (!texts.lastWords) {
            ui.win();
            return;
        }
        ui.win(4.8, texts.category);
        ui.state.punchLine = { text: texts.lastWords, progress: 0 };
        ui.animate(2, progress => punchLineProgress = ui.state.punchLine.progress = progress, 0.8);
    };

    const shakeSelection = async selection => {
        wrong = selection;
        ui.play("wrong");
        await ui.shake(offset => selection.offset = offset);
        if (wrong === selection) {
            wrong = null;
            ui.redraw();
        }
    };

    const drawGrid = () => {
        ui.drawTray(32, 300, 1016, 1016);
        ui.drawTile(50, 318, 980, 980, tileStyles.normal, { corner: 36, depth: 10 });
        context.globalAlpha = 1 - 0.7 * Math.min(1, 4 * punchLineProgress);
        for (const [index, { progress }] of found) {
            const word = texts.words[index];
            drawSelection(word.from, interpolate(word.from, word.to, progress), foundColors[index]);
        }
        const letterAlpha = context.globalAlpha;
        context.globalAlpha = 1;
        if (from) {
            drawSelection(from, to, "#fff3d6", palette.highlight);
        } else if (wrong) {
            context.save();
            context.translate(wrong.offset, 0);
            drawSelection(wrong.from, wrong.to, tileStyles.disabled.from, tileStyles.disabled.side);
            context.restore();
        } else if (hint) {
            const end = interpolate(hint.from, hint.to, Math.min(1, 1.5 * hint.progress));
            context.globalAlpha = Math.min(1, 4 * (1 - hint.progress));
            drawSelection(hint.from, end, "#fff3d6", palette.highlight);
            context.globalAlpha = 1;
        }
        const lastLetters = texts.lastLetters.slice(0, Math.round(punchLineProgress * texts.lastLetters.length));
        lastLetters.forEach(cell => drawSelection(cell, cell, palette.highlight));
        texts.grid.forEach((letters, row) => letters.forEach((letter, column) => {
            context.globalAlpha = lastLetters.some(cell => isSameCell(cell, { column, row })) ? 1 : letterAlpha;
            ui.drawText(letter, getX(column), getY(row), 66);
        }));
        context.globalAlpha = 1;
    };

    const draw = () => {
        ui.shift(getWideWindowOffset(), drawGrid);
        texts.words.forEach((word, index) => {
            const column = isMirrored ? 2 - index % 3 : index % 3;
            const [x, y, width] = ui.isWide
                ? [32 + ui.columnOffset, 372 + 112 * index, 576]
                : [32 + 344 * column, 1348 + 112 * Math.floor(index / 3), 328];
            if (found.has(index)) {
                ui.drawCard(x, y, width, 96, 34, foundColors[index]);
                const options = { color: palette.foundText, width: width - 108 };
                ui.drawText(word.text, x + width / 2 - 22, y + 48, 40, options);
                ui.drawTick(x + width - 42, y + 48, 22);
            } else {
                ui.drawCard(x, y, width, 96, 34);
                ui.drawText(getListText(word), x + width / 2, y + 48, 44, { width: width - 48 });
            }
        });
    };

    ui.start({
        total: texts.words.length,
        help: texts.help,
        draw,
        drag: {
            down: point => {
                const cell = findCell(point);
                if (isInGrid(cell) && !ui.isOver && found.size < texts.words.length) {
                    from = cell;
                    to = cell;
                    ui.play("pick");
                }
            },
            move: point => {
                if (from) {
                    to = alignWithStart(findCell(point));
                }
            },
            up: () => from && checkSelection(),
            cancel: clearSelection,
        },
    });

    /**
     * While the player needs a hint, highlights the first letter of a word again and again. In the first level, it
     * highlights a complete word to show how to play.
     */
    const showHint = async () => {
        while (found.size < texts.words.length) {
            await ui.wait(1);
            if (ui.needsHint()) {
                const { from, to } = texts.words.find((_, index) => !found.has(index));
                const end = ui.isExplaining() ? to : from;
                await ui.animate(1.8, progress =>
                    hint = ui.needsHint() && progress < 1 ? { from, to: end, progress } : null);
                await ui.wait(1.5);
            }
        }
    };
    showHint();
}
