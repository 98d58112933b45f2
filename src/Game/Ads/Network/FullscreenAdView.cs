using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>
/// A full-screen ad. Without a reward, it can be closed after 5 s. With a reward, the reward is earned after 10 s, and
/// closing it earlier asks for confirmation.
/// </summary>
public sealed class FullscreenAdView : Component, IPointerDown
{
    /// <summary>Priority of ads for the Escape key, higher than that of all other handlers.</summary>
    public const int BackPriority = 1000;

    private const float SecondsToClose = 5;
    private const float SecondsToReward = 10;
    private const float FadeTime = 0.2f;

    /// <summary>Max seconds to keep the ad visible while the popup that requested it is closing.</summary>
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

    /// <summary>Tiles with the ad's emoji, slightly rotated.</summary>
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
        TextStyles.Sentence with
        {
            MaxLines = 3,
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
    private readonly PressBurst burst = new();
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
        closeButton = Button.Build(Box.Square(112), "", CloseClicked, SurfaceStyle.Porcelain, "close");
        watchButton = Button.Build(MainButton, LexoraKeys.WATCH, ContinueWatching, SurfaceStyle.Leaf, "advert");
        continueButton = Button.Build(MainButton, LocallyKeys.CONTINUE, Close);
        for (var index = 0; index < tiles.Length; index++)
        {
            var tile = new SceneObject("Tile")
            {
                Box.At(10 + 260 * (index % 2), 14 + 228 * (index / 2), 240, 204),
                new Shape(Bodies.Tile(SurfaceStyle.Porcelain)),
                new("Emoji") { Box.Square(124, y: 5), tiles[index].Emoji },
            };
            tile.Box.Rotation = tiles[index].Turn;
            pile.Add(tile);
        }
    }

    /// <summary>Raised just before the player sees that the reward is ready.</summary>
    public event Action? RewardReady;

    private enum State
    {
        Running,

        /// <summary>The ad asks the player to confirm closing it without the reward.</summary>
        Asking,
        Over,
    }

    public bool IsOpen => show != null;

    /// <summary>Returns whether the game is still waiting for the result of the ad.</summary>
    public required Func<bool> IsGameWaiting { get; init; }

    /// <summary>Whether the player has watched the ad long enough to earn its reward.</summary>
    public bool IsRewardEarned => isRewarded && state == State.Over;

    public bool WasLeftEarly => isRewarded && state != State.Over;

    /// <summary>
    /// The button that Enter clicks. It returns to the game, or to the ad if the player tried to close it early.
    /// </summary>
    public SceneObject DefaultButton =>
        state == State.Asking ? watchButton
        : isRewarded ? continueButton
        : closeButton;

    private static Box MainButton => Box.At(220, 1510, 640, 172);

