// Pairs: find the tiles that belong together. In most languages, they are words and their pictures, which the player
// turns over two at a time. If all tiles are pictures, they stay open, and two of them make a word: a sun and a flower.
// After the last wrong pair, the game shows a correct one, which returns after all others.
{
    const { context, palette, foundColors, tileStyles, texts } = ui;
    const tileWidth = 236, tileHeight = 210;
    const maxTries = 5;
    const isOpen = texts.pairs.every(({ pictures }) => pictures.length === 2);
    const tiles = texts.pairs.flatMap(({ text, firstLetter, pictures }, pair) =>
        isOpen ? pictures.map(emoji => ({ pair, emoji, text, firstLetter })) : [{ pair, text }, { pair, emoji: pictures[0] }]);
    for (let index = tiles.length - 1; index > 0; index--) {
        const other = Math.floor(Math.random() * (index + 1));
        [tiles[index], tiles[other]] = [tiles[other], tiles[index]];
    }

    // `turned` runs from 0 (face down) to 1 (face up). `isMatched` is set when a pair is pressed, `isFound` when both
    // tiles are face up.
    tiles.forEach(tile => Object.assign(tile, { turned: 0, hop: 0, shake: 0, isMatched: false, isFound: false }));
    let selected = [], isReady = false;

    // The pair that is shown after the last try, and the pairs that were shown. They return after all others.
    let answer = null;
    const postponed = new Set();
    const isPostponed = tile =>
        postponed.has(tile.pair) && tiles.some(other => !other.isMatched && !postponed.has(other.pair));

    const turn = (tile, to, delay = 0) => {
        const from = tile.turned;
        return ui.animate(0.28, progress => tile.turned = from + (to - from) * ui.easeOut(progress), delay);
    };
    const deselect = () => {
        if (!isOpen) {
            selected.forEach(tile => turn(tile, 0));
        }
        selected = [];
    };

    const press = async tile => {
        if (!isReady || tile.isMatched || isPostponed(tile) || ui.state.tries === 0) {
            return;
        }
        if (selected.includes(tile)) {
            if (isOpen) {
                deselect();
            }
            return;
        }

        // A third tile closes the two wrong ones immediately.
        if (selected.length === 2) {
            deselect();
        }
        selected.push(tile);
        const both = selected;
        const isSecond = both.length === 2;
        const isPair = isSecond && both[0].pair === both[1].pair;
        if (isPair) {
            selected = [];
            both.forEach(one => one.isMatched = true);
            ui.countCorrectMove();
        }
        if (!isOpen || !isSecond) {
            ui.play("pick");
        }
        if (!isOpen) {
            await turn(tile, 1);
        }
        if (!isSecond) {
            return;
        }

        if (isPair) {
            both.forEach(one => {
                one.isFound = true;
                ui.animate(0.4, progress => one.hop = Math.sin(Math.PI * progress));
            });
            ui.showProgress();
            ui.play(`note_${1 + ui.state.done % 5}`);
            if (ui.state.done === ui.state.total) {
                ui.win();
            }
            return;
        }

        if (isOpen) {
            selected = [];
            await refuse(both);
            return;
        }
        ui.play("wrong");
        await Promise.all(both.map(one => ui.shake(offset => one.shake = offset)));
        await ui.wait(0.7);
        if (selected === both) {
            deselect();
            ui.redraw();
        }
    };

    /** Reacts to two pictures that don't belong together. */
    const refuse = async both => {
        const other = texts.others.find(({ pictures }) => both.every(tile => pictures.includes(tile.emoji)));
        if (other) {
            both.forEach(tile => ui.animate(0.4, progress => tile.hop = Math.sin(Math.PI * progress)));
            ui.acceptOtherWord(other.text);
            return;
        }
        ui.play("wrong");
        both.forEach(tile => ui.shake(offset => tile.shake = offset));
        const { pair } = both[0];
        if (await ui.loseTry(() => answer = pair)) {
            answer = null;
            postponed.add(pair);
            ui.redraw();
        }
    };

    const getStyle = (tile, isFaceUp) => {
        if (tile.isFound) {
            return tileStyles.found(foundColors[tile.pair]);
        }
        if (!isFaceUp) {
            return tileStyles.faceDown;
        }
        if (tile.pair === answer) {
            return tileStyles.highlighted;
        }
        if (isPostponed(tile)) {
            return tileStyles.disabled;
        }
        return isOpen ? selected.includes(tile) ? tileStyles.highlighted : tileStyles.normal
            : isReady ? tileStyles.highlighted : tileStyles.normal;
    };

    /** The text below a picture: the word of a found or shown pair, or its first letter as a hint. */
    const getCaption = tile => {
        if (tile.isFound || tile.pair === answer) {
            return tile.text;
        }
        const hinted = selected[0] ?? tiles.find(other => !other.isMatched && !isPostponed(other));
        return ui.isHintVisible && tile === hinted ? `${tile.firstLetter}…` : "";
    };

    const drawWord = (tile, y) => {
        const color = tile.isFound ? palette.foundText : palette.text;
        const lines = ui.breakInTwo(tile.text);
        lines.forEach((line, index) => {
            const lineY = y + 100 + 56 * (index - (lines.length - 1) / 2);
            ui.drawText(line, tileWidth / 2, lineY, 46, { width: 204, spacing: 0.02, color });
        });
    };

    const drawPicture = (tile, y) => {
        const caption = isOpen ? getCaption(tile) : "";
        const [middle, size] = caption ? [y + 76, 88] : [y + 100, 104];
        if (tile.isFound) {
            context.fillStyle = ui.mixColors(foundColors[tile.pair], "#ffffff", 0.68);
            context.beginPath();
            context.arc(tileWidth / 2, middle, 0.73 * size, 0, 2 * Math.PI);
            context.fill();
        }
        ui.drawText(tile.emoji, tileWidth / 2, middle, size);
        if (caption) {
            ui.drawText(caption, tileWidth / 2, y + 168, 38, { width: 212, color: palette.foundText });
        }
    };

    const draw = () => {
        // Wide windows swap rows and columns, so that each tile keeps its neighbors.
        const lines = Math.ceil(tiles.length / 4);
        const [columns, rows] = ui.isWide ? [lines, 4] : [4, lines];
        const [left, top] = ui.isWide ? [648 + 124 * (5 - columns) + ui.fieldOffset, 84] : [32, 300 + 111 * (5 - rows)];
        ui.drawTray(left, top, 248 * columns + 24, 222 * rows + 24);
        tiles.forEach((tile, index) => {
            const [short, long] = [index % 4, Math.floor(index / 4)];
            const [column, row] = ui.isWide ? [long, short] : [short, long];
            const x = left + 18 + 248 * column;
            const y = top + 18 + 222 * row - 14 * tile.hop;
            const isFaceUp = tile.turned > 0.5;
            context.save();
            context.translate(x + tileWidth / 2 + tile.shake, 0);
            context.scale(Math.max(0.02, Math.abs(2 * tile.turned - 1)), 1);
            context.translate(-tileWidth / 2, 0);
            ui.drawTile(0, y, tileWidth, tileHeight, getStyle(tile, isFaceUp), { corner: 34 });
            if (isFaceUp && tile.emoji) {
                drawPicture(tile, y);
            } else if (isFaceUp) {
                drawWord(tile, y);
            }
            context.restore();
            ui.addButton(x, y, tileWidth, tileHeight, tile.press ??= () => press(tile));
        });
        ui.drawPlayOn(...ui.isWide ? [320, 560] : [540, 1540]);
    };

    ui.start({ total: texts.pairs.length, help: texts.help, tries: isOpen ? maxTries : null, draw });

    /** Turns all tiles over. Unless they stay open, the player has a few seconds to remember them. */
    const showTiles = async () => {
        await Promise.all(tiles.map((tile, index) => turn(tile, 1, 0.3 + 0.03 * index)));
        if (!isOpen) {
            await ui.wait(2.5);
            await Promise.all(tiles.map((tile, index) => turn(tile, 0, 0.03 * index)));
        }
        isReady = true;
        ui.redraw();
    };
    showTiles();
}
