namespace Lexora.Engine;

/// <summary>Holds input back for as long as anybody asks for it. Each holder releases only what it holds itself.</summary>
public sealed class InputBlocker
{
    private readonly HashSet<string> holders = [];

    public bool IsBlocked => holders.Count > 0;

    public void Block(string holder) => holders.Add(holder);

    public void Release(string holder) => holders.Remove(holder);

    public void ReleaseAll() => holders.Clear();
}
