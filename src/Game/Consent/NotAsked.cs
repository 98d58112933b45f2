namespace Lexora.Consent;

/// <summary>The state of a player whom nobody has asked.</summary>
public sealed class NotAsked : IConsent
{
    public bool IsNeeded => ConfigController.Instance.GetConfig<ConsentSettings>().IsInEu;

    public bool? AnswerFor(AnalyticsService service) => null;
}
