namespace Lexora.Popups;

/// <summary>The coins that a won level has brought, and the offer to double them for an advert.</summary>
public sealed partial class LevelCompletePopCoinHandler : Component, IEventObserver<RewardedAdLoadedEvent>
{
    /// <summary>The player's coins, which show while others fly there.</summary>
    internal const string Wallet = $"{FlyingCoins}/Wallet";

    private const string FlyingCoins = "Flying coins";
    private const float TopBarFadeTime = 0.15f;

    /// <summary>The amounts of coins between which more of them fly.</summary>
    private static readonly (int start, int length) coinParticleRange = (40, 80);

    private readonly SceneObject collectCoinAmount = Caption.Build(Box.Square(0), "", TextStyles.Result);
    private readonly Particles coinParticleShadow = Shadow(Coins(new Burst(0), spread: 180));
    private readonly Particles coinParticleA = Coins(new Burst(0), spread: 180);
    private readonly Particles coinParticleB = Coins(Burst.Chain(1, 0.02f), spread: 30);
    private readonly SceneObject wallet = RightToLeftMirror.AddTo(CoinWalletUI.Build(CoinWalletUI.Corner));
    private readonly SceneObject coin = new("Coin") { Box.Square(104), new Picture("coin") };
    private readonly SceneObject coins;
    private readonly SceneObject source;
    private Action? _onDoubleCoinsAdWatched;
    private bool isDoubleCoinsButtonClicked;

    /// <summary>Whether the coins have reached the player's others.</summary>
    private bool haveArrived;

    public LevelCompletePopCoinHandler()
    {
        coins = new("Coins")
        {
            Box.Sized(360, 150),
            new Line { Text = collectCoinAmount, Spacing = 20 },
            coin,
            collectCoinAmount,
        };
        adCoinButtonObject = Button.Price(
            Box.Sized(820, 144),
            "",
            OnDoubleCoinsButtonClicked,
            SurfaceStyle.Leaf,
            "advert"
        );
        coinParticleA.Target = coinParticleB.Target = coinParticleShadow.Target = wallet.Get<CoinWalletUI>()!.Coin;
        source = new("Source") { Box.Square(80), coinParticleShadow, coinParticleA, coinParticleB };
        wallet.Add(new Group { Alpha = 0 });
        (conversionParticles, swarm) = (BuildMoveCoins(), BuildExtraCoins());
        FlyingCoinsLayer = new(FlyingCoins)
        {
            wallet,
            source,
            new SceneObject("Turning") { Box.Square(1), swarm, conversionParticles },
        };
    }

    /// <summary>The amount, for the middle of the card.</summary>
    public SceneObject Amount => coins;

    /// <summary>The button that offers to double it.</summary>
    public SceneObject adCoinButtonObject { get; }

    /// <summary>The player's coins above the card, and those on their way there.</summary>
    public SceneObject FlyingCoinsLayer { get; }

    private static LevelCompleteRewardHandler Reward => LevelCompleteRewardHandler.Instance;

    private Group? TopBar => Object.Stage!.FindAll<TopUIView>(includeInactive: true).FirstOrDefault()?.Get<Group>();

    private Button coinAdButton => adCoinButtonObject.Get<Button>()!;

    /// <param name="onDoubleCoinsAdWatched">Called when the coins have doubled.</param>
    public void Initialize(Action onDoubleCoinsAdWatched)
    {
        _onDoubleCoinsAdWatched = onDoubleCoinsAdWatched;
        (moves, convertedMoves) = (EnergyManager.Instance.CurrentEnergy, 0);
        var hasCoins = Reward.TotalBaseReward > 0;
        adCoinButtonObject.Active = wallet.Active = hasCoins;
        if (!hasCoins)
        {
            return;
        }

        coinAdButton.Text = Locally.GetLocal(LexoraKeys.X_REWARD).Replace("{X}", "2");
        ShowAmount(Reward.CompletionReward);
        haveArrived = false;
        SetPreRewardCoinBalance();
        wallet.Get<CoinWalletUI>()!.ForceCoinBalance(Reward.BalanceBeforeReward);
        RefreshAdButton();
    }

