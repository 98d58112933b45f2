namespace OrreryGames.PopUps;

/// <summary>Container of a scene's popups. Popups receive input even while the board blocks it.</summary>
public sealed class PopUpsCanvas : Component
{
    public PopUpPlacement Placement { get; init; }

    public static SceneObject Build()
    {
        var dimmer = new DimmerController();
        return new("Popups")
        {
            new Group { Order = Layers.Popups, IgnoresBlocker = true },
            new PopUpsCanvas(),
            dimmer,
            dimmer.BaseDimmer,
            dimmer.BaseDimmer.Shape,
            dimmer.BaseDimmer.Animator,
        };
    }

    protected override void OnCreated()
    {
        PopUpsManager.Add(this);
        Object.Stage!.Pointer.DefaultTarget = PopUpsManager.FindDefaultButton;
    }

    protected override void OnDestroyed() => PopUpsManager.Remove(this);
}
