namespace Lexora.Game.Tests.Save;

/// <summary>
/// One of the player's devices, with its own save and backend client. A process can only contain one game, so each
/// device runs in its own process. The devices share only the cloud.
/// </summary>
internal sealed class Device(string folder, string cloud, ChildGame process) : IDisposable
{
    public string Name { get; } = Path.GetFileName(folder);

    public bool IsOpen { get; private set; }

    /// <param name="clockError">Seconds by which the device's clock is fast. Negative if it is slow.</param>
    /// <param name="cloudBehavior">Index into the cloud behaviors of <see cref="DeviceGame"/>.</param>
    public int[] Start(int now, int clockError, bool isOnline, int cloudBehavior)
    {
        // Link the cloud's data into the device's folder, so that all devices use the same backend data.
        Directory.CreateDirectory(folder);
        if (!Directory.Exists(Path.Combine(folder, "backend")))
        {
            Directory.CreateSymbolicLink(Path.Combine(folder, "backend"), cloud);
        }

        IsOpen = true;
        return Do($"start {now} {clockError} {(isOnline ? 1 : 0)} {cloudBehavior} {folder}");
    }

    public void Close()
    {
        Do($"close");
        IsOpen = false;
    }

    /// <summary>
    /// Simulates a killed process: everything that the game writes or uploads while it closes is undone.
    /// </summary>
    public void Kill()
    {
        var deviceFiles = Copy();
        var cloudFiles = Copy(cloud);
        Close();
        Restore(deviceFiles);
        Restore(cloudFiles, cloud);
    }

    /// <summary>Executes a command of <see cref="DeviceGame"/>, and returns its result.</summary>
    public int[] Do(FormattableString command)
    {
        var result = process.SendCommand(FormattableString.Invariant(command));
        return [.. result.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
    }

    /// <summary>Returns a copy of the device's files, without those of the cloud.</summary>
    public Dictionary<string, byte[]> Copy()
    {
        if (IsOpen)
        {
            Do($"settle");
        }

        return Copy(folder);
    }

    public void Restore(Dictionary<string, byte[]> files) => Restore(files, folder);

    public void Dispose() => process.Dispose();

    private static Dictionary<string, byte[]> Copy(string folder)
    {
        // Skip the cloud's files, which are behind a symbolic link.
        var options = new EnumerationOptions
        {
            RecurseSubdirectories = true,
            AttributesToSkip = FileAttributes.ReparsePoint,
        };
        return Directory
            .CreateDirectory(folder)
            .EnumerateFiles("*", options)
            .ToDictionary(
                file => Path.GetRelativePath(folder, file.FullName),
                static file => File.ReadAllBytes(file.FullName)
            );
    }

    private static void Restore(Dictionary<string, byte[]> files, string folder)
    {
        foreach (var name in Copy(folder).Keys.Except(files.Keys))
        {
            File.Delete(Path.Combine(folder, name));
        }

        foreach (var (name, bytes) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, name))!);
            File.WriteAllBytes(Path.Combine(folder, name), bytes);
        }
    }
}
