using static Lexora.Engine.Condition;

namespace Lexora.SeasonEvent;

/// <content>The window from the sky down. Its parts never move: another event changes their art and their colours.</content>
public sealed partial class SeasonEventScreen
{
    private const float ForegroundHeight = 560;
    private const float AirTop = 120;
    private const float AirHeight = 600;
    private const string SKIP = "Skip";
    private const string FTUE = "FTUE";

    private const float CardTop = 827;
    private const float CardWidth = 1016;
    private const float BarLeft = 61;
    private const float BarWidth = 740;
    private const float BarMiddle = 164;
    private const float TilesMiddle = 1253;
    private const float SmallGift = 88;
    private const float CounterWidth = 220;

    /// <summary>Room before the first level and after the last one.</summary>
    private const float WayEnd = 32;

    /// <summary>Another place comes slowly enough to be seen coming.</summary>
    private const float FadeTime = 0.3f;

    private static readonly Horizon Place = new(800, 920);

    /// <summary>
    /// After a level the window is there at once; the first time it waits for its explanation. It doesn't grow: the landscape would be
    /// drawn anew in every size.
    /// </summary>
    private static readonly AnimationStateMachine WindowClips = new()
    {
        Bools = [.. SharedClips.Bools, SKIP, FTUE],
        Triggers = SharedClips.Triggers,
        Skip = SKIP,
        States =
        [
            .. SharedClips.States.Select(static state =>
                state.Name switch
                {
                    APPEAR => new(APPEAR)
                    {
                        When = { On(APPEAR) },
                        Clip = new(FadeTime)
                        {
                            Track.Fade(0, 1, Ease.InOut).On(CONTENT),
                            { 0, nameof(AppearSound) },
                            { FadeTime, nameof(Opened) },
                        },
                        Next = "Shown",
                    },
                    DISAPPEAR => new(DISAPPEAR)
                    {
                        When = { On(DISAPPEAR) },
                        Blend = 0.05f,
                        Clip = new(FadeTime)
                        {
                            Track.Fade(1, 0, Ease.InOut).On(CONTENT),
                            { 0, nameof(HideSound) },
                            { FadeTime / 2, nameof(VirtualClosed) },
                            { FadeTime, nameof(Closed) },
                        },
                    },
                    _ => state,
                }
            ),
        ],
    };

    private readonly SceneObject scenery = new("Scenery");
    private readonly Label title = new("", TextStyles.Result with { Size = 116 });
    private readonly VexMultipleText _timerText;
    private readonly Label timer = new(
        "",
        TextStyles.Row with
        {
            Size = 46,
            Weight = SKFontStyleWeight.ExtraBold,
            Align = SKTextAlign.Center,
        }
    );
    private readonly Shape timerCard = new();
    private readonly Picture clock = new("clock");
    private readonly Label counter = new("", TextStyles.Title with { Size = 58 });
    private readonly SceneObject counterPlace = new("Counter") { Box.At(0, 54, CounterWidth, 70) };
    private readonly Label smallNumber = new("", TextStyles.Title with { Size = 34 });
    private readonly Label largeNumber = new("", TextStyles.Title with { Size = 34 });
    private readonly LocallyAlphaNumericText _playLevelText = new();
    private readonly LocallyAlphaNumericText _seasonDescriptionText = new();
    private readonly Label description = new("", TextStyles.Help with { Lines = 1 });
    private readonly SeasonProgressbar _progressBar;
    private readonly SeasonRewardTooltip _smallTip;
    private readonly SeasonRewardTooltip _largeTip;
    private readonly SeasonGiftboxView _smallGift;
    private readonly SeasonGiftboxView _largeGift;
    private readonly ScrollView _scrollRect = new() { Vertical = false };
    private readonly SceneObject _tilesContent = new("Levels") { Box.Square(0, Anchor.Left) };
    private readonly Shape path = new();
    private readonly List<SceneObject> _activeWhenOngoing;
    private readonly List<SceneObject> _activeWhenCompleted;
    private readonly Button _infoButton;
    private readonly Button _closeButton;
    private readonly SceneObject tree;
    private Mode? appliedMode;

