namespace Vex.Save;

/// <summary>
/// Replaces the cloud store if there is no cloud. Only used by tests. Reports after one frame that there is no save,
/// and ignores all attempts to save.
/// </summary>
public sealed class NullSaveService : ISaveService
{
    public NullSaveService() => ReportSync().Forget();

    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => false;

    public string GetSave() => "";

    public void SetSave(string data) { }

    private async Task ReportSync()
    {
        await Frame.Next();
        OnSaveSync?.Invoke("", PlayerSave.CloudSource);
    }
}
