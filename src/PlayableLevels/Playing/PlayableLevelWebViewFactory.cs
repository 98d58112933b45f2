using PlayableLevel.Pages;

namespace PlayableLevel.Feature.Services;

/// <summary>Creates web views that fill the window, unless their settings specify a frame.</summary>
public sealed class PlayableLevelWebViewFactory : IPlayableLevelWebViewFactory
{
    /// <summary>The drawing order of the views. Groups with a lower order are covered.</summary>
    public int Order { get; init; } = 1;

    /// <summary>Creates the loading screen. Its parameter is the action that closes the page.</summary>
    public Func<Action, SceneObject>? CreateLoadingScreen { get; init; }

    /// <summary>Whether loading never completes, to test the loading screen.</summary>
    public Func<bool> NeverLoads { get; init; } = static () => false;

    /// <summary>Prepares a process for the next page, so that it loads faster.</summary>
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
