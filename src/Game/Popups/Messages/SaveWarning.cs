namespace Lexora.App;

/// <summary>
/// Warns the player if their progress can't be saved, at most once a minute. Also warns them once per session if parts
/// of a damaged save were lost.
/// </summary>
public sealed class SaveWarning : Component, IEventObserver<SaveDamagedEvent>
{
    /// <summary>Minimum time between two warnings about failed saves, in seconds.</summary>
    private const double MinInterval = 60;

    private double nextWarningTime;
    private bool hasShownDamageWarning;

    public required ToastMessage saveFailed { get; init; }
    public required ToastMessage saveDamaged { get; init; }

    /// <summary>Builds the warnings, which are shown above all scenes.</summary>
    public static SceneObject Build()
    {
        var saveFailed = ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 120), LexoraKeys.SAVE_FAILED);
        var saveDamaged = ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 270), LexoraKeys.SAVE_DAMAGED);
        return new("SaveWarning")
        {
            Box.Canvas(),
            new BannerAdsSafeArea(),
            new Group { Order = Layers.Warnings, BlocksPointer = false },
            new SaveWarning
            {
                saveFailed = saveFailed.Get<ToastMessage>()!,
                saveDamaged = saveDamaged.Get<ToastMessage>()!,
            },
            saveFailed,
            saveDamaged,
        };
    }

    private void ShowSaveFailed()
    {
        if (Clock.Real >= nextWarningTime)
        {
            nextWarningTime = Clock.Real + MinInterval;
            saveFailed.Show();
        }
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

    protected override void OnEnabled() => SaveService.Instance.OnLocalSaveFailed += ShowSaveFailed;

    protected override void OnDisabled() => SaveService.Instance.OnLocalSaveFailed -= ShowSaveFailed;
}
