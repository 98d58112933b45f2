namespace Lexora.Gameplay;

/// <content>Paint from markers and hints.</content>
public sealed partial class WordItem
{
    private Marker? _marker;

    /// <summary>The marker that painted the tile, or the selected marker if the tile is unpainted.</summary>
    public Marker? GetMarker() => _marker ?? MarkersManager.Instance.selectedMarker;

    public bool IsPainted() => _marker != null;

    /// <summary>Sets the marker without changing the look.</summary>
    public void AssignMarker(Marker? marker) => _marker = marker;

    /// <summary>
    /// Paints the tile with the selected marker after a click, or removes the paint if it is from this marker.
    /// </summary>
    public void AddPaint()
    {
        if (!IsRevealed && MarkersManager.Instance.selectedMarker is { CanPaint: true } marker)
        {
            TrySelectAndPaint(marker, isHinted: false);
        }
    }

    /// <summary>Restores the paint of a saved board.</summary>
    public void AddPaint(Marker? marker, CategoryColorInfo categoryColorInfo)
    {
        if (IsRevealed || marker == null)
        {
            return;
        }

        _marker = marker;
        UpdatePaintImages(categoryColorInfo);
        ShadowBoardModelPaint("AddPaint(restore)");
    }

    /// <summary>Paints the tile, or removes the paint if it is from the same marker.</summary>
    public void TrySelectAndPaint(Marker marker, bool isHinted)
    {
        var isAdded = marker.TrySelectWord(this, isHinted);
        if (isAdded)
        {
            _marker = marker;
            UpdateImagesForColorLevel(colorConfig.GetMarkerColorInfo(marker.TargetColorIndex));
            animationController.PlayPaintAddAnimation();
            ShadowBoardModelPaint(isHinted ? "TrySelectAndPaint(hint)" : "TrySelectAndPaint(player)");
        }
        else
        {
            RemovePaint(marker);
        }

        EventManager.Instance.Notify(new WordPaintChangedEvent(marker.TargetColorIndex, WordText, isAdded, isHinted));
        if (isAdded && marker.TotalSelectedWords >= gridController!.VisibleColumns)
        {
            marker.CheckForCategoryCompletion();
        }
    }

    public void ShowHintColorLevel(Marker marker, bool isHinted) => TrySelectAndPaint(marker, isHinted);

    public void RemovePaint() => RemovePaint(MarkersManager.Instance.selectedMarker);

    /// <param name="playAnimation">
    /// Whether to play the animation. Not needed while the paint is hidden by another animation.
    /// </param>
    public void RemovePaint(Marker? marker, bool playAnimation = true)
    {
        if (marker == null)
        {
            return;
        }

        _marker = null;
        SetLook(UncoloredLook, PointerOnTile());
        if (playAnimation)
        {
            animationController.PlayPaintRemoveAnimation();
        }

        ShadowBoardModelPaint("RemovePaint");
    }

    /// <summary>Shows the tile in a category's color, which spreads from the position of the pointer.</summary>
    public void UpdateImagesForColorLevel(CategoryColorInfo colorInfo) =>
        SetLook(Painted(colorInfo.color), PointerOnTile());

    [Unused]
    public void UpdatePaintImages()
    {
        if (GetMarker() is { } marker)
        {
            UpdatePaintImages(MarkersManager.Instance.GetCategoryColorInfo(marker, Category));
        }
    }

    public void UpdatePaintImages(CategoryColorInfo categoryColorInfo) =>
        UpdateBackgroundColor(categoryColorInfo, useRevealedColors: true);

    public void HidePaintImages()
    {
        HideColorsImages();
        UpdateTextColorToNormal();
    }

    /// <summary>Whether a hint currently highlights the tile. Always false on color levels.</summary>
    public bool IsHinted => face.IsHinted;

    /// <param name="number">The number of the hinted category. Selects the badge on the tile.</param>
    public void ShowHint(CategoryColorInfo categoryColorInfo, int number = 0)
    {
        if (IsColorLevel)
        {
            UpdateImagesForColorLevel(categoryColorInfo);
            animationController.PlayPaintAddAnimation();
        }
        else
        {
            SetLook(TileLook.Hinted(GetShades(categoryColorInfo.color), number));
            animationController.PlayHintAnimation();
        }
    }

    public void ResetHint()
    {
        HidePaintImages();
        animationController.PlayHintRemovedAnimation();
    }

    /// <summary>
    /// The look for a color, with the symbol of its marker. Paint from a hint has a bulb until the row is found.
    /// </summary>
    private TileLook Painted(ColorInfo color)
    {
        var shades = GetShades(color);
        var stamp = _marker is { } marker ? ColorSymbols.Of(marker.TargetColorIndex) : "";
        return
            IsPainted() && !IsRevealed && SaveManager.Instance.IsHintedWord(this, GameManager.Instance.CurrentGameType)
            ? TileLook.PaintedByHint(shades, stamp)
            : TileLook.Colored(shades, stamp);
    }

    /// <summary>
    /// The pointer position relative to the tile's center, or the center if the pointer is outside the tile.
    /// </summary>
    private SKPoint PointerOnTile()
    {
        var pointer = Object.Stage!.Pointer.Position;
        var position = Box.ToLocal(pointer);
        return Box.Contains(pointer) ? new(position.X, -position.Y) : default;
    }

    /// <summary>Copies the paint to the board model and logs an error if the two differ afterwards.</summary>
    private void ShadowBoardModelPaint(string context)
    {
        if (WordManager.Instance.BoardModel is not { } board)
        {
            return;
        }

        var before = board.GetPaintColor(GridIndex);
        var expected = _marker?.TargetColorIndex ?? -1;
        var delta = expected >= 0 ? board.TryPaint(GridIndex, expected) : board.TryUnpaint(GridIndex);
        var after = board.GetPaintColor(GridIndex);
        Log.Info(
            $"[WordItem] [BoardModel] Paint shadow ({context}): gridIndex={GridIndex} ('{WordText}'/{Category}) "
                + $"color {before} -> {after}. Expected={expected}, delta={(delta.IsEmpty ? "empty" : "applied")}."
        );
        if (after != expected)
        {
            Log.Error(
                $"[WordItem] [BoardModel] Paint drift ({context}): gridIndex={GridIndex} ('{WordText}') — BoardModel color={after} "
                    + $"but view expects={expected}."
            );
        }
    }
}
