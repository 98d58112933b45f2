using static Lexora.Engine.Condition;

namespace Lexora.CoinEconomy;

/// <summary>
/// Shows the player's coin balance. The displayed amount falls as soon as coins are spent. Coins that fly to the wallet
/// are added when they arrive.
/// </summary>
public sealed class CoinWalletUI
    : Component,
        IEventObserver<CoinWalletUpdateEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IManualEventObserver
{
    private const float CoinAddedSfxDebounce = 0.25f;
    private const float CountTime = 0.4f;
    private const string CoinAdded = "CoinAdded";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = ["Pressed"],
        Triggers = [CoinAdded],
        States =
        [
            new("Rest") { When = { IfNot("Pressed") }, Blend = 0.12f },
            new("Added")
            {
                When = { On(CoinAdded) },
                Clip = new(0.25f) { Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.12f), (1, 1)) },
                Next = "Rest",
            },
            new("Pressed")
            {
                When = { If("Pressed") },
                Clip = new(0.06f) { Track.Scale(1, 0.96f) },
            },
        ],
    };

    /// <summary>
    /// Time at which the sound for added coins was last played. Shared by all wallets, so that simultaneous updates
    /// play only one sound.
    /// </summary>
    private static double _lastCoinAddedSfxTime = double.NegativeInfinity;

    private readonly Label coinBalanceText = new("", TextStyles.Badge with { Size = 46, Fill = Palette.Ink });
    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private CoinWallet? _coinWallet;
    private int _lastDisplayedBalance = -1;

    /// <summary>Whether the player hasn't unlocked coins yet.</summary>
    private bool isFeatureLocked;

    /// <summary>
    /// Whether the wallet is next to prices. It then also shows coins from gifts that the player hasn't opened yet,
    /// because those can already be spent.
    /// </summary>
    private bool isNextToPrices;

    /// <summary>Position of the wallet in the upper left corner of the window.</summary>
    public static Box Corner => Box.Sized(0, 112, Anchor.Left, 32, Stage.CanvasHeight / 2 - 96);

    /// <summary>The coin icon, which is the target of flying coins.</summary>
    public Box Coin { get; } = Box.Square(64);

    /// <param name="box">Position and height. The width follows from the balance.</param>
    /// <param name="opensShop">Whether clicking the wallet opens the shop.</param>
    /// <param name="isPurse">Whether coins can be spent on the same screen.</param>
    public static SceneObject Build(Box box, bool opensShop = false, bool isPurse = false)
    {
        var wallet = new CoinWalletUI { isNextToPrices = isPurse };
        var root = new SceneObject("Wallet")
        {
            box,
            wallet,
            wallet.animator,
            new Shape(Bodies.Card(Mode.Normal, box.Size.Y / 2)),
            new Line
            {
                Spacing = 16,
                Padding = new(24, 0, opensShop ? 22 : 34, 0),
                FitsContent = true,
            },
            new SceneObject("Coin") { wallet.Coin, new Picture("coin") },
            new SceneObject("Balance")
            {
                Box.Sized(0, box.Size.Y),
                wallet.coinBalanceText,
                new VexTextCustomPreferredWidth(),
            },
        };
        if (opensShop)
        {
            root.Add(new OrreryButton { OnClicked = OpenShop });
            root.Add(
                new SceneObject("More")
                {
                    Box.Square(56),
                    new Shape(Bodies.Flat(Palette.Leaf)),
                    new SceneObject("Plus") { Box.Square(44), new Picture("plus", SKColors.White) },
                }
            );
            root.Add(ShopNotificationController.Build());
        }

        return root;
    }

    public static void OpenShop()
    {
        Log.Info("[CoinWalletUI] Opening shop via ShopRouter");
        ShopRouter.OpenShop();
    }

    /// <summary>Shows a balance other than the current one, for example the one before a reward.</summary>
    public void ForceCoinBalance(int balance) => Show(balance, hasFeedback: true);

    public void RefreshDisplay()
    {
        if (_coinWallet != null)
        {
            Show(_coinWallet.DisplayedBalance, hasFeedback: true);
        }
    }

    public void OnNotify(CoinWalletUpdateEvent arrived) => RefreshDisplay();

    public void OnNotify(ScreenTransitionEvent transition)
    {
        if (isFeatureLocked && EconomyManager.Instance.IsFeatureUnlocked())
        {
            isFeatureLocked = false;
            Object.Active = true;
        }
    }

    protected override void OnCreated()
    {
        Subscribe(RefreshText, Locally.ObserveLanguage, Locally.StopObservingLanguage);
        EventManager.Instance.Subscribe<ScreenTransitionEvent>(this);
    }

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe<ScreenTransitionEvent>(this);

    protected override void OnEnabled()
    {
        var economy = EconomyManager.Instance;
        if (economy.IsInitialized)
        {
            OnEconomyReady();
        }
        else
        {
            Subscribe(OnEconomyReady, on => economy.OnInitialize += on, off => economy.OnInitialize -= off);
        }
    }

    protected override void OnDisabled() => EventManager.Instance.Unsubscribe<CoinWalletUpdateEvent>(this);

    private void OnEconomyReady()
    {
        var economy = EconomyManager.Instance;
        isFeatureLocked = !economy.IsFeatureUnlocked();
        if (isFeatureLocked)
        {
            Object.Active = false;
            return;
        }

        if (isNextToPrices)
        {
            UnseenRewards.Instance.MarkAllSeen();
        }

        var wallet = economy.CoinWallet;
        _coinWallet = wallet;
        Subscribe(OnBalanceChanged, on => wallet.OnBalanceChanged += on, off => wallet.OnBalanceChanged -= off);
        EventManager.Instance.Subscribe<CoinWalletUpdateEvent>(this);
        Show(_coinWallet.DisplayedBalance, hasFeedback: false);
    }

    private void OnBalanceChanged(int newBalance)
    {
        if (_coinWallet!.DisplayedBalance < _lastDisplayedBalance)
        {
            RefreshDisplay();
        }
    }

    private void Show(int balance, bool hasFeedback)
    {
        var shown = _lastDisplayedBalance;
        _lastDisplayedBalance = balance;
        Tween.Kill(this);
        if (!hasFeedback || shown < 0 || shown >= balance)
        {
            Write(balance);
            return;
        }

        Tween.Run(
            this,
            CountTime,
            part => Write(shown + (int)((balance - shown) * (double)part)),
            Ease.Out,
            clock: Time.Unscaled
        );
        animator.Reset(CoinAdded);
        animator.Trigger(CoinAdded);
        if (Clock.Frame - _lastCoinAddedSfxTime >= CoinAddedSfxDebounce || Clock.Frame < _lastCoinAddedSfxTime)
        {
            _lastCoinAddedSfxTime = Clock.Frame;
            AudioService.PlaySFX("coins_added_to_wallet");
            HapticsManager.Instance.PlayLightImpact();
        }
    }

    private void RefreshText() => Write(Math.Max(0, _lastDisplayedBalance));

    private void Write(int balance) => coinBalanceText.Text = Locally.Number(balance);
}
