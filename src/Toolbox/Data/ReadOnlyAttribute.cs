namespace Vex.Core.Attributes;

/// <summary>Marks a field that tools display but don't allow to edit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class ReadOnlyAttribute : Attribute;
