// A picture and its word, in which a letter is missing.
{
    const { pen, palette, glazes, coats, texts, isMirrored } = clay;
    const tries = 5;
    let round, wrong, landing, shake, arrival, pulse = 0;

    const begin = () => {
        round = texts.rounds[clay.state.done];
        [wrong, landing, shake] = [new Set(), null, 0];
        clay.move(0.35, part => arrival = clay.back(part));
    };

    const press = async choice => {
        if (landing || wrong.has(choice) || clay.isOver || clay.state.tries === 0) {
            return;
        }
        if (choice !== round.letters[round.gap]) {
            wrong.add(choice);
            clay.move(0.25, part => shake = 8 * Math.sin(6 * Math.PI * part) * (1 - part));
            await clay.slip();
            return;
        }
        landing = { choice, part: 0 };
        clay.count();
        clay.play("drop");
        await clay.move(0.25, part => landing.part = clay.out(part));
        clay.play(`note_${1 + clay.state.done % 5}`);
        clay.advance();
        if (clay.state.done === clay.state.all) {
            clay.win();
            return;
        }
        await clay.wait(0.9);
        begin();
    };

    const draw = () => {
        const glaze = glazes[texts.rounds.indexOf(round) % glazes.length];
        const isDone = landing?.part === 1;
        const grown = 0.9 + 0.1 * arrival;
        clay.shift({ x: -220, y: 130 }, () => {
            clay.card(289, 316, 502, 484, 56);
            clay.write(round.emoji, 540, 558, 330 * grown);
        });
        clay.shift({ x: 740, y: -580 }, () => drawField(glaze, isDone));
    };

    const drawField = (glaze, isDone) => {
        const count = round.letters.length;
        const width = Math.min(180, (980 - 12 * (count - 1)) / count);
        const start = 540 - (width * count + 12 * (count - 1)) / 2;
        const xOf = place => start + (width + 12) * (isMirrored ? count - 1 - place : place);
        clay.tray(32, 862, 1016, 216);
        round.letters.forEach((letter, place) => {
            if (place === round.gap && !isDone) {
                clay.place(xOf(place), 880, width, 180, 30, true);
                return;
            }
            clay.slab(xOf(place), 880, width, 180, isDone ? coats.glazed(glaze) : coats.porcelain, { corner: Math.min(30, 0.25 * width) });
            clay.write(letter, xOf(place) + width / 2, 965, 104, { weight: 800, width: width - 16 });
        });

        round.choices.forEach((choice, place) => {
            const x = 32 + 260 * place;
            const isWrong = wrong.has(choice);
            if (landing?.choice === choice) {
                pen.globalAlpha = 0.42;
                clay.card(x, 1142, 236, 236, 64);
                pen.globalAlpha = 1;
                return;
            }
            const action = round.actions?.[place] ?? (round.actions ??= round.choices.map(other => () => press(other)))[place];
            const coat = isWrong ? coats.disabled : pulse > 0 && choice === round.letters[round.gap] ? coats.target : coats.porcelain;
            clay.slab(x + (isWrong ? shake : 0), 1142, 236, 236, coat, { corner: 64, depth: 12, sunk: clay.isPressed(action) && !isWrong ? 9 : 0 });
            clay.write(choice, x + 118 + (isWrong ? shake : 0), 1254, 130, { weight: 800, colour: coat.text ?? palette.ink, width: 200 });
            clay.button(x, 1142, 236, 236, action);
        });
        if (landing && !isDone) {
            const from = 32 + 260 * round.choices.indexOf(landing.choice) + 118;
            const to = xOf(round.gap) + width / 2;
            const [x, y] = [from + (to - from) * landing.part, 1254 + (965 - 1254) * landing.part];
            clay.write(landing.choice, x, y, 130 - 26 * landing.part, { weight: 800, width: 236 + (width - 16 - 236) * landing.part });
        }
    };

    arrival = 1;
    round = texts.rounds[0];
    [wrong, landing, shake] = [new Set(), null, 0];
    clay.start({ all: texts.rounds.length, help: texts.help, tries, draw });

    // Nobody has to guess how the first one is done.
    const show = async () => {
        await clay.wait(2.5);
        while (clay.state.done === 0 && !landing && !clay.isOver) {
            pulse = 1 - pulse;
            clay.redraw();
            await clay.wait(0.8);
        }
        pulse = 0;
    };
    show();
}
