namespace Lexora.Services;

/// <summary>An entry of the debug panel.</summary>
/// <param name="Category">The group that contains the entry.</param>
/// <param name="Sort">Position within the group. Buttons come after all other entries.</param>
public abstract record DebugOption(string Category, string Label, int Sort);

/// <summary>A button in the debug panel.</summary>
public sealed record DebugAction(string Category, string Label, int Sort, Action Act)
    : DebugOption(Category, Label, Sort)
{
    /// <summary>Whether the panel closes when the button is clicked.</summary>
    public bool HidesPanel { get; init; }
}

/// <summary>
/// A row of the debug panel with a value or a control at its end. It is rebuilt each time the panel opens or shows a
/// message.
/// </summary>
public sealed record DebugField(string Category, string Label, int Sort, Func<SceneObject> Build)
    : DebugOption(Category, Label, Sort)
{
    private const int MaxTextLength = 28;

    public static SceneObject Text(string text)
    {
        var shown = text.Length > MaxTextLength ? $"{text.Truncate(MaxTextLength)}…" : text;
        var value = Caption.Build(Box.Sized(0, 60), shown, TextStyles.Small with { MaxLines = 1 });
        value.Add(new VexTextCustomPreferredWidth());
        return value;
    }

    public static SceneObject Switch(bool isOn, Action<bool> changed) =>
        ToggleButton.Build(Box.Sized(124, 80), changed, isOn);
}

/// <summary>A set of debug options that are shown together.</summary>
public interface IDebugOptions
{
    IEnumerable<DebugOption> Options { get; }
}
