/*
 * Checks how ConfigController passes remote variants to the settings records, and how it finds
 * credentials. Offer provides a variant for GameplaySettings alone, starts a round and runs the
 * game, so that the record can take its turn before the test looks at it.
 */
namespace Lexora.Game.Tests.Config;

public sealed class RemoteSettingsTests : StageTest
{
    private static ConfigController Controller => ConfigController.Instance;

    [Fact]
    public void Each_version_of_a_remote_record_is_applied_once_to_the_record_that_readers_hold()
    {
        var settings = Controller.GetConfig<GameplaySettings>();
        settings._IsRemote = true;
        var changes = 0;
        settings.OnChanged += _ => changes++;

        Offer(5, """{ "coinEconomy": 9, "unknown": 1 }""");
        Assert.Equal((9, 5L, 1), (settings.CoinEconomyUnlockLevel, settings.LastUpdateTime, changes));
        // A changed value shows whether version 5 is applied a second time. An empty text for
        // version 6 changes neither the value nor the stored version.
        settings.coinEconomy = 4;
        Offer(5, """{ "coinEconomy": 9 }""");
        Offer(6, "");
        Assert.Equal((4, 5L, 1), (settings.CoinEconomyUnlockLevel, settings.LastUpdateTime, changes));

        // Broken JSON still counts as version 7, but values stay and OnChanged isn't raised.
        Offer(7, "{ broken");
        Assert.Equal((4, 7L, 1), (settings.CoinEconomyUnlockLevel, settings.LastUpdateTime, changes));
        Assert.StartsWith("[GameplaySettings] ApplyJson failed: = GameplaySettings : ", Assert.Single(TakeErrors()));

        // A record that isn't marked as remote ignores even a newer version.
        settings._IsRemote = false;
        Offer(8, """{ "coinEconomy": 9 }""");
        Assert.Equal(4, settings.CoinEconomyUnlockLevel);
    }

    [Fact]
    public void Records_take_their_turn_one_a_frame()
    {
        var turns = 0;
        var done = false;
        Controller.OnRemoteConfigApplied += _ => turns++;

        Controller.OnRemoteChanged(() => done = true);
        // The first record is handled within the call itself, and the callback waits for the last
        // one.
        Assert.Equal(1, turns);
        Run();
        Assert.Equal((2, false), (turns, done));
        Run(1);
        Assert.Equal((Controller.GetAllConfigs().Count, true), (turns, done));
    }

    [Fact]
    public void Credentials_are_found_by_their_id()
    {
        Assert.Equal("stand-in", Controller.GetCredentialsConfig<CredentialsConfigs>()?.Skyloom.ApiKey);
        Assert.Null(Controller.GetCredentialsConfig<GameplaySettings>());
    }

    private void Offer(long version, string text)
    {
        Controller.RemoteVariants = id => id == "GameplaySettings" ? new BatchFileEntity { v = version, variantContent = text } : null;
        Controller.OnRemoteChanged(null);
        Run(1);
    }
}
