/*
 * Unpacks each mini-game archive whose name ends in -1.zip into a temporary folder and runs its
 * index.html in a PageScript, on a clock that the code advances itself. The public Save goes
 * through archives, languages and windows, the second Save plays one page, and the third writes a
 * picture as PNG. Each run leaves two files, one of the game and one of its leave dialog.
 */
using PlayableLevel.Pages;

namespace Lexora.Bench;

/// <summary>Saves pictures of the mini-games after a few seconds, in several languages and window sizes.</summary>
internal static class MiniGamePictures
{
    private static readonly (string Name, int Width, int Height)[] Windows = [("tall", 540, 960), ("wide", 1280, 720)];

    public static void Save(string folder)
    {
        Log.WritesToConsole = true;
        Directory.CreateDirectory(folder);
        foreach (
            var archive in Directory
                .GetFiles(Path.Combine(Files.ContentFolder, "backend", "dlc", "BonusLevels"), "*-1.zip")
                .Order(StringComparer.Ordinal)
        )
        {
            var name = Path.GetFileNameWithoutExtension(archive);
            var folderOfGame = Directory.CreateTempSubdirectory("lexora-mini-game").FullName;
            Archive.Unpack(archive, folderOfGame, HostedFolder.DefaultMaxSize);
            foreach (var language in (string[])["en", "ar", "hi", "de"])
            {
                foreach (var (window, width, height) in Windows)
                {
                    Save(
                        Path.Combine(folderOfGame, "index.html"),
                        language,
                        width,
                        height,
                        Path.Combine(folder, $"{name}-{language}-{window}.png")
                    );
                }
            }

            // The eight runs, four languages in two windows, read the unpacked page from this
            // folder, so it can go only now.
            Directory.Delete(folderOfGame, recursive: true);
        }
    }

    private static void Save(string page, string language, int width, int height, string path)
    {
        var script = new PageScript(
            PageAddress.Parse(new Uri(page).AbsoluteUri + $"?language={language}#music=0&sound=0"),
            width,
            height
        );
        script.Load();
        SKImage? picture = null;
        // Page time is passed in, in steps of 50 ms from 0 to 5450. TakePicture can return null,
        // so the last picture that it gave is kept.
        for (var time = 0; time < 5500; time += 50)
        {
            script.Update(time, []);
            picture = script.TakePicture() ?? picture;
        }

        Save(picture!, path);

        // Press Escape, and save a picture of the dialog that asks whether to leave the game.
        script.Update(5500, [PageEvent.Escape]);
        script.Update(6000, []);
        // ChangeExtension replaces only the last extension, so x-en-tall.png becomes
        // x-en-tall.leaving.png.
        Save(script.TakePicture()!, Path.ChangeExtension(path, "leaving.png"));
    }

    private static void Save(SKImage picture, string path)
    {
        using var file = File.Create(path);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        png.SaveTo(file);
    }
}
