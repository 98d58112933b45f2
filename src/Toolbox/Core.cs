namespace Vex.Core;

/// <summary>Name and version of the library, and shared storage keys.</summary>
public abstract class Core
{
    public const string ModuleName = "Core";
    public const string Version = "1.0.7";

    public abstract class RuntimeConstants
    {
        public const string ConsentAsked = "consent_asked";
        public const string AdvertisingConsent = "advertising_consent";
        public const string LastAdShowLevel = "last_ad_show_level";
    }
}
