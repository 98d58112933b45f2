using Buf.Validate;

namespace Lexora.LocalBackend;

/// <summary>Checks requests against the text lengths that the backend's schema allows.</summary>
internal static class TextLengths
{
    /// <summary>
    /// Whether requests are checked. Only tests enable this, because the first check takes too long for the game's
    /// startup.
    /// </summary>
    public static bool AreChecked { get; } =
        AppContext.TryGetSwitch("Lexora.LocalBackend.ChecksTextLengths", out var isEnabled) && isEnabled;

    /// <summary>Returns the name of the first field whose text is too long or too short, or null.</summary>
    public static string? FindInvalidField(IMessage message) =>
        message
            .Descriptor.Fields.InDeclarationOrder()
            .Where(field => !field.IsRepeated && (!field.HasPresence || field.Accessor.HasValue(message)))
            .Select(field =>
                field.Accessor.GetValue(message) switch
                {
                    string text => IsAllowed(text, field.GetOptions()?.GetExtension(ValidateExtensions.Field)?.String)
                        ? null
                        : field.FullName,
                    IMessage inner => FindInvalidField(inner),
                    _ => null,
                }
            )
            .FirstOrDefault(static invalid => invalid != null);

    private static bool IsAllowed(string text, StringRules? rules)
    {
        var length = (ulong)text.EnumerateRunes().Count();
        return rules == null
            || ((!rules.HasMinLen || length >= rules.MinLen) && (!rules.HasMaxLen || length <= rules.MaxLen));
    }
}
