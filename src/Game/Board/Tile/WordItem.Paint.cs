using Lexora.Configs;
using Lexora.Managers;

namespace Lexora.Gameplay;

/// <summary>The colour that a marker or a hint gives a tile.</summary>
public sealed partial class WordItem
{
    private Marker? _marker;

    /// <summary>The marker that painted the tile, else the selected one.</summary>
    public Marker? GetMarker() => _marker;

    public bool IsPainted() => _marker != null;

    /// <summary>Notes a marker without painting.</summary>
    public void AssignMarker(Marker? marker) => _marker = marker;

    /// <summary>Answers the player's tap with the selected marker.</summary>
    public void AddPaint()
    {
    }

    /// <summary>Brings back the paint of a saved board.</summary>
    public void AddPaint(Marker? marker, CategoryColorInfo categoryColorInfo)
    {
    }

    /// <summary>Paints the tile, or takes the paint off when it has this marker's already.</summary>
    public void TrySelectAndPaint(Marker marker, bool isHinted)
    {
    }

    public void ShowHintColorLevel(Marker marker, bool isHinted) => TrySelectAndPaint(marker, isHinted);

    public void RemovePaint()
    {
    }

    public void RemovePaint(Marker? marker)
    {
    }

    public void UpdateImagesForColorLevel(CategoryColorInfo colorInfo)
    {
    }

    public void UpdatePaintImages()
    {
    }

    public void UpdatePaintImages(CategoryColorInfo categoryColorInfo)
    {
    }

    public void HidePaintImages()
    {
    }

    public void ShowHint(CategoryColorInfo categoryColorInfo)
    {
    }

    public void ResetHint()
    {
    }
}
