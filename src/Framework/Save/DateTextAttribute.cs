namespace Lexora.Configs;

/// <summary>
/// Marks a saved text that holds a date. <see cref="SaveSanitizer"/> resets the text if it isn't a valid date.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DateTextAttribute : Attribute;
