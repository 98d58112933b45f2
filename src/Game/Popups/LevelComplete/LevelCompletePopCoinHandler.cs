namespace Lexora.Popups;

/// <summary>Shows the coins that the player has won, and the button that doubles them for watching an ad.</summary>
public sealed partial class LevelCompletePopCoinHandler : Component, IEventObserver<RewardedAdLoadedEvent>
{
    /// <summary>Path of the scene object with the player's balance, which is shown while coins fly to it.</summary>
    internal const string Wallet = $"{FlyingCoins}/Wallet";

    private const string FlyingCoins = "Flying coins";
    private const float TopBarFadeTime = 0.15f;

    /// <summary>
    /// Range of rewards in which a larger reward makes more coins fly. Outside this range, their number is constant.
    /// </summary>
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

    /// <summary>Whether the coins have arrived at the player's balance.</summary>
    private bool haveCoinsArrived;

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
        conversionParticles = BuildMoveCoins();
        extraCoins = BuildExtraCoins();
        FlyingCoinsLayer = new(FlyingCoins)
        {
            wallet,
            source,
            new SceneObject("Turning") { Box.Square(1), extraCoins, conversionParticles },
        };
    }

    /// <summary>The object in the card's center that shows the number of coins won.</summary>
    public SceneObject Amount => coins;

    /// <summary>The button that doubles the coin reward for watching an ad.</summary>
    public SceneObject adCoinButtonObject { get; }

    /// <summary>
    /// The object with the player's balance and the coins that fly to it. It is drawn above the card.
    /// </summary>
    public SceneObject FlyingCoinsLayer { get; }

    /// <summary>Whether coins are still flying to the player's balance.</summary>
    public bool AreCoinsFlying => coinParticleA.IsPlaying || coinParticleB.IsPlaying;

    private static LevelCompleteRewardHandler Reward => LevelCompleteRewardHandler.Instance;

    private Group? TopBar => Object.Stage!.FindAll<TopUIView>(includeInactive: true).FirstOrDefault()?.Get<Group>();

    /// <summary>The group that fades the button in and out together with the rest of the card.</summary>
    private Group watchAdCanvasGroup => field ??= Object.Find(PopUp.CONTENT)!.Get<Group>()!;

    private Button coinAdButton => adCoinButtonObject.Get<Button>()!;

    /// <param name="onDoubleCoinsAdWatched">Called when the coins have been doubled.</param>
    public void Initialize(Action onDoubleCoinsAdWatched)
    {
        _onDoubleCoinsAdWatched = onDoubleCoinsAdWatched;
        moves = EnergyManager.Instance.CurrentEnergy;
        convertedMoves = 0;
        var hasCoins = Reward.TotalBaseReward > 0;
        adCoinButtonObject.Active = wallet.Active = hasCoins;
        if (!hasCoins)
        {
            return;
        }

        coinAdButton.Text = Locally.GetLocal(LexoraKeys.X_REWARD).Replace("{X}", "2");
        ShowAmount(Reward.CompletionReward);
        haveCoinsArrived = false;
        SetPreRewardCoinBalance();
        wallet.Get<CoinWalletUI>()!.ForceCoinBalance(Reward.BalanceBeforeReward);
        RefreshAdButton();
    }

    public void OnNotify(RewardedAdLoadedEvent loaded) => RefreshAdButton();

    /// <summary>
    /// Excludes the reward from the displayed balance until the coins have arrived. The reward has already been
    /// granted.
    /// </summary>
    public void SetPreRewardCoinBalance() =>
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, Reward.TotalBaseReward)], () => !haveCoinsArrived);

    /// <summary>Shows the total number of coins after all remaining moves have been converted to coins.</summary>
    public void OnEnergyCoinsAdded()
    {
        ShowAmount(Reward.TotalBaseReward);
        extraCoins.Emit((int)MathF.Round(MaxCoinsAtEnd * GetIntensity(moves)));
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

    /// <summary>Animates the coins from the card to the player's balance.</summary>
    public void CollectCoins()
    {
        // Fade out the bar above the board, because the player's balance appears in its place.
        if (TopBar is { } bar)
        {
            Tween.Fade(bar, 0, TopBarFadeTime, target: this, clock: Time.Unscaled);
        }

        // If the player has clicked early, coins from the conversion of moves may still be flying. Remove them.
        conversionParticles.Clear();
        extraCoins.Clear();
        SetupCoinParticles(Reward.TotalBaseReward);
        source.Box.Position = source.Box.PositionAt(coins.Box.CanvasPosition);
        coinParticleShadow.Play();
        coinParticleA.Play();
        coinParticleB.Play();
    }

    /// <summary>Marks the coins as arrived, so that the balance includes them.</summary>
    public void OnCoinsArrived() => haveCoinsArrived = true;

    /// <summary>Sets the number of flying coins. It depends on the size of the reward.</summary>
    public void SetupCoinParticles(int coinAmount)
    {
        var part = Math.Clamp((coinAmount - coinParticleRange.start) / (float)coinParticleRange.length, 0, 1);
        coinParticleShadow.Bursts[0] = coinParticleShadow.Bursts[0] with { Count = (int)MathF.Round(10 + 10 * part) };
        coinParticleA.Bursts[0] = coinParticleA.Bursts[0] with { Count = (int)MathF.Round(20 + 20 * part) };
        coinParticleB.Bursts[0] = coinParticleB.Bursts[0] with { Cycles = (int)MathF.Round(20 + 20 * part) };
    }

    /// <summary>
    /// Shows an ad that doubles the coins. The player can only try this once per level, and not while the card fades
    /// out after "Collect".
    /// </summary>
    public void OnDoubleCoinsButtonClicked()
    {
        if (watchAdCanvasGroup.Alpha < 1 || isDoubleCoinsButtonClicked)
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
        haveCoinsArrived = true;
        TopBar?.Alpha = 1;
    }

    /// <summary>
    /// Turns coin particles into shadows. They are drawn behind the coins to make these visible on a light background.
    /// </summary>
    private static Particles Shadow(Particles coins)
    {
        coins.Picture = "stamp 1";
        coins.Tint = Palette.Shadow;
        coins.Size = 100;
        coins.Opacity = 0.3f;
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
