/*
 * Holds the data of cross-promotion as plain objects without logic of their own. CrossPromoData
 * describes a promotion on offer, SelectedCrossPromoData pairs one with a GIF index and local
 * image paths, and CrossPromoResponse carries the player's reaction. CrossPromoUserData is the
 * part that remembers earlier promotions. Its last shown bundle ID and GIF index have the same
 * types as the values in a response.
 */
#pragma warning disable CS0649, IDE0044 // These records are filled from JSON.
namespace Vex.Core.Data;

/// <summary>Promotion of another game by the same developers.</summary>
[Serializable]
public class CrossPromoData
{
    /// <summary>
    /// The properties have no setters, so reading JSON has to fill these private fields themselves,
    /// and renaming one can break that. The initial values keep texts and the list from being null
    /// in a new object.
    /// </summary>
    private string bundleId = "";
    private string iosAppId = "";
    private int priority;
    private List<string> gifUrls = [];
    private string upperLeftElementURL = "";
    private string upperRightElementURL = "";
    private string downCenterElementURL = "";
    private string particleElementURL = "";
    private string glowElementURL = "";
    private bool upperLeftElementEnabled;
    private bool upperRightElementEnabled;
    private bool downCenterElementEnabled;
    private bool particleElementEnabled;
    private bool glowElementEnabled;

    public string BundleId => bundleId;
    public string IOSAppId => iosAppId;
    public int Priority => priority;
    public IReadOnlyList<string> GifUrls => gifUrls;
    public string UpperLeftElementURL => upperLeftElementURL;
    public string UpperRightElementURL => upperRightElementURL;
    public string DownCenterElementURL => downCenterElementURL;
    public string ParticleElementURL => particleElementURL;
    public string GlowElementURL => glowElementURL;
    public bool UpperLeftElementEnabled => upperLeftElementEnabled;
    public bool UpperRightElementEnabled => upperRightElementEnabled;
    public bool DownCenterElementEnabled => downCenterElementEnabled;
    public bool ParticleElementEnabled => particleElementEnabled;
    public bool GlowElementEnabled => glowElementEnabled;
}

/// <summary>The selected promotion and the paths of its downloaded images.</summary>
public class SelectedCrossPromoData(CrossPromoData crossPromoData, int gifIndex)
{
    public readonly CrossPromoData CrossPromoData = crossPromoData;
    public readonly int GifIndex = gifIndex;
    /// <summary>
    /// The paths start empty and can be assigned later, while the promotion and the index are fixed
    /// at construction.
    /// </summary>
    public string GifPath = "";
    public string UpperLeftElementPath = "";
    public string UpperRightElementPath = "";
    public string DownCenterElementPath = "";
    public string ParticleElementPath = "";
    public string GlowElementPath = "";
}

/// <summary>The player's response to a promotion.</summary>
public class CrossPromoResponse(string bundleId, int gifIndex, bool isClicked)
{
    /// <summary>
    /// Copies just the identifying values, so a response doesn't keep the whole promotion.
    /// </summary>
    public readonly string BundleId = bundleId;
    public readonly int GifIndex = gifIndex;
    public readonly bool IsClicked = isClicked;
}

/// <summary>The promotions that the player has seen.</summary>
[Serializable]
public class CrossPromoUserData
{
    public const string FolderName = "CrossPromo";
    public const string FileName = "CrossPromoUserData.json";

    /// <summary>
    /// In a new object the numbers are 0, the flag is false, and the text and the list are empty,
    /// which is the state before anything has been recorded.
    /// </summary>
    private int lastRequestLevel;
    private bool isLastRequestClicked;
    private string lastShownBundleId = "";
    private int lastShownGifIndex;
    private List<string> allGifsShownBundleId = [];

    public int LastRequestLevel
    {
        get => lastRequestLevel;
        set => lastRequestLevel = value;
    }
    public bool IsLastRequestClicked
    {
        get => isLastRequestClicked;
        set => isLastRequestClicked = value;
    }
    public string LastShownBundleId
    {
        get => lastShownBundleId;
        set => lastShownBundleId = value;
    }
    public int LastShownGifIndex
    {
        get => lastShownGifIndex;
        set => lastShownGifIndex = value;
    }
    /// <summary>
    /// Returns the stored list itself, so adding to it changes this object without using the
    /// setter. GifUrls, in contrast, offers callers a read-only interface.
    /// </summary>
    public List<string> AllGifsShownBundleId
    {
        get => allGifsShownBundleId;
        set => allGifsShownBundleId = value;
    }
}
