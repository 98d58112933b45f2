namespace Lexora.PlayableLevels.Tests;

/// <summary>Base class of tests that play a page with their own script.</summary>
public abstract class PageTest : StageTest
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("lexora-page").FullName;

    protected PlayableLevelService Service { get; } = new(new PlayableLevelWebViewFactory());

    protected void Play(string script, string elements = "")
    {
        File.WriteAllText(
            Path.Combine(Folder, "index.html"),
            $"""<!DOCTYPE html><html><body><canvas id="game"></canvas>{elements}<script src="game.js"></script></body></html>"""
        );
        File.WriteAllText(Path.Combine(Folder, "game.js"), script);
        Service.LoadFromPersistentDataPath(
            Path.Combine(Folder, "index.html"),
            Callbacks(),
            new(preferences: new(true, false, false), language: "ar")
        );
    }

    /// <summary>Writes a WAV file with one second of a constant, barely audible signal.</summary>
    protected void WriteSound(string name)
    {
        using var file = new BinaryWriter(File.Create(Path.Combine(Folder, name)));
        file.Write("RIFF....WAVEfmt "u8);
        Array.ForEach([16, 0x20001, Mixer.Rate, 4 * Mixer.Rate, 0x100004], file.Write);
        file.Write("data"u8);
        file.Write(4 * Mixer.Rate);
        file.Write([.. Enumerable.Repeat((byte)1, 4 * Mixer.Rate)]);
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected PlayableLevelCallbacks Callbacks() =>
        new()
        {
            OnLoadStarted = () => Received.Add("started"),
            OnLoaded = () => Received.Add("loaded"),
            OnLoadFailed = failure => Received.Add($"failed {failure.WasContentProcessTerminated}"),
            OnWon = () => Received.Add("won"),
            OnFinished = result => Received.Add($"{result}"),
        };
}
