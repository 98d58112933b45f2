using System.Collections;

namespace Lexora.Bridge;

/// <summary>
/// An object of a platform library, with fields and with methods that are called by name and signature. The library
/// defines them in a collection initializer or in the constructor of a derived class:
/// <code>
/// new PlatformObject("com.skyloom.android.sdk.joybay.System")
/// {
///     { "child", anotherObject },
///     { "requestTimeAsync", JniConstants.Sig.ByteArrayCallback, arguments => SendTime((PlatformProxy)arguments[0]!) },
/// }
/// </code>
/// Arguments and results can be <see cref="int"/>, <see cref="string"/>, string[], <see cref="byte"/>[] (a serialized
/// message), other platform objects, and <see cref="PlatformProxy"/> objects of the client. A method runs on the thread
/// of its caller, which also receives its exceptions.
/// </summary>
/// <param name="className">The full class name, separated by dots.</param>
public class PlatformObject(string className) : IEnumerable
{
    private readonly Dictionary<string, PlatformObject> fields = [];
    private readonly Dictionary<(string Name, string Signature), Func<object?[], object?>> methods = [];

    public string ClassName { get; } = className;

    public IEnumerable<(string Name, string Signature)> Methods => methods.Keys;

    /// <summary>Names of all methods of this object and of the objects in its fields.</summary>
    public IEnumerable<string> MethodNames =>
        methods
            .Keys.Select(static method => method.Name)
            .Concat(fields.Values.SelectMany(static value => value.MethodNames));

    public void Add(string field, PlatformObject value) => fields.Add(field, value);

    /// <summary>Adds a method that returns its result immediately.</summary>
    public void Add(string method, string signature, Func<object?[], object?> body) =>
        methods.Add((method, signature), body);

    /// <summary>
    /// Adds a method without a result. An asynchronous method responds later, through the callback among its arguments.
    /// </summary>
    public void Add(string method, string signature, Action<object?[]> body) => Add(method, signature, arguments =>
        {
            body(arguments);
            return null;
        });

    public PlatformObject Field(string name) =>
        fields.GetValueOrDefault(name) ?? throw new MissingFieldException(ClassName, name);

    /// <summary>Calls the method with exactly this name and signature.</summary>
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

    /// <summary>Calls the method of this name that accepts the given arguments.</summary>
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
