namespace Vex.Save;

/// <summary>Stores one save record as JSON, on the device or in the cloud.</summary>
public interface ISaveService
{
    /// <summary>Returns the stored JSON, or an empty text if there is none.</summary>
    string GetSave();

    void SetSave(string data);

    /// <summary>
    /// Raised when a save was received or stored. The arguments are its JSON and the name of its source.
    /// </summary>
    Action<string, string>? OnSaveSync { get; set; }

    /// <summary>Raised when loading or saving has failed.</summary>
    Action? OnSaveSyncFailed { get; set; }

    /// <summary>Whether <see cref="SetSave"/> may be called now.</summary>
    bool CanProcessSaves { get; }
}
