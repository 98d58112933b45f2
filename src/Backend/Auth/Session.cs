using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Skyloom.Joybay.Auth;

/// <summary>A session with the platform. Doesn't override ToString, so that its tokens are never logged.</summary>
public sealed class Session(SessionMessage message)
{
    public User User { get; } = message.ToUser();

    public string SessionUid { get; } = message.SessionUid;

    public string AccessToken { get; } = message.AccessToken;

    public string RefreshToken { get; } = message.RefreshToken;

    public DateTime ExpiredAt { get; } = message.ExpiredAt.ToDateTime();
}
