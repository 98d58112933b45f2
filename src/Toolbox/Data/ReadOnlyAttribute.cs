namespace Vex.Core.Attributes;

/// <summary>Marks a field that tools show and don't let anybody edit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class ReadOnlyAttribute : Attribute;
