namespace Vex.Core.Attributes;

/// <summary>Marks a field that tools display as read-only.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class ReadOnlyAttribute : Attribute;
