using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;

namespace EmberwickGames.Ads.Internal;

/// <summary>Source-generated JSON serialization of the module's records.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(AdModuleData))]
[JsonSerializable(typeof(AdModuleSetupSettings))]
[JsonSerializable(typeof(PackageInfo))]
[JsonSerializable(typeof(TelemetryBatch))]
internal sealed partial class AdModuleJsonContext : JsonSerializerContext
{
    [ModuleInitializer]
    internal static void Join() => JsonRecord.Register(Default);
}
