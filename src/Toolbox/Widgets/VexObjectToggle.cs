namespace Vex.UI;

/// <summary>Shows or hides an object with each click. Plays no sound.</summary>
public sealed class VexObjectToggle : OrreryButton
{
    public new SceneObject? Object { get; init; }

    public override void OnButtonClick() => Toggle();

    public void Toggle() => Object?.Active = !Object.Active;
}
