namespace Lexora.App;

/// <summary>
/// Warns the player while their progress can't be saved, and names the reason. Also warns them once per session if parts
/// of a damaged save were lost.
/// </summary>
public sealed class SaveWarning : Component, IEventObserver<SaveDamagedEvent>
{
    /// <summary>Seconds between two checks whether saving works again.</summary>
    private const double CheckInterval = 1;

    /// <summary>Running from the first failed save until saving works again, even if the player closes the warning.</summary>
    private Routine? failure;
    private bool hasShownDamageWarning;

    public required ToastMessage saveFailed { get; init; }
    public required ToastMessage saveDamaged { get; init; }

    /// <summary>Builds the warnings, which are shown above all scenes.</summary>
    public static SceneObject Build()
    {
        var saveFailed = ToastMessage.Build(Box.Sized(1000, 130), isClosable: true);
        var saveDamaged = ToastMessage.Build(Box.Sized(1000, 130), LexoraKeys.SAVE_DAMAGED, isClosable: true);
        return new("SaveWarning")
        {
            Box.Canvas(),
            new BannerAdsSafeArea(),
            new Group
            {
                Order = Layers.Warnings,
                IgnoresBlocker = true,
                IgnoresRestriction = true,
            },
            new SaveWarning
            {
                saveFailed = saveFailed.Get<ToastMessage>()!,
                saveDamaged = saveDamaged.Get<ToastMessage>()!,
            },
            new SceneObject("Messages")
            {
                Box.Sized(1000, 0, Anchor.Bottom, 0, 24),
                new Stack
                {
                    IsVertical = true,
                    Spacing = 16,
                    FitsContent = true,
                },
                saveDamaged,
                saveFailed,
            },
        };
    }

    public void OnNotify(SaveDamagedEvent damage)
    {
        if (!hasShownDamageWarning)
        {
            hasShownDamageWarning = true;
            saveDamaged.Show();
        }
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    protected override void OnEnabled() =>
        Subscribe(
            ShowSaveFailed,
            on => SaveService.Instance.OnLocalSaveFailed += on,
            off => SaveService.Instance.OnLocalSaveFailed -= off
        );

    private static string GetMessage(Exception? error) =>
        Locally.GetLocal(GetMessageKey(error)).Replace("{X}", Files.DataFolder);

    private static string GetMessageKey(Exception? error) =>
        error switch
        {
            not null when Files.IsDiskFull(error) => LexoraKeys.SAVE_FAILED_DISK_FULL,
            not null when Files.IsReadOnly(error) => LexoraKeys.SAVE_FAILED_READ_ONLY,
            not null when Files.IsInUse(error) => LexoraKeys.SAVE_FAILED_IN_USE,
            _ => LexoraKeys.SAVE_FAILED,
        };

    private void ShowSaveFailed() => failure ??= Run(ShowUntilSaved);

    private async Task ShowUntilSaved(CancellationToken token)
    {
        saveFailed.Show();
        do
        {
            saveFailed.MessageText.SetText(GetMessage(KeyValueStore.Current.WriteError));
            await Frame.Delay(CheckInterval, Time.Real, token);
        } while (KeyValueStore.Current.WriteError != null);

        saveFailed.Hide();
        failure = null;
    }
}
