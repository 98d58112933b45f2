using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <content>The popup's content and animations.</content>
public sealed partial class LevelCompletePopup
{
    private const string CLICK_NEXT = "ClickNext";
    private const string QUOTES = "Quotes";
    private const string COINS = "Coins";
    private const string REWARDED_AD = "RewardedAd";
    private const string CONTINUE = "Continue";

    private const string Waiting = "Waiting";
    private const string Counting = "Counting";
    private const string GoingOn = "Going on";

    /// <summary>Seconds before a card without buttons closes itself.</summary>
    private const float ReadingTime = 1.2f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW, CLICK_NEXT, QUOTES, COINS, LevelCompletePopEnergyHandler.ENERGY],
        Ints = [LevelCompletePopEnergyHandler.ENERGY_COUNT],
        Triggers = [APPEAR, HIDE, DISAPPEAR, REWARDED_AD, CONTINUE],
        States =
        [
            Hidden,
            new("Appear")
            {
                When = { { On(APPEAR), IfNot(COINS) } },
                Clip = BuildCelebrationClip(),
                Next = "Seen",
            },
            new("Seen")
            {
                Clip = new(ReadingTime) { { ReadingTime, nameof(OnAppearAnimationComplete) } },
                Next = Waiting,
            },
            new("Appear with coins")
            {
                When =
                {
                    { On(APPEAR), IfNot(LevelCompletePopEnergyHandler.ENERGY) },
                    { On(APPEAR), Is(LevelCompletePopEnergyHandler.ENERGY_COUNT, 0) },
                    { On(APPEAR), Is(LevelCompletePopEnergyHandler.ENERGY_COUNT, EnergyManager.Unlimited) },
                },
                Clip = BuildCelebrationClip(),
                Next = Waiting,
            },
            new("Appear with coins and moves")
            {
                When = { On(APPEAR) },
                Clip = BuildCelebrationClip(),
                Next = Counting,
            },
            new(Counting)
            {
                Speed = static () =>
                    1 / (LevelCompletePopEnergyHandler.DrainTime + LevelCompletePopCoinHandler.ConversionTime),
                Clip = new(1)
                {
                    { 0, nameof(LevelCompletePopEnergyHandler.AnimateEnergyBarToZero) },
                    { 1, nameof(LevelCompletePopCoinHandler.OnEnergyCoinsAdded) },
                },
                Next = Waiting,
            },
            new(Waiting),
            new("Doubled")
            {
                When = { On(REWARDED_AD) },
                Clip = new(1.4f)
                {
                    { 0, nameof(LevelCompletePopEnergyHandler.StopDraining) },
                    { 0.1f, nameof(LevelCompletePopCoinHandler.OnDoubleCoinsCollected) },
                },
                Next = "Collected",
            },
            new("Collected")
            {
                When = { On(CONTINUE) },
                Clip = new(0.75f)
                {
                    // While the coins fly, show the player's balance instead of the card.
                    Track.Fade(0, 1, end: 0.2f).On(LevelCompletePopCoinHandler.Wallet),
                    Track.Fade(1, 0, end: 0.2f).On(CONTENT),
                    { 0, nameof(LevelCompletePopEnergyHandler.StopDraining) },
                    { 0, nameof(LevelCompletePopCoinHandler.OnLevelCompleteToCoins) },
                    { 0, nameof(LevelCompletePopCoinHandler.CollectCoins) },
                    { 0.6f, nameof(LevelCompletePopCoinHandler.OnCoinsArrived) },
                    { 0.75f, nameof(OnAppearAnimationComplete) },
                },
            },
            new(GoingOn)
            {
                Clip = new(0.2f)
                {
                    Track.Fade(1, 0).On(LevelCompletePopCoinHandler.Wallet),
                    Track.Fade(0, 1).On(CONTENT),
                },
            },
            new("Aside")
            {
                When = { On(HIDE) },
                Blend = 0.15f,
                Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(1, 1).On(Dim) },
            },
            new("Gone")
            {
                From = ["Collected"],
                When = { On(DISAPPEAR) },
                Clip = new(0.1f)
                {
                    Track.Fade(1, 1).On(LevelCompletePopCoinHandler.Wallet),
                    Track.Fade(0, 0).On(CONTENT),
                    { 0.1f, nameof(OnContinueClicked) },
                },
            },
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.1f) { { 0.1f, nameof(OnContinueClicked) } },
            },
        ],
    };

    private readonly SceneObject quoteText = Paragraph.Build(780, "");
    private readonly SceneObject authorText = Paragraph.Build(780, "", TextStyles.Small);
    private readonly SceneObject reward;
    private readonly SceneObject becomes = new("Becomes") { Box.Sized(40, 56), new Chevron() };
    private readonly SceneObject collectCoinsBtn;
    private readonly SceneObject continueButton;

    private LevelCompletePopup()
    {
        collectCoinsBtn = Button.Build(Box.Sized(820, 158), LocallyKeys.COLLECT, OnCollectCoinsButtonClicked);
        continueButton = Button.Build(Box.Sized(820, 158), LocallyKeys.CONTINUE, OnContinueClicked);
        reward = new("Reward")
        {
            Box.Sized(820, 190),
            new BitmapCache(),
            new Shape(Bodies.Flat(Palette.Panel, 44)),
            new Line(),
            energyHandler.View,
            becomes,
            coinHandler.Amount,
        };
    }

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build()
    {
        var popUp = new LevelCompletePopup();
        var tree = popUp.WithBoard(
            LexoraKeys.WELL_DONE,
            popUp.reward,
            popUp.quoteText,
            popUp.authorText,
            popUp.collectCoinsBtn,
            popUp.continueButton,
            popUp.coinHandler.adCoinButtonObject
        );
        tree.Add(popUp.coinHandler);
        tree.Add(popUp.energyHandler);
        tree.Add(popUp.coinHandler.FlyingCoinsLayer);
        popUp.energyHandler.MoveDrained = popUp.coinHandler.ConvertMove;
        return tree;
    }

    /// <summary>Shows the level's quote, except in repeated levels, where the player has already seen it.</summary>
    private void ShowQuote()
    {
        var level = LevelManager.Instance;
        var quote = level.QuoteText;
        var author = level.QuoteAuthor;
        var isShown = Settings.EndScreenQuotes && !level.IsLoopedLevel(GameType) && quote.Length + author.Length > 0;
        animator.Set(QUOTES, isShown);
        quoteText.Active = isShown && quote.Length > 0;
        authorText.Active = isShown && author.Length > 0;
        if (isShown)
        {
            Log.Info($"[LevelCompletePopup] End-screen quote: '{quote}' — {author}");
            quoteText.Get<Caption>()!.Words = quote.WithTypographicMarks();
            authorText.Get<Caption>()!.Words = author;
        }
    }

    private void ShowButtons()
    {
        becomes.Active = energyHandler.View.Active;
        reward.Active = collectCoinsBtn.Active = animator.IsSet(COINS);
        continueButton.Active = !animator.IsSet(COINS) && animator.IsSet(CLICK_NEXT);
    }
}
