namespace Lexora.Configs;

/// <summary>
/// Marks a saved field for which any value is valid, because remote settings determine it. Examples are the ID of a
/// milestone, and 2,147,483,647 as an "unlimited" amount.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SkipValidationAttribute : Attribute;
