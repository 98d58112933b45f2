/*
 * Shows the cloud and local save data as JSON and copies either to the clipboard. Both are read
 * again whenever a field is built or a button is clicked.
 */
namespace Lexora.Services;

/// <summary>Debug options that show and copy the player's saved data.</summary>
public sealed class SaveDebugOptions : IDebugOptions
{
    private const string Save = "Save";

    /// <summary>
    /// Without a cloud config this is empty, and copying it reports 0 characters.
    /// </summary>
    private static string Cloud => PlayerSave.Instance.CloudSaveConfig?.GetJson() ?? "";

    private static string Local => PlayerSave.Instance.LocalSaveConfig?.GetJson() ?? "";

    public IEnumerable<DebugOption> Options =>
        [
            new DebugField(Save, "Cloud Save", 100, static () => DebugField.Text(Cloud)),
            new DebugAction(Save, "Copy Cloud Save", 101, static () => Copy(Cloud)),
            new DebugField(Save, "Local Save", 102, static () => DebugField.Text(Local)),
            new DebugAction(Save, "Copy Local Save", 103, static () => Copy(Local)),
        ];

    private static void Copy(string json)
    {
        Desktop.CopyText(json);
        DebugService.ShowMessage($"Copied {json.Length} characters");
    }
}
