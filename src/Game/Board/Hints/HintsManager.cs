using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The player's stock of hints: every way to new ones leads through here.</summary>
public sealed partial class HintsManager : SceneSingleton<HintsManager>
{
    /// <param name="reason">Why the player receives them, as analytics names it.</param>
    /// <param name="sourceId">What gave them, where there are several of a kind.</param>
    public void GainHints(int amount, string reason, string? sourceId)
    {
    }

    public void SetHints(int amount, string reason)
    {
    }

    public void RaiseBoosterUsedEvent()
    {
    }

    public void RaiseBoosterReceivedEvent(int amount, string reason, string? sourceId)
    {
    }
}
