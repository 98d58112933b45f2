namespace Lexora.Popups;

/// <summary>
/// Celebrates a completed level: a light moves over the board's rows, then a card appears with a small picture of the
/// board. Closes once the transition covers the screen.
/// </summary>
public abstract class LevelEndPopup : PopUp, IEventObserver<ScreenTransitionCompletedEvent>
{
    /// <summary>
    /// Name of the dimmer's scene object. The dimmer appears together with the card instead of with the popup.
    /// </summary>
    protected const string Dim = "Dim";

    /// <summary>Seconds for which the light effect moves over the completed board.</summary>
    private const float LightTime = 1.1f;

    /// <summary>
    /// Seconds until the card appears. Includes a short pause after the light effect, in which the completed board is
    /// visible.
    /// </summary>
    private const float BoardTime = LightTime + 0.7f;
    private const float Hop = 22;

    private const int ChipsPerColor = 18;

    /// <summary>
    /// Seconds for which the rays around the medal turn. They stop, because an idle game should render no frames.
    /// </summary>
    private const float RayTurnTime = 12;

    /// <summary>Angle in degrees by which the rays around the medal turn.</summary>
    private const float RayTurn = 100;

    /// <summary>Height of the light that moves over the board, as a fraction of the board's height.</summary>
    private const float LightHeight = 0.4f;

    private static readonly Channel Light = Channel.Of<LevelEndPopup>(
        nameof(LightProgress),
        static popUp => popUp.LightProgress,
        static (popUp, value) => popUp.LightProgress = value
    );

    /// <summary>The state before the animation, in which only the board is visible.</summary>
    protected static State Hidden { get; } =
        new("Hidden")
        {
            Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On(Dim) },
        };

    private readonly SolvedBoard board = new();
    private readonly SceneObject levelText = Caption.Build(Box.Sized(820, 110, Anchor.Top), "", TextStyles.Result);
    private readonly SceneObject modeTags = new("Tags") { Box.Sized(0, 0, Anchor.Bottom) };

    /// <summary>Small tiles in the colors of completed rows, with one emitter for each color.</summary>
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
            // Daily challenges get no tag, because their title already contains the name of the mode.
            modeTags.Add(
                ModeTag.Build(kind == LevelModeUI.DailyChallenge ? LevelModeUI.Normal : kind, isOnPaper: true)
            );
        }
    }

    protected override bool OpensAutomatically => true;

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected Animator animator => PopUpAnimator!;

    /// <summary>
    /// Position of the light effect on the board, from 0 to 1. Each row hops when the light reaches it.
    /// </summary>
    private float LightProgress
    {
        get;
        set
        {
            field = value;
            var grid = WordManager.Instance.Grid;
            var strips = CategoryManager.Instance.wordCategories;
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

    /// <summary>
    /// Throws small tiles from behind the card while it appears, and turns the rays around the medal.
    /// </summary>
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

    /// <summary>Builds the animation in which a light moves over the board and then the card appears.</summary>
    protected static Clip BuildCelebrationClip()
    {
        var clip = BuildOpeningClip(BoardTime);
        clip.Add(Track.Of(Light, 0, 1, Ease.InOut, end: LightTime / clip.Length));
        clip.Add(Track.Fade(0, 1, start: (BoardTime - 0.1f) / clip.Length).On(Dim));
        clip.Add(BoardTime, nameof(Celebrate));
        return clip;
    }

    /// <summary>Builds the popup with a title, a line of text and additional rows.</summary>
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

    /// <param name="key">Text key of the title. It can contain a placeholder for the level number.</param>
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
