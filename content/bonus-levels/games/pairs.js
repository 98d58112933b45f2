// Closed tiles hide words and their pictures. Open two that belong together.
{
    const { pen, palette, glazes, coats, texts } = clay;
    const [width, height] = [236, 210];
    const tiles = texts.pairs.flatMap(({ text, emoji }, pair) => [{ pair, text }, { pair, emoji }]);
    for (let place = tiles.length - 1; place > 0; place--) {
        const other = Math.floor(Math.random() * (place + 1));
        [tiles[place], tiles[other]] = [tiles[other], tiles[place]];
    }
    tiles.forEach(tile => Object.assign(tile, { open: 0, hop: 0, isTaken: false, isFound: false }));
    let open = [], isReady = false;

    const turn = (tile, to, delay = 0) => {
        const from = tile.open;
        return clay.move(0.28, part => tile.open = from + (to - from) * clay.out(part), delay);
    };

    const press = async tile => {
        if (!isReady || tile.isTaken || open.includes(tile)) {
            return;
        }
        // Who opens a third one has seen enough of the two before.
        if (open.length === 2) {
            open.forEach(other => turn(other, 0));
            open = [];
        }
        open.push(tile);
        const both = open, isSecond = both.length === 2, isPair = isSecond && both[0].pair === both[1].pair;
        if (isPair) {
            open = [];
            both.forEach(one => one.isTaken = true);
            clay.count();
        }
        clay.play("pick", 0.5);
        await turn(tile, 1);
        if (!isSecond) {
            return;
        }

        if (isPair) {
            both.forEach(one => {
                one.isFound = true;
                clay.move(0.4, part => one.hop = Math.sin(Math.PI * part));
            });
            clay.advance();
            clay.play(`note_${1 + clay.state.done % 5}`);
            if (clay.state.done === clay.state.all) {
                clay.win();
            }
            return;
        }

        await clay.wait(1);
        if (open === both) {
            open = [];
            both.forEach(one => turn(one, 0));
        }
    };

    const draw = () => {
        const [left, top, columns] = clay.isWide ? [648, 84, 5] : [32, 300, 4];
        clay.tray(left, top, 248 * columns + 24, 222 * tiles.length / columns + 24);
        tiles.forEach((tile, place) => {
            const [x, y] = [left + 18 + 248 * (place % columns), top + 18 + 222 * Math.floor(place / columns) - 14 * tile.hop];
            const isOpen = tile.open > 0.5;
            const coat = tile.isFound ? coats.glazed(glazes[tile.pair]) : isOpen ? isReady ? coats.target : coats.porcelain : coats.stamp;
            const wide = Math.abs(2 * tile.open - 1);
            pen.save();
            pen.translate(x + width / 2, 0);
            pen.scale(Math.max(0.02, wide), 1);
            pen.translate(-width / 2, 0);
            clay.slab(0, y, width, height, coat, { corner: 34 });
            if (isOpen && tile.text) {
                clay.write(tile.text, width / 2, y + 100, 46, { width: 204, spacing: 0.02, colour: tile.isFound ? palette.found : palette.ink });
            } else if (isOpen) {
                if (tile.isFound) {
                    pen.fillStyle = clay.mix(glazes[tile.pair], "#ffffff", 0.68);
                    pen.beginPath();
                    pen.arc(width / 2, y + 100, 76, 0, 2 * Math.PI);
                    pen.fill();
                }
                clay.write(tile.emoji, width / 2, y + 100, 104);
            }
            pen.restore();
            clay.button(x, y, width, height, tile.press ??= () => press(tile));
        });
    };

    clay.start({ all: texts.pairs.length, help: texts.help, draw });

    // All tiles are open for a moment, so that nobody begins in the dark.
    const peek = async () => {
        await Promise.all(tiles.map((tile, place) => turn(tile, 1, 0.3 + 0.03 * place)));
        await clay.wait(2.5);
        await Promise.all(tiles.map((tile, place) => turn(tile, 0, 0.03 * place)));
        isReady = true;
        clay.redraw();
    };
    peek();
}
