namespace EmberwickGames.Consent;

/// <summary>Stored do-not-sell choices.</summary>
public sealed class UserDoNotSellPersistentDataPrefs
{
    private const string KeyUserDns = "emberwick_games_uc_user_dns";
    private const string KeyLastDns = "emberwick_games_uc_last_dns";
    private const string KeyFirstDnsUpdate = "emberwick_games_uc_first_dns_update";

    /// <summary>The player's own do-not-sell choice.</summary>
    public bool UserDoNotSellFlag
    {
        get => KeyValueStore.Current.GetBool(KeyUserDns);
        set => Save(KeyUserDns, value);
    }

    /// <summary>The do-not-sell value that was last sent to analytics.</summary>
    public bool LastDoNotSellFlag
    {
        get => KeyValueStore.Current.GetBool(KeyLastDns);
        set
        {
            KeyValueStore.Current.Set(KeyFirstDnsUpdate, true);
            Save(KeyLastDns, value);
        }
    }

    /// <summary>True until a do-not-sell value was sent to analytics for the first time.</summary>
    public bool IsFirstDoNotSellFlagUpdate => !KeyValueStore.Current.GetBool(KeyFirstDnsUpdate);

    private static void Save(string key, bool value)
    {
        KeyValueStore.Current.Set(key, value);
        KeyValueStore.Current.Flush();
    }
}
