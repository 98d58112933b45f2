namespace Lexora.Gameplay;

/// <content>What a tile shows: a word, a picture or an emoji, and its colours.</content>
public sealed partial class WordItem
{
    /// <summary>Words longer than this are shown on two lines where they can be parted.</summary>
    private const int LineLength = 9;

    /// <summary>Longer words fill their tile closely, so that they can still be read at a glance.</summary>
    private const int MaxSpacedWordLength = 8;

    /// <summary>The size of words in scripts without capitals, whose letters are lower.</summary>
    private const float CaselessTextSize = 62;

    private ColorInfo? _colorInfo;
    private ColorInfo? _wordTextColor;

    /// <summary>The glaze around the picture of an icon tile, which it keeps whatever happens to its face.</summary>
    private ColorShades? frame;

    /// <summary>The colours that the tile took when its category was revealed.</summary>
    public ColorInfo? GetColorInfo() => _colorInfo;

    public ColorInfo? GetWordTextColor() => _wordTextColor;

    /// <summary>The look of a tile that has no colour yet.</summary>
    private TileLook UncoloredLook =>
        frame is { } shades ? TileLook.Colored(shades)
        : LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard ? TileLook.Hard
        : TileLook.Normal;

    public void SetupVisualContent(bool isPictureWord, ColorSettingInfo wordTextColor)
    {
        if (levelType == LevelType.Emoji)
        {
            SetupEmojiMode();
        }
        else if (isPictureWord)
        {
            SetupPictureMode();
            UpdateTextColor(wordTextColor.color);
        }
        else
        {
            SetupTextMode(wordTextColor);
        }
    }

    public void SetupTextMode(ColorSettingInfo wordTextColor)
    {
        ShowText(WordManager.Instance.BreakIntoLines(wordData!.GetLocalizedWord().InCapitals(), LineLength));
        UpdateTextColor(wordTextColor.color);
    }

    public void SetupPictureMode()
    {
        if (WordManager.Instance.GetIconSprite(WordText) is { } picture)
        {
            ShowPicture(picture);
        }
        else
        {
            ShowText("i" + WordText);
        }
    }

    /// <summary>Shows the emoji, or the word itself rather than nothing.</summary>
    public void SetupEmojiMode()
    {
        if (WordManager.Instance.GetEmojiSprite(WordText) is { } emoji)
        {
            ShowPicture(emoji);
        }
        else
        {
            ShowText(WordText);
        }
    }

    public void ShowTooltip() => wordIconTooltip.Show();

    public void HideTooltip() => wordIconTooltip.Hide();

    /// <summary>Glazes the tile in a category's colour, or shows it as if nobody had found it yet.</summary>
    public void UpdateBackgroundColor(ColorInfo? colorInfo, bool useRevealedColors)
    {
        if (colorInfo != null)
        {
            SetLook(useRevealedColors ? Painted(colorInfo) : UncoloredLook);
        }
    }

    public void UpdateBackgroundColor(ColorInfo? colorInfo) => UpdateBackgroundColor(colorInfo, IsRevealed);

    public void UpdateBackgroundColor(CategoryColorInfo? categoryColorInfo, bool useRevealedColors) =>
        UpdateBackgroundColor(categoryColorInfo?.color, useRevealedColors);

    public void UpdateBackgroundColor(CategoryColorInfo? categoryColorInfo) =>
        UpdateBackgroundColor(categoryColorInfo, IsRevealed);

    public void UpdateTextColor(ColorInfo colorInfo)
    {
        wordText.TryColor(colorInfo.GetColorByType(wordText.ColorType));
        icon.TryColor(colorInfo.GetColorByType(icon.ColorType));
    }

    public void UpdateTextColorForReveal() =>
        UpdateTextColor(colorConfig.GetColorInfo(ColorSetting.RevealedWordTextColor));

    public void UpdateTextColorToNormal() => UpdateTextColor(colorConfig.GetColorInfo(ColorSetting.WordTextColor));

