namespace Lexora.Mediation;

/// <summary>What the network tells of itself when it has started.</summary>
/// <param name="CountryCode">Two letters, empty when unknown.</param>
public sealed record MediationConfiguration(string CountryCode, bool IsTestMode);
