namespace Lexora.Shop;

/// <summary>
/// The text that tells players for how many hours a purchase turns off ad breaks. Hidden if the settings disable this.
/// </summary>
public static class PurchaseGracePeriodText
{
    private static int DurationHours =>
        ConfigController.Instance.GetConfig<AdsSettings>().IsAdBreakEnabled
        && AdGracePeriodManager.Instance is { IsEnabled: true, IsTurnOffOnPurchaseEnabled: true } gracePeriod
            ? gracePeriod.TurnOffOnPurchaseDurationHours
            : 0;

    /// <summary>
    /// Inserts the number of hours without ad breaks and shows the text. Hides it if purchases don't turn off ad
    /// breaks.
    /// </summary>
    public static void Show(SceneObject text, string key, bool isDue = true)
    {
        text.Active = isDue && DurationHours > 0;
        text.Get<Caption>()!.SetTextByKey(key, ("{X}", $"{DurationHours}"));
    }
}
