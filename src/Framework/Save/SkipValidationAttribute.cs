namespace Lexora.Configs;

/// <summary>
/// Marks a saved field for which any value is valid, because remote settings decide about it: for example a milestone's
/// ID, or an "unlimited" amount of 2,147,483,647.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SkipValidationAttribute : Attribute;
