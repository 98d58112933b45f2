namespace Lexora.Gameplay;

/// <content>Scene objects, states and placement of the hint button.</content>
public sealed partial class HintButton
{
    private const float Height = 136;
    private const float FullWidth = 360;

    /// <summary>
    /// Distance between the hint button and the shop button when they are next to the board. Leaves room for the price
    /// at the corner of the hint button.
    /// </summary>
    private const float Gap = 92;

    /// <summary>Size of the row with the hint button and the shop button when it is below the board.</summary>
    public static Vector2 RowSize { get; } = new(1016, Height);

    /// <summary>
    /// Size of the row with the hint button and the shop button when it is next to the board. Has the same width as the
    /// top bar, which is on the opposite side of the board.
    /// </summary>
    public static Vector2 ColumnRowSize { get; } = new(TopUIView.ColumnWidth, Height);

    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new State("Idle"),
            new State("Added")
            {
                Clip = new(0.35f) { Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.1f), (1, 1)) },
                Next = "Idle",
            },
            new State("Activate")
            {
                Clip = new(0.35f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.06f), (1, 1)),
                    { 0.35f, nameof(UpdateUI) },
                },
            },
            new State("NotAvailable"),
            new State("Refused")
            {
                Clip = new(0.25f)
                {
                    Track.Keyframes(
                        Channel.OffsetX,
                        (0, 0),
                        (0.16f, 8),
                        (0.34f, -8),
                        (0.5f, 8),
                        (0.66f, -8),
                        (0.84f, 4),
                        (1, 0)
                    ),
                },
                Next = "NotAvailable",
            },
            // Pulses three times to draw the player's attention.
            new State("FTUE")
            {
                Clip = new(3.6f)
                {
                    Track.Keyframes(
                        Channel.Scale,
                        (0, 1),
                        (0.1f, 1.06f),
                        (0.2f, 1),
                        (0.33f, 1),
                        (0.43f, 1.06f),
                        (0.53f, 1),
                        (0.67f, 1),
                        (0.77f, 1.06f),
                        (0.87f, 1),
                        (1, 1)
                    ),
                },
                Next = "Idle",
            },
            new State("Hidden") { Clip = new(0) { Track.Fade(0, 0) } },
        ],
    };

    private readonly SceneObject amountBadge = Pill.Badge("");
    private readonly Label coinCostText = new("", TextStyles.Badge with { Size = 42, Fill = Palette.Ink });
    private readonly SceneObject adsImages = new("Advert")
    {
        Pill.Corner(72),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Icon") { Box.Square(42), new Picture("advert", Palette.Leaf) },
    };

    /// <summary>Tooltip that explains why no hint is shown. Add it above everything else on the screen.</summary>
    public SceneObject NoHintsTooltip { get; } =
        Bubble.Build(
            Box.Sized(640, 140),
            Palette.Ink,
            Caption.Build(
                Box.Stretch(32, 12, 32, 12),
                LexoraKeys.NO_HINTS,
                TextStyles.Row with
                {
                    Size = 42,
                    Fill = Palette.Paper,
                    Align = SKTextAlign.Center,
                    MaxLines = 2,
                    IsBalanced = true,
                }
            )
        );

    /// <summary>
    /// The visible badge at the button's corner: the number of hints, the ad icon or the price. Null if hidden.
    /// </summary>
    public SceneObject? Badge =>
        Array.Find([amountBadge, adsImages, coinCostText.Object.Parent!], static badge => badge.Active);

    private Animator Animator => field ??= Get<Animator>()!;

    private Button Button => field ??= Get<Button>()!;

    /// <summary>
    /// Builds the hint button for a row of the size <see cref="RowSize"/>. Its position in the row depends on the level
    /// type.
    /// </summary>
    public static SceneObject Build()
    {
        var hint = new HintButton();
        var button = Button.Build(Box.Sized(FullWidth, Height), LexoraKeys.HINT, hint.OnClick, icon: "bulb");
        button.Add(hint);
        button.Add(hint.hintPurchaseController);
        button.Add(new Animator(StateMachine));
        button.Add(new BlockedPressFeedback());
        TooltipController.Build(hint.NoHintsTooltip, new() { Target = button.Get<Box>()! });
        button.Add(RightToLeftMirror.AddTo(hint.amountBadge));
        button.Add(RightToLeftMirror.AddTo(hint.adsImages));
        button.Add(
            new SceneObject("Price")
            {
                Pill.Corner(62),
                new Shape(Bodies.Flat(Palette.Paper)),
                new Line
                {
                    Spacing = 8,
                    Padding = new(14, 0, 14, 0),
                    FitsContent = true,
                },
                new SceneObject("Coin") { Box.Square(44), new Picture("coin") },
                new SceneObject("Cost") { Box.Sized(0, 62), hint.coinCostText, new VexTextCustomPreferredWidth() },
            }
        );
        return button;
    }

    public void UpdateState(HintButtonState state)
    {
        Log.Info($"[HintButton] Updating state to {state}");
        if (!SaveManager.HasReached(Settings.HintUnlockLevel))
        {
            Animator.Play("Hidden");
            return;
        }

        Animator.CrossFade(
            state switch
            {
                HintButtonState.NotAvailable => "NotAvailable",
                HintButtonState.FTUE => "FTUE",
                HintButtonState.Activated => "Activate",
                _ => "Idle",
            },
            0.1f
        );

        // Keep the input enabled, because a disabled button shows the reason when it is pressed.
        Button.SetButtonEnabled(state != HintButtonState.NotAvailable, disableInput: false);
        ShowAmount(SaveManager.Hints);
        adsImages.Active = Button.HasPrice = state == HintButtonState.AvailableWithRewardedAd;
        ShowPrice(state == HintButtonState.AvailableWithCoins);
    }

    /// <summary>Shows why no hint appears.</summary>
    /// <param name="reason">Text key of the explanation.</param>
    private void Refuse(string reason)
    {
        const float Stay = 2.8f;
        Animator.Play("Refused");
        AudioService.PlaySFX("tile_refused");
        if (NoHintsTooltip.Get<TooltipController>() is { IsActiveAndEnabled: true } tip)
        {
            NoHintsTooltip.Find<Caption>()!.Words = reason;
            tip.Open();
            Tween.Kill(tip);
            Tween.Delay(Stay, tip.Close, tip);
        }
    }

    /// <param name="isColumn">
    /// Whether the row with the hint button and the shop button is next to the board instead of below it. The color
    /// markers are then outside of this row.
    /// </param>
    public void Arrange(bool isColumn)
    {
        this.isColumn = isColumn;
        ApplyHintPlacement();
    }

    /// <summary>
    /// Positions the button. On color levels, it moves aside to make room for the markers if they are in the same row.
    /// </summary>
    private void ApplyHintPlacement()
    {
        var makesRoom = areMarkersShown && !isColumn;
        var isCentered = !makesRoom && Settings.HintButtonPlacement == HintButtonPlacement.Center;
        var fullWidth = isColumn ? ColumnRowSize.X - Gap - Height : FullWidth;
        var end = Locally.IsRightToLeft ? -1 : 1;
        Box.Size = new(isCentered ? fullWidth : Height, Height);
        Box.Position = new(
            end
                * (
                    isColumn ? (ColumnRowSize.X / 2) - Height - Gap - (Box.Size.X / 2)
                    : isCentered ? 0
                    : makesRoom ? -440
                    : 284
                ),
            0
        );
        var isNarrow = Box.Width <= Height;
        Button.Text = isNarrow ? "" : LexoraKeys.HINT;

        // The price is as wide as the narrow button, so place it where it covers neither the markers nor the bulb icon.
        // On the wide button below the board, place it above the label, which ends close to the corner.
        var price = coinCostText.Object.Parent!.Box;
        var (anchor, corner) = (Pill.Corner(0).Anchor, Pill.Corner(0).Position);
        var position =
            isNarrow ? new(-Height / 2, 6)
            : isColumn ? corner
            : corner + new Vector2(6, 10);
        price.Anchor = Locally.IsRightToLeft ? Anchor.TopLeft with { Pivot = anchor.Pivot } : anchor;
        price.Position = position with { X = end * position.X };
    }

    private void ShowAmount(int amount)
    {
        var text = amountBadge.Get<Label>()!;
        var isMore = int.TryParse(text.Text, out var shown) && amount > shown;
        text.Text = $"{amount}";
        amountBadge.Active = amount > 0;
        if (isMore)
        {
            Tween.Run(
                amountBadge,
                0.25f,
                t => amountBadge.Box.Scale = new(1 + 0.2f * MathF.Sin(MathF.PI * t)),
                Ease.Linear
            );
        }
    }

    private void ShowPrice(bool isShown)
    {
        coinCostText.Object.Parent!.Active = isShown;
        coinCostText.Text = isShown ? EconomyManager.FormatPrice(hintPurchaseController.GetHintCost()) : "";
    }
}
