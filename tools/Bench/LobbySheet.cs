namespace Lexora.Bench;

/// <summary>Draws the play button and the levels of the path in all their states on a sheet of 2000 x 1920.</summary>
internal static class LobbySheet
{
    public static SceneObject Build()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Mode.Normal.Ridges[0], 0)) };
        foreach (
            var (place, state) in Enum.GetValues<PlayButtonState>()
                .Where(static state => state != PlayButtonState.SuperHard)
                .Index()
        )
        {
            var play = PlayButtonView.Build(
                Box.At(40 + 660 * (place % 3), 80 + 260 * (place / 3), 600, PlayButtonView.Height)
            );
            var view = play.Get<PlayButtonView>()!;
            view.SetLevelLabel(place == 0 ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO, 12 + place);
            view.Apply(new(state, HasGift: true));
            sheet.Add(play);
        }

        foreach (
            var (place, state) in (
                (BonusLevelState[])[new PlayableBonusLevelState("", "", null), new LockedBonusLevelState(35)]
            ).Index()
        )
        {
            var bonus = RemoteBonusLevelButton.Build(
                Box.At(1360, 320 + 140 * place, 600, RemoteBonusLevelButton.Height)
            );
            bonus.Add(new Offering(state));
            sheet.Add(bonus);
        }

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
                level.Box.Anchor = Anchor.TopLeft with { Pivot = new(0.5f) };
                level.Box.Position = new(200 + 300 * column, -760 - 240 * row);
                level.Add(new Setting(state, 12 + 100 * row));
                sheet.Add(level);
            }
        }

        return sheet;
    }

    /// <summary>Sets the state of the level button to which it is attached.</summary>
    private sealed class Setting(Action<LevelButton> state, int number) : Component
    {
        protected override void OnStarted()
        {
            var level = Get<LevelButton>()!;
            level.Initialize(number);
            state(level);
        }
    }

    /// <summary>Shows an offer on the bonus level button to which it is attached.</summary>
    private sealed class Offering(BonusLevelState state) : Component
    {
        protected override void OnStarted()
        {
            Object.Children[0].Active = true;
            Get<RemoteBonusLevelButton>()!.Apply(state);
        }
    }
}
