// Pairs: find two pictures that make a word, such as a sun and a flower. After the last wrong pair, the game shows a
// correct one, which returns after all others.
{
    const { context, palette, foundColors, tileStyles, texts } = ui;
    const tileWidth = 236, tileHeight = 210;
    const maxTries = 5;
    const tiles = texts.pairs.flatMap(({ text, firstLetter, pictures }, pair) =>
        pictures.map(emoji => ({ pair, emoji, text, firstLetter })));
    for (let index = tiles.length - 1; index > 0; index--) {
        const other = Math.floor(Math.random() * (index + 1));
        [tiles[index], tiles[other]] = [tiles[other], tiles[index]];
    }

    // `turned` runs from 0 (face down) to 1 (face up) at the start of the level.
    tiles.forEach(tile => Object.assign(tile, { turned: 0, hop: 0, shake: 0, isFound: false }));
    let selected = [], isReady = false;

    // The last two tiles that don't belong together, while they are gray.
    let wrong = [];

    // The pair that is shown after the last try, and the pairs that were shown. They return after all others.
    let answer = null;
    const postponed = new Set();
    const isPostponed = tile =>
        postponed.has(tile.pair) && tiles.some(other => !other.isFound && !postponed.has(other.pair));

    const press = tile => {
        if (!isReady || tile.isFound || isPostponed(tile) || ui.state.tries === 0) {
            return;
        }
        if (selected.length === 0) {
            selected = [tile];
            ui.play("pick");
            return;
        }
        const both = [selected[0], tile];
        selected = [];
        if (both[0] === tile) {
            return;
        }
        if (both[0].pair !== tile.pair) {
            refuse(both);
            return;
        }
        ui.countCorrectMove();
        both.forEach(one => {
            one.isFound = true;
            ui.animate(0.4, progress => one.hop = Math.sin(Math.PI * progress));
        });
        ui.showProgress();
        ui.play(`note_${1 + ui.state.done % 5}`);
        if (ui.state.done === ui.state.total) {
            ui.win();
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
        showAsWrong(both);
        const { pair } = both[0];
        if (await ui.loseTry(() => answer = pair)) {
            answer = null;
            postponed.add(pair);
            ui.redraw();
        }
    };

    const showAsWrong = async both => {
        wrong = both;
        await ui.wait(0.6);
        if (wrong === both) {
            wrong = [];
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
        if (selected.includes(tile)) {
            return tileStyles.highlighted;
        }
        return isPostponed(tile) || wrong.includes(tile) ? tileStyles.disabled : tileStyles.normal;
    };

    /** The text below a picture: the word of a found or shown pair, or its first letter as a hint. */
    const getCaption = tile => {
        if (tile.isFound || tile.pair === answer) {
            return tile.text;
        }
        const hinted = selected[0] ?? tiles.find(other => !other.isFound && !isPostponed(other));
        return ui.isHintVisible && tile === hinted ? `${tile.firstLetter}…` : "";
    };

    const drawPicture = (tile, y) => {
        const caption = getCaption(tile);
        const lines = ui.fitLines(caption, 38, 212);
        const [middle, size] = lines.length > 1 ? [y + 62, 70] : caption ? [y + 76, 88] : [y + 100, 104];
        if (tile.isFound) {
            context.fillStyle = ui.mixColors(foundColors[tile.pair], "#ffffff", 0.68);
            context.beginPath();
            context.arc(tileWidth / 2, middle, 0.73 * size, 0, 2 * Math.PI);
            context.fill();
        }
        ui.drawText(tile.emoji, tileWidth / 2, middle, size);
        lines.forEach((line, index) => {
            const lineY = y + 170 - 38 * (lines.length - 1 - index);
            ui.drawText(line, tileWidth / 2, lineY, 38, { width: 212, color: palette.foundText });
        });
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
            if (isFaceUp) {
                drawPicture(tile, y);
            }
            context.restore();
            ui.addButton(x, y, tileWidth, tileHeight, tile.press ??= () => press(tile));
        });
        ui.drawPlayOn(...ui.isWide ? [320, 560] : [540, 1540]);
    };

    // The last level plays with the sound of the words. In Arabic and Hindi, it has proverbs.
    const help = ui.level === 6 ? texts.soundHelp : texts.help;
    ui.start({ total: texts.pairs.length, help, tries: maxTries, draw });

    const showTiles = async () => {
        await Promise.all(tiles.map((tile, index) =>
            ui.animate(0.28, progress => tile.turned = ui.easeOut(progress), 0.3 + 0.03 * index)));
        isReady = true;
        ui.redraw();
    };
    showTiles();
}
