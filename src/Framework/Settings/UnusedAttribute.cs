namespace Lexora.Configs;

/// <summary>
/// Marks code that the game never uses: a setting or saved value that it never reads, an event that it never sends, a
/// method that it never calls, or an enum value that it never sets. It is kept because existing settings files, saves,
/// services or tools know it. A test fails if the attribute is missing or out of date.
/// </summary>
/// <param name="reason">Why the code isn't used, if other unused code depends on the same reason.</param>
[AttributeUsage(
    AttributeTargets.Field
        | AttributeTargets.Class
        | AttributeTargets.Struct
        | AttributeTargets.Method
        | AttributeTargets.Property
        | AttributeTargets.Event
        | AttributeTargets.Constructor
)]
public sealed class UnusedAttribute(string reason = "") : Attribute
{
    public string Reason => reason;
}
