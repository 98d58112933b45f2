namespace Lexora.Services;

/// <summary>Something that can be tried or looked at while the game runs.</summary>
/// <param name="Category">The group in which it stands.</param>
/// <param name="Sort">Its place there.</param>
public abstract record DebugOption(string Category, string Label, int Sort);

/// <summary>A button.</summary>
public sealed record DebugAction(string Category, string Label, int Sort, Action Act)
    : DebugOption(Category, Label, Sort)
{
    /// <summary>Whether the panel makes way for what happens then.</summary>
    public bool HidesPanel { get; init; }
}

/// <summary>A row with something at its end that is read or set. It is built anew whenever the panel opens.</summary>
public sealed record DebugField(string Category, string Label, int Sort, Func<SceneObject> Build)
    : DebugOption(Category, Label, Sort)
{
    private const int MaxTextLength = 28;

    public static SceneObject Text(string text)
    {
        var shown = text.Length > MaxTextLength ? $"{text.Truncate(MaxTextLength)}…" : text;
        var value = Caption.Build(Box.Sized(0, 60), shown, TextStyles.Small with { Lines = 1 });
        value.Add(new VexTextCustomPreferredWidth());
        return value;
    }

    public static SceneObject Switch(bool isOn, Action<bool> changed) =>
        ToggleButton.Build(Box.Sized(124, 80), changed, isOn);
}

/// <summary>Options that make sense at the same time.</summary>
public interface IDebugOptions
{
    IEnumerable<DebugOption> Options { get; }
}
