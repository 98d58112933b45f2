/*
 * Answers a request for a settings record by looking up its key among the settings that
 * Personalization provides, and converts the variant's JSON into a protobuf Struct.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.ConfigStorage.V1;

namespace Lexora.LocalBackend;

/// <summary>Returns one settings record per request, in the variant that applies to the player's segment.</summary>
internal sealed class ConfigStorage : PlatformUnit
{
    public ConfigStorage(LocalPlatform platform, Personalization personalization)
        : base(platform, "joybay.ConfigStorage") => On<GetActiveConfigRequest>("getActiveConfigAsync", request =>
        {
            // The first record with this name wins. An unknown key is an error, not an empty
            // record, so callers can tell the two apart.
            var settings = personalization.Settings().FirstOrDefault(settings => settings.Config == request.Key)
                ?? throw PlatformFailure.Execution(UnitScope.ConfigStorage, ConfigStorageErrorReason.ValidationError);
            return new GetActiveConfigResponse
            {
                Config = new()
                {
                    Key = settings.Config,
                    Version = settings.Variant.V,
                    StructValue = Struct.Parser.ParseJson(settings.Variant.Text),
                },
            };
        });
}
