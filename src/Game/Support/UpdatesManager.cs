namespace Lexora.Services;

/// <summary>Tells players of an old version that there is a newer one, and stops those whose version is too old.</summary>
public sealed class UpdatesManager : SceneSingleton<UpdatesManager>
{
    private PopUp? popup;

    public bool checkOnStart { get; init; } = true;

    public UpdateType CurrentUpdateType { get; private set; }

    /// <summary>The name of the text that the popup shows.</summary>
    public string CurrentMessage { get; private set; } = "";

    /// <summary>Where the newest version is; none where nobody has said so.</summary>
    public string? Link => Offers.UpdateLink;

    private GameplaySettings Gameplay => ConfigController.ConfigNullChecker(ref field);

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public void CheckForUpdateAndShowPopup()
    {
        // A player who can't be shown the way to the update must not be stopped.
        if (Gameplay.HardUpdatePopupEnabled && Link is { Length: > 0 } && Applies(Offers.HardUpdatePopup))
        {
            SetResult(UpdateType.Hard, Offers.HardUpdatePopup!.message);
        }
        else if (Gameplay.SoftUpdatePopupEnabled && Applies(Offers.SoftUpdatePopup))
        {
            SetResult(UpdateType.Soft, Offers.SoftUpdatePopup!.message);
        }
        else
        {
            SetResult(UpdateType.None, "");
        }

        if (CurrentUpdateType != UpdateType.None && popup is not { IsActiveAndEnabled: true })
        {
            popup = PopUpsManager.ShowPopUp(GetPopUpType(CurrentUpdateType));
        }
    }

    public void SetResult(UpdateType type, string message) => (CurrentUpdateType, CurrentMessage) = (type, message);

    /// <summary>Leads the player to the newest version; false when there is no way.</summary>
    public bool StartUpdate() => Link is { Length: > 0 } link && Desktop.Open(link);

    public void HidePopup()
    {
        popup?.Close();
        popup = null;
    }

    protected override void OnStarted()
    {
        if (checkOnStart)
        {
            CheckForUpdateAndShowPopup();
        }
    }

    private static PopUpType GetPopUpType(UpdateType type) =>
        type switch
        {
            UpdateType.Soft => PopUpType.Update_Soft,
            UpdateType.Hard => PopUpType.Update_Hard,
            _ => throw new ArgumentException($"Unsupported update type: {type}", nameof(type)),
        };

    private static bool Applies(UpdatePopupMetadata? update) =>
        update
            is { version.Length: > 0, platforms: UpdatePlatform.None or UpdatePlatform.Android or UpdatePlatform.Both }
        && VersionUtil.Compare(GameVersion.Current, update.version) < 0;
}
