namespace Lexora.Engine;

/// <summary>Blocks input while at least one holder requests it. Each holder releases only its own request.</summary>
public sealed class InputBlocker
{
    private readonly HashSet<string> holders = [];

    public bool IsBlocked => holders.Count > 0;

    public void Block(string holder) => holders.Add(holder);

    public void Release(string holder) => holders.Remove(holder);

    public void ReleaseAll() => holders.Clear();
}
