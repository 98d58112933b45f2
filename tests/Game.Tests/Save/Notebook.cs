using System.Runtime.CompilerServices;

namespace Lexora.Game.Tests.Save;

/// <summary>
/// Numbers that a test keeps beside the player's saves. They reach the disk in the same write as what the game has changed in that frame,
/// and the game knows nothing of them.
/// </summary>
internal static class Notebook
{
    public static int Read([CallerMemberName] string name = "") => KeyValueStore.Current.GetInt($"test.{name}");

    public static void Write(int value, [CallerMemberName] string name = "")
    {
        KeyValueStore.Current.Set($"test.{name}", value);
        PlayerSave.Instance.SaveToLocal();
    }
}
