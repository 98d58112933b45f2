/*
 * Shows and hides a message by switching its object on and off.
 */
using Lexora.Engine;
using Vex.Locally;

namespace Lexora.UI;

/// <summary>A short message that goes away by itself.</summary>
public sealed class ToastMessage : Component
{
    private VexMultipleText? _messageText;

    /// <summary>
    /// Searches inactive objects too, because the text is set before the toast is shown.
    /// </summary>
    public VexMultipleText MessageText => _messageText ??= Object.Find<VexMultipleText>(includeInactive: true)!;

    public void Show() => Object.Active = true;

    public void Show(string message)
    {
        MessageText.SetText(message);
        Show();
    }

    public void Hide() => Object.Active = false;
}
