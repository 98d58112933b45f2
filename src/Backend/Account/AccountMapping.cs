/*
 * Converts account records to protobuf messages and property messages back to records. Enums are
 * cast by number, so the C# enums must keep the numbers of their protobuf counterparts. Property
 * values travel as a oneof with a number, a boolean or a text; anything else becomes an unset
 * value in one direction and a null value in the other.
 */
using Skyloom.Protocol.Functional.Account.V1;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Skyloom.Joybay.Account;

internal static class AccountMapping
{
    /// <summary>
    /// Generated string setters throw on null, so omitted details are sent as empty texts. For
    /// example, a provider created with just Facebook and an ID goes out as number 4, the ID, and
    /// "" in the other text fields.
    /// </summary>
    public static UserAuthenticationProvider ToProto(AccountAuthProvider provider) =>
        new()
        {
            Provider = (AuthenticationProvider)provider.Provider,
            AuthenticationUserUid = provider.AuthenticationUserUid ?? "",
            FirstName = provider.FirstName ?? "",
            LastName = provider.LastName ?? "",
            Sex = (UserAuthenticationProvider.Types.Sex)provider.Sex,
            Country = provider.Country ?? "",
            Language = provider.Language ?? "",
            Email = provider.Email ?? "",
            Birthday = provider.Birthday ?? "",
            TokenForBusiness = provider.TokenForBusiness ?? "",
            Phone = provider.Phone ?? "",
            PhotoUrl = provider.PhotoUrl ?? "",
        };

    public static UserProperty ToProto(AccountUserProperty property)
    {
        var message = new UserProperty { Name = property.Name ?? "", Type = (UserPropertyType)property.Type };
        // Other kinds, such as null, match no case and leave the oneof unset. ToProperty reads
        // such a message as PropertyValue.Null(), so a null value survives a round trip.
        switch (property.Value.Type)
        {
            case Kind.NumberValue:
                message.IntValue = property.It<long>();
                break;
            case Kind.BoolValue:
                message.BoolValue = property.It<bool>();
                break;
            case Kind.StringValue:
                message.StringValue = property.It<string>();
                break;
        }

        return message;
    }

    public static IReadOnlyList<AccountUserProperty> ToProperties(IEnumerable<UserProperty> properties) =>
        [.. properties.Select(ToProperty)];

    private static AccountUserProperty ToProperty(UserProperty property) =>
        new(
            property.Name,
            (AccountUserPropertyType)property.Type,
            property.ValueCase switch
            {
                UserProperty.ValueOneofCase.StringValue => new(property.StringValue),
                UserProperty.ValueOneofCase.IntValue => new(property.IntValue),
                UserProperty.ValueOneofCase.BoolValue => new(property.BoolValue),
                _ => PropertyValue.Null(),
            }
        );
}
