using System.Collections;

namespace Lexora.Bridge;

/// <summary>
/// A library of the platform as its client sees it: classes, found by their full names. What a class holds in static fields
/// and methods stands in a <see cref="PlatformObject"/>.
/// </summary>
public sealed class PlatformLibrary : IEnumerable<PlatformObject>
{
    private readonly Dictionary<string, PlatformObject> classes = [];

    public void Add(PlatformObject statics) => classes.Add(statics.ClassName, statics);

    public PlatformObject Class(string name) =>
        classes.GetValueOrDefault(name) ?? throw new TypeLoadException($"The platform has no class {name}.");

    public IEnumerator<PlatformObject> GetEnumerator() => classes.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
