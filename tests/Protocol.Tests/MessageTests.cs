/*
 * Pins the binary form of the protocol messages and the number of generated gRPC services. The
 * first test walks a table that pairs each message with its expected bytes: it serializes the
 * message, compares the bytes, parses them and serializes the result again. The second test counts
 * service classes by reflection. Neither test needs a server or a channel.
 */
using System.Reflection;
using EmberwickGames.Protocol.AdService;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Skyloom.Protocol.Ad.Config.V1;
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;
using Skyloom.Protocol.Functional.ConfigStorage.V1;
using Skyloom.Protocol.Functional.Demo.V1;
using Skyloom.Protocol.Functional.Economy.V1;
using Skyloom.Protocol.Functional.InAppPurchase.V1;
using Skyloom.Protocol.Functional.Integration.V1;
using Skyloom.Protocol.Functional.Notification.V1;
using Skyloom.Protocol.Functional.StateStorage.V1;
using Skyloom.Protocol.Functional.System.V1;
using Skyloom.Protocol.Functional.Tournament.V1;
using Skyloom.Protocol.TallyBay.Capture.V1;
using Skyloom.Protocol.TallyBay.Persona.V1;
using Analytics = Skyloom.Protocol.TallyBay.Analytics.V1;
using Console = Skyloom.Protocol.Functional.Api.Console.V1;
using FeatureFlags = Skyloom.Protocol.Functional.FeatureFlag.V1;
using Flow = Skyloom.Protocol.TallyBay.Flow.V1;
using Personalization = Skyloom.Protocol.Functional.Personalization.V1;

namespace Lexora.Protocol.Tests;

