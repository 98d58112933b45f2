using System.Collections;

namespace Lexora.Bridge;

/// <summary>
/// The classes of a platform library, by their full names. Each <see cref="PlatformObject"/> contains the static fields
/// and methods of one class.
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
