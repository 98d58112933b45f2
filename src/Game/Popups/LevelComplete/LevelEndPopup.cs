namespace Lexora.Popups;

/// <summary>
/// Celebrates a won level: light passes over its rows, and then a card comes with the finished board. It closes once the
/// screen has changed.
/// </summary>
public abstract class LevelEndPopup : PopUp, IEventObserver<ScreenTransitionCompletedEvent>
{
    /// <summary>What lies over the board behind the card, and comes only with it.</summary>
    protected const string Dim = "Dim";

    /// <summary>Seconds in which the light passes, before the card comes.</summary>
    private const float LightTime = 1.1f;
    private const float Hop = 22;

    private const int ChipsPerColor = 18;

    /// <summary>Seconds for which the rays around the medal turn, and how far, in degrees. A game at rest draws nothing.</summary>
    private const float RayTurnTime = 12;
    private const float RayTurn = 100;

    /// <summary>How much of the board the light is on, as a part of its height.</summary>
    private const float LightHeight = 0.4f;

    private static readonly Channel Light = Channel.Of<LevelEndPopup>(
        nameof(LightProgress),
        static popUp => popUp.LightProgress,
        static (popUp, value) => popUp.LightProgress = value
    );

    /// <summary>The state before the clip, in which only the board is seen.</summary>
    protected static State Hidden { get; } =
        new("Hidden")
        {
            Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On(Dim) },
        };

    private readonly SolvedBoard board = new();
    private readonly SceneObject levelText = Caption.Build(Box.Sized(820, 110, Anchor.Top), "", TextStyles.Result);
    private readonly SceneObject modeTags = new("Tags") { Box.Sized(0, 0, Anchor.Bottom) };

    /// <summary>Small tiles in the colors of found rows, one emitter for each color.</summary>
    private readonly Particles[] chips =
    [
        .. from shades in (ColorShades[])
            [ShadePalette.Coral, ShadePalette.Honey, ShadePalette.Fern, ShadePalette.Sky, ShadePalette.Orchid]
        select new Particles
        {
            Picture = "chip",
            Tint = shades.Medium,
            Size = 64,
            Lifetime = new(1.2f, 1.7f),
            Speed = new(400, 1100),
            Spread = 72,
            Drift = (0, new(0, -2200, Ease.Linear)),
            Scale = new(0.7f, 1.2f),
            Opacity = new(1, 0, Ease.In),
            Clock = Time.Unscaled,
        },
    ];

    protected LevelEndPopup()
    {
        foreach (var kind in Enum.GetValues<LevelModeUI>())
        {
            // The title of a daily challenge says it already.
            modeTags.Add(
                ModeTag.Build(kind == LevelModeUI.DailyChallenge ? LevelModeUI.Normal : kind, isOnPaper: true)
            );
        }
    }

    protected override bool OpensAutomatically => true;

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected Animator animator => PopUpAnimator!;

    /// <summary>The way of the light over the board, 0 to 1. The rows rise to it, and it passes below their words.</summary>
    private float LightProgress
    {
        get;
        set
        {
            field = value;
            var (grid, strips) = (WordManager.Instance.Grid, CategoryManager.Instance.wordCategories);
            for (var row = 0; row < grid.VisibleRows; row++)
            {
                var part = Math.Clamp(
                    (value * (1 + LightHeight) - (row + 0.5f) / grid.VisibleRows) / LightHeight,
                    0,
                    1
                );
                grid.GetRow(row).Box.Offset = new(0, Hop * MathF.Sin(MathF.PI * part));
                strips.ElementAtOrDefault(row)?.SetShineProgress(part);
            }
        }
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        Log.Info($"[LevelOverFlow] {GetType().Name}: ScreenTransitionCompletedEvent: {transition.screen}");
        Closed();
    }

    /// <summary>Throws chips from behind the card while it appears, and turns the rays around its medal.</summary>
    public void Celebrate()
    {
        var rays = Object.Find<Rays>()!;
        foreach (var color in chips)
        {
            color.Box.Position = color.Box.PositionAt(rays.Box.CanvasCenter);
            color.Emit(ChipsPerColor);
        }

        Tween.Run(this, RayTurnTime, part => rays.Turn = RayTurn * part, Ease.Out, clock: Time.Unscaled);
    }

    /// <summary>The clip in which the light passes over the board and the card comes.</summary>
    protected static Clip BuildCelebrationClip()
    {
        var clip = BuildOpeningClip(LightTime);
        var card = LightTime / clip.Length;
        clip.Add(Track.Of(Light, 0, 1, Ease.InOut, end: card));
        clip.Add(Track.Fade(0, 1, start: card - 0.1f).On(Dim));
        clip.Add(LightTime, nameof(Celebrate));
        return clip;
    }

    /// <summary>The popup with these rows on its card, below the title and a line.</summary>
    protected SceneObject WithBoard(string line, params SceneObject[] rows)
    {
        var tree = BuildTree(
            Card.Rows(
                215,
                32,
                [
                    Emblem.Medal(
                        Emblem.OnEdge(150, -30),
                        7,
                        150,
                        new SceneObject("Board") { Box.Sized(152, 166), new BitmapCache(), board },
                        modeTags
                    ),
                    new SceneObject("Heading")
                    {
                        Box.Sized(820, 164),
                        new BitmapCache(),
                        levelText,
                        Caption.Build(Box.Sized(820, 54, Anchor.Bottom), line, TextStyles.Help),
                    },
                    .. rows,
                ]
            )
        );
        var dim = new SceneObject(Dim) { new Shape(Bodies.Flat(Palette.Dim, 0)) };
        tree.Add(dim);
        foreach (var color in chips)
        {
            var source = new SceneObject("Chips") { Box.Sized(300, 60), color };
            tree.Add(source);
            source.MoveToBack();
        }

        dim.MoveToBack();
        return tree;
    }

    /// <param name="key">The name of a title with or without a number: that of the level.</param>
    protected void ShowTitle(string key) =>
        levelText.Get<Caption>()!.SetTextByKey(key, ("{X}", $"{GameMode.Current.LevelInPlay}"));

    protected override void OnEnabled()
    {
        base.OnEnabled();
        board.Rows =
        [
            .. from strip in Enumerable.Reverse(CategoryManager.Instance.wordCategories)
            where strip.IsCompleted
            select new ColorShades(strip.topImage.Body.Fill.To),
        ];
        var mode = LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: true);
        foreach (var (kind, tag) in modeTags.Children.Index())
        {
            tag.Active = kind == (int)mode;
        }
    }
}
