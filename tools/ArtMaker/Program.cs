using Lexora.ArtMaker;
using Vex.Downloads;

// Usage: ArtMaker CONTENT ICONS [--open]. Draws every art pack into CONTENT/backend/dlc, from where the local backend
// serves them, and the game's icon into both folders. With --open, the unpacked sprites stay in CONTENT/backend/open.
var output = Path.Combine(args[0], "backend");
IconFiles.Write(args[0], args[1]);
var packs = Theme.All.SelectMany(static theme =>
    new (string Name, IReadOnlyList<ArtPack.Drawing> Drawings, ArtColors? Colors)[]
    {
        ($"EventArt/{theme.Name}", EventArt.Draw(theme), theme.Colors),
        ($"OfferArt/{theme.Season}", OfferArt.Draw(theme), null),
    }
);

// Not in parallel: the game's drawing code keeps caches that aren't thread-safe.
foreach (var (name, drawings, colors) in packs)
{
    var folder = Path.Combine(output, "open", name);
    ArtPack.Write(folder, drawings, colors);
    Archive.Pack(folder, Path.Combine(output, "dlc", name));
}

if (!args.Contains("--open"))
{
    Directory.Delete(Path.Combine(output, "open"), recursive: true);
}
