/*
 * Checks how service calls translate between client types and protobuf messages in both
 * directions. For outgoing data a test calls the Sdk and compares the message that Platform.Sent
 * returns; for incoming data it first sets a response or calls an observer and then compares the
 * converted result, often by its full ToString text. Those texts cover many fields at once, so a
 * changed format or default value fails here too. Input and conversion errors are expected as a
 * status or a log line, not as exceptions from the service call.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom;
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Economy;
using Skyloom.Joybay.Integrations;
using Skyloom.Joybay.Notification;
using Skyloom.Joybay.System;
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.ConfigStorage.V1;
using Skyloom.Protocol.Functional.Integration.V1;
using Skyloom.Protocol.Functional.Notification.V1;
using Economy = Skyloom.Protocol.Functional.Economy.V1;

namespace Lexora.Backend.Tests;

/// <summary>Tests platform services that need only one or two tests each.</summary>
public sealed class ServiceTests : BackendTest
{
    [Fact]
    public async Task Platform_time_is_precise_to_100_nanoseconds()
    {
        // 86400 seconds are exactly one day after the epoch. A .NET tick is 100 ns, so 999,999,999
        // ns must be cut to .9999999; rounding up would move the time to the next second.
        Platform.SetResponse("requestTimeAsync", new Timestamp { Seconds = 86400, Nanos = 999_999_999 });
        var time = (await Sdk.Joybay.System.RequestTime()).Value;
        Assert.Equal("Seconds: 86400, Nanoseconds: 999999999", time.ToString());
        Assert.Equal("1970-01-02T00:00:00.9999999Z", time.UtcNow.ToString("o"));
        // Now is the same instant as UtcNow in local time, so the comparison holds in whatever
        // time zone the test runs.
        Assert.Equal(time.UtcNow, time.Now.ToUniversalTime());

        // So many seconds lie far beyond the range of .NET dates. The request reports this as an
        // Internal status, and the two requests leave two log lines in total.
        Platform.SetResponse("requestTimeAsync", new Timestamp { Seconds = long.MaxValue });
        Assert.Equal(SdkErrorKind.Internal, (await Sdk.Joybay.System.RequestTime()).Status.Kind);
        Assert.Equal(2, Lines.Count);

        // The remainder keeps the sign of the input: -1 becomes 0 seconds and -1 nanoseconds, not
        // -1 second and 999,999,999 nanoseconds. In the other direction, a value too large for a
        // long throws instead of wrapping around.
        Assert.Equal(new TimestampFfiDto(0, -1), (-1L).AsTimestampFfiDto());
        Assert.Throws<OverflowException>(() => new TimestampFfiDto(long.MaxValue, 0).AsLong());
    }

    [Fact]
    public async Task Backend_requests_about_the_player_account_contain_all_given_fields()
    {
        var account = Sdk.Joybay.Account;

        // The client enum and the protocol enum are separate types, so comparing the whole message
        // also checks the mapping of Custom.
        await account.Link(new(AuthProvider.Custom, "me"));
        Assert.Equal(
            new()
            {
                UserAuthenticationProvider = new()
                {
                    Provider = AuthenticationProvider.Custom,
                    AuthenticationUserUid = "me",
                },
            },
            Platform.Sent<LinkRequest>()
        );

        await account.UpdateInstallationAttribution(new(Campaign: "spring", Partner: ""));
        Assert.Equal(
            new()
            {
                AttributionInfo = new() { Campaign = "spring", Partner = "" },
            },
            Platform.Sent<UpdateInstallationAttributionRequest>()
        );

        // Numbers are sent as integers, so 12.5 becomes 12. A list has no matching field in the
        // message, so that property is sent with its name and type but without a value.
        await account.UpdateMyCustomUserProperties([
            new("age", AccountUserPropertyType.Custom, new(12.5)),
            new("list", AccountUserPropertyType.Custom, new([new(1)])),
        ]);
        Assert.Equal(
            [
                new UserProperty
                {
                    Name = "age",
                    Type = UserPropertyType.Custom,
                    IntValue = 12,
                },
                new UserProperty { Name = "list", Type = UserPropertyType.Custom },
            ],
            Platform.Sent<UpdateMyCustomUserPropertiesRequest>().Properties
        );

        Assert.False(
            (await Sdk.InternalDevTools.Account.UpdateMyUser(restorationImmunityEnabled: false))
                .Value
                .RestorationImmunityEnabled
        );
        // False is also the default of the field, so only the presence flag shows that the given
        // false was really sent and not left out.
        Assert.True(Platform.Sent<UpdateMyUserRequest>().HasRestorationImmunityEnabled);
    }

    [Fact]
    public async Task Custom_user_properties_from_the_backend_are_converted_to_typed_values()
    {
        // The three properties carry less and less: a complete one, one without a type, and an
        // empty one. They show what the conversion puts in place of missing parts.
        Platform.SetResponse(
            "listMyCustomUserPropertiesAsync",
            new ListMyCustomUserPropertiesResponse
            {
                Properties =
                {
                    new UserProperty
                    {
                        Name = "age",
                        Type = UserPropertyType.Custom,
                        IntValue = 5,
                    },
                    new UserProperty { Name = "tester", BoolValue = true },
                    new UserProperty(),
                },
            }
        );

        var properties = (await Sdk.Joybay.Account.ListMyCustomUserProperties()).Value!;

        // A missing type becomes Unspecified, a missing value prints as nullvalue and a missing
        // name as empty text. The incomplete entries stay in the list in their original places.
        Assert.Equal(
            [
                "AccountUserProperty(age, Custom, 5)",
                "AccountUserProperty(tester, Unspecified, true)",
                "AccountUserProperty(, Unspecified, nullvalue)",
            ],
            properties.Select(property => property.ToString())
        );
    }

    [Fact]
    public async Task Configuration_from_the_backend_is_returned_with_its_version()
    {
        Platform.SetResponse(
            "getActiveConfigAsync",
            new GetActiveConfigResponse
            {
                Config = new()
                {
                    Key = "shop",
                    Version = 3,
                    StringValue = "text",
                },
            }
        );

        // The string value is printed in quotes, which tells it apart from a number or a flag in
        // the same text.
        Assert.Equal(
            "Success(ActiveConfig(shop, v3, \"text\"))",
            (await Sdk.Joybay.ConfigStorage.GetActiveConfig("shop")).ToString()
        );
        // A blank key is refused with an Input status before the platform is reached, so the call
        // count below stays at the one from the first request.
        Assert.Equal(SdkErrorKind.Input, (await Sdk.Joybay.ConfigStorage.GetActiveConfig(" ")).Status.Kind);
        Assert.Single(Platform.Calls);
    }

    [Fact]
    public async Task Event_is_raised_when_notifications_arrive_from_the_backend()
    {
        var received = new List<SkyloomNotification>();
        // CreatedAt and the persisted flag are left out on purpose of the message here, and the
        // expected text shows them as zero time and False.
        var message = new ListNotificationsResponse
        {
            Notifications =
            {
                new Notification
                {
                    Id = "1",
                    NotificationType = "gift",
                    Content = new()
                    {
                        Fields =
                        {
                            ["items"] = Value.ForList(Value.ForNumber(1), Value.ForString("coin")),
                            ["none"] = Value.ForNull(),
                        },
                    },
                },
            },
        };
        Sdk.Joybay.Notification.NotificationsReceived += received.AddRange;

        // The observer takes encoded bytes, so this path includes the parsing of the message.
        Platform.Observers["NotificationsReceivedObserver"].Call("received", message.ToByteArray());
        // This single byte is not a complete message. Decoding fails inside the observer, which
        // writes an Error line and neither throws to its caller nor raises the event.
        Platform.Observers["NotificationsReceivedObserver"].Call("received", new byte[] { 10 });

        // Single also proves that the broken message added no notification to the list.
        Assert.Equal(
            "SkyloomNotification { Id = \"1\", CreatedAt = Seconds: 0, Nanoseconds: 0, Persisted = False, "
                + "NotificationType = \"gift\", Content = { items: [ 1, \"coin\" ], none: null } }",
            Assert.Single(received).ToString()
        );
        Assert.StartsWith("Error Failed to decode notification bytes: ", Lines[^1], StringComparison.Ordinal);

        // An empty list of types means no filter, so the Filter message is left out altogether;
        // one type is enough to create it.
        await Sdk.Joybay.Notification.ListNotifications([]);
        Assert.Null(Platform.Sent<ListNotificationsRequest>().Filter);
        await Sdk.Joybay.Notification.ListNotifications(["gift"]);
        Assert.Equal(["gift"], Platform.Sent<ListNotificationsRequest>().Filter.NotificationTypes);
    }

    [Fact]
    public async Task Attribution_event_contains_only_the_given_fields()
    {
        await Sdk.Joybay.Integrations.AppsFlyerTrackEvent(
            new()
            {
                AppsflyerId = "id",
                City = "",
                IsLat = false,
                SkyloomAppId = 4,
            }
        );

        // The whole message is compared, so a value that turns up in a field not given above makes
        // the test fail.
        Assert.Equal(
            new()
            {
                AppsflyerId = "id",
                City = "",
                IsLat = false,
                SkyloomAppId = 4,
            },
            Platform.Sent<TrackEventRequest>()
        );
        // Compares the property names of the client type with the fields of the protobuf message,
        // sorted because the two may declare them in different orders. A field added to only one
        // side fails here, even if no test sets it.
        Assert.Equal(
            TrackEventRequest.Descriptor.Fields.InDeclarationOrder().Select(field => field.PropertyName).Order(),
            typeof(AppsFlyerTrackEvent).GetProperties().Select(property => property.Name).Order()
        );
    }

    [Fact]
    public async Task Balance_from_the_backend_includes_the_refill_and_upgrade_rules_of_each_item()
    {
        // The item carries three mechanics, one with a refill, one with an upgrade and one with
        // neither, to cover each kind in the expected text.
        Platform.SetResponse(
            "myFullBalance",
            new Economy.GetUserBalanceResponse
            {
                Balance = new()
                {
                    Version = 2,
                    Items =
                    {
                        new Economy.UserBalanceItem
                        {
                            // The type is cast from the number 7, and the converted item reports
                            // it as Kind=Unspecified instead of failing.
                            Item = new()
                            {
                                Name = "coin",
                                Type = (Economy.EconomyItemType)7,
                                Tags = { "a", "b" },
                            },
                            Amount = 5,
                            Mechanics =
                            {
                                new Economy.EconomyItemMechanics
                                {
                                    Refill = new()
                                    {
                                        Name = "hourly",
                                        State = new()
                                        {
                                            RefilledAt = new() { Seconds = 1, Nanos = 999 },
                                        },
                                    },
                                },
                                new Economy.EconomyItemMechanics
                                {
                                    Upgrade = new() { Config = new() { MaxLevel = 9 } },
                                },
                                new Economy.EconomyItemMechanics(),
                            },
                        },
                    },
                },
            }
        );

        var balance = (await Sdk.Joybay.Economy.MyFullBalance()).Value;

        // 999 ns are cut to 9 ticks of 100 ns, hence .0000009 after the first second. The upgrade
        // has a configuration but no state, so its level reads 0/9, and the mechanic with neither
        // rule is kept as None.
        Assert.Equal(
            "UserBalance(Version=2, Items=[BalanceItem(Item=EconomyItem(Name=coin, Category=, Kind=Unspecified, IsConsumable=False, "
                + "Implicit=False, Tags=[a,b], CustomPropertiesJson=), Amount=5, Mechanics=["
                + "ItemMechanic(Name=hourly, ExternalProcessing=False, ProcessingOrder=0, Kind=Refill, "
                + "Refill(Amount=0, IntervalSeconds=0, RefilledAt=1970-01-01T00:00:01.0000009+00:00)), "
                + "ItemMechanic(Name=, ExternalProcessing=False, ProcessingOrder=0, Kind=Upgrade, Upgrade(Level=0/9)), "
                + "ItemMechanic(Name=, ExternalProcessing=False, ProcessingOrder=0, Kind=None, None)])])",
            balance.ToString()
        );
        // The response above was set for myFullBalance only. MyBalance does not receive it and
        // returns a successful, empty balance with version 0.
        Assert.Equal("Success(UserBalance(Version=0, Items=[]))", (await Sdk.Joybay.Economy.MyBalance()).ToString());
    }

    [Fact]
    public async Task Spending_a_currency_sends_a_negative_amount_to_the_platform()
    {
        // The failure is set before the call, yet the request is still recorded, so both the
        // status and the sent operation can be checked.
        Platform.Fail("trackAsync", 2, 4, 2, 1);

        var outcome = await Sdk.Joybay.Economy.Track(new BalanceChange("coin", -5, ""));

        Assert.Equal(TrackExecution.SourceVersionMismatch, outcome.Status.Execution);
        Assert.Equal(
            new Economy.UserBalanceChangeOperation { ItemName = "coin", DeltaAmount = -5 },
            Assert.Single(Platform.Sent<Economy.UpdateUserBalanceRequest>().Operations)
        );
        Assert.Equal(
            "BalanceChange(ItemName=coin, DeltaAmount=+5, Reason=<none>)",
            new BalanceChange("coin", 5).ToString()
        );
    }
}
