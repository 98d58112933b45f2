/*
 * Takes screenshots of popups in the states that PopUpCatalog goes through, and joins them into
 * one PNG sheet for each language and window size. Save runs a new TestGame per language and
 * collects pictures in one list per window, Take makes a single picture, and SaveSheet arranges a
 * list in a grid. Bitmaps pass from Take through the lists to SaveSheet, which disposes them.
 */
using Lexora.Game.Tests;
using Lexora.Game.Tests.Sight;

namespace Lexora.Bench;

/// <summary>Saves sheets with all popups in all their states, one for each language and window size.</summary>
internal static class PopupPictures
{
    private static readonly (int Width, int Height, int Columns)[] Windows =
    [
        (400, 700, 8),
        (1280, 720, 5),
        (2560, 1440, 5),
    ];

    private static readonly (float Width, float Height) MaxCellSize = (640, 700);

    /// <param name="name">
    /// Part of the class names of the popups to save. Their pictures have the full size. If empty, all popups are saved,
    /// at a smaller size.
    /// </param>
    public static void Save(string folder, string name = "")
    {
        Directory.CreateDirectory(folder);
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);
        foreach (var language in (string[])["en", "ar", "hi"])
        {
            // Saved before the game is created, so that it starts in this language.
            Locally.SaveDeviceLanguageCode(language);
            using var game = new TestGame();
            var pictures = Windows.Select(static _ => new List<SKBitmap>()).ToList();
            PopUpCatalog.GoThrough(game, PopUpCatalog.States, () =>
            {
                // Comparing with true also skips the moments without a current popup, where the
                // result is null.
                if (
                    PopUpsManager.CurrentPopUp?.GetType().Name.Contains(name, StringComparison.OrdinalIgnoreCase)
                    != true
                )
                {
                    return;
                }

                // Each state is visited once and resized for each window, so the lists stay
                // equally long and in the same order.
                foreach (var (index, window) in Windows.Index())
                {
                    game.Screen.Resize(window.Width, window.Height);
                    pictures[index].Add(Take(game, isReduced: name.Length == 0));
                }

                // Brings back one common size before the catalog goes on to the next state.
                game.Screen.Resize(540, 960);
            });

            // One list is enough to check, because a matching popup adds a picture to each of
            // them.
            if (pictures[0].Count == 0)
            {
                Console.Error.WriteLine($"No popup has \"{name}\" in its class name.");
                return;
            }

            foreach (var (window, taken) in Windows.Zip(pictures))
            {
                SaveSheet(
                    taken,
                    Math.Min(window.Columns, taken.Count),
                    Path.Combine(folder, $"popups-{language}-{window.Width}.png")
                );
            }
        }
    }

    private static SKBitmap Take(TestGame game, bool isReduced)
    {
        using var image = game.Screen.TakeScreenshot();
        if (!isReduced)
        {
            return SKBitmap.FromImage(image);
        }

        using var picture = SKBitmap.FromImage(image);
        // Keeps the proportions and never enlarges: 1280 x 720 is halved to 640 x 360, while 400 x
        // 700 stays as it is.
        var scale = Math.Min(1, Math.Min(MaxCellSize.Width / picture.Width, MaxCellSize.Height / picture.Height));
        return picture.Resize(
            new SKSizeI((int)(scale * picture.Width), (int)(scale * picture.Height)),
            new SKSamplingOptions(SKCubicResampler.Mitchell)
        );
    }

    /// <summary>
    /// Needs at least one picture, and takes the cell size from the first, so the others should be
    /// equally large.
    /// </summary>
    private static void SaveSheet(List<SKBitmap> pictures, int columns, string path)
    {
        const int Gap = 8;
        var width = pictures[0].Width + Gap;
        var height = pictures[0].Height + Gap;
        // The division rounds up: 11 pictures in 5 columns need (11 + 4) / 5 = 3 rows.
        using var sheet = new SKBitmap(columns * width, (pictures.Count + columns - 1) / columns * height);
        using var canvas = new SKCanvas(sheet);
        foreach (var (index, picture) in pictures.Index())
        {
            canvas.DrawBitmap(picture, index % columns * width, index / columns * height, new SKSamplingOptions());
            picture.Dispose();
        }

        using var file = File.Create(path);
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}