public class MessageTests
{
    /// <summary>
    /// Each field starts with a tag, which is the field number times 8 plus the wire type. Numbers
    /// are split into groups of 7 bits, lowest first: A0 06 is 0x20 + 6 * 128 = 800, so field 100
    /// with wire type 0, and AC 02 is 0x2C + 2 * 128 = 300. Rows with false, 0, an empty text or an
    /// empty message show that a set field is written even at its default value, as in 08 00 or 5A
    /// 00. Repeated numbers are packed behind one length, as in 1A 02 05 0A.
    /// </summary>
    private static readonly (IMessage Message, string Bytes)[] SerializedMessages =
    [
        (
            new RestoreInquiry
            {
                InstallationUid = "i",
                UserUid = "u",
                SkipRestore = true,
            },
            "0A 01 69 12 01 75 A0 06 01"
        ),
        (new UserProperty { Name = "x", BoolValue = false }, "0A 01 78 B0 06 00"),
        (new UpdateMyUserRequest { RestorationImmunityEnabled = false }, "08 00"),
        (new AuthenticateRequest { IncludeFields = { new IncludeField() } }, "5A 00"),
        (new Includes { InAppPurchaseConfig = new() }, "3A 00"),
        (new Config { Key = "k", StructValue = new() }, "0A 01 6B AA 06 00"),
        (new Personalization.PersonalizedConfig { Key = "k", StringValue = "v" }, "0A 01 6B A2 06 01 76"),
        (
            new Personalization.SubmitMyPendingFeatureFlagVariationRequest
            {
                FeatureFlagName = "abc",
                BoolValue = false,
            },
            "0A 03 61 62 63 18 00"
        ),
        (new Personalization.FeatureFlagVariation { IsDefault = true, BoolValue = true }, "08 01 18 01"),
        (new FeatureFlags.FeatureFlagVariation { BoolValue = "true" }, "22 04 74 72 75 65"),
        (
            new State
            {
                Key = "k",
                AppVersion = "1",
                StateVersion = 7,
                StringValue = "x",
            },
            "0A 01 6B 12 01 31 18 07 A2 06 01 78"
        ),
        (new State { BulkVersion = 0 }, "30 00"),
        (new ListNotificationsRequest { Filter = new() { NotificationTypes = { "a" } } }, "0A 03 0A 01 61"),
        (
            new TrackEventRequest
            {
                AppsflyerId = "1",
                EventName = "e",
                SkyloomAppId = 1,
                SkyloomOrgId = 2,
            },
            "EA 01 01 31 FA 02 01 65 B8 03 01 C0 03 02"
        ),
        (new GetTimeResponse { Time = new() { Seconds = 1 } }, "0A 02 08 01"),
        (new PingResponse { Timestamp = new() }, "0A 00"),
        (new Bundle { CustomProperties = new() }, "1A 00"),
        (
            new ValidatePurchaseDummyRequest { Platform = ValidatePurchaseDummyRequest.Types.Platform.Unspecified },
            "10 00"
        ),
        (
            new ListValuePropositionsRequest
            {
                VariationName = "",
                InAppStorePlatform = InAppStorePlatform.GooglePlayStore,
            },
            "0A 00 10 02"
        ),
        (new EconomyItemMechanics { CustomMechanics = new() }, "A2 06 00"),
        (new UpdatedMechanicsState { CustomMechanics = new() }, "C2 06 00"),
        (new UserConfig { StringValue = "" }, "A2 06 00"),
        (new JoinTournamentRequest { TournamentKey = "abc", Level = 0 }, "12 03 61 62 63 28 00"),
        (new ClaimTournamentRewardResponse { Position = 1, Score = 300 }, "08 01 10 AC 02"),
        (new SystemProperties { DeviceHasBluetooth = false, AttributionMediaSource = "" }, "98 02 00 EA 02 00"),
        (
            new Flow.PropertyDefinition { ValueType = Flow.ValueType.Array, ValueTypeOf = Flow.ValueType.String },
            "30 06 38 03"
        ),
        (new Analytics.TrendResult { Series = { 1, 2, 3 }, SeriesCollapsed = 6 }, "0A 03 01 02 03 10 06"),
        (new Analytics.PropertyValue { Value = Value.ForNull() }, "0A 02 08 00"),
        (new GetPersonaSessionsRequest { SessionIds = { 1, 300 } }, "12 03 01 AC 02"),
        (new PropertyMeta { CreatedAt = new() }, "52 00"),
        (new FlexAlias { Aliases = { ["k"] = "v" } }, "32 06 0A 01 6B 12 01 76"),
        (new Console.GetTournamentRoomRequest { RoomUid = "r1", LeaderboardParticipantsSize = 0 }, "0A 02 72 31 10 00"),
        (
            new Console.CloneUserFilter
            {
                CategoriesToClone = { Console.ClonableCategory.Economy, Console.ClonableCategory.Personalization },
            },
            "0A 02 01 03"
        ),
        (new A { Ab = new() { Paths = { "ia", "ib", "ic" } } }, "12 0C 0A 02 69 61 0A 02 69 62 0A 02 69 63"),
        (new O { Oc = { 5, 10 } }, "1A 02 05 0A"),
    ];

    [Fact]
    public void Backend_messages_are_serialized_in_the_binary_format_of_the_platform()
    {
        // Assert.All checks the remaining rows after a failure and reports the failures together,
        // so one changed message does not hide another.
        Assert.All(SerializedMessages, row =>
        {
            var bytes = row.Message.ToByteArray();
            // BitConverter returns upper-case pairs joined by hyphens, so the table has to use
            // upper-case digits and single spaces. A mismatch means that a field number, type or
            // presence rule has changed, which breaks the exchange with a peer that still uses the
            // old format.
            Assert.Equal(row.Bytes, BitConverter.ToString(bytes).Replace("-", " "));
            // The row knows its message only as IMessage, so the parser for the concrete type
            // comes from the descriptor.
            var read = row.Message.Descriptor.Parser.ParseFrom(bytes);
            Assert.Equal(row.Message, read);
            // Serializing again catches a field that was read with the right value but lost its
            // presence: a false that was set would be missing from the second output.
            Assert.Equal(bytes, read.ToByteArray());
        });
    }

    [Fact]
    public void Grpc_stubs_are_generated_for_every_service()
    {
        // The attribute sits on the server base class nested in each generated service class.
        // GetTypes also returns nested types, so each service is found once.
        var stubs = typeof(AuthV1Service)
            .Assembly.GetTypes()
            .Where(type => type.GetCustomAttribute<BindServiceMethodAttribute>() != null);
        // Adding a service to this assembly or removing one changes the count, and this number has
        // to follow.
        Assert.Equal(27, stubs.Count());
    }
}
