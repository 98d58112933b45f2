namespace Lexora.Gameplay;

/// <content>The colour that a marker or a hint gives a tile.</content>
public sealed partial class WordItem
{
    private Marker? _marker;

    /// <summary>The marker that painted the tile, else the selected one.</summary>
    public Marker? GetMarker() => _marker ?? MarkersManager.Instance.selectedMarker;

    public bool IsPainted() => _marker != null;

    /// <summary>Notes a marker without painting.</summary>
    public void AssignMarker(Marker? marker) => _marker = marker;

    /// <summary>Answers the player's tap with the selected marker.</summary>
    public void AddPaint()
    {
        if (!IsRevealed && MarkersManager.Instance.selectedMarker is { CanPaint: true } marker)
        {
            TrySelectAndPaint(marker, isHinted: false);
        }
    }

    /// <summary>Brings back the paint of a saved board.</summary>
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

    /// <summary>Paints the tile, or takes the paint off when it has this marker's already.</summary>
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

    /// <param name="isSeen">Off while something else covers the paint.</param>
    public void RemovePaint(Marker? marker, bool isSeen = true)
    {
        if (marker == null)
        {
            return;
        }

        _marker = null;
        SetLook(UncoloredLook, PointerOnTile());
        if (isSeen)
        {
            animationController.PlayPaintRemoveAnimation();
        }

        ShadowBoardModelPaint("RemovePaint");
    }

    /// <summary>Lets paint spread from the player's finger.</summary>
    public void UpdateImagesForColorLevel(CategoryColorInfo colorInfo) =>
        SetLook(Painted(colorInfo.color), PointerOnTile());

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

    /// <param name="number">Tells the words of one hint from those of another.</param>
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

    /// <summary>The glaze of a colour, with the stamp of the marker that it comes from. What a hint has painted has a bulb until its row is found.</summary>
    private TileLook Painted(ColorInfo color)
    {
        var (shades, stamp) = (GetShades(color), _marker is { } marker ? ColorSymbols.Of(marker.TargetColorIndex) : "");
        return
            IsPainted() && !IsRevealed && SaveManager.Instance.IsHintedWord(this, GameManager.Instance.CurrentGameType)
            ? TileLook.PaintedByHint(shades, stamp)
            : TileLook.Colored(shades, stamp);
    }

    /// <summary>Where the pointer is, seen from the middle of the tile; the middle itself when it is elsewhere.</summary>
    private SKPoint PointerOnTile()
    {
        var pointer = Object.Stage!.Pointer.Position;
        var place = Box.ToLocal(pointer);
        return Box.Contains(pointer) ? new(place.X, -place.Y) : default;
    }

    /// <summary>Tells the rules of the paint, and compares what both hold then.</summary>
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
