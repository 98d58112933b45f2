namespace Lexora.Gameplay;

/// <content>The content of a tile (a word, a picture or an emoji) and its colors.</content>
public sealed partial class WordItem
{
    /// <summary>Words with more characters than this are broken into two lines if possible.</summary>
    private const int LineLength = 9;

    /// <summary>Longer words have no letter spacing, so that they stay large enough to read.</summary>
    private const int MaxSpacedWordLength = 8;

    /// <summary>The smallest part of its normal size to which a word is reduced for the sake of longer words.</summary>
    private const float MinBalancedSize = 0.92f;

    private ColorInfo? _colorInfo;
    private ColorInfo? _wordTextColor;

    /// <summary>Colors of the frame around an icon tile's picture. Kept when the tile's look changes.</summary>
    private ColorShades? frame;

    /// <summary>The colors set when the tile's category was revealed, or null.</summary>
    public ColorInfo? GetColorInfo() => _colorInfo;

    [Unused]
    public ColorInfo? GetWordTextColor() => _wordTextColor;

    /// <summary>The look of a tile without a category color.</summary>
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
        ShowText(WordManager.Instance.BreakIntoLines(wordData!.GetLocalizedWord(), LineLength));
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

    /// <summary>Shows the emoji, or the word if there is no picture for it.</summary>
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

    /// <summary>Font size at which the word fits on the tile, or null if the tile shows a picture.</summary>
    public float? WordSize => wordText.Object.Active ? wordText.Get<Label>()!.FontSize : null;

    /// <summary>
    /// Reduces the font size toward a limit, so that short words don't look more important than long ones.
    /// </summary>
    public void BalanceWordSize(float limit)
    {
        var label = wordText.Get<Label>()!;
        var size = label.Style.Size;
        label.Style = label.Style with { Size = Math.Clamp(limit, MinBalancedSize * size, size) };
    }

    [Unused]
    public void ShowTooltip() => wordIconTooltip.Show();

    public void HideTooltip() => wordIconTooltip.Hide();

    /// <summary>Whether the badge that opens the tooltip is at a point on the canvas.</summary>
    public bool HasBadgeAt(Vector2 point) => wordIconTooltip.ContainsPoint(point);

    /// <summary>Applies the colors of a category, or the uncolored look.</summary>
    public void UpdateBackgroundColor(ColorInfo? colorInfo, bool useRevealedColors)
    {
        if (colorInfo != null)
        {
            SetLook(useRevealedColors ? Painted(colorInfo) : UncoloredLook);
        }
    }

    [Unused]
    public void UpdateBackgroundColor(ColorInfo? colorInfo) => UpdateBackgroundColor(colorInfo, IsRevealed);

    public void UpdateBackgroundColor(CategoryColorInfo? categoryColorInfo, bool useRevealedColors) =>
        UpdateBackgroundColor(categoryColorInfo?.color, useRevealedColors);

    [Unused]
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

    /// <summary>
    /// Removes category, hint and paint colors from the tile. Icon tiles keep the colors of their frame.
    /// </summary>
    public void HideColorsImages() => SetLook(UncoloredLook);

    public void UpdateColorForNewPictureTile(ColorInfo? colorInfo, ColorInfo wordTextColor)
    {
        if (colorInfo != null)
        {
            // On color levels players assign the colors, so use a neutral frame.
            Frame(IsColorLevel ? ShadePalette.Pebble : GetShades(colorInfo));
        }

        UpdateTextColor(wordTextColor);
    }

    /// <summary>Marks the tile as found: applies the category color and locks the tile.</summary>
    public void Reveal(ColorInfo? colorInfo, ColorInfo? wordTextColor, bool isMerge, bool isLastCategory)
    {
        // Drop the tile first, because on a restored board the player may already be dragging it when its row is
        // revealed.
        ForceDrop();
        if (move is not { IsRunning: true })
        {
            SetPositionImmediate(GridPosition, WordManager.Instance.GetRowParent(GridIndex));
            currentWordState = WordState.None;
        }

        _colorInfo = colorInfo;
        _wordTextColor = wordTextColor;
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

    /// <summary>
    /// Builds a copy of the word or picture without the tile, for <see cref="GridController.ShowDropPreview"/>.
    /// </summary>
    internal SceneObject BuildDropPreview()
    {
        var isPicture = icon.Object.Active;
        var content = isPicture ? icon.Box : wordText.Box;
        var position = Box.ToLocal(content.CanvasPosition);
        Graphic look = isPicture
            ? new Picture(icon.sprite)
            : new Label(wordText.text, wordText.Get<Label>()!.Style with { Fill = Palette.Paper });
        return new("Preview") { Box.Sized(content.Width, content.Height, x: position.X, y: position.Y), look };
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

    /// <summary>Sets the look. Painted tiles have no frame, because a frame would hide most of the paint.</summary>
    /// <param name="start">The point from which the new look spreads, relative to the center of the tile.</param>
    private void SetLook(TileLook look, SKPoint start = default) =>
        face.SetLook(look with { Frame = IsPainted() ? null : frame }, start);

    private void ShowText(string text)
    {
        // The text already contains its line breaks. Reduce the text size instead of adding more.
        var label = wordText.Get<Label>()!;
        var isLong = text.Split(' ', '\n').Max(static word => word.Length) > MaxSpacedWordLength;
        label.Style = label.Style with
        {
            Size = TextStyles.WordFor(text).Size,
            MaxLines = text.Count('\n') + 1,
            LetterSpacing = isLong ? 0 : TextStyles.Word.LetterSpacing,
        };
        wordText.SetText(text);
        wordText.Object.Active = true;
        icon.Object.Active = false;
    }

    private void ShowPicture(string picture)
    {
        Pictures.Preload(picture);
        icon.sprite = picture;
        wordText.Object.Active = false;
        icon.Object.Active = true;
    }
}
