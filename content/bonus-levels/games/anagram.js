// Anagram: put the letters of four words in order, which belong to one category. In some languages, the letters spell
// another word at first: BOREDOM hides a BEDROOM. After a wrong answer, the correct letters are marked and stay in
// place.
{
    const { context, palette, tileStyles, texts, isMirrored, isJoined } = ui;
    const maxTries = 5;

    // The last levels show their category only after the first word, correct or not.
    let hasFoundWord = false;
    const isCategoryHidden = () => ui.level >= 5 && !hasFoundWord && ui.state.tries > 0 && texts.words[0].shown;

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

    const getWidth = () => Math.min(180, (980 - 12 * (word.letters.length - 1)) / word.letters.length);
    const getX = index => {
        const width = getWidth(), count = word.letters.length;
        const left = 540 - (width * count + 12 * (count - 1)) / 2;
        return left + (width + 12) * (isMirrored ? count - 1 - index : index);
    };
    const isPlaced = tile => tile.slot !== null && !tile.isReturning;
    const findNextSlot = () =>
        word.letters.findIndex((_, slot) => !tiles.some(tile => tile.slot === slot && isPlaced(tile)));
    const getPlacedLetters = () => tiles
        .filter(isPlaced)
        .sort((one, other) => one.slot - other.slot)
        .map(tile => tile.letter);
    const isCorrect = tile => tile.letter === word.letters[tile.slot];

    /** Moves a tile to its slot (1) or back (0). Resolves to false if another movement has replaced this one. */
    const moveTile = async (tile, to) => {
        const from = tile.progress;
        const move = tile.move = {};
        await ui.animate(0.22, progress => {
            if (tile.move === move) {
                tile.progress = from + (to - from) * ui.easeOut(progress);
            }
        });
        return tile.move === move;
    };

    const press = async tile => {
        if (isBusy || tile.isFixed || ui.isOver) {
            return;
        }
        if (isPlaced(tile)) {
            ui.play("pick");
            tile.isReturning = true;
            if (await moveTile(tile, 0)) {
                tile.slot = null;
                tile.isReturning = false;
                ui.redraw();
            }
            return;
        }
        // Fast players also place a tile again that is still returning.
        tile.slot = findNextSlot();
        tile.isReturning = false;
        const isLast = findNextSlot() < 0;
        isBusy = isLast;
        if (isLast && tiles.every(isCorrect)) {
            ui.countCorrectMove();
        }
        await moveTile(tile, 1);
        ui.play("drop");
        if (isLast) {
            await checkWord();
        }
    };

    /** Takes back the last letter. */
    const takeBack = () => {
        const placed = tiles.filter(tile => isPlaced(tile) && !tile.isFixed);
        placed.sort((one, other) => other.slot - one.slot)[0]?.press();
    };

    const checkWord = async () => {
        const wrongTiles = tiles.filter(tile => !isCorrect(tile));
        if (wrongTiles.length === 0) {
            hasFoundWord = true;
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

        const other = texts.others.find(({ letters }) => letters.join() === getPlacedLetters().join());
        if (other) {
            hasFoundWord = true;
            ui.acceptOtherWord(other.text);
            await ui.wait(0.9);
            await returnTiles(tiles.filter(tile => !tile.isFixed));
            isBusy = false;
            ui.redraw();
            return;
        }

        tiles.forEach(tile => tile.isFixed = isCorrect(tile));
        ui.play("wrong");
        await ui.shake(offset => shake = offset);
        if (await ui.loseTry(() => showAnswer(wrongTiles))) {
            ui.postpone(texts.words);
            startWord();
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
        const unknown = isMirrored ? "؟" : "?";
        ui.drawTile(32, 300, width, height, tileStyles.normal, { corner: 40 });
        ui.drawText(isCategoryHidden() ? unknown : texts.category, 32 + width / 2, 340, 42, {
            weight: 800, spacing: 0.08, width: width - 116,
        });
        texts.words.forEach((other, index) => {
            const column = index % columns;
            const x = 42 + cellWidth * (isMirrored ? columns - 1 - column : column);
            const y = 376 + 140 * Math.floor(index / columns);
            const isFound = index < ui.state.done;
            ui.roundRect(context, x, y, cellWidth - 4, 130, 26);
            context.fillStyle = isFound ? palette.solved : other === word ? palette.highlight : "#e9dfca";
            context.fill();
            const color = isFound || other === word ? palette.foundText : palette.secondaryText;
            ui.drawText(isFound ? other.text : other.shown ?? unknown, x + cellWidth / 2 - 2, y + 65, 46, {
                width: cellWidth - 36, color,
            });
        });
    };

    /** The tile to press next, or one in a wrong slot. */
    const findHint = () => tiles.find(tile => tile.slot !== null && !isCorrect(tile))
        ?? tiles.find(tile => tile.slot === null && tile.letter === word.letters[findNextSlot()]);

    const drawTiles = () => {
        // Languages with joined letters also show the word as it is written, between the slots and the other tiles.
        const slotY = 615, homeY = isJoined ? 945 : 905;
        const width = getWidth(), height = 200, corner = Math.min(30, 0.25 * width);
        ui.drawTray(32, 597, 1016, 236);
        const isSolved = ui.state.tries > 0 && tiles.every(tile => tile.progress === 1 && isCorrect(tile));
        const nextSlot = findNextSlot();
        word.letters.forEach((_, slot) => ui.drawSlot(getX(slot), slotY, width, height, 30, slot === nextSlot));
        for (const tile of tiles.filter(({ slot }) => slot !== null)) {
            context.globalAlpha = 0.42;
            ui.drawCard(getX(tile.home), homeY, width, height, corner);
            context.globalAlpha = 1;
        }

        if (isJoined) {
            ui.drawText(getPlacedLetters().join(""), 540, 888, 60, { weight: 800 });
        }

        const hint = ui.isHintVisible && !isBusy ? findHint() : null;
        for (const tile of tiles) {
            const progress = tile.slot === null ? 0 : tile.progress;
            const homeX = getX(tile.home), slotX = tile.slot === null ? homeX : getX(tile.slot);
            const x = homeX + (slotX - homeX) * progress + (isBusy && !tile.isFixed ? shake : 0);
            const y = homeY + (slotY - homeY) * progress;
            const isRevealed = ui.state.tries === 0 && tile.slot !== null;
            const unsolvedStyle = tile === hint || isRevealed ? tileStyles.highlighted : tileStyles.normal;
            const style = isSolved || tile.isFixed ? tileStyles.found(palette.solved) : unsolvedStyle;
            const sunk = ui.isPressed(tile.press) && !progress ? 8 : 0;
            ui.drawTile(x, y, width, height, style, { corner, sunk });
            ui.drawText(tile.letter, x + width / 2, y + 95 + sunk, 110, { weight: 800, width: width - 16 });
            if (!tile.isFixed) {
                ui.addButton(x, y, width, height, tile.press, isPlaced(tile) ? "" : tile.letter);
            }
        }
        ui.drawPlayOn(540, 1260);
    };

    const draw = () => {
        ui.shift({ x: ui.columnOffset, y: 100 }, drawWords);
        ui.shift({ x: 740 + ui.fieldOffset, y: -330 }, drawTiles);
    };

    startWord();
    ui.start({ total: texts.words.length, help: texts.help, tries: maxTries, draw, back: takeBack });
}
