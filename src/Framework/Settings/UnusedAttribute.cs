namespace Lexora.Configs;

/// <summary>
/// Marks a setting or saved value that the game never reads, or an event that it never sends. It is kept because
/// existing settings files, saves or services know it. A test fails if the attribute is missing or out of date.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class UnusedAttribute : Attribute;
