using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;

namespace Lexora.Kit;

/// <summary>The records of the look, for which the build makes the code.</summary>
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
