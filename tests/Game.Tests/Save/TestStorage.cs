using System.Runtime.CompilerServices;

namespace Lexora.Game.Tests.Save;

/// <summary>
/// Numbers that a test saves together with the player's progress. Both are written at the same time, so they match even
/// after a crash. The name of the calling property is the key.
/// </summary>
internal static class TestStorage
{
    public static int Read([CallerMemberName] string name = "") => KeyValueStore.Current.GetInt($"test.{name}");

    public static void Write(int value, [CallerMemberName] string name = "")
    {
        KeyValueStore.Current.Set($"test.{name}", value);
        PlayerSave.Instance.SaveToLocal();
    }
}
