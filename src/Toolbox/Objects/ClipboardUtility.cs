namespace Vex.Extensions;

/// <summary>Copies text to the clipboard.</summary>
public static class ClipboardUtility
{
    public static void CopyToClipboard(string text)
    {
        Desktop.CopyText(text);
        Log.Info($"Copied to clipboard: {text}");
    }
}
