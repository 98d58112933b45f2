namespace Lexora.Shop;

/// <summary>A time without advert breaks that thanks for every purchase, where the settings give one.</summary>
public static class PurchaseGracePeriodText
{
    /// <summary>Hours.</summary>
    private static int Duration =>
        ConfigController.Instance.GetConfig<AdsSettings>().IsAdBreakEnabled
        && AdGracePeriodManager.Instance is { IsEnabled: true, IsTurnOffOnPurchaseEnabled: true } thanks
            ? thanks.TurnOffOnPurchaseDurationHours
            : 0;

    /// <summary>Writes the hours into a text, or takes it away.</summary>
    public static void Show(SceneObject text, string key, bool isDue = true)
    {
        text.Active = isDue && Duration > 0;
        text.Get<Caption>()!.SetTextByKey(key, ("{X}", $"{Duration}"));
    }
}
