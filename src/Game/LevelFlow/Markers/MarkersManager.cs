namespace Lexora.Managers;

/// <summary>The markers of colour levels: what they paint, and what becomes of it.</summary>
public sealed partial class MarkersManager : SceneSingleton<MarkersManager>
{
    public static event Action<Marker>? OnMarkerSelected;

    /// <summary>A marker has painted a word.</summary>
    public static event Action<Marker, WordItem>? OnMarkerUpdated;

    /// <summary>Whether the player can paint now. Nobody can while a full row of paint is dealt with.</summary>
    public static bool Interactable
    {
        get => Instance.Bar?.Get<Group>()!.Interactable == true;
        set => Instance.Bar?.Get<Group>()!.Interactable = value;
    }

    /// <summary>The markers of the level in the order of the bar.</summary>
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
        markers.ForEach(static other => other.Deselect());
        marker.Select();
        OnMarkerSelected?.Invoke(marker);
        AudioService.PlaySFX("color_level_marker_pickup");
        HapticsManager.Instance.PlayMediumImpact();
    }

    /// <summary>A marker's place in the bar, or -1.</summary>
    public int GetMarkerIndex(Marker? marker) => markers.FindIndex(known => known == marker);

    /// <summary>The colours of a marker, else of the selected one, else of the first.</summary>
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
