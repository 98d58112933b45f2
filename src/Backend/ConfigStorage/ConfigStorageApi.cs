/*
 * Fetches the active configuration for a key and converts the platform's reply to a domain record.
 * GetActiveConfig turns away a null or blank key before any request is made. Otherwise Request
 * sends the message, and ToActiveConfig maps a successful reply. Failures are reported as an
 * ApiError in the outcome.
 */
using Skyloom.Joybay.ConfigStorage;
using Skyloom.Protocol.Functional.ConfigStorage.V1;

namespace Skyloom.Joybay
{
    /// <summary>Configurations that the platform stores by name.</summary>
    public interface IConfigStorageApi
    {
        Task<Outcome<ActiveConfig, ApiError>> GetActiveConfig(string key);
    }
}

namespace Skyloom.Joybay.ConfigStorage
{
    /// <summary>The active version of a configuration: a string, a struct or null.</summary>
    public readonly record struct ActiveConfig(string Key, long Version, PropertyValue Value)
    {
        public override string ToString() => $"ActiveConfig({Key}, v{Version}, {Value})";
    }

    public sealed class ConfigStorageApi(PlatformObject configStorage) : PlatformUnit(configStorage), IConfigStorageApi
    {
        public async Task<Outcome<ActiveConfig, ApiError>> GetActiveConfig(string key) =>
            string.IsNullOrWhiteSpace(key)
                ? await RejectInvalidInput<ActiveConfig, ApiError>(ApiError.From)
                : await Request(
                    PlatformMethods.GetActiveConfig,
                    [new GetActiveConfigRequest { Key = key }],
                    reply => ToActiveConfig(reply.Config),
                    ApiError.From
                );

        /// <summary>
        /// Key and version come from the reply, not from the caller's argument. A reply with
        /// neither a string nor a struct yields a null PropertyValue, so callers must handle three
        /// kinds of value.
        /// </summary>
        private static ActiveConfig ToActiveConfig(Config config) =>
            new(
                config.Key,
                config.Version,
                config.ValueCase switch
                {
                    Config.ValueOneofCase.StringValue => new(config.StringValue),
                    Config.ValueOneofCase.StructValue => new(config.StructValue),
                    _ => PropertyValue.Null(),
                }
            );
    }
}