    public SceneObject Build()
    {
        var light = Palette.Paper.Fade(0.5f);
        var tree = new SceneObject("Advert")
        {
            group,
            this,
            new SystemBackHandler { Priority = BackPriority, OnSystemBack = GoBack },
            new("Scenery") { new Landscape(Mode.Emoji, new(1010, 780)) { BlocksPointer = true } },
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

    /// <summary>Shows an ad and pauses the game.</summary>
    /// <param name="earnedReward">The reward, or null for ads without one.</param>
    /// <param name="reportsReward">Whether to notify the network when the reward is earned.</param>
    public void Open(HouseAd ad, AdReward? earnedReward, bool reportsReward, IAdShowListener show)
    {
        this.ad = ad;
        this.show = show;
        isRewarded = earnedReward != null;
        state = State.Running;
        rewardPicture.Name = earnedReward?.Picture ?? "";
        rewardAmount.Text = earnedReward?.Amount ?? "";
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
        playing = Run(token => Play(show, reportsReward, token));
    }

    /// <summary>Resets the result of the previous ad.</summary>
    public void ResetReward() => isRewarded = false;

    /// <summary>
    /// Reports a click on the ad's pictures. They aren't a button, so that the keyboard can't select them.
    /// </summary>
    public void OnPointerDown(PointerEvent press)
    {
        if (!press.IsStray && pile.Box.Contains(press.Position))
        {
            show?.Clicked();
        }
    }

    private async Task Play(IAdShowListener show, bool reportsReward, CancellationToken token)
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
        if (reportsReward)
        {
            show.RewardEarned();
        }
    }

    private void ContinueWatching()
    {
        state = State.Running;
        Refresh();
    }

    /// <summary>Called by the Escape key. Closes the ad, but never gives up its reward.</summary>
    private void GoBack()
    {
        if (state == State.Asking)
        {
            ContinueWatching();
        }
        else
        {
            Close();
        }
    }

    /// <summary>Closes the ad, unless the click belongs to the burst of clicks that has opened the question.</summary>
    private void CloseClicked()
    {
        if (state != State.Asking || !burst.Continue())
        {
            Close();
        }
    }

    /// <summary>Closes the ad or asks for confirmation.</summary>
    private void Close()
    {
        if (state == State.Running)
        {
            state = isRewarded ? State.Asking : state;
            burst.Start();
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

    /// <summary>
    /// Fades out the ad after the popup that requested it has closed, so that the popup isn't visible again.
    /// </summary>
    private async Task FadeOut(CancellationToken token)
    {
        await Frame.Within(
            Frame.Until(() => !IsGameWaiting() && !PresentationQueue.IsPreviousContentVisible, token),
            MaxFadeOutDelay,
            token
        );

        // Stop the fade-in, which may still be running. Its completion would hide the game again.
        Tween.Kill(group);
        Object.Stage!.MinVisibleOrder = 0;
        Tween.Fade(group, 0, FadeTime, completed: () => Object.Active = false, clock: Time.Unscaled);
    }

    /// <summary>
    /// Positions an element in the top row, at a distance from the start or end in reading direction.
    /// </summary>
    private static void PlaceInTopRow(SceneObject part, float distance, bool isFirst)
    {
        var isLeft = isFirst != Locally.IsRightToLeft;
        part.Box.Anchor = isLeft ? Anchor.TopLeft : Anchor.TopRight;
        part.Box.Position = new(isLeft ? distance : -distance, (part.Box.ActualSize.Y / 2) - 96);
    }

    private void Refresh()
    {
        var isEarned = isRewarded && state == State.Over;
        var hasRewardIcon = rewardPicture.Name.Length > 0;
        ring.Object.Active = state == State.Running;
        closeButton.Active = !isEarned && (isRewarded || state == State.Over);
        watchButton.Active = state == State.Asking;
        ready.Active = continueButton.Active = isEarned;

        // Rewarded ads have a close button during the countdown, so place the countdown next to it.
        PlaceInTopRow(tag, 40, isFirst: true);
        PlaceInTopRow(ready, 64 + tag.Box.ActualSize.X, isFirst: true);
        PlaceInTopRow(closeButton, 40, isFirst: false);
        PlaceInTopRow(ring.Object, isRewarded ? 176 : 40, isFirst: false);

        // Show the reward on the card before and after it is earned, but not while asking whether to close the ad.
        reward.Active = hasRewardIcon && isRewarded && state != State.Asking;
        words.Active = !isEarned || !hasRewardIcon;
        words.Get<Caption>()!.Words = state == State.Asking ? LexoraKeys.CLOSE_WITHOUT_REWARD : ad!.Id;
        var hasBoth = reward.Active && words.Active;
        words.Box.Size = new(-120, hasBoth ? -128 : -48);
        words.Box.Position = new(0, hasBoth ? 44 : 0);
        reward.Box.Scale = new(hasBoth ? 0.6f : 1);
        reward.Box.Position = new(0, hasBoth ? -76 : 0);
    }
}
