namespace OrreryGames.PopUps;

/// <summary>What the popups of a scene lie on. They can be used even while the board holds all other input back.</summary>
public sealed class PopUpsCanvas : Component
{
    public PopUpPlacement Placement { get; init; }

    /// <summary>The dark between two popups.</summary>
    public Dusk Dusk { get; } = new();

    public static SceneObject Build()
    {
        var canvas = new PopUpsCanvas();
        return new("Popups") { new Group { Order = Layers.Popups, IgnoresBlocker = true }, canvas, canvas.Dusk, canvas.Dusk.Shape };
    }

    protected override void OnCreated()
    {
        PopUpsManager.Add(this);
        Object.Stage!.Pointer.Asked = PopUpsManager.FindAnswer;
    }

    protected override void OnDestroyed() => PopUpsManager.Remove(this);
}