    public void OnNotify(RewardedAdLoadedEvent loaded) => RefreshAdButton();

    /// <summary>The reward was paid just now, and counts when it has flown to the counter.</summary>
    public void SetPreRewardCoinBalance() =>
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, Reward.TotalBaseReward)], () => !haveArrived);

    /// <summary>The moves that were left have turned into coins.</summary>
    public void OnEnergyCoinsAdded()
    {
        ShowAmount(Reward.TotalBaseReward);
        swarm.Emit((int)MathF.Round(MaxCoinsAtEnd * GetIntensity(moves)));
        AudioService.PlaySFX("extra_coins");
    }

    public void OnLevelCompleteToCoins() => AudioService.PlaySFX("level_complete_to_coins");

    public void OnDoubleCoinsCollected()
    {
        conversionParticles.Clear();
        ShowAmount(int.CreateSaturating(2L * Reward.TotalBaseReward));
        PulseCoin();
        AudioService.PlaySFX("extra_coins");
    }

    /// <summary>The coins fly to the player's others.</summary>
    public void CollectCoins()
    {
        // The wallet takes the place of the bar above the board.
        if (TopBar is { } bar)
        {
            Tween.Fade(bar, 0, TopBarFadeTime, target: this, clock: Time.Unscaled);
        }

        // Whoever pressed while the card was still coming, or the moves were turning, sees them arrive too.
        conversionParticles.Clear();
        swarm.Clear();
        SetupCoinParticles(Reward.TotalBaseReward);
        source.Box.Position = source.Box.PositionAt(coins.Box.CanvasPosition);
        coinParticleShadow.Play();
        coinParticleA.Play();
        coinParticleB.Play();
    }

    /// <summary>The coins have reached the player's others.</summary>
    public void OnCoinsArrived() => haveArrived = true;

    /// <summary>More coins fly for a larger amount.</summary>
    public void SetupCoinParticles(int coinAmount)
    {
        var part = Math.Clamp((coinAmount - coinParticleRange.start) / (float)coinParticleRange.length, 0, 1);
        coinParticleShadow.Bursts[0] = coinParticleShadow.Bursts[0] with { Count = (int)MathF.Round(10 + 10 * part) };
        coinParticleA.Bursts[0] = coinParticleA.Bursts[0] with { Count = (int)MathF.Round(20 + 20 * part) };
        coinParticleB.Bursts[0] = coinParticleB.Bursts[0] with { Cycles = (int)MathF.Round(20 + 20 * part) };
    }

    /// <summary>One try for each won level.</summary>
    public void OnDoubleCoinsButtonClicked()
    {
        if (isDoubleCoinsButtonClicked)
        {
            return;
        }

        isDoubleCoinsButtonClicked = true;
        RefreshAdButton();
        Log.Info("[LevelOverFlow] double coins button clicked");
        AdsManager.Instance.DoubleCoinsButtonClicked(status =>
        {
            if (status == AdStatus.Success)
            {
                SetPreRewardCoinBalance();
                adCoinButtonObject.Active = false;
                _onDoubleCoinsAdWatched?.Invoke();
            }
        });
    }

    protected override void OnDisabled()
    {
        Tween.Kill(this);
        isDoubleCoinsButtonClicked = false;
        haveArrived = true;
        TopBar?.Alpha = 1;
    }

    /// <summary>Makes them the dark below the others: pale coins would look as if they were lost.</summary>
    private static Particles Shadow(Particles coins)
    {
        (coins.Picture, coins.Tint, coins.Size, coins.Opacity) = ("stamp 1", Palette.Shadow, 100, 0.3f);
        return coins;
    }

    private static Particles Coins(Burst burst, float spread) =>
        new()
        {
            Picture = "coin",
            Size = 64,
            Speed = new(100, 700),
            Spread = spread,
            Bursts = [burst],
            Clock = Time.Unscaled,
        };

    private void ShowAmount(int amount) => collectCoinAmount.Get<Caption>()!.Words = $"+{amount}";

    private void RefreshAdButton() =>
        coinAdButton.Interactable = AdsManager.Instance.IsDoubleCoinsRewardedAdAvailable && !isDoubleCoinsButtonClicked;
}
