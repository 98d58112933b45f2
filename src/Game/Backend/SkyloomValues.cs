using Skyloom.Joybay.Account;
using Skyloom.Joybay.Personalization;

namespace Lexora.Services;

/// <summary>Reads values of the backend that may be of another kind than expected: then there is none.</summary>
public static class SkyloomValues
{
    public static string? AsString(FeatureFlagVariation variation) => Read(variation.It<string>);

    public static string? AsString(FeatureFlagVariationOption option) => Read(option.It<string>);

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
