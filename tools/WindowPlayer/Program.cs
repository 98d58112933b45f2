using Lexora.WindowPlayer;

// Starts the real game window on a virtual screen, wins its first level with the mouse and keeps pictures of it.
// Usage: WindowPlayer GAME PICTURES
var (game, pictures) = (args[0], args[1]);
Directory.CreateDirectory(pictures);
var folder = Directory.CreateTempSubdirectory("lexora").FullName;
try
{
    using var screen = new VirtualScreen();
    using var window = new GameWindow(game, Path.Combine(folder, "window"), screen);
    window.WinFirstLevel(Path.Combine(folder, "twin"), pictures);
    Console.WriteLine($"The first level was won in the real window with the mouse; pictures are in {pictures}.");
    return 0;
}
catch (TimeoutException failure)
{
    Console.Error.WriteLine($"The real window could not be played: {failure.Message}");
    return 1;
}
finally
{
    Directory.Delete(folder, recursive: true);
}
