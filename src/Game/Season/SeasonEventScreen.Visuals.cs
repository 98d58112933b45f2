/*
 * Builds the object tree of the event's window once, in the private constructor, and keeps the
 * parts that change later in fields. Bind then calls ApplyTheme for the title and colors, and
 * PlaceGifts for the small gift, the numbers and the counter. PlaceCounter reads total and
 * _counterTarget, so both must be set before it runs. While the window is enabled, Countdown
 * refreshes the time left through ShowTimeLeft, and a resize of the stage centers the path again.
 * Horizontal positions are worked out from left to right and mirrored for right-to-left languages,
 * either by RightToLeftMirror or in the methods that move the parts.
 */
using static Lexora.Engine.Condition;

namespace Lexora.SeasonEvent;

/// <content>Builds the event's window. The layout is the same for all events. Only art and colors differ.</content>
public sealed partial class SeasonEventScreen
{
    /// <summary>
    /// Used with the same top, 1360, for the foreground on the canvas and for its copies at the
    /// sides, so that the ground continues without a step.
    /// </summary>
    private const float ForegroundHeight = 560;
    /// <summary>
    /// Shared by the decorations of a running event, those of a completed one and the copies at the
    /// sides, so that they line up.
    /// </summary>
    private const float AirTop = 120;
    private const float AirHeight = 600;
    /// <summary>
    /// Parameter that makes the window open without the fade. SetAutoOpen sets it and Opened clears
    /// it.
    /// </summary>
    private const string SKIP = "Skip";
    private const string FTUE = "FTUE";

    private const float CardTop = 827;
    private const float CardWidth = 1016;
    /// <summary>
    /// Measured from the left edge of the card, not of the canvas. The card starts at 32, so the
    /// bar starts at 93 on the canvas.
    /// </summary>
    private const float BarLeft = 61;
    private const float BarWidth = 740;
    /// <summary>
    /// Vertical middle of the bar, measured from the top of the card: 827 + 164 = 991 on the
    /// canvas. The bar and the small gift are both centered on it.
    /// </summary>
    private const float BarMiddle = 164;
    /// <summary>
    /// Measured from the top of the canvas, unlike the values for the bar. The constructor converts
    /// it to an offset from the middle of the window.
    /// </summary>
    private const float TilesMiddle = 1253;
    private const float SmallGift = 88;
    /// <summary>
    /// Also limits how near the counter's middle may come to the ends of the bar, see PlaceCounter.
    /// </summary>
    private const float CounterWidth = 220;

    /// <summary>
    /// Seconds to fade in and out. Longer than for other popups, because the event's window fills the whole screen.
    /// </summary>
    private const float FadeTime = 0.3f;

    /// <summary>
    /// Shared by the window's scenery and BuildWideLandscape, so that both draw the landscape with
    /// the same horizon.
    /// </summary>
    private static readonly Horizon Place = new(800, 920);

