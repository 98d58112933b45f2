using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>Saves every popup of the game as it lies over a board, on sheets of four.</summary>
internal static class PopupPictures
{
    private const int Width = 540;
    private const int Height = 960;

    public static void Save(string folder)
    {
        using var data = new OwnData();
        var pictures = new List<string>();
        using (var game = new PlayedGame())
        {
            foreach (var template in PopUpsManager.CachedPopUpPrefabs.Concat(PopupSamples.All))
            {
                var popup = PopUpsManager.ShowPopUp(template, static _ => false)!;
                game.Screen.Wait(1);
                pictures.Add(Path.Combine(folder, $"popup-{template.Name}.png"));
                game.Screen.SavePicture(pictures[^1]);
                popup.Closed();
            }
        }

        foreach (var (number, four) in pictures.Chunk(4).Index())
        {
            using var sheet = new SKBitmap(Width * 4, Height);
            using var canvas = new SKCanvas(sheet);
            foreach (var (place, picture) in four.Index())
            {
                using var popup = SKBitmap.Decode(picture);
                canvas.DrawBitmap(popup, place * Width, 0, new SKSamplingOptions());
                File.Delete(picture);
            }

            using var file = File.Create(Path.Combine(folder, $"popups-{number + 1}.png"));
            sheet.Encode(file, SKEncodedImageFormat.Png, 100);
        }
    }
}
