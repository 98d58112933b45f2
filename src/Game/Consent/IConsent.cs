namespace Lexora.Consent;

/// <summary>What the player has answered to the question of who may measure.</summary>
public interface IConsent
{
    /// <summary>Whether the law where the player is asks for a yes.</summary>
    bool IsNeeded { get; }

    /// <summary>The answer for a service; none until there is one.</summary>
    bool? AnswerFor(AnalyticsService service);
}
