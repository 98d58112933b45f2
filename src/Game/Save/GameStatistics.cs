namespace Lexora.Configs;

/// <summary>When the game was installed and played, and until when it is free of adverts.</summary>
public sealed class GameStatistics
{
    public string installTime = "";
    public string lastPlayedDate = "";
    public string noAdsPurchasedTime = "";
    public string noAdsEndTime = "";
    public NoAdsType lastNoAdsType;
    public int gameDays;
    public long playtime;

    public DateTime InstallTime
    {
        get => SavedDate.Read(installTime);
        set => installTime = SavedDate.Write(value);
    }

    public DateTime LastPlayedDate
    {
        get => SavedDate.Read(lastPlayedDate);
        set => lastPlayedDate = SavedDate.Write(value);
    }

    public DateTime NoAdsPurchasedTime
    {
        get => SavedDate.Read(noAdsPurchasedTime);
        set => noAdsPurchasedTime = SavedDate.Write(value);
    }

    public DateTime NoAdsEndTime
    {
        get => SavedDate.Read(noAdsEndTime);
        set => noAdsEndTime = SavedDate.Write(value);
    }

    public GameStatistics Merge(GameStatistics? other)
    {
        if (other?.NoAdsEndTime > NoAdsEndTime)
        {
            (noAdsPurchasedTime, noAdsEndTime, lastNoAdsType) = (other.noAdsPurchasedTime, other.noAdsEndTime, other.lastNoAdsType);
        }

        return FieldMerge.Into(this, other, nameof(noAdsPurchasedTime), nameof(noAdsEndTime), nameof(lastNoAdsType));
    }
}
