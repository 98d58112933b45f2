namespace Lexora.UI;

/// <summary>Every level of the game, to be started at will. It is for those who look for faults, and hidden until it is asked for.</summary>
public sealed class LevelSelectScreen : Component, IEventObserver<LevelSelectedEvent>, IManualEventObserver
{
    private readonly SceneObject _levelButtonContainer = new("Levels")
    {
        new Grid
        {
            Columns = 6,
            Spacing = new(22),
            Align = new(0.5f, 0),
            FitsContent = true,
        },
    };

    private Group _canvasGroup => field ??= Get<Group>()!;

    public static SceneObject Build()
    {
        var list = new LevelSelectScreen();
        var screen = new SceneObject("Level list")
        {
            new Group(),
            new Shape(Bodies.Flat(Palette.Cream, 0)) { StopsPointer = true },
            list,
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                new SceneObject("Title")
                {
                    Box.At(40, 40, 600, 92),
                    new Label("Levels", TextStyles.Title with { Align = SKTextAlign.Left }),
                },
                Button.Build(Box.At(936, 40, 92, 92), "", list.Hide, SurfaceStyle.Porcelain, "close"),
                ScrollList.Build(Box.At(40, 172, 1000, 1700), 0, list._levelButtonContainer),
            },
        };
        screen.Active = false;
        return screen;
    }

    public void Show()
    {
        Object.Active = true;
        (_canvasGroup.Alpha, _canvasGroup.Interactable, _canvasGroup.BlocksPointer) = (1, true, true);
        foreach (var level in _levelButtonContainer.FindAll<LevelButton>())
        {
            Mark(level);
        }
    }

    public void Hide()
    {
        (_canvasGroup.Alpha, _canvasGroup.Interactable, _canvasGroup.BlocksPointer) = (0, false, false);
        Object.Active = false;
    }

    public void OnNotify(LevelSelectedEvent selected)
    {
        Log.Info($"LevelSelectedEvent received: {selected.levelIndex}");
        Hide();
    }

    /// <remarks>The lobby is gone already when the level begins.</remarks>
    protected override void OnCreated() => EventManager.Instance.Subscribe(this);

    protected override void OnEnabled() => Run(AddLevels);

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe(this);

    private static void Mark(LevelButton level)
    {
        Action set = level.Level.CompareTo(SaveManager.CurrentLevel) switch
        {
            < 0 => level.SetCompleted,
            0 => level.SetCurrentLevel,
            _ => level.SetLocked,
        };
        set();
    }

    /// <summary>Goes on where it was left.</summary>
    private async Task AddLevels(CancellationToken token)
    {
        const int Step = 2 * MainMenuManager.BUTTON_COUNT + 1;
        var kinds = new Dictionary<int, string>();
        for (
            var number = _levelButtonContainer.Children.Count + 1;
            number <= LevelManager.Instance.TotalLevels;
            number++
        )
        {
            if (number % Step == 1)
            {
                kinds = await MainMenuManager.LoadLevelKinds(number + MainMenuManager.BUTTON_COUNT);
                token.ThrowIfCancellationRequested();
            }

            var level = LevelButton.BuildTile(
                MainMenuManager.GetButtonKind(number, kinds.GetValueOrDefault(number, LevelManager.NORMAL_DIFFICULTY))
            );
            _levelButtonContainer.Add(level);
            level.Get<LevelButton>()!.Initialize(number);
            Mark(level.Get<LevelButton>()!);
        }
    }
}
