namespace Lexora.Services;

/// <summary>Stands on a text, shows a setting in place of its "(x)", and goes on to the next value when it is tapped. The change ends with the game.</summary>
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
