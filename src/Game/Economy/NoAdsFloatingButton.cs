namespace Lexora.Shop;

/// <summary>State of the ad-free button in the lobby.</summary>
public enum FloatingButtonState
{
    /// <summary>Ad-free time isn't sold.</summary>
    Hidden,

    /// <summary>The player can buy ad-free time.</summary>
    Idle,

    /// <summary>The player has ad-free time. The button shows the remaining time.</summary>
    Active,

    /// <summary>Purchased ad-free time has just run out, and buying again brings bonus days.</summary>
    Bonus,
}

/// <summary>The lobby button that sells ad-free time, and shows how much of it is left.</summary>
public sealed class NoAdsFloatingButton
    : Component,
        IEventObserver<GainedNoAdsEvent>,
        IEventObserver<PurchasedNoAdsEndsEvent>
{
    private const float Height = 112;
    private const float TextWidth = 190;
    private const float PriceWidth = 124;

    /// <summary>Additional width, so that the badge with the bonus days doesn't cover the text.</summary>
    private const float BadgeRoom = 36;

    /// <summary>Distance from the button's left edge to the text.</summary>
    private const float TextStart = 102;

    /// <summary>Distance from the text to the button's right edge.</summary>
    private const float Gap = 14;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new($"{FloatingButtonState.Hidden}") { Clip = new(0) { Track.Fade(0, 0) } },
            new($"{FloatingButtonState.Idle}"),
            new($"{FloatingButtonState.Active}"),
            new($"{FloatingButtonState.Bonus}"),
        ],
    };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly VexCountdownTimer purchasedNoAdsCountdown = new();
    private readonly VexCountdownTimer offerEndCountdown = new();
    private readonly SceneObject noAdsRewardsText = Caption.Build(
        Box.Sized(TextWidth, 48),
        "",
        TextStyles.Title with
        {
            Size = 38,
        }
    );
    private readonly SceneObject title = Caption.Build(
        Box.Sized(TextWidth, 40),
        "",
        TextStyles.Paragraph with
        {
            Size = 34,
            MaxLines = 1,
        }
    );
    private readonly SceneObject bonusDaysText = Pill.Badge("");

    /// <summary>The price of the offer. Hidden until the store has reported it.</summary>
    private readonly SceneObject price;
    private readonly Label priceText = new("", TextStyles.Title with { Size = 36, Fill = Palette.SunText });

    /// <summary>
    /// A plus sign. It marks the displayed days as an offer, not as time that the player already has.
    /// </summary>
    private readonly SceneObject more = new("More")
    {
        Box.Square(36, Anchor.Left, 52, -22),
        new Shape(Bodies.Flat(Palette.Leaf)),
        new SceneObject("Plus") { Box.Square(30), new Picture("plus", SKColors.White) },
    };
    private readonly Line line = new() { Spacing = Gap };
    private readonly SceneObject running;
    private readonly SceneObject ending;
    private readonly SceneObject face;

    private NoAdsFloatingButton()
    {
        price = new("Price")
        {
            Box.Sized(PriceWidth, 60),
            new Shape(Bodies.Flat(Palette.Sun, 18)),
            new SceneObject("Text") { Box.Stretch(10, 0, 10, 0), priceText },
        };
        running = BuildCountdown(purchasedNoAdsCountdown, 38);
        ending = BuildCountdown(offerEndCountdown, 28);
        var words = new SceneObject("Words")
        {
            Box.Sized(TextWidth, Height - 16),
            new Stack { IsVertical = true },
            title,
            noAdsRewardsText,
            running,
            ending,
        };
        face = Button.Build(
            Box.Stretch(),
            SurfaceStyle.Porcelain,
            OnClick,
            RightToLeftMirror.AddTo(
                new("Shield") { Box.Square(60, Anchor.Left, 18), new Picture("shield", ShadePalette.Sky.Dark) }
            ),
            RightToLeftMirror.AddTo(more),
            RightToLeftMirror.AddTo(new("Offer") { Box.Stretch(TextStart, 8, Gap, 8), line, words, price })
        );
    }

    private FloatingButtonState _currentState;

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    private ShopCollection Shop => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Ad-free time from gifts that the player hasn't opened yet. It is already running, but isn't shown before the
    /// gift is opened.
    /// </summary>
    private static TimeSpan UnseenNoAdsTime => TimeSpan.FromSeconds(UnseenRewards.Instance.GetAmount(RewardType.NoAds));

    public static SceneObject Build(Box box)
    {
        var button = new NoAdsFloatingButton();
        button.face.Add(RightToLeftMirror.AddTo(button.bonusDaysText));
        return new("No adverts") { box, new Group(), button, button.animator, button.face };
    }

    public void Initialize() => Refresh();

    public void OnClick()
    {
        switch (_currentState)
        {
            case FloatingButtonState.Idle
                when FindItem() is { } item && PopUpsManager.ShowPopUp<NoAdsPopup>() is { } popUp:
                popUp.Initialize(item);
                break;
            case FloatingButtonState.Bonus
                when FindItem() is { } item && PopUpsManager.ShowPopUp<NoAdsOfferPopup>() is { } offer:
                offer.Initialize(item, Offers.NoAdsBonusDays, Offers.NoAdsOfferDuration);
                break;
        }
    }

    public void OnNotify(GainedNoAdsEvent gained) => Refresh();

    public void OnNotify(PurchasedNoAdsEndsEvent ended) => Refresh();

    protected override void OnCreated() => offerEndCountdown.OnCompleted += Refresh;

    protected override void OnEnabled()
    {
        var store = Purchaser.Instance;
        Subscribe(Refresh, on => store.onProductsFetched += on, off => store.onProductsFetched -= off);
        var unseenRewards = UnseenRewards.Instance;
        Subscribe(Refresh, on => unseenRewards.OnSeen += on, off => unseenRewards.OnSeen -= off);
        Refresh();
    }

    private static SceneObject BuildCountdown(VexCountdownTimer timer, float size)
    {
        var text = Caption.Build(Box.Sized(TextWidth, size + 8), "", TextStyles.Title with { Size = size });
        text.Add(timer);
        text.Add(new VexMultipleTextLocally { Texts = [text.Get<Caption>()!] });
        return text;
    }

    private ShopItemConfig? FindItem()
    {
        var item = Shop.GetNoAdsItemConfig();
        if (item == null)
        {
            Log.Error("No ads item not found");
        }

        return item;
    }

    private FloatingButtonState GetState() =>
        NoAdsManager.Instance.TimeLeft > UnseenNoAdsTime ? FloatingButtonState.Active
        : Offers.IsNoAdsOfferOpen ? FloatingButtonState.Bonus
        : FloatingButtonState.Idle;

    private void Refresh()
    {
        _currentState = Settings.NoAdsEnabled ? GetState() : FloatingButtonState.Hidden;
        animator.Play($"{_currentState}");
        face.Active = _currentState != FloatingButtonState.Hidden;
        running.Active = _currentState == FloatingButtonState.Active;
        ending.Active = _currentState == FloatingButtonState.Bonus;
        bonusDaysText.Active = ending.Active;
        more.Active = _currentState == FloatingButtonState.Idle;
        price.Active = more.Active && Purchaser.Instance.AreProductsReady;

        // Offer to remove the ads, so that players don't mistake the number of days for time that they already have.
        title.Active = more.Active || running.Active;
        title.Get<Caption>()!.Words = more.Active ? LexoraKeys.REMOVE_ADS : LocallyKeys.SHOP_NO_ADS_TITLE;
        Box.Size = new(
            TextStart + TextWidth + Gap + (price.Active ? PriceWidth + Gap : 0) + (ending.Active ? BadgeRoom : 0),
            Height
        );
        line.Arrange();
        noAdsRewardsText.Active = _currentState is FloatingButtonState.Idle or FloatingButtonState.Bonus;
        var button = face.Get<Button>()!;
        button.Style = running.Active ? ActiveStyle : SurfaceStyle.Porcelain;

        // The countdown can't be clicked, but must not look disabled.
        button.SetButtonEnabled(!running.Active, update: false);
        if (running.Active)
        {
            purchasedNoAdsCountdown.Initialize(SaveManager.NoAdsEndTime - UnseenNoAdsTime);
        }
        else if (face.Active && FindItem() is { } item)
        {
            var days = item.GetAmount(ShopRewardType.NoAds);
            noAdsRewardsText.Get<Caption>()!.SetTextByKey(LocallyKeys.NO_ADS_DAYS_REWARD, ("{X}", $"{days}"));
            priceText.Text = price.Active ? Purchaser.Instance.GetLocalizedProductPriceStringByName(item.Name) : "";
            bonusDaysText.Get<Label>()!.Text = $"+{Offers.NoAdsBonusDays}";
            if (ending.Active)
            {
                offerEndCountdown.Initialize(Offers.NoAdsOfferEnd);
            }
        }
    }

    private static readonly SurfaceStyle ActiveStyle = new(new(0xFFE9F4FB, 0xFFDCEBF5), 0xFFA9C3D6, Palette.Ink);
}
