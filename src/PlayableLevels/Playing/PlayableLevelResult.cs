namespace Emberwick.PlayableLevel;

/// <summary>The result of a level. Pages send the names of these values, so don't rename them.</summary>
public enum PlayableLevelResult
{
    Success,
    Fail,
    Exit,
}

/// <summary>The reason why a page couldn't be loaded or was terminated.</summary>
/// <param name="WasContentProcessTerminated">
/// Whether the page was terminated, for example because it stopped responding. False for an error in its files.
/// </param>
public readonly record struct PlayableLevelLoadFailure(int ErrorCode, string Message, bool WasContentProcessTerminated);
