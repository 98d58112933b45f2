namespace Vex.Save;

/// <summary>Scrambles saved texts, so that they don't tempt anybody to edit them. It is no protection and has no key.</summary>
public static class StringEncrypt
{
    public const string VERSION_CODE = "2.0";

    // Saves on players' machines were written with these; another value can't read them.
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
            OffsetMode.Encrypt => VERSION_CODE + Shifted(data, mode, place => place % CycleLength + BaseOffset),
            OffsetMode.Decrypt when data[..VERSION_CODE.Length] != VERSION_CODE => CryptLegacy(data, mode),
            OffsetMode.Decrypt => Shifted(data[VERSION_CODE.Length..], mode, place => place % CycleLength + BaseOffset),
            _ => "",
        };

    /// <summary>The older way, without a version at the head.</summary>
    public static string CryptLegacy(string data, OffsetMode mode) =>
        Shifted(data, mode, place => place % LegacyModulus);

    public static char CharOffset(char c, int offset, OffsetMode mode) =>
        mode switch
        {
            OffsetMode.Encrypt => (char)(c + offset),
            OffsetMode.Decrypt => (char)(c - offset),
            _ => c,
        };

    private static string Shifted(string data, OffsetMode mode, Func<int, int> offset) =>
        string.Concat(data.Select((c, place) => CharOffset(c, offset(place), mode)));
}
