using System.Collections;

namespace Lexora.Bridge;

/// <summary>
/// An object of a platform library: fields that are read, and methods that are called by name and signature. The library
/// fills it, from a collection initialiser or from the constructor of a class of its own:
/// <code>
/// new PlatformObject("com.skyloom.android.sdk.joybay.System")
/// {
///     { "child", anotherObject },
///     { "requestTimeAsync", JniConstants.Sig.ByteArrayCallback, arguments => Later(() => ((PlatformProxy)arguments[0]!).Answer(bytes)) },
/// }
/// </code>
/// Over the bridge go <see cref="int"/>, <see cref="string"/>, <see cref="byte"/>[] (a serialised message), string[], other
/// objects, and the client's <see cref="PlatformProxy"/>s. A method runs on the thread of its caller, and what it throws
/// reaches the caller.
/// </summary>
/// <param name="className">The full name by which signatures know the object, with dots.</param>
public class PlatformObject(string className) : IEnumerable
{
    private readonly Dictionary<string, PlatformObject> fields = [];
    private readonly Dictionary<(string Name, string Signature), Func<object?[], object?>> methods = [];

    public string ClassName { get; } = className;

    public IEnumerable<(string Name, string Signature)> Methods => methods.Keys;

    /// <summary>The names of its methods and of those of all objects in its fields.</summary>
    public IEnumerable<string> MethodNames =>
        methods
            .Keys.Select(static method => method.Name)
            .Concat(fields.Values.SelectMany(static value => value.MethodNames));

    public void Add(string field, PlatformObject value) => fields.Add(field, value);

    /// <summary>A method that returns something at once.</summary>
    public void Add(string method, string signature, Func<object?[], object?> body) =>
        methods.Add((method, signature), body);

    /// <summary>A method without a result. What takes its time answers later, through the proxy among its arguments.</summary>
    public void Add(string method, string signature, Action<object?[]> body) => Add(method, signature, arguments =>
        {
            body(arguments);
            return null;
        });

    public PlatformObject Field(string name) =>
        fields.GetValueOrDefault(name) ?? throw new MissingFieldException(ClassName, name);

    /// <summary>Calls the one method that has exactly this name and signature.</summary>
    public object? Call(string method, string signature, params object?[] arguments)
    {
        if (!methods.TryGetValue((method, signature), out var body))
        {
            throw new MissingMethodException(ClassName, method + signature);
        }

        if (!Signature.Accepts(signature, arguments))
        {
            throw new ArgumentException(
                $"These arguments don't fit {ClassName}.{method}{signature}.",
                nameof(arguments)
            );
        }

        CallLog.Write(ClassName, method, signature, arguments);
        return body(arguments);
    }

    /// <summary>Calls the method of this name that takes such arguments.</summary>
    public object? CallByName(string method, params object?[] arguments)
    {
        var signature = methods
            .Keys.Where(known => known.Name == method && Signature.Accepts(known.Signature, arguments))
            .Select(known => known.Signature)
            .FirstOrDefault();
        return Call(method, signature ?? throw new MissingMethodException(ClassName, method), arguments);
    }

    IEnumerator IEnumerable.GetEnumerator() => methods.Keys.GetEnumerator();
}
