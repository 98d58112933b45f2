/*
 * Shows a scrollable grid with a tile for each level and closes when a level is selected. Build
 * creates the screen inactive, and Show activates it, which starts AddLevels through OnEnabled.
 * Tiles are kept when the screen is hidden, so Show refreshes their states and AddLevels creates
 * only the missing ones. The number of tiles in the container is the loading progress, so nothing
 * else may be added to it.
 */
namespace Lexora.UI;

/// <summary>List of all levels, from which each can be started. Opened from the debug panel.</summary>
public sealed class LevelSelectScreen : Component, IEventObserver<LevelSelectedEvent>, IManualEventObserver
{
    private readonly SceneObject _levelButtonContainer = new("Levels")
    {
        new Grid
        {
            // Six tiles of 148 and five gaps of 22 take 998 units, which just fits the list's
            // width of 1000.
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
            new Shape(Bodies.Flat(Palette.Cream, 0)) { BlocksPointer = true },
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
        SetVisible(true);
        // The player's progress may have changed while the list was closed. Tiles added later get
        // their state in AddLevels.
        foreach (var level in _levelButtonContainer.FindAll<LevelButton>())
        {
            UpdateState(level);
        }
    }

    public void Hide()
    {
        SetVisible(false);
        Object.Active = false;
    }

    public void OnNotify(LevelSelectedEvent selected)
    {
        Log.Info($"LevelSelectedEvent received: {selected.levelIndex}");
        Hide();
    }

    /// <remarks>Subscribes manually, because the lobby is already inactive when a level starts.</remarks>
    protected override void OnCreated() => EventManager.Instance.Subscribe(this);

    protected override void OnEnabled() => Run(AddLevels);

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe(this);

    /// <summary>
    /// With a current level of 12, tiles 1 to 11 are won, 12 is current and the rest are locked.
    /// This affects only the look, as locked tiles can be clicked too.
    /// </summary>
    private static void UpdateState(LevelButton level)
    {
        if (level.Level < SaveManager.CurrentLevel)
        {
            level.SetCompleted();
        }
        else if (level.Level == SaveManager.CurrentLevel)
        {
            level.SetCurrentLevel();
        }
        else
        {
            level.SetLocked();
        }
    }

    private void SetVisible(bool isVisible)
    {
        _canvasGroup.Alpha = isVisible ? 1 : 0;
        _canvasGroup.Interactable = isVisible;
        _canvasGroup.BlocksPointer = isVisible;
    }

    /// <summary>
    /// Adds the levels in chunks. If the list was closed before the end, it continues where it stopped.
    /// </summary>
    private async Task AddLevels(CancellationToken token)
    {
        // A chunk is a middle level with BUTTON_COUNT levels on each side. If that count were 5,
        // kinds would be loaded at levels 1, 12 and 23, around the middles 6, 17 and 28.
        const int ChunkSize = (2 * MainMenuManager.BUTTON_COUNT) + 1;
        var kinds = new Dictionary<int, string>();
        for (
            var number = _levelButtonContainer.Children.Count + 1;
            number <= LevelManager.Instance.TotalLevels;
            number++
        )
        {
            if (number % ChunkSize == 1)
            {
                kinds = await MainMenuManager.LoadLevelKinds(number + MainMenuManager.BUTTON_COUNT);
                // Stops a run whose screen was closed during loading before it adds tiles that a
                // newer run also adds. As this is the only wait, a closed list holds whole chunks,
                // and the next run starts by loading kinds.
                token.ThrowIfCancellationRequested();
            }

            var level = LevelButton.BuildTile(
                MainMenuManager.GetButtonKind(number, kinds.GetValueOrDefault(number, LevelManager.NORMAL_DIFFICULTY))
            );
            _levelButtonContainer.Add(level);
            // Must come before UpdateState, which compares the level's number. It would still be 0
            // and the tile would look won.
            level.Get<LevelButton>()!.Initialize(number);
            UpdateState(level.Get<LevelButton>()!);
        }
    }
}
