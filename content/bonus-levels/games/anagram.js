// Anagram: put the letters of four words in order, which belong to one category. After a wrong answer, the correct
// letters are marked and stay in place.
{
    const { context, palette, tileStyles, texts, isMirrored } = ui;
    const maxTries = 5;

    // The current word and its tiles. `slot` is a tile's position in the word, or null. `progress` runs from 0 (at
    // home) to 1 (in the slot). `isFixed` marks correct letters after a wrong answer.
    let word, tiles;
    let shake = 0, isBusy = false;

    const startWord = () => {
        word = texts.words[ui.state.done];
        tiles = word.scrambled.map((letter, home) => {
            const tile = { letter, home, slot: null, progress: 0, isReturning: false, isFixed: false };
            tile.press = () => press(tile);
            return tile;
        });
        isBusy = false;
        ui.redraw();
    };

    // Tiles per row, by the number of letters.
    const getColumns = () => [0, 1, 2, 3, 4, 3, 3, 4, 4][word.scrambled.length];
    const getHomePosition = tile => {
        const columns = getColumns(), row = Math.floor(tile.home / columns);
        const tilesInRow = Math.min(columns, word.scrambled.length - columns * row);
        return { x: 540 + 260 * (tile.home % columns - (tilesInRow - 1) / 2), y: 1026 + 260 * row };
    };
    const getSlotWidth = () => Math.min(180, (980 - 12 * (word.letters.length - 1)) / word.letters.length);
    const getSlotPosition = slot => {
        const width = getSlotWidth(), count = word.letters.length;
        const left = 540 - (width * count + 12 * (count - 1)) / 2;
        return { x: left + (width + 12) * (isMirrored ? count - 1 - slot : slot) + width / 2, y: 715 };
    };
    const findNextSlot = () => word.letters.findIndex((_, slot) => !tiles.some(tile => tile.slot === slot));
    const isCorrect = tile => tile.letter === word.letters[tile.slot];
    const moveTile = (tile, to) => {
        const from = tile.progress;
        return ui.animate(0.22, progress => tile.progress = from + (to - from) * ui.easeOut(progress));
    };

    const press = async tile => {
        if (isBusy || tile.isReturning || tile.isFixed || ui.isOver) {
            return;
        }
        if (tile.slot !== null) {
            ui.play("pick", 0.4);
            tile.isReturning = true;
            await moveTile(tile, 0);
            tile.slot = null;
            tile.isReturning = false;
            ui.redraw();
            return;
        }
        tile.slot = findNextSlot();
        ui.play("drop", 0.6);
        const isLast = findNextSlot() < 0;
        isBusy = isLast;
        if (isLast && tiles.every(other => isCorrect(other) && !other.isReturning)) {
            ui.countCorrectMove();
        }
        await moveTile(tile, 1);
        if (isLast && findNextSlot() < 0) {
            await checkWord();
        } else if (isLast) {
            // Another tile was still returning and has left its slot by now.
            isBusy = false;
        }
    };

    const checkWord = async () => {
        const wrongTiles = tiles.filter(tile => !isCorrect(tile));
        if (wrongTiles.length === 0) {
            ui.play(`note_${1 + ui.state.done}`);
            ui.showProgress();
            if (ui.state.done === ui.state.total) {
                ui.win();
                return;
            }
            await ui.wait(0.9);
            startWord();
            return;
        }

        tiles.forEach(tile => tile.isFixed = isCorrect(tile));
        await ui.shake(offset => shake = offset);
        if (await ui.loseTry(() => showAnswer(wrongTiles))) {
            return;
        }
        await returnTiles(wrongTiles);
        isBusy = false;
        ui.redraw();
    };

    const returnTiles = async returning => {
        await Promise.all(returning.map(tile => moveTile(tile, 0)));
        returning.forEach(tile => tile.slot = null);
    };

    const showAnswer = async wrongTiles => {
        await returnTiles(wrongTiles);
        for (const tile of wrongTiles) {
            tile.slot = word.letters.findIndex((letter, slot) =>
                letter === tile.letter && !tiles.some(other => other.slot === slot));
        }
        await Promise.all(wrongTiles.map(tile => moveTile(tile, 1)));
    };

    const drawWords = () => {
        const [columns, width, height] = ui.isWide ? [2, 576, 366] : [4, 1016, 226];
        const cellWidth = (width - 16) / columns;
        ui.drawTile(32, 300, width, height, tileStyles.normal, { corner: 40 });
        ui.drawText(texts.category, 32 + width / 2, 340, 42, { weight: 800, spacing: 0.08, width: width - 116 });
        texts.words.forEach(({ text }, index) => {
            const column = index % columns;
            const x = 42 + cellWidth * (isMirrored ? columns - 1 - column : column);
            const y = 376 + 140 * Math.floor(index / columns);
            const isFound = index < ui.state.done;
            ui.roundRect(context, x, y, cellWidth - 4, 130, 26);
            context.fillStyle = isFound ? palette.solved : "#e9dfca";
            context.fill();
            const shownText = isFound || ui.state.tries === 0 ? text : isMirrored ? "؟" : "?";
            const color = isFound ? palette.foundText : palette.secondaryText;
            ui.drawText(shownText, x + cellWidth / 2 - 2, y + 65, 46, { width: cellWidth - 36, color });
        });
    };

    const drawTiles = () => {
        ui.drawTray(32, 597, 1016, 236);
        const slotWidth = getSlotWidth();
        const isSolved = ui.state.tries > 0 && tiles.every(tile => tile.progress === 1 && isCorrect(tile));
        const nextSlot = findNextSlot();
        word.letters.forEach((_, slot) =>
            ui.drawSlot(getSlotPosition(slot).x - slotWidth / 2, 615, slotWidth, 200, 30, slot === nextSlot));

        for (const tile of tiles.filter(({ slot }) => slot !== null)) {
            const home = getHomePosition(tile);
            context.globalAlpha = 0.42;
            ui.drawCard(home.x - 118, home.y - 112, 236, 236, 64);
            context.globalAlpha = 1;
        }

        const nextTile = tiles.find(tile => tile.slot === null && tile.letter === word.letters[nextSlot]);
        for (const tile of tiles) {
            const home = getHomePosition(tile);
            const target = tile.slot === null ? home : getSlotPosition(tile.slot);
            const progress = tile.slot === null ? 0 : tile.progress;
            const x = home.x + (target.x - home.x) * progress + (isBusy && !tile.isFixed ? shake : 0);
            const y = home.y + (target.y - home.y) * progress;
            const width = 236 + (slotWidth - 236) * progress, height = 236 - 36 * progress;
            const isHinted = ui.isHintVisible && tile === nextTile;
            const isRevealed = ui.state.tries === 0 && tile.slot !== null;
            const unsolvedStyle = isHinted || isRevealed ? tileStyles.highlighted : tileStyles.normal;
            const style = isSolved || tile.isFixed ? tileStyles.found(palette.solved) : unsolvedStyle;
            if (progress > 0 && progress < 1) {
                // Scale the cached picture: a new one for each size would be slow.
                context.save();
                context.translate(x, y);
                context.scale(width / 236, height / 236);
                ui.drawTile(-118, -112, 236, 236, style, { corner: 64, depth: 12 });
                context.restore();
            } else {
                const [corner, depth] = progress ? [Math.min(30, 0.25 * slotWidth), 10] : [64, 12];
                const sunk = ui.isPressed(tile.press) && !progress ? 9 : 0;
                ui.drawTile(x - width / 2, y - (height - depth) / 2, width, height, style, { corner, depth, sunk });
            }
            ui.drawText(tile.letter, x, y, 130 - 26 * progress, { weight: 800, width: width - 16 });
            if (!tile.isFixed) {
                const letter = tile.slot === null ? tile.letter : "";
                ui.addButton(x - width / 2, y - height / 2, width, height, tile.press, letter);
            }
        }
    };

    const draw = () => {
        const hasTwoRows = word.scrambled.length > getColumns();
        ui.shift({ x: 0, y: 100 }, drawWords);
        ui.shift({ x: 740, y: hasTwoRows ? -460 : -330 }, drawTiles);
    };

    startWord();
    ui.start({ total: texts.words.length, help: texts.help, tries: maxTries, draw });
}
