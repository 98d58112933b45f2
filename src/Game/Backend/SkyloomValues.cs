using Skyloom.Joybay.Account;
using Skyloom.Joybay.Personalization;

namespace Lexora.Services;

/// <summary>Converts values of the backend. Returns null or the default if the value has another type.</summary>
public static class SkyloomValues
{
    public static string? AsString(FeatureFlagVariation variation) => Read(variation.It<string>);

    public static string? AsString(FeatureFlagVariationOption option) => Read(option.It<string>);

    [Unused]
    public static bool AsBool(AccountUserProperty property) => Read(property.It<bool>);

    internal static T? Read<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (InvalidOperationException)
        {
            return default;
        }
    }
}
