namespace Lexora.App;

/// <summary>Tells the player, now and then, that the progress can't be written, and once that some of it was damaged.</summary>
public sealed class SaveWarning : Component, IEventObserver<SaveDamagedEvent>
{
    private const double Pause = 60;

    private double nextTime;
    private bool hasWarnedOfDamage;

    public required ToastMessage unwritten { get; init; }
    public required ToastMessage damaged { get; init; }

    /// <summary>Stands above every scene.</summary>
    public static SceneObject Build()
    {
        var unwritten = ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 120), LexoraKeys.SAVE_FAILED);
        var damaged = ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 270), LexoraKeys.SAVE_DAMAGED);
        return new("SaveWarning")
        {
            Box.Canvas(),
            new BannerAdsSafeArea(),
            new Group { Order = Layers.Warnings, BlocksPointer = false },
            new SaveWarning { unwritten = unwritten.Get<ToastMessage>()!, damaged = damaged.Get<ToastMessage>()! },
            unwritten,
            damaged,
        };
    }

    private void Show()
    {
        if (Clock.Real >= nextTime)
        {
            nextTime = Clock.Real + Pause;
            unwritten.Show();
        }
    }

    public void OnNotify(SaveDamagedEvent found)
    {
        if (!hasWarnedOfDamage)
        {
            hasWarnedOfDamage = true;
            damaged.Show();
        }
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    protected override void OnEnabled() => SaveService.Instance.OnLocalSaveFailed += Show;

    protected override void OnDisabled() => SaveService.Instance.OnLocalSaveFailed -= Show;
}
