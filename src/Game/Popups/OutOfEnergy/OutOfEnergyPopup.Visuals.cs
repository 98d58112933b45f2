using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <content>The popup's content and animations.</content>
public sealed partial class OutOfEnergyPopup
{
    private const string CONTINUE_ANIMATION_TRIGGER = "ContinuePlaying";
    private const string RESTART_HOME_ANIMATION_TRIGGER = "Restart/Home";

    private const float FlightTime = 0.6f;
    private const int FlyingBolts = 8;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = SharedClips.Bools,
        Triggers = [.. SharedClips.Triggers, CONTINUE_ANIMATION_TRIGGER, RESTART_HOME_ANIMATION_TRIGGER],
        States =
        [
            .. SharedClips.States,
            new("Sure?")
            {
                When = { On(RESTART_HOME_ANIMATION_TRIGGER) },
                Clip = new(0.2f) { Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.015f), (1, 1)).On(CONTENT) },
            },
            new("Play on")
            {
                When = { On(CONTINUE_ANIMATION_TRIGGER) },
                Clip = new(FlightTime + 0.2f)
                {
                    Track.Fade(1, 0, end: 0.25f).On(CONTENT),
                    Track.Scale(1, 0.96f, end: 0.25f).On(CONTENT),
                    { 0, nameof(PlayEnergyIncreaseSound) },
                    { 0.2f, nameof(VirtualClosed) },
                    { FlightTime + 0.2f, nameof(Closed) },
                },
            },
        ],
    };

    private readonly SceneObject normalSection;
    private readonly SceneObject freeSection;
    private readonly SceneObject homeButton;
    private readonly SceneObject restartLevel;
    private readonly SceneObject wallet = Card.Wallet();
    private readonly SceneObject continueAdButton;
    private readonly SceneObject continueCoinsButton;
    private readonly SceneObject adsLeft = AdsLeftBadge.Build();
    private readonly SceneObject description = Caption.Build(
        Box.Sized(820, 54, Anchor.Bottom),
        "",
        TextStyles.Help with
        {
            MaxLines = 1,
        }
    );
    private readonly SceneObject extraMovesText = Caption.Build(
        Box.Square(0),
        "",
        TextStyles.Result with
        {
            Fill = Palette.SunText,
        }
    );
    private readonly RestartTooltip tooltip;
    private readonly Particles bolts = new()
    {
        Picture = "bolt",
        Tint = Palette.Sun,
        Size = 64,
        Lifetime = FlightTime,
        Speed = new(100, 500),
        Bursts = [Burst.Chain(FlyingBolts, 0.02f)],
        Clock = Time.Unscaled,
    };

    private readonly SceneObject question;

    private OutOfEnergyPopup()
    {
        homeButton = Button.Build(
            Card.HalfWidthBox(124),
            LexoraKeys.HOME,
            OnHomeButtonClicked,
            SurfaceStyle.Porcelain,
            "home"
        );
        restartLevel = Button.Build(
            Card.HalfWidthBox(124),
            LocallyKeys.RESTART,
            OnRestartLevelClicked,
            SurfaceStyle.Porcelain,
            "restart"
        );
        continueAdButton = Button.Price(
            Card.HalfWidthBox(168),
            LexoraKeys.WATCH,
            OnWatchAdClicked,
            SurfaceStyle.Leaf,
            "advert",
            isHalf: true
        );
        continueAdButton.Add(adsLeft);
        continueCoinsButton = Button.Price(
            Card.HalfWidthBox(168),
            " ",
            OnPurchaseEnergyClicked,
            SurfaceStyle.Sun,
            "coin",
            isHalf: true
        );
        freeSection = Button.Build(Box.Sized(820, 158), LocallyKeys.PLAY_ON, OnFreeEnergyClicked);
        normalSection = new("Offers")
        {
            Box.Sized(820, 350),
            new Stack { IsVertical = true, Spacing = 58 },
            Card.Pair(168, continueAdButton, continueCoinsButton),
            Card.Pair(124, restartLevel, homeButton),
        };
        question = RestartTooltip.Build([restartLevel, homeButton]);
        tooltip = question.Get<RestartTooltip>()!;
    }

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build()
    {
        var popUp = new OutOfEnergyPopup();
        var tree = popUp.BuildTree(
            Card.Rows(
                155,
                44,
                Emblem.Build(
                    Palette.Paper,
                    new SceneObject("Ring") { Box.Square(230), new MovesRing() },
                    new SceneObject("Bolt") { Box.Square(120), new Picture("bolt", Palette.Ember) }
                ),
                popUp.wallet,
                new SceneObject("Heading")
                {
                    Box.Sized(820, 162),
                    Caption.Build(Box.Sized(820, 100, Anchor.Top), LocallyKeys.OUT_OF_ENERGY_TITLE, TextStyles.Title),
                    popUp.description,
                },
                new SceneObject("Moves")
                {
                    Box.Sized(400, 150),
                    new Shape(Bodies.Flat(Palette.Butter, 44)),
                    new Line { Text = popUp.extraMovesText, Spacing = 24 },
                    new SceneObject("Bolt") { Box.Square(90), new Picture("bolt", SurfaceStyle.Sun.Side) },
                    popUp.extraMovesText,
                },
                popUp.freeSection,
                popUp.normalSection
            ),
            popUp.question
        );
        tree.Add(new SceneObject("Bolts") { Box.Square(80), popUp.bolts });
        return tree;
    }

    /// <summary>
    /// Hides the confirmation for leaving or restarting the level when the player clicks next to the buttons.
    /// </summary>
    public override void OnPointerClick(PointerEvent press) => tooltip.Hide();

    /// <summary>Makes the board usable while the new moves are still flying to the counter.</summary>
    public override void VirtualClosed()
    {
        base.VirtualClosed();
        Get<Group>()!.BlocksPointer = false;
    }

    /// <summary>Shows the options that are currently available.</summary>
    public void Refresh()
    {
        var isFree = !SaveManager.IsFirstOutOfMovesCompleted && ExtraMoves > 0;
        freeSection.Active = isFree;
        normalSection.Active = !isFree;
        description.Get<Caption>()!.Words = isFree
            ? LocallyKeys.FTUE_OUT_OF_ENERGY_DESCRIPTION
            : LocallyKeys.OUT_OF_ENERGY_DESCRIPTION;
        extraMovesText.Get<Caption>()!.Words = $"+{ExtraMoves}";
        extraMovesText.Parent!.Active = ExtraMoves > 0;
        continueCoinsButton.Get<Button>()!.Text = EconomyManager.FormatPrice(CoinsCost);
        // Gray out the button if no ad is available. It can still be clicked, and then explains why.
        continueAdButton.Get<Button>()!.Style = AdsManager.Instance.IsOutOfEnergyRewardedAdAvailable
            ? SurfaceStyle.Leaf
            : SurfaceStyle.Disabled;
        adsLeft.Active = CoinsEnabled;
        adsLeft.Get<AdsLeftBadge>()!.Show(Ads);
        if (CoinsEnabled)
        {
            var options = useCoinEconomy
                ? reviveController!.GetReviveOptions()
                : new(coinsAvailable: false, adAvailable: true, CoinsCost);
            continueCoinsButton.Active = options.coinsAvailable;
            continueAdButton.Active = options.adAvailable && (Ads.Left > 0 || !useCoinEconomy);
        }
        else
        {
            continueCoinsButton.Active = false;
        }

        // Show the balance only if coins can be spent here.
        wallet.Active = continueCoinsButton.Active;
    }

    /// <summary>Animates the new moves to the counter above the board, which is updated when they arrive.</summary>
    private void FlyToCounter()
    {
        if (Object.Stage!.FindAll<EnergyTopUIView>().FirstOrDefault() is not { } counter)
        {
            return;
        }

        bolts.Box.Position = bolts.Box.PositionAt(extraMovesText.Box.CanvasPosition);
        bolts.Target = counter.Object.Find<EnergyBar>()!.Object.Find("Bolt")!.Box;
        bolts.Arrived += Land;
        bolts.Play();

        void Land(int count)
        {
            bolts.Arrived -= Land;
            counter.HandleParticleCollision();
        }
    }
}
