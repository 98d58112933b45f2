namespace Skyloom.Execution;

/// <summary>An asynchronous method of a platform object that responds with a message as bytes.</summary>
/// <param name="Owner">
/// Name of the field that holds the object with this method, such as "stateStorage". It is a field of either the
/// platform's functional object or its analytics object.
/// </param>
public abstract record PlatformMethod(string Owner, string Name, string Signature);

/// <summary>A method with the type of its response.</summary>
public sealed record PlatformMethod<TReply>(
    string Owner,
    string Name,
    string Signature = JniConstants.Sig.BytesAndByteArrayCallback
) : PlatformMethod(Owner, Name, Signature)
    where TReply : IMessage<TReply>, new()
{
    public MessageParser<TReply> Parser { get; } = new(() => new TReply());
}
