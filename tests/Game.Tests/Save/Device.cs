namespace Lexora.Game.Tests.Save;

/// <summary>
/// One of several devices of a player, with the game's saves and its client of the backend. There is one game in a process, so each has
/// its own, and two devices share the cloud alone.
/// </summary>
internal sealed class Device(string folder, string cloud, Victim process) : IDisposable
{
    public string Name { get; } = Path.GetFileName(folder);

    public bool IsOpen { get; private set; }

    /// <param name="wrong">Seconds by which its clock is ahead.</param>
    /// <param name="cloudKind">One of the clouds of <see cref="DeviceGame"/>.</param>
    public int[] Start(int now, int wrong, bool isOnline, int cloudKind)
    {
        // The backend of all devices is the same one.
        Directory.CreateDirectory(folder);
        if (!Directory.Exists(Path.Combine(folder, "backend")))
        {
            Directory.CreateSymbolicLink(Path.Combine(folder, "backend"), cloud);
        }

        IsOpen = true;
        return Do($"start {now} {wrong} {(isOnline ? 1 : 0)} {cloudKind} {folder}");
    }

    public void Close()
    {
        Do($"close");
        IsOpen = false;
    }

    /// <summary>Ends the game as a killed process does: nothing that it writes or sends while it closes counts.</summary>
    public void Kill()
    {
        var (files, saves) = (Copy(), Copy(cloud));
        Close();
        Restore(files);
        Restore(saves, cloud);
    }

    /// <summary>Does what <see cref="DeviceGame"/> understands, and tells what the player has then.</summary>
    public int[] Do(FormattableString what)
    {
        var answer = process.Ask(FormattableString.Invariant(what));
        return [.. answer.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
    }

    /// <summary>The device's files, but not the cloud.</summary>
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
        var own = new EnumerationOptions
        {
            RecurseSubdirectories = true,
            AttributesToSkip = FileAttributes.ReparsePoint,
        };
        return Directory
            .CreateDirectory(folder)
            .EnumerateFiles("*", own)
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
