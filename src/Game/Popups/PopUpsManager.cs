namespace OrreryGames.PopUps;

/// <summary>Opens popups and knows the one that was opened last.</summary>
public static partial class PopUpsManager
{
    public static PopUp? CurrentPopUp { get; private set; }

    public static bool PopUpOpen => CurrentPopUp is { IsDestroyed: false, Object.IsActiveInScene: true };
}
