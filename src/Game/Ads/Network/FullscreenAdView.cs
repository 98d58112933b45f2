using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>
/// An advert over the whole game. One without a reward can be closed after five seconds. One that was asked for has earned its
/// reward after ten, of whatever format it is; who wants to close it before is asked once.
/// </summary>
public sealed class FullscreenAdView : Component, IPointerDown
{
    /// <summary>Above all else that hears the Escape key.</summary>
    public const int BackPriority = 1000;

    private const float SecondsToClose = 5;
    private const float SecondsToReward = 10;
    private const float FadeTime = 0.2f;

    /// <summary>Seconds for which it waits at most until what has had its answer is gone behind it.</summary>
    private const double MaxFadeOutDelay = 1.5;

    private static readonly AnimationStateMachine Floating = new()
    {
        States =
        [
            new("Up")
            {
                Clip = new(1.6f) { Track.Move(new(0, -16), new(0, 16), Ease.InOut) },
                Next = "Down",
            },
            new("Down")
            {
                Clip = new(1.6f) { Track.Move(new(0, 16), new(0, -16), Ease.InOut) },
                Next = "Up",
            },
        ],
    };

    private readonly Group group = new()
    {
        Order = Layers.Ads,
        IgnoresBlocker = true,
        IgnoresRestriction = true,
    };

    /// <summary>The tiles with the advert's pictures. They lie as if they had just been put down.</summary>
    private readonly (Picture Emoji, float Turn)[] tiles = [(new(), -4), (new(), 3), (new(), 2), (new(), -3)];
    private readonly SceneObject pile = new("Tiles")
    {
        Box.At(280, 525, 520, 460),
        new BitmapCache(),
        new Animator(Floating) { Clock = Time.Unscaled },
    };
    private readonly CountdownRing ring = new();
    private readonly SceneObject words = Caption.Build(
        Box.Stretch(60, 24, 60, 24),
        "",
        TextStyles.Word with
        {
            Lines = 3,
            IsBalanced = true,
            LineHeight = 1.15f,
        }
    );

    private readonly Picture rewardPicture = new() { Tint = Palette.Ink };
    private readonly Label rewardAmount = new("", TextStyles.Result);
    private readonly SceneObject reward;
    private readonly SceneObject tag = AdTag.Build(
        Box.Sized(0, 84),
        LexoraKeys.ADVERT,
        Palette.Ink.Fade(0.8f),
        SKColors.White
    );
    private readonly SceneObject ready;
    private readonly SceneObject closeButton;
    private readonly SceneObject watchButton;
    private readonly SceneObject continueButton;
    private HouseAd? ad;
    private IAdShowListener? show;
    private Routine? playing;
    private Routine? leaving;
    private bool isRewarded;
    private State state;

    public FullscreenAdView()
    {
        var amount = new SceneObject("Amount") { Box.Square(0), rewardAmount };
        reward = new("Reward")
        {
            Box.Sized(800, 150),
            new BitmapCache { IsStretched = true },
            new Line { Text = amount, Spacing = 28 },
            new("Picture") { Box.Square(140), rewardPicture },
            amount,
        };
        ready = AdTag.Build(Box.Sized(0, 84), LexoraKeys.REWARD_READY, Palette.Leaf, SKColors.White, "tick");
        closeButton = Button.Build(Box.Square(112), "", Close, SurfaceStyle.Porcelain, "close");
        watchButton = Button.Build(MainButton, LexoraKeys.WATCH, ContinueWatching, SurfaceStyle.Leaf, "advert");
        continueButton = Button.Build(MainButton, LocallyKeys.CONTINUE, Close);
        for (var place = 0; place < tiles.Length; place++)
        {
            var tile = new SceneObject("Tile")
            {
                Box.At(10 + 260 * (place % 2), 14 + 228 * (place / 2), 240, 204),
                new Shape(Bodies.Tile(SurfaceStyle.Porcelain)),
                new("Emoji") { Box.Square(124, y: 5), tiles[place].Emoji },
            };
            tile.Box.Rotation = tiles[place].Turn;
            pile.Add(tile);
        }
    }

    /// <summary>The player is about to read that the reward is his.</summary>
    public event Action? RewardReady;

    private enum State
    {
        Running,

        /// <summary>The player wants to leave before the reward is earned.</summary>
        Asking,
        Over,
    }

    public bool IsOpen => show != null;

    /// <summary>Whether the game still waits to hear of the last one's end.</summary>
    public required Func<bool> IsGameWaiting { get; init; }

    /// <summary>The player has read that the reward is his.</summary>
    public bool IsRewardEarned => isRewarded && state == State.Over;

    public bool WasLeftEarly => isRewarded && state != State.Over;

    private static Box MainButton => Box.At(220, 1510, 640, 172);

    public SceneObject Build()
    {
        var light = Palette.Paper.Fade(0.5f);
        var tree = new SceneObject("Advert")
        {
            group,
            this,
            new SystemBackHandler { Priority = BackPriority, OnSystemBack = Close },
            new("Scenery") { new Landscape(Mode.Emoji, new(1010, 780)) { StopsPointer = true } },
            new("Canvas")
            {
                Box.Canvas(),
                new("Light")
                {
                    Box.At(205, 420, 670, 670),
                    new BitmapCache(),
                    new("Outer") { new Shape(Bodies.Flat(light)) },
                    new("Inner") { Box.Stretch(32, 32, 32, 32), new Shape(Bodies.Flat(light)) },
                },
                pile,
                Caption.Build(
                    Box.At(60, 250, 960, 110),
                    LexoraKeys.HOUSE_AD_TITLE,
                    TextStyles.Title with
                    {
                        Size = 80,
                    }
                ),
                new("Card")
                {
                    Box.At(70, 1170, 940, 280),
                    new BitmapCache(),
                    new Shape(Bodies.Card(Mode.Normal, 48) with { Fill = Palette.Paper }),
                    words,
                    reward,
                },
                tag,
                ready,
                new("Ring") { Box.Square(112), ring },
                closeButton,
                watchButton,
                continueButton,
            },
        };
        tree.Active = false;
        return tree;
    }

