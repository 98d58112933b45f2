using System.Runtime.CompilerServices;

namespace Lexora.Game.Tests.Save;

/// <summary>
/// Numbers that a test stores next to the player's save, under the name of the calling property. They are written
/// together with the game's changes of the same frame, so both are always consistent after a crash.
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
