/*
 * Defines the values that callers of the account API pass in and get back, so that they don't
 * handle the protobuf types themselves.
 */
namespace Skyloom.Joybay.Account
{
    /// <summary>
    /// AccountMapping casts these numbers to the protobuf enum, so Facebook is sent as 4 whatever
    /// its name is here. Renumbering a member would link another service without a compile error.
    /// </summary>
    public enum AuthProvider
    {
        Unspecified = 0,
        GoogleSignIn = 1,
        AppleSignIn = 2,
        AppleGameCenter = 3,
        Facebook = 4,
        FacebookInstantGame = 5,
        Steam = 6,
        Custom = 7,
    }

    /// <summary>
    /// Also cast by number. Unspecified is sent when the provider is created without this detail.
    /// </summary>
    public enum UserSex
    {
        Unspecified = 0,
        Male = 1,
        Female = 2,
    }

    /// <summary>
    /// Cast by number in both directions. C# doesn't check such casts, so a number from the
    /// platform that has no name here is kept as it is, and a switch over this type needs a default
    /// case.
    /// </summary>
    public enum AccountUserPropertyType
    {
        Unspecified = 0,
        System = 1,
        Custom = 2,
        Computed = 3,
    }

    /// <summary>The player's account at another service.</summary>
    public readonly record struct AccountAuthProvider(
        AuthProvider Provider,
        string? AuthenticationUserUid,
        string? FirstName = null,
        string? LastName = null,
        UserSex Sex = UserSex.Unspecified,
        string? Country = null,
        string? Language = null,
        string? Email = null,
        string? Birthday = null,
        string? TokenForBusiness = null,
        string? Phone = null,
        string? PhotoUrl = null
    );

    /// <summary>The source of the installation. Unknown values are null.</summary>
    public readonly record struct InstallationAttribution(
        string? Platform = null,
        string? Uid = null,
        string? Partner = null,
        string? Campaign = null,
        string? ReferrerSource = null,
        string? ReferrerUserUid = null
    );

    public readonly record struct AccountUserProperty(string? Name, AccountUserPropertyType Type, PropertyValue Value)
    {
        public T It<T>() => Value.It<T>();

        public override string ToString() => $"AccountUserProperty({Name}, {Type}, {Value})";
    }
}

namespace Skyloom.Joybay.Aliases
{
    public readonly record struct UpdatedUser(bool RestorationImmunityEnabled);
}
