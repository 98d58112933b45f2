namespace Lexora.Mediation;

/// <summary>Information from the ad network after its initialization.</summary>
/// <param name="CountryCode">Two letters; empty if unknown.</param>
public sealed record MediationConfiguration(string CountryCode, bool IsTestMode);
