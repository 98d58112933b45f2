namespace Lexora.Shop;

/// <summary>Tells players for how many hours any purchase turns off ad breaks, if the settings enable this.</summary>
public static class PurchaseGracePeriodText
{
    private static int DurationHours =>
        ConfigController.Instance.GetConfig<AdsSettings>().IsAdBreakEnabled
        && AdGracePeriodManager.Instance is { IsEnabled: true, IsTurnOffOnPurchaseEnabled: true } gracePeriod
            ? gracePeriod.TurnOffOnPurchaseDurationHours
            : 0;

    /// <summary>Shows the text with the number of hours. Hides it if there is no grace period.</summary>
    public static void Show(SceneObject text, string key, bool isDue = true)
    {
        text.Active = isDue && DurationHours > 0;
        text.Get<Caption>()!.SetTextByKey(key, ("{X}", $"{DurationHours}"));
    }
}
