namespace Skyloom.Execution;

/// <summary>A method of a platform object that answers later, with a message in bytes.</summary>
/// <param name="Owner">The field of the platform's functional or data hub object in which its object stands.</param>
public abstract record PlatformMethod(string Owner, string Name, string Signature);

/// <summary>The same with the message that it answers.</summary>
public sealed record PlatformMethod<TReply>(
    string Owner,
    string Name,
    string Signature = JniConstants.Sig.BytesAndByteArrayCallback
) : PlatformMethod(Owner, Name, Signature)
    where TReply : IMessage<TReply>, new()
{
    public MessageParser<TReply> Parser { get; } = new(() => new TReply());
}
