using Lexora.ArtMaker;
using Vex.Downloads;

// ArtMaker OUTPUT draws every pack into OUTPUT/dlc, as the content host serves it. With --open, the folders stay beside the archives.
var output = args[0];
var packs = Theme.All.SelectMany(static theme => new (string Name, IReadOnlyList<ArtPack.Drawing> Drawings, ArtColours? Colours)[]
{
    ($"EventArt/{theme.Name}", EventArt.Draw(theme), theme.Colours),
    ($"OfferArt/{theme.Season}", OfferArt.Draw(theme), null),
});

// Texts and pictures are measured once for all, by one thread.
foreach (var (name, drawings, colours) in packs)
{
    var folder = Path.Combine(output, "open", name);
    ArtPack.Write(folder, drawings, colours);
    Archive.Pack(folder, Path.Combine(output, "dlc", name));
}

if (!args.Contains("--open"))
{
    Directory.Delete(Path.Combine(output, "open"), recursive: true);
}
