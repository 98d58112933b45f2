namespace Lexora.Services;

/// <summary>
/// Shows the value of a setting in a text, in place of "(x)", and changes it to the next value when the text is
/// clicked. The change isn't saved.
/// </summary>
public abstract class ConfigsUpdater : Component, IPointerClick
{
    private string text = "";

    protected static GameplaySettings Settings => ConfigController.Instance.GetConfig<GameplaySettings>();

    protected abstract string Value { get; }

    public void OnPointerClick(PointerEvent press)
    {
        SelectNextValue();
        Refresh();
    }

    protected abstract void SelectNextValue();

    protected override void OnStarted()
    {
        text = Get<Caption>()!.Words;
        Refresh();
    }

    private void Refresh() => Get<Caption>()!.Words = text.Replace("(x)", $"({Value})");
}
