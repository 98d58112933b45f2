/*
 * Fills one sheet with three groups of widgets, each laid out by index: play buttons at the top,
 * bonus level buttons beside them and level buttons in rows below. Play buttons get their state at
 * once. The other two kinds carry a component that applies the state when it starts, so the sheet
 * has to run on a stage before its picture is taken.
 */
namespace Lexora.Bench;

/// <summary>
/// A sheet of 2000 x 1920 pixels with the play button, the bonus level's button and the level path in all their states.
/// </summary>
internal static class LobbySheet
{
    public static SceneObject Build()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Mode.Normal.Ridges[0], 0)) };
        foreach (
            var (index, state) in Enum.GetValues<PlayButtonState>()
                .Where(static state => state != PlayButtonState.SuperHard)
                .Index()
        )
        {
            // Three play buttons fill a row: index 4 is column 1 in row 1, at x = 700 and y = 340.
            var play = PlayButtonView.Build(
                Box.At(40 + 660 * (index % 3), 80 + 260 * (index / 3), 600, PlayButtonView.Height)
            );
            var view = play.Get<PlayButtonView>()!;
            // Only the first button has the label for resuming, so both labels appear on the
            // sheet.
            view.SetLevelLabel(index == 0 ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO, 12 + index);
            view.Apply(new(state, HasGift: true));
            sheet.Add(play);
        }

        foreach (
            var (index, state) in (
                (BonusLevelState[])[new PlayableBonusLevelState("", "", null), new LockedBonusLevelState(35)]
            ).Index()
        )
        {
            // This is the third column of the play buttons, from their second row on. A sixth play
            // button would land at y = 340 and overlap these.
            var bonus = RemoteBonusLevelButton.Build(
                Box.At(1360, 320 + 140 * index, 600, RemoteBonusLevelButton.Height)
            );
            bonus.Add(new BonusState(state));
            sheet.Add(bonus);
        }

        // Each entry becomes a column and each kind of level button a row, so the grid shows all
        // combinations of the two.
        Action<LevelButton>[] states =
        [
            static level => level.SetLocked(),
            static level => level.SetUnlocked(),
            static level => level.SetCurrentLevel(),
            static level => level.SetComplete(isLevelSkipped: false),
            static level => level.SetComplete(isLevelSkipped: true),
            static level => level.SetCompleted(),
        ];
        foreach (var (row, kind) in Enum.GetValues<LevelButtonKind>().Index())
        {
            foreach (var (column, state) in states.Index())
            {
                var level = LevelButton.Build(kind);
                // The pivot in the middle makes the position below the button's centre, so kinds
                // of different sizes still line up.
                level.Box.Anchor = Anchor.TopLeft with { Pivot = new(0.5f) };
                level.Box.Position = new(200 + 300 * column, -760 - 240 * row);
                // The number tells the row: 12, 112, 212 and so on, which also shows two and three
                // digits.
                level.Add(new LevelState(state, 12 + 100 * row));
                sheet.Add(level);
            }
        }

        return sheet;
    }

    /// <summary>Sets the number and state of the level button to which this component is added.</summary>
    private sealed class LevelState(Action<LevelButton> state, int number) : Component
    {
        protected override void OnStarted()
        {
            var level = Get<LevelButton>()!;
            // The number is set first, and the state is then applied to a button that already has
            // it.
            level.Initialize(number);
            state(level);
        }
    }

    /// <summary>Sets the state of the bonus level button to which this component is added.</summary>
    private sealed class BonusState(BonusLevelState state) : Component
    {
        protected override void OnStarted()
        {
            Object.Children[0].Active = true;
            Get<RemoteBonusLevelButton>()!.Apply(state);
        }
    }
}
