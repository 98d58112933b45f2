using Skyloom.Joybay.StateStorage;

namespace Lexora.LocalBackend.Tests;

public sealed class StateTests : LocalBackendTest
{
    [Fact]
    public async Task A_saved_text_is_there_at_the_next_start()
    {
        await SignIn();
        Assert.Empty((await Sdk.Joybay.StateStorage.ListMyStates()).Value!);

        var saved = await Sdk.Joybay.StateStorage.SaveMyState("Progress", "level 4");
        await Sdk.Joybay.StateStorage.SaveMyState("Progress", "level 5 🦊");
        Start();
        await SignIn();

        Assert.False(saved.Value.ShouldVerifyStateValidity);
        Assert.Equal([new StateEntry("Progress", "level 5 🦊", "1.2.3", 2, 0)], (await Sdk.Joybay.StateStorage.ListMyStates()).Value!);
    }
}
