using Lexora.Configs;
using Lexora.Engine;
using Lexora.Gameplay;
using Vex.DesignPatterns;
using Vex.RemoteConfigs;

namespace Lexora.Managers;

/// <summary>The markers of colour levels: what they paint, and what becomes of it.</summary>
public sealed partial class MarkersManager : SceneSingleton<MarkersManager>
{
    private const int defaultSelectedMarkerIndex = 0;

    private ColorConfig? colorConfig;

    public static event Action<Marker>? OnMarkerSelected;

    /// <summary>A marker has painted a word.</summary>
    public static event Action<Marker, WordItem>? OnMarkerUpdated
    {
        add { }
        remove { }
    }

    /// <summary>The markers in the order of the bar.</summary>
    public readonly List<Marker> markers = [.. Enumerable.Range(1, 6).Select(index => new Marker { TargetColorIndex = index })];

    public Marker? selectedMarker { get; private set; }

    /// <summary>The bar in which the markers stand, for the row below the board.</summary>
    public SceneObject Bar { get; } = new("Markers") { Box.Sized(704, 136) };

    /// <summary>Whether the player can paint now. Nobody can while a full row of paint is dealt with.</summary>
    public static bool Interactable { get; set; }

    /// <summary>Whether a full row of paint is being gathered or taken off.</summary>
    public bool IsCompletingPaint => false;

    public bool AllMarkersCompleted => markers.All(static marker => marker.IsCompleted);

    public void SelectMarker(Marker marker)
    {
        selectedMarker = marker;
        OnMarkerSelected?.Invoke(marker);
    }

    public void SelectMarker(int index) => SelectMarker(markers[index]);

    public Marker GetMarker(int index) => markers[index];

    /// <summary>A marker's place in the bar, or -1.</summary>
    public int GetMarkerIndex(Marker? marker) => markers.FindIndex(known => known == marker);

    /// <summary>The colours of a marker, else of the selected one.</summary>
    public CategoryColorInfo GetCategoryColorInfo(Marker? marker, string category) =>
        ConfigController.ConfigNullChecker(ref colorConfig)
            .GetMarkerColorInfo((marker ?? selectedMarker ?? markers[defaultSelectedMarkerIndex]).TargetColorIndex);

    /// <summary>A marker has painted a full row of words.</summary>
    public void OnMarkerPaintThresholdReached(Marker marker)
    {
    }
}
