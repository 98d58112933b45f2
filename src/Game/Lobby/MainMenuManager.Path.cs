namespace Lexora.UI;

/// <content>The path of levels around the player's current one.</content>
public sealed partial class MainMenuManager
{
    /// <summary>Number of levels on each side of the current one.</summary>
    internal const int BUTTON_COUNT = 10;

    /// <summary>
    /// Length of the path's line after the current level, in levels. It extends past the last button and the edge of
    /// any window.
    /// </summary>
    private const int LevelsAhead = 20;

    private const float StepTime = 0.5f;

    /// <summary>Seconds until the screen transition has uncovered the path.</summary>
    private const float StepDelay = 0.3f;

    /// <summary>
    /// Timeout in seconds for loading the types of the next levels. If they must be downloaded, the levels first look
    /// like normal ones.
    /// </summary>
    private const double LevelKindsTimeout = 0.2;

    private Routine? building;

    /// <summary>Distance from one level to the next, negative in right-to-left languages.</summary>
    private static float Step => Locally.IsRightToLeft ? -LevelButton.Spacing : LevelButton.Spacing;

    /// <summary>Whether the animation from the level just won to the next one is pending or playing.</summary>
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

            // Don't rebuild the path during its animation.
            await Frame.Until(() => !playAnimation, token);
        }

        var loadedKinds = await kinds;
        token.ThrowIfCancellationRequested();
        ShowPath(completedLevel, loadedKinds);
    }

    private void ShowPath(int completedLevel, Dictionary<int, string> kinds)
    {
        levelScrollRect.SetLevelInfo(completedLevel, completedLevel + LevelsAhead);
        foreach (var previous in levelButtonContainer.Children.ToArray())
        {
            previous.DestroyNow();
        }

        levelButtonContainer.Add(BuildPathLine(from: Math.Max(1 - completedLevel, -LevelsAhead), to: LevelsAhead));
        for (var offset = -BUTTON_COUNT; offset <= BUTTON_COUNT; offset++)
        {
            AddLevel(
                completedLevel,
                offset,
                kinds.GetValueOrDefault(completedLevel + offset, LevelManager.NORMAL_DIFFICULTY)
            );
        }

        if (playAnimation)
        {
            MovePathForward();
        }

        ShowNextGift();
    }

    /// <summary>Shows a callout for the next gift while its level is outside the window.</summary>
    private void ShowNextGift()
    {
        var completedLevel = Math.Max(1, LevelManager.CurrentLevelIndex(GameType.MainGame));
        var isAhead =
            GiftMilestoneManager.Instance.TryGetNextUnclaimedMilestone(completedLevel, out var milestone)
            && (milestone.level - completedLevel) * LevelButton.Spacing
                >= Math.Min(mainMenu.Box.Width, (2 * BUTTON_COUNT + 1) * LevelButton.Spacing) / 2;
        giftMilestoneLobbyCallout.Get<GiftMilestoneLobbyCallout>()!.Initialize(isAhead ? milestone : null);
    }

    /// <summary>Builds the line that connects the levels.</summary>
    /// <param name="from">Start of the line, in levels from the current one.</param>
    /// <param name="to">End of the line, in levels from the current one.</param>
    private static SceneObject BuildPathLine(float from, float to) =>
        new("Line")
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

    /// <param name="offset">Position on the path, in levels from the current one.</param>
    private void AddLevel(int completedLevel, int offset, string kind)
    {
        var number = completedLevel + offset;
        var button = LevelButton.Build(GetButtonKind(number, kind), offset == 0 ? playButton.OnClick : null);
        button.Box.Position = new(offset * Step, 0);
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
        switch (offset)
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

    /// <summary>Animates the path forward by one level.</summary>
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
                    progress => box.Offset = new((1 - progress) * Step, 0),
                    Ease.InOut,
                    clock: Time.Unscaled
                ),
            box
        );
    }
}
