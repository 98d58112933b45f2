/*
 * Builds the hint button and keeps its look in step with the hint state. UpdateState picks the
 * animation, then sets whether the button reacts and which of the amount, advert and price badges
 * are visible. ShowAmount and ShowPrice fit their badges to the measured text, and
 * ApplyHintPlacement sets size, position and label from the kind of level and the settings.
 */
namespace Lexora.Gameplay;

/// <content>The button with its badge, and its place in the row.</content>
public sealed partial class HintButton
{
    private const float Height = 136;
    private const float FullWidth = 360;

    /// <summary>
    /// Keyframe times are fractions of the clip: 0.4 in a clip of 0.35 seconds is reached after
    /// 0.14 seconds. The event in "Activate" is given in seconds instead, so UpdateUI is due right
    /// at its end. "Activate" names no next state, whereas "FTUE" names itself and so repeats.
    /// </summary>
    private static readonly AnimationPlan Plan = new()
    {
        States =
        [
            new State("Idle"),
            new State("Added") { Clip = new(0.35f) { Track.Through(Channel.Scale, (0, 1), (0.4f, 1.1f), (1, 1)) }, Next = "Idle" },
            new State("Activate") { Clip = new(0.35f) { Track.Through(Channel.Scale, (0, 1), (0.4f, 1.06f), (1, 1)), { 0.35f, nameof(UpdateUI) } } },
            new State("NotAvailable"),
            new State("FTUE") { Clip = new(1.2f) { Track.Through(Channel.Scale, (0, 1), (0.3f, 1.06f), (0.6f, 1), (1, 1)) }, Next = "FTUE" },
            new State("Hidden") { Clip = new(0) { Track.Fade(0, 0) } },
        ],
    };

    private readonly Label hintAmountText = new("", TextStyles.Badge);
    private readonly Label coinCostText = new("", TextStyles.Badge with { Size = 42, Fill = Palette.Ink });
    private readonly SceneObject adsImages = new("Advert")
    {
        Badge(72),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Icon") { Box.Square(42), new Picture("advert", Palette.Leaf) },
    };

    /// <summary>
    /// Looked up on first use, because Build adds the animator only after this component.
    /// </summary>
    private Animator Animator => field ??= Get<Animator>()!;

    private Button Button => field ??= Get<Button>()!;

    /// <summary>The button, for the row below the board: 1016 wide and 136 high. It finds its place there by the kind of level.</summary>
    public static SceneObject Build()
    {
        var hint = new HintButton();
        var button = Button.Build(Box.Sized(FullWidth, Height), LexoraKeys.HINT, hint.OnClick, icon: "bulb");
        button.Add(hint);
        button.Add(hint.hintPurchaseController);
        button.Add(new Animator(Plan));
        button.Add(new SceneObject("Amount") { Badge(52), new Shape(Bodies.Badge(Palette.Berry)), hint.hintAmountText });
        button.Add(hint.adsImages);
        button.Add(new SceneObject("Price")
        {
            Badge(62),
            new Shape(Bodies.Flat(Palette.Paper)),
            new Stack { Spacing = 8 },
            new SceneObject("Coin") { Box.Square(44), new Picture("coin") },
            new SceneObject("Cost") { Box.Sized(0, 62), hint.coinCostText },
        });
        return button;
    }

    public void UpdateState(HintButtonState state)
    {
        Log.Info($"[HintButton] Updating state to {state}");
        // Below the unlock level the method ends here, so the badges and the interactable flag
        // keep their previous values.
        if (LevelManager.CurrentLevelIndex(GameType.MainGame) < Settings.HintUnlockLevel)
        {
            Animator.Play("Hidden");
            return;
        }

        // The advert and coin states fall through to "Idle"; they differ only in the badge that is
        // switched on below.
        Animator.CrossFade(
            state switch
            {
                HintButtonState.NotAvailable => "NotAvailable",
                HintButtonState.FTUE => "FTUE",
                HintButtonState.Activated => "Activate",
                _ => "Idle",
            },
            0.1f);
        Button.Interactable = state != HintButtonState.NotAvailable;
        ShowAmount(SaveManager.Hints);
        adsImages.Active = state == HintButtonState.AvailableWithRewardedAd;
        ShowPrice(state == HintButtonState.AvailableWithCoins);
    }

    /// <summary>
    /// The pivot is the badge's centre, so a badge that gets wider grows equally to both sides of
    /// its place at the corner.
    /// </summary>
    private static Box Badge(float height) => Box.Sized(height, height, Anchor.TopRight with { Pivot = new(0.5f) }, -14, -8);

    /// <summary>Colour levels need the middle for the markers.</summary>
    private void ApplyHintPlacement()
    {
        // Positions count from the middle of the row. At -440 the square button of 136 reaches to
        // -508, the left end of a row 1016 wide. Only the centred button is wider than high, so
        // only that one has a label.
        var isColorLevel = LevelManager.IsCurrentColorLevel();
        var isCentered = !isColorLevel && Settings.HintButtonPlacement == HintButtonPlacement.Center;
        Box.Size = new(isCentered ? FullWidth : Height, Height);
        Box.Position = new(isCentered ? 0 : isColorLevel ? -440 : 284, 0);
        Button.Text = Box.Width > Height ? LexoraKeys.HINT : "";
    }

    private void ShowAmount(int amount)
    {
        // The label itself holds the previous amount, so it must be read before the new text is
        // set. It starts empty, which does not parse, so the first amount appears without the
        // bump.
        var (badge, isMore) = (hintAmountText.Object, int.TryParse(hintAmountText.Text, out var shown) && amount > shown);
        hintAmountText.Text = $"{amount}";
        badge.Active = amount > 0;
        // The badge is the text width plus 28, but at least 52: a text of 20 keeps it at 52, a
        // text of 40 makes it 68.
        badge.Box.Size = new(Math.Max(52, TextLayout.Measure(hintAmountText.Text, hintAmountText.Style).Width + 28), 52);
        if (isMore)
        {
            // Scale rises from 1 to 1.2 and returns to 1, so nothing has to be reset afterwards.
            Tween.Run(hintAmountText, 0.25f, t => badge.Box.Scale = new(1 + 0.2f * MathF.Sin(MathF.PI * t)), Ease.Linear);
        }
    }

    private void ShowPrice(bool isShown)
    {
        coinCostText.Object.Parent!.Active = isShown;
        if (isShown)
        {
            coinCostText.Text = $"{hintPurchaseController.GetHintCost()}";
            var width = TextLayout.Measure(coinCostText.Text, coinCostText.Style).Width + 2;
            coinCostText.Box.Size = new(width, 62);
            // Adds up the text, the coin of 44, the spacing of 8 and 28 of margin. This must match
            // the children that Build puts in the badge: a text box of 52 gives 132.
            coinCostText.Object.Parent.Box.Size = new(width + 44 + 8 + 28, 62);
        }
    }
}
