namespace Lexora.Managers;

/// <summary>Manages the markers of color levels and the words that they paint.</summary>
public sealed partial class MarkersManager : SceneSingleton<MarkersManager>
{
    public static event Action<Marker>? OnMarkerSelected;

    /// <summary>Raised when a marker has painted a word.</summary>
    [Unused]
    public static event Action<Marker, WordItem>? OnMarkerUpdated;

    /// <summary>Whether the player can paint. False while a full row of painted words is being evaluated.</summary>
    public static bool Interactable
    {
        get => Instance.Bar?.Get<Group>()!.Interactable == true;
        set => Instance.Bar?.Get<Group>()!.Interactable = value;
    }

    /// <summary>The markers of the level, in their order in the bar.</summary>
    public List<Marker> markers
    {
        get =>
            field is [{ IsDestroyed: false }, ..]
                ? field
                : field = [.. Object.Stage!.FindAll<Marker>(includeInactive: true)];
        private set;
    }

    public Marker? selectedMarker => markers.Find(static marker => marker.IsSelected);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private SceneObject? Bar => markers.FirstOrDefault()?.Object.Parent;

    private ColorLevelsAnimationData Timing =>
        ConfigController.Instance.GetConfig<AnimationConfig>().colorLevelsAnimationData;

    public void SelectMarker(Marker marker)
    {
        lastPressed = null;
        markers.ForEach(static other => other.Deselect());
        marker.Select();
        OnMarkerSelected?.Invoke(marker);
        AudioService.PlaySFX("color_level_marker_pickup");
        HapticsManager.Instance.PlayMediumImpact();
    }

    /// <summary>Returns the index of a marker in the bar, or -1.</summary>
    public int GetMarkerIndex(Marker? marker) => markers.FindIndex(known => known == marker);

    /// <summary>
    /// Returns the colors of a marker. If the marker is null, uses the selected marker, or the first one if none is
    /// selected.
    /// </summary>
    public CategoryColorInfo GetCategoryColorInfo(Marker? marker, string category) =>
        ConfigController
            .Instance.GetConfig<ColorConfig>()
            .GetMarkerColorInfo((marker ?? selectedMarker)?.TargetColorIndex ?? 1);

    private void SelectNewMarker()
    {
        if (markers.Find(static marker => !marker.IsCompleted) is { } next)
        {
            SelectMarker(next);
        }
    }
}
