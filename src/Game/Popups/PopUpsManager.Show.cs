using Lexora.Engine;

namespace OrreryGames.PopUps;

/// <content>The game has no popups yet, so none opens.</content>
public static partial class PopUpsManager
{
    /// <summary>Opens a popup; none when there is no such popup or it may not open now.</summary>
    public static PopUp? ShowPopUp(
        PopUpType type, bool forceNew = false, PopUpPlacement placement = PopUpPlacement.Overlay, int orderInLayer = -1)
    {
        Log.Error($"NoPopUp found, of type: {type}");
        return null;
    }

    /// <inheritdoc cref="ShowPopUp(PopUpType, bool, PopUpPlacement, int)"/>
    public static T? ShowPopUp<T>(
        Predicate<T>? poolPredicate = null,
        Predicate<T>? newPredicate = null,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1)
        where T : PopUp
    {
        Log.Error($"NoPopUp found, of type: {typeof(T).FullName}");
        return null;
    }

    /// <summary>Opens a message with one button.</summary>
    public static PopUp? ShowInfoPopUp(string info, string button, PopUpPlacement placement = PopUpPlacement.Overlay)
    {
        Log.Error("NoPopUp found, of name: PopUp_Info");
        return null;
    }

    public static bool IsOpen(PopUpType popUpType, out PopUp? popUp)
    {
        popUp = null;
        return false;
    }

    public static bool IsOpen<T>()
        where T : PopUp => false;

    /// <summary>Looks for the popups of a new scene.</summary>
    public static void ReinitializePopUps()
    {
    }
}
