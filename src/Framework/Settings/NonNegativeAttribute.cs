namespace Vex.RemoteConfigs;

/// <summary>Marks a price, or an amount that the player receives. Negative values are rejected as invalid.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NonNegativeAttribute : Attribute;
