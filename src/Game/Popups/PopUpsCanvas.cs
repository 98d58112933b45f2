namespace OrreryGames.PopUps;

/// <summary>What the popups of a scene lie on. They can be used even while the board holds all other input back.</summary>
public sealed class PopUpsCanvas : Component
{
    public PopUpPlacement Placement { get; init; }

    public static SceneObject Build()
    {
        var dusk = new Dusk();
        return new("Popups")
        {
            new Group { Order = Layers.Popups, IgnoresBlocker = true },
            new PopUpsCanvas(),
            dusk,
            dusk.Shade,
            dusk.Shade.Shape,
            dusk.Shade.Animator,
        };
    }

    protected override void OnCreated()
    {
        PopUpsManager.Add(this);
        Object.Stage!.Pointer.Asked = PopUpsManager.FindAnswer;
    }

    protected override void OnDestroyed() => PopUpsManager.Remove(this);
}
