namespace OrreryGames.PopUps;

/// <summary>The canvas on which a popup opens.</summary>
public enum PopUpPlacement
{
    Overlay,
    Camera,
}
