using System.Collections;

namespace Lexora.Bridge;

/// <summary>
/// A platform library as its client sees it: classes by their full names. A <see cref="PlatformObject"/> contains the
/// static fields and methods of a class.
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
