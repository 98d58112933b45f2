using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;

namespace Lexora.Kit;

/// <summary>JSON serialization code for the records of this project, generated during the build.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(ArtPack.Manifest))]
[JsonSerializable(typeof(AudioConfigs))]
[JsonSerializable(typeof(ColorConfig))]
[JsonSerializable(typeof(ColorSystemReferencesConfig))]
internal sealed partial class KitRecords : JsonSerializerContext
{
    [ModuleInitializer]
    internal static void Join() => JsonRecord.Register(Default);
}
