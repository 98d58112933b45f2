namespace Vex.Save;

/// <summary>A place where one save record is kept as text.</summary>
public interface ISaveService
{
    /// <summary>The text that the store holds; empty when it has none.</summary>
    string GetSave();

    void SetSave(string data);

    /// <summary>A text has arrived or was saved; told with the text and the name of its source.</summary>
    Action<string, string>? OnSaveSync { get; set; }

    /// <summary>A load or a save has failed.</summary>
    Action? OnSaveSyncFailed { get; set; }

    /// <summary>False while the store must not be handed a text.</summary>
    bool CanProcessSaves { get; }
}
