using System.Text.Json.Serialization;

namespace Lexora.Gameplay.Models;

/// <summary>Source-generated JSON serialization of level files.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(LevelsRoot))]
[JsonSerializable(typeof(IEnumerable<Level>))]
[JsonSerializable(typeof(List<LevelCell>))]
[JsonSerializable(typeof(List<LevelSequence>))]
[JsonSerializable(typeof(IEnumerable<LevelSequence>))]
[JsonSerializable(typeof(List<GluedLayout>))]
[JsonSerializable(typeof(List<ScrewDriverLayout>))]
internal sealed partial class LevelJsonContext : JsonSerializerContext;
