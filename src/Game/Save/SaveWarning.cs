namespace Lexora.App;

/// <summary>Tells the player, now and then, that the progress can't be written.</summary>
public sealed class SaveWarning : Component
{
    private const double Pause = 60;

    private double nextTime;

    /// <summary>Stands above every scene.</summary>
    public static SceneObject Build() => new("SaveWarning")
    {
        Box.Canvas(),
        new Group { Order = Layers.Warnings, BlocksPointer = false },
        new SaveWarning(),
        ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 120), LexoraKeys.SAVE_FAILED),
    };

    public void Show()
    {
        if (Clock.Real >= nextTime)
        {
            nextTime = Clock.Real + Pause;
            Object.Find<ToastMessage>(includeInactive: true)!.Show();
        }
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;
}
