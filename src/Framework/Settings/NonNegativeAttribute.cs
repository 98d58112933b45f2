namespace Vex.RemoteConfigs;

/// <summary>A price, or an amount that the player gets: it is never below zero.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NonNegativeAttribute : Attribute;
