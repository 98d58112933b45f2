using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <content>The light over the rows, the card and how they come.</content>
public sealed partial class LevelCompletePopup
{
    private const string CLICK_NEXT = "ClickNext";
    private const string QUOTES = "Quotes";
    private const string COINS = "Coins";
    private const string REWARDED_AD = "RewardedAd";
    private const string CONTINUE = "Continue";

    private const string Dim = "Dim";
    private const string Waiting = "Waiting";
    private const string Counting = "Counting";

    /// <summary>Seconds in which the light passes, and in which the card comes.</summary>
    private const float LightTime = 1.1f;
    private const float CardTime = 0.28f;
    private const float Hop = 14;

    /// <summary>How much of the board the light is on, as a part of its height.</summary>
    private const float LightHeight = 0.4f;

    private static readonly Channel Light = Channel.Of<LevelCompletePopup>(
        nameof(Shine), static popUp => popUp.Shine, static (popUp, value) => popUp.Shine = value);

    private static readonly AnimationPlan Plan = new()
    {
        Bools = [SHOW, CLICK_NEXT, QUOTES, COINS, LevelCompletePopEnergyHandler.ENERGY],
        Ints = [LevelCompletePopEnergyHandler.ENERGY_COUNT],
        Triggers = [APPEAR, HIDE, DISAPPEAR, REWARDED_AD, CONTINUE],
        States =
        [
            new("Hidden") { Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On(Dim) } },
            new("Appear")
            {
                When = { { On(APPEAR), IfNot(COINS) } },
                Clip = Appearing(nameof(OnAppearAnimationComplete)),
                Next = Waiting,
            },
            new("Appear with coins")
            {
                When =
                {
                    { On(APPEAR), IfNot(LevelCompletePopEnergyHandler.ENERGY) },
                    { On(APPEAR), Is(LevelCompletePopEnergyHandler.ENERGY_COUNT, 0) },
                },
                Clip = Appearing(nameof(LevelCompletePopCoinHandler.SetPreRewardCoinBalance)),
                Next = Waiting,
            },
            new("Appear with coins and moves")
            {
                When = { On(APPEAR) },
                Clip = Appearing(nameof(LevelCompletePopCoinHandler.SetPreRewardCoinBalance)),
                Next = Counting,
            },
            new(Counting)
            {
                Clip = new(0.6f)
                {
                    { 0.15f, nameof(LevelCompletePopEnergyHandler.AnimateEnergyBarToZero) },
                    { 0.15f, nameof(LevelCompletePopCoinHandler.OnLevelCompleteToCoins) },
                    { 0.4f, nameof(LevelCompletePopCoinHandler.OnEnergyCoinsAdded) },
                },
                Next = Waiting,
            },
            new(Waiting),
            new("Doubled")
            {
                When = { On(REWARDED_AD) },
                Clip = new(0.5f) { { 0.1f, nameof(LevelCompletePopCoinHandler.OnDoubleCoinsCollected) } },
                Next = "Collected",
            },
            new("Collected")
            {
                When = { On(CONTINUE) },
                Clip = new(0.6f)
                {
                    { 0, nameof(LevelCompletePopCoinHandler.CollectCoins) },
                    { 0.6f, nameof(OnAppearAnimationComplete) },
                },
                Next = Waiting,
            },
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.1f) { { 0.1f, nameof(OnContinueClicked) } },
                Next = Waiting,
            },
        ],
    };

    private readonly SolvedBoard board = new();
    private readonly SceneObject modeTags = new("Tags") { Box.Sized(0, 0, Anchor.Bottom) };
    private readonly SceneObject levelText = Caption.Build(Box.Sized(820, 110, Anchor.Top), "", TextStyles.Result);
    private readonly SceneObject quoteText = Paragraph.Build(780, "");
    private readonly SceneObject authorText = Paragraph.Build(780, "", TextStyles.Small);
    private readonly SceneObject reward;
    private readonly SceneObject collectCoinsBtn;
    private readonly SceneObject continueButton;

    private LevelCompletePopup()
    {
        collectCoinsBtn = Button.Build(Box.Sized(820, 158), LocallyKeys.COLLECT, OnCollectCoinsButtonClicked);
        continueButton = Button.Build(Box.Sized(820, 158), LocallyKeys.CONTINUE, OnContinueClicked);
        reward = new("Reward")
        {
            Box.Sized(820, 190),
            new Shape(Bodies.Flat(Palette.Panel, 44)),
            energyHandler.View,
            coinHandler.Amount,
        };
        foreach (var kind in Enum.GetValues<LevelModeUI>())
        {
            modeTags.Add(ModeTag.Build(kind));
        }
    }

    protected override SKColor Dimmer => SKColors.Transparent;

    protected override AnimationPlan Clips => Plan;

    private Animator animator => PopUpAnimator!;

    /// <summary>The way of the light over the board, 0 to 1. The rows rise to it, and it passes below their words.</summary>
    private float Shine
    {
        get;
        set
        {
            field = value;
            var (grid, strips) = (WordManager.Instance.Grid, CategoryManager.Instance.wordCategories);
            for (var row = 0; row < grid.VisibleRows; row++)
            {
                var part = Math.Clamp((value * (1 + LightHeight) - (row + 0.5f) / grid.VisibleRows) / LightHeight, 0, 1);
                grid.GetRow(row).Box.Offset = new(0, Hop * MathF.Sin(MathF.PI * part));
                strips.ElementAtOrDefault(row)?.Shine(part);
            }
        }
    }

    public static SceneObject Build()
    {
        var popUp = new LevelCompletePopup();
        var tree = popUp.With(Card.Rows(
            215,
            32,
            Emblem.Medal(
                Emblem.OnEdge(150, -30), 7, 150,
                new SceneObject("Board") { Box.Sized(152, 166), popUp.board },
                popUp.modeTags),
            new SceneObject("Heading")
            {
                Box.Sized(820, 164),
                popUp.levelText,
                Caption.Build(Box.Sized(820, 54, Anchor.Bottom), LocallyKeys.COMPLETED, TextStyles.Help),
            },
            popUp.reward,
            popUp.quoteText,
            popUp.authorText,
            popUp.collectCoinsBtn,
            popUp.continueButton,
            popUp.coinHandler.adCoinButtonObject));
        tree.Add(popUp.coinHandler);
        tree.Add(popUp.energyHandler);

        var dim = new SceneObject(Dim) { new Shape(Bodies.Flat(Palette.Dim, 0)) };
        tree.Add(dim);
        dim.MoveToBack();
        tree.Add(popUp.coinHandler.Flying);
        return tree;
    }

    /// <summary>The light passes over the board, and then the card comes.</summary>
    private static Clip Appearing(string last)
    {
        const float Length = LightTime + CardTime;
        const float Card = LightTime / Length;
        return new(Length)
        {
            Track.Of(Light, 0, 1, Ease.InOut, end: Card),
            Track.Fade(0, 1, start: Card - 0.1f).On(Dim),
            Track.Fade(0, 1, start: Card, end: Card + 0.4f * (1 - Card)).On(CONTENT),
            Track.Scale(0.92f, 1, Ease.OutBack, start: Card).On(CONTENT),
            Track.Shift(new(0, -40), Vector2.Zero, Ease.OutBack, start: Card).On(CONTENT),
            { 0, nameof(AppearSound) },
            { LightTime, nameof(ReleaseInput) },
            { Length, nameof(Opened) },
            { Length, last },
        };
    }

    /// <summary>From here on there is something to press.</summary>
    private void ReleaseInput() => InputLocked(false);

    private void ShowTitle()
    {
        var title = levelText.Get<Caption>()!;
        var number = ("{X}", LevelManager.CurrentLevelIndex(GameType).ToString(CultureInfo.InvariantCulture));
        title.SetTextByKey(
            GameType switch
            {
                GameType.SeasonEvent => LexoraKeys.SEASON_EVENT_LEVEL_NO,
                GameType.DailyChallenge => LocallyKeys.DAILY_CHALLENGE_TITLE,
                _ => LocallyKeys.LEVEL_NO,
            },
            number);
    }

    private void ShowBoard()
    {
        board.Rows =
        [
            .. from strip in Enumerable.Reverse(CategoryManager.Instance.wordCategories)
               where strip.IsCompleted
               select new Glaze(strip.topImage.Body.Fill.To),
        ];
        var mode = LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: true);
        foreach (var (kind, tag) in modeTags.Children.Index())
        {
            tag.Active = kind == (int)mode;
        }
    }

    /// <summary>What the level has to say at its end. Once all levels are through, it has said it before.</summary>
    private void ShowQuote()
    {
        var level = LevelManager.Instance;
        var (quote, author) = (level.QuoteText, level.QuoteAuthor);
        var isShown = Settings.EndScreenQuotes && !level.IsLoopedLevel(GameType) && quote.Length + author.Length > 0;
        animator.Set(QUOTES, isShown);
        if (isShown)
        {
            Log.Info($"[LevelCompletePopup] End-screen quote: '{quote}' — {author}");
            quoteText.Get<Caption>()!.Words = quote;
            authorText.Get<Caption>()!.Words = author;
        }
    }

    private void ShowRows()
    {
        var (hasCoins, hasQuote) = (animator.IsSet(COINS), animator.IsSet(QUOTES));
        reward.Active = collectCoinsBtn.Active = hasCoins;
        quoteText.Active = hasQuote && LevelManager.Instance.QuoteText.Length > 0;
        authorText.Active = hasQuote && LevelManager.Instance.QuoteAuthor.Length > 0;
        continueButton.Active = !hasCoins && animator.IsSet(CLICK_NEXT);
    }
}
