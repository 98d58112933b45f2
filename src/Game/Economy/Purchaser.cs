namespace Vex.Purchaser;

/// <summary>The game's way to the store.</summary>
public static class Purchaser
{
    /// <summary>Asks the store for its products and their prices.</summary>
    public static void FetchProducts() => Log.Info("[IAP] Not connected to store. FetchProducts() skipped.");
}
