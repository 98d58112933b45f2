// Missing letter: complete the word that belongs to a picture. In some languages, the missing letters of all words
// spell the answer to a riddle. In later levels, every letter results in a word, and only the riddle tells which one is
// missing.
{
    const { context, palette, tileStyles, texts, isMirrored } = ui;
    const maxTries = 5;

    // The player knows the answer to the riddle after this many correct letters in a row, if at least half of all letters
    // are there. The game then adds the others.
    const lettersToSolve = 3;

    // `landing` is the correct letter on its way into the word, with the progress of its animation.
    let round = texts.rounds[0], wrongChoices = new Set(), landing = null;
    let shake = 0, pictureProgress = 1, correctInARow = 0, isSolved = false;

    // The letters in the answer to the riddle by their places, each with the progress of its animation.
    const collected = new Map();

    const startRound = () => {
        round = texts.rounds[ui.state.done];
        wrongChoices = new Set();
        landing = null;
        shake = 0;
        ui.animate(0.35, progress => pictureProgress = ui.easeOutBack(progress));
    };

    /** Moves a letter into the gap. */
    const land = async choice => {
        landing = { choice, progress: 0 };
        await ui.animate(0.25, progress => landing.progress = ui.easeOut(progress));
        ui.play("drop");
    };

    const press = async choice => {
        if (landing || wrongChoices.has(choice) || ui.isOver || ui.state.tries === 0) {
            return;
        }
        if (choice !== round.letters[round.gap]) {
            wrongChoices.add(choice);
            correctInARow = 0;
            ui.play("wrong");
            ui.shake(offset => shake = offset);
            if (await ui.loseTry(() => land(round.letters[round.gap]))) {
                ui.postpone(texts.rounds);
                startRound();
            }
            return;
        }
        correctInARow = wrongChoices.size ? 0 : correctInARow + 1;
        const remaining = ui.state.total - ui.state.done;
        isSolved = texts.needsRiddle && correctInARow >= lettersToSolve && 2 * (remaining - 1) <= ui.state.total;
        for (let letter = isSolved ? remaining : 1; letter > 0; letter--) {
            ui.countCorrectMove();
        }
        await complete(choice);
        while (isSolved && ui.state.done < ui.state.total) {
            startRound();
            await complete(round.letters[round.gap]);
        }
        if (ui.state.done < ui.state.total) {
            startRound();
        }
    };

    /** Completes the word with its letter, adds the letter to the answer, and leaves time to look at the picture. */
    const complete = async letter => {
        await land(letter);
        ui.play(`note_${1 + ui.state.done % 5}`);
        ui.showProgress();
        const { place } = round;
        ui.animate(0.45, progress => collected.set(place, ui.easeOut(progress)));
        if (ui.state.done === ui.state.total) {
            ui.win(texts.riddle ? 3 : 1.6);
            return;
        }
        await ui.pause(texts.showsPictures ? 0.9 : 1.3);
    };

    const isPictureVisible = () => texts.showsPictures || isSolved || landing?.progress === 1;

    const draw = () => {
        ui.shift({ x: -220 + ui.columnOffset, y: 130 }, () => {
            ui.drawCard(289, 316, 502, 484, 56);
            if (isPictureVisible()) {
                ui.drawText(round.emoji, 540, 558, 330 * (0.9 + 0.1 * pictureProgress));
            } else if (texts.riddle) {
                const lines = ui.wrapText(texts.riddle, 68, 440, 800);
                lines.forEach((line, index) =>
                    ui.drawText(line, 540, 558 + 84 * (index - (lines.length - 1) / 2), 68, { weight: 800, width: 440 }));
            } else {
                ui.drawText(isMirrored ? "؟" : "?", 540, 558, 280, { weight: 800, color: palette.secondaryText });
            }
        });
        ui.shift({ x: 740 + ui.fieldOffset, y: -580 }, () => {
            drawLetters();
            if (texts.riddle) {
                drawAnswer();
            }
        });
    };

    const getWidth = () => Math.min(180, (980 - 12 * (round.letters.length - 1)) / round.letters.length);
    const getX = index => {
        const count = round.letters.length, width = getWidth();
        const left = 540 - (width * count + 12 * (count - 1)) / 2;
        return left + (width + 12) * (isMirrored ? count - 1 - index : index);
    };

    const drawLetters = () => {
        const isLost = ui.state.tries === 0;
        const completeStyle = isLost ? tileStyles.highlighted : tileStyles.found(palette.solved);
        const isComplete = landing?.progress === 1;
        const correct = round.letters[round.gap], width = getWidth();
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
        if (isLost && isComplete) {
            ui.drawPlayOn(540, 1260);
            return;
        }

        // A hint leaves two letters to choose from. At the start of the first level, it shows the correct one.
        const otherHint = round.choices.find(choice => choice !== correct && !wrongChoices.has(choice));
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
            const isHinted = ui.isHintVisible && (choice === correct || choice === otherHint && !ui.isExplaining());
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

    /**
     * Draws the letters of the answer, and the riddle while a picture takes its place above. The place of the missing letter
     * is highlighted, because several letters of the answer may fit the word.
     */
    const drawAnswer = () => {
        const count = texts.answer.length, width = 108;
        const left = 540 - (width * count + 10 * (count - 1)) / 2;
        const isComplete = collected.size === count;
        if (isPictureVisible()) {
            ui.drawCard(32, 1410, 1016, 222, 46);
            ui.drawText(texts.riddle, 540, 1452, 44, { weight: 800, spacing: 0.04, width: 940 });
        } else {
            ui.drawCard(32, 1468, 1016, 164, 46);
        }
        texts.answer.forEach((letter, place) => {
            const x = left + (width + 10) * (isMirrored ? count - 1 - place : place);
            const progress = collected.get(place);
            ui.drawSlot(x, 1492, width, 116, 24, place === round.place && progress === undefined);
            if (progress === undefined) {
                return;
            }

            // The letter comes from the gap of its word.
            const fromX = getX(round.gap) + getWidth() / 2 - width / 2;
            const letterX = fromX + (x - fromX) * progress, letterY = 880 + (1492 - 880) * progress;
            const style = isComplete ? tileStyles.found(palette.solved) : tileStyles.highlighted;
            ui.drawTile(letterX, letterY, width, 116, style, { corner: 24, depth: 8 });
            ui.drawText(letter, letterX + width / 2, letterY + 54, 72, { weight: 800, width: width - 16 });
        });
    };

    const help = texts.needsRiddle ? texts.riddleHelp : texts.help;
    ui.start({ total: texts.rounds.length, help, tries: maxTries, draw });
}
