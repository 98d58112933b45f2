namespace Lexora.Configs;

/// <summary>Marks a saved text that holds a date. <see cref="SaveSanitizer"/> resets it if it doesn't.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DateTextAttribute : Attribute;