    /// <summary>
    /// Animations of the event's window. After a level, it opens without animation. Otherwise it fades in, but doesn't
    /// grow like other popups, because the landscape would have to be redrawn in every size.
    /// </summary>
    private static readonly AnimationStateMachine WindowClips = new()
    {
        Bools = [.. SharedClips.Bools, SKIP, FTUE],
        Triggers = SharedClips.Triggers,
        SkipParameter = SKIP,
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

    /// <summary>
    /// Empty until the first ApplyTheme, which fills it with the landscape.
    /// </summary>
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
    /// <summary>
    /// The horizontal position is a placeholder until PlaceCounter runs. The box ends at 124, above
    /// the bar, which starts at 144.
    /// </summary>
    private readonly SceneObject counterPlace = new("Counter") { Box.At(0, 54, CounterWidth, 70) };
    private readonly Label smallNumber = new("", TextStyles.Title with { Size = 34 });
    private readonly Label largeNumber = new("", TextStyles.Title with { Size = 34 });
    private readonly LocallyAlphaNumericText _playLevelText = new();
    private readonly LocallyAlphaNumericText _seasonDescriptionText = new();
    private readonly Label description = new("", TextStyles.Help with { MaxLines = 1 });
    private readonly Label completedText = new("", TextStyles.Paragraph with { MaxLines = 2 });
    private readonly SeasonProgressbar _progressBar;
    private readonly SeasonRewardTooltip _smallTip;
    private readonly SeasonRewardTooltip _largeTip;
    private readonly SeasonGiftboxView _smallGift;
    private readonly SeasonGiftboxView _largeGift;
    private readonly ScrollView _scrollRect = new() { IsVertical = false };
    /// <summary>
    /// Holds the line and the level tiles. Its width is set in CenterOnSelected, because it depends
    /// on the window's width.
    /// </summary>
    private readonly SceneObject _tilesContent = new("Levels") { Box.Square(0, Anchor.Left) };
    private readonly Shape path = new();
    /// <summary>
    /// RebuildTiles sets its width to the distance between the middles of the first and the last
    /// tile. CenterOnSelected reads it from here.
    /// </summary>
    private readonly Box pathLine = Box.Sized(0, 14);
    /// <summary>
    /// Bind activates either this list or _activeWhenCompleted, so the parts of both can share the
    /// same place on the canvas.
    /// </summary>
    private readonly List<SceneObject> _activeWhenOngoing;
    private readonly List<SceneObject> _activeWhenCompleted;
    private readonly Button _infoButton;
    private readonly Button _closeButton;
    private readonly SceneObject tree;
    /// <summary>
    /// Null until the first ApplyTheme, so that the first call doesn't return early and the colors
    /// are applied at least once.
    /// </summary>
    private Mode? appliedMode;

    private SeasonEventScreen()
    {
        _timerText = new() { Texts = [timer] };
        // The bar gets the counter's label, but the label is placed in counterPlace, so that it
        // can move on its own.
        var bar = SeasonProgressbar.Build(Box.At(BarLeft, BarMiddle - 20, BarWidth, 40), counter);
        var smallTip = SeasonRewardTooltip.Build();
        var largeTip = SeasonRewardTooltip.Build();
        _progressBar = bar.Get<SeasonProgressbar>()!;
        _smallTip = smallTip.Get<SeasonRewardTooltip>()!;
        _largeTip = largeTip.Get<SeasonRewardTooltip>()!;
        // Half the gift's size is subtracted, so that it is centered on the bar: 164 - 44 = 120.
        // PlaceGifts replaces the horizontal position 0.
        var small = SeasonGiftboxView.Build(
            Box.At(0, BarMiddle - SmallGift / 2, SmallGift, SmallGift),
            SeasonGiftboxType.Small,
            _smallTip
        );
        var large = SeasonGiftboxView.Build(Box.At(815, 32, 168, 168), SeasonGiftboxType.Large, _largeTip);
        _smallGift = small.Get<SeasonGiftboxView>()!;
        _largeGift = large.Get<SeasonGiftboxView>()!;
        // A function instead of a fixed list, because the counter and the small gift move with the
        // event's progress. The areas are read when the tooltip asks for them.
        _smallTip.Obstacles = () => [counterPlace.Box.CanvasRect, smallNumber.Box.CanvasRect, GetBarBefore(_smallGift)];
        // Each gift opens its own tooltip. Hiding the other one here keeps the two from being open
        // together after a click on a gift.
        small.Get<OrreryButton>()!.OnClicked += _largeTip.Hide;
        large.Get<OrreryButton>()!.OnClicked += _smallTip.Hide;
        // Tiles are created on demand while the path scrolls, so a long event doesn't need all of
        // them at the start.
        _scrollRect.Moved += CreateVisibleTiles;

        // Added before any tile, so that the line stays behind the tiles that GetOrCreateTile adds
        // later.
        _tilesContent.Add(new SceneObject("Line") { pathLine, path });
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
        var time = new SceneObject("Time") { Box.Square(0), timer };
        var timeLeft = new SceneObject("Time left")
        {
            Box.At(390, 46, 300, 96),
            timerCard,
            new Line
            {
                Text = time,
                Spacing = 16,
                Padding = new(28, 0, 28, 0),
                HasFixedDigitWidth = true,
            },
            new SceneObject("Clock") { Box.Square(50), clock },
            time,
        };
        var completed = new SceneObject("Completed")
        {
            Box.At(200, 1392, 680, 140),
            completedText,
            new Caption { Words = LexoraKeys.SEASON_EVENT_COMPLETED_DESC },
        };
        var airAfterWin = SeasonDlcSprite.Build(Box.At(0, AirTop, Stage.CanvasWidth, AirHeight), "SE_Deco_Complete");
        // The time left belongs to this list too, so a completed event shows no countdown.
        _activeWhenOngoing = [air, play, help, timeLeft];
        _activeWhenCompleted = [airAfterWin, completed];
        // The event is read at the click, not here, so handlers that are added after the window
        // was built are called too.
        var info = Button.Build(Box.At(32, 40, 112, 112), "?", () => OnInfoRequested?.Invoke(), SurfaceStyle.Porcelain);
        var close = Button.Build(Box.At(936, 40, 112, 112), "", CloseClicked, SurfaceStyle.Porcelain, "close");
        _infoButton = info.Get<Button>()!;
        _closeButton = close.Get<Button>()!;
        // Later children are in front of earlier ones. The tooltips come last, because they must
        // cover the card, the buttons and the path. The path is outside the canvas object, so that
        // it can be wider than the canvas.
        tree = BuildTree(
            scenery,
            BuildSides(),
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
                timeLeft,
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
                completed,
                play,
                RightToLeftMirror.AddTo(info),
                RightToLeftMirror.AddTo(close),
            },
            new SceneObject("Way")
            {
                // Make the path as wide as the game's window.
                new Box
                {
                    // The anchors span the parent's whole width at half its height, so a width of
                    // 0 means no difference from the parent. The position counts upwards from the
                    // middle: a TilesMiddle below half the canvas gives a negative offset.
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

    /// <summary>Builds the foreground decorations for the event's window.</summary>
    private static SceneObject Foreground() =>
        SeasonDlcSprite.Build(Box.At(0, 1360, Stage.CanvasWidth, ForegroundHeight), "SE_Near");

    protected override SKColor DimmerColor => SKColors.Transparent;

    /// <summary>
    /// The constructor is private, so other code gets the window through this tree.
    /// </summary>
    public static SceneObject Build() => new SeasonEventScreen().tree;

    /// <summary>
    /// Builds the event's landscape with everything that is visible next to the canvas in wide windows.
    /// </summary>
    internal static SceneObject BuildWideLandscape() => new("Wide") { new Landscape(Mode.Season, Place), BuildSides() };

    /// <summary>
    /// Called by the clip event at the end of the fade. Clearing SKIP limits the opening without
    /// animation to one time. The next opening fades in again, unless SetAutoOpen is called before
    /// it.
    /// </summary>
    public override void Opened()
    {
        PopUpAnimator!.Set(SKIP, false);
        base.Opened();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The empty space at both ends of the path is half a window wide, so a resize changes the
        // size of the content and the selected level would no longer be in the center.
        Subscribe(CenterOnSelected, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        Run(Countdown);
    }

    /// <summary>
    /// Has no end of its own and relies on the token to stop it.
    /// </summary>
    private async Task Countdown(CancellationToken token)
    {
        while (true)
        {
            var left = ShowTimeLeft();
            // Wakes just after the displayed second changes. With 12.4 seconds left, it waits
            // 0.401 seconds and continues at 11.999. Without an end time, or after it, it checks
            // once per second, so that a target that is set later is picked up. Unscaled time
            // keeps the countdown independent of the game's speed.
            await Frame.Delay(left > TimeSpan.Zero ? left.TotalSeconds % 1 + 0.001 : 1, Time.Unscaled, token);
        }
    }

    /// <summary>
    /// The tops and heights repeat those of the sprites on the canvas, so that the landscape
    /// continues over its edges.
    /// </summary>
    private static SceneObject BuildSides() =>
        new("Sides")
        {
            Sides("SE_Far_Side", 530, 300),
            Sides("SE_Deco_Ongoing", AirTop, AirHeight),
            Sides("SE_Near_Side", 1360, ForegroundHeight),
        };

    /// <summary>
    /// Places a sprite to the left of the canvas for wide windows, and a mirrored one to the right, which is smaller so
    /// that both sides look different. Very wide windows repeat them.
    /// </summary>
    private static SceneObject Sides(string sprite, float top, float height)
    {
        const float RightScale = 0.85f;
        const float Width = Stage.CanvasWidth;
        var sides = new SceneObject("Sides") { Box.Canvas() };
        // Distances of the copies' middles from the canvas, in widths of a copy. On the left, 0.5
        // covers -1 to 0 canvas widths and 1.5 covers -2 to -1. On the right, the smaller copies
        // cover 1 to 1.85 and 1.85 to 2.7, so there are no gaps.
        foreach (var distance in (float[])[0.5f, 1.5f])
        {
            // The outer copies are mirrored against the inner ones, so that the same edge of the
            // sprite meets itself where two copies touch.
            var mirror = distance < 1 ? 1 : -1;
            Add(-distance * Width, 1, mirror);
            Add(Width + (distance * RightScale * Width), RightScale, -mirror);
        }

        return sides;

        void Add(float middle, float scale, float mirror)
        {
            // Scale the sprite around its foot, because its objects stand on the ground.
            var side = SeasonDlcSprite.Build(
                Box.At(middle - (Width / 2), top + ((1 - scale) * height / 2), Width, height),
                sprite
            );
            // Scaling works around the middle of the box, which was moved down to make up for it.
            // With a height of 560 and a scale of 0.85, the box moves by 42 and the sprite is 476
            // high, so its foot stays at 42 + 280 + 238 = 560 below the top.
            side.Box.Scale = new(mirror * scale, scale);
            sides.Add(new SceneObject("Side") { new BitmapCache(), side });
        }
    }

    /// <summary>A disc of light behind the medal.</summary>
    private static SceneObject Halo(float size) =>
        new("Halo") { Box.Square(size), new Shape(Bodies.Flat(SKColors.White.Fade(0.13f))) };

    /// <summary>
    /// Writes the time left to the label and returns it, so that Countdown can plan its next
    /// update. Without an end time the result is about zero and the label stays as it is.
    /// </summary>
    private TimeSpan ShowTimeLeft()
    {
        var left = (_endUtc ?? Clock.UtcNow) - Clock.UtcNow;
        // The text is written only if it differs from the one on display. After the event was
        // completed, it is no longer changed.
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

    /// <summary>
    /// The label starts empty. Bind sets its text through _playLevelText, which is in the same
    /// object.
    /// </summary>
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

    /// <summary>Applies the event's colors.</summary>
    private void ApplyTheme(SeasonEventDefinition? def)
    {
        // The title is set before the early return, because it depends on the event, while the
        // colors depend on the mode. Binding another event with the same mode therefore keeps the
        // landscape and changes just the title.
        var mode = Mode.Season;
        title.Text = def == null ? "" : GetLocalizedTitle(def);
        if (mode == appliedMode)
        {
            return;
        }

        appliedMode = mode;
        // Loops over a copy, because destroying a child changes the collection.
        foreach (var previous in scenery.Children.ToArray())
        {
            previous.DestroyNow();
        }

        scenery.Add(new SceneObject("Landscape") { new Landscape(mode, Place) });
        // Copies the style with a new color, so that the size, weight and alignment from the
        // constructor are kept.
        title.Style = title.Style with { Fill = mode.Title };
        description.Style = description.Style with { Fill = mode.Help };
        completedText.Style = completedText.Style with { Fill = mode.Help };
        foreach (var text in new[] { timer, counter, smallNumber, largeNumber })
        {
            text.Style = text.Style with { Fill = mode.Text };
        }

        timerCard.Body = Bodies.Card(mode);
        clock.Tint = mode.Text;
        // The line is fainter in dark modes, at 55% instead of 90% opacity.
        path.Body = Bodies.Flat(Palette.Paper.Fade(mode.IsDark ? 0.55f : 0.9f));
        _infoButton.Style = SurfaceStyle.Of(mode);
        _closeButton.Style = SurfaceStyle.Of(mode);
        _progressBar.ApplyTheme(mode);
    }

    /// <summary>Returns the localized name of the event.</summary>
    internal static string GetLocalizedTitle(SeasonEventDefinition def) =>
        GetTitleKey(def) is var title && Locally.IsKeyExist(title) ? Locally.GetLocal(title) : title;

    /// <summary>Returns the text key of the event's name, or the name from the settings if there is no text.</summary>
    internal static string GetTitleKey(SeasonEventDefinition def) =>
        $"SEASON_EVENT_{def.Name.ToUpperInvariant()}" is var key && Locally.IsKeyExist(key) ? key : def.Name;

    /// <summary>Positions the gifts along the bar, in reading direction.</summary>
    private void PlaceGifts(int intermediate, int total)
    {
        // Distance of the gift from the card's left edge. At half of the bar it is 61 + 740 * 0.5
        // = 431, or 1016 - 431 = 585 from right to left.
        var along = BarLeft + BarWidth * SeasonProgressbar.Fill(intermediate, total);
        var x = Locally.IsRightToLeft ? CardWidth - along : along;
        _smallGift.Box.Position = _smallGift.Box.Position with { X = x };
        smallNumber.Box.Position = smallNumber.Box.Position with { X = x };
        // Without an intermediate gift, the level is -1 and the number stays empty. Bind hides the
        // gift itself.
        smallNumber.Text = intermediate > 0 ? EventParameters.ToInvariantString(intermediate) : "";
        largeNumber.Text = EventParameters.ToInvariantString(total);
        PlaceCounter();
    }

    /// <summary>Area of the progress bar before a gift.</summary>
    private SKRect GetBarBefore(SeasonGiftboxView gift)
    {
        // The bar starts at the right in right-to-left languages, so there the part before the
        // gift is to the right of it.
        var bar = _progressBar.Box.CanvasRect;
        return Locally.IsRightToLeft
            ? bar with
            {
                Left = gift.Box.CanvasRect.Right,
            }
            : bar with
            {
                Right = gift.Box.CanvasRect.Left,
            };
    }

    /// <summary>Positions the counter above the next gift.</summary>
    private void PlaceCounter()
    {
        // The target is the last level, so the counter ends with the bar: its middle is at 61 +
        // 740 - 110 = 691 and its right edge at 801. For earlier targets, the middle is at least
        // at 61 + 110 = 171, so that the counter doesn't begin before the bar.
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
        // At the last level, the text is aligned to the outer end of the bar. Elsewhere it is
        // centered above its target.
        counter.Style = counter.Style with
        {
            Align =
                !isLast ? SKTextAlign.Center
                : Locally.IsRightToLeft ? SKTextAlign.Left
                : SKTextAlign.Right,
        };
    }

    /// <summary>Returns the horizontal position of a level's tile, from the center of the path.</summary>
    private float GetTilePosition(int level)
    {
        // The middle of all levels is at 0. With 5 levels, level 1 is at -2 spacings and level 5
        // at 2. With 4 levels, level 1 is at -1.5, which is why the division must not be an
        // integer one.
        var position = (level - (total + 1) / 2f) * SeasonLevelTileView.Spacing;
        return Locally.IsRightToLeft ? -position : position;
    }

    /// <summary>
    /// Needs the current width of pathLine and a stage, so RebuildTiles sets the width first.
    /// </summary>
    private void CenterOnSelected()
    {
        // Leave half a window at both ends, so that the first and the last level can also be above the play button.
        _tilesContent.Box.Size = new(pathLine.Size.X + Object.Stage!.VisibleRect.Width, 0);
        // The selected tile may not exist yet, so it is created here. The content must have its
        // new size before, because the scroll position depends on it.
        _scrollRect.Center(GetOrCreateTile(selected).Object);
    }
}
