namespace Vex.Save;

/// <summary>
/// Obfuscates saves, so that players aren't tempted to edit them. This isn't real encryption, because there is no key.
/// </summary>
public static class StringEncrypt
{
    public const string VERSION_CODE = "2.0";

    // Changing the following constants would make the saves of all players unreadable.
    private const int CycleLength = 64;
    private const int BaseOffset = 17;
    private const int LegacyModulus = 255;

    public enum OffsetMode
    {
        Encrypt,
        Decrypt,
    }

    public static string Encrypt(string data) => Crypt(data, OffsetMode.Encrypt);

    public static string Decrypt(string data) => Crypt(data, OffsetMode.Decrypt);

    public static string Crypt(string data, OffsetMode mode) =>
        mode switch
        {
            OffsetMode.Encrypt => VERSION_CODE + ShiftCharacters(data, mode, index => index % CycleLength + BaseOffset),
            OffsetMode.Decrypt when data[..VERSION_CODE.Length] != VERSION_CODE => CryptLegacy(data, mode),
            OffsetMode.Decrypt => ShiftCharacters(data[VERSION_CODE.Length..], mode, index =>
                index % CycleLength + BaseOffset
            ),
            _ => "",
        };

    /// <summary>Converts a text in the old format, which doesn't start with a version.</summary>
    public static string CryptLegacy(string data, OffsetMode mode) =>
        ShiftCharacters(data, mode, index => index % LegacyModulus);

    public static char CharOffset(char c, int offset, OffsetMode mode) =>
        mode switch
        {
            OffsetMode.Encrypt => (char)(c + offset),
            OffsetMode.Decrypt => (char)(c - offset),
            _ => c,
        };

    private static string ShiftCharacters(string data, OffsetMode mode, Func<int, int> getOffset) =>
        string.Concat(data.Select((c, index) => CharOffset(c, getOffset(index), mode)));
}
