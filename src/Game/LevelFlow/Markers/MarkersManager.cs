using Lexora.Configs;
using Vex.DesignPatterns;
using Vex.RemoteConfigs;

namespace Lexora.Managers;

/// <summary>The markers of colour levels.</summary>
public sealed partial class MarkersManager : SceneSingleton<MarkersManager>
{
    public Marker? selectedMarker { get; private set; }

    /// <summary>A marker's place in the bar, or -1.</summary>
    public int GetMarkerIndex(Marker? marker) => -1;

    /// <summary>The colour of a marker, or of the selected one.</summary>
    public CategoryColorInfo GetCategoryColorInfo(Marker? marker, string category) =>
        ConfigController.Instance.GetConfig<ColorConfig>().GetMarkerColorInfo((marker ?? selectedMarker)?.TargetColorIndex ?? 1);
}
