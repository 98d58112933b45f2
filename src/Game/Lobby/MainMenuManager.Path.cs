namespace Lexora.UI;

/// <content>The row of levels around the player's own.</content>
public sealed partial class MainMenuManager
{
    /// <summary>On each side of the middle one.</summary>
    internal const int BUTTON_COUNT = 10;

    /// <summary>So far the way goes on, past the last button and the side of any window: there is no last level.</summary>
    private const int LevelsAhead = 20;

    private const float StepTime = 0.5f;

    /// <summary>Until the cover has sunk away from the path.</summary>
    private const float StepDelay = 0.3f;

    /// <summary>When the levels ahead have to come from afar, they look like ordinary ones until they are there.</summary>
    private const double LevelKindsTimeout = 0.2;

    private Routine? building;

    /// <summary>The way goes on as the player reads.</summary>
    private static float Step => Locally.IsRightToLeft ? -LevelButton.Spacing : LevelButton.Spacing;

    /// <summary>Whether the path is still to show the step from the level just won to the next, or shows it now.</summary>
    private bool playAnimation;

    private void BuildPath()
    {
        building?.Stop();
        building = Run(BuildPath);
    }

    private async Task BuildPath(CancellationToken token)
    {
        var completedLevel = Math.Max(1, LevelManager.CurrentLevelIndex(GameType.MainGame));
        playButton.Refresh(completedLevel);
        var kinds = LoadLevelKinds(completedLevel);
        if (!await Frame.Within(kinds, LevelKindsTimeout, token))
        {
            ShowPath(completedLevel, []);

            // What comes late changes the path only when it lies still.
            await Frame.Until(() => !playAnimation, token);
        }

        var known = await kinds;
        token.ThrowIfCancellationRequested();
        ShowPath(completedLevel, known);
    }

    private void ShowPath(int completedLevel, Dictionary<int, string> kinds)
    {
        levelScrollRect.SetLevelInfo(completedLevel, completedLevel + LevelsAhead);
        foreach (var previous in levelButtonContainer.Children.ToArray())
        {
            previous.DestroyNow();
        }

        levelButtonContainer.Add(BuildPathLine(from: Math.Max(1 - completedLevel, -LevelsAhead), to: LevelsAhead));
        for (var place = -BUTTON_COUNT; place <= BUTTON_COUNT; place++)
        {
            AddLevel(
                completedLevel,
                place,
                kinds.GetValueOrDefault(completedLevel + place, LevelManager.NORMAL_DIFFICULTY)
            );
        }

        if (playAnimation)
        {
            MovePathForward();
        }

        ShowNextGift();
    }

    /// <summary>The next gift has a sign of its own while its level is out of sight.</summary>
    private void ShowNextGift()
    {
        var completedLevel = Math.Max(1, LevelManager.CurrentLevelIndex(GameType.MainGame));
        var isAhead =
            GiftMilestoneManager.Instance.TryGetNextUnclaimedMilestone(completedLevel, out var milestone)
            && (milestone.level - completedLevel) * LevelButton.Spacing
                >= Math.Min(mainMenu.Box.Width, (2 * BUTTON_COUNT + 1) * LevelButton.Spacing) / 2;
        giftMilestoneLobbyCallout.Get<GiftMilestoneLobbyCallout>()!.Initialize(isAhead ? milestone : null);
    }

    /// <summary>The line on which the levels lie, between two places of the path.</summary>
    private static SceneObject BuildPathLine(float from, float to) =>
        new("Way")
        {
            Box.Sized((to - from) * LevelButton.Spacing, 20, x: (from + to) / 2 * Step),
            new Shape(Bodies.Flat(Palette.Paper.Fade(0.9f))),
        };

    internal static async Task<Dictionary<int, string>> LoadLevelKinds(int level)
    {
        try
        {
            return await LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(level);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[MainMenuManager] The kinds of the levels ahead are not known");
            return [];
        }
    }

    private void AddLevel(int completedLevel, int place, string kind)
    {
        var number = completedLevel + place;
        var button = LevelButton.Build(GetButtonKind(number, kind), place == 0 ? playButton.OnClick : null);
        button.Box.Position = new(place * Step, 0);
        levelButtonContainer.Add(button);
        var level = button.Get<LevelButton>()!;
        if (number < 1)
        {
            button.Name = $"Spacer_{number}";
            level.MakeInvisible();
            return;
        }

        button.Name = $"Level_{number}";
        level.Initialize(number);
        switch (place)
        {
            case 0 when playAnimation:
                level.SetUnlocked();
                break;
            case 0:
                level.SetCurrentLevel();
                break;
            case -1 when playAnimation:
                level.SetComplete(isLevelSkipped: false);
                break;
            case < 0:
                level.SetCompleted();
                break;
            default:
                level.SetLocked();
                break;
        }
    }

    internal static LevelButtonKind GetButtonKind(int level, string kind) =>
        kind switch
        {
            _ when GiftMilestoneManager.Instance.IsMilestoneLevel(level) => LevelButtonKind.GiftMilestone,
            LevelManager.COLOR_TYPE when ColorLevelsManager.IsColorLevelsEnabled => LevelButtonKind.Color,
            _ => (LevelButtonKind)LevelManager.Instance.GetLevelDifficulty(kind),
        };

    /// <summary>The path moves on by one level.</summary>
    private void MovePathForward()
    {
        var box = levelButtonContainer.Box;
        Tween.Kill(box);
        box.Offset = new(Step, 0);
        Tween.Delay(
            StepDelay,
            () =>
                Tween.Run(
                    box,
                    StepTime,
                    way => box.Offset = new((1 - way) * Step, 0),
                    Ease.InOut,
                    clock: Time.Unscaled
                ),
            box
        );
    }
}
