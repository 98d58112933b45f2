namespace OrreryGames.PopUps;

/// <summary>What the popups of a scene lie on. They can be used even while the board holds all other input back.</summary>
public sealed class PopUpsCanvas : Component
{
    public PopUpPlacement Placement { get; init; }

    public static SceneObject Build()
    {
        var dusk = new DimmerController();
        return new("Popups")
        {
            new Group { Order = Layers.Popups, IgnoresBlocker = true },
            new PopUpsCanvas(),
            dusk,
            dusk.BaseDimmer,
            dusk.BaseDimmer.Shape,
            dusk.BaseDimmer.Animator,
        };
    }

    protected override void OnCreated()
    {
        PopUpsManager.Add(this);
        Object.Stage!.Pointer.DefaultTarget = PopUpsManager.FindDefaultButton;
    }

    protected override void OnDestroyed() => PopUpsManager.Remove(this);
}
