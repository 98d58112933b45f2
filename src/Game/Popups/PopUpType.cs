namespace OrreryGames.PopUps;

/// <summary>Popups that can be opened by type.</summary>
public enum PopUpType
{
    None = -1,
    LevelComplete = 1,
    Settings,
    Pause,
    TutorialComplete,
    DoNotSellAndroid,
    DoNotSelliOS,
    OutOfEnergy,
    FTUE_EnergySystem,
    Update_Soft,
    Update_Hard,
    WrongLevel,
    HolidayOfferPopup,
    PurchaseSuccess,
    HolidayOfferPurchaseSuccess,
    PurchaseFail,
    HolidayOfferPurchaseFail,
    WelcomeBack,
    ProgressBarGift,
    TutorialGift,
    Gift,
    SeasonEvent,
}
