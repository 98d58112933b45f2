using Lexora.ArtMaker;
using Vex.Downloads;

// ArtMaker CONTENT ICONS draws all art packs into CONTENT/backend/dlc, from where the content host serves them, and the
// game's icon into ICONS. With --open, the unpacked folders are kept next to the archives.
var output = Path.Combine(args[0], "backend");
IconFiles.Write(args[0], args[1]);
var packs = Theme.All.SelectMany(static theme =>
    new (string Name, IReadOnlyList<ArtPack.Drawing> Drawings, ArtColors? Colors)[]
    {
        ($"EventArt/{theme.Name}", EventArt.Draw(theme), theme.Colors),
        ($"OfferArt/{theme.Season}", OfferArt.Draw(theme), null),
    }
);

// Don't run this loop in parallel. The caches for texts and pictures aren't thread-safe.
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
