/*
 * Exposes the debug methods of the welcome back manager as buttons, to simulate a long absence,
 * reset the saved data or unlock the next day. The manager is looked up on each click, and no
 * state is kept here.
 */
namespace Lexora.Services;

/// <summary>Debug options for the gifts for returning players.</summary>
public sealed class WelcomeBackDebugOptions : IDebugOptions
{
    private const string Gifts = "Welcome Back";

    public IEnumerable<DebugOption> Options =>
        [
            new DebugAction(Gifts, "Test Long Inactivity", 3, static () =>
                WelcomeBackManager.Instance.RunDebugTestLongInactivity()
            ),
            new DebugAction(Gifts, "Reset Save Data", 4, static () =>
                WelcomeBackManager.Instance.RunDebugResetSaveData()
            ),
            new DebugAction(Gifts, "Unlock Next Day", 5, static () =>
                WelcomeBackManager.Instance.RunDebugUnlockNextDay()
            ),
        ];
}
