namespace Lexora.Services;

/// <summary>Announces newer versions of the game, and blocks versions that are too old.</summary>
public sealed class UpdatesManager : SceneSingleton<UpdatesManager>
{
    private PopUp? popup;

    public bool checkOnStart { get; init; } = true;

    public UpdateType CurrentUpdateType { get; private set; }

    /// <summary>Text key of the popup's message, or empty for the default.</summary>
    public string CurrentMessage { get; private set; } = "";

    /// <summary>Address of the download page, or null if the settings contain none.</summary>
    public string? Link => Offers.UpdateLink;

    private GameplaySettings Gameplay => ConfigController.ConfigNullChecker(ref field);

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public void CheckForUpdateAndShowPopup()
    {
        // Without a download link, a mandatory update would lock the player out.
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

    public void SetResult(UpdateType type, string message)
    {
        CurrentUpdateType = type;
        CurrentMessage = message;
    }

    /// <summary>Opens the download page. Returns false if there is no link or it couldn't be opened.</summary>
    public bool StartUpdate() => Link is { Length: > 0 } link && Desktop.Open(link);

    [Unused]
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
