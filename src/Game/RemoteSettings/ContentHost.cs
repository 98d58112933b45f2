using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Answers for the content host on this machine, for as long as the game runs.</summary>
public sealed class ContentHost : Component
{
    private readonly Lazy<LocalContentHost> answers = new(static () =>
    {
        var settings = ConfigController.GetEditorConfig<ContentHostSettings>();
        return new(Path.Combine(Files.ContentFolder, "backend"))
        {
            IsReachable = () => !settings.isOff && NetworkManager.IsNetworkAvailable,
            Calendar = static () => Clock.UtcNow,
            Delay = TimeSpan.FromSeconds(settings.delay),
            IsSpoiled = settings.isSpoiled,
        };
    });

    private readonly KeyValuePair<string, Func<HttpMessageHandler>> place;

    public ContentHost() => place = new(ContentHostSettings.Here, () => Answers);

    public LocalContentHost Answers => answers.Value;

    /// <summary>Leaves it to another one that is there already.</summary>
    protected override void OnCreated()
    {
        Object.StaysAcrossScenes = true;
        Web.LocalHosts.TryAdd(place.Key, place.Value);
    }

    protected override void OnDestroyed() => Web.LocalHosts.TryRemove(place);
}