    private SeasonEventScreen()
    {
        _timerText = new() { Texts = [timer] };
        var bar = SeasonProgressbar.Build(Box.At(BarLeft, BarMiddle - 20, BarWidth, 40), counter);
        var (smallTip, largeTip) = (SeasonRewardTooltip.Build(), SeasonRewardTooltip.Build());
        (_progressBar, _smallTip, _largeTip) = (
            bar.Get<SeasonProgressbar>()!,
            smallTip.Get<SeasonRewardTooltip>()!,
            largeTip.Get<SeasonRewardTooltip>()!
        );
        var small = SeasonGiftboxView.Build(
            Box.At(0, BarMiddle - SmallGift / 2, SmallGift, SmallGift),
            SeasonGiftboxType.Small,
            _smallTip
        );
        var large = SeasonGiftboxView.Build(Box.At(815, 32, 168, 168), SeasonGiftboxType.Large, _largeTip);
        (_smallGift, _largeGift) = (small.Get<SeasonGiftboxView>()!, large.Get<SeasonGiftboxView>()!);
        small.Get<OrreryButton>()!.OnClicked += _largeTip.Hide;
        large.Get<OrreryButton>()!.OnClicked += _smallTip.Hide;
        _scrollRect.Moved += CreateVisibleTiles;

        _tilesContent.Add(
            new SceneObject("Line")
            {
                new Box
                {
                    Anchor = new(new(0, 0.5f), new(1, 0.5f), new(0.5f)),
                    Size = new(-SeasonLevelTileView.Spacing - 2 * WayEnd, 14),
                },
                path,
            }
        );
        var play = BuildPlayButton();
        var help = new SceneObject("Help") { Box.At(60, 1392, 960, 76), description, _seasonDescriptionText };
        counterPlace.Add(counter);
        var air = new SceneObject("Air")
        {
            Box.At(0, AirTop, Stage.CanvasWidth, AirHeight),
            Halo(592),
            Halo(460),
            SeasonDlcSprite.Build(Box.Stretch(), "SE_Deco_Ongoing"),
        };
        var airAfterWin = SeasonDlcSprite.Build(Box.At(0, AirTop, Stage.CanvasWidth, AirHeight), "SE_Deco_Complete");
        (_activeWhenOngoing, _activeWhenCompleted) = ([air, play, help], [airAfterWin]);
        var (info, close) = (
            Button.Build(Box.At(32, 40, 112, 112), "?", () => OnInfoRequested?.Invoke(), SurfaceStyle.Porcelain),
            Button.Build(Box.At(936, 40, 112, 112), "", CloseClicked, SurfaceStyle.Porcelain, "close")
        );
        (_infoButton, _closeButton) = (info.Get<Button>()!, close.Get<Button>()!);
        tree = BuildTree(
            scenery,
            Sides("SE_Far", 530, 300),
            Sides("SE_Deco_Ongoing", AirTop, AirHeight),
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                new BitmapCache(),
                SeasonDlcSprite.Build(Box.At(0, 530, 1080, 300), "SE_Far"),
                air,
                airAfterWin,
                Foreground(),
                SeasonDlcSprite.Build(Box.At(362, 236, 356, 369), "SE_Medal"),
                new SceneObject("Name") { Box.At(40, 618, 1000, 140), title },
                new SceneObject("Time left")
                {
                    Box.At(400, 46, 280, 96),
                    timerCard,
                    RightToLeftMirror.AddTo(new("Clock") { Box.Square(50, Anchor.Left, 34), clock }),
                    RightToLeftMirror.AddTo(new("Time") { Box.Stretch(88, 0, 24, 0), timer }),
                },
                new SceneObject("Way card")
                {
                    Box.At(32, CardTop, CardWidth, 264),
                    SeasonDlcSprite.Build(Box.Stretch(), "SE_Card"),
                    counterPlace,
                    RightToLeftMirror.AddTo(bar),
                    new SceneObject("Small number") { Box.At(0, 208, 120, 44), smallNumber },
                    RightToLeftMirror.AddTo(new("Large number") { Box.At(839, 208, 120, 44), largeNumber }),
                    small,
                    RightToLeftMirror.AddTo(large),
                },
                help,
                play,
                RightToLeftMirror.AddTo(info),
                RightToLeftMirror.AddTo(close),
            },
            new SceneObject("Way")
            {
                // It goes on to the sides of any window.
                new Box
                {
                    Anchor = new(new(0, 0.5f), new(1, 0.5f), new(0.5f)),
                    Size = new(0, 240),
                    Position = new(0, Stage.CanvasHeight / 2 - TilesMiddle),
                },
                _scrollRect,
                _tilesContent,
            },
            smallTip,
            largeTip
        );
    }

    protected override AnimationStateMachine Clips => WindowClips;

    /// <summary>What stands around in the event's place.</summary>
    private static SceneObject Foreground() =>
        SeasonDlcSprite.Build(Box.At(0, 1360, Stage.CanvasWidth, ForegroundHeight), "SE_Near");

    /// <summary>The same around its boards: small in the lower corners of the window, where no button lies on it.</summary>
    public static SceneObject BoardForeground() =>
        new("Things") { Corner(Anchor.BottomLeft), Corner(Anchor.BottomRight) };

    private static SceneObject Corner(Anchor corner)
    {
        var half = new SceneObject("Corner")
        {
            Box.Sized(Stage.CanvasWidth / 2, ForegroundHeight, corner),
            new Mask(),
            SeasonDlcSprite.Build(Box.Sized(Stage.CanvasWidth, ForegroundHeight, corner), "SE_Near"),
        };
        half.Box.Scale = new(0.42f);
        return half;
    }

    protected override SKColor DimmerColor => SKColors.Transparent;

    public static SceneObject Build() => new SeasonEventScreen().tree;

    public override void Opened()
    {
        PopUpAnimator!.Set(SKIP, false);
        base.Opened();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Object.Stage!.Resized += CenterOnSelected;
        Run(Countdown);
    }

    private async Task Countdown(CancellationToken token)
    {
        while (true)
        {
            var left = ShowTimeLeft();
            await Frame.Delay(left > TimeSpan.Zero ? left.TotalSeconds % 1 + 0.001 : 1, Time.Unscaled, token);
        }
    }

    /// <summary>Beside the canvas, where a wide window shows more, the distance and the air go on as their own mirror images.</summary>
    private static SceneObject Sides(string sprite, float top, float height)
    {
        var sides = new SceneObject("Sides") { Box.Canvas() };
        foreach (var place in (int[])[-2, -1, 1, 2])
        {
            // No gap may open between the two.
            var side = SeasonDlcSprite.Build(
                Box.At(place * (Stage.CanvasWidth - 1), top, Stage.CanvasWidth, height),
                sprite
            );
            side.Box.Scale = new(place % 2 == 0 ? 1 : -1, 1);
            sides.Add(side);
        }

        return sides;
    }

    /// <summary>Light around the medal.</summary>
    private static SceneObject Halo(float size) =>
        new("Halo") { Box.Square(size), new Shape(Bodies.Flat(SKColors.White.Fade(0.13f))) };

    private TimeSpan ShowTimeLeft()
    {
        var left = (_endUtc ?? Clock.UtcNow) - Clock.UtcNow;
        if (
            !_timerFinished
            && _endUtc != null
            && SeasonTimeFormat.Countdown(left) is var text
            && text != _timerText.text
        )
        {
            _timerText.text = text;
        }

        return left;
    }

    private SceneObject BuildPlayButton()
    {
        var words = new SceneObject("Text")
        {
            Box.Square(0),
            new Label("", TextStyles.Button(SurfaceStyle.Sun, PlayButtonView.Height)),
            _playLevelText,
        };
        return Button.Build(
            Box.At(220, 1499, 640, PlayButtonView.Height),
            SurfaceStyle.Sun,
            OnPlayClicked,
            new SceneObject("Row")
            {
                new Line
                {
                    Text = words,
                    Spacing = 28,
                    Padding = new(44, 0, 44, 0),
                },
                new SceneObject("Icon") { Box.Square(76), new Picture("play", SurfaceStyle.Sun.Text) },
                words,
            }
        );
    }

    /// <summary>Takes the colours of the event.</summary>
    private void ApplyTheme(SeasonEventDefinition? def)
    {
        var mode = Mode.Season;
        title.Text = def == null ? "" : GetLocalizedTitle(def);
        if (mode == appliedMode)
        {
            return;
        }

        appliedMode = mode;
        foreach (var previous in scenery.Children.ToArray())
        {
            previous.DestroyNow();
        }

        scenery.Add(new SceneObject("Landscape") { new Landscape(mode, Place) });
        title.Style = title.Style with { Fill = mode.Title };
        description.Style = description.Style with { Fill = mode.Help };
        foreach (var text in new[] { timer, counter, smallNumber, largeNumber })
        {
            text.Style = text.Style with { Fill = mode.Text };
        }

        (timerCard.Body, clock.Tint) = (Bodies.Card(mode), mode.Text);
        path.Body = Bodies.Flat(Palette.Paper.Fade(mode.IsDark ? 0.55f : 0.9f));
        (_infoButton.Style, _closeButton.Style) = (SurfaceStyle.Of(mode), SurfaceStyle.Of(mode));
        _progressBar.ApplyTheme(mode);
    }

    /// <summary>The event's name for the player.</summary>
    internal static string GetLocalizedTitle(SeasonEventDefinition def) =>
        GetTitleKey(def) is var title && Locally.IsKeyExist(title) ? Locally.GetLocal(title) : title;

    /// <summary>The name of the event's text, which follows the language, or the event's own name where there is none.</summary>
    internal static string GetTitleKey(SeasonEventDefinition def) =>
        $"SEASON_EVENT_{def.Name.ToUpperInvariant()}" is var key && Locally.IsKeyExist(key) ? key : def.Name;

    /// <summary>The bar, its gifts and the levels run as the player reads.</summary>
    private void PlaceGifts(int intermediate, int total)
    {
        var along = BarLeft + BarWidth * SeasonProgressbar.Fill(intermediate, total);
        var place = Locally.IsRightToLeft ? CardWidth - along : along;
        _smallGift.Box.Position = _smallGift.Box.Position with { X = place };
        smallNumber.Box.Position = smallNumber.Box.Position with { X = place };
        (smallNumber.Text, largeNumber.Text) = (
            intermediate > 0 ? EventParameters.ToInvariantString(intermediate) : "",
            EventParameters.ToInvariantString(total)
        );
        PlaceCounter();
    }

    /// <summary>It counts the way to the next gift, and so it stands above that: the one on the bar, or the one at its end.</summary>
    private void PlaceCounter()
    {
        var isLast = _counterTarget >= total;
        var along =
            BarLeft
            + (
                isLast
                    ? BarWidth - CounterWidth / 2
                    : Math.Max(CounterWidth / 2, BarWidth * SeasonProgressbar.Fill(_counterTarget, total))
            );
        counterPlace.Box.Position = counterPlace.Box.Position with
        {
            X = Locally.IsRightToLeft ? CardWidth - along : along,
        };
        counter.Style = counter.Style with
        {
            Align =
                !isLast ? SKTextAlign.Center
                : Locally.IsRightToLeft ? SKTextAlign.Left
                : SKTextAlign.Right,
        };
    }

    /// <summary>The middle of a level, from the left end of the way.</summary>
    private float GetTilePosition(int level) =>
        WayEnd + ((Locally.IsRightToLeft ? total - level : level - 1) + 0.5f) * SeasonLevelTileView.Spacing;

    private void CenterOnSelected()
    {
        // A way that is shorter than the window lies in its middle.
        _scrollRect.Box.Size = _scrollRect.Box.Size with
        {
            X = Math.Min(0, _tilesContent.Box.Width - Object.Stage!.VisibleRect.Width),
        };
        _scrollRect.Center(GetOrCreateTile(selected).Object);
    }
}
