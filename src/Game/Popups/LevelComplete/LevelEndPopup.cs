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
    private readonly SceneObject levelText = Caption.Build(
        Box.Sized(820, 60, Anchor.Bottom),
        "",
        TextStyles.Row with
        {
            Fill = Palette.InkSoft,
            Align = SKTextAlign.Center,
        }
    );
    private readonly SceneObject modeTags = new("Tags") { Box.Sized(0, 0, Anchor.Bottom) };

    private readonly SceneObject celebration = Celebration.Build();

    protected LevelEndPopup()
    {
        foreach (var kind in Enum.GetValues<LevelModeUI>())
        {
            // Use Normal for daily challenges. It has no tag, and their title already names the mode.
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
    /// Throws small tiles from behind the card, and turns the rays around the medal. Hard levels are celebrated longer.
    /// </summary>
    public void Celebrate()
    {
        var isHard = LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard;
        celebration.Get<Celebration>()!.Play(bursts: isHard ? 2 : 1, CardScaler.FindCard(this));
    }

    /// <summary>Builds the animation in which a light moves over the board and then the card appears.</summary>
    protected static Clip BuildCelebrationClip()
    {
        var clip = BuildOpeningClip(BoardTime);
        clip.Add(Track.Of(Light, 0, 1, Ease.InOut, end: LightTime / clip.Length));
        clip.Add(
            Track
                .Fade(0, 1, start: (BoardTime - 0.1f) / clip.Length, end: (BoardTime + FadeInTime) / clip.Length)
                .On(Dim)
        );

        // Wait until the card is opaque, because it would show the tiles behind it.
        clip.Add(BoardTime + FadeInTime, nameof(Celebrate));
        return clip;
    }

    /// <summary>Builds the popup with a praise as its title, the name of the level and additional rows.</summary>
    protected SceneObject WithBoard(string praise, params SceneObject[] rows)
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
                        Box.Sized(820, 182),
                        new BitmapCache(),
                        Caption.Build(Box.Sized(820, 110, Anchor.Top), praise, TextStyles.Result),
                        levelText,
                    },
                    .. rows,
                ]
            )
        );
        var dim = new SceneObject(Dim) { new Shape(Bodies.Flat(Palette.Dim, 0)) };
        tree.Add(celebration);
        tree.Add(dim);
        celebration.MoveToBack();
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
        ModeTag.Show(modeTags, LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: true));
    }
}
