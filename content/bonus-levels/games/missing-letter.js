// Missing letter: complete the word that belongs to a picture.
{
    const { context, palette, tileStyles, texts, isMirrored } = ui;
    const maxTries = 5;

    // `landing` is the correct letter on its way into the word, with the progress of its animation.
    let round = texts.rounds[0], wrongChoices = new Set(), landing = null;
    let shake = 0, pictureProgress = 1;

    const startRound = () => {
        round = texts.rounds[ui.state.done];
        wrongChoices = new Set();
        landing = null;
        shake = 0;
        ui.animate(0.35, progress => pictureProgress = ui.easeOutBack(progress));
    };

    /** Moves a letter into the gap. */
    const land = choice => {
        landing = { choice, progress: 0 };
        return ui.animate(0.25, progress => landing.progress = ui.easeOut(progress));
    };

    const press = async choice => {
        if (landing || wrongChoices.has(choice) || ui.isOver || ui.state.tries === 0) {
            return;
        }
        if (choice !== round.letters[round.gap]) {
            wrongChoices.add(choice);
            ui.shake(offset => shake = offset);
            await ui.loseTry(() => land(round.letters[round.gap]));
            return;
        }
        ui.countCorrectMove();
        ui.play("drop");
        await land(choice);
        ui.play(`note_${1 + ui.state.done % 5}`);
        ui.showProgress();
        if (ui.state.done === ui.state.total) {
            ui.win();
            return;
        }
        await ui.wait(0.9);
        startRound();
    };

    const draw = () => {
        ui.shift({ x: -220, y: 130 }, () => {
            ui.drawCard(289, 316, 502, 484, 56);
            ui.drawText(round.emoji, 540, 558, 330 * (0.9 + 0.1 * pictureProgress));
        });
        ui.shift({ x: 740, y: -580 }, drawLetters);
    };

    const drawLetters = () => {
        const isLost = ui.state.tries === 0;
        const completeStyle = isLost ? tileStyles.highlighted : tileStyles.found(palette.solved);
        const isComplete = landing?.progress === 1;

        const count = round.letters.length;
        const width = Math.min(180, (980 - 12 * (count - 1)) / count);
        const left = 540 - (width * count + 12 * (count - 1)) / 2;
        const getX = index => left + (width + 12) * (isMirrored ? count - 1 - index : index);
        ui.drawTray(32, 862, 1016, 216);
        round.letters.forEach((letter, index) => {
            if (index === round.gap && !isComplete) {
                ui.drawSlot(getX(index), 880, width, 180, 30, true);
                return;
            }
            const style = isComplete ? completeStyle : tileStyles.normal;
            ui.drawTile(getX(index), 880, width, 180, style, { corner: Math.min(30, 0.25 * width) });
            ui.drawText(letter, getX(index) + width / 2, 965, 104, { weight: 800, width: width - 16 });
        });

        round.choices.forEach((choice, index) => {
            const x = 32 + 260 * index;
            if (landing?.choice === choice) {
                context.globalAlpha = 0.42;
                ui.drawCard(x, 1142, 236, 236, 64);
                context.globalAlpha = 1;
                return;
            }

            round.actions ??= round.choices.map(other => () => press(other));
            const action = round.actions[index];
            const isWrong = wrongChoices.has(choice);
            const isHinted = ui.isHintVisible && choice === round.letters[round.gap];
            const style = isWrong ? tileStyles.disabled : isHinted ? tileStyles.highlighted : tileStyles.normal;
            const offset = isWrong ? shake : 0;
            const sunk = ui.isPressed(action) && !isWrong ? 9 : 0;
            const color = style.text ?? palette.text;
            ui.drawTile(x + offset, 1142, 236, 236, style, { corner: 64, depth: 12, sunk });
            ui.drawText(choice, x + 118 + offset, 1254, 130, { weight: 800, color, width: 200 });
            ui.addButton(x, 1142, 236, 236, action, choice);
        });
        if (landing && !isComplete) {
            const progress = landing.progress;
            const interpolate = (from, to) => from + (to - from) * progress;
            const x = interpolate(32 + 260 * round.choices.indexOf(landing.choice) + 118, getX(round.gap) + width / 2);
            const y = interpolate(1254, 965);
            const maxWidth = interpolate(236, width - 16);
            ui.drawText(landing.choice, x, y, interpolate(130, 104), { weight: 800, width: maxWidth });
        }
    };

    ui.start({ total: texts.rounds.length, help: texts.help, tries: maxTries, draw });
}
