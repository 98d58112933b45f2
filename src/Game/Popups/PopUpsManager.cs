namespace OrreryGames.PopUps;

/// <summary>
/// Opens popups and knows the one that was opened last. Until the game has its own, plain messages stand in for those that a
/// player can't do without.
/// </summary>
public static class PopUpsManager
{
    public static PopUp? CurrentPopUp { get; private set; }

    public static bool PopUpOpen => CurrentPopUp is { IsDestroyed: false, Object.IsActiveInScene: true };

    /// <summary>Opens a popup; none when there is no such popup or it may not open now.</summary>
    public static PopUp? ShowPopUp(
        PopUpType type, bool forceNew = false, PopUpPlacement placement = PopUpPlacement.Overlay, int orderInLayer = -1)
    {
        switch (type)
        {
            case PopUpType.Pause:
                return ShowInfoPopUp(Locally.GetLocal(LocallyKeys.PAUSE), Locally.GetLocal(LocallyKeys.CONTINUE));
            case PopUpType.OutOfEnergy:
                var message = ShowInfoPopUp(Locally.GetLocal(LocallyKeys.OUT_OF_ENERGY_TITLE), Locally.GetLocal(LocallyKeys.OUT_OF_ENERGY_RESTART));
                message.OnClosed += static _ => EventManager.Instance.Notify(
                    new LevelRestartEvent(LevelOverType.OutOfEnergy, GameManager.Instance.CurrentGameType));
                return message;
            default:
                Log.Info($"NoPopUp found, of type: {type}");
                return null;
        }
    }

    /// <inheritdoc cref="ShowPopUp(PopUpType, bool, PopUpPlacement, int)"/>
    public static T? ShowPopUp<T>(
        Predicate<T>? poolPredicate = null,
        Predicate<T>? newPredicate = null,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1)
        where T : PopUp
    {
        Log.Info($"NoPopUp found, of type: {typeof(T).FullName}");
        return null;
    }

    /// <summary>Opens a message with one button.</summary>
    public static PopUp ShowInfoPopUp(string info, string button, PopUpPlacement placement = PopUpPlacement.Overlay)
    {
        var message = InfoPopUp.Build(info, button);
        Stage.Current!.Root.Add(message);
        return CurrentPopUp = message.Get<InfoPopUp>()!;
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
