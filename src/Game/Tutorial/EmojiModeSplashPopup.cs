/*
 * Offers an emoji level with a play button, a close button and six picture tiles. The owner
 * creates the tree with Build, sets the level through Initialize and listens through the two
 * callbacks. On enabling, the popup decides whether playing costs an ad. Both the ad and the free
 * way end in OnAdEnded, which closes the popup and reports the click unless the ad failed or was
 * skipped.
 */
namespace Lexora.FTUE;

/// <summary>
/// Introduces an emoji level before it starts. The player can watch an ad to play it, or skip it. Not used by the game
/// yet.
/// </summary>
public sealed class EmojiModeSplashPopup : SceneryPopup
{
    /// <summary>
    /// The order decides the place: Tile fills rows of three, left to right. Turn becomes the
    /// rotation of the tile's box.
    /// </summary>
    private static readonly (string Emoji, float Turn)[] Pictures =
    [
        ("🦊", 4),
        ("🥐", 2),
        ("🎻", 2),
        ("🦉", 1),
        ("🍩", 0),
        ("🥁", 0),
    ];

    private readonly LocallyAlphaNumericText levelText = new();
    private readonly Picture playIcon = new("play", SurfaceStyle.Sun.Text);
    private readonly SceneObject playButton;

    /// <summary>
    /// The button is built here and not in a field initializer, because it needs the instance
    /// method PlayButtonClicked and the instance's text and icon.
    /// </summary>
    private EmojiModeSplashPopup()
    {
        var text = new SceneObject("Text")
        {
            Box.Square(0),
            new Label("", TextStyles.Button(SurfaceStyle.Sun, PlayButtonView.Height)),
            levelText,
        };
        playButton = Button.Build(
            Box.At(220, 1392, 640, PlayButtonView.Height),
            SurfaceStyle.Sun,
            PlayButtonClicked,
            new SceneObject("Row")
            {
                new Line { Text = text, Spacing = 28 },
                new SceneObject("Icon") { Box.Square(76), playIcon },
                text,
            }
        );
    }

    public Action<EmojiModeSplashPopup>? OnPlayButtonClicked { get; set; }

    public Action<EmojiModeSplashPopup>? OnCloseButtonClicked { get; set; }

    public int Level { get; private set; }

    /// <summary>Whether the player must watch an ad before the level starts.</summary>
    public bool ShouldShowAd { get; private set; }

    public static SceneObject Build()
    {
        // Kept in a variable because the tree's contents refer to this instance's button and close
        // handler.
        var popUp = new EmojiModeSplashPopup();
        return popUp.WithScenery(
            Mode.Emoji,
            // Below the text, so that no crest crosses it.
            new Horizon(1110, 680),
            LocallyKeys.EMOJI_LEVEL,
            LocallyKeys.EMOJI_LEVEL_DESC,
            870,
            [
                .. Pictures.Select(Tile),
                popUp.playButton,
                RightToLeftMirror.AddTo(
                    Button.Build(
                        Box.At(936, 40, 112, 112),
                        "",
                        popUp.CloseButtonClicked,
                        SurfaceStyle.Porcelain,
                        "close"
                    )
                ),
            ]
        );
    }

    public void Initialize(int level, GameType gameType)
    {
        Level = level;
        // A saved board for this level and game type turns the label from the level text into the
        // resume text; both take the level number.
        levelText.SetTextByKeyInt(
            SaveManager.Instance.HasBoardState(level, gameType) ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO,
            level
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("emoji_level_start");

    public void PlayButtonClicked()
    {
        if (!InputEnabled)
        {
            return;
        }

        if (ShouldShowAd)
        {
            AdsManager.Instance.EmojiLevelButtonClicked(OnAdEnded);
        }
        else
        {
            // Without an ad, success is reported directly, so closing and notifying stay in one
            // place.
            OnAdEnded(AdStatus.Success);
        }
    }

    public void CloseButtonClicked()
    {
        // The popup starts to close before the listener hears of it, so a listener can't rely on
        // it still being open.
        CloseClicked();
        OnCloseButtonClicked?.Invoke(this);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Read once per opening and kept, so that the price mark, the icon and the click agree
        // even if an ad becomes available or runs out meanwhile.
        ShouldShowAd = AdsManager.Instance.IsEmojiLevelRewardedAdAvailable;
        playButton.Get<Button>()!.HasPrice = ShouldShowAd;
        playIcon.Name = ShouldShowAd ? "advert" : "play";
    }

    private static SceneObject Tile((string Emoji, float Turn) picture, int index)
    {
        // Column is index % 3 and row is index / 3. Index 4 gives column 1, row 1, so x = 160 +
        // 258 = 418 and y = 296 + 222 = 518. The steps exceed the tile size of 240 by 200, leaving
        // gaps of 18 and 22.
        var tile = new SceneObject("Tile")
        {
            Box.At(160 + 258 * (index % 3), 296 + 222 * (index / 3), 240, 200),
            new Shape(Bodies.Tile(SurfaceStyle.Porcelain)),
            new SceneObject("Emoji") { Box.Square(120, y: 5), new Picture(picture.Emoji) },
        };
        tile.Box.Rotation = picture.Turn;
        return tile;
    }

    private void OnAdEnded(AdStatus status)
    {
        // The popup stays open and no callback runs, so the player can press play again or close
        // it.
        if (status is AdStatus.Failed or AdStatus.Skipped)
        {
            Log.Info($"[EmojiModeSplashPopup] OnEmojiModeAdShownCallback: {status}");
            return;
        }

        Disappear();
        OnPlayButtonClicked?.Invoke(this);
    }
}
