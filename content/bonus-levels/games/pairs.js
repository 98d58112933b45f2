// Pairs: turn over two tiles at a time to find the words and their pictures.
{
    const { context, palette, foundColors, tileStyles, texts } = ui;
    const tileWidth = 236, tileHeight = 210;
    const tiles = texts.pairs.flatMap(({ text, emoji }, pair) => [{ pair, text }, { pair, emoji }]);
    for (let index = tiles.length - 1; index > 0; index--) {
        const other = Math.floor(Math.random() * (index + 1));
        [tiles[index], tiles[other]] = [tiles[other], tiles[index]];
    }

    // `turned` runs from 0 (face down) to 1 (face up). `isMatched` is set when a pair is pressed, `isFound` when both
    // tiles are face up.
    tiles.forEach(tile => Object.assign(tile, { turned: 0, hop: 0, shake: 0, isMatched: false, isFound: false }));
    let selected = [], isReady = false;

    const turn = (tile, to, delay = 0) => {
        const from = tile.turned;
        return ui.animate(0.28, progress => tile.turned = from + (to - from) * ui.easeOut(progress), delay);
    };

    const press = async tile => {
        if (!isReady || tile.isMatched || selected.includes(tile)) {
            return;
        }

        // A third tile closes the two wrong ones immediately.
        if (selected.length === 2) {
            selected.forEach(other => turn(other, 0));
            selected = [];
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
        ui.play("pick", 0.5);
        await turn(tile, 1);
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

        await Promise.all(both.map(one => ui.shake(offset => one.shake = offset)));
        await ui.wait(0.7);
        if (selected === both) {
            selected = [];
            both.forEach(one => turn(one, 0));
        }
    };

    const getStyle = (tile, isFaceUp) => {
        if (tile.isFound) {
            return tileStyles.found(foundColors[tile.pair]);
        }
        if (!isFaceUp) {
            return tileStyles.faceDown;
        }
        return isReady ? tileStyles.highlighted : tileStyles.normal;
    };

    const draw = () => {
        const [left, top, columns, rows] = ui.isWide ? [648, 84, 5, 4] : [32, 300, 4, 5];
        ui.drawTray(left, top, 248 * columns + 24, 222 * rows + 24);
        tiles.forEach((tile, index) => {
            // Wide windows swap rows and columns, so that each tile keeps its neighbors.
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
            if (isFaceUp && tile.text) {
                const color = tile.isFound ? palette.foundText : palette.text;
                const lines = ui.breakInTwo(tile.text);
                lines.forEach((line, index) => {
                    const lineY = y + 100 + 56 * (index - (lines.length - 1) / 2);
                    ui.drawText(line, tileWidth / 2, lineY, 46, { width: 204, spacing: 0.02, color });
                });
            } else if (isFaceUp) {
                if (tile.isFound) {
                    context.fillStyle = ui.mixColors(foundColors[tile.pair], "#ffffff", 0.68);
                    context.beginPath();
                    context.arc(tileWidth / 2, y + 100, 76, 0, 2 * Math.PI);
                    context.fill();
                }
                ui.drawText(tile.emoji, tileWidth / 2, y + 100, 104);
            }
            context.restore();
            ui.addButton(x, y, tileWidth, tileHeight, tile.press ??= () => press(tile));
        });
    };

    ui.start({ total: texts.pairs.length, help: texts.help, draw });

    /** Shows all tiles for a few seconds before the player starts. */
    const showTiles = async () => {
        await Promise.all(tiles.map((tile, index) => turn(tile, 1, 0.3 + 0.03 * index)));
        await ui.wait(2.5);
        await Promise.all(tiles.map((tile, index) => turn(tile, 0, 0.03 * index)));
        isReady = true;
        ui.redraw();
    };
    showTiles();
}
