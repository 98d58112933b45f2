using PlayableLevel.Pages;

namespace PlayableLevel.Feature.Services;

/// <summary>Makes views over the whole window, above everything that has a lower order.</summary>
public sealed class PlayableLevelWebViewFactory : IPlayableLevelWebViewFactory
{
    /// <summary>The view's order among the groups of the game.</summary>
    public int Order { get; init; } = 1;

    /// <summary>Makes what is seen while a page loads. It is handed what leaves the page.</summary>
    public Func<Action, SceneObject>? CreateLoadingScreen { get; init; }

    /// <summary>Whether no page ever ends its loading, so that this can be tried.</summary>
    public Func<bool> NeverLoads { get; init; } = static () => false;

    /// <summary>A page is wanted soon.</summary>
    public static void WarmUp() => PageProcess.Prepare();

    public IPlayableLevelWebView CreateFromStreamingAssets(
        string relativePath,
        PlayableLevelWebViewSettings? settings
    ) => Create(Path.Combine(Files.ContentFolder, relativePath), settings);

    public IPlayableLevelWebView CreateFromPersistentDataPath(string path, PlayableLevelWebViewSettings? settings) =>
        Create(Path.Combine(Files.DataFolder, path), settings);

    private PlayableLevelWebView Create(string path, PlayableLevelWebViewSettings? settings)
    {
        settings ??= PlayableLevelWebViewSettings.Default;
        var stage = Stage.Current!;
        PageView page = null!;
        page = new()
        {
            Background = (SkiaSharp.SKColor)settings.BackgroundColor,
            LoadingScreen = settings.ShowSpinnerWhileLoading
                ? CreateLoadingScreen?.Invoke(() => page.RequestClose())
                : null,
            NeverLoads = NeverLoads(),
        };
        var view = new SceneObject("PlayableLevelWebView")
        {
            new Group { Order = Order, IgnoresBlocker = true },
            page,
        };
        if (settings.Frame is { } frame)
        {
            var scale = stage.PixelScale;
            view.Add(Box.At(frame.Left / scale, frame.Top / scale, frame.Width / scale, frame.Height / scale));
        }

        stage.Root.Add(view);
        var level = new PlayableLevelWebView(page);
        page.Load(
            PlayableLevelUrl.WithPlayableParameters(new Uri(path).AbsoluteUri, settings.Language, settings.Preferences)!
        );
        return level;
    }
}
