namespace Vex.Save;

/// <summary>The cloud while there is none: it answers, a frame later, that it holds nothing, and never takes a save.</summary>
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
