namespace Emberwick.PlayableLevel;

/// <summary>How a level ended. Pages send these names.</summary>
public enum PlayableLevelResult
{
    Success,
    Fail,
    Exit,
}

/// <summary>Why a page couldn't be played.</summary>
/// <param name="WasContentProcessTerminated">Whether the page was ended, and not in error itself.</param>
public readonly record struct PlayableLevelLoadFailure(int ErrorCode, string Message, bool WasContentProcessTerminated);
