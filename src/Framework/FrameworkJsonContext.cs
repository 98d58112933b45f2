/*
 * Gives System.Text.Json generated metadata for the listed types and hands it to JsonRecord when
 * the module loads; fields are included because types such as UserPropertyKeysHolder keep their
 * data in public fields, which the serializer skips by default.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Vex.Json;

/// <summary>Types of the framework that are serialized as JSON. The build generates the code.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(AnalyticsLine))]
[JsonSerializable(typeof(UserPropertyKeysHolder))]
[JsonSerializable(typeof(SheetValueWrapper))]
[JsonSerializable(typeof(SKColor))]
[JsonSerializable(typeof(bool))]
[JsonSerializable(typeof(int))]
[JsonSerializable(typeof(long))]
[JsonSerializable(typeof(float))]
[JsonSerializable(typeof(double))]
[JsonSerializable(typeof(decimal))]
[JsonSerializable(typeof(DateTime))]
[JsonSerializable(typeof(List<object>))]
[JsonSerializable(typeof(OrderedDictionary<string, object>))]
internal sealed partial class FrameworkJsonContext : JsonSerializerContext
{
    /// <summary>
    /// The runtime calls this before other code in this assembly runs, so nothing has to call it;
    /// it must stay static, parameterless and void.
    /// </summary>
    [ModuleInitializer]
    internal static void Join() => JsonRecord.Register(Default);
}