    /// <param name="brings">What it brings; none for an advert without a reward.</param>
    /// <param name="isPaid">Whether the network wants to know when the reward is earned.</param>
    public void Open(HouseAd ad, AdReward? brings, bool isPaid, IAdShowListener show)
    {
        (this.ad, this.show, isRewarded, state) = (ad, show, brings != null, State.Running);
        (rewardPicture.Name, rewardAmount.Text) = (brings?.Picture ?? "", brings?.Amount ?? "");
        foreach (var (tile, emoji) in tiles.Zip(ad.Emoji.Split(' ')))
        {
            tile.Emoji.Name = emoji;
        }

        ring.Seconds = ring.SecondsLeft = isRewarded ? SecondsToReward : SecondsToClose;
        leaving?.Stop();
        Tween.Kill(group);
        group.Alpha = 0;
        Object.Active = true;
        Refresh();
        Object.Stage!.Pause(nameof(AdScreen));
        Tween.Fade(
            group,
            1,
            FadeTime,
            completed: () => Object.Stage.MinVisibleOrder = Layers.Ads,
            clock: Time.Unscaled
        );
        playing = Run(token => Play(show, isPaid, token));
    }

    /// <summary>What became of the last advert counts no more.</summary>
    public void ResetReward() => isRewarded = false;

    /// <summary>Who presses the pictures is curious. The keyboard only leads to the buttons.</summary>
    public void OnPointerDown(PointerEvent press)
    {
        if (pile.Box.Contains(press.Position))
        {
            show?.Clicked();
        }
    }

    private async Task Play(IAdShowListener show, bool isPaid, CancellationToken token)
    {
        await Frame.Next(token);
        show.Displayed();
        while (ring.SecondsLeft > 0)
        {
            await Frame.Next(token);
            ring.SecondsLeft -=
                state == State.Running && !Object.Stage!.IsHidden ? Math.Min(ring.SecondsLeft, Clock.UnscaledDelta) : 0;
        }

        state = State.Over;
        if (isRewarded)
        {
            RewardReady?.Invoke();
        }

        Refresh();
        if (isPaid)
        {
            show.RewardEarned();
        }
    }

    private void ContinueWatching()
    {
        state = State.Running;
        Refresh();
    }

    /// <summary>What leads out: the buttons and the Escape key.</summary>
    private void Close()
    {
        if (state == State.Running)
        {
            state = isRewarded ? State.Asking : state;
            Refresh();
        }
        else if (playing != null)
        {
            playing.Stop();
            playing = null;
            var left = show!;
            show = null;
            Object.Stage!.Resume(nameof(AdScreen));
            left.Closed();
            leaving = Run(FadeOut);
        }
    }

    /// <summary>The game goes on behind it first: nobody sees the card again that led to the advert.</summary>
    private async Task FadeOut(CancellationToken token)
    {
        await Frame.Within(
            Frame.Until(() => !IsGameWaiting() && !PresentationQueue.IsPreviousContentVisible, token),
            MaxFadeOutDelay,
            token
        );

        // Whoever is quick leaves while it still appears, and it must not cover the game after that.
        Tween.Kill(group);
        Object.Stage!.MinVisibleOrder = 0;
        Tween.Fade(group, 0, FadeTime, completed: () => Object.Active = false, clock: Time.Unscaled);
    }

    /// <summary>Puts a part into the line above the picture, so far from where the player begins to read it, or ends.</summary>
    private static void PlaceInTopRow(SceneObject part, float distance, bool isFirst)
    {
        var isLeft = isFirst != Locally.IsRightToLeft;
        (part.Box.Anchor, part.Box.Position) = (
            isLeft ? Anchor.TopLeft : Anchor.TopRight,
            new(isLeft ? distance : -distance, (part.Box.ActualSize.Y / 2) - 96)
        );
    }

    private void Refresh()
    {
        var isEarned = isRewarded && state == State.Over;
        var isNamed = rewardPicture.Name.Length > 0;
        ring.Object.Active = state == State.Running;
        closeButton.Active = !isEarned && (isRewarded || state == State.Over);
        watchButton.Active = state == State.Asking;
        ready.Active = continueButton.Active = isEarned;

        // The button is there from the start for who may leave, and the ring beside it.
        PlaceInTopRow(tag, 40, isFirst: true);
        PlaceInTopRow(ready, 64 + tag.Box.ActualSize.X, isFirst: true);
        PlaceInTopRow(closeButton, 40, isFirst: false);
        PlaceInTopRow(ring.Object, isRewarded ? 176 : 40, isFirst: false);

        // The card says what comes, and then what has come.
        reward.Active = isNamed && isRewarded && state != State.Asking;
        words.Active = !isEarned || !isNamed;
        words.Get<Caption>()!.Words = state == State.Asking ? LexoraKeys.CLOSE_WITHOUT_REWARD : ad!.Id;
        var hasBoth = reward.Active && words.Active;
        (words.Box.Size, words.Box.Position) = hasBoth
            ? (new(-120, -128), new(0, 44))
            : (new Vector2(-120, -48), Vector2.Zero);
        (reward.Box.Scale, reward.Box.Position) = hasBoth ? (new(0.6f), new(0, -76)) : (Vector2.One, Vector2.Zero);
    }
}
