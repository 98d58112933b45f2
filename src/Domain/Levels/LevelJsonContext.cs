using System.Text.Json.Serialization;

namespace Lexora.Gameplay.Models;

/// <summary>What level texts are made of, for which the build makes the code.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(LevelsRoot))]
[JsonSerializable(typeof(IEnumerable<Level>))]
[JsonSerializable(typeof(List<LevelCell>))]
[JsonSerializable(typeof(List<LevelSequence>))]
[JsonSerializable(typeof(IEnumerable<LevelSequence>))]
[JsonSerializable(typeof(List<GluedLayout>))]
[JsonSerializable(typeof(List<ScrewDriverLayout>))]
internal sealed partial class LevelJsonContext : JsonSerializerContext;