    /// <summary>Shows the bare porcelain.</summary>
    public void HideColorsImages() => SetLook(UncoloredLook);

    public void UpdateColorForNewPictureTile(ColorInfo? colorInfo, ColorInfo wordTextColor)
    {
        if (colorInfo != null)
        {
            // Where colours are for the player to give, none may seem to be given yet.
            Frame(IsColorLevel ? ShadePalette.Pebble : GetShades(colorInfo));
        }

        UpdateTextColor(wordTextColor);
    }

    /// <summary>Shows that the tile's category was found: it takes its colour and never moves again.</summary>
    public void Reveal(ColorInfo? colorInfo, ColorInfo? wordTextColor, bool isMerge, bool isLastCategory)
    {
        // A quick player can have taken up a tile of a resumed board, whose rows light up a moment later.
        ForceDrop();
        if (move is not { IsRunning: true })
        {
            SetPositionImmediate(GridPosition, WordManager.Instance.GetRowParent(GridIndex));
            currentWordState = WordState.None;
        }

        (_colorInfo, _wordTextColor) = (colorInfo, wordTextColor);
        IsRevealed = true;
        HideTooltip();
        if (IsColorLevel)
        {
            UpdateBackgroundColor(
                MarkersManager.Instance.GetCategoryColorInfo(GetMarker(), Category),
                useRevealedColors: true
            );
            UpdateTextColorForReveal();
        }
        else
        {
            UpdateBackgroundColor(CategoryManager.Instance.GetCategoryColorInfo(Category), useRevealedColors: true);
        }

        if (isMerge)
        {
            animationController.PlayRevealColorMergeAnimation();
        }
        else
        {
            animationController.PlayRevealColorAnimation();
        }
    }

    /// <summary>The word or picture alone, for an empty place.</summary>
    internal SceneObject BuildDropPreview()
    {
        var isPicture = icon.Object.Active;
        var content = isPicture ? icon.Box : wordText.Box;
        var place = Box.ToLocal(content.CanvasPosition);
        Graphic look = isPicture
            ? new Picture(icon.sprite)
            : new Label(wordText.text, wordText.Get<Label>()!.Style with { Fill = Palette.Paper });
        return new("Echo") { Box.Sized(content.Width, content.Height, x: place.X, y: place.Y), look };
    }

    private static ColorShades GetShades(ColorInfo colorInfo) => new(colorInfo.GetColorByType(ColorType.Medium));

    private void Frame(ColorShades shades)
    {
        frame = shades;
        wordIconTooltip.UpdateColor(shades);
        if (!IsPainted())
        {
            HideColorsImages();
        }
    }

    /// <summary>Paint covers the whole tile. Around a picture it would pass for the frame that every icon tile has.</summary>
    /// <param name="start">Where a clip that follows lets the new look begin, seen from the middle of the tile.</param>
    private void SetLook(TileLook look, SKPoint start = default) =>
        face.SetLook(look with { Frame = IsPainted() ? null : frame }, start);

    private void ShowText(string text)
    {
        // Where it breaks is decided with the words: it gets smaller rather than breaking elsewhere.
        var label = wordText.Get<Label>()!;
        var isLong = text.Split(' ', '\n').Max(static word => word.Length) > MaxSpacedWordLength;
        var isSmall = text.Any(static letter => char.GetUnicodeCategory(letter) == UnicodeCategory.OtherLetter);
        label.Style = label.Style with
        {
            Size = isSmall ? CaselessTextSize : TextStyles.Word.Size,
            Lines = text.Count('\n') + 1,
            Spacing = isLong ? 0 : TextStyles.Word.Spacing,
        };
        wordText.SetText(text);
        (wordText.Object.Active, icon.Object.Active) = (true, false);
    }

    private void ShowPicture(string picture)
    {
        Pictures.Prepare(picture);
        icon.sprite = picture;
        (wordText.Object.Active, icon.Object.Active) = (false, true);
    }
}
