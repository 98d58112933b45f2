using Lexora.ArtMaker;
using Vex.Downloads;

// ArtMaker CONTENT ICONS draws every pack into CONTENT/backend/dlc, as the content host serves it, and the game's icon.
// With --open, the folders stay beside the archives.
var output = Path.Combine(args[0], "backend");
IconFiles.Write(args[0], args[1]);
var packs = Theme.All.SelectMany(static theme =>
    new (string Name, IReadOnlyList<ArtPack.Drawing> Drawings, ArtColors? Colours)[]
    {
        ($"EventArt/{theme.Name}", EventArt.Draw(theme), theme.Colors),
        ($"OfferArt/{theme.Season}", OfferArt.Draw(theme), null),
    }
);

// Texts and pictures are measured once for all, by one thread.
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
