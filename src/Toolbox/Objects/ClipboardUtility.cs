namespace Vex.Extensions;

/// <summary>Copies texts for use outside the game.</summary>
public static class ClipboardUtility
{
    public static void CopyToClipboard(string text)
    {
        Desktop.CopyText(text);
        Log.Info($"Copied to clipboard: {text}");
    }
}
