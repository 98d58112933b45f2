/*
 * Saves bytes as Base64 text under a key through named calls to the platform object and decodes
 * them on loading; messages are serialized and take the same path.
 */
namespace Skyloom.LocalStorage;

/// <summary>Stores Protobuf messages and binary data in the platform's secure storage.</summary>
public interface IDeviceSecureStorage
{
    int Save(string key, IMessage message);

    int Save(string key, byte[] data);

    T? LoadAsProto<T>(MessageParser<T> parser, string key)
        where T : class, IMessage<T>;

    byte[]? LoadAsBytes(string key);
}

/// <summary>The platform stores strings only, so the data is encoded in Base64.</summary>
public sealed class DeviceSecureStorage(PlatformObject storage) : PlatformUnit(storage), IDeviceSecureStorage
{
    public int Save(string key, IMessage message) => Save(key, message.ToByteArray());

    /// <summary>
    /// A result of 0 means that the platform call returned without an exception. The bytes 1, 2, 3
    /// are stored as "AQID".
    /// </summary>
    public int Save(string key, byte[] data)
    {
        Platform.CallByName("saveData", key, Convert.ToBase64String(data));
        return 0;
    }

    /// <summary>
    /// Null means that no data was found; bytes that don't form a valid message make ParseFrom
    /// throw.
    /// </summary>
    public T? LoadAsProto<T>(MessageParser<T> parser, string key)
        where T : class, IMessage<T> => LoadAsBytes(key) is { } bytes ? parser.ParseFrom(bytes) : null;

    /// <summary>
    /// Anything but a non-empty string counts as no data.
    /// </summary>
    public byte[]? LoadAsBytes(string key) =>
        Platform.CallByName("loadData", key) is string { Length: > 0 } text ? Convert.FromBase64String(text) : null;

    public void Remove(string key) => Platform.CallByName("removeData", key);

    public void Clear() => Platform.CallByName("clearData");
}
