namespace Lexora.Configs;

/// <summary>On a saved field that the settings fill, as with the ids of gifts or "no limit": whatever it holds, some game can have written it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SkipValidationAttribute : Attribute;
