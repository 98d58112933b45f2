namespace OrreryGames.PopUps;

/// <summary>What the popups of a scene lie on. They can be used even while the board holds all other input back.</summary>
public sealed class PopUpsCanvas : Component
{
    public PopUpPlacement Placement { get; init; }

    /// <summary>The dark between two popups.</summary>
    public Dusk Dusk { get; } = new();

    /// <summary>All that can take light from the game, from the highest to the lowest.</summary>
    internal IEnumerable<Shade> Shades => Object.Children.Reverse().Select(static child => child.Get<PopUp>()?.Shade).OfType<Shade>().Append(Dusk.Shade);

    public static SceneObject Build()
    {
        var canvas = new PopUpsCanvas();
        return new("Popups") { new Group { Order = Layers.Popups, IgnoresBlocker = true }, canvas, canvas.Dusk, canvas.Dusk.Shade, canvas.Dusk.Shade.Shape };
    }

    protected override void OnCreated()
    {
        PopUpsManager.Add(this);
        Object.Stage!.Pointer.Asked = PopUpsManager.FindAnswer;
    }

    protected override void OnDestroyed() => PopUpsManager.Remove(this);
}
