using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The markers of colour levels.</summary>
public sealed partial class MarkersManager : SceneSingleton<MarkersManager>
{
    public Marker? selectedMarker { get; private set; }

    /// <summary>A marker's place in the bar, or -1.</summary>
    public int GetMarkerIndex(Marker? marker) => -1;
}
