namespace OrreryGames.PopUps;

/// <summary>The canvas that a popup opens on.</summary>
public enum PopUpPlacement
{
    Overlay,
    Camera,
}
