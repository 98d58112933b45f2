namespace OrreryGames.PopUps;

/// <content>All popups of the game.</content>
public static partial class PopUpsManager
{
    public static IReadOnlyList<PopUpTemplate> CachedPopUpPrefabs { get; } =
    [
        new(typeof(LevelCompletePopup), PopUpType.LevelComplete, LevelCompletePopup.Build),
        new(typeof(TutorialCompletePopup), PopUpType.TutorialComplete, TutorialCompletePopup.Build),
        new(typeof(SettingsPopup), PopUpType.Settings, SettingsPopup.BuildSettings),
        new(typeof(SettingsPopup), PopUpType.Pause, SettingsPopup.BuildPause),
        new(typeof(LanguageSelectPopup), PopUpType.None, LanguageSelectPopup.Build),
        new(typeof(OutOfEnergyPopup), PopUpType.OutOfEnergy, OutOfEnergyPopup.Build),
        new(typeof(HintPurchasePopup), PopUpType.None, HintPurchasePopup.Build),
        new(typeof(ShopCoinPopup), PopUpType.None, ShopCoinPopup.Build),
        new(typeof(ShopPopup), PopUpType.None, ShopPopup.Build),
        new(typeof(NoAdsPopup), PopUpType.None, NoAdsPopup.Build),
        new(typeof(NoAdsOfferPopup), PopUpType.None, NoAdsOfferPopup.Build),
        new(typeof(PurchaseSheet), PopUpType.None, PurchaseSheet.Build),
        new(typeof(PurchaseSuccessPopup), PopUpType.PurchaseSuccess, PurchaseSuccessPopup.Build),
        new(typeof(PurchaseFailedPopup), PopUpType.PurchaseFail, PurchaseFailedPopup.Build),
        new(typeof(PurchaseDeferredPopup), PopUpType.None, PurchaseDeferredPopup.Build),
        new(typeof(HolidayOfferPurchaseSuccessPopup), PopUpType.HolidayOfferPurchaseSuccess, HolidayOfferPurchaseSuccessPopup.Build),
        new(typeof(HolidayOfferPurchaseFailPopup), PopUpType.HolidayOfferPurchaseFail, HolidayOfferPurchaseFailPopup.Build),
        new(typeof(GiftPopup), PopUpType.Gift, GiftPopup.Build),
        new(typeof(GiftPopup), PopUpType.TutorialGift, GiftPopup.Build),
        new(typeof(WelcomeBackPopUpView), PopUpType.WelcomeBack, WelcomeBackPopUpView.Build),
        new(typeof(ProgressBarGiftPopup), PopUpType.None, ProgressBarGiftPopup.Build),
        new(typeof(FTUEDailyGoalsPopup), PopUpType.None, FTUEDailyGoalsPopup.Build),
        new(typeof(DailyGoalsRewardWindow), PopUpType.None, DailyGoalsRewardWindow.Build),
        new(typeof(LoadingPopup), PopUpType.None, LoadingPopup.Build),
        new(typeof(NoConnectionPopup), PopUpType.None, NoConnectionPopup.Build),
        new(typeof(ErrorRestartPopup), PopUpType.None, ErrorRestartPopup.Build),
        new(typeof(WrongLevelPopup), PopUpType.WrongLevel, WrongLevelPopup.Build),
        new(typeof(AdBreakPopup), PopUpType.None, AdBreakPopup.Build),
        new(typeof(ConsentQuestion), PopUpType.None, ConsentQuestion.Build),
        new(typeof(DoNotSellPopup), PopUpType.DoNotSellAndroid, DoNotSellPopup.Build),
        new(typeof(RatingPopup), PopUpType.None, RatingPopup.Build),
        new(typeof(ReminderPopup), PopUpType.None, ReminderPopup.Build),
        new(typeof(UpdatePopUp), PopUpType.Update_Soft, UpdatePopUp.BuildSoft),
        new(typeof(UpdatePopUp), PopUpType.Update_Hard, UpdatePopUp.BuildHard),
        new(typeof(ColorLevelSplashPopup), PopUpType.None, ColorLevelSplashPopup.Build),
        new(typeof(FTUEColorLevelPopup), PopUpType.None, FTUEColorLevelPopup.Build),
        new(typeof(FTUEGluedTiles), PopUpType.None, FTUEGluedTiles.Build),
        new(typeof(FTUEScrewdriver), PopUpType.None, FTUEScrewdriver.Build),
    ];
}
